#pragma once

#include <vector>

namespace engine {

// Scales the world's resolution to hold the frame rate. It goes by most of the recent frame times, not by a single slow one, with hysteresis and in
// small steps. Below SHARP signs cannot be read. If pictures are too slow even then, it compares the two, and stays sharp unless most of the time
// goes into pixels: where triangles take it, a lower resolution only blurs.
class DynamicResolution {
public:
    float resolution() const { return static_cast<float>(step) / STEPS; }  // as a part of that of the screen, along each side

    void Take(float p_seconds, float p_most);  // what a picture took, and what it may take

private:
    static constexpr int STEPS = 20, SHARP = 14, LEAST = 7;
    int step = STEPS, least = LEAST;
    int blurred = LEAST;  // the step below SHARP with which that is compared
    float blurredTime = 0;
    bool isComparing = false, hasCompared = false;
    std::vector<float> times;
};

}  // namespace engine
