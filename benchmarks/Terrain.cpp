// The cost of terrain: the surface of a chunk, a run across a whole terrain, and memory.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>

#include "engine/Frame.h"
#include "engine/render/Mesh.h"
#include "engine/render/Screen.h"
#include "engine/resources/Assets.h"
#include "engine/resources/Templates.h"
#include "game/terrain/VoxelTerrainChunk.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/terrain/VoxelTerrainData.h"

namespace game {

namespace {

using Lod = VoxelTerrainLODType;

VoxelTerrainControl& MakeTerrain(SceneObject& p_player) {
    Screen::isHeld = true;  // an earlier benchmark may have opened a screen
    auto& terrain = SceneObject::Make("Terrain").Add<VoxelTerrainControl>();
    terrain.followTarget = &p_player;
    return terrain;
}

// The pass rebuilds one chunk into the same mesh each time, with all four neighbours out of range,
// so the vertex counter, read after the loop, describes the last pass.
void RenderMesh(benchmark::State& p_state) {
    auto& data = SceneObject::Make("Terrain").Add<VoxelTerrainData>();
    data.Initialise(Assets::Find<VoxelTerrainDataVO>("Terrains/DefaultTerrain"));
    data.LoadTerrain();
    Mesh mesh;
    for (auto _ : p_state)
        VoxelTerrainRender::RenderMesh(data, *data.GetChunkData({5, 5}), static_cast<Lod>(p_state.range(0)),
                                       {Lod::OUT_RANGE, Lod::OUT_RANGE, Lod::OUT_RANGE, Lod::OUT_RANGE}, mesh);
    p_state.counters["vertices"] = static_cast<double>(mesh.vertices.size());
}
// The argument becomes the level of detail. BareColumns takes the same four numbers as its step,
// so the two results can be compared pair by pair.
BENCHMARK(RenderMesh)->Arg(2)->Arg(4)->Arg(16)->Arg(32)->Unit(benchmark::kMicrosecond);

// Reads the columns of the same vertices and writes these, without anything else.
void BareColumns(benchmark::State& p_state) {
    auto& data = SceneObject::Make("Terrain").Add<VoxelTerrainData>();
    data.Initialise(Assets::Find<VoxelTerrainDataVO>("Terrains/DefaultTerrain"));
    data.LoadTerrain();
    const VoxelTerrainDataChunk& chunk = *data.GetChunkData({5, 5});
    const auto step = static_cast<int>(p_state.range(0));
    std::vector<Vector3> vertices, normals;
    std::vector<Vector2> uvs;
    std::vector<int> triangles;
    for (auto _ : p_state) {
        // clear() keeps the capacity, so only the first pass pays for growing the vectors.
        vertices.clear();
        normals.clear();
        uvs.clear();
        triangles.clear();
        // Both ends count, so a step of 2 gives 17 x 17 = 289 vertices and a step of 32 just the 4
        // corners.
        for (int x = 0; x <= 32; x += step)
            for (int z = 0; z <= 32; z += step) {
                const auto placeX = static_cast<float>(x), placeZ = static_cast<float>(z);
                // The vertices at 32 lie on the far edge and read column 31, the last index used
                // here.
                vertices.push_back({placeX, chunk.column(std::min(x, 31), std::min(z, 31)).maxHeight(), placeZ});
                normals.push_back(Vector3::UP);
                uvs.push_back({placeX, placeZ});
                // Six numbers for each cell, as two triangles need. They are not real vertex
                // indices, since only the cost of writing them matters. Vertices on the far edge
                // start no cell, so a step of 2 writes 256 x 6 = 1536.
                if (x < 32 && z < 32) triangles.insert(triangles.end(), {x, z, x, z, x, z});
            }
        benchmark::DoNotOptimize(vertices.data());
    }
}
BENCHMARK(BareColumns)->Arg(2)->Arg(4)->Arg(16)->Arg(32)->Unit(benchmark::kMicrosecond);

// Runs diagonally across the terrain at a speed in metres per second, with trees and other props, but without drawing.
void RunAcross(benchmark::State& p_state) {
    SceneObject& player = SceneObject::Make("Player");
    player.SetPosition({64, 40, 64});
    VoxelTerrainControl& terrain = *Templates::Find("World/Land")->Instantiate().GetInChildren<VoxelTerrainControl>();
    terrain.followTarget = &player;
    terrain.LoadTerrain(Assets::Find<VoxelTerrainDataVO>("Terrains/DefaultTerrain"));
    // Ten seconds of game time at the start, so that the first loading around the player stays out
    // of the figures.
    for (int i = 0; i < 300; ++i) Frame::Run(1 / 30.f);
    terrain.enabled = false;  // its steps are called and measured here

    const auto now = [] { return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count(); };
    // These span the whole run. partOfLongest belongs to the frame that took longest overall,
    // while longestStep may come from a different frame.
    double longest = 0, longestStep = 0, partOfLongest = 0;
    for (auto _ : p_state) {
        // Metres in each frame: 5 metres per second give about 0.17, and 80 give about 2.67, so
        // the faster run crosses the same 380 metres in 143 frames instead of some 2280.
        const float distance = static_cast<float>(p_state.range(0)) / 30;
        player.SetPosition({64, 40, 64});
        for (float gone = 0; gone < 380; gone += distance) {
            // 0.7071 is one divided by the root of two, which makes the diagonal step exactly as
            // long as the distance, to within rounding.
            player.SetPosition(player.position() + Vector3{distance, 0, distance} * 0.7071f);
            const double begin = now();
            terrain.OnFrame();
            const double step = now() - begin;
            Frame::Run(1 / 30.f);
            // The frame is timed from before the terrain's step, so it includes that step.
            const double frame = now() - begin;
            longestStep = std::max(longestStep, step);
            if (frame <= longest) continue;
            longest = frame;
            partOfLongest = step;
        }
    }
    p_state.counters["longest frame, ms"] = longest;
    p_state.counters["of it the terrain"] = partOfLongest;
    p_state.counters["longest step of the terrain"] = longestStep;
    // The run with the next argument makes its own player and terrain in the same process, so the
    // scene is emptied first.
    SceneObject::Scene().DestroyChildren();
    Frame::Run(0);
}
BENCHMARK(RunAcross)->Arg(5)->Arg(80)->Iterations(1)->Unit(benchmark::kMillisecond);

void Memory(benchmark::State& p_state) {
    // Bytes in use on the heap plus those in blocks mapped separately, in KiB. Without the second
    // part, large allocations would be missed.
    const auto used = [] { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1024; };
    SceneObject& player = SceneObject::Make("Player");
    player.SetPosition({256, 40, 256});
    // A copy, because the next line empties the growth of its surfaces, and the asset itself must
    // keep it.
    const auto record = std::make_shared<VoxelTerrainDataVO>(*Assets::Find<VoxelTerrainDataVO>("Terrains/DefaultTerrain"));
    for (VoxelTerrainSurfaceVO& surface : record->surfaces) surface.growth.clear();
    VoxelTerrainControl& terrain = MakeTerrain(player);
    for (auto _ : p_state) {
        auto& data = terrain.object().Add<VoxelTerrainData>();
        data.Initialise(record);
        // Taken after Initialise, so the first counter holds only what LoadTerrain adds.
        const double before = used();
        data.LoadTerrain();
        const double known = used();
        terrain.LoadTerrain(record);
        // A new baseline: what the control's own LoadTerrain takes falls between the two counters
        // and is in neither.
        const double loaded = used();
        for (int i = 0; i < 20; ++i) Frame::Run(0.01f);
        const auto shown = terrain.object().GetAllInChildren<VoxelTerrainChunk>();
        p_state.counters["KiB for a chunk that is known"] = (known - before) / static_cast<double>(data.chunkDatas().size());
        p_state.counters["and for one that is shown"] = (used() - loaded) / static_cast<double>(shown.size());
    }
}
// One pass only, as another would add a second VoxelTerrainData to the same object and start from
// a heap that the first had filled.
BENCHMARK(Memory)->Iterations(1);

}  // namespace

}  // namespace game
