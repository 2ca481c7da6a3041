// Another picture, blurred by so many pixels.
in vec2 vPart;
out vec4 result;
uniform sampler2D picture;

#ifdef BLURRED
uniform float blur;
void main() {
    vec2 pixel = blur / vec2(textureSize(picture, 0));
    float level = max(log2(blur) - 1.0, 0.0);
    vec4 sum = vec4(0.0);
    for (int i = -2; i <= 2; ++i)
        for (int j = -2; j <= 2; ++j) sum += textureLod(picture, vPart + vec2(i, j) * pixel * 0.4, level);
    result = sum / 25.0;
}
#elif defined(GLOWING)
// What shines by itself, at a quarter of the resolution.
void main() {
    vec2 pixel = 1.0 / vec2(textureSize(picture, 0));
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 4; ++i) {
        vec4 near = texture(picture, vPart + (vec2(i & 1, i >> 1) * 2.0 - 1.0) * pixel);
        sum += toLinear(near.rgb) * (1.0 - near.a);
    }
    result = vec4(sum * 0.24, 1.0);
}
#else
// Where a picture of fewer pixels has edges, their steps are smoothed.
void main() {
    vec2 corner = 0.5 / vec2(textureSize(picture, 0));
    vec4 a = texture(picture, vPart - corner), b = texture(picture, vPart + corner);
    corner.x = -corner.x;
    vec4 c = texture(picture, vPart - corner), d = texture(picture, vPart + corner);
    vec3 contrast = max(max(a, b), max(c, d)).rgb - min(min(a, b), min(c, d)).rgb;
    float edge = smoothstep(0.12, 0.3, max(contrast.r, max(contrast.g, contrast.b)));
    result = mix(texture(picture, vPart), (a + b + c + d) * 0.25, edge);
}
#endif
