// The uniforms of a frame. Colors are gamma-encoded unless they are called linear.
layout(std140) uniform Frame {
    mat4 view;              // the view-projection matrix
    mat4 toSun;             // from the world to the plane across the sun's rays; the third coordinate runs along them
    vec4 sunMaps[3];        // for each shadow map its center and radius on that plane; last: the distance from the camera up to which it is used
    vec4 shadows;           // the number of shadow maps; the size of a pixel as a fraction of a map; 1 if the alpha channel holds the glow
    vec4 eye;               // the position of the camera; last: the time in seconds for waves, which turn by tenths of a radian per second
    vec4 forward;           // the direction in which the camera looks; last: the time for what drifts, by multiples of 0.0002 per second
    vec4 sunDirection;            // towards the sun; last: how visible the sun's disc is
    vec4 sunLight;          // linear, as are the next two
    vec4 skyLight;          // ambient light from above
    vec4 groundLight;       // ambient light from below
    vec4 skyTop;            // the color of the zenith; last: the amount of clouds
    vec4 haze;              // the color of the fog and the horizon; last: the amount of stars
    vec4 hazeRange;         // the distances at which the fog begins, and at which it hides everything
    vec4 depthRange;        // the near and the far plane; 1 for an orthographic camera
    vec4 hole;              // the place that a hole in the scenery keeps in sight; last: the radius of the hole
};

vec3 toLinear(vec3 color) { return color * color; }

// Tone mapping: bright light fades into white instead of being clipped.
vec3 toSeen(vec3 light) {
    vec3 seen = sqrt(light * (1.0 + light * 0.12) / (1.0 + light * 0.62)) * 1.08;
    return mix(vec3(dot(seen, vec3(0.3, 0.59, 0.11))), seen, 1.12);
}

// Dyes: pure red, green or blue on the model is replaced by a color of the player's choice, in all its shades. Greys stay as they are.
vec3 dyed(vec3 color, vec3 red, vec3 green, vec3 blue) {
    float grey = min(color.r, min(color.g, color.b));
    return vec3(grey) + (color.r - grey) * red + (color.g - grey) * green + (color.b - grey) * blue;
}

vec3 towardsEye(vec3 place) { return depthRange.z > 0.5 ? -forward.xyz : normalize(eye.xyz - place); }

// The glow of the sun in the sky around it.
vec3 glowAt(vec3 direction) {
    float glow = max(dot(direction, sunDirection.xyz), 0.0);
    float wide = glow * glow * glow, narrow = wide * wide;
    narrow *= narrow;
    return sunLight.rgb * sunDirection.w * (0.05 * wide + 0.10 * narrow * narrow);
}

// The color of the sky without clouds and sun.
vec3 skyAt(vec3 direction) {
    float clear = exp(-max(direction.y, 0.0) * 1.6);
    return mix(haze.rgb, skyTop.rgb, 1.0 - clear * clear) + glowAt(direction) * clear;
}

// The density of the fog between the camera and a place, 0 to 1.
float hazeBefore(vec3 place) {
    float part = clamp((distance(place, eye.xyz) - hazeRange.x) / (hazeRange.y - hazeRange.x), 0.0, 1.0);
    return part * (2.0 - part) * part;
}

// Applies the fog, which has the color of the sky behind it.
vec3 throughAir(vec3 color, vec3 place) {
    vec3 direction = place - eye.xyz;
    return mix(color, haze.rgb + glowAt(vec3(direction.x, 0.0, direction.z) / max(length(direction), 0.001)), hazeBefore(place));
}

#ifdef FRAGMENT
// The threshold of a pixel for dithering, 0 to 1.
float grain() { return fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.0058)))); }

// Dithering, which hides the banding of smooth gradients.
vec3 withGrain(vec3 color) { return color + (grain() - 0.5) / 255.0; }
#endif
