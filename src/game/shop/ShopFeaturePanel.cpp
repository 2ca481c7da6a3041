/*
 * Builds the strip of featured cards from ShopManager's offers, once at start and again after each
 * answer with shop data. A rebuild destroys the old cards, lays out the new ones in order and then
 * reloads the strip. Selecting a card stores its entry and hands it to ShopManager; the detail
 * view later steps to a neighbour from that stored entry.
 */
#include "game/shop/ShopFeaturePanel.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"

namespace game {

REGISTER(ShopFeaturePanel)

void ShopFeaturePanel::Init() {
    Parent::Init();
    if (itemPrefab2) itemPrefab2->SetActive(false);
    PopulateList();
    Listen(AnswerTo(SFSCommand::PLAYER_GET_SHOP_DATA), Call<&ShopFeaturePanel::PopulateList>(this));  // the offers change every day
}

void ShopFeaturePanel::PopulateList() {
    constexpr int SINGLE_CARDS = 3;  // between two pairs of small cards
    while (!wrapContent->object().children().empty()) wrapContent->object().children().front()->DestroyNow();
    pageItems.clear();
    items = ShopManager::GetFeaturedItems();
    int singles = 0;
    for (std::size_t i = 0; i < items.size(); ++i) {
        // With 8 items, 0 to 2 become single cards, 3 and 4 a pair, and 5 to 7 single cards again.
        // With 4 items, the last has no partner and gets a single card.
        if (singles == SINGLE_CARDS && i + 1 < items.size()) {
            AddItem(ShopManager::Items{items[i], items[i + 1]});
            ++i;
            singles = 0;
        } else {
            AddItem(items[i]);
            ++singles;
        }
    }
    wrapContent->Reload();
}

void ShopFeaturePanel::AddItem(const Shared<ItemShopData>& p_entry) {
    const auto card = AddCard<ShopItem>(p_entry);
    if (!card) return;
    card->SetEntry(p_entry);
    card->object().SetParent(&wrapContent->object(), false);
}

void ShopFeaturePanel::AddItem(const ShopManager::Items& p_pair) {
    if (isFull()) return;
    SceneObject& object = itemPrefab2->Instantiate(wrapContent->object());
    object.SetActive(true);
    const auto cards = object.GetAllInChildren<ShopItem>();
    // The shorter of the two counts limits the loop, so a template with fewer cards than the pair
    // is not overrun.
    for (std::size_t i = 0; i < std::min(cards.size(), p_pair.size()); ++i) {
        cards[i]->onSelectButton = Call<&ShopFeaturePanel::OnSelectItem>(this);
        cards[i]->SetEntry(p_pair[i]);
        pageItems.push_back(cards[i]);
    }
}

void ShopFeaturePanel::OnSelectItem(const Shared<Record>& p_data) {
    Parent::OnSelectItem(p_data);
    SelectedItem = p_data.As<ItemShopData>();
    ShopManager::SelectItem(SelectedItem, true, "");
}

}  // namespace game
