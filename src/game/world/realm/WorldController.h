#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/core/EventManager.h"
#include "game/data/WorldRoomVO.h"
#include "game/world/objects/indicators/WorldListIndicators.h"
#include "game/world/realm/WorldInputControl.h"
#include "game/world/realm/WorldRoomInfo.h"

namespace game {

class AIEnemyHandler;
class FreeLookCam;
class WorldDiveController;
class WorldDivePlayerController;
class WorldHandlerBase;
class WorldHandlerBuilder;
class WorldHandlerMachine;
class WorldHandlerObject;
class WorldHandlerPet;
class WorldHandlerPlayer;
class WorldHandlerRoom;
class WorldHandlerSocial;
class WorldHandlerTerrain;
class WorldInitLoader;
class WorldMapController;
class WorldPlayerController;
class WorldShooterController;
enum class VoxelTerrainEditMode;
struct WorldTriggerGameData;

// What the player's input does in a realm. NONE is walking about.
enum class WorldHandleMode { NONE, TERRAFORM, CRAFTING, BUILDER_GLOBAL, BUILDER_MACHINE };

// The root of a running realm. It creates the handlers, has WorldInitLoader load the realm, switches the handle mode, and tears
// everything down in order. Each realm scene has one.
class WorldController : public Component {
    EXPOSE(WorldController, Component, targetWorldRoom, targetWorldRoomInfo, mapController, diveController, shooterController, mainCam, uiCamera,
           inputControl, listIndicators)
public:
    static inline Ref<WorldController> instance;  // the controller of the realm that the player is in
    static Ref<WorldPlayerController> worldPlayer() { return instance ? instance->mainPlayer() : nullptr; }
    static Ref<FreeLookCam> worldCam() { return instance ? instance->mainCam : nullptr; }
    static Ref<Camera> worldUICam() { return instance ? instance->uiCamera : nullptr; }
    static Ref<WorldInputControl> worldInput() { return instance ? instance->inputControl : nullptr; }
    static Ref<WorldMapController> worldMapControl() { return instance ? instance->mapController : nullptr; }
    static Ref<AIEnemyHandler> worldEnemyHandler() { return instance ? instance->enemyHandler : nullptr; }
    static Ref<WorldDiveController> worldDiveController() { return instance ? instance->diveController : nullptr; }

    // Set in a realm with a scene of its own: the room that is used when none was chosen, and its content.
    Shared<WorldRoomVO> targetWorldRoom;
    Ref<WorldRoomInfo> targetWorldRoomInfo;

    Ref<WorldMapController> mapController;          // optional
    Ref<WorldDiveController> diveController;        // optional
    Ref<WorldShooterController> shooterController;  // optional
    Ref<FreeLookCam> mainCam;
    Ref<Camera> uiCamera;
    Ref<WorldInputControl> inputControl;
    WorldListIndicators listIndicators;

    Ref<AIEnemyHandler> enemyHandler;  // set if the realm's content has enemies
    Ref<WorldHandlerRoom> handlerRoom;
    Ref<WorldHandlerPlayer> handlerPlayer;
    Ref<WorldHandlerSocial> handlerSocial;
    Ref<WorldHandlerTerrain> handlerTerrain;
    Ref<WorldHandlerBuilder> handlerBuilder;
    Ref<WorldHandlerObject> handlerObject;
    Ref<WorldHandlerPet> handlerPet;
    Ref<WorldHandlerMachine> handlerMachine;

    bool isReady = false;  // loading is over
    bool isShooterMode = false;
    WorldHandleMode handleMode = WorldHandleMode::NONE;

    Ref<WorldPlayerController> mainPlayer() const;
    Ref<WorldDivePlayerController> mainPlayerDiver() const;  // only during a sky dive
    const std::vector<Ref<WorldPlayerController>>& remotePlayers() const;
    bool isCharacterInsideCockpit() const;
    bool isBuilding() const { return handleMode == WorldHandleMode::BUILDER_GLOBAL || handleMode == WorldHandleMode::BUILDER_MACHINE; }
    static Shared<WorldRoomVO> previousRoom();
    static Shared<WorldRoomVO> currentRoom();
    Shared<WorldSubRoomInfo> currentSubRoom() const;

    void Init();
    void OnWorldReady(WorldInitLoader& p_loader);

    void SetDefaultMode() { SetHandleMode(WorldHandleMode::NONE); }
    void SetCraftingMode() { SetHandleMode(WorldHandleMode::CRAFTING); }
    void SetTerraformMode() { SetHandleMode(WorldHandleMode::TERRAFORM); }
    void SetBuilderGlobalMode() { SetHandleMode(WorldHandleMode::BUILDER_GLOBAL); }
    void SetBuilderMachineMode() { SetHandleMode(WorldHandleMode::BUILDER_MACHINE); }
    void SwitchHandleMode(WorldHandleMode p_newMode, bool p_throwEventOldMode = true);  // announces the end of the old mode first

    void PublishPermissions();  // what the current room allows the player
    void PrepareSwitchWorldRoom();
    static void LeaveWorld(const std::string& p_error = "");  // goes to the home screen, which shows the text of the error code
    void CallDestroy();

    void OnStart() override { Init(); }
    void OnDestroy() override { CallDestroy(); }

private:
    bool InitWorldVO();
    void InitHandlers();
    std::vector<Ref<WorldHandlerBase>> handlers() const;
    void AddEvents();
    void RemoveEvents() { listeners.Clear(); }
    void FollowMainPlayer() const;
    void EnableInput(bool p_enable) const;

    void SetHandleMode(WorldHandleMode p_mode);
    void AnnounceEndOfMode() const;
    void TriggerMode(WorldHandleMode p_mode, bool p_isOn);
    void TriggerBuilderMode(WorldHandleMode p_mode, bool p_isOn);

    void EventPanelOverlay(bool p_isCovered);
    void EventTriggerTerraformMode(VoxelTerrainEditMode p_mode, bool);
    void EventTriggerBuilderGlobalMode(bool p_isOn) { TriggerBuilderMode(WorldHandleMode::BUILDER_GLOBAL, p_isOn); }
    void EventTriggerBuilderMachineMode(bool p_isOn) { TriggerBuilderMode(WorldHandleMode::BUILDER_MACHINE, p_isOn); }
    void EventTriggerCraftingMode(bool p_isOn) { TriggerMode(WorldHandleMode::CRAFTING, p_isOn); }
    void EventTriggerGame(const WorldTriggerGameData& p_game);
    void EventPrepareLoadGame();
    void EventTeleportPlayer(const Vector3& p_position, const std::optional<Quaternion>& p_rotation);
    void EventShooterMode(bool p_isOn);

    EventListeners listeners;
    bool isInited = false, isDestroyed = false;
};

}  // namespace game
