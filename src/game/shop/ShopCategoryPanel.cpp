/*
 * Fills the lists of shop cards, reports the card that is picked, and switches between the lists
 * of a category. A ShopCategoryPanel fetches its entries from ShopManager and hands them to its
 * pages, where each ShopPage turns an entry into a card. Tabs and lists are matched by index: a
 * tab that goes on tells its list, which asks the ShopCategoryTabsPanel above it to change, and a
 * tab that goes off hides its list.
 */
#include "game/shop/ShopCategoryPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/shop/ShopSFXHandler.h"

namespace game {

REGISTER(ShopPage)
REGISTER(ShopCategoryPanel)
REGISTER(ShopCategoryTabsPanel)

Shared<ItemShopData> FindNeighbour(const ShopManager::Items& p_items, const Shared<ItemShopData>& p_item, int p_step) {
    if (p_items.empty()) return nullptr;
    const auto count = static_cast<int>(p_items.size());
    const auto found = static_cast<int>(std::ranges::find(p_items, p_item) - p_items.begin());
    // An entry that is not in the list, null included, starts from the end that fits the
    // direction.
    if (found == count) return p_step > 0 ? p_items.front() : p_items.back();
    // Adding count keeps the remainder from going negative. With 5 entries, a step of -1 from
    // index 0 gives (0 - 1 + 5) % 5 = 4, the last one. A step must not go further back than
    // -count.
    return p_items[static_cast<std::size_t>((found + p_step + count) % count)];
}

// ---- A page

void ShopPage::Init() {
    Parent::Init();
    sfxHandler = object().Get<ShopSFXHandler>();
}

void ShopPage::AddItem(const Shared<ItemShopData>& p_entry) {
    const auto card = AddCard<ShopItem>(p_entry);
    if (!card) return;
    card->SetEntry(p_entry);
    if (p_entry->bonusAmount > 0) card->SetBonusDescription(Text(p_entry->bonusAmount, " Coin Bonus"));
    // The amount includes the bonus, so the card shows them apart: an amount of 120 with a bonus
    // of 20 reads 100 and "20 Coin Bonus".
    if (p_entry->amount > 0) card->SetDescription(ToText(p_entry->amount - p_entry->bonusAmount));
}

void ShopPage::OnSelectItem(const Shared<Record>& p_data) {
    Parent::OnSelectItem(p_data);
    const auto entry = p_data.As<ItemShopData>();
    ShopManager::SelectItem(entry, true, "");
    if (sfxHandler) sfxHandler->PlaySelectItemAudio(*entry);
}

// ---- A list

void ShopCategoryPanel::Init() {
    Parent::Init();
    LoadData();
}

void ShopCategoryPanel::LoadData() {
    const ShopManager::Items entries = ShopManager::GetCatalogItems(category, subCategory);
    // Without pages the list is set even if it equals the old one. Otherwise an empty category
    // would match the empty items at the start, and emptyState would not be switched on.
    if (pageCount() == 0 || entries != items) SetShopItems(entries);
}

void ShopCategoryPanel::SetShopItems(const ShopManager::Items& p_entries) {
    items = p_entries;
    SetItems(items);
    if (emptyState) emptyState->SetActive(items.empty());
}

void ShopCategoryPanel::Next() {
    Audio::Play("oru_store_toggle");
    Parent::Next();
}

void ShopCategoryPanel::Previous() {
    Audio::Play("oru_store_toggle");
    Parent::Previous();
}

void ShopCategoryPanel::OnSelectItem(const Shared<Record>& p_data) {
    // GetNextItem and GetPreviousItem count from this entry.
    SelectedItem = p_data.As<ItemShopData>();
    Parent::OnSelectItem(p_data);
}

void ShopCategoryPanel::OnSelectTab(bool p_isSelected) {
    if (!p_isSelected) return Hide();
    object().GetInParents<ShopCategoryTabsPanel>()->ChangeTab(*this);
    Audio::Play("oru_store_selectcategory");
}

// ---- The screen of a category

void ShopCategoryTabsPanel::OnCreate() {
    const Ref<PaginatedPanel> active = GetActiveTab();
    for (PaginatedPanel& list : LiveList(paginatedPanels))
        if (&list != active.Get()) list.Hide();
    // Tab i controls list i, so there must be a list for every tab, and each must be a
    // ShopCategoryPanel.
    for (std::size_t i = 0; i < tabs.size(); ++i)
        tabs[i]->EventChange.Add(Call<&ShopCategoryPanel::OnSelectTab>(paginatedPanels.at(i).As<ShopCategoryPanel>().Get()));
}

void ShopCategoryTabsPanel::Show() {
    Parent::Show();
    if (const Ref<PaginatedPanel> list = GetActiveTab()) ChangeTab(*list);
}

void ShopCategoryTabsPanel::ChangeTab(PaginatedPanel& p_list) {
    p_list.Show();
    Parent::ChangeTab(p_list);
}

}  // namespace game
