#pragma once

#include <vector>

namespace engine {

// How many pixels the world may have, so that its pictures come in time. It goes by what most of the last ones took, as a single slow
// one says little, and keeps some reserve, so that it does not go to and fro. A step is too small to be noticed.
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
