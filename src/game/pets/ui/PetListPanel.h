#pragma once

#include <vector>

#include "game/ui/PaginatedPanel.h"

namespace game {

// The base of the lists of the pet hub. Their pages turn with a sound, and an empty one says how to fill it.
class PetListPanel : public PaginatedPanel {
    EXPOSE(PetListPanel, PaginatedPanel, emptyState, pager, OnUIClick_PlaySFX)
public:
    Ref<SceneObject> emptyState;  // seen while there is nothing to list
    Ref<SceneObject> pager;       // seen while there is more than one page

    template <class T> void Fill(const std::vector<Shared<T>>& p_items) {
        SetItems(p_items);
        if (emptyState) emptyState->SetActive(p_items.empty());
        if (pager) pager->SetActive(pageCount() > 1);
    }
    void Next() override;
    void Previous() override;
    void OnUIClick_PlaySFX();  // for the tab that shows it
};

}  // namespace game
