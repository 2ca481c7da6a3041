// Water that is transparent near the shore, and reflects the sky farther out.
uniform sampler2D depths;   // of everything behind the water
uniform float _Depth;       // metres of water that hide the ground
uniform float ripples_on;

float rangeOf(float depth) {
    float nearest = depthRange.x, farthest = depthRange.y;
    if (depthRange.z > 0.5) return mix(nearest, farthest, depth);
    return 2.0 * farthest * nearest / (farthest + nearest - (depth * 2.0 - 1.0) * (farthest - nearest));
}

float depthBeside(float pixels) {
    return texelFetch(depths, ivec2(clamp(gl_FragCoord.x + pixels, 0.0, float(textureSize(depths, 0).x - 1)), gl_FragCoord.y), 0).x;
}

// The slope of the waves. They are the same ones that rock floating bodies.
vec2 slopeOfWaves(vec2 at) {
    vec4 phase = vec4(dot(at, vec2(2.0, -1.0)), dot(at, vec2(-2.1, -1.75)), dot(at, vec2(0.2, 4.0)), dot(at, vec2(0.9, 1.5))) +
                 vec4(1.0, 1.5, 2.0, -2.0) * eye.w;
    vec4 steep = cos(phase) * vec4(0.05, 0.05, 0.02, 0.03);
    return steep.x * vec2(2.0, -1.0) + steep.y * vec2(-2.1, -1.75) + steep.z * vec2(0.2, 4.0) + steep.w * vec2(0.9, 1.5);
}

void main() {
    vec3 toEye = towardsEye(vPlace);
    float range = distance(eye.xyz, vPlace);

    float calm = exp(-range * 0.018);
    vec2 drift = vec2(0.031, 0.017) * forward.w;
    vec4 ripples = texture(noise, vPlace.xz * 0.11 + drift) + texture(noise, vPlace.zx * 0.17 - drift) - 1.0;
    vec2 slope = slopeOfWaves(vPlace.xz) * 0.35 * calm + ripples.zw * (0.10 + 0.12 * ripples_on);
    float below = step(toEye.y, 0.0);
    vec3 normal = normalize(vec3(-slope.x, 1.0 - 2.0 * below, -slope.y));

    float behind = rangeOf(texelFetch(depths, ivec2(gl_FragCoord.xy), 0).x), own = rangeOf(gl_FragCoord.z);
    // At the outline of something in front of the water, the depth of a pixel may belong to that thing, which is no shore.
    float depth = abs(behind - own) * mix(abs(toEye.y), 1.0, 0.25);
    float clear = exp(-abs(behind - own) * mix(abs(toEye.y), 1.0, 0.6) * 2.0 / _Depth);  // a flat view passes through more water
    vec3 color = mix(vColors[1].rgb, vColors[2].rgb, clear) * vColors[0].rgb;
    vec3 light = sunLight.rgb * 0.62 * sunAt(vPlace, vec3(0.0, 1.0, 0.0)) + skyLight.rgb;
    color = toSeen(toLinear(color) * light);

    float edge = 1.0 - max(dot(normal, toEye), 0.0);
    float mirror = 0.03 + 0.75 * edge * edge * edge * edge;
    vec3 direction = reflect(-toEye, normal);
    color = mix(color, skyAt(vec3(direction.x, abs(direction.y), direction.z)), mirror);
    float glint = max(dot(direction, sunDirection.xyz), 0.0);
    color += sunLight.rgb * (pow(glint, 500.0) * 1.6 + pow(glint, 60.0) * 0.12);

    // Seen from below, steep views show daylight, and flat ones reflect the deep water.
    float day = smoothstep(0.9, 0.35, edge + ripples.x * 0.3) * below;
    color = mix(color, vec3(0.78, 0.95, 0.98), day * 0.8);

    // Foam runs up the shore and back.
    float foamEdge = 0.10 + 0.07 * sin(eye.w * 0.9 + vPlace.x * 0.4 + vPlace.z * 0.3) + 0.16 * ripples.x;
    float foam = 1.0 - smoothstep(foamEdge, foamEdge + 0.07, depth);
    // A swimmer's arms are also just below the surface, but have deep water beside them, so they get no foam. Nor does the deck of a raft, which has it
    // on both sides.
    float metre = 1.0 / max(length(dFdx(vPlace)), 1e-4), arm = 0.6 * metre, raft = 4.0 * metre;
    float beside = max(rangeOf(max(depthBeside(-arm), depthBeside(arm))), rangeOf(min(depthBeside(-raft), depthBeside(raft))));
    foam *= 1.0 - smoothstep(0.5, 0.8, (beside - own) * mix(abs(toEye.y), 1.0, 0.25));
    color = mix(color, toSeen(toLinear(vColors[3].rgb) * light * 1.3), foam * 0.85);
    float alpha = max(mix(0.96, 0.34, clear), max(foam * 0.9, mirror)) * smoothstep(0.0, 0.03, depth);
    show(color, alpha * vColors[0].a);
}
