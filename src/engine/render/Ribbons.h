#pragma once

#include "engine/render/BillboardRenderer.h"

namespace engine {

// A band that faces the camera, with a width and color that change along its length.
class RibbonRenderer : public BillboardRenderer {
    EXPOSE(RibbonRenderer, BillboardRenderer, width, endWidth)
public:
    RibbonRenderer() { form = Form::LINE; }

    float width = 0.1f, endWidth = 0.1f;

    Bounds bounds() const override;
    void Show(DrawList& p_drawList) const override;

private:
    virtual std::vector<Vector3> path() const = 0;  // in the world
};

// A ribbon through some points in the world: a laser, a rope.
class LineRenderer final : public RibbonRenderer {
    EXPOSE(LineRenderer, RibbonRenderer, points)
public:
    std::vector<Vector3> points;

private:
    std::vector<Vector3> path() const override { return points; }
};

// A trail behind its object. It restarts when it is enabled again.
class TrailRenderer final : public RibbonRenderer {
    EXPOSE(TrailRenderer, RibbonRenderer, seconds)
public:
    float seconds = 0.5f;  // the lifetime of each point

    void Clear() { trail.clear(); }

    void OnDisable() override;
    void OnLateFrame() override;

private:
    struct Place {
        Vector3 position;
        double time;
    };
    std::vector<Vector3> path() const override;

    std::vector<Place> trail;  // the oldest first
};

}  // namespace engine
