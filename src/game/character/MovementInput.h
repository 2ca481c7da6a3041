#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace engine {
class Camera;
}

namespace game {

// The base of the inputs that steer an avatar or a machine. In each frame, keys or a finger on the world give the motor a new move target, which is
// synchronised to the other players.
class MovementInput : public Component {
    EXPOSE(MovementInput, Component, isAllowMouseTouchControl, isAllowKeyControl)
public:
    Ref<Camera> camera;
    Ref<SceneObject> mainCam;  // defines the forward direction: the camera, unless another object is set

    // The player steers while nobody holds a lock. Each holder has a lock of its own, which ends with the holder at the latest.
    bool isAllowControl() const;
    void LockControl(const Object& p_holder, bool p_isLocked = true);
    bool isAllowMouseTouchControl = true, isAllowKeyControl = true;

    // The kind of input in this frame.
    bool isKeyMoving = false, isMouseTouchMoving = false;

    virtual void Init() { FindCamera(); }
    virtual bool CheckMoving();
    virtual bool CheckKeyMoving() = 0;
    virtual bool CheckMouseTouchMoving() = 0;  // returns whether the player moves to a point that they touch
    virtual void UpdateMovingTarget();         // and sends the target to other clients
    virtual void UpdateKeyMovingTarget() = 0;
    virtual void UpdateMouseTouchMovingTarget() = 0;

    void OnCreate() override { Init(); }
    void OnStart() override { FindCamera(); }  // the camera may have been created after this component

protected:
    virtual void ReportTarget() = 0;

    bool isInited = false;

private:
    void FindCamera();

    std::vector<Ref<const Object>> controlLocks;  // their holders
};

}  // namespace game
