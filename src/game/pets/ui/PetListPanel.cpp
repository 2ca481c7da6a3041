/*
 * Adds a sound to each turn of a page, and switches a group of lists so that the chosen one shows
 * and the others hide.
 */
#include "game/pets/ui/PetListPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(PetListPanel)
REGISTER(PetTabsPanel)

void PetListPanel::Next() {
    PaginatedPanel::Next();
    Audio::Play("ui_toggle");
}

void PetListPanel::Previous() {
    PaginatedPanel::Previous();
    Audio::Play("ui_toggle");
}

void PetListPanel::OnSelectTab(bool p_isSelected) {
    if (!p_isSelected) return Hide();
    Show();
    if (const Ref<BaseUITabs> tabs = object().GetInParents<BaseUITabs>()) tabs->ChangeTab(*this);
}

void PetTabsPanel::OnUISelectTab(int p_index) {
    const Ref<PaginatedPanel> chosen = paginatedPanels.at(static_cast<std::size_t>(p_index));
    // Choosing the list that is already shown ends here, so neither the switch nor the sound
    // repeats.
    if (chosen->isShow()) return;
    for (PaginatedPanel& panel : LiveList(paginatedPanels)) Ref<PaginatedPanel>(&panel).As<PetListPanel>()->OnSelectTab(&panel == chosen.Get());
    Audio::Play("ui_selectsubtabs");
}

}  // namespace game
