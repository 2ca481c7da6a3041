#pragma once

#include <map>
#include <string>

#include "game/ui/BasePanel.h"

namespace game {

// Opens and closes the large panels over a realm, one at a time. Whoever wants one tells its event: with 0 to hide it, 1 to show it, and
// 2 for whichever it is not.
class WorldPanelManager : public BasePanel {
    EXPOSE(WorldPanelManager, BasePanel)
public:
    void AddEvents() override;
    void HideAllPanels();

private:
    void EventShowPanel(const EventObject& p_event);

    std::map<std::string, Ref<BasePanel>> panels;  // by their events; they are made when they are first shown
};

}  // namespace game
