in vec3 vDirection;
flat in vec3 vMiddle;
flat in vec3 vBalls[5];
out vec4 result;
uniform sampler2D noise;

void main() {
    vec3 direction = normalize(vDirection);
    float around = atan(direction.x, direction.z), height = asin(direction.y);
    float ruffle = texture(noise, vec2((around / 6.2831853 + 0.0004 * forward.w) * 7.0, height * 1.1)).x - 0.5;
    float beside = fract((around - vMiddle.x) / 6.2831853 + 0.5) * 6.2831853 - 3.1415927;
    vec2 inside = vec2(beside * cos(height), height - vMiddle.y) / vMiddle.z + ruffle * 0.3;
    float thick = 0.0;
    vec2 slope = vec2(0.0);
    for (int i = 0; i < 5; ++i) {
        vec2 from = (inside - vBalls[i].xy) / vBalls[i].z;
        float part = max(1.0 - dot(from, from), 0.0);
        thick += part * part;
        slope += from * part;
    }
    float cover = smoothstep(0.04, 0.13, thick) * smoothstep(-0.40, -0.27, inside.y);

    float day = clamp(dot(sunLight.rgb + skyLight.rgb, vec3(0.5)), 0.0, 1.0);
    vec2 towardsSun = normalize(vec2(dot(sunDirection.xz, vec2(direction.z, -direction.x)), 0.35 + sunDirection.y));
    float light = clamp(0.58 + 0.62 * dot(slope, towardsSun) / (0.3 + thick), 0.0, 1.0);
    vec3 color = mix(mix(skyTop.rgb, haze.rgb, 0.7) * vec3(1.04, 0.98, 1.02), min(sunLight.rgb * 0.16 + 0.85, vec3(1.0)), light);
    result = vec4(withGrain(mix(skyTop.rgb * 1.8, color, day * day)), cover * 0.96 * smoothstep(0.0, 0.12, height));
}
