#pragma once

#include "engine/spline/Spline.h"

namespace engine {

// Moves its object along a spline, at a speed, and stops at the end.
class SplineFollower final : public Component {
    EXPOSE(SplineFollower, Component, spline, isFollowing, speed, percent, rotationOffset)
public:
    Ref<Spline> spline;
    bool isFollowing = true;
    float speed = 0;         // metres per second
    double percent = 0;      // how far it has come, from 0 to 1
    Vector3 rotationOffset;  // Euler angles in degrees, by which it is turned against the spline: z rolls it

    void SetPercent(double p_percent);  // goes there at once

    void OnStart() override;
    void OnFrame() override;

private:
    void Place();
};

// Projects a target onto a spline: the nearest position on it.
class SplineProjector final : public Component {
    EXPOSE(SplineProjector, Component, spline, target)
public:
    Ref<Spline> spline;
    Ref<SceneObject> target;

    double percent() const { return spline->FindNearest(target->position()); }
};

// Puts its object to a place on a spline, and again whenever that is rebuilt.
class SplinePositioner final : public Component {
    EXPOSE(SplinePositioner, Component, spline, percent)
public:
    Watched<Ref<Spline>> spline{this};
    Watched<double> percent{this};

    void OnEnable() override;
    void OnChange() override;

private:
    void Place();
};

}  // namespace engine
