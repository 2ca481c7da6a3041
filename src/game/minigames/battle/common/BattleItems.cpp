/*
 * Places pickups in a level, detects who touches them and hands them out. A request on the host
 * goes out through the item channel, and an item is made only when SpawnItem receives the message,
 * so that the clients agree on what lies where. A touch hides the item locally and sends a claim;
 * the item leaves its holder when CollectItem receives one. Items are known by the index of their
 * location, which therefore has to mean the same on every client. Init must come before the first
 * request or frame of play, because both use the controller and the channel.
 */
#include "game/minigames/battle/common/BattleItems.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/minigames/battle/common/BattleGameController.h"

namespace game::battle {

REGISTER(BattleItemPickupController)
REGISTER(BattleItemsHandler)

// ---- A pickup

void BattleItemPickupController::ShowUp(const Vector3& p_position) {
    object().SetPosition(p_position);
    object().SetActive(true);
    if (main) main->SetActive(true);
}

// Cancels the destruction that Collect has scheduled; otherwise an item that is shown again would
// disappear shortly afterwards.
void BattleItemPickupController::Reset() {
    CancelCalls();
    isTaken = isCollected = false;
    object().SetActive(false);
}

// The ray starts above the item, so a location slightly below the surface still finds it. At
// height 5 with ground at 5.5, the ray starts at 7 and the item ends at 5.85. Without a hit it
// stays at 7.
void BattleItemPickupController::PositionOnGround() {
    constexpr float RAISED = 2, ABOVE_GROUND = 0.35f, FAR = 1000;
    const Vector3 from = object().position() + Vector3::UP * RAISED;
    const Hit ground = Physics::CastRay({from, -Vector3::UP}, FAR, LayerHelper::layerMaskMainGroundChecking, Triggers::IGNORE);
    object().SetPosition(ground ? ground.point + Vector3::UP * ABOVE_GROUND : from);
}

void BattleItemPickupController::Vanish(bool p_isHeard) {
    // The player who touched the item has already seen and heard this when Collect calls it again,
    // so the second call does nothing.
    if (std::exchange(isTaken, true)) return;
    if (p_isHeard && !collectSound.empty()) Audio::Play(collectSound, isHeardEverywhere ? SoundStart{} : SoundStart{.position = object().position()});
    if (main) main->SetActive(false);
    if (collectVFX) collectVFX->Play();
}

void BattleItemPickupController::Collect(bool p_isHeard) {
    Vanish(p_isHeard);
    isCollected = true;
    // The object has to outlive its effect; without one it goes after a second.
    CallLater(collectVFX ? collectVFX->duration : 1, {this, [this] { object().Destroy(); }});
}

void BattleItemPickupController::OnContactBegin(SceneObject& p_other) {
    if (const Ref<Collider> collider = p_other.Get<Collider>()) EventCollectObject(*this, *collider);
}

void BattleItemPickupController::OnLateFrame() {
    constexpr float IN_THE_WAY = 3.3f;  // metres from the camera
    // Without the check of isTaken, a vanished item would become visible again in the next frame.
    if (const Ref<Camera> camera = Camera::Main(); main && camera && !isTaken)
        main->SetActive(Distance(camera->object().position(), main->position()) > IN_THE_WAY);
}

// ---- The pickups of a level

// The first timers run while the players wait in the lobby.
void BattleItemsHandler::OnCreate() {
    // The holders are sized only here, so locations must be complete by now and must not grow
    // later.
    allItems.resize(locations.size());
    for (ItemHolder& holder : allItems) holder.timerNextSpawn = NextSpawnTime();
}

void BattleItemsHandler::Init(BattleGameController& p_controller, ItemChannel& p_channel) {
    gameController = &p_controller;
    syncGameItem = &p_channel;
    syncGameItem->MapItems(Call<&BattleItemsHandler::SpawnItem>(this), Call<&BattleItemsHandler::CollectItem>(this));
}

double BattleItemsHandler::NextSpawnTime() const { return Clock::realTime() + Random::Float(spawnTimeMin, spawnTimeMax); }

void BattleItemsHandler::SpawnInitItems() {
    constexpr float CHANCE = 0.3f;
    for (int location = 0; location < std::ssize(locations); ++location)
        if (isRefilled ? Random::Chance(CHANCE) : location % 2 == 0) RequestSpawnItem(location);
}

// Timers run on every client, although only the host's requests are sent.
void BattleItemsHandler::OnFrame() {
    if (!isRefilled || !isReady || gameController->isGameOver) return;
    for (int location = 0; location < std::ssize(allItems); ++location) {
        ItemHolder& holder = allItems[location];
        if (holder.item || holder.timerNextSpawn > Clock::realTime()) continue;
        // Restarted before the request, since the holder stays empty until the message arrives;
        // otherwise each frame until then would request another item.
        holder.timerNextSpawn = NextSpawnTime();
        RequestSpawnItem(location);
    }
}

void BattleItemsHandler::RequestSpawnItem(int p_location) {
    if (!itemTemplates.empty()) RequestSpawnItem(p_location, Random::Int(0, static_cast<int>(itemTemplates.size())));
}

void BattleItemsHandler::RequestSpawnItem(int p_location, int p_item) {
    if (gameController->isHost()) syncGameItem->SpawnItem(p_location, p_item);
}

void BattleItemsHandler::RequestCollectItem(int p_location) { syncGameItem->CollectItem(p_location); }

void BattleItemsHandler::SpawnItem(const ItemAction& p_action) {
    // Both numbers come from a message and index vectors below, so they are checked before use.
    RequireInRange(p_action.position, 0, static_cast<int>(locations.size()) - 1);
    RequireInRange(p_action.item, 0, static_cast<int>(itemTemplates.size()) - 1);
    SceneObject& made = itemTemplates[p_action.item]->Instantiate(object());
    made.SetLayer(LayerHelper::LAYER_BULLET, SceneObject::Below::ALL);
    made.tag = LayerHelper::TAG_PICKUP;
    const Ref<BattleItemPickupController> item = made.Get<BattleItemPickupController>();
    item->id = p_action.position;
    item->isHeardEverywhere = IsHeardEverywhere(item->type);
    item->ShowUp(locations[p_action.position]->position());
    if (isOnGround) item->PositionOnGround();
    item->EventCollectObject = Call<&BattleItemsHandler::OnCheckCollectItem>(this);
    isStocked = true;

    ItemHolder& holder = allItems[p_action.position];
    // The new item is stored before the old one is destroyed, so a location never holds two.
    if (const Ref<BattleItemPickupController> old = std::exchange(holder.item, item)) {
        DbLog::Log(Text("Spawn item overlap old items at position: ", p_action.position), LogType::WARNING);
        old->object().Destroy();
    }
}

// Each client only claims items for its own player, and shows at once that the item is taken. When the server has relayed the claim, all clients know
// who gets it.
void BattleItemsHandler::OnCheckCollectItem(BattleItemPickupController& p_item, Collider& p_collider) {
    const Ref<Fighter> player = p_collider.object().Get<Fighter>();
    // The last condition keeps repeated contacts from sending a second claim while the first is
    // under way.
    if (!player || !player->player().isMe() || player->isDead || p_item.isTaken) return;
    if (EventMayCollect && !EventMayCollect(*player, p_item)) return;
    p_item.Vanish(true);
    RequestCollectItem(p_item.id);
}

// A claimed item stays in its holder until CollectItem empties it, and only that interval is
// counted here.
int BattleItemsHandler::CountClaims(PICKUP p_type) const {
    return static_cast<int>(std::ranges::count_if(
        allItems, [&](const ItemHolder& p_holder) { return p_holder.item && p_holder.item->isTaken && p_holder.item->type == p_type; }));
}

// Gives an item to the first player who has claimed it. All clients receive the claims in the same order, and a later claim finds no item.
void BattleItemsHandler::CollectItem(const std::string& p_user, const ItemAction& p_action) {
    RequireInRange(p_action.position, 0, static_cast<int>(locations.size()) - 1);
    ItemHolder& holder = allItems[p_action.position];
    const Ref<BattleItemPickupController> item = std::exchange(holder.item, nullptr);
    if (!item || item->isCollected) return;
    // The old timer may have run out while the item lay there, which would refill the location at
    // once.
    holder.timerNextSpawn = NextSpawnTime();
    const Ref<Fighter> player = gameController->GetPlayer(p_user);
    // The item is passed on before Collect schedules its destruction. If the player has left, it
    // is still used up.
    EventCollected(player, *item);
    item->Collect(isHeardByAll || (player && player->player().isMe()));
}

}  // namespace game::battle
