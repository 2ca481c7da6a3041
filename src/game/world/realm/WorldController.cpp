/*
 * Runs a realm from its start to its end: picks the room, sets up the handlers, starts the loader,
 * and afterwards turns events into changes of mode, teleports and departures. Init goes as far as
 * starting WorldInitLoader; OnWorldReady carries on once the loader calls back with the player.
 * The handle mode is the shared state that input, camera and avatar follow, and SetHandleMode
 * applies it to them together. LeaveWorld goes back to the home screen, while CallDestroy takes
 * the handlers down and gives up the global instance.
 */
#include "game/world/realm/WorldController.h"

#include <optional>

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/app/ScreenHome.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/character/dive/WorldDiveController.h"
#include "game/character/dive/WorldDivePlayerController.h"
#include "game/combat/agents/enemies/AIEnemyHandler.h"
#include "game/core/DbLog.h"
#include "game/core/GameConfig.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/MachineInventory.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/shooter/MinigameShooterPlayPanel.h"
#include "game/net/GameSessionManager.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/pets/PetManager.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/terrain/VoxelTerrainEdit.h"
#include "game/ui/CloudCoverLoader.h"
#include "game/world/map/WorldMapController.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/actions/WorldTriggerData.h"
#include "game/world/objects/builder/WorldHandlerBuilder.h"
#include "game/world/objects/machines/WorldHandlerMachine.h"
#include "game/world/player/WorldHandlerPet.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldHandlerRoom.h"
#include "game/world/realm/WorldHandlerTerrain.h"
#include "game/world/realm/WorldInitLoader.h"
#include "game/world/shooter/WorldShooterController.h"
#include "game/world/social/WorldHandlerSocial.h"

namespace game {

REGISTER(WorldController)

Ref<WorldPlayerController> WorldController::mainPlayer() const { return handlerPlayer ? handlerPlayer->mainPlayer : nullptr; }
Ref<WorldDivePlayerController> WorldController::mainPlayerDiver() const { return handlerPlayer ? handlerPlayer->mainPlayerDiver : nullptr; }
// Unlike its neighbours, this getter has no answer for a missing handler, and it returns a
// reference into the handler's own list. Call it only after InitHandlers and while that handler
// exists.
const std::vector<Ref<WorldPlayerController>>& WorldController::remotePlayers() const { return handlerPlayer->remotePlayers; }
bool WorldController::isCharacterInsideCockpit() const { return mainPlayer() && mainPlayer()->isInsideCockpit(); }
Shared<WorldRoomVO> WorldController::previousRoom() { return WorldRoomManager::previousRoom; }
Shared<WorldRoomVO> WorldController::currentRoom() { return WorldRoomManager::currentRoom; }
Shared<WorldSubRoomInfo> WorldController::currentSubRoom() const { return handlerRoom ? handlerRoom->currentSubRoom() : nullptr; }

// ---- Start-up

void WorldController::Init() {
    // A repeated call is ignored, as it would register the listeners and start the loader a second
    // time.
    if (std::exchange(isInited, true)) return;
    DbLog::Log("Init WorldController");
    instance = this;
    // Both checks come before AddEvents and InitHandlers, so for a player who is sent home here
    // neither has been set up.
    if (!SFSManager::isLoggedIn() || !InitWorldVO()) return LeaveWorld();
    // Players do not collide: they could push the local player through a door, and each other away from where their own clients say they are.
    Physics::IgnoreLayersInScene(LayerHelper::LAYER_MAIN_PLAYER, LayerHelper::LAYER_PLAYER);
    Physics::IgnoreLayersInScene(LayerHelper::LAYER_PLAYER, LayerHelper::LAYER_PLAYER);
    AddEvents();
    InitHandlers();
    WorldInitLoader& loader = object().GetOrAdd<WorldInitLoader>();
    // The callback is set before Init, so it is in place however early the loader finishes.
    loader.EventComplete = Call<&WorldController::OnWorldReady>(this);
    loader.Init(*this);
}

// Moves on to the chosen room, or else to this scene's own or the town, and publishes what is allowed there.
bool WorldController::InitWorldVO() {
    // A next room that was chosen earlier wins, then the one set in this scene, then the default.
    // With a current room but no next one nothing moves, and the player enters the same room
    // again.
    if (!currentRoom() && !WorldRoomManager::nextRoom)
        WorldRoomManager::SetNextRoom(targetWorldRoom ? targetWorldRoom : WorldRoomManager::GetRoom(GameConfig::DEFAULT_ROOM));
    if (WorldRoomManager::nextRoom) WorldRoomManager::MoveToNextRoom();
    const Shared<WorldRoomVO> room = currentRoom();
    if (!room) {
        DbLog::LogError("ERROR load world without current or next WorldRoomVO");
        return false;
    }
    DbLog::Log("Init worldVO: " + room->id);
    PublishPermissions();
    return true;
}

void WorldController::PublishPermissions() {
    const WorldRoomVO& room = *currentRoom();
    EventManager::DispatchEvent(WorldEventId::ALLOW_USE_PET, room.isAllowPet);
    EventManager::DispatchEvent(WorldEventId::ALLOW_SHOOTER_MODE, room.isAllowShooterMode);
    EventManager::DispatchEvent(WorldEventId::ALLOW_TERRAFORM_MODE, room.isAllowTerraform);
    EventManager::DispatchEvent(WorldEventId::ALLOW_GLOBAL_BUILDER_MODE, room.isAllowGlobalBuilder);
    EventManager::DispatchEvent(WorldEventId::ALLOW_MACHINE_BUILDER_MODE, room.isAllowMachineBuilder);
}

// All handlers are created before the first is initialised. Their frame steps run in the order in which they are added.
void WorldController::InitHandlers() {
    handlerPlayer = &object().GetOrAdd<WorldHandlerPlayer>();
    handlerSocial = &object().GetOrAdd<WorldHandlerSocial>();
    handlerRoom = &object().GetOrAdd<WorldHandlerRoom>();
    handlerTerrain = &object().GetOrAdd<WorldHandlerTerrain>();
    handlerBuilder = &object().GetOrAdd<WorldHandlerBuilder>();
    handlerObject = &object().GetOrAdd<WorldHandlerObject>();
    handlerMachine = &object().GetOrAdd<WorldHandlerMachine>();
    handlerPet = &object().GetOrAdd<WorldHandlerPet>();

    // This order differs from that of creation: pets and the room come before the social handler.
    // Since the pointers are all set by now, an Init may reach another handler, but one further
    // down is not initialised yet.
    handlerPlayer->Init(*this);
    handlerPet->Init(*this);
    handlerRoom->Init(*this);
    handlerSocial->Init(*this);
    handlerTerrain->Init(*this);
    handlerBuilder->Init(*this);
    handlerObject->Init(*this);
    handlerMachine->Init(*this);
}

// The handlers in the order in which they become ready and are torn down. The room handler is first, since it saves the terrain.
std::vector<Ref<WorldHandlerBase>> WorldController::handlers() const {
    return {handlerRoom, handlerPlayer, handlerPet, handlerSocial, handlerTerrain, handlerBuilder, handlerObject, handlerMachine};
}

// The four mode triggers announce both the beginning and the end of a mode. AnnounceEndOfMode
// sends the same events, so an end that this controller causes comes back to it through these
// listeners.
void WorldController::AddEvents() {
    listeners.Add(WorldUIEventId::PANEL_OVERLAY, Call<&WorldController::EventPanelOverlay>(this));
    listeners.Add(WorldEventId::TERRAFORM_MODE_TRIGGER, Call<&WorldController::EventTriggerTerraformMode>(this));
    listeners.Add(WorldEventId::BUILDER_GLOBAL_MODE_TRIGGER, Call<&WorldController::EventTriggerBuilderGlobalMode>(this));
    listeners.Add(WorldEventId::BUILDER_MACHINE_MODE_TRIGGER, Call<&WorldController::EventTriggerBuilderMachineMode>(this));
    listeners.Add(WorldEventId::CRAFTING_MODE_TRIGGER, Call<&WorldController::EventTriggerCraftingMode>(this));
    listeners.Add(WorldEventId::TRIGGER_MINIGAME, Call<&WorldController::EventTriggerGame>(this));
    listeners.Add(GatewayEventId::PREPARE_LOAD_GAME, Call<&WorldController::EventPrepareLoadGame>(this));
    listeners.Add(WorldEventId::MAP_TELEPORT_PLAYER, Call<&WorldController::EventTeleportPlayer>(this));
    listeners.Add(WorldEventId::SHOOTER, Call<&WorldController::EventShooterMode>(this));
}

// Neither pets nor machines come along, and newcomers would look for their first ones in vain.
static void ExplainWhatStayedBehind() {
    const WorldRoomVO& room = *WorldRoomManager::currentRoom;
    // The flag is cleared only where pets are allowed, because the exchange is skipped otherwise;
    // a pet left behind can then still be explained in a later room.
    if (room.isAllowPet && std::exchange(PetManager::hasLeftPet, false)) NarrativeManager::Instance().CheckAndShowPetAtHome();
    if (room.isPlayerWorld && room.isAllowMachineBuilder && !MachineInventory::instance().items.empty())
        NarrativeManager::Instance().CheckAndShowMachineAtHome();
}

void WorldController::OnWorldReady(WorldInitLoader& p_loader) {
    constexpr float SECONDS_BEFORE_NOTIFICATIONS = 2;
    DbLog::Log("World load complete!");
    // The main player has to be set first, since the camera, the default mode and the health below
    // work on it.
    handlerPlayer->SetMainPlayer(p_loader.loadedPlayer);
    handlerPlayer->InitMainPlayerReady();
    FollowMainPlayer();
    EnableInput(true);
    SetDefaultMode();
    // Set before the handlers are told, so that they already find the realm ready. Until then
    // EventShooterMode ignores its events.
    isReady = true;
    for (const Ref<WorldHandlerBase>& handler : handlers()) handler->OnWorldReady();
    if (mapController) mapController->Init(*this, currentRoom()->id);
    if (diveController && mainPlayerDiver()) diveController->Init(*this);
    enemyHandler = SceneObject::FindFirst<AIEnemyHandler>();
    if (shooterController) shooterController->Init(*this);
    if (shooterController && enemyHandler) shooterController->SetEnemyHandler(*enemyHandler);
    // A visit begins with full health, in the player data too, because StoreHealth passes on the
    // local player's value.
    mainPlayer()->SetHealth(PlayerManager::playerData()->maxHealth);
    DbLog::Log("World is ready!");
    if (previousRoom()) DbLog::Log("Previous room: " + previousRoom()->id);
    // Sent after the handlers and the optional controllers are set up, so listeners can use them
    // at once.
    EventManager::DispatchEvent(WorldEventId::WORLD_READY, currentRoom());
    NotificationDialogManager::SetAllowNotification(true);
    NotificationDialogManager::SetEnableNotification(true, SECONDS_BEFORE_NOTIFICATIONS);
    NarrativeManager::Instance().CheckAndShowTour();
    ExplainWhatStayedBehind();
}

void WorldController::FollowMainPlayer() const {
    mainCam->enabled = true;
    mainCam->SetFollowTarget(&mainPlayer()->object(), true);
    mainCam->aim = FreeLookCam::AIM;
    mainCam->SetFollowDampSpeed(0.3f);
    // The jump comes last and puts the camera in place at once; with the damping alone it would
    // drift over from where it was.
    mainCam->JumpBehind(mainPlayer()->object());
}

void WorldController::EnableInput(bool p_enable) const {
    inputControl->SetAllowInput(p_enable);
    inputControl->SetAutoRaycast(p_enable);
}

// ---- Handle modes

namespace {

// The defaults are those for walking about.
struct HandleModeSettings {
    LayerMask rayLayers = LayerHelper::layerMaskWorldDefault;
    float rayDistance = GameConfig::MAX_RAYCAST;
    std::optional<float> zoomMax = 12;  // nullopt keeps the current value
    bool isAllowControl = true, isAllowTouchControl = true, isAllowInputObject = true;
    bool isMorphed = false;
    bool showsAvatar = true;  // false does not hide the avatar, but leaves it as it is
};

// A case names just what differs from walking about. Crafting, for instance, keeps the zoom limit
// of 12 and the default rays, and switches off the three kinds of control; the global builder
// raises the limit to 20 and keeps the controls.
HandleModeSettings SettingsOf(WorldHandleMode p_mode) {
    switch (p_mode) {
        case WorldHandleMode::TERRAFORM:
            return {.rayLayers = LayerHelper::layerMaskTerraform,
                    .rayDistance = GameConfig::MAX_RAYCAST_TERRAFORM,
                    .zoomMax = std::nullopt,
                    .isAllowTouchControl = false,
                    .isAllowInputObject = false,
                    .isMorphed = true,
                    .showsAvatar = false};
        case WorldHandleMode::CRAFTING: return {.isAllowControl = false, .isAllowTouchControl = false, .isAllowInputObject = false};
        case WorldHandleMode::BUILDER_GLOBAL:
            return {
                .rayLayers = LayerHelper::layerMaskWorldBuilder, .rayDistance = GameConfig::MAX_RAYCAST_BUILDER, .zoomMax = 20, .showsAvatar = false};
        case WorldHandleMode::BUILDER_MACHINE:
            return {.rayLayers = LayerHelper::layerMaskWorldBuilder,
                    .rayDistance = GameConfig::MAX_RAYCAST_MACHINE_BUILDER,
                    .zoomMax = 20,
                    .showsAvatar = false};
        default: return {};
    }
}

}  // namespace

// Applies the whole set each time, so that nothing of the former mode lingers, except where the
// settings leave a value alone: terraforming keeps the zoom limit. It announces nothing itself;
// whoever needs the old mode to end properly goes through SwitchHandleMode.
void WorldController::SetHandleMode(WorldHandleMode p_mode) {
    const HandleModeSettings settings = SettingsOf(p_mode);
    handleMode = p_mode;
    inputControl->isLatestTouchMain = p_mode == WorldHandleMode::NONE;  // in the others a finger that rests digs or places
    inputControl->SetRaycastLayerMask(settings.rayLayers);
    inputControl->SetRaycastDistance(settings.rayDistance);
    inputControl->SetRaycastOnTrigger(false);
    inputControl->SetHasActiveObject(false);  // a mode may end while a finger still drags or paints
    handlerObject->SetAllowInputObject(settings.isAllowInputObject);
    if (settings.zoomMax) mainCam->SetZoomMinMax(mainCam->zoomMin, *settings.zoomMax);

    const Ref<WorldPlayerController> player = mainPlayer();
    // Input and camera are set even without a player; the rest needs one.
    if (!player) return;
    player->input()->LockControl(*this, !settings.isAllowControl);
    player->input()->isAllowMouseTouchControl = settings.isAllowTouchControl;
    if (player->isModelLoaded()) player->character->modelController->Morph(settings.isMorphed);
    if (settings.showsAvatar) player->Show();
}

// Setting the same mode again sends no event, otherwise a running mode would end itself. From
// terraforming to the global builder, with the flag true, the terraform event goes out with NONE,
// its handler completes the session and returns to the default mode, and then the builder's
// settings are applied.
void WorldController::SwitchHandleMode(WorldHandleMode p_newMode, bool p_throwEventOldMode) {
    if (p_throwEventOldMode && handleMode != p_newMode) AnnounceEndOfMode();
    SetHandleMode(p_newMode);
}

// Events are delivered synchronously, so the old mode has ended before the new one begins.
void WorldController::AnnounceEndOfMode() const {
    switch (handleMode) {
        case WorldHandleMode::NONE: return;
        case WorldHandleMode::TERRAFORM: return EventManager::DispatchEvent(WorldEventId::TERRAFORM_MODE_TRIGGER, VoxelTerrainEditMode::NONE, true);
        case WorldHandleMode::CRAFTING: return EventManager::DispatchEvent(WorldEventId::CRAFTING_MODE_TRIGGER, false);
        case WorldHandleMode::BUILDER_GLOBAL: return EventManager::DispatchEvent(WorldEventId::BUILDER_GLOBAL_MODE_TRIGGER, false);
        case WorldHandleMode::BUILDER_MACHINE: return EventManager::DispatchEvent(WorldEventId::BUILDER_MACHINE_MODE_TRIGGER, false);
    }
}

// An end counts only for the mode that is running. If crafting is reported as over while a builder
// is active, the builder stays.
void WorldController::TriggerMode(WorldHandleMode p_mode, bool p_isOn) {
    if (p_isOn) SwitchHandleMode(p_mode);
    else if (handleMode == p_mode) SetDefaultMode();
}

// Both builders share one usage record, so the next one is begun only after the last one has ended.
void WorldController::TriggerBuilderMode(WorldHandleMode p_mode, bool p_isOn) {
    TriggerMode(p_mode, p_isOn);
    if (p_isOn) GameSessionManager::TrackBuilderSession();
    else GameSessionManager::CompleteBuilderSession();
}

// A change of tool inside terraforming arrives here too, with a mode other than NONE;
// SwitchHandleMode then sees the same mode and announces no end.
void WorldController::EventTriggerTerraformMode(VoxelTerrainEditMode p_mode, bool) {
    const bool isOn = p_mode != VoxelTerrainEditMode::NONE;
    if (isOn) GameSessionManager::TrackTerraformingSession();
    else GameSessionManager::CompleteTerraformingSession();
    TriggerMode(WorldHandleMode::TERRAFORM, isOn);
}

// ---- Other events

void WorldController::EventPanelOverlay(bool p_isCovered) { inputControl->SetAllowInput(!p_isCovered); }

// Whoever ran on as they arrive upstairs would be over the edge, or on the pad that leads back.
void WorldController::EventTeleportPlayer(const Vector3& p_position, const std::optional<Quaternion>& p_rotation) {
    if (!mainPlayer()) return;
    handlerPlayer->TeleportMainPlayer({p_position, p_rotation.value_or(mainPlayer()->object().rotation())});
    inputControl->ReleaseLeftStick();
}

void WorldController::EventShooterMode(bool p_isOn) {
    // The exchange stands last, so an event that comes before the realm is ready does not change
    // the flag, and a later one is not mistaken for a repeat.
    if (!shooterController || !isReady || std::exchange(isShooterMode, p_isOn) == p_isOn) return;
    // The old panel goes first in both directions, and switching off passes null to the
    // controller. When switching on, the new panel is in place before the mode is enabled.
    if (shooterController->playPanel) shooterController->playPanel->CallDestroy();
    shooterController->SetShooterPlayPanel(p_isOn ? &MinigameShooterPlayPanel::AddShooterPlayPanel() : nullptr);
    if (p_isOn) shooterController->EnableShooterMode();
    else shooterController->DisableShooterMode();
}

// ---- Leaving

void WorldController::EventTriggerGame(const WorldTriggerGameData& p_game) {
    // The record is looked up before anything is changed, so a trigger without a game leaves the
    // player in the realm with working input.
    const Shared<MinigameVO> game = p_game.GetGameVO();
    if (!game) return DbLog::LogWarning("Trigger minigame but null gameVO!");
    EnableInput(false);
    handlerPlayer->SendPlayerInGame(game->id);
    if (game != GameGateway::gameVO) GameGateway::LeaveCompanions();  // they may still be asked whether to hunt again
    // The comparison above needs the former game, so the new one is set after it.
    GameGateway::SetPlayGame(game);
    GameGateway::LoadGame();
}

// Once a game is being loaded, mode, teleport and shooter events must no longer change a realm
// that is about to be left.
void WorldController::EventPrepareLoadGame() {
    RemoveEvents();
    EnableInput(false);
}

void WorldController::PrepareSwitchWorldRoom() {
    if (handlerPlayer) handlerPlayer->PrepareSwitchWorldRoom();
    inputControl->SetAllowInput(false);
}

// Works without a finished controller, as Init and the loaders call it when the start fails; hence
// the global input instance, which is checked for null. An empty error leaves the news of the home
// screen unchanged.
void WorldController::LeaveWorld(const std::string& p_error) {
    if (!p_error.empty()) ScreenHome::news = p_error;
    if (InputController::instance) InputController::instance->SetAllowInput(false);
    if (SFSManager::isLoggedIn()) SFSManager::handlerUser().CleanVariables();
    CloudCoverLoader::LoadScene("ScreenHome", true);
}

void WorldController::CallDestroy() {
    if (std::exchange(isDestroyed, true)) return;
    DbLog::Log("WorldController call Destroy!");
    RemoveEvents();
    if (inputControl) inputControl->CallDestroy();
    if (mapController) mapController->CallDestroy();
    // The entries are null if the start ended before InitHandlers.
    for (const Ref<WorldHandlerBase>& handler : handlers())
        if (handler) handler->CallDestroy();
    // Another controller may have registered itself in the meantime, and its entry must survive.
    if (instance == this) instance = nullptr;
    // The handlers sit on this same object, so it goes last, after they have cleaned up.
    object().Destroy();
}

}  // namespace game
