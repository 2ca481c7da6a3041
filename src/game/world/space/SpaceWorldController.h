#pragma once

#include <string>

#include "game/character/input/InputController.h"
#include "game/core/EventManager.h"
#include "game/data/WorldRoomVO.h"
#include "game/world/objects/indicators/WorldListIndicators.h"
#include "game/world/realm/WorldRoomInfo.h"

namespace game {

class SpaceBasePlayerController;
class SpaceHandlerObject;
class SpaceHandlerPlayer;
class SpaceHandlerRoom;
class SpaceInitLoader;
class SpaceLookCam2D;
class WorldMapController;
struct WorldTriggerGameData;

enum class SpaceHandleMode { NONE };

// The input controller of the space realm.
class SpaceInputControl : public InputController {
    EXPOSE(SpaceInputControl, InputController)
public:
    static Ref<SpaceInputControl> instance() { return InputController::instance.As<SpaceInputControl>(); }
};

// The root of the space realm, in which everybody flies a ship and is seen from above. It is a small WorldController: there is no ground,
// nothing to build, and one way to handle things.
class SpaceWorldController : public Component {
    EXPOSE(SpaceWorldController, Component, targetWorldRoom, targetWorldRoomInfo, mapController, mainCam, uiCamera, inputControl)
public:
    static inline Ref<SpaceWorldController> instance;
    static Ref<WorldMapController> worldMapControl() { return instance ? instance->mapController : nullptr; }

    // The room that is used when none was chosen, and its content.
    Shared<WorldRoomVO> targetWorldRoom;
    Ref<WorldRoomInfo> targetWorldRoomInfo;
    Ref<WorldMapController> mapController;  // optional
    Ref<SpaceLookCam2D> mainCam;
    Ref<Camera> uiCamera;
    Ref<SpaceInputControl> inputControl;
    SpaceListIndicators listIndicators;

    Ref<SpaceHandlerRoom> handlerRoom;
    Ref<SpaceHandlerPlayer> handlerPlayer;
    Ref<SpaceHandlerObject> handlerObject;
    bool isReady = false;  // loading is over
    SpaceHandleMode handleMode = SpaceHandleMode::NONE;

    Ref<SpaceBasePlayerController> mainPlayer() const;

    void Init();
    void OnWorldReady(SpaceInitLoader& p_loader);
    void PrepareSwitchWorldRoom();
    void CallDestroy();

    void OnStart() override { Init(); }
    void OnDestroy() override { CallDestroy(); }

private:
    void AddEvents();
    void RemoveEvents() { listeners.Clear(); }
    void SetDefaultMode();
    void EnableInput(bool p_enable) const;
    void EventPanelOverlay(bool p_isCovered);
    void EventTriggerCraftingMode(bool p_isOn);
    void EventTriggerGame(const WorldTriggerGameData& p_game);
    void EventPrepareLoadGame();

    EventListeners listeners;
    bool isInited = false, isDestroyed = false;
};

}  // namespace game
