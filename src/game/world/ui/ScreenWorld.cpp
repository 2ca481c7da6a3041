/*
 * Gives other code places on the world screen's HUD, and destroys the current WorldController when
 * the screen goes.
 */
#include "game/world/ui/ScreenWorld.h"

#include "engine/object/Register.h"
#include "game/core/SoundConfig.h"
#include "game/world/realm/WorldController.h"
#include "game/world/ui/hud/WorldMainHUD.h"

namespace game {

REGISTER(ScreenWorld)

SceneObject& ScreenWorld::extras() {
    const Ref<ScreenWorld> screen = current.As<ScreenWorld>();
    const bool hasHUD = screen && screen->mainHUD && screen->mainHUD->extras;
    // Falls back to the current screen's own object when that is no ScreenWorld or has no HUD
    // extras; some screen must be current.
    return hasHUD ? *screen->mainHUD->extras : current->object();
}

// Unlike extras(), this and petUIPos need mainHUD to be set.
Ref<SceneObject> ScreenWorld::coinUIPos() const { return mainHUD->coinPosition; }
Ref<SceneObject> ScreenWorld::petUIPos() const { return mainHUD->petInventoryPosition; }

void ScreenWorld::OnStart() { SoundConfig::CheckAudioSettings(); }

void ScreenWorld::CallDestroy() {
    Parent::CallDestroy();
    if (WorldController::instance) WorldController::instance->CallDestroy();
}

}  // namespace game
