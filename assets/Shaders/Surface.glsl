// Shared by the shaders of all surfaces.
in vec3 vPlace;
in vec3 vNormal;
in vec4 vColor;
in vec2 vPart;
#ifdef WRAPPED
in vec3 vOwnPlace;
in vec3 vOwnNormal;
#endif
flat in vec4 vColors[COLORS];
out vec4 result;

uniform vec4 textureFrame;  // the offset and the scale of the texture coordinates
#ifdef TEXTURED
uniform sampler2D _MainTex;

// Without texture coordinates, a mesh uses triplanar mapping, with one repetition per metre. No side is mirrored, and the offset moves the picture
// sideways and up on each. The bias keeps floors sharp where textures are not filtered anisotropically.
const float LOD_BIAS = -0.8;

vec4 textureOf(sampler2D picture) {
#ifdef WRAPPED
    vec3 sides = pow(abs(vOwnNormal), vec3(6.0));
    sides /= sides.x + sides.y + sides.z;
    vec3 facing = sign(vOwnNormal);
    vec2 scale = textureFrame.zw;
    return texture(picture, vOwnPlace.zy * vec2(facing.x, 1.0) * scale + textureFrame.xy, LOD_BIAS) * sides.x +
           texture(picture, vOwnPlace.xz * vec2(facing.y, 1.0) * scale + textureFrame.xx, LOD_BIAS) * sides.y +
           texture(picture, vOwnPlace.xy * vec2(-facing.z, 1.0) * scale + textureFrame.xy, LOD_BIAS) * sides.z;
#else
    return texture(picture, vPart * textureFrame.zw + textureFrame.xy);
#endif
}
#endif

// The color of the surface without lighting.
vec4 ownColor() {
    vec4 color = vColor;
#ifdef TEXTURED
    color *= textureOf(_MainTex);
#endif
    return color;
}

void show(vec3 color, float alpha) {
#ifdef CUT
    if (alpha < 0.5) discard;
    alpha = 1.0;
#endif
    result = vec4(withGrain(throughAir(color, vPlace)), alpha);
}
