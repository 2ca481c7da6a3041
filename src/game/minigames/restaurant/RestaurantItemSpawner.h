#pragma once

#include <string>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/resources/Templates.h"
#include "game/Engine.h"

namespace game {
class GameGatewayHandler;
}

namespace game::restaurant {

class RestaurantGameController;
class RestaurantSyncGameItem;

enum class PICKUP { NONE, HEALTH, PRIMARY_AMMO, PROJECTILE_AMMO };

// An object that lies about and can be collected.
class RestaurantItemPickupController : public Component {
    EXPOSE(RestaurantItemPickupController, Component, id, collider, main, showVFX, collectVFX, type, value)
public:
    Callback<void(RestaurantItemPickupController&, Collider&)> EventCollectObject;

    int id = 0;
    Ref<Collider> collider;
    Ref<SceneObject> main;                 // the visible part
    Ref<SceneObject> showVFX, collectVFX;  // effects at its appearance and collection
    PICKUP type = PICKUP::NONE;
    int value = 0;
    bool isCollected = false;

    virtual void Init();
    virtual void Reset();
    virtual void ShowUp();
    virtual void ShowUp(const Vector3& p_position);
    virtual void ShowUp(const Ref<SceneObject>& p_place);  // at that place; null leaves it where it is
    virtual void Collect();
    virtual float ActiveCollectEffect();  // returns how long it lasts, in seconds
    virtual void RemoveThis(float p_delay);
    virtual void CallDestroy() { object().Destroy(); }
    virtual void SetTag(const std::string& p_tag);  // sets the tag, also on all colliders below
    void SwitchLayer(int p_layer) { object().SetLayer(p_layer, SceneObject::Below::ACTIVE); }

    void OnCreate() override { Init(); }
    void OnTriggerBegin(Collider& p_other) override { EventCollectObject(*this, p_other); }
    void OnContactBegin(SceneObject& p_other) override { EventCollectObject(*this, *p_other.Get<Collider>()); }

private:
    bool isInit = false;
};

// Decides when and where pickups appear. The restaurants have no pickups, so it creates none.
class RestaurantItemsHandler : public Component {
    EXPOSE(RestaurantItemsHandler, Component, locations, itemTemplates, spawnTimeMin, spawnTimeMax)
public:
    struct ItemHolder {
        Ref<RestaurantItemPickupController> item;
        double timerNextSpawn = 0;  // seconds since the start of the program
    };

    std::vector<Ref<SceneObject>> locations;
    std::vector<TemplatePath> itemTemplates;
    float spawnTimeMin = 5, spawnTimeMax = 15;  // seconds between two pickups at a location

    Ref<RestaurantGameController> gameController;
    Ref<RestaurantSyncGameItem> syncGameItem;
    std::vector<ItemHolder> allItems;  // one for each location
    bool isReady = false;

    void SetController(const Ref<RestaurantGameController>& p_controller) { gameController = p_controller; }
    void SetSync(const Ref<RestaurantSyncGameItem>& p_syncGameItem) { syncGameItem = p_syncGameItem; }
    void Ready() { isReady = true; }
    void SpawnInitItems();  // spawns pickups at some of the locations

    void OnCreate() override;
    void OnFrame() override;

protected:
    void RequestSpawnItem(int p_location);
    virtual void RequestSpawnItem(int /*p_location*/, int /*p_template*/) {}

private:
    double FindNextTime() const;
};

// The start places of teams, which no restaurant has.
class RestaurantLevelController : public Component {
    EXPOSE(RestaurantLevelController, Component, teamAPositions, teamBPositions)
public:
    std::vector<Ref<SceneObject>> teamAPositions, teamBPositions;

    Ref<RestaurantGameController> gameController;
    Ref<GameGatewayHandler> gatewayHandler;

    virtual void SetGameController(const Ref<RestaurantGameController>& p_controller) { gameController = p_controller; }
    virtual void SetGateWayHandler(const Ref<GameGatewayHandler>& p_handler) { gatewayHandler = p_handler; }
    virtual const std::vector<Ref<SceneObject>>& GetTeamAPositions() const { return teamAPositions; }
    virtual const std::vector<Ref<SceneObject>>& GetTeamBPositions() const { return teamBPositions; }
};

}  // namespace game::restaurant
