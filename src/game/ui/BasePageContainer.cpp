#include "game/ui/BasePageContainer.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(BasePageContainer)

void BasePageContainer::Init() {
    if (itemPrefab) itemPrefab->SetActive(false);
}

Ref<BasePageItem> BasePageContainer::MakeCard(const Shared<Record>& p_data) {
    if (isFull() || !itemPrefab) return nullptr;
    SceneObject& object = itemPrefab->Instantiate(grid->object());
    object.SetActive(true);
    grid->Arrange();
    const Ref<BasePageItem> card = object.Get<BasePageItem>();
    card->onSelectButton = Call<&BasePageContainer::OnSelectItem>(this);
    card->SetData(p_data);
    pageItems.push_back(card);
    return card;
}

void BasePageContainer::ClearPage(bool p_deleteItemPrefab) {
    if (p_deleteItemPrefab && itemPrefab) itemPrefab->Destroy();
    for (BasePageItem& card : LiveList(pageItems)) card.object().Destroy();
    pageItems.clear();
}

void BasePageContainer::DisableItems() {
    for (BasePageItem& card : LiveList(pageItems)) card.DisableItem();
}

}  // namespace game
