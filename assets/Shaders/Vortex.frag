// A round pool of light with spiral arms that turn around a bright center.
void main() {
    vec2 at = vPart * 2.0 - 1.0;
    float range = length(at), angle = atan(at.y, at.x), time = eye.w;
    float arms = 0.5 + 0.5 * sin(angle * 3.0 + range * 11.0 + time * 2.2);
    float threads = 0.5 + 0.5 * sin(angle * 7.0 + range * 23.0 + time * 3.1);
    float core = smoothstep(0.55, 0.0, range), rim = smoothstep(0.78, 1.0, range);
    vec3 color = vColors[0].rgb * mix(0.55, 1.05, arms);
    color = mix(color, vec3(1.0), clamp(core * 0.9 + rim * 0.45 + arms * arms * threads * 0.4, 0.0, 1.0));
    show(color, vColors[0].a * smoothstep(1.0, 0.97, range));
}
