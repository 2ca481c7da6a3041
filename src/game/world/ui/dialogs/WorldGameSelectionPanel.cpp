/*
 * Creates the panel from a template and announces the chosen minigame, with its data, as a
 * TRIGGER_MINIGAME event, so that what follows is left to the listeners of that event.
 */
#include "game/world/ui/dialogs/WorldGameSelectionPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/ui/InstantiatePanel.h"

namespace game {

REGISTER(WorldGameSelectionPanel)

WorldGameSelectionPanel& WorldGameSelectionPanel::GeneratePanel(const std::string& p_path) {
    return InstantiatePanel<WorldGameSelectionPanel>(p_path);
}

void WorldGameSelectionPanel::TriggerMinigameAction(const WorldTriggerGameData& p_game) {
    EventManager::DispatchEvent(WorldEventId::TRIGGER_MINIGAME, p_game);
    Audio::Play("map_transition");
}

}  // namespace game
