#pragma once

#include <string>

#include "engine/spline/Spline.h"

namespace engine {

// Puts copies of templates along a spline when it is switched on for the first time: evenly, each template in its turn, so that they
// stand alike on every device.
class SplineSpawner final : public Component {
    EXPOSE(SplineSpawner, Component, spline, templates, count, from, to, offset, rolls)
public:
    Ref<Spline> spline;
    std::vector<std::string> templates;  // by path
    int count = 1;
    double from = 0, to = 1;   // the part of the spline where they stand
    Vector3 offset;            // from the spline, in its frame
    std::vector<float> rolls;  // by which they are turned about the spline, in degrees, one after the other

    void OnStart() override;
};

}  // namespace engine
