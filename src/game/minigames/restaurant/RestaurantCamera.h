#pragma once

#include <optional>

#include "engine/object/Layers.h"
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
    void LookAcross();                                 // lets the camera look across the room, while cooks look down on their work
    void LookAtMeal(const SceneObject& p_chair);       // past the guest who sits there, from the side where there is more room
    void LookIntoCorner(const SceneObject& p_player);  // if the player has got up in one
    void ShowFrom(const Ref<SceneObject>& p_view);     // from a fixed view; null returns to the view from behind the player

    void OnFrame() override;

private:
    bool isTurnedByPlayer() const;
    void Turn();
    void Rise();

    bool isAtWork = false, isRising = false;
    std::optional<float> heading;  // degrees; while the camera is turning there, and the player does not turn it
};

// The input in a restaurant, where nobody jumps, and a touch acts on the object that it hits.
class RestaurantCharacterInput : public CharacterBaseInput {
    EXPOSE(RestaurantCharacterInput, CharacterBaseInput)
public:
    bool CheckActiveJump() override { return false; }

    void SetRaycast(LayerMask p_layerMask, float p_distance);  // a distance of 0 keeps the range
    LayerMask GetRaycast() const { return raycastMask; }

private:
    float raycastRange = 200;  // metres
    LayerMask raycastMask;
};

}  // namespace game::restaurant
