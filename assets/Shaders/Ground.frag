// Ground of up to 31 materials, which a map tells metre by metre. Where they meet runs a border with tufts and tongues.
uniform vec4 surfaceColors[32];  // of material 1 and on
#ifdef TEXTURED
uniform highp sampler2DArray surfaces;
uniform highp sampler2D _Materials;

float surfaceAt(vec2 place) {
    ivec2 last = textureSize(_Materials, 0) - 1;
    return max(floor(texelFetch(_Materials, clamp(ivec2(place), ivec2(0), last), 0).r * 255.0 - 0.5), 0.0);
}

// Far away it is much larger, or one would see how often it is repeated.
vec3 patternAt(vec2 part, float surface) {
    vec2 at = part * textureFrame.zw + textureFrame.xy;
    float far = smoothstep(25.0, 120.0, distance(vPlace, eye.xyz));
    vec3 wide = texture(surfaces, vec3(at.yx * 0.13, surface)).rgb;
    return far == 1.0 ? wide : mix(texture(surfaces, vec3(at, surface)).rgb, wide, far);
}

// Steep slopes wear it from the sides as well, or it would be drawn out.
vec3 colorOf(float surface) {
    vec3 color = surfaceColors[int(surface)].rgb;
    vec3 sides = abs(normalize(vNormal));
    if (sides.y > 0.9) return color * patternAt(vPart, surface);
    sides = pow(sides, vec3(12.0));
    vec3 pattern = patternAt(vPlace.zy * 0.125, surface) * sides.x + patternAt(vPart, surface) * sides.y + patternAt(vPlace.xy * 0.125, surface) * sides.z;
    return color * pattern / (sides.x + sides.y + sides.z);
}

vec3 colorAt(vec2 place) {
    vec2 corner = floor(place), part = place - corner;
    vec4 around = vec4(surfaceAt(corner), surfaceAt(corner + vec2(1, 0)), surfaceAt(corner + vec2(0, 1)), surfaceAt(corner + 1.0));
    if (around == around.xxxx) return colorOf(around.x);

    // Each counts as much as all of its kind, so that the border cuts the corners of the map's squares.
    vec4 near = vec4((1.0 - part.x) * (1.0 - part.y), part.x * (1.0 - part.y), (1.0 - part.x) * part.y, part.x * part.y);
    vec4 kinds = vec4(dot(near, vec4(equal(around, around.xxxx))), dot(near, vec4(equal(around, around.yyyy))),
                      dot(near, vec4(equal(around, around.zzzz))), dot(near, vec4(equal(around, around.wwww))));
    near *= kinds * kinds * kinds * kinds;
    near /= near.x + near.y + near.z + near.w;
    return colorOf(around.x) * near.x + colorOf(around.y) * near.y + colorOf(around.z) * near.z + colorOf(around.w) * near.w;
}
#endif

void main() {
    vec4 wide = texture(noise, vPlace.xz * 0.021), fine = texture(noise, vPlace.xz * 0.23);
#ifdef TEXTURED
    vec3 color = colorAt(vPlace.xz + (fine.xy - 0.5) * 2.4);
#else
    vec3 color = surfaceColors[0].rgb;
#endif
    color *= 0.84 + 0.2 * wide.x + 0.12 * fine.y;
    show(lit(color * vColors[0].rgb, vPlace, normalize(vNormal), 0.0, 0.0), 1.0);
}
