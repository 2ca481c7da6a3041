/*
 * Runs small scene components for a few frames of fixed length and checks where they leave their
 * objects. Bobbing, rag dolls, scrolling and self-removal depend on the frame time, so the step
 * lengths are chosen around their limits. The placement, track and lightmap tools are called
 * directly instead, and some of their calls build on the state left by the one before.
 */
#include <gtest/gtest.h>

#include "engine/animation/Animator.h"
#include "engine/render/Renderer.h"
#include "game/tools/lightmaps/TessikLightmapManager.h"
#include "game/tools/scripts/EffectScripts.h"
#include "game/tools/scripts/FollowScripts.h"
#include "game/tools/scripts/MotionScripts.h"
#include "support/Make.h"

namespace game::scene_scripts_test {

TEST(SceneScriptsTest, BobbingStaysBetweenTheStartAndItsAmount) {
    const SceneObject& buoy = Make<PositionBobbing>(R"({ "at": [1, 2, 3], "PositionBobbing": {} })").object();
    // Both start outside the expected range of 2 to 2.5, so the first sample replaces them. The
    // seven seconds that follow must be long enough to reach both ends.
    float lowest = 9, highest = 0;
    for (int i = 0; i < 70; ++i) {
        Frame::Run(0.1f);
        lowest = std::min(lowest, buoy.position().y);
        highest = std::max(highest, buoy.position().y);
    }
    EXPECT_NEAR(lowest, 2, 0.01f);
    EXPECT_NEAR(highest, 2.5f, 0.01f);
}

TEST(SceneScriptsTest, ARagDollFallsAfterOneToFourSeconds) {
    const auto& animator = Make<Animator>(R"({ "Animator": {}, "RagDoll": {} })");
    // After 0.9 seconds even the shortest delay has not passed, and after 4.1 seconds even the
    // longest one has, so the test holds whatever delay is drawn.
    RunFrames(9, 0.1f);
    EXPECT_TRUE(animator.isOn());
    RunFrames(32, 0.1f);
    EXPECT_FALSE(animator.isOn());
}

TEST(SceneScriptsTest, AParentIsPlacedSoThatItsChildLandsOnTheSpot) {
    SceneObject& parent =
        Make<TransformMover>(R"({ "TransformMover": {}, "turn": [0, 30, 0], "/Child": { "at": [1, 0, 2], "turn": [20, 0, 0], "scale": [2, 2, 2] } })")
            .object();
    const SceneObject& child = *parent.Find("Child");
    // The move comes last because scaling and turning the parent also shift the child, which sits
    // off its centre. The child's own scale is 2, so the parent must become 1.5 for the child to
    // reach 3.
    TransformMover::ScaleParent(parent, child, {3, 3, 3});
    TransformMover::RotateParent(parent, child, Quaternion());
    TransformMover::MoveParent(parent, child, {5, 6, 7});
    // Puts the parent elsewhere while the child keeps its place in the world, as the last two
    // checks show.
    TransformMover::MoveChildren(parent, {9, 9, 9});
    EXPECT_LT(Distance(child.scale(), {3, 3, 3}), 1e-4f);
    EXPECT_LT(Distance(child.forward(), Vector3::FORWARD), 1e-4f);
    EXPECT_LT(Distance(child.position(), {5, 6, 7}), 1e-4f);
    EXPECT_EQ(parent.position(), Vector3(9, 9, 9));
}

TEST(SceneScriptsTest, AScrolledTextureWrapsAndLeavesOthersOfItsMaterialAlone) {
    auto& scrolled = Make<MeshRenderer>(R"({ "MeshRenderer": { "materials": [{}] }, "CircuitTextureScroll": {} })");
    // Kept from before the first frame, because the scrolling one must end up with a material of
    // its own. After 1.25 seconds its offset of -1.25 has wrapped to -0.25.
    const Shared<Material> shared = scrolled.materials.front();
    RunFrames(5, 0.25f);
    EXPECT_FLOAT_EQ(scrolled.materials.front()->textureOffset.y, -0.25f);
    EXPECT_EQ(shared->textureOffset.y, 0);
}

TEST(SceneScriptsTest, AutoDestroyRemovesItsListOrElseItsOwnObject) {
    // Keeper has a list, so Guide goes, the null is passed over and Keeper itself stays without
    // its component. Note has no list and is removed itself.
    SceneObject& set =
        Templates::Parse("Test", R"({ "/Guide": {}, "/Keeper": { "AutoDestroy": { "objects": ["Guide", null] } }, "/Note": { "AutoDestroy": {} } })")
            .Instantiate();
    Frame::Run(0.02f);
    ASSERT_EQ(set.children().size(), 1u);
    EXPECT_EQ(set.children().front()->name, "Keeper");
    EXPECT_FALSE(set.children().front()->Get<AutoDestroy>());
}

TEST(SceneScriptsTest, ATrackIsCopiedWhereItLies) {
    auto& copier = Make<SplineCopy>(R"({
        "SplineCopy": { "spline1": "Old", "mainSpline": "New" },
        "/Old": { "at": [5, 0, 0], "Spline": { "points": [{}, { "position": [0, 0, 3] }] } },
        "/New": { "at": [0, 7, 0], "Spline": {} },
    })");
    copier.CopySpline1();
    copier.BuildSpline();
    // The copy keeps its place in the world: Old stands at x 5 and the point lies 3 along z from
    // it. The height of 7 at which New stands must not show.
    EXPECT_EQ(copier.mainSpline->GetPoint(1).position, Vector3(5, 0, 3));
}

TEST(SceneScriptsTest, LightmapSetsAreSavedAndRestored) {
    auto& manager = Make<TessikLightmapManager>(R"({
        "TessikLightmapManager": { "m_AlsoSaveLightmapDataFromAllMeshRenderers": true }, "SceneLightmaps": {},
        "/Wall": { "MeshRenderer": { "mesh": { "form": "PLANE", "size": [1, 0, 1] } }, "LightmapSlot": { "lightmapIndex": 0 } },
    })");
    Frame::Run(0);  // nothing has been saved that could be restored
    SceneLightmaps& scene = *manager.object().Get<SceneLightmaps>();
    LightmapSlot& wall = *manager.object().GetInChildren<LightmapSlot>();
    const auto shown = [&] { return wall.object().Get<MeshRenderer>()->materials.front()->texture; };
    const auto day = std::make_shared<Texture>(Image(2, 2)), night = std::make_shared<Texture>(Image(2, 2));
    // The wall's offset grows before each save, so set 0 holds day with 0.25 and set 1 holds night
    // with 0.5. Loading set 0 must bring back both its texture and its offset.
    for (const auto& texture : {day, night}) {
        scene.lightmaps = {{.lightmapColor = texture}};
        wall.atlasOffset.x += 0.25f;
        manager.SaveLightmapData();
    }
    manager.LoadLightmapData(0);
    EXPECT_EQ(shown(), day);
    EXPECT_EQ(wall.atlasOffset.x, 0.25f);
    manager.LoadLightmapData(1);
    EXPECT_EQ(shown(), night);
    // There is no third set, so the selection stays at the last one that was loaded.
    manager.LoadLightmapData(2);
    EXPECT_EQ(manager.m_LightmapSelectionToRestoreFrom, 1);
    EXPECT_EQ(manager.m_savedSceneLightmaps[1].friendlyName, "1 ");
}

}  // namespace game::scene_scripts_test
