#include "game/world/ui/help/WorldModeratorPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/ui/InstantiatePanel.h"

namespace game {

REGISTER(WorldModeratorPanel)

WorldModeratorPanel& WorldModeratorPanel::GeneratePanel(const std::string& p_path) { return InstantiatePanel<WorldModeratorPanel>(p_path); }

void WorldModeratorPanel::OnClickAction() {
    SFSManager::handlerBuddy().SummonModerator(PlayerManager::userName());
    Audio::Play("ui_positive");
    OnUIClickClose();
}

}  // namespace game
