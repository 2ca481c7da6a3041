// Ground of up to 31 materials. Each triangle knows those of its corners; between them a border with tufts and tongues.
flat in vec3 vMaterials;
in vec3 vParts;
uniform vec4 surfaceColors[32];  // of material 1 and on
uniform highp sampler2DArray surfaces;

vec3 colorOf(float material) {
    int surface = max(int(material) - 1, 0);
#ifdef TEXTURED
    return surfaceColors[surface].rgb * texture(surfaces, vec3(vPart * textureFrame.zw + textureFrame.xy, surface)).rgb;
#else
    return surfaceColors[surface].rgb;
#endif
}

void main() {
    vec4 wide = texture(noise, vPlace.xz * 0.021), fine = texture(noise, vPlace.xz * 0.23);
    vec3 color;
    if (vMaterials.x == vMaterials.y && vMaterials.y == vMaterials.z) {
        color = colorOf(vMaterials.x);
    } else {
        vec3 parts = max(vParts + (fract(vMaterials * 0.37) - 0.5) * (fine.x - 0.5) * 2.0 * step(0.001, vParts), 0.0);
        parts = pow(parts, vec3(5.0));
        parts /= parts.x + parts.y + parts.z;
        color = colorOf(vMaterials.x) * parts.x + colorOf(vMaterials.y) * parts.y + colorOf(vMaterials.z) * parts.z;
    }
    color *= 0.84 + 0.2 * wide.x + 0.12 * fine.y;
    show(lit(color * vColors[0].rgb, vPlace, normalize(vNormal), 0.0, 0.0), 1.0);
}
