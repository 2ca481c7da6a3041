// Particles, trails and lines. Without a texture, a billboard has one of a few simple shapes.
in vec3 vPlace;
in vec4 vColor;
in vec2 vPart;
out vec4 result;
uniform vec4 textureFrame;
uniform int form;
#ifdef TEXTURED
uniform sampler2D _MainTex;
#endif
uniform sampler2D noise;
uniform int isGlowing;
uniform vec4 tint;

// Returns the opacity of a shape, in the order of BillboardRenderer::Form. The coordinates run from -1 to 1.
float shapeAt(vec2 at) {
    float range = length(at), pixel = fwidth(range);
    switch (form) {
        case 0: return pow(max(1.0 - range, 0.0), 1.6);
        case 1: return smoothstep(1.0, 1.0 - max(pixel * 1.5, 0.06), range);
        case 2: return smoothstep(1.0, 0.92, range) * smoothstep(0.62, 0.9, range);
        case 3: {
            float turn = abs(fract(atan(at.x, at.y) * 0.7957747 + 0.5) - 0.5) * 1.2566371;  // the angle to the nearest of five points of the star
            return smoothstep(0.0, max(pixel, 0.03), 0.384 - range * (0.384 * cos(turn) + 0.923 * sin(turn)));
        }
        case 4: return smoothstep(1.0, 0.35, range + (texture(noise, at * 0.09 + vColor.xy).x - 0.5) * 1.1);
        case 5: return smoothstep(1.0, 0.9, abs(at.y) + at.x * at.x * 2.6);
        default: return smoothstep(1.0, 0.55, abs(at.x));
    }
}

void main() {
    vec4 color = vColor * tint;
#ifdef TEXTURED
    color *= texture(_MainTex, vPart * textureFrame.zw + textureFrame.xy);
#else
    color.a *= shapeAt(vPart * 2.0 - 1.0);
#endif
    // Smoke around the camera would veil the whole picture.
    if (form == 4 && depthRange.z < 0.5) color.a *= smoothstep(0.5, 2.5, distance(vPlace, eye.xyz));
    if (color.a <= 0.002) discard;
    if (isGlowing == 1) result = vec4(color.rgb, color.a * (1.0 - hazeBefore(vPlace)));
    else result = vec4(throughAir(color.rgb, vPlace), color.a);
}
