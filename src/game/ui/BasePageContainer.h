#pragma once

#include <vector>

#include "engine/ui/Layout.h"
#include "game/ui/BasePageItem.h"
#include "game/ui/BasePanel.h"

namespace game {

// One page of cards, which are created from a template and arranged in a grid.
class BasePageContainer : public BasePanel {
    EXPOSE(BasePageContainer, BasePanel, grid, maxItem, itemPrefab, useObjectPooling)
public:
    Ref<Arrangement> grid;
    int maxItem = 0;  // 0: any number
    Ref<SceneObject> itemPrefab;
    BasePageItem::Selected onSelectItemCallback;

    bool useObjectPooling = false;  // ClearPage keeps the cards for the next records
    std::vector<Ref<BasePageItem>> pageItemPool;

    std::vector<Ref<BasePageItem>> pageItems;
    int itemCount() const { return static_cast<int>(pageItems.size()); }
    bool isFull() const { return maxItem != 0 && itemCount() >= maxItem; }

    void Init() override;  // hides the template of the cards
    void DisableItems();   // all cards
    virtual void OnSelectItem(const Shared<Record>& p_data) { onSelectItemCallback(p_data); }
    virtual Ref<BasePageItem> GetPageFromPool();              // a card that is not in use, or null
    virtual void ClearPage(bool p_deleteItemPrefab = false);  // if the template is deleted, no more cards can be added

protected:
    // Creates a card for a record. Returns null if the page is full.
    template <class Card> Ref<Card> AddCard(const Shared<Record>& p_data) { return MakeCard(p_data).template As<Card>(); }

private:
    Ref<BasePageItem> MakeCard(const Shared<Record>& p_data);
};

// A page of records of one class. A derived class creates a card for each record, and fills it:
//     void PetFeedingPage::AddItem(const Shared<PetFoodData>& p_food) {
//         if (const auto card = AddCard<PetFoodItem>(p_food)) card->SetName(p_food->food->displayName);
//     }
template <class T> class PageContainer : public BasePageContainer {
    EXPOSE(PageContainer, BasePageContainer)
public:
    virtual void AddItem(const Shared<T>& p_data) = 0;
};

}  // namespace game
