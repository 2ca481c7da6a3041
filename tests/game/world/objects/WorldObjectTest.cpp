// World objects and block groups: their saved form, bounds, paint and connections.
#include <gtest/gtest.h>

#include "engine/data/Json.h"
#include "engine/render/Renderer.h"
#include "game/core/LayerHelper.h"
#include "game/data/ItemManager.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"
#include "game/world/objects/blocks/WorldObjectConnectionInfo.h"
#include "support/Bodies.h"

namespace game::world_object_test {

using Blocks = WorldBlockObject::Blocks;

// Items are loaded before each test, because the blocks are created from their item descriptions.
// No realm or login is needed.
class WorldObjectTest : public testing::Test {
protected:
    WorldObjectTest() { ItemManager::Initialise(); }

    static Ref<WorldBlockObject> MakeBlock(const Vector3& p_position = {}) {
        const auto block = WorldObject::GenerateObject(ItemManager::GetItem("Block_Wood"), "ann").As<WorldBlockObject>();
        block->object().SetPosition(p_position);
        return block;
    }
    // Wraps a list of blocks in the saved form of a group and loads it as bob's machine, so its
    // content passes the same checks as text from another player.
    static Ref<WorldBlockGroup> LoadGroup(const std::string& p_blocks) {
        return WorldBlockGroup::GenerateGroup(Text(R"({"id":"bob_mc_1","os":[)", p_blocks, "]}"), "bob", nullptr, true);
    }
    // Three blocks of width 1 at 0, 1 and 2 touch face to face: a meets b and b meets c, but a and
    // c have a gap of one block between them.
    static constexpr const char* ROW =
        R"({"i":"Block_Wood","id":"a"}, {"i":"Block_Wood","id":"b","p":"1,0,0"}, {"i":"Block_Wood","id":"c","p":"2,0,0"})";
};

// ---- The saved form

TEST_F(WorldObjectTest, SavesOnlyWhatDiffersFromTheDefault) {
    // The comparison with the default comes before rounding: 0.0004 is not zero, so a position is
    // written even though it then reads "0,0,0". Numbers keep three decimals, and 1.23456 becomes
    // 1.235.
    const struct {
        Vector3 position;
        Quaternion rotation;
        Vector3 scale;
        const char* saved;
    } cases[] = {
        {{}, {}, Vector3::ONE, ""},
        {{0.0004f, 0, 0}, {}, Vector3::ONE, R"(,"p":"0,0,0")"},
        {{1.23456f, -2, 3}, {}, {0.0025f, 0.0035f, 1}, R"(,"p":"1.235,-2,3","s":"0.002,0.004,1")"},
        {{}, {0, 1, 0, 0}, Vector3::ONE, R"(,"r":"0,1,0,0")"},
    };
    const Ref<WorldBlockObject> block = MakeBlock();
    block->nId = "ann_1";
    for (const auto& [position, rotation, scale, saved] : cases) {
        // All three parts are set for each case, so nothing is left over from the one before.
        block->object().SetLocalPlace(position, rotation, scale);
        EXPECT_EQ(block->SaveToString(), Text(R"({"id":"ann_1","i":"Block_Wood")", saved, "}"));
    }
}

TEST_F(WorldObjectTest, AGroupComesBackAsItWasSaved) {
    // The rotation is given here as three angles, while saving writes four quaternion components.
    // The second load therefore also proves that both forms are understood.
    const Ref<WorldBlockGroup> first = LoadGroup(R"({"i":"Block_Wood","c":"Color_Slate"}, {"i":"Block_Stone","p":"1,0,0","r":"0,90,0","s":"1,2,1"})");
    const Ref<WorldBlockGroup> second = WorldBlockGroup::GenerateGroup(first->SaveToString(), "bob", nullptr, true);
    ASSERT_EQ(second->objectCount(), 2);
    EXPECT_EQ(second->nId, "bob_mc_1");
    EXPECT_EQ(second->objects[0]->mainRender()->OwnMaterial().color, ItemManager::GetItem<PaintMaterialVO>("Color_Slate")->color);
    EXPECT_EQ(second->objects[1]->object().rotation(), Quaternion::About(Vector3::UP, 90));
    EXPECT_EQ(second->objects[1]->owner, "bob");
    EXPECT_EQ(second->objects[1]->object().layer, LayerHelper::LAYER_DYNAMIC_BUILDING);
    EXPECT_NEAR(second->rigid->mass, 30, 0.001);
    // The blocks cover -0.5 to 1.5 along x, and the second is stretched to a height of 2, which
    // gives a box of 2 by 2 by 1.
    EXPECT_LT(Distance(second->boundInfo->boundSize(), {2, 2, 1}), 0.001);
}

TEST_F(WorldObjectTest, BadBlocksOfAnotherPlayerAreLeftOut) {
    const std::string longId = Text(R"({"i":"Block_Wood","id":")", std::string(200, 'x'), "\"}");
    // Each entry is loaded next to one good block. They cover values that are not finite, too
    // large, missing or zero, as well as items that do not belong in a group. The value 3e38 still
    // fits a float, but its square overflows, so a rotation made of it cannot be normalised.
    for (const char* bad : {R"({"i":"Block_Wood","p":"NaN,0,0"})", R"({"i":"Block_Wood","p":"3e38,0,0"})", R"({"i":"Block_Wood","p":"1,2"})",
                            R"({"i":"Block_Wood","s":"0,1,1"})", R"({"i":"Block_Wood","s":"1,5000,1"})", R"({"i":"Block_Wood","r":"0,0,0,0"})",
                            R"({"i":"Block_Wood","r":"3e38,3e38,0,0"})", R"({"i":"Block_Wood","c":7})", R"({"i":"Nothing"})", R"({"i":"Food_Cake"})",
                            R"({"i":"Block_CourseStart"})", R"({"os":[{"i":"Block_Wood"}]})", longId.c_str()}) {
        const Ref<WorldBlockGroup> group = LoadGroup(Text(bad, R"(, {"i":"Block_Wood"})"));
        Frame::Run(0);
        EXPECT_EQ(group->GetTotalObject(), 1) << bad;
        // The two are the group itself and its good block. A third would be a rejected block left
        // behind in the scene.
        EXPECT_EQ(SceneObject::Scene().GetAllInChildren<WorldObject>().size(), 2u) << bad;
        ClearScene();
    }
}

TEST_F(WorldObjectTest, NoBlockOfAnotherPlayerIsLargerThanItsTemplateAllows) {
    // Limits apply to each axis separately: 90 is cut to 8 while the 2 and 0.5 beside it are kept,
    // the plank may not grow in height, and the wheel may not grow at all. The scale of 50 on the
    // group must have no effect, since world scales are compared here.
    const Ref<WorldBlockGroup> group = WorldBlockGroup::GenerateGroup(
        R"({"s":"50,50,50","os":[{"i":"Block_Wood","s":"90,2,0.5"},{"i":"Block_Plank","p":"0,9,0","s":"90,90,90"},{"i":"Machine_Wheel","p":"0,20,0","s":"90,90,90"}]})",
        "bob", nullptr, true);
    std::vector<Vector3> scales;
    for (const Ref<WorldBlockObject>& block : group->objects) scales.push_back(block->object().scale());
    EXPECT_EQ(scales, (std::vector<Vector3>{{8, 2, 0.5f}, {8, 1, 8}, Vector3::ONE}));
}

TEST_F(WorldObjectTest, DamagedAndOversizedGroupsAreRefusedWhole) {
    const std::vector<std::string> crowd(WorldBlockGroup::MAX_SAVED_OBJECTS + 1, R"({"i":"Block_Wood"})");
    // Unlike a single bad block, these faults reject the entire group: broken or wrongly shaped
    // text, an unusable position of the group itself, and too many objects. The last case is valid
    // but for its length, because the two braces push it just over the limit.
    const std::string cases[] = {
        "{",
        "[]",
        R"({"os":7})",
        R"({"os":[{"i":"Block_Wood"},7]})",
        R"({"p":"1e30,0,0","os":[]})",
        Text(R"({"os":[)", Join(crowd, ","), "]}"),
        Text("{", std::string(WorldBlockGroup::MAX_SAVED_TEXT_LENGTH, ' '), "}"),
    };
    for (const std::string& json : cases) {
        EXPECT_FALSE(WorldBlockGroup::GenerateGroup(json, "bob", nullptr, true)) << json.substr(0, 40);
        Frame::Run(0);
        // A refusal halfway through loading must also remove the blocks that were already created.
        EXPECT_TRUE(SceneObject::Scene().children().empty()) << json.substr(0, 40);
    }
}

// ---- Paint

TEST_F(WorldObjectTest, PaintComesOffAgainAlsoFromAClone) {
    const auto checks = std::make_shared<PaintMaterialVO>();
    checks->texture = "Fabrics/Checks";
    const Ref<WorldBlockObject> block = MakeBlock(), unpainted = MakeBlock();
    block->SetColorVO(ItemManager::GetItem<PaintMaterialVO>("Color_Slate"));
    block->SetMaterialVO(checks);
    const auto clone = WorldObject::CloneObject(block, "ann").As<WorldBlockObject>();
    // The paint is expected on the clone after this call, which takes it over from the original
    // block.
    clone->UpdateCloneFrom(*block);
    // Painting one block must not reach others made from the same item, so each block needs a
    // material of its own.
    EXPECT_FALSE(unpainted->mainRender()->OwnMaterial().texture);
    // The clone is stripped first and the original is checked afterwards, so the test would also
    // notice if the two shared one material.
    for (const Ref<WorldBlockObject>& painted : {clone, block}) {
        EXPECT_EQ(painted->mainRender()->OwnMaterial().texture, Texture::Find("Fabrics/Checks"));
        painted->SetColorVO(nullptr);
        painted->SetMaterialVO(nullptr);
        EXPECT_FALSE(painted->mainRender()->OwnMaterial().texture);
        EXPECT_EQ(painted->mainRender()->OwnMaterial().color, Color());
    }
}

TEST_F(WorldObjectTest, PaintedGlassStaysTranslucent) {
    const Ref<WorldBlockGroup> group = LoadGroup(R"({"i":"Block_Glass","c":"Color_Slate"})");
    const auto isTranslucent = [](const Ref<SurfaceRenderer>& p_part) { return p_part->OwnMaterial().color.a < 1; };
    // Exactly one part of the glass block is translucent, and the colour must replace its tint
    // without making it opaque.
    EXPECT_EQ(std::ranges::count_if(group->objects[0]->renders, isTranslucent), 1);
}

TEST_F(WorldObjectTest, AStickerIsOnTheGlassAndNotOnItsFrame) {
    const Ref<WorldBlockObject> window = LoadGroup(R"({"i":"Block_Window"})")->objects[0];
    window->SetMaterialVO(ItemManager::GetItem<PaintMaterialVO>("Decal_Heart"));
    // The condition works in both directions: a translucent part has to carry the picture, and an
    // opaque one must not.
    for (const Ref<SurfaceRenderer>& part : window->renders)
        EXPECT_EQ(part->OwnMaterial().texture != nullptr, part->OwnMaterial().color.a < 1) << part->object().name;
}

// ---- Bounds

TEST_F(WorldObjectTest, ABlockRestsOnSurfacesAndKeepsOutOfOthers) {
    MakeBlock({10, 0, 0});
    // The held block waits far above the scene, so it cannot be mistaken for an obstacle to
    // itself.
    const Ref<WorldBlockObject> held = MakeBlock({0, 50, 0});
    held->object().SetRotation(Quaternion::About(Vector3::UP, 90));
    held->boundInfo->snapAnchor = {};
    // A block's origin is at the middle of its base. Under a ceiling at 3 it therefore hangs at 2,
    // and against the face at 10.5 it is centred at 11. In the last case a block at 9.3 would
    // reach to 9.8 and overlap its neighbour, which starts at 9.5, so it is pushed back to 9 while
    // z stays as it was.
    const struct {
        const char* where;
        Vector3 hit, normal;
        float grid;
        Vector3 placed;
    } cases[] = {
        {"on the floor", {0.3f, 0, 0.2f}, Vector3::UP, 0, {0.3f, 0, 0.2f}},
        {"on the grid", {0.3f, 0, 0.6f}, Vector3::UP, 1, {0, 0, 1}},
        {"under a ceiling", {0, 3, 0}, -Vector3::UP, 0, {0, 2, 0}},
        {"high on the side of a block", {10.5f, 0.8f, 0.2f}, Vector3::RIGHT, 1, {11, 0, 0}},
        {"on the floor, too near a block", {9.3f, 0, 0.1f}, Vector3::UP, 0, {9, 0, 0.1f}},
    };
    for (const auto& [where, hit, normal, grid, placed] : cases)
        EXPECT_LT(Distance(held->boundInfo->GetSnapToGridAvoidObject(hit, normal, grid), placed), 0.001) << where;
}

TEST_F(WorldObjectTest, GlobalScaleSnapsHalvesToEven) {
    // A scale of 0.75 is three steps of 0.25 and stays as it is. With steps of 0.5 it is one and a
    // half, and the tie goes to the even number of two steps, which makes 1.
    for (const auto& [snap, scale] : {std::pair{0.25f, 0.75f}, std::pair{0.5f, 1.f}}) {
        WorldObjectBoundInfo& bounds = *MakeBlock()->boundInfo;
        bounds.SetGlobalScale(0.75f, snap);
        EXPECT_EQ(bounds.boundScaledSize, Vector3::ONE * scale);
        EXPECT_EQ(bounds.minScale, Vector3::ONE * scale);
    }
}

TEST_F(WorldObjectTest, MovingThePivotOfAGroupLeavesItsBlocksAndItsBoxInPlace) {
    const Ref<WorldBlockGroup> group = LoadGroup(ROW);
    group->ChangeGroupCenterPosition(true);
    // The pivot moves to the middle of the row but stays at the height of the base, whereas the
    // centre of the box is half a block higher.
    EXPECT_EQ(group->object().position(), (Vector3{1, 0, 0}));
    EXPECT_EQ(group->boundInfo->boundWorldCenter(), (Vector3{1, 0.5f, 0}));

    group->objects[0]->object().SetRotation(Quaternion::About(Vector3::UP, 90));
    // The group takes over the rotation of the turned block while the blocks keep their places in
    // the world. Seen from the turned group the row now runs along z, so the size changes from 3
    // by 1 by 1 to 1 by 1 by 3.
    group->ChangeGroupRotationFollow(*group->objects[0]);
    EXPECT_LT(Distance(group->objects[2]->object().position(), {2, 0, 0}), 0.001);
    EXPECT_LT(Distance(group->boundInfo->boundSize(), {1, 1, 3}), 0.001);
}

// ---- Connections

TEST_F(WorldObjectTest, BlocksThatTouchHangTogetherUntilOneIsTakenOut) {
    const Ref<WorldBlockGroup> group = LoadGroup(ROW);
    const Ref<WorldBlockObject> a = group->GetObjectWithNId("a"), b = group->GetObjectWithNId("b"), c = group->GetObjectWithNId("c");
    EXPECT_FALSE(a->connectionInfo->IsNeighbor(c));
    // The search starts with the block itself and passes from neighbour to neighbour, so a is
    // reached through b although it does not touch c.
    EXPECT_EQ(c->GetAllConnectedObjects(), (Blocks{c, b, a}));
    a->AddNeighborConnection(b, false);
    EXPECT_EQ(b->connectionInfo->neighbors.size(), 2u) << "they were connected already";
    EXPECT_FALSE(group->isAddedPhysicsConnection);

    // Taking out the middle block breaks both links, so the ends no longer hang together. It also
    // leaves the group's ownership, which is why b alone survives when the group is destroyed.
    EXPECT_TRUE(group->RemoveObject(b, true, true));
    EXPECT_EQ(a->GetAllConnectedObjects(), Blocks{a});
    EXPECT_TRUE(c->connectionInfo->neighbors.empty());
    group->CallDestroy();
    Frame::Run(0);
    EXPECT_FALSE(a || c);
    EXPECT_TRUE(b);
}

TEST_F(WorldObjectTest, ABlockWithABodyOfItsOwnIsJointedToTheGroup) {
    const Ref<WorldBlockGroup> group = LoadGroup(ROW);
    const Ref<WorldBlockObject> wheel = MakeBlock({3, 0, 0});
    // The wheel gets its own body and joint type before it joins the group, since the physics
    // connections made below depend on them.
    wheel->AddRigid();
    wheel->connectionInfo->jointType = ObjectJointType::HINGE;
    group->AddObject(wheel, true);
    group->objects[2]->AddNeighborConnection(wheel, false);
    group->AddPhysicsConnection();
    EXPECT_TRUE(group->isAddedPhysicsConnection);
    // The three plain blocks need no joints among themselves, so the wheel accounts for the only
    // one. Its partner is the body of the group and not the single block it touches.
    ASSERT_EQ(group->object().GetAllInChildren<Joint>().size(), 1u);
    EXPECT_EQ(wheel->object().Get<FixedJoint>()->partner(), group->rigid);

    // This block is the wheel's only neighbour. Destroying it has to remove the joint at once,
    // without waiting for a frame, or the wheel would stay attached across an empty gap.
    group->objects[2]->CallDestroy();
    EXPECT_FALSE(wheel->object().Get<FixedJoint>());
}

}  // namespace game::world_object_test
