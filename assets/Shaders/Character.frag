// Dyes: pure red, green or blue on the model is replaced by a color of the player's choice, in all its shades. Greys stay as they are.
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

vec3 dyed(vec3 color, vec3 red, vec3 green, vec3 blue) {
    float grey = min(color.r, min(color.g, color.b));
    return vec3(grey) + (color.r - grey) * red + (color.g - grey) * green + (color.b - grey) * blue;
}

void main() {
    vec4 own = ownColor();
    own.rgb = dyed(own.rgb, vColors[1].rgb, vColors[2].rgb, vColors[3].rgb);
#ifdef TEXTURED
    vec4 decal = decalOf();
    own.rgb = mix(own.rgb, dyed(decal.rgb, vColors[4].rgb, vColors[5].rgb, vColors[6].rgb), decal.a);
#endif
    own *= vColors[0];
    show(lit(own.rgb, vPlace, normalize(vNormal), _Gloss, 0.0), own.a);
}
