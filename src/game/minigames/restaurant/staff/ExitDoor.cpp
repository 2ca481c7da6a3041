/*
 * Asks the controller to quit when the local player enters the trigger; remote players and other
 * objects have no effect.
 */
#include "game/minigames/restaurant/staff/ExitDoor.h"

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"

namespace game::restaurant {

REGISTER(ExitDoor)

void ExitDoor::OnTriggerBegin(Collider& p_other) {
    const Ref<RestaurantPlayerController> player = p_other.object().GetInParents<RestaurantPlayerController>();
    if (player && player->isMe()) controller->RequestQuitGame();
}

}  // namespace game::restaurant
