/*
 * Registers the record types and finds a minigame's template on first use, keeping the reference
 * until UnloadGameTemplate drops it.
 */
#include "game/minigames/framework/MinigameVO.h"

#include "engine/object/Register.h"
#include "engine/resources/Templates.h"

namespace game {

REGISTER(MinigameVO)
REGISTER(MinigameModeVO)
REGISTER(MinigameStageVO)
REGISTER(SocialGameVO)

Ref<SceneObject> MinigameVO::LoadGameTemplate() {
    if (!loadedTemplate) loadedTemplate = Templates::Find(templatePath);
    return loadedTemplate;
}

}  // namespace game
