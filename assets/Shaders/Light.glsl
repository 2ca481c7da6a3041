// The sun, its shadows, and the sky that fills them.
uniform highp sampler2DShadow shadowMap;  // one beside the other
uniform sampler2D noise;

// How much of the sun arrives, with soft edges.
float sunAt(vec3 place, vec3 normal) {
    int count = int(shadowReach.w);
    if (count == 0) return 1.0;
    float range = dot(place - eye.xyz, forward.xyz);
    int map = range < shadowReach.x ? 0 : range < shadowReach.y ? 1 : 2;
    if (map >= count) return 1.0;
    float grain = shadowGrain[map];
    vec3 at = (sunViews[map] * vec4(place + normal * grain * 2.0, 1.0)).xyz * 0.5 + 0.5;
    at.x = (at.x + float(map)) / 3.0;
    vec2 pixel = shadowGrain.w * vec2(1.0 / 3.0, 1.0);
    float sun = 0.0;
    for (int i = -1; i <= 1; ++i)
        for (int j = -1; j <= 1; ++j) sun += texture(shadowMap, vec3(at.xy + vec2(i, j) * pixel * 1.6, at.z));
    float fade = smoothstep(0.8, 1.0, range / shadowReach[count - 1]);
    return mix(sun / 9.0, 1.0, fade);
}

// A surface in this light. Gloss runs from dull to polished.
vec3 lit(vec3 color, vec3 place, vec3 normal, float gloss, float metallic) {
    vec3 toEye = normalize(eye.xyz - place);
    float facing = dot(normal, sunWay.xyz);
    float sun = facing > -0.3 ? sunAt(place, normal) : 0.0;

    // Round things keep some light beyond their edge, as if it went through them a little.
    float direct = max((facing + 0.18) / 1.18, 0.0) * sun;
    vec3 filled = mix(groundLight.rgb, skyLight.rgb, normal.y * 0.5 + 0.5);
    vec3 base = toLinear(color);
    vec3 light = base * (1.0 - metallic * 0.8) * (sunLight.rgb * direct + filled);

    // The sky shines off edges, and the sun off what is polished.
    float edge = 1.0 - max(dot(normal, toEye), 0.0);
    vec3 mirror = mix(vec3(1.0), base * 2.0, metallic);
    light += mirror * skyLight.rgb * (edge * edge * edge * (0.12 + 0.35 * gloss) + metallic * 0.4) * (0.5 + 0.5 * normal.y);
    float shine = max(dot(normal, normalize(sunWay.xyz + toEye)), 0.0);
    light += mirror * sunLight.rgb * sun * gloss * pow(shine, 8.0 + gloss * 90.0) * (0.12 + gloss * 0.6);
    return toSeen(light);
}
