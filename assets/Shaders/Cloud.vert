// Cumulus clouds with flat undersides, which drift along in two rows around the horizon, large ones in front of small ones.
uniform mat4 toDirection;  // from the picture to the world, as seen from the camera
out vec3 vDirection;
flat out vec3 vMiddle;    // the center as azimuth and elevation in radians, and the size
flat out vec3 vBalls[5];  // the circles that form the cloud: offsets to the right and up from its center, and radius

float chance(float number) { return fract(sin(number * 12.9898) * 43758.5453); }

void main() {
    float row = gl_InstanceID < 15 ? 0.0 : 1.0, count = 15.0 - row * 5.0;
    float slot = float(gl_InstanceID) - row * 15.0, number = slot + row * 31.0;
    float around = ((slot + 0.3 + 0.4 * chance(number + 0.2)) / count - 0.0004 * forward.w) * 6.2831853;
    float height = 0.07 + row * 0.14 + 0.12 * chance(number + 0.4);
    float size = (0.05 + 0.04 * chance(number + 0.6)) * (1.0 + row * 0.6);
    vMiddle = vec3(around, height, size);
    for (int i = 0; i < 5; ++i) {
        float ball = float(i), place = (ball - 2.0) * 0.74 + 0.2 * chance(number * 3.0 + ball);
        float radius = (1.0 - 0.16 * place * place) * (0.66 + 0.5 * chance(number * 7.0 + ball));
        vBalls[i] = vec3(place, radius * 0.42 - 0.3, radius);
    }

    // The straight lower edge bends upwards in the middle when it is projected onto the sky.
    float top = height + size * 1.6, wide = 2.7 * size / cos(top);
    float below = atan(tan(max(height - size * 0.6, 0.0)) * cos(wide));
    float turn = around + (gl_VertexID % 2 == 0 ? -wide : wide), rise = gl_VertexID < 2 ? below : top;
    vDirection = vec3(sin(turn) * cos(rise), sin(rise), cos(turn) * cos(rise));
    vec3 corner = inverse(mat3(toDirection)) * vDirection;
    gl_Position = chance(number) > skyTop.w * 1.3 ? vec4(0.0) : corner.xyzz;
}
