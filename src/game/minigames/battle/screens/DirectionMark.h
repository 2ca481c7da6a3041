#pragma once

#include "engine/object/SceneObject.h"
#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game::battle {

// The angle between the camera's view and a way, in degrees to the right. It also works for a camera that looks straight down.
float TurnTowards(const SceneObject& p_camera, const Vector3& p_way);

// An arrow on a circle around the crosshair, which points towards something in the world. The top of the circle is straight ahead.
class DirectionMark : public Component {
    EXPOSE(DirectionMark, Component)
public:
    static constexpr int ORDER = 11;  // after the camera
    static constexpr float UNTIL_GONE = 1e9f;

    void Point(SceneObject& p_from, SceneObject& p_to, const Ref<Camera>& p_camera, float p_seconds = UNTIL_GONE);

    void OnConstraint() override;

private:
    Ref<SceneObject> from, to;
    Ref<Camera> camera;
    float left = 0;  // seconds for which it is still shown
};

}  // namespace game::battle
