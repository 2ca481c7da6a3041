uniform float _Metallic;
uniform float _Gloss;
uniform float _Glow;    // the strength of its own light
uniform float _StartY;  // the height at which a haze begins, which hides everything below _EndY
uniform float _EndY;
uniform float _Painted;  // 1: _Color covers the hues below, of which only the brightness stays

#ifdef DECAL
// Without texture coordinates, whole pictures lie side by side in the middle of each side of the mesh.
vec4 decalOf() {
    vec4 decal = textureOf(_MainTex);
#ifdef WRAPPED
    vec3 beyond = step(vDecals * 0.5, abs(vOwnPlace - vDecals * 0.5)) * step(abs(vOwnNormal), vec3(0.7));
    decal.a *= 1.0 - max(beyond.x, max(beyond.y, beyond.z));
#endif
    return decal;
}
#endif

void main() {
    vec4 own = ownColor();
    own.rgb = mix(own.rgb, vec3(max(own.r, max(own.g, own.b))), _Painted);
    own *= vColors[0];
#ifdef DECAL
    vec4 decal = decalOf();
    own = mix(own, vec4(decal.rgb, 1.0), decal.a);
#endif
    vec3 color = lit(own.rgb, vPlace, normalize(vNormal), _Gloss, _Metallic);
    color = mix(color, own.rgb, _Glow);
    if (_StartY != _EndY) color = mix(color, haze.rgb, smoothstep(_StartY, _EndY, vPlace.y));
    show(color, own.a);
    if (own.a > 0.99) result.a = 1.0 - smoothstep(0.7, 0.75, _Glow) * _Glow * shadows.z;
}
