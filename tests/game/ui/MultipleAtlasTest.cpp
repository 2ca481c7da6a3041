/*
 * Tests a sprite atlas that also searches a list of other atlases, and the sprite component that
 * draws from it. The fixture builds two atlases which share the name "0", so that the order of the
 * search and the preference for the current atlas become visible. The sprite tests then change
 * names step by step, each step starting from the atlas that the last one left.
 */
#include "game/ui/MultipleAtlas.h"

#include <gmock/gmock.h>

#include "support/Make.h"

namespace game::multiple_atlas_test {

static Shared<SpriteAtlas> MakeAtlas(const char* p_id, std::vector<SpriteName> p_sprites) {
    const auto atlas = std::make_shared<SpriteAtlas>();
    atlas->id = p_id;
    atlas->sprites = std::move(p_sprites);
    return atlas;
}

// "0" and "1" have a look of their own in assets/Shapes.json for the badges.
class MultipleAtlasTest : public testing::Test {
protected:
    MultipleAtlasTest() {
        set->sprites = {"check"};
        // The list holds a null and the set itself on purpose: a search must skip the one and must
        // not go round in circles through the other.
        set->multipleAtlas = {nullptr, set, badges, faces};
    }
    ~MultipleAtlasTest() override {
        // The set owns itself through its list, so without this its reference count would not
        // reach zero.
        set->multipleAtlas.clear();
        ClearScene();
    }

    const Shared<SpriteAtlas> badges = MakeAtlas("Badges", {"0", "1"}), faces = MakeAtlas("Faces", {"0", "3"});
    const Shared<MultipleAtlas> set = std::make_shared<MultipleAtlas>();
};

TEST_F(MultipleAtlasTest, FindsTheSpritesOfAll) {
    EXPECT_EQ(set->GetSprite("0"), SpriteLook::Find("Badges/0"));
    // Faces has no look of its own for this name, so the plain one is used.
    EXPECT_EQ(set->GetSprite("3"), SpriteLook::Find("3"));
    EXPECT_EQ(set->GetSprite("close"), nullptr);
    EXPECT_EQ(set->GetSpriteThis("0"), nullptr);
    // Its own sprites come first, then those of the atlases in order, with duplicates kept.
    EXPECT_THAT(set->GetListOfSprites(), testing::ElementsAre("check", "0", "1", "0", "3"));
    EXPECT_THAT(set->GetListOfSprites("CH"), testing::ElementsAre("check"));
    // Asks for an atlas other than the given one, which is returned only if no other has the name.
    EXPECT_EQ(set->GetAtlas("0", badges), faces);
    EXPECT_EQ(set->GetAtlas("1", badges), badges);
}

TEST_F(MultipleAtlasTest, ASpriteMovesOnlyWhenItsAtlasLacksTheName) {
    auto& sprite = SceneObject::Make("Sprite").Add<UISpriteMultipleAtlas>();
    sprite.multipleAtlas = set;
    sprite.SetSpriteName("1");
    EXPECT_EQ(sprite.spriteName, "Badges/1");
    // The sprite starts in Badges. "0" is there, so it stays, and "3" takes it to Faces, which
    // then also serves "0". An unknown or empty name leaves the atlas as it is.
    const std::pair<const char*, Shared<SpriteAtlas>> steps[] = {{"0", badges},    {"3", faces},  {"0", faces},
                                                                 {"close", faces}, {"1", badges}, {"", badges}};
    for (const auto& [name, atlas] : steps) {
        sprite.SetSpriteName(name);
        EXPECT_EQ(sprite.atlas, atlas) << name;
        EXPECT_EQ(sprite.GetSpriteName(), name);
    }
}

TEST_F(MultipleAtlasTest, SwitchingTheAtlasShowsItsSpriteOfTheSameName) {
    auto& sprite = SceneObject::Make("Sprite").Add<UISpriteMultipleAtlas>();
    sprite.multipleAtlas = set;
    sprite.SwitchAtlas("close", true);
    EXPECT_EQ(sprite.spriteName, "") << "no atlas has it";
    sprite.SwitchAtlas("1", true);
    EXPECT_EQ(sprite.spriteName, "Badges/0") << "the first one there";
    // "3" serves to find the atlas here. The sprite keeps showing "0", which Faces has too.
    sprite.SwitchAtlas("3", false);
    EXPECT_EQ(sprite.spriteName, "Faces/0");
}

}  // namespace game::multiple_atlas_test
