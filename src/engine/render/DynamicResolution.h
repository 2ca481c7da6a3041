#pragma once

#include <vector>

namespace engine {

// Scales the world's resolution to hold the frame rate. It goes by most of the recent frame times, not by a single slow one, with hysteresis and in
// small steps. What changed with the last step tells how much of the time goes into pixels: where triangles take it, a lower resolution only
// blurs. Below SHARP signs cannot be read, so it goes there only when pixels take nearly all of it.
class DynamicResolution {
public:
    float resolution() const { return static_cast<float>(step) / STEPS; }  // a fraction of the screen's resolution, along each side

    void Take(float p_seconds, float p_most);  // the duration of a frame, and its limit

private:
    static constexpr int STEPS = 20, SHARP = 14, LEAST = 7;

    void Learn(float p_seconds);
    float TimeAt(int p_step) const;

    int step = STEPS;
    std::vector<float> times;

    bool hasCompared = false;  // whether two resolutions have been measured
    int knownStep = 0;         // the last one that was measured, and its frame time
    float knownTime = 0;
    float pixelTime = 0;  // the part of the frame time that depends on the pixels, for a resolution of one step
};

}  // namespace engine
