in vec3 vWay;
out vec4 result;
uniform sampler2D noise;

void main() {
    vec3 way = normalize(vWay);
    vec3 color = skyAt(way);
    float sun = dot(way, sunWay.xyz);
    color = mix(color, vec3(1.0, 0.97, 0.88), smoothstep(0.9990, 0.9994, sun) * sunWay.w);

    if (haze.w > 0.0 && way.y > 0.0) {
        vec4 stars = texture(noise, way.xz / (1.0 + way.y) * 2.3);
        color += vec3(smoothstep(0.80, 0.86, stars.y)) * haze.w * way.y;
    }
    if (skyTop.w > 0.0 && way.y > 0.01) {
        vec2 at = way.xz / (way.y + 0.16) * 0.11 + vec2(0.0011, 0.0004) * eye.w;
        float thick = texture(noise, at).x + 0.22 * texture(noise, at * 3.1).x - 0.11;
        float towardsSun = texture(noise, at + sunWay.xz * 0.016).x;
        float cover = smoothstep(0.62 - skyTop.w * 0.3, 0.72 - skyTop.w * 0.22, thick);
        float shade = clamp(0.62 + (thick - towardsSun) * 3.0, 0.0, 1.0);
        vec3 cloud = mix(mix(skyTop.rgb, vec3(0.80, 0.83, 0.92), 0.75), vec3(1.0, 0.985, 0.95), shade);
        color = mix(color, cloud, cover * smoothstep(0.01, 0.20, way.y) * 0.92);
    }
    result = vec4(color, 1.0);
}
