#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game::battle {

// Leads the local player along a way: a marker hovers over its next stop, and a compass needle in the upper part of the screen points there, also
// when that is behind the camera.
class WayArrow : public Component {
    EXPOSE(WayArrow, Component, stops, reach, height, fullSizeFrom, marker, needle)
public:
    static constexpr int ORDER = 11;  // after the camera

    std::vector<Ref<SceneObject>> stops;  // reaching a stop also ends those before it
    float reach = 3;                      // metres from a stop
    float height = 5;                     // metres from a stop to the marker over it
    float fullSizeFrom = 25;              // metres from the camera; a nearer marker keeps its size on the screen
    Ref<SceneObject> marker, needle;

    void Lead(SceneObject& p_traveller, const Ref<Camera>& p_camera);

    void OnConstraint() override;

private:
    void PassStops();
    void TurnNeedle(const SceneObject& p_eye, const Vector3& p_goal) const;

    Ref<SceneObject> traveller;
    Ref<Camera> camera;
    std::size_t next = 0;
};

}  // namespace game::battle
