#pragma once

#include <string>

#include "game/ui/BaseListTabButtonsUI.h"
#include "game/ui/BasePanel.h"
#include "game/world/ui/buddies/WorldBuddyListUI.h"

namespace game {

enum class WorldBuddyPanelTab { BUDDY = 0, BLOCK = 1, WAITING = 2 };

// The local player's buddies, blocked users and incoming requests, one tab each. The lists belong to BuddyManager.
class WorldBuddyPanel : public BasePanel {
    EXPOSE(WorldBuddyPanel, BasePanel, tabButtons, buddyListUI, lblTotalBuddies)
public:
    static WorldBuddyPanel& GeneratePanel(const std::string& p_path = "UI/Buddy/WorldBuddyPanel");

    WorldBuddyPanelTab currentTab = WorldBuddyPanelTab::BUDDY;
    Ref<BaseListTabButtonsUI> tabButtons;
    Ref<WorldBuddyListUI> buddyListUI;
    Ref<Label> lblTotalBuddies;

    void Init() override;
    void AddEvents() override;
    void Show() override;
    void OnUIClickClose() override;

    void ShowTab(WorldBuddyPanelTab p_tab, bool p_force);
    void RebuildAllList();
    void RebuildBuddies();
    void RebuildWaitingBuddies();
    void RebuildBlockUsers();
    void ReloadTotalBuddies();
    void ReloadUser(const Shared<UserData>& p_user);

    // Tabs and lists are known by the same ids in the template.
    static std::string GetTabId(WorldBuddyPanelTab p_tab);
    static WorldBuddyPanelTab GetTabType(const std::string& p_id);

private:
    void SetList(WorldBuddyPanelTab p_tab, const std::vector<Shared<UserData>>& p_users);
    void Answer(const WorldBuddyItemUI& p_request, void (*p_answer)(std::string));

    void EventSelectTab(Ref<BaseButtonUI> p_button);
    void EventSelectItem(WorldBuddyItemUI& p_item, bool p_selected);
    void EventSelectPositiveAction(WorldBuddyItemUI& p_item);
    void EventSelectNegativeAction(WorldBuddyItemUI& p_item);
    void EventListChanged();
    void EventUpdateBuddyInfo(const Shared<UserData>& p_user);

    double movedAt = -1;  // when users on display changed their rows, in real time
};

}  // namespace game
