// Streaks of light that rise and fade. The vertex colors give their strength, from white at full strength to black.
uniform float _Reach;  // metres from the camera within which it is seen; 0: everywhere

void main() {
    float strength = vColor.r, time = eye.w;
    if (_Reach > 0.0) strength *= 1.0 - smoothstep(0.4 * _Reach, _Reach, distance(eye.xyz, vPlace));
    float across = (vPlace.x + vPlace.z * 1.3) * 7.0;
    float streaks = 0.5 + 0.3 * sin(across + time * 0.9) + 0.2 * sin(across * 2.3 - time * 1.4);
    float rising = 0.75 + 0.25 * sin(vPlace.y * 3.5 - time * 3.0 + sin(across * 0.6) * 2.0);
    float light = strength * strength * mix(streaks * rising, 1.0, strength * strength * strength);
    show(mix(vColors[0].rgb, vec3(1.0), light * light * 0.55), light * vColors[0].a);
}
