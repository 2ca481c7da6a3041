#pragma once

#include "game/character/CharacterBaseInput.h"
#include "game/character/camera/FreeLookCam.h"

namespace game::restaurant {

// Lets the scene's camera follow the local player. At the worktop it turns to that once, and then keeps its heading while
// the cook walks along it.
class RestaurantCameraControl : public Component {
    EXPOSE(RestaurantCameraControl, Component, LookCam)
public:
    Ref<FreeLookCam> LookCam;

    void SetInitLookCam(SceneObject& p_player);
    void LookAcross();                              // the room, while cooks look down on their work
    void LookAtMeal(const SceneObject& p_chair);    // past whoever sits there, from the side where there is more room
    void ShowFrom(const Ref<SceneObject>& p_view);  // from a fixed place, or again from behind the player

    void OnFrame() override;

private:
    bool TurnToWorktop();  // both say whether they need more frames
    bool RiseToGuests();

    bool isAtWork = false, isTurning = false;
};

// In a restaurant nobody jumps, and a touch is for what it hits.
class RestaurantCharacterInput : public CharacterBaseInput {
    EXPOSE(RestaurantCharacterInput, CharacterBaseInput)
public:
    bool CheckActiveJump() override { return false; }
};

}  // namespace game::restaurant
