#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace engine {
class Camera;
}

namespace game {

class CharacterBaseController;
class CharacterLocomotion;

// Turns stick and button input into a camera-relative move target for the motor, and passes that target to the transform synchronisation.
class CharacterBaseInput : public Component {
    EXPOSE(CharacterBaseInput, Component, isAllowControl, isAllowMouseTouchControl, isAllowKeyControl)
public:
    Ref<CharacterBaseController> characterController;
    Ref<CharacterLocomotion> locomotion;
    Ref<Camera> camera;
    Ref<SceneObject> mainCam;  // what "forward" is seen from: the camera, unless somebody sets another object

    bool isAllowControl = true;
    bool isAllowMouseTouchControl = true, isAllowKeyControl = true;  // without both the character jumps and crouches, but goes nowhere

    // As found in this frame.
    bool isKeyMoving = false, isMouseTouchMoving = false;
    float inputX = 0, inputY = 0;  // to the right and forward, -1 to 1

    virtual void Init();
    virtual bool CheckMoving();
    virtual bool CheckKeyMoving();
    // Whether the character walks to what is pointed at. Here a finger on the world only turns the camera.
    virtual bool CheckMouseTouchMoving() { return false; }
    virtual bool CheckActiveJump();
    virtual bool CheckCrouching();
    virtual void UpdateMovingTarget();  // and sends it to the others
    virtual void UpdateKeyMovingTarget();
    virtual void UpdateMouseTouchMovingTarget();

    void OnCreate() override { Init(); }
    void OnStart() override { FindCamera(); }  // it may have been created later
    void OnFrame() override;

protected:
    bool isInited = false;

private:
    void FindCamera();
    void JumpOrStandUp();
    Vector3 FindDirection() const;
    void ReportTarget();
};

}  // namespace game
