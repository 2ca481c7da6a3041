/*
 * Checks the catalogue of items in two ways. The first tests load the shipped records and look for
 * gaps that would be visible in the game, and for differences from what the server reads. The
 * others write small catalogues of their own, load them, and expect faulty records to be reported
 * by name while the rest stays usable. CraftingManager is initialised after ItemManager, since
 * recipes refer to items.
 */
#include "game/data/ItemManager.h"

#include <gmock/gmock.h>

#include <set>

#include "engine/resources/Assets.h"
#include "engine/ui/SpriteLook.h"
#include "game/data/CraftingManager.h"
#include "server/Goods.h"
#include "support/Errors.h"
#include "support/OwnAssets.h"

namespace game::item_manager_test {

TEST(ItemManagerTest, ShippedRecordsAreWhole) {
    ItemManager::Initialise();
    CraftingManager::Initialise();
    std::set<Shared<ItemVO>> listed;
    // Collects what all the lists offer. The set serves both checks below, that of the builder's
    // items and that of the recipes.
    for (const auto& list : Assets::FindAll<ListItemsVO>("Data/ListItemsVO")) listed.insert(list->items.begin(), list->items.end());
    for (const auto& item : ItemManager::items.all()) {
        EXPECT_TRUE(SpriteLook::Find(item->icon)) << item->id << " has no icon " << item->icon;
        EXPECT_FALSE(item->displayName.empty()) << item->id;
        // The type is a field and the class comes from the record, so the two could contradict
        // each other.
        EXPECT_TRUE(item->itemType != ItemType::ACCESSORIES || item.As<AccessoriesVO>()) << item->id;
        const bool isForSale = item->shopInfo.isAvailable && item->shopInfo.price > 0;
        // A permanent item is bought once. If players had it from the start, the shop would offer
        // something that cannot be bought.
        EXPECT_FALSE(isForSale && item->shopInfo.isNonConsumable && item->defaultInventoryAmount > 0) << item->id << " is sold to those who have it";
        // Skins and paints change the colour of something else, so they need no model of their
        // own.
        const bool isOnlyColor = item.As<SkinVO>() || item.As<PaintMaterialVO>();
        EXPECT_TRUE(isOnlyColor || item->modelTemplate()) << item->id << " has no model " << item->modelTemplatePath;
        const bool isToBuildWith = item.As<BuildObjectVO>() || item.As<PaintMaterialVO>();
        EXPECT_TRUE(!isToBuildWith || listed.contains(item)) << item->id << " is in no list of the builder";
    }
    for (const auto& recipe : CraftingManager::GetAllRecipes()) {
        EXPECT_TRUE(listed.contains(recipe)) << recipe->id << " is in no list of the crafting panel";
        // Looking up a pattern by its own layout has to lead back to it. Two patterns of a recipe
        // with the same layout would fail here, because one of them could not be reached.
        for (const auto& pattern : recipe->patterns) EXPECT_EQ(recipe->GetCraftingPattern(pattern->patterns), pattern) << pattern->id;
    }
    for (const AccessoriesType type :
         {AccessoriesType::HEAD_HAIRSTYLE, AccessoriesType::HEAD_EYEBROWS, AccessoriesType::TOP_TSHIRT, AccessoriesType::BOTTOM_SKIRT})
        EXPECT_FALSE(ItemManager::GetAccessories(type).empty());
    // The lookup by type answers nothing if the id belongs to an item of another class, as it does
    // for the block.
    EXPECT_TRUE(ItemManager::GetItem<ShipVO>(ItemManager::GetRandomShipVO()->id));
    EXPECT_FALSE(ItemManager::GetItem<ShipVO>("Block_Wood"));
    EXPECT_FALSE(ItemManager::HasItem(""));
}

// The server reads the same files with code of its own, which does not know the classes of the game.
TEST(ItemManagerTest, ServerAndClientAgreeOnEveryItem) {
    ItemManager::Initialise();
    for (const auto& item : ItemManager::items.all()) {
        const server::Goods& goods = server::Goods::Of(item->id);
        const ShopInfo& shop = item->shopInfo;
        // Both tuples have to name the fields in the same order. A difference would mean that the
        // game shows another price or amount than the server books.
        EXPECT_EQ(std::tie(goods.price, goods.amount, goods.isAvailable, goods.isNonConsumable, goods.isUnlimited, goods.atStart),
                  std::tie(shop.price, shop.amount, shop.isAvailable, shop.isNonConsumable, item->isUnlimitedAmount, item->defaultInventoryAmount))
            << item->id;
    }
}

// Each test writes its records first and calls Initialise afterwards, so that it sees a catalogue
// with known contents.
class OwnCatalogueTest : public OwnAssets {};

TEST_F(OwnCatalogueTest, LaterRecordsWinAndFaultyFilesAreNamed) {
    // Both ids occur twice. The later record replaces the Hat, but that of the Bag is marked as
    // not available, so the older one remains.
    Files::Write("assets/Records/Data/ItemVO.json", R"({
        "Hat": { "ItemVO": { "displayName": "old" } },
        "Bag": { "ItemVO": { "displayName": "old" } },
    })");
    Files::Write("assets/Records/Data/Pets/PetItemVO.json", R"({
        "Hat": { "PetItemVO": { "displayName": "new" } },
        "Bag": { "PetItemVO": { "displayName": "new", "isNotAvailable": true } },
    })");
    // The skin names a record that does not exist. This has to give one error with the file, the
    // line and the record.
    Files::Write("assets/Records/Data/Pets/PetVO.json", R"({ "Fox": { "PetVO": { "skin": ["Data/Pets/PetSkinVO/Red"] } } })");
    // Has to exist before the records are loaded, since it collects the lines logged from then on.
    const Errors errors;
    ItemManager::Initialise();
    EXPECT_EQ(ItemManager::GetItem("Hat")->displayName, "new");
    EXPECT_EQ(ItemManager::GetItem("Bag")->displayName, "old");
    // Exactly one line: the doubled ids are no error.
    ASSERT_EQ(errors.lines.size(), 1u);
    EXPECT_NE(errors.lines[0].find("PetVO.json:1: Fox"), std::string::npos) << errors.lines[0];
}

TEST_F(OwnCatalogueTest, ARecordThatNamesNoModelOrIconIsNamed) {
    // Both names are misspelt: a food needs its model, and the key names an icon that cannot be
    // found.
    Files::Write("assets/Records/Data/FoodVO.json", R"({ "Pear": { "FoodVO": { "modelTemplatePath": "Items/Paer" } } })");
    Files::Write("assets/Records/Data/ItemVO.json", R"({ "Key": { "ItemVO": { "icon": "kye" } } })");
    const Errors errors;
    ItemManager::Initialise();
    using testing::ContainsRegex;
    // ElementsAre also fixes the number and the order of the lines, so neither record may be
    // reported twice.
    EXPECT_THAT(errors.lines, testing::ElementsAre(ContainsRegex("FoodVO.json:1: Pear.*Items/Paer"), ContainsRegex("ItemVO.json:1: Key.*kye")));
}

TEST_F(OwnCatalogueTest, ARecipeThatNamesNoItemIsNamed) {
    // The class of a record is the key inside it, not the name of the file, which is why a mineral
    // can stand beside the recipe. Wood therefore exists, and Gold is the only unknown item.
    Files::Write("assets/Records/Data/CraftingRecipeVO.json", R"({
        "Wood": { "MineralVO": {} },
        "Plank": { "CraftingRecipeVO": { "fullItems": ["Wood"], "patterns": [{ "resultSuccess": { "mainItem": "Gold" } }] } },
    })");
    const Errors errors;
    ItemManager::Initialise();
    CraftingManager::Initialise();
    ASSERT_EQ(errors.lines.size(), 1u);
    EXPECT_THAT(errors.lines[0], testing::AllOf(testing::HasSubstr("Data/CraftingRecipeVO/Plank"), testing::HasSubstr("Gold")));
}

}  // namespace game::item_manager_test
