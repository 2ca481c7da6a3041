#pragma once

#include <map>
#include <string>

#include "game/core/WorldUIEventId.h"
#include "game/ui/BasePanel.h"

namespace game {

class ItemShopData;
class WorldMainHUD;
struct WorldPanelKind;

// Opens and closes the large panels of a realm, one at a time. Nobody calls it: whoever wants a panel publishes that panel's event with a
// PanelState; the events of modes carry a bool. A panel is created on first use and then kept. The panels are the rows of PANELS in the source file.
class WorldPanelManager : public BasePanel {
    EXPOSE(WorldPanelManager, BasePanel, mainHUD, OnUIClickTogglePanel)
public:
    Ref<WorldMainHUD> mainHUD;  // null for the one on its own object

    void Init() override;
    void AddEvents() override;
    void OnFrame() override;

    bool hasOpenPanel() const;
    void HideAllPanels(bool p_hideMainHUD);
    void ShowControls(bool p_show);  // the on-screen stick and buttons

    // For a button that only opens and closes a panel: "click": ["OnUIClickTogglePanel", "WORLDUI.SHOW_BUDDY_PANEL"]
    void OnUIClickTogglePanel(const std::string& p_eventId);

private:
    void EventShowPanel(const EventObject& p_event);
    void EventCatch(bool p_isPlaying);
    void ShowQuickPurchasePanel(const Shared<ItemShopData>& p_entry, bool p_isViewOnly, const std::string& p_friendUserName);
    void ShowPanel(const WorldPanelKind& p_kind, PanelState p_state, const Payload& p_argument);
    void HidePanel(const WorldPanelKind& p_kind);
    void ShowMainHUD(bool p_show);
    void ShowBars(bool p_show);
    bool IsShown(const WorldPanelKind& p_kind);

    std::map<const WorldPanelKind*, Ref<BasePanel>> panels;
    bool areControlsHidden = false;
};

}  // namespace game
