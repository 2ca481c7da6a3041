// The loot of WorldHandlerPlayer: when it is asked for, and its flight from the ground into the HUD.
#include <algorithm>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/PlayerManager.h"
#include "game/progression/loot/LootManager.h"
#include "game/progression/loot/LootProperties.h"
#include "game/world/objects/WorldObject.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerTerrain.h"
#include "game/world/ui/ScreenWorld.h"

namespace game {

// ---- Requesting loot

void WorldHandlerPlayer::UpdateLoot() {
    // In a player's own world the search advances only while the terrain is being worked. In the
    // other rooms walking counts, and there a missing player simply means no search.
    const bool isSearching = WorldController::currentRoom()->isPlayerWorld ? worldController->handlerTerrain->isDoingTerraform
                                                                           : mainPlayer && mainPlayer->locomotion()->isMoving;
    // The timer pauses without being reset, so short stretches of walking or digging add up until
    // they reach LOOT_CHECK_TIME.
    if (isSearching) lootTimer += Clock::delta();
    if (lootTimer >= LOOT_CHECK_TIME) CheckLoot();
}

// The town and the forest have loot only inside their areas.
void WorldHandlerPlayer::CheckLoot() {
    // Reset before the area is examined, so a check that ends in a place without loot still costs
    // a full interval.
    lootTimer = 0;
    // Room "WorldForest" with area "Lake" asks for "WorldForest_Lake". With an empty area the bare
    // "WorldForest" remains, which the next line turns away.
    const std::string areaId = WorldController::currentRoom()->id + (currentArea.empty() ? "" : "_" + currentArea);
    if (areaId != "WorldCommunity" && areaId != "WorldForest") LootManager::LootRandomInArea(areaId);
}

// ---- Giving loot

void WorldHandlerPlayer::EventGetLootingReward(const std::vector<Shared<RewardItemDAO>>& p_rewards, const std::string&, const Table&) {
    // Every reward is listed here before its turn comes. CollectLoot credits only what it still
    // finds in this list.
    uncollectedLoot.insert(uncollectedLoot.end(), p_rewards.begin(), p_rewards.end());
    StartRoutine(GiveLootInTurn(p_rewards));
}

// The rewards are taken by value because the routine runs on after its caller has returned, when a
// reference could dangle.
Routine WorldHandlerPlayer::GiveLootInTurn(std::vector<Shared<RewardItemDAO>> p_rewards) {
    for (const Shared<RewardItemDAO>& reward : p_rewards) {
        GiveLoot(reward);
        // Three rewards appear at about 0, 0.5 and 1 second. A flight is not awaited, so one
        // reward may still be flying when the next appears.
        co_await Seconds(0.5f);
    }
}

// A found item is only a model for half a second; no handler tracks it.
static Ref<SceneObject> GenerateLootObject(const RewardItemDAO& p_reward) {
    if (p_reward.type == RewardType::COIN) return &Templates::Find("ItemsPrefab/Loot/LootCoin")->Instantiate();
    // A reward without an item, or an item without a model, yields null, which makes GiveLoot
    // credit it without a flight.
    const Ref<WorldObject> item = p_reward.itemVO() ? WorldObject::GenerateObject(p_reward.itemVO(), PlayerManager::userName()) : nullptr;
    if (!item) return nullptr;
    // Not kinematic, so that physics moves the model while it waits in the world.
    item->AddRigid().isKinematic = false;
    return &item->object();
}

static const char* GetLootArrivalSound(const RewardItemDAO& p_reward) {
    if (p_reward.type == RewardType::COIN) return "oru_loot_slamtoinventory_coins";
    // The search is case-sensitive and matches "Pet" anywhere in the id. Any other item gets the
    // drone food sound.
    return p_reward.item.find("Pet") != std::string::npos ? "oru_loot_slamtoinventory_petfood" : "oru_loot_slamtoinventory_dronefood";
}

// A point near the player on the floor that they stand on, and not on the roof over them.
static Vector3 FindPlaceForLoot(const Vector3& p_feet) {
    constexpr float HIGHEST = 30, WAIST = 1;  // metres
    // The ray starts at the waist and goes up, so the floor under the feet cannot be taken for a
    // roof.
    const Hit roof = Physics::CastRay({p_feet + Vector3::UP * WAIST, Vector3::UP}, HIGHEST, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE);
    // The height passed on lies halfway between waist and roof: a roof 3 metres above the waist
    // gives 1 + 3 / 2 = 2.5. In the open it is the full 30.
    return GetRandomValidPosition(15, p_feet, 2, roof ? WAIST + roof.distance / 2 : HIGHEST);
}

// The loot flies to its counter on the screen, and is credited on arrival. If it cannot be shown, it is credited at once.
void WorldHandlerPlayer::GiveLoot(const Shared<RewardItemDAO>& p_reward) {
    constexpr float FLIGHTS_PER_SECOND = 3;
    Audio::Play("oru_findloot_option4");
    const bool isCoin = p_reward->type == RewardType::COIN;
    if (isCoin) EventManager::DispatchEvent(WorldUIEventId::SHOW_COIN_BALANCE, PanelState::SHOW, 0.f);  // it stays, as part of the HUD
    const Ref<ScreenWorld> screen = SceneObject::FindFirst<ScreenWorld>();
    const Ref<SceneObject> target = !screen ? nullptr : isCoin ? screen->coinUIPos() : screen->petUIPos();
    const Ref<SceneObject> loot = target ? GenerateLootObject(*p_reward) : nullptr;
    // Null covers three cases: no world screen, no counter on it, or no model for the reward.
    if (!loot) return CollectLoot(p_reward);
    loot->name = "LOOTOBJECT";
    loot->SetPosition(FindPlaceForLoot(mainPlayer->object().position()) + Vector3::UP);
    loot->SetActive(true);
    const Callback<void()> onArrival{this, [this, p_reward] {
                                         Audio::Play(GetLootArrivalSound(*p_reward));
                                         CollectLoot(p_reward);
                                     }};
    // The null item of a coin tells LiftIntoHolder to carry the coin object itself instead of a
    // picture of the item.
    StartRoutine(StartMoveObject(isCoin ? nullptr : p_reward->itemVO(), loot, target, FLIGHTS_PER_SECOND, onArrival));
}

Routine WorldHandlerPlayer::StartMoveObject(Shared<ItemVO> p_item, Ref<SceneObject> p_object, Ref<SceneObject> p_target, float p_flightsPerSecond,
                                            Callback<void()> p_onComplete) {
    // The loot lies in the world for this half second before it is lifted onto the screen.
    co_await Seconds(0.5f);
    Audio::Play("oru_loot_flytoinventory");
    const Ref<LootProperties> holder = &LiftIntoHolder(p_item, *p_object);
    const Vector3 start = holder->object().position();
    for (float t = 0; t < 1;) {
        co_await NextFrame();
        // At 60 frames per second t grows by 3 / 60 = 0.05, so the flight takes about 20 frames.
        // The cap at 1 makes the last step land exactly on the counter.
        t = std::min(1.f, t + p_flightsPerSecond * Clock::delta());
        // The start stays fixed but the target is read anew in each frame, so the flight still
        // ends at the counter if that moves.
        holder->object().SetPosition(Lerp(start, p_target->position(), t));
    }
    holder->ShowSlamParticles();
    holder->HideItem();
    // An item's model was destroyed in LiftIntoHolder, so the reference is tested first. A coin is
    // still there, as a child of the holder.
    if (p_object) p_object->SetActive(false);
    p_onComplete();
    // The holder outlives the arrival by 0.3 seconds, so that the slam particles can be seen.
    holder->object().Destroy(0.3f);
}

// Moves the object from the world to the same place on the screen.
LootProperties& WorldHandlerPlayer::LiftIntoHolder(const Shared<ItemVO>& p_item, SceneObject& p_object) const {
    SceneObject& screen = ScreenBase::current->object();
    LootProperties& holder = *Templates::Instantiate<LootProperties>("ItemsPrefab/Loot/LootHolder", screen);
    const Vector3 seen = Camera::Main()->WorldToViewport(p_object.position());
    // Viewport coordinates run from 0 to 1 across the screen. Loot seen at x = 1.4 is off to the
    // right and starts from the edge at 1.
    const Vector3 place = screen.ToLocal(worldController->uiCamera->ViewportToWorld({std::clamp(seen.x, 0.f, 1.f), std::clamp(seen.y, 0.f, 1.f), 0}));
    holder.object().SetLocalPosition({place.x, place.y, -1});
    holder.ShowSpawnParticles();
    holder.ShowTrailParticles();
    if (p_item) {
        p_object.Destroy();
        holder.ShowItem(*p_item);
        return holder;
    }
    // Physics would otherwise go on moving the coin and pull it away from the holder.
    if (const Ref<RigidBody> body = p_object.Get<RigidBody>()) body->isKinematic = true;
    p_object.SetParent(&holder.object(), false);
    p_object.SetLocalPlace({}, {}, Vector3::ONE);
    // The children need the layer too, or parts of the coin would stay on their world layer.
    p_object.SetLayer(LayerHelper::LAYER_UI, SceneObject::Below::ALL);
    return holder;
}

// Taken by value so that the reward stays alive while its list entry is erased. A second call for
// the same reward erases nothing and credits nothing.
void WorldHandlerPlayer::CollectLoot(Shared<RewardItemDAO> p_reward) {
    if (std::erase(uncollectedLoot, p_reward) > 0) PlayerManager::CollectRewardItem(p_reward);
}

}  // namespace game
