/*
 * Checks an avatar's record: which items give way when one is added, which clothes and colors
 * return later, and what survives the way through text. The fixture's items are registered in
 * ItemManager under their ids, because Load gets ids and has to find the items again. AddItem
 * changes the avatar and lists in `removed` what had to go. Records are mostly compared by their
 * saved text, so what is not written is checked on its own.
 */
#include "game/avatar/AvatarData.h"

#include <gmock/gmock.h>

#include <cmath>

#include "game/data/ItemManager.h"

namespace game::avatar_data_test {

using enum ModelPartType;

class AvatarDataTest : public testing::Test {
protected:
    static Shared<AccessoriesVO> Item(const char* p_id, const std::vector<ModelPartType>& p_parts) {
        const auto item = std::make_shared<AccessoriesVO>();
        item->id = p_id;
        item->partTypes = p_parts;
        ItemManager::AddItem(item);
        return Shared<AccessoriesVO>(item);
    }
    // The helmet claims the slots of both hat and glasses, while the badge claims none and so
    // conflicts with nothing.
    const Shared<AccessoriesVO> hat = Item("Hat", {HEAD_ACCESSORY}), glasses = Item("Glasses", {FACE_EYEGLASSES}),
                                helmet = Item("Helmet", {HEAD_ACCESSORY, FACE_EYEGLASSES}), badge = Item("Badge", {});
    AvatarData avatar;
    AvatarData::Items removed;
};

TEST_F(AvatarDataTest, AnItemReplacesItsSlotsOccupantAndItsColors) {
    for (const auto& item : {hat, badge, glasses}) {
        EXPECT_TRUE(avatar.AddItem(item, removed));
        EXPECT_TRUE(removed.empty());
    }
    avatar.customization.SetPartColor(HEAD_ACCESSORY, {1, 0, 0});
    avatar.customization.SetPartColor(HAIR, {0, 1, 0});
    EXPECT_TRUE(avatar.AddItem(helmet, removed));
    // From hat, badge, glasses the helmet displaces the first and last. The badge moves to the
    // front and the helmet is appended.
    EXPECT_THAT(removed, testing::ElementsAre(hat, glasses));
    EXPECT_THAT(*avatar.items, testing::ElementsAre(badge, helmet));
    // The color went with the hat. Hair has no item among those displaced, so its color stays.
    EXPECT_FALSE(avatar.customization.GetPartColor(HEAD_ACCESSORY));
    EXPECT_EQ(avatar.customization.hairColor, (Color{0, 1, 0}));
    EXPECT_FALSE(avatar.AddItem(helmet, removed));
    EXPECT_EQ(avatar.items->size(), 2u);
}

TEST_F(AvatarDataTest, ClothesComeBackAsTheyWere) {
    const Shared<AccessoriesVO> shirt = Item("Shirt", {SHIRT}), jumper = Item("Jumper", {SHIRT}), trousers = Item("Trousers", {PANTS}),
                                shoes = Item("Shoes", {SHOES}), bear = Item("Bear", {COSTUME, SHIRT, PANTS, SHOES}),
                                bee = Item("Bee", {COSTUME, SHIRT, PANTS});
    const Color red{1, 0, 0};
    for (const auto& item : {shirt, trousers, shoes}) avatar.AddItem(item, removed);
    avatar.customization.SetPartColor(SHIRT, red);
    for (const auto& costume : {bear, bee}) avatar.AddItem(costume, removed);
    // The bear displaces three clothes, then the bee displaces the bear over COSTUME. Shoes are
    // not covered by the bee, so they return behind it.
    EXPECT_THAT(*avatar.items, testing::ElementsAre(bee, shoes)) << "only the bear covers the shoes";
    EXPECT_FALSE(avatar.customization.GetPartColor(SHIRT)) << "the bee is not red";

    AvatarData nextDay;
    // The covered clothes and their colors have to be in the saved text as well, or taking off the
    // bee would leave just the shoes.
    nextDay.Load(avatar.SaveString());
    nextDay.RemoveItem(bee);
    EXPECT_THAT(*nextDay.items, testing::ElementsAre(shoes, shirt, trousers));
    EXPECT_EQ(nextDay.customization.GetColor(SHIRT), red);

    avatar.AddItem(jumper, removed);  // in place of the costume
    // The jumper needs SHIRT, so the bee goes. The trousers come back, but the shirt does not,
    // since its slot is taken.
    EXPECT_THAT(*avatar.items, testing::ElementsAre(shoes, jumper, trousers));
    EXPECT_FALSE(avatar.customization.GetPartColor(SHIRT));
    // The red belongs to the shirt, not to the slot: it waited while the jumper was worn.
    avatar.AddItem(shirt, removed);
    EXPECT_EQ(avatar.customization.GetColor(SHIRT), red);
}

TEST_F(AvatarDataTest, ReadsWhatItHasWritten) {
    avatar.AddItem(hat, removed);
    AvatarCustomData& look = avatar.customization;
    look.bodyType = BodyType::FEMALE;
    // Colors are saved as 0xRRGGBB: 1, 0.5, 0 gives 0xFF8000, which is 16744448. Alpha is dropped
    // and reads back as 1.
    look.hairColor = {1, 0.5f, 0, 0.3f};
    look.headBlendshape.Merge({3, 20});
    // The same index again overwrites the value, so one entry with 50 is saved.
    look.headBlendshape.Merge({3, 50});
    look.facePaintColor.SetGreenColor({0, 0, 1});
    look.SetPartColor(SHIRT, {1, 1, 1}, {0, 1, 0}, {0, 0, 1});
    look.SetPartColor(PANTS, {1, 0, 0});

    const std::string text = avatar.SaveString();
    EXPECT_EQ(text, R"({"c":null,"z":{"s":"","f":"","fc":{"t":3,"p":121,"c":0,"cg":255},"b":2,"h":16744448,"eb":0,"e":0,"l":0,"w":0,"t":0,)"
                    R"("bs":[{"i":3,"v":50}],"pc":[{"t":8,"p":310,"c":16777215,"cg":65280,"cb":255},{"t":2,"p":330,"c":16711680}]},"i":["Hat"]})");
    AvatarData read;
    read.Load(text);
    EXPECT_EQ(read.SaveString(), text);
    EXPECT_EQ(read.customization.hairColor.a, 1);

    // An id without a registered item is skipped, yet the list itself exists and is empty. The
    // look has no "pc" here, so the part colors stay.
    read.Load(Table{{"c", nullptr}, {"z", Table{{"h", 0}}}, {"i", Value::List{"Gone"}}});
    EXPECT_TRUE(read.items && read.items->empty());
    EXPECT_TRUE(read.customization.headBlendshape.blendshapes.empty());
    EXPECT_EQ(read.customization.partsColor.size(), 2u) << "nothing has been said of them";

    read.Load(AvatarData().SaveString());
    EXPECT_FALSE(read.items || read.character);
    EXPECT_TRUE(read.customization.partsColor.empty()) << "the next shirt is not as red as the last one";
}

TEST_F(AvatarDataTest, LeggingsStoredInPlaceOfTrousersKeepTheirColor) {
    const Color red{1, 0, 0}, blue{0, 0, 1};
    for (const char* id : {"Leggings", "Tights"}) {
        const Shared<AccessoriesVO> leggings = Item(id, {UNDERPANTS});
        leggings->accessoriesType = AccessoriesType::BOTTOM_LEGGINGS;
    }
    // 330 is the part number that PANTS was saved with above. For an item of type BOTTOM_LEGGINGS
    // the color must arrive at UNDERPANTS. "d" holds colors of items that are not worn, by id.
    avatar.Load(R"({"z": {"pc": [{"t": 2, "p": 330, "c": 16711680}]}, "i": ["Leggings"], "d": {"Tights": [{"t": 2, "p": 330, "c": 255}]}})");
    EXPECT_EQ(avatar.customization.GetColor(UNDERPANTS), red);
    avatar.AddItem(ItemManager::GetItem<AccessoriesVO>("Tights"), removed);
    EXPECT_EQ(avatar.customization.GetColor(UNDERPANTS), blue);
}

TEST_F(AvatarDataTest, SkipsInvalidFieldsOfAPeersRecord) {
    for (const char* look : {R"("z": 7)", R"("z": {"s": 1, "fc": [], "b": "x", "h": 0.5, "w": "x", "t": [], "bs": {}, "pc": "x"})",
                             R"("z": {"bs": [3, {"i": 1}, {"v": 2}, {"i": 1, "v": "x"}], "pc": [null], "fc": {"t": "x"}})"}) {
        AvatarData read, plain;
        read.Load(Text(R"({"c": [], )", look, R"(, "i": [5, "Hat", null, "Hat", "Badge"]})"));
        // 5 and null are skipped and the second "Hat" is dropped, which leaves hat and badge with
        // a default look.
        plain.items = {hat, badge};
        EXPECT_EQ(read.SaveString(), plain.SaveString()) << look;
    }
    // Neither NAN nor 1e300 fits an integer, so both must leave the default.
    avatar.Load(Table{{"z", Table{{"w", NAN}, {"bs", Value::List{Table{{"i", 1}, {"v", 1e300}}}}}}});
    EXPECT_EQ(avatar.SaveString(), AvatarData().SaveString());
    for (const char* text : {"{\"c\":", "[1]", "null"}) {
        // Something is put on first, so that the unreadable text has something to clear.
        avatar.AddItem(hat, removed);
        avatar.Load(std::string(text));
        EXPECT_FALSE(avatar.items) << text;
    }
}

}  // namespace game::avatar_data_test
