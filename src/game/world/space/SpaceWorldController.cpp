/*
 * Runs the space realm from start to teardown. Init sets up the handlers for players, room and
 * objects, then starts a SpaceInitLoader, which calls OnWorldReady when the ship and the server
 * room are there. OnWorldReady turns on camera and input, sets isReady and passes the news on.
 * From then on events switch the controls on and off, until CallDestroy takes the handlers down.
 */
#include "game/world/space/SpaceWorldController.h"

#include <utility>

#include "engine/object/Register.h"
#include "game/character/camera/SpaceLookCams.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/world/map/WorldMapController.h"
#include "game/world/objects/actions/WorldTriggerData.h"
#include "game/world/realm/WorldController.h"
#include "game/world/space/ShipControllers.h"
#include "game/world/space/ShipInput.h"
#include "game/world/space/SpaceHandlerPlayer.h"
#include "game/world/space/SpaceInitLoader.h"

namespace game {

REGISTER(SpaceInputControl)
REGISTER(SpaceWorldController)

Ref<SpaceBasePlayerController> SpaceWorldController::mainPlayer() const { return handlerPlayer ? handlerPlayer->mainPlayer : nullptr; }

// ---- Start-up

void SpaceWorldController::Init() {
    // OnStart also calls Init, so an earlier call from elsewhere must not set everything up twice.
    if (std::exchange(isInited, true)) return;
    DbLog::Log("Init SpaceWorldController");
    instance = this;
    // Leaves before the handlers exist, which is one reason why mainPlayer and CallDestroy check
    // them for null.
    if (!SFSManager::isLoggedIn()) return WorldController::LeaveWorld();
    AddEvents();
    handlerPlayer = &object().GetOrAdd<SpaceHandlerPlayer>();
    handlerRoom = &object().GetOrAdd<SpaceHandlerRoom>();
    handlerObject = &object().GetOrAdd<SpaceHandlerObject>();
    handlerPlayer->Init(*this);
    handlerRoom->Init(*this);
    handlerObject->Init(*this);
    SpaceInitLoader& loader = object().GetOrAdd<SpaceInitLoader>();
    // Set before the loader starts, so that its completion finds somebody to call.
    loader.EventComplete = Call<&SpaceWorldController::OnWorldReady>(this);
    loader.Init(*this);
}

void SpaceWorldController::AddEvents() {
    listeners.Add(WorldUIEventId::PANEL_OVERLAY, Call<&SpaceWorldController::EventPanelOverlay>(this));
    listeners.Add(WorldEventId::TRIGGER_MINIGAME, Call<&SpaceWorldController::EventTriggerGame>(this));
    listeners.Add(GatewayEventId::PREPARE_LOAD_GAME, Call<&SpaceWorldController::EventPrepareLoadGame>(this));
    listeners.Add(WorldEventId::CRAFTING_MODE_TRIGGER, Call<&SpaceWorldController::EventTriggerCraftingMode>(this));
}

void SpaceWorldController::OnWorldReady(SpaceInitLoader& p_loader) {
    constexpr float SECONDS_BEFORE_NOTIFICATIONS = 2;
    DbLog::Log("World load complete!");
    // Must come first: the camera, SetDefaultMode and the room's OnWorldReady all reach the ship
    // through mainPlayer().
    handlerPlayer->SetMainPlayer(p_loader.loadedPlayer);
    handlerPlayer->InitMainPlayerReady();
    mainCam->enabled = true;
    mainCam->SetFollowTarget(&mainPlayer()->object(), true);
    EnableInput(true);
    SetDefaultMode();
    EventManager::DispatchEvent(WorldEventId::ALLOW_USE_PET, WorldRoomManager::currentRoom->isAllowPet);
    // Set before the handlers are told, so those that ask isReady in their own OnWorldReady get
    // true. It also lets the asteroids start.
    isReady = true;
    handlerRoom->OnWorldReady();
    handlerPlayer->OnWorldReady();
    handlerObject->OnWorldReady();
    if (mapController) mapController->Init(*this, WorldRoomManager::currentRoom->id);
    NotificationDialogManager::SetAllowNotification(true);
    NotificationDialogManager::SetEnableNotification(true, SECONDS_BEFORE_NOTIFICATIONS);
    DbLog::Log("Space is ready!");
    // Sent last, so listeners find the handlers and the map already set up.
    EventManager::DispatchEvent(WorldEventId::WORLD_READY, WorldRoomManager::currentRoom);
}

void SpaceWorldController::SetDefaultMode() {
    constexpr float REACH = 360;  // metres
    handleMode = SpaceHandleMode::NONE;
    mainPlayer()->input()->isAllowControl = true;
    mainPlayer()->Show();
    handlerObject->SetAllowInputObject(true);
    inputControl->SetRaycastLayerMask(LayerHelper::layerMaskWorldDefault);
    inputControl->SetRaycastDistance(REACH);
    inputControl->SetRaycastOnTrigger(false);
}

// Switches input and automatic raycasts together. An overlay panel changes the input alone.
void SpaceWorldController::EnableInput(bool p_enable) const {
    inputControl->SetAllowInput(p_enable);
    inputControl->SetAutoRaycast(p_enable);
}

// ---- Events and leaving

void SpaceWorldController::EventPanelOverlay(bool p_isCovered) { inputControl->SetAllowInput(!p_isCovered); }

// The ship waits: the workbench leaves the controls on the screen.
void SpaceWorldController::EventTriggerCraftingMode(bool p_isOn) {
    // Before loading is over there may be no main player to hold back.
    if (isReady) mainPlayer()->input()->isAllowControl = !p_isOn;
}

void SpaceWorldController::EventTriggerGame(const WorldTriggerGameData& p_game) {
    const Shared<MinigameVO> game = p_game.GetGameVO();
    // Returns before input is turned off, so a trigger without a game leaves the player in
    // control.
    if (!game) return DbLog::LogWarning("Trigger minigame but null gameVO!");
    EnableInput(false);
    GameGateway::SetPlayGame(game);
    GameGateway::LoadGame();
}

void SpaceWorldController::EventPrepareLoadGame() {
    // Listeners go first: a panel that closes during the load would otherwise turn the input back
    // on through EventPanelOverlay.
    RemoveEvents();
    EnableInput(false);
}

// SpaceHandlerRoom calls this just before it loads the next room. The player handler stops
// listening, and the ship can't be steered meanwhile.
void SpaceWorldController::PrepareSwitchWorldRoom() {
    handlerPlayer->RemoveEvents();
    inputControl->SetAllowInput(false);
}

void SpaceWorldController::CallDestroy() {
    // Reached from ScreenSpace and from OnDestroy, and the Destroy at the end can lead back here,
    // so only the first call does the work.
    if (std::exchange(isDestroyed, true)) return;
    DbLog::Log("SpaceWorldController call Destroy!");
    RemoveEvents();
    // Each part is checked, because a start that was cut short leaves some of them unset.
    if (inputControl) inputControl->CallDestroy();
    if (mapController) mapController->CallDestroy();
    if (handlerRoom) handlerRoom->CallDestroy();
    if (handlerPlayer) handlerPlayer->CallDestroy();
    if (handlerObject) handlerObject->CallDestroy();
    // Another controller may have taken over the instance by now, and must keep it.
    if (instance == this) instance = nullptr;
    object().Destroy();
}

}  // namespace game
