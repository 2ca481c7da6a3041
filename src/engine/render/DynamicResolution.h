#pragma once

#include <vector>

namespace engine {

// Scales the world's resolution to hold the frame rate. It goes by most of the recent frame times, not by a single slow one, with hysteresis and in
// small steps.
class DynamicResolution {
public:
    float resolution() const { return static_cast<float>(step) / STEPS; }  // as a part of that of the screen, along each side

    void Take(float p_seconds, float p_most);  // what a picture took, and what it may take

private:
    static constexpr int STEPS = 20, LEAST = 7;
    int step = STEPS;
    std::vector<float> times;
};

}  // namespace engine
