#pragma once

#include <string>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "game/minigames/battle/common/BattleChannels.h"

namespace game::battle {

class BattleGameController;

enum class PICKUP { NONE, HEALTH, PRIMARY_AMMO, PROJECTILE_AMMO, EGG };

// An item that players pick up by running or driving into it. It only reports who touches it.
class BattleItemPickupController : public Component {
    EXPOSE(BattleItemPickupController, Component, main, collectVFX, collectSound, type, value)
public:
    Callback<void(BattleItemPickupController&, Collider&)> EventCollectObject;  // on every contact

    Ref<SceneObject> main;  // the visible part
    Ref<ParticleSystem> collectVFX;
    std::string collectSound;
    PICKUP type = PICKUP::NONE;
    int value = 0;  // health points, magazines, grenades or eggs

    int id = 0;                // the index of its location
    bool isTaken = false;      // it is no longer visible
    bool isCollected = false;  // a player has received it
    bool isHeardEverywhere = false;

    void ShowUp(const Vector3& p_position);
    void Reset();  // hides the item until the next ShowUp, even if it has just been collected
    void PositionOnGround();
    void Vanish(bool p_isHeard);   // hides the item, and plays its effect
    void Collect(bool p_isHeard);  // destroys the item, and hides it first if that has not been done

    void OnTriggerBegin(Collider& p_other) override { EventCollectObject(*this, p_other); }
    void OnContactBegin(SceneObject& p_other) override;  // for a solid item
    void OnLateFrame() override;                         // hides the item while it would cover the view
};

// The pickups of a level. The host decides which items lie where, a player who touches an item claims it, and the game applies its effect to them.
class BattleItemsHandler : public Component {
    EXPOSE(BattleItemsHandler, Component, locations, itemTemplates, spawnTimeMin, spawnTimeMax, isRefilled, isOnGround, isHeardByAll)
public:
    // Called on every client. The player is null if they have left meanwhile.
    Callback<void(Ref<Fighter>, BattleItemPickupController&)> EventCollected;
    Callback<bool(Fighter&, const BattleItemPickupController&)> EventMayCollect;  // asks whether the local player may take the item; optional

    std::vector<Ref<SceneObject>> locations;
    std::vector<Ref<SceneObject>> itemTemplates;
    float spawnTimeMin = 5, spawnTimeMax = 15;  // seconds until an empty location is refilled
    bool isRefilled = true;                     // otherwise every second location is filled, once
    bool isOnGround = false;                    // items are lowered onto the ground below their location
    bool isHeardByAll = true;                   // otherwise only the collector hears the sound

    bool isReady = false;    // the match is running
    bool isStocked = false;  // the host has placed items

    void Init(BattleGameController& p_controller, ItemChannel& p_channel);
    virtual void SpawnInitItems();
    void Ready() { isReady = true; }

    void RequestSpawnItem(int p_location);  // chooses a random item; only the host's request counts
    void RequestSpawnItem(int p_location, int p_item);
    void RequestCollectItem(int p_location);
    int CountClaims(PICKUP p_type) const;  // items that the local player has touched, and that the server has not yet given to anybody

    void OnCreate() override;
    void OnFrame() override;

protected:
    virtual bool IsHeardEverywhere(PICKUP /*p_type*/) const { return false; }  // otherwise at the place of the item

    Ref<BattleGameController> gameController;

private:
    struct ItemHolder {
        Ref<BattleItemPickupController> item;
        double timerNextSpawn = 0;  // when an empty location may be filled
    };

    void SpawnItem(const ItemAction& p_action);
    void CollectItem(const std::string& p_user, const ItemAction& p_action);
    void OnCheckCollectItem(BattleItemPickupController& p_item, Collider& p_collider);
    double NextSpawnTime() const;

    Ref<ItemChannel> syncGameItem;
    std::vector<ItemHolder> allItems;  // one for each location
};

}  // namespace game::battle
