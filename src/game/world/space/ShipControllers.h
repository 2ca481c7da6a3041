#pragma once

#include "game/character/PlayerDataController.h"
#include "game/combat/weapons/RangeWeaponController.h"
#include "game/data/ShipData.h"
#include "game/world/objects/WorldObjectBoundInfo.h"

namespace game {

class ShipInput;
class ShipLocomotion;
class SpaceWorldController;

// The model of a ship. It leans into the curves.
class ModelShipController : public Component {
    EXPOSE(ModelShipController, Component, scale)
public:
    Callback<void(ModelShipController&)> EventModelInit;
    float scale = 1;  // scale of the item's model
    bool isModelLoaded = false;
    Ref<SceneObject> modelHolder;

    // Creates the model on a new object, which is named after the ship, or on the given one.
    static ModelShipController& LoadShip(const Shared<ShipVO>& p_ship);
    static ModelShipController& LoadShip(SceneObject& p_root, const Shared<ShipVO>& p_ship);

    bool isShowing() const { return object().isActive() && modelHolder && modelHolder->isActive(); }
    void LoadShipData(const Shared<ShipData>& p_ship);
    void LoadShipVO(const Shared<ShipVO>& p_ship);
    void ShowHolder(bool p_show);
    void SwitchLayer(int p_layer) { modelHolder->SetLayer(p_layer, SceneObject::Below::ALL); }
    void Lean(float p_degrees);  // eased
    float GetLength() const;     // metres

private:
    float lean = 0;
};

// A ship in space: its motor, its model, and for the local player its input.
class ShipController : public Component {
    EXPOSE(ShipController, Component)
public:
    Callback<void(ShipController&)> EventModelLoaded, EventModelUpdated;
    Ref<ShipInput> input;
    Ref<ShipLocomotion> locomotion;
    Ref<ModelShipController> modelController;
    bool isModelShowing = true;  // also applies to a model that is loaded later

    bool isModelLoaded() const { return modelController && modelController->isModelLoaded; }
    bool isShowing() const { return object().isActive() && isModelLoaded() && isModelShowing; }
    void ShowModel(bool p_show);
    template <class T = ShipInput> T& AddShipInput() {
        T& added = object().Add<T>();
        input = &added;
        return added;
    }
    void EnablePhysics(bool p_enable);
    void LoadModel(const Shared<ShipData>& p_ship);
    void UpdateModel(const Shared<ShipData>&) { EventModelUpdated(*this); }  // the model stays as it is

    void OnCreate() override;

private:
    void UpdateLean(ShipLocomotion& p_locomotion);
};

// A player who flies a ship. The transform, the shots and the ship's record are synchronised.
class PlayerShipController : public PlayerDataController {
    EXPOSE(PlayerShipController, PlayerDataController)
public:
    Ref<ShipController> ship;
    Ref<RangeWeaponController> weapon;  // optional

    Ref<ShipLocomotion> locomotion() const { return ship->locomotion; }
    Ref<ShipInput> input() const { return ship->input; }
    bool isModelLoaded() const override { return ship && ship->isModelLoaded(); }
    bool isShowing() const override { return ship && ship->isShowing(); }
    void ShowShip() { ship->ShowModel(true); }
    void HideShip() { ship->ShowModel(false); }
    void EnablePhysics(bool p_enable) override { ship->EnablePhysics(p_enable); }
    void SetUserData(const Shared<UserData>& p_user) override;
    template <class T = ShipInput> T& AddShipInput() { return ship->AddShipInput<T>(); }
    void LoadShip(const Shared<ShipData>& p_ship) { ship->LoadModel(p_ship); }
    void UpdateShip(const Shared<ShipData>& p_ship) { ship->UpdateModel(p_ship); }
    void ReloadShipBound() const;
    void ReloadCharacterHeight() override { ReloadShipBound(); }
    using PlayerDataController::AddUIHandler;
    Ref<CharacterUIHandler> AddUIHandler(const std::string& p_path = "") override;
    void ShowMessage(const Shared<ChatVO>& p_chat) const;

    void OnCreate() override;
};

// The ship of a player in the space realm.
class SpaceBasePlayerController : public PlayerShipController {
    EXPOSE(SpaceBasePlayerController, PlayerShipController)
public:
    Ref<SpaceWorldController> worldController;

    void SetWorldController(SpaceWorldController& p_controller);
    void SetUserData(const Shared<UserData>& p_user) override;
};

}  // namespace game
