#pragma once

#include "engine/ui/Controls.h"
#include "game/ui/BasePanel.h"

namespace game {

// Asks the moderators who are online to come to the player's room.
class WorldModeratorPanel : public BasePanel {
    EXPOSE(WorldModeratorPanel, BasePanel, actionBtn, OnClickAction)
public:
    static WorldModeratorPanel& GeneratePanel(const std::string& p_path = "UI/Help/WorldModeratorPanel");

    Ref<Button> actionBtn;

    void EnableSummonBtn(bool p_enable) { actionBtn->enabled = p_enable; }
    void OnClickAction();

    void AddEvents() override;
    void OnEnable() override { EnableSummonBtn(true); }

private:
    void EventSummoned(const Table& p_reply, const std::string& p_error);
};

}  // namespace game
