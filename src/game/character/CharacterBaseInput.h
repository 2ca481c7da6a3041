#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace engine {
class Camera;
}

namespace game {

class CharacterBaseController;
class CharacterLocomotion;

// What a player does with stick, keys or pointer, made into the steps of his character: each frame it gives the motor a place to
// go to, as the camera sees it, and lets the other players know of that place.
class CharacterBaseInput : public Component {
    EXPOSE(CharacterBaseInput, Component, characterController, locomotion, isAllowControl, isAllowMouseTouchControl, isAllowKeyControl)
public:
    Ref<CharacterBaseController> characterController;
    Ref<CharacterLocomotion> locomotion;
    Ref<Camera> camera;
    Ref<SceneObject> mainCam;  // what "forward" is seen from

    bool isAllowControl = true;
    bool isAllowMouseTouchControl = true;  // towards a spot that is pointed at
    bool isAllowKeyControl = true;         // by stick and keys

    bool isKeyMoving = false, isMouseTouchMoving = false;
    bool isProcessedMouseMoving = false;  // it has been decided whether the present press moves
    float inputX = 0, inputY = 0;         // to the right and forward, -1 to 1

    virtual void Init();
    virtual void ReloadCharacterControl();
    virtual bool CheckMoving();
    virtual bool CheckKeyMoving();
    virtual bool CheckMouseTouchMoving();
    virtual bool CheckActiveJump();
    virtual bool CheckCrouching();
    virtual void UpdateMovingTarget();
    virtual void UpdateKeyMovingTarget();
    virtual void UpdateMouseTouchMovingTarget();

    void OnCreate() override { Init(); }
    void OnFrame() override;

private:
    bool isInited = false;
};

}  // namespace game
