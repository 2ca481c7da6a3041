// Terrain with up to 31 materials, which a map gives for each square metre. The borders between them wind softly.
uniform vec4 surfaceColors[32];  // of material 1 and up
uniform float _WaterLevel;
#ifdef TEXTURED
uniform highp sampler2DArray surfaces;
uniform highp sampler2D _Materials;

// Most pixels need a single texture sample. Others blend several: of two materials, from several sides (triplanar mapping), or in two sizes.
// Samples with little weight are skipped. These are loops so that the software renderer, which executes all branches, skips them, too.
const float ENOUGH = 0.97;

vec3 sides;   // the weights of the three projections: steep slopes are textured from the sides, where the texture would be stretched otherwise
vec3 levels;  // the mipmap level for each projection
float size;   // repetitions per metre: half as many at twice the distance, so that the repetition is not noticeable
float next;   // the weight of the next scale

float surfaceAt(vec2 place) {
    ivec2 last = textureSize(_Materials, 0) - 1;
    return max(floor(texelFetch(_Materials, clamp(ivec2(place), ivec2(0), last), 0).r * 255.0 - 0.5), 0.0);
}

float largest(vec3 parts) { return max(parts.x, max(parts.y, parts.z)); }

void findSides() {
    sides = abs(normalize(vNormal));
    sides = sides.y > 0.9 ? vec3(0.0, 1.0, 0.0) : pow(sides, vec3(12.0));
    sides /= sides.x + sides.y + sides.z;
    float octave = clamp(log2(distance(vPlace, eye.xyz) / 14.0), 0.0, 3.0);
    next = fract(octave);
    size = textureFrame.z * 0.125 * exp2(-floor(octave));

    vec3 pixel = max(abs(dFdx(vPlace)), abs(dFdy(vPlace)));
    levels = log2(max(pixel.yxx, pixel.zzy) * float(textureSize(surfaces, 0).x) * size + 1e-6) - 0.8;  // sharper than the usual mipmap level
}

vec3 patternAlong(int axis, float surface) {
    vec2 at = (axis == 0 ? vPlace.zy : axis == 1 ? vPlace.xz : vPlace.xy) * size;
    float isNext = step(0.5, next), part = max(next, 1.0 - next), done = 0.0;
    vec3 sum = vec3(0.0);
    do {
        sum += textureLod(surfaces, vec3(at * (1.0 - 0.5 * isNext), surface), levels[axis] - isNext).rgb * part;
        done += part;
        part = 1.0 - part;
        isNext = 1.0 - isNext;
    } while (done < ENOUGH);
    return sum / done;
}

vec3 colorOf(float surface) {
    vec3 left = sides, sum = vec3(0.0);
    float done = 0.0;
    do {
        float most = largest(left);
        int axis = left.y == most ? 1 : left.x == most ? 0 : 2;
        sum += patternAlong(axis, surface) * most;
        done += most;
        left[axis] = 0.0;
    } while (done < ENOUGH);
    return surfaceColors[int(surface)].rgb * sum / done;
}

vec3 colorAt(vec2 place) {
    vec2 corner = floor(place), part = place - corner;
    vec4 around = vec4(surfaceAt(corner), surfaceAt(corner + vec2(1, 0)), surfaceAt(corner + vec2(0, 1)), surfaceAt(corner + 1.0));

    // Each corner has the weight of all corners with the same material, so that borders cut across the squares of the map.
    vec4 near = vec4((1.0 - part.x) * (1.0 - part.y), part.x * (1.0 - part.y), (1.0 - part.x) * part.y, part.x * part.y);
    vec4 kinds = vec4(dot(near, vec4(equal(around, around.xxxx))), dot(near, vec4(equal(around, around.yyyy))),
                      dot(near, vec4(equal(around, around.zzzz))), dot(near, vec4(equal(around, around.wwww))));
    near *= kinds * kinds * kinds * kinds;
    near /= near.x + near.y + near.z + near.w;

    findSides();
    vec3 sum = vec3(0.0);
    float done = 0.0;
    do {
        float most = max(near.x, largest(near.yzw));
        float surface = near.x == most ? around.x : near.y == most ? around.y : near.z == most ? around.z : around.w;
        vec4 own = near * vec4(equal(around, vec4(surface)));
        float share = own.x + own.y + own.z + own.w;
        sum += colorOf(surface) * share;
        done += share;
        near -= own;
    } while (done < ENOUGH);
    return sum / done;
}
#endif

void main() {
    vec4 wide = texture(noise, vPlace.xz * 0.021), fine = texture(noise, vPlace.xz * 0.23);
    float depth = _WaterLevel - vPlace.y;
#ifdef TEXTURED
    vec3 color = colorAt(vPlace.xz + (wide.xy - 0.5) * 0.5);
    vec2 toEdge = min(vPlace.xz, vec2(textureSize(_Materials, 0)) - vPlace.xz);
    float lost = clamp(min(1.2 - min(toEdge.x, toEdge.y) * 0.1, depth * 0.2), 0.0, 1.0);  // fades out in deep water before its edge
#else
    vec3 color = surfaceColors[0].rgb;
    float lost = 0.0;
#endif
    color *= mix(vec3(0.88, 0.95, 0.95), vec3(1.03, 1.02, 0.95), smoothstep(0.32, 0.68, wide.x));  // large patches of cooler and warmer color

    // The ground is wet up to where the waves reach. Below them it shows caustics, which are moving lines of light.
    float line = abs(fract(wide.y * 1.6 + fine.x * 0.7 + forward.w * 0.16) - 0.5) * 2.0;
    line *= line;
    color *= 1.0 - 0.12 * clamp(depth * 6.0 + 1.6, 0.0, 1.0) + line * line * 0.26 * clamp(depth * 2.0, 0.0, 1.0);
    show(mix(lit(color * vColors[0].rgb, vPlace, normalize(vNormal), 0.0, 0.0), haze.rgb, lost), 1.0);
}
