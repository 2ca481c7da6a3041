/*
 * Starts the client with its first screen, and reads the shortcut keys in every frame. The
 * configuration is initialised before AddEvents, so that derived screens can rely on it there.
 * CallDestroy is the counterpart and removes the events again.
 */
#include "game/core/ScreenBase.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/core/GameConfig.h"
#include "game/core/WorldUIEventId.h"
#include "game/net/FPS.h"
#include "game/ui/BackKey.h"

namespace game {

REGISTER(ScreenBase)

void ScreenBase::OnCreate() {
    GameConfig::Initialise();
    current = this;
    AddEvents();
}

void ScreenBase::OnFrame() {
    if (Input::IsDown(KeyCode::F9)) FPS::ToogleFPSView();
    BackKey::Read();
    NextKey::Read();
    LeaveKey::Read();
}

void ScreenBase::OnQuit() {
    DbLog::Log("======= ON APPLICATION QUIT ======");
    CallDestroy();
}

void ScreenBase::CallDestroy() {
    DbLog::Log(Text("======= CALL SCREEN DESTROY : ", object().name, " ======"));
    RemoveEvents();
}

void ScreenBase::ToggleDisableTestUI() {
    // The flag starts as true, so the first call sends false.
    toggleTestUI = !toggleTestUI;
    EventManager::DispatchEvent(WorldUIEventId::DISABLE_TEST_UI, toggleTestUI);
}

}  // namespace game
