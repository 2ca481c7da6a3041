#pragma once

#include "engine/spline/Spline.h"

namespace engine {

// Extrudes an outline along a spline, for the MeshRenderer and MeshCollider on its object: a road, a slide, a tube.
class SplineMesh final : public Component {
    EXPOSE(SplineMesh, Component, spline, outline, step)
public:
    Ref<Spline> spline;
    std::vector<Vector2> outline{{-2, 0}, {2, 0}};  // as seen along the spline; parts that run from left to right face up
    float step = 2;                                 // metres between two cross-sections

    void OnStart() override;

private:
    void Build();
};

}  // namespace engine
