/*
 * Adds to the shared player what a restaurant needs: input for the local player only, and staff
 * outfits, whose parts are put on the loaded model and then tinted with the restaurant's colors.
 */
#include "game/minigames/restaurant/RestaurantPlayerController.h"

#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/minigames/restaurant/RestaurantCamera.h"

namespace game::restaurant {

REGISTER(Outfit)
REGISTER(RestaurantPlayerController)

float RestaurantPlayerController::GetUserDistance(const SceneObject& p_object) const { return Distance(object().position(), p_object.position()); }

void RestaurantPlayerController::SetUserData(const Shared<UserData>& p_user) {
    PlayerBaseController::SetUserData(p_user);
    // The check for existing input keeps a second call from adding another.
    if (isMe() && !input()) AddCharacterInput<RestaurantCharacterInput>();
}

void RestaurantPlayerController::Equip(const std::vector<Outfit>& p_outfits) {
    // Nothing is remembered for later: an outfit requested before the model has loaded must be
    // requested again.
    if (!isModelLoaded()) return;
    ModelCharacterController& model = *character->modelController;
    // Throws if the list is too short: Hat has index 4, so it needs five colors.
    const auto color = [this](ColorType p_type) { return outfitColors.at(static_cast<std::size_t>(p_type)); };
    for (const Outfit& outfit : p_outfits) {
        if (!outfit.accessoriesVO || !model.AddPart(outfit.accessoriesVO)) continue;
        model.UpdatePartRGBColors(outfit.accessoriesVO->partTypes.at(0), color(outfit.AccessoriesColorR), color(outfit.AccessoriesColorG),
                                  color(outfit.AccessoriesColorB));
    }
}

}  // namespace game::restaurant
