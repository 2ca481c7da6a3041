/*
 * Reacts to contacts with the local player and ignores other objects. An area sets and clears the
 * current area of the player handler, dropped loot requests its reward and removes itself, and a
 * lying item only writes to the log.
 */
#include "game/progression/loot/LootTriggers.h"

#include <utility>

#include "engine/data/EnumTable.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/core/DbLog.h"
#include "game/data/PlayerManager.h"
#include "game/progression/loot/LootManager.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(LootTriggers)
REGISTER(LootWorldTrigger)
REGISTER(LootWorldItem)

static bool IsLocalLooter(SceneObject& p_object) {
    const Ref<WorldPlayerController> player = p_object.Get<WorldPlayerController>();
    // Without the first test, an object that has no controller would match while worldPlayer is
    // null too.
    return player && player == WorldController::worldPlayer();
}

void LootTriggers::OnTrigger(SceneObject& p_entered) {
    static constexpr EnumTable<LOCATION_TRIGGERS, const char*> AREA_IDS({"", "wildlife", "underwater", "temple", "forest"});
    if (!IsLocalLooter(p_entered)) return;
    // AREA_IDS follows the order of the enum, so a new location needs its name at the same
    // position.
    if (location != LOCATION_TRIGGERS::NONE) WorldController::instance->handlerPlayer->SetCurrentArea(AREA_IDS[location]);
    ColliderTriggers::OnTrigger(p_entered);
}

void LootTriggers::OnTriggerEnd(Collider& p_other) {
    if (IsLocalLooter(p_other.object())) WorldController::instance->handlerPlayer->SetCurrentArea("");
}

void LootWorldTrigger::OnTriggerBegin(Collider& p_other) {
    if (uniqueId.empty() || !IsLocalLooter(p_other.object())) return;
    // The ID is taken out as it is sent, so a further contact before the object is gone finds it
    // empty and sends no second request.
    LootManager::TriggerLooting({this, [this] { object().Destroy(); }}, std::exchange(uniqueId, ""));
}

void LootWorldItem::OnCollisionBegin(const Collision& p_collision) {
    if (IsLocalLooter(p_collision.otherObject)) DbLog::Log("Loot touched by " + PlayerManager::userName());
}

}  // namespace game
