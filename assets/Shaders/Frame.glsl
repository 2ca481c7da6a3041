// What holds for a whole picture. Colors are those that are seen; "linear" ones add up as light does.
layout(std140) uniform Frame {
    mat4 view;              // from the world to the picture
    mat4 toSun;             // from the world to the plane across the sun's rays; last: along them
    vec4 sunMaps[3];        // the part of it that each shadow map shows: its middle and radius; last: how far from the camera it counts
    vec4 shadows;           // how many maps there are, and the part of one that a pixel takes; then 1 if opacity tells what glows
    vec4 eye;               // last: the time in seconds
    vec4 forward;           // the direction in which the camera looks
    vec4 sunDirection;            // towards the sun; last: how much of a disc is seen
    vec4 sunLight;          // linear, as the next two
    vec4 skyLight;          // from above
    vec4 groundLight;       // from below
    vec4 skyTop;            // last: how many clouds
    vec4 haze;              // the color of the horizon, into which far things fade; last: how many stars
    vec4 hazeRange;         // where it begins, and where nothing else is left
    vec4 depthRange;        // the nearest and farthest that the camera sees; 1 when it sees in parallel
};

vec3 toLinear(vec3 color) { return color * color; }

// Bright light fades into white instead of being cut off.
vec3 toSeen(vec3 light) {
    vec3 seen = sqrt(light * (1.0 + light * 0.12) / (1.0 + light * 0.62)) * 1.08;
    return mix(vec3(dot(seen, vec3(0.3, 0.59, 0.11))), seen, 1.12);
}

vec3 towardsEye(vec3 place) { return depthRange.z > 0.5 ? -forward.xyz : normalize(eye.xyz - place); }

// What the sun adds to the sky around it.
vec3 glowAt(vec3 direction) {
    float glow = max(dot(direction, sunDirection.xyz), 0.0);
    float wide = glow * glow * glow, narrow = wide * wide;
    narrow *= narrow;
    return sunLight.rgb * sunDirection.w * (0.05 * wide + 0.10 * narrow * narrow);
}

// The sky without clouds and sun.
vec3 skyAt(vec3 direction) {
    float clear = exp(-max(direction.y, 0.0) * 1.6);
    return mix(haze.rgb, skyTop.rgb, 1.0 - clear * clear) + glowAt(direction) * clear;
}

// How much of the haze lies before a place.
float hazeBefore(vec3 place) {
    float part = clamp((distance(place, eye.xyz) - hazeRange.x) / (hazeRange.y - hazeRange.x), 0.0, 1.0);
    return part * (2.0 - part) * part;
}

// Far things fade into the sky behind them.
vec3 throughAir(vec3 color, vec3 place) {
    vec3 direction = place - eye.xyz;
    return mix(color, haze.rgb + glowAt(vec3(direction.x, 0.0, direction.z) / max(length(direction), 0.001)), hazeBefore(place));
}

#ifdef FRAGMENT
// Breaks up the steps between neighbouring colors, which the eye would see as bands.
vec3 withGrain(vec3 color) { return color + (fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.0058)))) - 0.5) / 255.0; }
#endif
