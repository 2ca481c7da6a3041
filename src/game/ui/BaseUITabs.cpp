/*
 * Records the chosen tab and tells the listener, but does not switch panels itself, so SelectedTab
 * and GetActiveTab can differ.
 */
#include "game/ui/BaseUITabs.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(BaseUITabs)

void BaseUITabs::ChangeTab(PaginatedPanel& p_panel) {
    SelectedTab = &p_panel;
    OnChangeTab(p_panel);
}

Ref<PaginatedPanel> BaseUITabs::GetActiveTab() const {
    for (PaginatedPanel& panel : LiveList(paginatedPanels))
        if (panel.object().isActiveSelf()) return &panel;
    return nullptr;
}

}  // namespace game
