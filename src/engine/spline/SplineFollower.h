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
    double percent = 0;      // the position on the spline, from 0 to 1
    Vector3 rotationOffset;  // Euler angles in degrees, relative to the spline: z rolls the object

    void SetPercent(double p_percent);  // moves there at once

    void OnStart() override;
    void OnFrame() override;

private:
    void Place();
};

// Finds the position on a spline that is nearest to a target.
class SplineProjector final : public Component {
    EXPOSE(SplineProjector, Component, spline, target)
public:
    Ref<Spline> spline;
    Ref<SceneObject> target;

    double percent() const { return spline->FindNearest(target->position()); }
};

// Places its object on a spline, and again whenever the spline is rebuilt.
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
