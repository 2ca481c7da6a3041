/*
 * Loads a scene in two steps: FadeToLevel stores its name and starts the fade, and
 * OnFadeOutComplete loads it.
 */
#include "game/world/map/atlas/LevelFadeController.h"

#include "engine/object/Register.h"
#include "engine/resources/Scenes.h"

namespace game {

REGISTER(LevelFadeController)

void LevelFadeController::FadeToLevel(const std::string& p_scene) {
    nextScene = p_scene;
    animator->SetTrigger("FadeOut");
}

void LevelFadeController::OnFadeOutComplete() { Scenes::Load(nextScene); }

}  // namespace game
