/*
 * Ties a ship's model, motor, weapon and name display together on a player's object.
 * ShipController initialises the locomotion, which calls back from its physics step so that the
 * model can lean, and loads the model through ModelShipController. Once a model is there,
 * EventModelLoaded lets PlayerShipController fit the display to the new length. For the local
 * player, SetWorldController has to come before SetUserData, because the new input takes its
 * camera from the world controller.
 */
#include "game/world/space/ShipControllers.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/character/camera/SpaceLookCams.h"
#include "game/data/ItemKinds.h"
#include "game/net/sync/SFSSyncActionShoot.h"
#include "game/world/space/ShipInput.h"
#include "game/world/space/ShipLocomotion.h"
#include "game/world/space/ShipUIHandler.h"
#include "game/world/space/SpaceWorldController.h"

namespace game {

REGISTER(ModelShipController)
REGISTER(ShipController)
REGISTER(PlayerShipController)
REGISTER(SpaceBasePlayerController)

// ---- The model

ModelShipController& ModelShipController::LoadShip(const Shared<ShipVO>& p_ship) { return LoadShip(SceneObject::Make(p_ship->id), p_ship); }

ModelShipController& ModelShipController::LoadShip(SceneObject& p_root, const Shared<ShipVO>& p_ship) {
    ModelShipController& model = p_root.GetOrAdd<ModelShipController>();
    model.LoadShipVO(p_ship);
    return model;
}

void ModelShipController::LoadShipData(const Shared<ShipData>& p_ship) {
    if (p_ship) LoadShipVO(p_ship->ship);
}

// The item's model contains a collider of its own, which is disabled since the ship has one.
void ModelShipController::LoadShipVO(const Shared<ShipVO>& p_ship) {
    // Without a ship or a template the former model stays, and isModelLoaded keeps its value.
    if (!p_ship || !p_ship->modelTemplate()) return;
    if (modelHolder) modelHolder->Destroy();
    modelHolder = &p_ship->modelTemplate()->Instantiate(object());
    modelHolder->SetLocalPlace({}, {}, Vector3::ONE * scale);
    for (const Ref<Collider>& collider : modelHolder->GetAllInChildren<Collider>()) collider->enabled = false;
    isModelLoaded = true;
    EventModelInit(*this);
}

void ModelShipController::ShowHolder(bool p_show) {
    if (modelHolder) modelHolder->SetActive(p_show);
}

void ModelShipController::Lean(float p_degrees) {
    constexpr float DAMPING = 6;  // per second
    if (!modelHolder) return;
    // Covers a part of the remaining angle: with a step of 0.02 seconds it is 6 * 0.02 = 0.12, so
    // from 0 towards 38 degrees the first call gives about 4.6. The cap at 1 keeps a long step
    // from overshooting.
    lean = Lerp(lean, p_degrees, std::min(DAMPING * Clock::delta(), 1.f));
    modelHolder->SetLocalRotation(Quaternion::FromEuler({0, 0, lean}));
}

float ModelShipController::GetLength() const {
    const Ref<BoxCollider> box = modelHolder ? modelHolder->Get<BoxCollider>() : nullptr;
    return box ? Vector3(box->size).z * modelHolder->scale().z : 0;
}

// ---- The ship

void ShipController::OnCreate() {
    locomotion = object().Get<ShipLocomotion>();
    // Init does its work only once, so it doesn't matter whether the locomotion's own OnCreate has
    // already run.
    locomotion->Init();
    locomotion->EventUpdateAnimator = Call<&ShipController::UpdateLean>(this);
    modelController = &object().GetOrAdd<ModelShipController>();
}

void ShipController::UpdateLean(ShipLocomotion& p_locomotion) {
    constexpr float DEEPEST = 38;  // degrees
    // Only the sideways part of the direction counts. A target straight ahead gives 0, one 30
    // degrees to the right gives 0.5 and so a lean of -19 degrees, and one fully to the right
    // gives -38.
    const Vector3 aside = Project(p_locomotion.targetDirection.normalized(), object().right());
    modelController->Lean(p_locomotion.isMoving ? -DEEPEST * Dot(aside, object().right()) : 0);
}

void ShipController::ShowModel(bool p_show) {
    isModelShowing = p_show;
    modelController->ShowHolder(p_show);
    if (locomotion->collider) locomotion->collider->enabled = p_show;
}

void ShipController::EnablePhysics(bool p_enable) {
    // A kinematic body also makes ShipLocomotion::OnPhysicsStep return early, so this switches off
    // the motor and the leaning, too.
    if (locomotion->rigid) locomotion->rigid->isKinematic = !p_enable;
}

void ShipController::LoadModel(const Shared<ShipData>& p_ship) {
    modelController->LoadShipData(p_ship);
    if (!isModelLoaded()) return;
    modelController->SwitchLayer(object().layer);
    // The new holder knows nothing of earlier ShowModel calls. Applying the stored flag again
    // keeps a ship hidden that was hidden before its model arrived.
    ShowModel(isModelShowing);
    EventModelLoaded(*this);
}

// ---- The player

void PlayerShipController::OnCreate() {
    ship = object().Get<ShipController>();
    weapon = object().GetInChildren<RangeWeaponController>();
    ship->EventModelLoaded = {this, [this](ShipController&) { ReloadShipBound(); }};
}

void PlayerShipController::SetUserData(const Shared<UserData>& p_user) {
    PlayerDataController::SetUserData(p_user);
    if (!weapon || !p_user) return;
    // Compares the object that holds the collider, so a collider on a child object does not match.
    weapon->EventCheckPass = {this, [this](const Collider& p_collider) { return &p_collider.object() == &object(); }};
    weapon->SetOwner(p_user->username);
    weapon->SetSyncShoot(AddSyncData<SFSSyncActionShoot>(p_user->username, isMe(), !isMe()));
}

void PlayerShipController::ReloadShipBound() const {
    // Half the length, since the display is placed from the ship's centre: a ship of 12 metres
    // gives 6. Does nothing while there is no display.
    if (const auto display = uiHandler.As<ShipUIHandler>()) display->shipHeight = ship->modelController->GetLength() / 2;
}

Ref<CharacterUIHandler> PlayerShipController::AddUIHandler(const std::string& p_path) {
    return LoadUIHandler(p_path.empty() ? ShipUIHandler::DEFAULT_TEMPLATE : p_path, "ShipUIHandler");
}

void PlayerShipController::ShowMessage(const Shared<ChatVO>& p_chat) const {
    if (uiHandler && isShowing()) uiHandler->ShowMessage(p_chat);
}

void SpaceBasePlayerController::SetWorldController(SpaceWorldController& p_controller) {
    worldController = &p_controller;
    hidesBlockedName = true;
}

void SpaceBasePlayerController::SetUserData(const Shared<UserData>& p_user) {
    // The same record again changes nothing, so the weapon and its synchronisation are not set up
    // twice.
    if (userData == p_user) return;
    PlayerShipController::SetUserData(p_user);
    // The check for an existing input keeps a second ShipInput off the object when another record
    // is set later.
    if (isMe() && !ship->input) AddShipInput().SetCamera(*worldController->mainCam);
}

}  // namespace game
