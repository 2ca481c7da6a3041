/*
 * Fills the rows of a realm list and connects their buttons. A click on a row's button goes to the
 * list, which passes it on to the callbacks that its own owner has set.
 */
#include "game/world/ui/realms/PlayerWorldListUI.h"

#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"

namespace game {

REGISTER(PlayerWorldItemUI)
REGISTER(PlayerWorldConfigListUI)
REGISTER(PlayerWorldListUI)

bool PlayerWorldItemUI::isOwn() const { return itemData->user == PlayerManager::userName(); }

// Sets the buttons and the preview both ways each time, so nothing remains from a realm that the
// row showed before.
void PlayerWorldItemUI::SetItemData(const Shared<WorldDAO>& p_world) {
    Parent::SetItemData(p_world);
    Reload();
    ShowButtonConfig(isOwn());
    ShowButtonRemove(isOwn());
    ShowPreview(false, nullptr);
}

void PlayerWorldItemUI::Reload() {
    SetName(itemData->name);
    SetOwner(isOwn() ? PlayerManager::name() : itemData->ownerName);
}

void PlayerWorldItemUI::ShowPreview(bool p_show, const Shared<Texture>& p_texture) {
    if (!worldPreview) return;
    worldPreview->object().SetActive(p_show);
    if (p_show) worldPreview->texture = p_texture;
}

PlayerWorldItemUI& PlayerWorldListUI::GetPoolingOrCreateItem(const Shared<WorldDAO>& p_world) {
    PlayerWorldItemUI& item = Parent::GetPoolingOrCreateItem(p_world);
    // Assigned rather than added, so a row that is handed out again still calls the list once.
    item.EventSelectRemove = Call<&PlayerWorldListUI::OnSelectRemoveWorld>(this);
    item.EventSelectConfig = Call<&PlayerWorldListUI::OnSelectConfigWorld>(this);
    return item;
}

}  // namespace game
