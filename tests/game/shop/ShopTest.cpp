/*
 * Checks what the shop offers and what its panels do with it. The tests of the offers feed server
 * replies to ShopManager or fill an ItemShopData by hand, and need no panels. The tests of the
 * panels run on a fixture that fixes the featured items and opens the shop by an event. They then
 * select offers through ShopManager or through a list, and read the result from the panels or from
 * what is sent to the server. The managers are static, so tests without the fixture initialise
 * those they need, ItemManager before ShopManager.
 */
#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/combat/weapons/WeaponVO.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/pets/PetManager.h"
#include "game/shop/ShopAvatarPreviewPanel.h"
#include "game/shop/ShopCatalogPanel.h"
#include "game/shop/ShopConfirmationPanel.h"
#include "game/shop/ShopFeaturePanel.h"
#include "game/shop/ShopItemViewPanel.h"
#include "game/shop/ShopPetPreviewPanel.h"
#include "game/shop/ShopQuickPurchasePanel.h"
#include "game/shop/ShopRealmItemPanel.h"
#include "game/shop/ShopSFXHandler.h"
#include "support/HUD.h"

namespace game::shop_test {

TEST(ShopItemTest, SaysHowLongASaleGoesOn) {
    // Seconds are rounded before the unit is chosen, so 59.7 becomes a full minute and 86399.8 a
    // full day instead of "60 sec" or "24:00 hrs". Days are rounded up: 200000 s are about 2.3
    // days and show as 3.
    const std::pair<float, const char*> times[] = {
        {9.4f, "9 s"},         {45, "45 sec"},     {59.7f, "01:00 min"}, {119.7f, "02:00 min"}, {309, "05:09 min"},
        {27'000, "07:30 hrs"}, {86'399.8f, "1 d"}, {200'000, "3 d"},     {0, "Over"},           {-20, "Over"},
    };
    for (const auto& [seconds, text] : times) EXPECT_EQ(FormatSaleTime(seconds), text) << seconds;
}

// An offer with no end time keeps its discount: 500 less 20 % is 400. Once an end time is set it
// is compared with the real clock, and after it the full price of 500 returns although the
// discount is still stored.
TEST(ShopItemTest, ADiscountEndsWithItsSale) {
    ItemManager::Initialise();
    ItemShopData offer(ItemManager::GetItem("Cap_Party"));
    offer.price = 500;
    offer.discount = 0.2f;
    EXPECT_EQ(offer.GetDiscountedPrice(), 400) << "for as long as it is offered";
    offer.saleEndTime = Clock::realTime() + 10;
    EXPECT_EQ(offer.GetDiscountedPrice(), 400);
    offer.saleEndTime = Clock::realTime() - 10;
    EXPECT_EQ(offer.GetDiscountedPrice(), 500);
}

TEST(ShopItemTest, WhatHasNoPriceIsNotForSale) {
    ItemManager::Initialise();
    ShopManager::Initialise();
    // A price of zero in the reply leaves no entry to look up. The same id sent again with a price
    // of 20 must produce one, so the first reply may not block the item for good.
    for (const float price : {0.f, 20.f}) {
        ShopManager::OnLoadShopData({{"d", Value::List{Table{{"id", "Cap_Party"}, {"p", price}}}}}, "");
        EXPECT_EQ(bool(ShopManager::GetItemShop("Cap_Party")), price > 0);
    }
}

TEST(ShopItemTest, AnEmptyReplyLeavesTheOffersAsTheyAre) {
    ItemManager::Initialise();
    ShopManager::Initialise();
    ShopManager::OnLoadShopData({{"d", Value::List{Table{{"id", "Cap_Party"}, {"ft", true}}}}}, "");
    // A reply can be empty in two ways, with no list at all or with a list of no rows. Neither may
    // clear what the earlier reply loaded.
    for (const Table& reply : {Table(), Table{{"d", Value::List()}}}) {
        ShopManager::OnLoadShopData(reply, "");
        // The whole list is compared, so a lost offer, a second copy or another featured item
        // would each fail.
        EXPECT_EQ(ShopManager::GetFeaturedItems(), ShopManager::Items{ShopManager::GetItemShop("Cap_Party")});
    }
}

// The shop over the HUD of "ann", who has 500 coins. The catalogue is the one that ships with the game.
class ShopTest : public HUDSession {
protected:
    // Clears the flags first and then sets five known ones, so that tests which count or compare
    // featured items get the same result in each run. The ids must be in the catalogue, as the
    // entries are used without a check.
    ShopTest() {
        for (const auto& featured : ShopManager::GetFeaturedItems()) featured->isFeatured = false;  // featured items are chosen at random
        for (const char* id : {"Cap_Party", "Cap_Crown", "Food_Cake", "Tool_Kite", "Furniture_Sofa"}) ShopManager::GetItemShop(id)->isFeatured = true;
    }
    // Opens the shop by the event, then runs one frame before the panel is looked up. The
    // reference stays usable for tests that close the shop and go on asking it.
    ShopCatalogPanel& Open() {
        EventManager::DispatchEvent(WorldUIEventId::SHOW_SHOP, PanelState::SHOW);
        Frame::Run(0.02f);
        return *Shown<ShopCatalogPanel>();
    }
    // ShowCategory takes no argument and goes by the name stored in the panel, so the name has to
    // be set first.
    static void Choose(ShopCatalogPanel& p_shop, const std::string& p_category) {
        p_shop.currentCategoryName = p_category;
        p_shop.ShowCategory();
    }
};

// The category REALM is left out: realms have a page of their own, and ships are not offered yet.
TEST_F(ShopTest, HasAPlaceForAllThatIsForSale) {
    const ShopCatalogPanel& shop = Open();
    ShopManager::Items offered;
    // Gathers what the category panels would list, each asked with its own category and
    // subcategory.
    for (const auto& list : shop.object().GetAllInChildren<ShopCategoryPanel>())
        for (const auto& entry : ShopManager::GetCatalogItems(list->category, list->subCategory)) offered.push_back(entry);
    // Starts from the items and not from the lists, so that an offer which no panel shows is
    // noticed. A count of 0 means it can't be reached, and 2 that it appears in two places.
    for (const Shared<ItemVO>& item : ItemManager::items.all()) {
        const auto entry = ShopManager::GetItemShop(item->id);
        if (!entry || entry->shopInfo().category == ShopCategory::REALM) continue;
        EXPECT_EQ(std::ranges::count(offered, entry), 1) << item->id;
        const auto weapon = item.As<WeaponVO>();
        EXPECT_TRUE(!weapon || weapon->defaultWeapon) << item->id << " could never be bought";
    }
}

TEST_F(ShopTest, EveryWareHasASound) {
    ShopSFXHandler& sounds = SceneObject::Make("Sounds").Add<ShopSFXHandler>();
    for (const Shared<ItemVO>& item : ItemManager::items.all()) {
        const auto entry = ShopManager::GetItemShop(item->id);
        // Realms and wares of the subcategory General are left out, so the test says nothing about
        // their sounds.
        if (!entry || entry->shopInfo().category == ShopCategory::REALM || entry->shopInfo().subCategory == ShopSubCategory::General) continue;
        // The number of sounds is taken anew for each ware, since those started for earlier wares
        // may still be in the list.
        const std::size_t before = Audio::sounds().size();
        sounds.PlaySelectItemAudio(*entry);
        EXPECT_GT(Audio::sounds().size(), before) << item->id;
    }
}

TEST_F(ShopTest, LeggingsAreTriedOnWithoutTrousers) {
    const auto avatar = PlayerManager::playerData()->avatarData->Clone();
    AvatarData::Items removed;
    // The trousers go on before the leggings are tried. Without them the check that no trousers
    // are left would pass for an avatar that never wore any. They are put on a clone, which leaves
    // the player's own avatar as it is.
    avatar->AddItem(ItemManager::GetItem<AccessoriesVO>("Bottom_Pants"), removed);
    ShopAvatarPreviewPanel& preview = *Open().avatarPreviewPanel;
    preview.SetAvatarData(avatar);
    preview.TryOn(*ShopManager::GetItemShop("Bottom_Leggings_Hearts"));
    const ModelRender& render = preview.characterModel->modelRender;
    EXPECT_FALSE(render.IsHasPart(ModelPartType::PANTS));
    // Taking off the trousers isn't enough: the part below them has to be drawn again, or there
    // would be a gap in the body.
    EXPECT_TRUE(render.GetPart(ModelPartType::UNDERPANTS)->renderers.at(0)->isActive());
}

TEST_F(ShopTest, APetTriesOnAScarfButDoesNotStandBesideAnEgg) {
    // The player gets a pet before the shop opens, so there is one that can try on the scarf.
    PetManager::AddPetData(std::make_shared<PetData>(PetManager::GetPetVO("Pet_COMMON_ANIMAL"), "7", "ann", "Waffle", 0, false));
    const ShopCatalogPanel& shop = Open();
    // Both wares are selected in the same open shop, the scarf first. The egg therefore also shows
    // that a preview which is already open gets closed.
    for (const auto& [item, hasPreview] : {std::pair{"PetItem_Scarf", true}, {"Egg_Speckled", false}}) {
        ShopManager::SelectItem(ShopManager::GetItemShop(item), true, "");
        EXPECT_EQ(shop.petPreviewPanel->isShow(), hasPreview) << item;
    }
}

TEST_F(ShopTest, FeaturesThreeLargeCardsAndThenAPair) {
    const ShopCatalogPanel& shop = Open();
    const auto& home = static_cast<const ShopFeaturePanel&>(*shop.homePanel);
    EXPECT_EQ(home.items.size(), 5u);
    // Five items make four children: three cards of their own and one that holds the last two.
    EXPECT_EQ(home.wrapContent->object().children().size(), 4u);
    // The last slot on the page belongs to the last item, so the pair is filled in order and no
    // slot is left over.
    EXPECT_EQ(home.pageItems.back()->dataObject, home.items.back());
}

TEST_F(ShopTest, BrowsesAListInACircleAndComesBackToIt) {
    ShopCatalogPanel& shop = Open();
    Choose(shop, "Category_Avatar");
    const auto list = static_cast<ShopCategoryTabsPanel&>(*shop.currentScreen).selectedList();
    // With only two items, the next and the previous one would be the same, and a wrong direction
    // would go unnoticed.
    ASSERT_GT(list->items.size(), 2u);
    // Selecting the first entry hides the list behind the item view. Previous then wraps from the
    // first item to the last, and Next from the last back to the first.
    list->pageContainers[0]->pageItems[0]->OnSelectItem();
    EXPECT_FALSE(list->object().isActive());
    shop.itemViewPanel->Previous();
    EXPECT_EQ(shop.itemViewPanel->shopData, list->items.back());
    shop.itemViewPanel->Next();
    EXPECT_EQ(shop.itemViewPanel->shopData, list->items.front());
    shop.itemViewPanel->OnBack();
    EXPECT_TRUE(list->object().isActive() && !shop.itemViewPanel->isShow());
}

TEST_F(ShopTest, AsksForMoreCoinsWithoutTroublingTheServer) {
    ShopCatalogPanel& shop = Open();
    const auto crown = ShopManager::GetItemShop("Cap_Crown");
    // With 30 % off, a full price of 400 comes to 280. One coin less must be refused, and exactly
    // that many must do.
    const std::pair<int, bool> purses[] = {{279, false}, {280, true}};  // whether that many coins are enough for the reduced price
    crown->discount = 0.3f;
    for (const auto& [coins, isEnough] : purses) {
        PlayerManager::ReloadCoin(coins);
        ShopManager::SelectItem(crown, false, "");
        // Sent returns what goes out while the call runs. The purchase message must be missing
        // when the coins fall short, so the client decides this by itself.
        const std::string sent = Sent([&] { shop.confirmationPanel->ConfirmPurchase(); });
        EXPECT_EQ(sent.find("player.purchaseItem") != sent.npos, isEnough) << coins;
    }
}

TEST_F(ShopTest, AStandOpensTheQuickPurchaseAndLeavesAHiddenShopAlone) {
    ShopCatalogPanel& shop = Open();
    // The shop is closed but its panel still exists, so it could wrongly react to a selection made
    // elsewhere. That its selectedItem stays empty shows that it doesn't.
    shop.CloseShop();
    EXPECT_TRUE(bar->isShow());
    const auto cake = ShopManager::GetItemShop("Food_Cake");
    ShopManager::SelectItem(cake, true, "");
    // Stops the test here if the panel is missing, because the next lines use it without a check.
    ASSERT_TRUE(Shown<ShopQuickPurchasePanel>());
    EXPECT_FALSE(shop.selectedItem);
    Shown<ShopQuickPurchasePanel>()->itemViewPanel->OnBuyItem();
    Shown<ShopQuickPurchasePanel>()->confirmationPanel->OnCancel();
    // Cancelling the confirmation also ends the quick purchase. The panel is looked for again
    // after one more frame.
    Frame::Run(0.02f);
    EXPECT_FALSE(Shown<ShopQuickPurchasePanel>());
}

}  // namespace game::shop_test
