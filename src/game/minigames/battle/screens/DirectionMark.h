#pragma once

#include "engine/object/SceneObject.h"
#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game::battle {

// How far to the right of the camera's view a way leads, in degrees. It also holds for a camera that looks straight down.
float TurnTowards(const SceneObject& p_camera, const Vector3& p_way);

// An arrow in a circle around the crosshair, on the side on which something is in the world. The upper end of the circle is ahead.
class DirectionMark : public Component {
    EXPOSE(DirectionMark, Component)
public:
    static constexpr float UNTIL_GONE = 1e9f;

    void Point(SceneObject& p_from, SceneObject& p_to, const Ref<Camera>& p_camera, float p_seconds = UNTIL_GONE);

    void OnConstraint() override;  // the camera has moved by then

private:
    Ref<SceneObject> from, to;
    Ref<Camera> camera;
    float left = 0;  // seconds
};

}  // namespace game::battle
