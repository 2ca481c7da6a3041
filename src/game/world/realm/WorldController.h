#pragma once

#include <string>

#include "game/core/EventManager.h"
#include "game/world/realm/WorldRoomInfo.h"

namespace game {

class FreeLookCam;
class InputController;
class WorldHandlerPlayer;
class WorldHandlerRoom;
class WorldHandlerTerrain;
class WorldInitLoader;
class WorldPlayerController;
class WorldShooterController;

// What the player's hands do in a realm.
enum class WorldHandleMode { NONE, TERRAFORM, CRAFTING, BUILDER_GLOBAL, BUILDER_MACHINE };

// The spine of a realm: it makes the handlers, has them loaded, and from then on says what the player may do and how his camera and what he
// points at go with it. There is one in the scene of a realm; it ends with the screen.
class WorldController : public Component {
    EXPOSE(WorldController, Component, mainCam, inputControl, shooterController)
public:
    static inline Ref<WorldController> instance;  // that of the realm in which the player is

    Ref<FreeLookCam> mainCam;
    Ref<InputController> inputControl;
    Ref<WorldShooterController> shooterController;  // not every realm has one
    Ref<WorldHandlerPlayer> handlerPlayer;
    Ref<WorldHandlerRoom> handlerRoom;
    Ref<WorldHandlerTerrain> handlerTerrain;

    bool isReady = false;  // the player stands in it
    WorldHandleMode handleMode = WorldHandleMode::NONE;

    Ref<WorldPlayerController> mainPlayer() const;
    Shared<WorldSubRoomInfo> currentSubRoom() const;

    void Init();
    void OnWorldReady(WorldInitLoader& p_loader);
    void SwitchHandleMode(WorldHandleMode p_mode);  // tells those who look after the old one that it is over
    void PrepareSwitchWorldRoom();

    // Back to the home screen. A player who did not want that is told why, with the code of an error.
    void LeaveWorld(const std::string& p_error = "");
    void CallDestroy();

    void OnStart() override { Init(); }
    void OnDestroy() override { CallDestroy(); }

private:
    bool InitWorldVO();
    void AddEvents();
    void SetHandleMode(WorldHandleMode p_mode);
    void EventPanelOverlay(const EventObject& p_event);
    void EventTriggerTerraformMode(const EventObject& p_event);

    EventListeners listeners;
    bool isInited = false, isDestroyed = false;
};

}  // namespace game
