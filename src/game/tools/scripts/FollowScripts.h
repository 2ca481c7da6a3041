#pragma once

// Small components that follow something else in a scene.

#include <vector>

#include "game/data/WaterParkTrackVO.h"

namespace game {

class PetController;

// Lets a pet follow a target, to test how it walks.
class DebugFollow : public Component {
    EXPOSE(DebugFollow, Component, controller, target)
public:
    Ref<PetController> controller;
    Ref<SceneObject> target;

    void OnFrame() override;
};

// Reads the points of another spline into currentPoints. The key Q copies those of a record to mainSpline.
class SplineCopy : public Component {
    EXPOSE(SplineCopy, Component, spline1, spline2, mainSpline, trackVO, CopySpline1, CopySpline2, BuildSpline)
public:
    Ref<Spline> spline1, spline2, mainSpline;
    Shared<WaterParkTrackVO> trackVO;
    std::vector<SplinePoint> currentPoints;  // in world space

    void CopySpline1() { Copy(*spline1); }
    void CopySpline2() { Copy(*spline2); }
    void BuildSpline() { mainSpline->SetPoints(currentPoints); }
    void OnFrame() override;

private:
    void Copy(const Spline& p_spline);
};

}  // namespace game
