in vec3 vWay;
out vec4 result;
uniform sampler2D noise;

float chance(float number) { return fract(sin(number * 12.9898) * 43758.5453); }

// One for each of many small cubes around the eye.
vec3 withStars(vec3 color, vec3 way) {
    vec3 at = way * 60.0, cube = floor(at);
    float number = dot(cube, vec3(1.0, 57.0, 113.0));
    vec3 center = cube + 0.3 + 0.4 * vec3(chance(number), chance(number + 1.0), chance(number + 2.0));
    float size = 0.04 + 0.16 * pow(chance(number + 3.0), 6.0);
    return color + vec3(1.0, 0.97, 0.9) * smoothstep(size, size * 0.3, distance(at, center)) * haze.w * smoothstep(0.0, 0.4, way.y);
}

// Round clouds with a flat belly drift along, large ones in front of small ones. Each is a heap of balls that flow together.
vec3 withClouds(vec3 color, vec3 way) {
    float around = atan(way.x, way.z) / 6.2831853 + 0.0004 * eye.w, height = asin(way.y);
    float ruffle = texture(noise, vec2(around * 7.0, height * 1.1)).x - 0.5;
    float day = clamp(dot(sunLight.rgb + skyLight.rgb, vec3(0.5)), 0.0, 1.0);
    vec2 towardsSun = normalize(vec2(dot(sunWay.xz, vec2(way.z, -way.x)), 0.35 + sunWay.y));
    for (float row = 0.0; row < 2.0; ++row) {
        float count = 15.0 - row * 5.0;
        float at = around * count, slot = floor(at);
        for (float i = -1.0; i < 2.0; ++i) {
            float number = mod(slot + i, count) + row * 31.0;
            if (chance(number) > skyTop.w * 1.3) continue;
            vec2 center = vec2(slot + i + 0.3 + 0.4 * chance(number + 0.2), 0.07 + row * 0.14 + 0.12 * chance(number + 0.4));
            float size = (0.05 + 0.04 * chance(number + 0.6)) * (1.0 + row * 0.6);
            vec2 inside = vec2((at - center.x) * 6.2831853 / count * cos(height), height - center.y) / size + ruffle * 0.3;
            if (abs(inside.x) > 2.6 || abs(inside.y) > 1.6) continue;

            float thick = 0.0;
            vec2 slope = vec2(0.0);
            for (float ball = 0.0; ball < 5.0; ++ball) {
                float place = (ball - 2.0) * 0.74 + 0.2 * chance(number * 3.0 + ball);
                float radius = (1.0 - 0.16 * place * place) * (0.66 + 0.5 * chance(number * 7.0 + ball));
                vec2 from = inside - vec2(place, radius * 0.42 - 0.3);
                float part = max(1.0 - dot(from, from) / (radius * radius), 0.0);
                thick += part * part;
                slope += from / radius * part;
            }
            float cover = smoothstep(0.04, 0.13, thick) * smoothstep(-0.40, -0.27, inside.y);
            float light = clamp(0.58 + 0.62 * dot(slope, towardsSun) / (0.3 + thick), 0.0, 1.0);
            vec3 cloud = mix(mix(skyTop.rgb, haze.rgb, 0.7) * vec3(1.04, 0.98, 1.02), min(sunLight.rgb * 0.16 + 0.85, vec3(1.0)), light);
            color = mix(color, mix(skyTop.rgb * 1.8, cloud, day * day), cover * 0.96 * smoothstep(0.0, 0.12, height));
        }
    }
    return color;
}

void main() {
    vec3 way = normalize(vWay);
    vec3 color = skyAt(way);
    if (haze.w > 0.0 && way.y > 0.0) color = withStars(color, way);
    color = mix(color, vec3(1.0, 0.97, 0.88), smoothstep(0.9990, 0.9994, dot(way, sunWay.xyz)) * sunWay.w);
    if (skyTop.w > 0.0 && way.y > 0.0) color = withClouds(color, way);
    result = vec4(withGrain(color), 1.0);
}
