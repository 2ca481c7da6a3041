#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace engine {
class Camera;
}

namespace game {

class MachineLocomotion;
class MachinePlayerBaseController;

// Turns keys, or a finger on the ground, into a machine's move target, which is synchronised to the other players.
class MachineBaseInput : public Component {
    EXPOSE(MachineBaseInput, Component, isAllowControl, isAllowMouseTouchControl, isAllowKeyControl)
public:
    Ref<MachinePlayerBaseController> characterController;
    Ref<MachineLocomotion> locomotion;
    Ref<Camera> camera;
    Ref<SceneObject> mainCam;  // what "forward" is seen from

    bool isAllowControl = true;
    bool isAllowMouseTouchControl = true, isAllowKeyControl = true;

    // As found in this frame.
    bool isKeyMoving = false, isMouseTouchMoving = false;
    float inputHorizontal = 0, inputVertical = 0, inputAltHorizontal = 0, inputAltVertical = 0;  // keys, or the stick on the screen

    virtual void Init();
    virtual bool CheckMoving() { return CheckKeyMoving() || CheckMouseTouchMoving(); }
    virtual bool CheckKeyMoving();
    virtual bool CheckMouseTouchMoving();
    virtual void UpdateMovingTarget();
    virtual void UpdateKeyMovingTarget();
    virtual void UpdateMouseTouchMovingTarget();

    void OnCreate() override { Init(); }
    void OnStart() override { FindCamera(); }  // it may have come later than the machine
    void OnFrame() override;

protected:
    bool isInited = false;

private:
    void FindCamera();
};

}  // namespace game
