// Ground of up to 31 materials, which a map tells metre by metre. Where they meet runs a border with tufts and tongues.
uniform vec4 surfaceColors[32];  // of material 1 and on
#ifdef TEXTURED
uniform highp sampler2DArray surfaces;
uniform highp sampler2D _Materials;

float surfaceAt(vec2 place) {
    ivec2 last = textureSize(_Materials, 0) - 1;
    return max(floor(texelFetch(_Materials, clamp(ivec2(place), ivec2(0), last), 0).r * 255.0 - 0.5), 0.0);
}

vec3 acrossX, acrossY;  // from this pixel to the next ones, on the ground

// Twice as large at twice the distance, or one would see how often it is repeated.
vec3 patternAt(vec2 place, vec2 toX, vec2 toY, float surface) {
    float octave = clamp(log2(distance(vPlace, eye.xyz) / 14.0), 0.0, 3.0);
    float size = exp2(-floor(octave));
    vec2 scale = textureFrame.zw * 0.125 * size;
    vec3 small = textureGrad(surfaces, vec3(place * scale, surface), toX * scale, toY * scale).rgb;
    vec3 large = textureGrad(surfaces, vec3(place * scale * 0.5, surface), toX * scale * 0.5, toY * scale * 0.5).rgb;
    return mix(small, large, fract(octave));
}

// Steep slopes wear it from the sides as well, or it would be drawn out.
vec3 colorOf(float surface) {
    vec3 color = surfaceColors[int(surface)].rgb;
    vec3 sides = abs(normalize(vNormal));
    vec3 above = patternAt(vPlace.xz, acrossX.xz, acrossY.xz, surface);
    if (sides.y > 0.9) return color * above;
    sides = pow(sides, vec3(12.0));
    vec3 pattern = patternAt(vPlace.zy, acrossX.zy, acrossY.zy, surface) * sides.x + above * sides.y +
                   patternAt(vPlace.xy, acrossX.xy, acrossY.xy, surface) * sides.z;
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
    acrossX = dFdx(vPlace);
    acrossY = dFdy(vPlace);
    vec3 color = colorAt(vPlace.xz + (fine.xy - 0.5) * 2.4);
#else
    vec3 color = surfaceColors[0].rgb;
#endif
    color *= 0.84 + 0.2 * wide.x + 0.12 * fine.y;
    show(lit(color * vColors[0].rgb, vPlace, normalize(vNormal), 0.0, 0.0), 1.0);
}
