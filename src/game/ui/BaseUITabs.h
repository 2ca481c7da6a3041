#pragma once

#include <vector>

#include "game/ui/PaginatedPanel.h"

namespace game {

// A panel with tabs, each of which shows a paginated panel.
class BaseUITabs : public BasePanel {
    EXPOSE(BaseUITabs, BasePanel, paginatedPanels)
public:
    Callback<void(PaginatedPanel&)> OnChangeTab;

    std::vector<Ref<PaginatedPanel>> paginatedPanels;
    Ref<PaginatedPanel> SelectedTab;

    virtual void ChangeTab(PaginatedPanel& p_panel);
    Ref<PaginatedPanel> GetActiveTab() const;  // the first one whose object is active
};

}  // namespace game
