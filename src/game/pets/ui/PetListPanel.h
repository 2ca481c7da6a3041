#pragma once

#include <vector>

#include "game/ui/BaseUITabs.h"

namespace game {

// The base of the lists of the pet hub. Turning a page plays a sound, and an empty list says how to fill it.
class PetListPanel : public PaginatedPanel {
    EXPOSE(PetListPanel, PaginatedPanel, emptyState)
public:
    Ref<SceneObject> emptyState;  // shown while there is nothing to list

    template <class T> void Fill(const std::vector<Shared<T>>& p_items) {
        const int page = currentPage;
        SetItems(p_items);
        ShowPage(page);  // the player may be looking at a later one
        if (emptyState) emptyState->SetActive(p_items.empty());
    }
    void Next() override;
    void Previous() override;
    void OnSelectTab(bool p_isSelected);  // called by the list's tab
};

// A group of lists, one of which is shown. Their tabs call OnUISelectTab with the index of the list in paginatedPanels.
class PetTabsPanel : public BaseUITabs {
    EXPOSE(PetTabsPanel, BaseUITabs, OnUISelectTab)
public:
    void OnUISelectTab(int p_index);
};

}  // namespace game
