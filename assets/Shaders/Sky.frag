in vec3 vDirection;
out vec4 result;

#ifdef STARRY
float chance(float number) { return fract(sin(number * 12.9898) * 43758.5453); }

// Adds stars, at most one in each cell of a grid around the camera.
vec3 withStars(vec3 color, vec3 direction) {
    vec3 at = direction * 60.0, cube = floor(at);
    float number = dot(cube, vec3(1.0, 57.0, 113.0));
    vec3 center = cube + 0.3 + 0.4 * vec3(chance(number), chance(number + 1.0), chance(number + 2.0));
    float size = 0.04 + 0.16 * pow(chance(number + 3.0), 6.0);
    return color + vec3(1.0, 0.97, 0.9) * smoothstep(size, size * 0.3, distance(at, center)) * haze.w * smoothstep(0.0, 0.4, direction.y);
}
#endif

void main() {
    vec3 direction = normalize(vDirection);
    vec3 color = skyAt(direction);
#ifdef STARRY
    color = withStars(color, direction);
#endif
    color = mix(color, vec3(1.0, 0.97, 0.88), smoothstep(0.9990, 0.9994, dot(direction, sunDirection.xyz)) * sunDirection.w);
    result = vec4(withGrain(color), 1.0);
}
