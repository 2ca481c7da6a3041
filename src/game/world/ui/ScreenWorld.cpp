#include "game/world/ui/ScreenWorld.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/SoundConfig.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(ScreenWorld)

void ScreenWorld::OnStart() { SoundConfig::CheckAudioSettings(); }

void ScreenWorld::OnUIClickHome() {
    Audio::Play("ui_exit");
    WorldController::instance->LeaveWorld();
}

void ScreenWorld::CallDestroy() {
    ScreenBase::CallDestroy();
    if (WorldController::instance) WorldController::instance->CallDestroy();
}

}  // namespace game
