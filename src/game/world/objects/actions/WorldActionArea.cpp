/*
 * Follows whether the local player is in the trigger area and passes entries and exits on to the
 * hooks of derived classes.
 */
#include "game/world/objects/actions/WorldActionArea.h"

#include "engine/object/Register.h"
#include "game/character/PlayerDataController.h"

namespace game {

REGISTER(WorldActionArea)

static bool IsLocalPlayer(const Collider& p_collider) {
    const Ref<PlayerDataController> player = p_collider.object().Get<PlayerDataController>();
    return player && player->isMe();
}

void WorldActionArea::EventOnTriggerEnter(Collider& p_other) {
    if (!IsLocalPlayer(p_other)) return;
    // Set before the hook, so that isInReach already holds inside OnPlayerEnter.
    isInsideArea = true;
    OnPlayerEnter();
}

void WorldActionArea::EventOnTriggerExit(Collider& p_other) {
    if (!IsLocalPlayer(p_other)) return;
    isInsideArea = false;
    OnPlayerExit();
}

}  // namespace game
