// Every item with a model has a picture for the lists.
#include "game/ui/ItemPictures.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/render/Screen.h"
#include "game/data/ItemManager.h"

namespace game::item_pictures_test {

// Describes what is wrong with a picture, which the item should fill without being cut off.
std::string FaultOf(const Image& p_picture) {
    int left = p_picture.width, right = -1, bottom = p_picture.height, top = -1;
    for (int y = 0; y < p_picture.height; ++y)
        for (int x = 0; x < p_picture.width; ++x) {
            if (p_picture.At(x, y).a == 0) continue;
            left = std::min(left, x);
            right = std::max(right, x);
            bottom = std::min(bottom, y);
            top = std::max(top, y);
        }
    if (right < 0) return "is empty";
    if (left == 0 || bottom == 0 || right == p_picture.width - 1 || top == p_picture.height - 1) return "is cut off";
    return std::max(right - left, top - bottom) < p_picture.width * 2 / 3 ? "is far away" : "";
}

TEST(ItemPicturesTest, ShowTheWholeThing) {
    Screen::OpenHidden(256, 256);
    ItemManager::Initialise();
    std::set<std::string> kinds;  // only one item of each kind is tested, since all of them would take half a minute
    for (const Shared<ItemVO>& item : ItemManager::items.all()) {
        if (!item->modelTemplate() || !kinds.insert(Text(NameOf(item->itemType), item->itemSubType())).second) continue;
        const Shared<Texture> picture = ItemPictures::Of(*item);
        ASSERT_TRUE(picture) << item->id;
        EXPECT_EQ(FaultOf(picture->Read()), "") << item->id;
    }
    EXPECT_GT(kinds.size(), 20u);
}

}  // namespace game::item_pictures_test
