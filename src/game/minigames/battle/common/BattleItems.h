#pragma once

#include <string>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "game/minigames/battle/common/BattleChannels.h"

namespace game::battle {

class BattleGameController;

enum class PICKUP { NONE, HEALTH, PRIMARY_AMMO, PROJECTILE_AMMO, EGG };

// Something that lies about to be picked up by running, or driving, into it. It only reports who touches it.
class BattleItemPickupController : public Component {
    EXPOSE(BattleItemPickupController, Component, main, collectVFX, collectSound, type, value)
public:
    Callback<void(BattleItemPickupController&, Collider&)> EventCollectObject;  // on every contact

    Ref<SceneObject> main;  // what is seen of it
    Ref<ParticleSystem> collectVFX;
    std::string collectSound;
    PICKUP type = PICKUP::NONE;
    int value = 0;  // health points, magazines, grenades or eggs

    int id = 0;                // of its location
    bool isTaken = false;      // nothing is seen of it any more
    bool isCollected = false;  // somebody has got it

    void ShowUp(const Vector3& p_position);
    void PositionOnGround();
    void Vanish(bool p_isHeard);   // with its effect
    void Collect(bool p_isHeard);  // it vanishes, unless it has, and is destroyed

    void OnTriggerBegin(Collider& p_other) override { EventCollectObject(*this, p_other); }
    void OnContactBegin(SceneObject& p_other) override;  // of a solid one
    void OnLateFrame() override;                         // hides it while it would cover the view
};

// The pickups of a level. The host decides what lies where, whoever touches one claims it, and the game gives its effect to that player.
class BattleItemsHandler : public Component {
    EXPOSE(BattleItemsHandler, Component, locations, itemTemplates, spawnTimeMin, spawnTimeMax, isRefilled, isOnGround, isHeardByAll)
public:
    // Both on every client. The player is null when they have left meanwhile.
    Callback<void(Ref<Fighter>, BattleItemPickupController&)> EventCollected;
    Callback<bool(Fighter&, const BattleItemPickupController&)> EventMayCollect;  // of the local player; without one everything may be taken

    std::vector<Ref<SceneObject>> locations;
    std::vector<Ref<SceneObject>> itemTemplates;
    float spawnTimeMin = 5, spawnTimeMax = 15;  // seconds until an empty location is refilled
    bool isRefilled = true;                     // otherwise every second location is filled, once
    bool isOnGround = false;                    // items are lowered onto the ground below their location
    bool isHeardByAll = true;                   // otherwise only the collector hears it

    bool isReady = false;  // the match is running

    void Init(BattleGameController& p_controller, ItemChannel& p_channel);
    virtual void SpawnInitItems();
    void Ready() { isReady = true; }

    void RequestSpawnItem(int p_location);  // a random one; only the host's request counts
    void RequestSpawnItem(int p_location, int p_item);
    void RequestCollectItem(int p_location);

    void OnFrame() override;

protected:
    Ref<BattleGameController> gameController;

private:
    struct ItemHolder {
        Ref<BattleItemPickupController> item;
        float timerNextSpawn = 0;  // when an empty location may be filled
    };

    void SpawnItem(const ItemAction& p_action);
    void CollectItem(const std::string& p_user, const ItemAction& p_action);
    void OnCheckCollectItem(BattleItemPickupController& p_item, Collider& p_collider);
    float NextSpawnTime() const;

    Ref<ItemChannel> syncGameItem;
    std::vector<ItemHolder> allItems;  // one for each location
};

}  // namespace game::battle
