// Buoyancy and ripples.
#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "game/core/LayerHelper.h"
#include "game/terrain/water/Buoyancy.h"
#include "game/terrain/water/WaterBody.h"
#include "support/Bodies.h"
#include "support/WebServer.h"

namespace game::water_test {

// Creates water 16 m square and 10 m deep, with its surface at the given height. Its ripples advance only when the test calls them.
WaterBody& MakeWater(float p_height = 0, float p_x = 0) {
    BoxCollider& box = MakeBox("Water", {p_x, p_height, 0}, {16, 10, 16});
    // The box is 10 high, so moving its centre down by 5 puts its top face at the object's own
    // height.
    box.center = {0, -5, 0};
    box.isTrigger = true;
    box.object().layer = LayerHelper::LAYER_WATER;
    // The object is switched off while the water is added, so that the settings below are in place
    // before it starts. Otherwise it could begin with a worker thread and another resolution.
    box.object().SetActive(false);
    auto& water = box.object().Add<WaterBody>();
    water.Multithreading = false;
    // 16 cells over 16 m make each cell 1 m wide, with its centre at a half metre.
    water.DisplacementResolution = 16;
    box.object().SetActive(true);
    return water;
}

template <class Shape = BoxCollider> Buoyancy& MakeFloating(const Vector3& p_position, float p_density = 700) {
    SceneObject& object = MakeAt("Crate", p_position);
    object.Add<Shape>();
    // The mass is fixed and the density varies, so the density decides how much water is
    // displaced. At 700 the volume is 1 m³.
    object.Add<RigidBody>().mass = 700;
    auto& buoyancy = object.Add<Buoyancy>();
    buoyancy.density = p_density;
    buoyancy.Init();
    return buoyancy;
}

TEST(BuoyancyTest, LightThingsFloatAndHeavyOnesSink) {
    // The last case has no height to rest at. Water weighs 1000 per m³, so the crate sinks, and
    // without a floor it falls out through the bottom at -10 and is no longer in water.
    const struct { float density, height; } cases[] = {{400, 0.2f}, {700, -0.05f}, {950, -0.4f}, {1100, -8}};
    for (const auto& [density, height] : cases) {
        MakeWater();
        Buoyancy& crate = MakeFloating({0, 0.5f, 0}, density);
        RunFrames(1500, 0.02f);
        EXPECT_EQ(crate.isInWater, density < 1000);
        // The tolerance allows for the waves, which keep the crate moving.
        if (density < 1000) EXPECT_NEAR(crate.object().position().y, height, 0.25) << density;
        else EXPECT_LT(crate.object().position().y, height);
        ClearScene();
    }
}

TEST(BuoyancyTest, FloatsByAFewPoints) {
    MakeWater();
    Buoyancy& crate = MakeFloating({0, 20, 0});
    EXPECT_EQ(crate.voxels.size(), 8u);
    // The lift of 1 m³ of water is shared evenly by the 8 points, two along each axis. A mass unit
    // of 2 halves the share of each.
    EXPECT_NEAR(crate.localArchimedesForce, 9.81 * 1000 / 8, 1);
    crate.UpdateMassUnit(2);
    EXPECT_NEAR(crate.localArchimedesForce, 9.81 * 1000 / 16, 1);

    SceneObject& raft = MakeAt("Raft", {5, 20, 0});
    raft.SetRotation(Quaternion::About(Vector3::UP, 40));
    raft.SetLocalScale({2, 1, 2});
    raft.Add<BoxCollider>().size = {3, 0.3f, 3};
    raft.Add<RigidBody>();
    auto& buoyancy = raft.Add<Buoyancy>();
    buoyancy.slicesPerAxis = 3;
    buoyancy.Init();
    // Three slices per axis would make 27 points, which are reduced to the limit of 16.
    EXPECT_EQ(buoyancy.voxels.size(), 16u);
    for (const Vector3& voxel : buoyancy.voxels) {
        // Points are in local space, so neither the turn nor the scale counts. The box is 3 wide,
        // and its three slices have their centres at -1, 0 and 1. In height they are at -0.1, 0
        // and 0.1.
        EXPECT_LE(std::abs(voxel.x), 1.01f);
        EXPECT_LE(std::abs(voxel.y), 0.11f);
    }
    EXPECT_NEAR(raft.position().x, 5, 1e-4) << "looking for them moves nothing";
}

TEST(BuoyancyTest, PointsLieInsideOfAHollowMesh) {
    // A chair with a thick seat, and a back that is too thin for a buoyancy sample.
    SceneObject& chair = MakeAt("Chair", {0, 20, 0});
    Mesh mesh;
    const auto addBox = [&](const Vector3& p_min, const Vector3& p_max) {
        const int first = mesh.vertices.size();
        // The bits of i choose the corner: bit 0 for x, bit 1 for y and bit 2 for z.
        for (int i = 0; i < 8; ++i) mesh.vertices.push_back({i & 1 ? p_max.x : p_min.x, i & 2 ? p_max.y : p_min.y, i & 4 ? p_max.z : p_min.z});
        // Two triangles for each of the six sides, counted from the first corner of this box, so
        // that several boxes can share one mesh.
        for (const int corner : {0, 2, 1, 1, 2, 3, 4, 5, 6, 5, 7, 6, 0, 1, 4, 1, 5, 4, 2, 6, 3, 3, 6, 7, 0, 4, 2, 2, 4, 6, 1, 3, 5, 3, 7, 5})
            mesh.triangles.push_back(first + corner);
    };
    addBox({-2, 0, -2}, {2, 1, 2});
    addBox({-2, 1, -2}, {-1.8f, 4, 2});
    auto& collider = chair.Add<MeshCollider>();
    collider.SetMesh(mesh);
    collider.isConvex = true;
    chair.Add<RigidBody>();
    auto& buoyancy = chair.Add<Buoyancy>();
    buoyancy.isConcave = true;
    buoyancy.slicesPerAxis = 4;
    buoyancy.voxelsLimit = 64;
    buoyancy.Init();
    // The mesh is 4 m in each direction, so four slices make cells of 1 m. The seat fills the
    // lowest layer of 4 * 4 points. The back ends at x = -1.8, short of the nearest points at
    // -1.5.
    EXPECT_EQ(buoyancy.voxels.size(), 16u);
    for (const Vector3& voxel : buoyancy.voxels) EXPECT_LT(voxel.y, 1);
    // The points are sought in the concave shape, but the collider must be convex again
    // afterwards.
    EXPECT_TRUE(collider.isConvex);

    SceneObject& bare = MakeAt("Bare", {0, 30, 0});
    bare.Add<Buoyancy>().Init();
    // Init adds the collider and the body that the object lacks.
    EXPECT_TRUE(bare.Get<MeshCollider>());
    EXPECT_TRUE(bare.Get<RigidBody>());
}

TEST(BuoyancyTest, IsInWaterForAMomentAfterItHasLeft) {
    WaterBody& water = MakeWater();
    WaterBody& next = MakeWater(0, 16);
    Buoyancy& crate = MakeFloating({0, -1, 0});
    // Moves the crate and stops it, so that speed gained by falling doesn't carry over into the
    // next step.
    const auto go = [&](const Vector3& p_place, int p_steps) {
        crate.object().SetPosition(p_place);
        crate.rigid->velocity = {};
        RunFrames(p_steps, 0.02f);
    };
    RunFrames(3, 0.02f);
    EXPECT_EQ(crate.waterBody, &water);
    go({0, 30, 0}, 20);
    EXPECT_FALSE(crate.waterBody);
    // After 0.4 s out of the water it still counts as in it, and after 0.6 s it no longer does.
    EXPECT_TRUE(crate.isInWater);
    go({0, -1, 0}, 20);
    // 0.8 s have passed since it left, so the return must have cancelled the pending end.
    EXPECT_TRUE(crate.isInWater) << "it has come back in time";
    go({0, 30, 0}, 30);
    EXPECT_FALSE(crate.isInWater);

    go({0, -1, 0}, 3);
    go({0, 30, 0}, 3);
    crate.object().SetActive(false);
    crate.object().SetActive(true);
    // Switching the object off must not lose the pending end, or the crate would stay in water for
    // good.
    go({0, 30, 0}, 30);
    EXPECT_FALSE(crate.isInWater) << "it was switched off while it left";

    // The two waters meet at x = 8. The crate, 1 m wide, touches both in the first two places and
    // only the second in the last. Leaving the first must not clear the water it has entered
    // since.
    go({7.8f, -1, 0}, 3);
    go({8.4f, -1, 0}, 3);
    go({9, -1, 0}, 30);
    EXPECT_EQ(crate.waterBody, &next) << "it leaves the one after it has entered the other";
    next.object().Destroy();
    RunFrames(30, 0.02f);
    EXPECT_FALSE(crate.isInWater) << "the water has gone";
}

// ---- Ripples

TEST(WaterBodyTest, WavesMoveTheSurfaceALittle) {
    const WaterBody& water = MakeWater(35);
    // The start values lie outside of the expected range, so the first offset replaces them.
    Vector3 lowest{1, 99, 1}, highest{-1, -99, -1};
    for (int i = 0; i < 200; ++i) {
        Frame::Run(0.1f);
        const Vector3 offset = water.GetOffsetByPosition({3, 0, 2});
        lowest = Min(lowest, offset);
        highest = Max(highest, offset);
    }
    // The offset includes the height of the water itself, hence the 35.
    EXPECT_GT(lowest.y, 35 - 0.151);
    EXPECT_LT(highest.y, 35 + 0.151);
    EXPECT_GT(highest.y - lowest.y, 0.1);
    EXPECT_LT(highest.x - lowest.x, 0.1);
}

TEST(WaterBodyTest, RipplesRunToTheEdgesAndGrowCalm) {
    WaterBody& water = MakeWater();
    const auto heightAt = [&](float p_x) { return std::abs(water.GetTextureHeightByPosition(p_x, 0.5f)); };
    water.CreateRippleByPosition({0.5f, 0, 0.5f}, 10);
    // Without a worker thread, each call advances the ripples by one step.
    water.RippleTextureRecalculate();
    EXPECT_GT(heightAt(0.5f), 0.5f);
    // One step carries a ripple only to nearby cells. Eight more bring it 5 m further.
    EXPECT_EQ(heightAt(5.5f), 0);
    for (int i = 0; i < 8; ++i) water.RippleTextureRecalculate();
    EXPECT_GT(heightAt(5.5f), 0.01f);
    EXPECT_EQ(heightAt(8.5f), 0) << "outside of the water";
    EXPECT_EQ(heightAt(-8.5f), 0);
    for (int i = 0; i < 3000; ++i) water.RippleTextureRecalculate();
    EXPECT_LT(heightAt(0.5f), 0.01f);
}

TEST(WaterBodyTest, TouchesNeedRoomToTheEdge) {
    // Away from the edge, a touch moves a diamond of 13 cells after one step, in columns of 1, 3,
    // 5, 3 and 1. At 2 and 13 the two columns nearest to the edge stay still, which leaves 5 + 3 +
    // 1 = 9. Closer than that, the touch is ignored.
    const struct { int x, cells; } cases[] = {{1, 0}, {2, 9}, {3, 13}, {8, 13}, {12, 13}, {13, 9}, {14, 0}};
    for (const auto& [x, cells] : cases) {
        WaterBody& water = MakeWater();
        water.Speed = 1;
        water.SetRippleTexture(x, 6, 10);
        water.RippleTextureRecalculate();
        int moved = 0;
        // Turns the index into the centre of a cell: 0 to 15 become -7.5 to 7.5.
        for (int i = 0; i < 256; ++i) moved += water.GetTextureHeightByPosition(i % 16 - 7.5f, i / 16 - 7.5f) != 0;
        EXPECT_EQ(moved, cells) << x;
        ClearScene();
    }
}

TEST(WaterBodyTest, RipplesMayStayWhereTheyAreWhileTheWaterMoves) {
    for (const float step : {1.f, -1.f}) {
        WaterBody& water = MakeWater();
        water.UseProjectedWaves = true;
        // Without damping, the height can be compared exactly after another step.
        water.Damping = 0;
        water.SetRippleTexture(8, 8, 10);
        water.RippleTextureRecalculate();
        const float height = water.GetTextureHeightByPosition(0.5f, 0.5f);
        // Moves by whole cells, different in x and z, so that swapped axes would show. The second
        // round goes the other way.
        water.object().SetPosition({step, 0, 2 * step});
        Frame::Run(0.02f);
        // With speed 0 the ripple doesn't spread any further, so the next step only accounts for
        // the movement of the water.
        water.Speed = 0;
        water.RippleTextureRecalculate();
        EXPECT_FLOAT_EQ(water.GetTextureHeightByPosition(0.5f, 0.5f), height) << step;
        ClearScene();
    }
}

TEST(WaterBodyTest, RipplesAreDrawnWhileThereIsAnyWater) {
    WaterBody &sea = MakeWater(), &pond = MakeWater();
    pond.enabled = false;
    // The keyword is shared by all waters, so switching off one must not take it from the other.
    EXPECT_TRUE(Material::keywords().at("ripples_on"));
    sea.enabled = false;
    EXPECT_FALSE(Material::keywords().at("ripples_on"));
}

TEST(WaterBodyTest, DarkPartsOfTheMaskHoldTheWaterStill) {
    Image mask(16, 16);
    for (int i = 0; i < 256; ++i) mask.Set(i % 16, i / 16, i % 16 < 8 ? Color{0, 0, 0} : Color{1, 1, 1});
    WaterBody& water = MakeWater();
    // The mask is set while the water is off, so that it is there when the water starts again.
    water.enabled = false;
    water.CutOutTexture = std::make_shared<Texture>(mask);
    water.enabled = true;
    water.SetRippleTexture(8, 8, 10);
    water.RippleTextureRecalculate();
    EXPECT_NE(water.GetTextureHeightByPosition(1.5f, 0.5f), 0);
    // The touch is at x = 0.5, just on the bright side. 1.5 lies on that side too, and -1.5 in the
    // dark half.
    EXPECT_EQ(water.GetTextureHeightByPosition(-1.5f, 0.5f), 0);
}

TEST(WaterBodyTest, OneWorkerForEachWaterThatIsOn) {
    MakeFloor();
    BoxCollider& box = MakeBox("Water", {}, {16, 10, 16});
    auto& water = box.object().Add<WaterBody>();
    // Counts the threads of this process, which Linux lists as one directory each.
    const auto threads = [] { return std::distance(std::filesystem::directory_iterator("/proc/self/task"), std::filesystem::directory_iterator()); };
    // Includes the worker of this water, which isn't made by MakeWater and so keeps its default of
    // running one.
    const auto one = threads();
    const auto settlesAt = [&](auto p_count) { return RunUntil([&] { return threads() == p_count; }); };  // a joined thread is listed a little longer
    // Repeated often, so that a worker left behind by a switch would raise the count above the
    // expected one.
    for (int i = 0; i < 20; ++i) {
        water.enabled = false;
        ASSERT_TRUE(settlesAt(one - 1));
        water.enabled = true;
    }
    EXPECT_TRUE(settlesAt(one));
    // No step is called here, so the height can only change if the worker started last is really
    // running.
    water.CreateRippleByPosition({}, 100);
    EXPECT_TRUE(RunUntil([&] { return water.GetTextureHeightByPosition(0, 0) != 0; }));
    water.object().Destroy();
    // The frame lets the destruction take effect, after which the worker must have ended too.
    Frame::Run(0);
    ASSERT_TRUE(settlesAt(one - 1));
}

}  // namespace game::water_test
