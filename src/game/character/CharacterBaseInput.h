#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace engine {
class Camera;
}

namespace game {

class CharacterBaseController;
class CharacterLocomotion;

// What a player does with stick and buttons, made into the steps of his character: each frame it gives the motor a place to go to, as
// the camera sees it, and lets the other players know of that place.
class CharacterBaseInput : public Component {
    EXPOSE(CharacterBaseInput, Component, isAllowControl, isAllowKeyControl)
public:
    Ref<CharacterBaseController> characterController;
    Ref<CharacterLocomotion> locomotion;
    Ref<Camera> camera;
    Ref<SceneObject> mainCam;  // what "forward" is seen from: the camera, unless somebody sets another object

    bool isAllowControl = true;
    bool isAllowKeyControl = true;  // else he jumps and crouches, but goes nowhere

    bool isKeyMoving = false;
    float inputX = 0, inputY = 0;  // to the right and forward, -1 to 1

    virtual void Init();
    virtual bool CheckMoving() { return CheckKeyMoving(); }
    virtual bool CheckKeyMoving();
    virtual bool CheckActiveJump();
    virtual bool CheckCrouching();
    virtual void UpdateMovingTarget();
    virtual void UpdateKeyMovingTarget();

    void OnCreate() override { Init(); }
    void OnStart() override;
    void OnFrame() override;

protected:
    bool isInited = false;

private:
    void JumpOrStandUp();
    Vector3 FindDirection() const;
    void ReportTarget();
};

}  // namespace game
