// Things in the hand. The server confirms what a player takes; the others learn of it from the variable "hddt". Dropping needs no answer.

#include <algorithm>

#include "engine/data/Text.h"
#include "game/core/StorageManager.h"
#include "game/core/WorldEventId.h"
#include "game/data/ItemKinds.h"
#include "game/data/ItemManager.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/terrain/VoxelTerrainEdit.h"
#include "game/ui/StatusBanner.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerTerrain.h"

namespace game {

static constexpr std::string_view EAT_ACTION = "eat";

// Food that the local player has taken and not eaten yet. It has left the inventory, or was never in it, and would be lost with the scene or the
// program, so the profile remembers it. The last one is in the hand, unless the player plays with a ball or holds a weapon.
static constexpr std::string_view UNEATEN_FOOD = "foodInHand";

static std::vector<std::string> UneatenFood() {
    const std::string stored = StorageManager::GetString(UNEATEN_FOOD);
    if (stored.empty()) return {};
    const auto ids = Split(stored, ",");
    return {ids.begin(), ids.end()};
}

static void RememberFood(const std::string& p_id) {
    std::vector<std::string> food = UneatenFood();
    food.push_back(p_id);
    StorageManager::SetString(UNEATEN_FOOD, Join(food, ","));
}

static void ForgetFood(const std::string& p_id) {
    std::vector<std::string> food = UneatenFood();
    const auto last = std::find(food.rbegin(), food.rend(), p_id);
    if (last == food.rend()) return;
    food.erase(std::prev(last.base()));
    StorageManager::SetString(UNEATEN_FOOD, Join(food, ","));
}

static Ref<WorldObject> WorldObjectOf(const HoldItemDAO& p_item) { return p_item.target ? p_item.target->Get<WorldObject>() : nullptr; }

// Another player may name any item of the catalogue. Furniture would register its seats under an id of their choice, and the bones of a
// character would be taken for the holder's.
static bool IsMadeToHold(const Shared<ItemVO>& p_item) { return p_item && (p_item.As<FoodVO>() || p_item->animHold != AnimHoldId::DEFAULT); }

// ---- Picking up

void WorldHandlerPlayer::EventPlayerHoldItem(const Ref<SceneObject>& p_target, const Shared<HoldItemDAO>& p_item, bool p_isRequest) const {
    const auto player = GetTarget(p_target).Get<WorldPlayerController>();
    if (!player || !p_item || (!p_item->target && !IsMadeToHold(p_item->itemVO))) return;
    if (p_isRequest && areHandsBusy()) {
        RememberFood(p_item->itemVO->id);
        return StatusBanner::ShowNews(HANDS_ARE_FULL);
    }
    if (p_isRequest) return RequestHoldItem(*p_item);

    const Shared<HoldItemDAO> held = player->character->holdItem;
    if (held && held->uniqueId == p_item->uniqueId) held->UpdateFrom(*p_item);
    else if (player->isMe() && !p_item->action.empty()) return;  // the echo of eating something that has been put away meanwhile
    else PutIntoHand(*player, p_item);
    if (!p_item->action.empty() && !player->isMe())
        EventManager::DispatchEvent(WorldEventId::TRIGGER_ACTION_ON_HOLD_ITEM, &player->object(), p_item->action, false);
}

bool WorldHandlerPlayer::areHandsBusy() const { return mainPlayer->isPlayingSocialGame() || worldController->isShooterMode; }

void WorldHandlerPlayer::RequestHoldItem(HoldItemDAO& p_item) const {
    EventManager::DispatchEvent(WorldEventId::CHECK_TERRAFORM_MODE_TRIGGER, VoxelTerrainEditMode::NONE);  // or a tap on the avatar would dig
    if (p_item.itemVO.As<FoodVO>()) RememberFood(p_item.itemVO->id);
    WorldHandlerObject& objects = *worldController->handlerObject;
    if (p_item.uniqueId.empty()) p_item.uniqueId = objects.GetNoOverlapUniqueId();
    if (const Ref<WorldObject> thing = WorldObjectOf(p_item)) {
        thing->nId = p_item.uniqueId;
        objects.TrackObject(thing);
    }
    SFSManager::handlerUser().SendExtPlayerHoldItem(true, p_item.ToRemoteSFSObject());
}

void WorldHandlerPlayer::PutIntoHand(WorldPlayerController& p_player, const Shared<HoldItemDAO>& p_item) const {
    DropHoldItem(p_player);
    if (!p_item->target) {
        const Ref<WorldObject> thing = FindOrGenerateObject(p_player, *p_item);
        if (!thing) return;
        p_item->SetCharacterHoldItem(&thing->object(), p_item->itemVO);
    }
    for (const Ref<Collider>& collider : p_item->target->GetAllInChildren<Collider>()) collider->enabled = false;  // the item would push its holder
    if (const Ref<RigidBody> body = p_item->target->Get<RigidBody>()) body->isKinematic = true;
    p_item->target->SetLayer(p_player.object().layer, SceneObject::Below::ALL);
    p_player.SetHoldItem(p_item);
}

// The local player gets the object that was asked for. An id from another player never takes over a registered object.
Ref<WorldObject> WorldHandlerPlayer::FindOrGenerateObject(const WorldPlayerController& p_holder, const HoldItemDAO& p_item) const {
    WorldHandlerObject& objects = *worldController->handlerObject;
    const Ref<WorldObject> registered = objects.GetTrackObject(p_item.uniqueId);
    if (registered && p_holder.isMe()) return registered;
    const Ref<WorldObject> thing = objects.GenerateObject(p_item.itemVO, p_holder.userData->username);
    if (!thing) return nullptr;
    thing->nId = p_item.uniqueId;
    if (!registered) objects.TrackObject(thing);
    return thing;
}

void WorldHandlerPlayer::EventExtensionPlayerHoldItem(const Table& p_reply, const std::string& p_error) const {
    if (p_error.empty()) ReloadPlayerHoldItem(mainPlayer->object(), p_reply.Find(SFSVariable::HOLD_DATA));
    if (areHandsBusy() || worldController->handlerTerrain->isInTerraformMode()) PutFoodAway();  // the player has taken a ball or the glove meanwhile
}

void WorldHandlerPlayer::ReloadPlayerHoldItem(SceneObject& p_target, const Value& p_item) {
    if (!p_item.Is<Table>()) return EventManager::DispatchEvent(WorldEventId::TRIGGER_UNHOLD_ITEM, &p_target, nullptr, false);
    const Shared<HoldItemDAO> item = HoldItemDAO::GetNewDAO();
    try {
        item->Load(p_item.As<Table>());
    } catch (const DataError& error) {
        return SFSManager::LogFault(p_target.name + " item", Text("Faulty held item of ", p_target.name, ": ", error.what()));
    }
    EventManager::DispatchEvent(WorldEventId::TRIGGER_HOLD_ITEM, &p_target, item, false);
}

// ---- Dropping

void WorldHandlerPlayer::EventPlayerUnholdItem(const Ref<SceneObject>& p_target, const Shared<HoldItemDAO>&, bool p_isRequest) const {
    const auto player = GetTarget(p_target).Get<WorldPlayerController>();
    if (!player) return;
    if (p_isRequest) SFSManager::handlerUser().SendExtPlayerHoldItem(false);
    else if (player->isMe()) return;  // the echo of a request, which was applied at once
    DropHoldItem(*player);
}

void WorldHandlerPlayer::DropHoldItem(WorldPlayerController& p_player) const {
    const Shared<HoldItemDAO> held = p_player.character->holdItem;
    if (!held) return;
    WorldHandlerObject& objects = *worldController->handlerObject;
    const Ref<WorldObject> thing = WorldObjectOf(*held);
    if (thing && objects.GetTrackObject(thing->nId) == thing) objects.RemoveTrackObject(thing);
    p_player.UnHoldItem(true);
}

// ---- Eating

void WorldHandlerPlayer::EventPlayerActionOnHoldItem(const Ref<SceneObject>& p_target, const std::string& p_action, bool p_isRequest) {
    constexpr float SECONDS_TO_EAT = 20;
    const auto player = GetTarget(p_target).Get<WorldPlayerController>();
    const Shared<HoldItemDAO> held = player ? player->character->holdItem : nullptr;
    if (!held || held->isDisabled || p_action != EAT_ACTION) return;
    player->EatHoldItem(Call<&WorldHandlerPlayer::OnPlayerEatFoodComplete>(this), SECONDS_TO_EAT);
    if (!p_isRequest) return;
    ForgetFood(held->itemVO->id);
    held->action = EAT_ACTION;
    SFSManager::handlerUser().SendExtPlayerHoldItem(true, held->ToRemoteSFSObject());
}

void WorldHandlerPlayer::OnPlayerEatFoodComplete(CharacterBaseController& p_character, const Shared<HoldItemDAO>&) const {
    WorldPlayerController& player = *p_character.object().Get<WorldPlayerController>();
    DropHoldItem(player);
    if (!player.isMe()) return;
    SFSManager::handlerUser().SendExtPlayerHoldItem(false);
    UnpackFood();
}

// ---- Uneaten food

void WorldHandlerPlayer::PutFoodAway() const {
    if (mainPlayer->character->holdItem) EventManager::DispatchEvent(WorldEventId::TRIGGER_UNHOLD_ITEM, nullptr, nullptr, true);
}

bool WorldHandlerPlayer::GiveFood(const FoodVO& p_food) {
    RememberFood(p_food.id);
    const Ref<WorldController> realm = WorldController::instance;
    if (!realm || !realm->isReady || realm->handlerPlayer->areHandsBusy()) return false;
    realm->handlerPlayer->UnpackFood();
    return true;
}

void WorldHandlerPlayer::UnpackFood() const {
    const std::vector<std::string> uneaten = UneatenFood();
    if (uneaten.empty() || areHandsBusy()) return;
    ForgetFood(uneaten.back());  // until it is taken again
    const Shared<ItemVO> food = ItemManager::GetItem(uneaten.back());
    if (!food) return;
    const Shared<HoldItemDAO> item = HoldItemDAO::GetNewDAO();
    item->itemVO = food;
    EventManager::DispatchEvent(WorldEventId::TRIGGER_HOLD_ITEM, &mainPlayer->object(), item, true);
}

}  // namespace game
