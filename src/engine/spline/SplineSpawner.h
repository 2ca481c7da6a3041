#pragma once

#include <string>

#include "engine/spline/Spline.h"

namespace engine {

// Places copies of templates along a spline when it is first enabled: evenly spaced and in turn, so that the result is the same on every device.
class SplineSpawner final : public Component {
    EXPOSE(SplineSpawner, Component, spline, templates, count, from, to, offset, rolls)
public:
    Ref<Spline> spline;
    std::vector<std::string> templates;  // their paths
    int count = 1;
    double from = 0, to = 1;   // the part of the spline where they stand
    Vector3 offset;            // in the frame of the spline at each place
    std::vector<float> rolls;  // degrees by which the copies are rotated about the spline, in turn

    void OnStart() override;
};

}  // namespace engine
