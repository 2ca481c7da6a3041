#pragma once

#include "engine/spline/Spline.h"

namespace engine {

// Extrudes an outline along a spline, for the MeshRenderer and MeshCollider on its object: a road, a slide, a tube.
class SplineMesh final : public Component {
    EXPOSE(SplineMesh, Component, spline, outline, step)
public:
    Ref<Spline> spline;
    std::vector<Vector2> outline{{-2, 0}, {2, 0}};  // seen along the spline; what goes from left to right is seen from above
    float step = 2;                                 // metres from one outline to the next

    void OnStart() override;

private:
    void Build();
};

}  // namespace engine
