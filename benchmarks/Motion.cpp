// The cost of bodies, queries and agents in scenes like those of the game.
#include <benchmark/benchmark.h>

#include "engine/Frame.h"
#include "engine/maths/Random.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/navigation/NavigationMesh.h"
#include "engine/physics/Physics.h"
#include "engine/render/Mesh.h"

namespace engine {

namespace {

// The ground spans 8 * 16 = 128 metres from the origin, and the literals 64, 123, 127 and 128
// further down rely on that. CHUNK_SIZE must stay even, because MakeChunk sets a vertex every 2
// metres.
constexpr int CHUNKS = 8, CHUNK_SIZE = 16;  // the number of chunks along each side, and their size in metres

// Takes world coordinates, so neighbouring chunks get equal heights along their common edge, and
// blocks, agents and characters can be set on the ground without a query.
float HeightAt(float p_x, float p_z) { return 6 * Noise(p_x / 20, p_z / 20); }

// The vertices are relative to the corner in x and z, but their height is absolute: p_corner.y is
// ignored, which works because the chunks stand at y = 0. p_dug lowers the whole chunk evenly.
Mesh MakeChunk(const Vector3& p_corner, float p_dug) {
    Mesh mesh;
    for (int x = 0; x <= CHUNK_SIZE; x += 2)
        for (int z = 0; z <= CHUNK_SIZE; z += 2)
            mesh.vertices.push_back({float(x), HeightAt(p_corner.x + float(x), p_corner.z + float(z)) - p_dug, float(z)});
    constexpr int ROW = CHUNK_SIZE / 2 + 1;
    for (int x = 0; x + 1 < ROW; ++x)
        for (int z = 0; z + 1 < ROW; ++z) {
            // The vertices were added with z running fastest, so one step in z is 1 and one step
            // in x is ROW = 9. For x = 1, z = 2 this is 11, and the triangles are 11, 12, 21 and
            // 11, 21, 20. Both wind the same way round.
            const int first = x * ROW + z;
            mesh.triangles.insert(mesh.triangles.end(), {first, first + 1, first + ROW + 1, first, first + ROW + 1, first + ROW});
        }
    return mesh;
}

// 128 metres of hills in chunks of 128 triangles, with 200 blocks on them.
std::vector<MeshCollider*> MakeGround() {
    // The library may call a benchmark several times to settle its number of iterations, so the
    // scene is emptied first, or the grounds would pile up.
    SceneObject::Scene().DestroyChildren();
    Frame::Run(0);
    // Blocks, and the agents and characters that callers place afterwards, land on the same spots
    // in each run.
    Random::Seed(1);
    std::vector<MeshCollider*> chunks;
    for (int i = 0; i < CHUNKS * CHUNKS; ++i) {
        SceneObject& object = SceneObject::Make("Chunk");
        // The integer division has to come before the multiplication: chunk 10 lies at x = 2 * 16
        // = 32, z = 1 * 16 = 16. The position must be set before MakeChunk reads it below.
        object.SetPosition({float(i % CHUNKS * CHUNK_SIZE), 0, float(i / CHUNKS * CHUNK_SIZE)});
        chunks.push_back(&object.Add<MeshCollider>());
        chunks.back()->SetMesh(MakeChunk(object.position(), 0));
    }
    for (int i = 0; i < 200; ++i) {
        const float x = Random::Float(0, 128), z = Random::Float(0, 128);
        SceneObject& object = SceneObject::Make("Block");
        object.SetPosition({x, HeightAt(x, z) + 0.5f, z});
        object.Add<BoxCollider>().size = Vector3::ONE * 2;
    }
    return chunks;
}

NavigationMesh& MakeNavigation() {
    SceneObject& object = SceneObject::Make("Navigation");
    object.SetPosition({64, 0, 64});
    // Inactive until the size is set, so that nothing that runs on activation sees the default
    // one.
    object.SetActive(false);
    auto& mesh = object.Add<NavigationMesh>();
    mesh.size = {127, 100, 127};
    object.SetActive(true);
    return mesh;
}

void BakeGround(benchmark::State& p_state) {
    MakeGround();
    NavigationMesh& mesh = MakeNavigation();
    for (auto _ : p_state) mesh.Rescan();
    // Reports the rate in chunks, 64 for each scan.
    p_state.SetItemsProcessed(p_state.iterations() * CHUNKS * CHUNKS);
}
BENCHMARK(BakeGround)->Unit(benchmark::kMillisecond);

// A hundred agents in pursuit of a player, while somebody digs in one chunk in each frame.
void AgentsOnChangingGround(benchmark::State& p_state) {
    const std::vector<MeshCollider*> chunks = MakeGround();
    MakeNavigation().Rescan();
    std::vector<NavigationAgent*> agents;
    for (int i = 0; i < p_state.range(0); ++i) {
        const float x = Random::Float(5, 123), z = Random::Float(5, 123);
        SceneObject& object = SceneObject::Make("Agent");
        object.SetPosition({x, HeightAt(x, z), z});
        agents.push_back(&object.Add<NavigationAgent>());
    }
    int frame = 0;
    for (auto _ : p_state) {
        ++frame;
        const float angle = static_cast<float>(frame) / 200;
        // The target circles the middle at 50 metres, so it stays between 14 and 114, well on the
        // ground. It moves 50 / 200 = 0.25 metres a frame.
        for (NavigationAgent* agent : agents) agent->destination = Vector3{64 + 50 * std::sin(angle), 3, 64 + 50 * std::cos(angle)};
        if (p_state.range(1)) {
            // Digging stays in one chunk for 30 frames while it sinks from 0 to 0.29 metres, then
            // moves on and leaves it at that depth. Frame 59 is the last in chunk 1, frame 60 the
            // first in chunk 2. Building the mesh is part of the measured time.
            MeshCollider& chunk = *chunks[static_cast<std::size_t>(frame / 30) % chunks.size()];
            chunk.SetMesh(MakeChunk(chunk.object().position(), 0.01f * static_cast<float>(frame % 30)));
        }
        Frame::Run(1 / 30.f);
    }
}
// The first case is the bare frame, to be subtracted from the others; the third differs from the
// second only by the digging.
BENCHMARK(AgentsOnChangingGround)->ArgNames({"agents", "digging"})->Args({0, 0})->Args({100, 0})->Args({100, 1})->Unit(benchmark::kMillisecond);

// The queries of the characters in a step: ten of them cast eight rays and spheres each, and a hundred cast one ray.
void CharactersCast(benchmark::State& p_state) {
    MakeGround();
    std::vector<Vector3> places;
    for (int i = 0; i < 110; ++i) {
        const float x = Random::Float(5, 123), z = Random::Float(5, 123);
        places.push_back({x, HeightAt(x, z) + 0.9f, z});
        SceneObject& object = SceneObject::Make("Character");
        object.SetPosition(places.back());
        object.Add<CapsuleCollider>().radius = 0.3f;
    }
    for (auto _ : p_state)
        for (std::size_t i = 0; i < places.size(); ++i) {
            // The results go unused, so DoNotOptimize keeps the compiler from dropping the
            // queries.
            benchmark::DoNotOptimize(Physics::CastRay({places[i], -Vector3::UP}, i < 10 ? 15 : 2));
            if (i >= 10) continue;
            for (int j = 0; j < 4; ++j) benchmark::DoNotOptimize(Physics::CastSphere({places[i], j < 2 ? -Vector3::UP : Vector3::FORWARD}, 0.25f, 1));
            for (int j = 0; j < 3; ++j) benchmark::DoNotOptimize(Physics::CastLine(places[i], places[i] + Vector3{1, float(j) - 1, 0}));
        }
    // 10 * (1 + 4 + 3) + 100 * 1 = 180 queries, to be adapted whenever the loops above change.
    p_state.SetItemsProcessed(p_state.iterations() * 180);
}
BENCHMARK(CharactersCast)->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace engine
