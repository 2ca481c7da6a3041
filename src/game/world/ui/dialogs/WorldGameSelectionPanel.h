#pragma once

#include <string>

#include "game/ui/BasePanel.h"
#include "game/world/objects/actions/WorldTriggerData.h"

namespace game {

// Offers the choice at a spot that leads to two minigames.
class WorldGameSelectionPanel : public BasePanel {
    EXPOSE(WorldGameSelectionPanel, BasePanel, game_1, game_2, OnUIClickGame1, OnUIClickGame2)
public:
    static WorldGameSelectionPanel& GeneratePanel(const std::string& p_path = "UI/HUD/GameSelectionPanel");

    WorldTriggerGameData game_1, game_2;

    void OnUIClickGame1() { TriggerMinigameAction(game_1); }
    void OnUIClickGame2() { TriggerMinigameAction(game_2); }
    void TriggerMinigameAction(const WorldTriggerGameData& p_game);
};

}  // namespace game
