// Screen-space ambient occlusion, which darkens corners and narrow gaps. The first pass samples the depths around every second pixel. The second
// one blurs the result along surfaces, and multiplies the picture with it.
in vec2 vPart;
out vec4 result;
uniform sampler2D depths;
uniform mat4 toDirection;

const float FARTHEST = 100.0;  // metres at which the effect has faded out

float rangeAt(ivec2 pixel) {
    float nearest = depthRange.x, farthest = depthRange.y, depth = texelFetch(depths, pixel, 0).x;
    return 2.0 * farthest * nearest / (farthest + nearest - (depth * 2.0 - 1.0) * (farthest - nearest));
}

#ifdef APPLIED
uniform sampler2D occlusion;

void main() {
    float own = rangeAt(ivec2(gl_FragCoord.xy));
    result = vec4(1.0);
    if (own > FARTHEST) return;

    // Four bilinear samples cover a square of four by four texels, which is the size of the first pass's sampling pattern.
    vec2 texel = 1.0 / vec2(textureSize(occlusion, 0));
    float sum = 0.0, shares = 0.0;
    for (int i = 0; i < 4; ++i) {
        vec3 near = texture(occlusion, (floor(vPart / texel - 0.5) + vec2(i & 1, i >> 1) * 2.0) * texel).xyz;
        float share = 1.0 / (0.002 + abs((near.y + near.z / 255.0) * FARTHEST - own) / own);
        sum += near.x * share;
        shares += share;
    }
    float open = mix(sum / shares, 1.0, max(hazeBefore(eye.xyz + forward.xyz * own), smoothstep(0.5, 1.0, own / FARTHEST)));
    result.rgb = mix(vec3(0.30, 0.26, 0.40), vec3(1.0), open);  // never quite black
}
#else
vec3 placeAt(ivec2 pixel) {  // relative to the camera
    vec2 part = (vec2(pixel) + 0.5) / vec2(textureSize(depths, 0));
    return mat3(toDirection) * vec3(part * 2.0 - 1.0, 1.0) * rangeAt(pixel);
}

vec3 slopeAlong(ivec2 pixel, ivec2 step, vec3 place) {
    vec3 before = place - placeAt(pixel - step), after = placeAt(pixel + step) - place;
    return dot(before, before) < dot(after, after) ? before : after;  // the difference that does not cross an outline
}

void main() {
    const float COUNT = 10.0, STRENGTH = 2.6;
    ivec2 size = textureSize(depths, 0), pixel = min(ivec2(gl_FragCoord.xy) * 2, size - 1);
    float own = rangeAt(pixel);
    result = vec4(1.0);
    if (own > FARTHEST) return;

    vec3 place = placeAt(pixel);
    vec3 normal = normalize(cross(slopeAlong(pixel, ivec2(0, 1), place), slopeAlong(pixel, ivec2(1, 0), place)));
    normal *= -sign(dot(normal, place));
    float radius = 0.45 + 0.045 * own;  // metres
    float pixels = min(radius / own / length(toDirection[1].xyz) * 0.5, 0.25) * float(size.y);
    ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
    float turn = float((cell.x * 5 + cell.y * 11 + (cell.x ^ cell.y) * 4) & 15) / 16.0;

    float sum = 0.0;
    for (float i = 0.0; i < COUNT; ++i) {
        float part = (i + turn) / COUNT, angle = (i * 0.381966 + turn) * 6.2831853;
        ivec2 at = pixel + ivec2(vec2(cos(angle), sin(angle)) * (part * pixels + 1.0));
        vec3 offset = placeAt(clamp(at, ivec2(0), size - 1)) - place;
        float near = max(1.0 - dot(offset, offset) / (radius * radius), 0.0);
        sum += near * max(dot(offset, normal) - 0.004 * own, 0.0) / (length(offset) + 0.01);
    }
    float range = own / FARTHEST * 255.0;
    result = vec4(max(1.0 - sum * STRENGTH / COUNT, 0.0), floor(range) / 255.0, fract(range), 1.0);
}
#endif
