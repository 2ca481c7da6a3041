/*
 * Fills a grid with one card per record and takes the cards away again. MakeCard reuses an idle
 * card or copies the template, and the list pageItems decides when the page is full. With pooling,
 * ClearPage only hides the cards and clears isInUse, which is the flag that GetPageFromPool looks
 * for.
 */
#include "game/ui/BasePageContainer.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(BasePageContainer)

void BasePageContainer::Init() {
    if (itemPrefab) itemPrefab->SetActive(false);
}

Ref<BasePageItem> BasePageContainer::MakeCard(const Shared<Record>& p_data) {
    // The template is needed even if an idle card waits in the pool.
    if (isFull() || !itemPrefab) return nullptr;
    Ref<BasePageItem> card = GetPageFromPool();
    if (!card) {
        card = itemPrefab->Instantiate(grid->object()).Get<BasePageItem>();
        if (useObjectPooling) pageItemPool.push_back(card);
    }
    card->isInUse = true;
    card->object().SetActive(true);
    grid->Arrange();
    card->onSelectButton = Call<&BasePageContainer::OnSelectItem>(this);
    card->SetData(p_data);
    pageItems.push_back(card);
    return card;
}

Ref<BasePageItem> BasePageContainer::GetPageFromPool() {
    const auto idle = std::ranges::find_if(pageItemPool, [](const auto& p_card) { return p_card && !p_card->isInUse; });
    return idle == pageItemPool.end() ? nullptr : *idle;
}

void BasePageContainer::ClearPage(bool p_deleteItemPrefab) {
    if (p_deleteItemPrefab && itemPrefab) itemPrefab->Destroy();
    for (BasePageItem& card : LiveList(pageItems)) {
        if (!useObjectPooling) card.object().Destroy();
        card.isInUse = false;
        card.object().SetActive(false);
        // A pooled card would otherwise show its next record dimmed.
        if (card.disabled) card.EnableItem();
    }
    pageItems.clear();
}

void BasePageContainer::DisableItems() {
    for (BasePageItem& card : LiveList(pageItems)) card.DisableItem();
}

}  // namespace game
