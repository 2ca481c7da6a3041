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
#else
void main() { result = texture(picture, vPart); }
#endif
