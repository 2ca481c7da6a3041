// Shared by the shaders of all surfaces.
in vec3 vPlace;
in vec3 vNormal;
in vec4 vColor;
in vec2 vPart;
#ifdef WRAPPED
in vec3 vOwnPlace;
in vec3 vOwnNormal;
#ifdef DECAL
flat in vec3 vDecals;
#endif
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

// The color of the surface without lighting. A decal lies over it.
vec4 ownColor() {
    vec4 color = vColor;
#if defined(TEXTURED) && !defined(DECAL)
    color *= textureOf(_MainTex);
#endif
    return color;
}

#ifdef HOLED
flat in vec4 vOpening;  // OccluderFading::FindOpening

// Whether a fragment is left out so that the player is seen: as the whole thing fades, or in a hole with a soft edge, which ends a metre before them,
// or at them below the crown of a tree.
bool isOpen() {
    if (vOpening.w > grain()) return true;
    bool isTrunk = distance(vPlace.xz, vOpening.xy) < vOpening.z && abs(vNormal.y) < 0.35;
    if (isTrunk || vPlace.y < hole.y - 0.4) return false;  // a table hides legs at most
    vec3 way = hole.xyz - eye.xyz, own = vPlace - eye.xyz;
    float part = dot(own, way) / dot(way, way), soft = mix(0.7, 1.0, grain());
    vec3 aside = (own - way * part) * vec3(1.6, 1.0, 1.6);  // the hole is as slim as players are, and spares what is beside them
    float end = vOpening.z > 0.3 ? 0.8 : 1.7;  // metres before the player; crowns reach down around them, and signs on thinner posts stay whole
    return (1.0 - part) * length(way) > end - soft && length(aside) < hole.w * part * soft;
}
#endif

void show(vec3 color, float alpha) {
#ifdef HOLED
    if (isOpen()) discard;
#endif
#ifdef CUT
    if (alpha < 0.5) discard;
    alpha = 1.0;
#endif
    result = vec4(withGrain(throughAir(color, vPlace)), alpha);
}
