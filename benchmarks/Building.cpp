// A realm with many blocks: loading it, placing one more, and drawing it.
#include <benchmark/benchmark.h>

#include "engine/Frame.h"
#include "engine/object/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "game/data/BlockBuilderConfig.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/builder/BuilderGlobalProcess.h"
#include "game/world/objects/builder/WorldHandlerBuilder.h"
#include "game/world/realm/WorldController.h"

namespace game::building_benchmark {

// Blocks take these items in turn. The first one also serves as the test of whether the catalogue
// has been loaded.
constexpr const char* ITEMS[] = {"Block_Wood", "Block_Brick", "Block_Stone", "Block_Glass", "Block_Plank"};

// A realm that contains only the handlers of objects, with a city of towers.
class City {
public:
    explicit City(int p_count) : count(p_count) {
        BlockBuilderConfig::DeleteAllUpdatedData();  // otherwise the blocks of the last city would be loaded again
        if (!ItemManager::HasItem(ITEMS[0])) ItemManager::Initialise();
        WorldRoomManager::Initialise();
        SceneObject& scene = SceneObject::Make("World");
        WorldController& realm = scene.Add<WorldController>();
        // The controller is here to be found through WorldController::instance. Disabling it keeps
        // its own work out of the measured frames.
        realm.enabled = false;
        WorldController::instance = &realm;
        // The room has to be chosen before blocks are described, because Describe and Load write
        // its worldId into their tables.
        WorldRoomManager::currentRoom = WorldRoomManager::GetRoom("WorldPlayerRealm");
        realm.inputControl = &SceneObject::Make("Input").Add<WorldInputControl>();
        realm.handlerObject = &scene.Add<WorldHandlerObject>();
        realm.handlerBuilder = &scene.Add<WorldHandlerBuilder>();
        realm.handlerObject->Init(realm);
        realm.handlerBuilder->Init(realm);
        eye = &SceneObject::Make("Eye").Add<Camera>();
        eye->object().SetPosition({-20, 30, -20});
        eye->object().LookAt({30, 0, 30});
    }
    ~City() {
        // This has to come first: builder() reaches the data through the realm, which the next
        // line destroys.
        builder().blockBuilderData = nullptr;  // there is no session whose unsent blocks it could keep
        SceneObject::Scene().DestroyChildren();
        Frame::Run(0);
        // Repeated after the objects are gone, so that data stored while they were being destroyed
        // does not reach the next city either.
        BlockBuilderConfig::DeleteAllUpdatedData();
    }

    // Hands over the blocks in one chunk, in the form of a message from the server, so the
    // measured path is that of a loaded world. The camera then becomes the target that the builder
    // follows.
    void Load() {
        Value::List blocks;
        for (int i = 0; i < count; ++i) blocks.push_back(Describe(i));
        const Value::List chunks{Table{{"id", "0_0_0"}, {"x", 0}, {"y", 0}, {"z", 0}, {"d", std::move(blocks)}}};
        builder().blockBuilderData->EventOnLoadServerWorld(
            {{"id", WorldRoomManager::currentRoom->worldId()}, {"ai", std::int64_t{1}}, {"chunks", chunks}});
        builder().SetFollowTarget(eye->object());
    }
    // Stacks eight blocks to a tower and sets 50 towers in a row. Number 1234 is block 2 of tower
    // 154, which is tower 4 of row 3: x = 6, y = 1.5, z = 4.5. Its item is number 4, Block_Plank,
    // and it has no colour because 1234 is not divisible by 3.
    Table Describe(int p_number) const {
        constexpr int TOWER = 8, ROW = 50;
        const int tower = p_number / TOWER;
        Table block{{"wi", WorldRoomManager::currentRoom->worldId()}, {"id", Text("ann_", p_number)}, {"i", ITEMS[p_number % std::size(ITEMS)]}};
        block["x"] = static_cast<float>(tower % ROW) * 1.5f;
        block["y"] = static_cast<float>(p_number % TOWER) * 0.75f;
        block["z"] = static_cast<float>(tower / ROW) * 1.5f;
        for (const char* key : {"sx", "sy", "sz"}) block[key] = 0.75f;
        if (p_number % 3 == 0) block["c"] = "Color_Ocean";
        return block;
    }
    // Looks the builder up through the global instance on each call, so it is valid only while a
    // city exists, and only one city may exist at a time.
    static BuilderGlobalProcess& builder() { return *WorldController::instance->handlerBuilder->builderGlobalProcess; }

    const int count;
    Ref<Camera> eye;
};

static void LoadBlocks(benchmark::State& p_state) {
    for (auto _ : p_state) {
        // The clock stands still while the city is built and torn down. The inner braces matter:
        // they end the city's life before the clock is started again, so only Load is measured.
        p_state.PauseTiming();
        {
            City city(static_cast<int>(p_state.range()));
            p_state.ResumeTiming();
            city.Load();
            p_state.PauseTiming();
        }
        p_state.ResumeTiming();
    }
    p_state.SetItemsProcessed(p_state.iterations() * p_state.range());
}
BENCHMARK(LoadBlocks)->Arg(500)->Arg(5000)->Arg(20000)->Unit(benchmark::kMillisecond);

static void PlaceOneBlock(benchmark::State& p_state) {
    City city(static_cast<int>(p_state.range()));
    city.Load();
    // Far above the largest city of 20000 blocks, so that the new ids are unique. The places are
    // free too: block 100000 lies at z = 375, while that city ends at z = 73.5.
    int number = 100'000;
    for (auto _ : p_state) city.builder().blockBuilderData->AddBlock(BlockDAO::Load(city.Describe(number++)), true);
}
// Each round leaves one more block behind. The fixed number of rounds limits the growth to 200
// blocks, so the results still belong to the stated sizes.
BENCHMARK(PlaceOneBlock)->Arg(500)->Arg(5000)->Arg(20000)->Iterations(200)->Unit(benchmark::kMicrosecond);

// Everything that the game does in a frame, up to the draw list.
static void FrameWithBlocks(benchmark::State& p_state) {
    City city(static_cast<int>(p_state.range()));
    city.Load();
    // The first frame after loading is not timed, since it can contain work that is done once for
    // new blocks.
    Frame::Run(1.f / 30);
    std::size_t draws = 0;
    for (auto _ : p_state) {
        Frame::Run(1.f / 30);
        DrawList list(*city.eye);
        for (const Renderer* renderer : Renderer::All()) list.Show(*renderer);
        list.Finish();
        draws = list.solids.size() + list.covers.size();
    }
    p_state.counters["draws"] = static_cast<double>(draws);
    // Counts the objects that are really in the container, which shows whether the requested
    // number of blocks was present during the measurement.
    p_state.counters["blocks"] = static_cast<double>(city.builder().container->children().size());
}
BENCHMARK(FrameWithBlocks)->Arg(500)->Arg(5000)->Arg(20000)->Unit(benchmark::kMillisecond);

}  // namespace game::building_benchmark
