#pragma once

#include <vector>

namespace engine {

// Scales the world's resolution to hold the frame rate. It goes by most of the recent frame times, not by a single slow one, with hysteresis and in
// small steps. What changed with the last step tells how much of the time goes into pixels: where triangles take it, a lower resolution only
// blurs. Below SHARP signs cannot be read, so it goes there only when pixels take nearly all of it.
class DynamicResolution {
public:
    float resolution() const { return static_cast<float>(step) / STEPS; }  // as a part of that of the screen, along each side

    void Take(float p_seconds, float p_most);  // what a picture took, and what it may take

private:
    static constexpr int STEPS = 20, SHARP = 14, LEAST = 7;

    void Learn(float p_seconds);
    float TimeAt(int p_step) const;

    int step = STEPS;
    std::vector<float> times;

    bool hasCompared = false;  // two steps
    int knownStep = 0;         // the last one that was judged, and what it took
    float knownTime = 0;
    float pixelTime = 0;  // of a picture with a single step
};

}  // namespace engine
