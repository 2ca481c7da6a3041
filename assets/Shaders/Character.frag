// People and animals, whose colors are dyes. Without textures, the vertex shader has applied them.
uniform float _Gloss;
#ifdef TEXTURED
uniform sampler2D _DecalTex;

// Without texture coordinates, the decal covers the front of the mesh once.
vec4 decalOf() {
#ifdef WRAPPED
    vec4 decal = texture(_DecalTex, vPart);
    vec2 inside = step(abs(vPart - 0.5), vec2(0.5));
    decal.a *= inside.x * inside.y * smoothstep(0.0, 0.3, vOwnNormal.z);
    return decal;
#else
    return textureOf(_DecalTex);
#endif
}
#endif

void main() {
    vec4 own = ownColor();
#ifdef TEXTURED
    own.rgb = dyed(own.rgb, vColors[1].rgb, vColors[2].rgb, vColors[3].rgb);
    vec4 decal = decalOf();
    own.rgb = mix(own.rgb, dyed(decal.rgb, vColors[4].rgb, vColors[5].rgb, vColors[6].rgb), decal.a);
    own *= vColors[0];
#endif
    show(lit(own.rgb, vPlace, normalize(vNormal), _Gloss, 0.0), own.a);
}
