#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace engine {
class Camera;
}

namespace game {

// The base of the inputs that steer an avatar or a machine. In each frame, keys or a finger on the world give the motor a new move target, which is
// synchronised to the other players.
class MovementInput : public Component {
    EXPOSE(MovementInput, Component, isAllowControl, isAllowMouseTouchControl, isAllowKeyControl)
public:
    Ref<Camera> camera;
    Ref<SceneObject> mainCam;  // what "forward" is seen from: the camera, unless somebody sets another object

    bool isAllowControl = true;
    bool isAllowMouseTouchControl = true, isAllowKeyControl = true;

    // As found in this frame.
    bool isKeyMoving = false, isMouseTouchMoving = false;

    virtual void Init() { FindCamera(); }
    virtual bool CheckMoving();
    virtual bool CheckKeyMoving() = 0;
    virtual bool CheckMouseTouchMoving() = 0;  // whether the player moves to what is pointed at
    virtual void UpdateMovingTarget();         // and sends it to the others
    virtual void UpdateKeyMovingTarget() = 0;
    virtual void UpdateMouseTouchMovingTarget() = 0;

    void OnCreate() override { Init(); }
    void OnStart() override { FindCamera(); }  // it may have been created later

protected:
    virtual void ReportTarget() = 0;

    bool isInited = false;

private:
    void FindCamera();
};

}  // namespace game
