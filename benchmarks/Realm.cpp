// The game with a real server: frames in the town with a crowd on the square, and visits to all realms.
#include <benchmark/benchmark.h>

#include <unistd.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <thread>

#include "engine/Application.h"
#include "engine/Frame.h"
#include "engine/data/Files.h"
#include "engine/gameserver/Loop.h"
#include "engine/gameserver/Secrets.h"
#include "engine/maths/Random.h"
#include "engine/object/Background.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Screen.h"
#include "engine/resources/Assets.h"
#include "engine/resources/Scenes.h"
#include "game/core/GameConfig.h"
#include "game/core/SceneLoader.h"
#include "game/core/ServerConfig.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/space/ShipControllers.h"
#include "game/world/space/SpaceRoomProcess.h"
#include "game/world/space/SpaceWorldController.h"
#include "server/Accounts.h"
#include "server/GameServer.h"

namespace game::realm_benchmark {

constexpr float FRAME = 1.f / 30;

// Runs frames until a condition holds. Each takes at least p_frame of real time, in which the server and the background jobs run.
void RunUntil(const std::function<bool()>& p_isSo, std::chrono::milliseconds p_frame = std::chrono::milliseconds(10)) {
    do {
        const auto end = std::chrono::steady_clock::now() + p_frame;
        Frame::Run(FRAME);
        std::this_thread::sleep_until(end);
    } while (!p_isSo());
}

// The game, logged in to a real server and standing in the town.
class Town {
public:
    Town() {
        std::filesystem::create_directories(folder);
        Files::dataFolder = folder;
        {
            Loop loop;
            server::Storage storage(folder + "/storage.db", loop, [] {});
            server::Account{.name = "ann", .passwordHash = HashPassword("secret-1", 4)}.Write(storage);
            storage.Commit();
        }
        gameServer = std::make_unique<server::GameServer>(server::ServerOptions{.folder = folder});
        ServerConfig::WEB_HOST = Text("http://127.0.0.1:", gameServer->port());
        SFSManager::Initialise();
        GameConfig::Initialise();
        bool isLoggedIn = false;
        EventListeners login;
        login.Add(SFSEventId::LOGIN, [&](const ServerEvent& p_event) { isLoggedIn = SFSExtensions::GetLoginStepComplete(p_event); });
        SFSManager::Login("ann", "secret-1", "Default", true);
        RunUntil([&] { return isLoggedIn; });
        PlayerManager::SetAvatarData(PlayerManager::GenerateRandomAvatarData());
        Scenes::Load("ScreenWorld");
        RunUntil([] { return WorldController::instance && WorldController::instance->isReady; });
    }
    ~Town() {
        SceneObject::Scene().DestroyChildren();
        Frame::Run(0);
        gameServer.reset();
        Files::Delete(folder);
    }

private:
    const std::string folder = "/tmp/town-" + ToHex(MakeKey(8));
    std::unique_ptr<server::GameServer> gameServer;
};

// Remote players who all keep running in circles in front of the camera. Their updates are put on the event bus as the connection
// would; Network.cpp measures the way there.
class Crowd {
public:
    explicit Crowd(int p_count) {
        const SceneObject& player = WorldController::instance->mainPlayer()->object();
        const std::string subRoom = WorldController::instance->currentSubRoom()->id;
        for (int i = 0; i < p_count; ++i) {
            const auto user = std::make_shared<ServerUser>();
            user->id = 1000 + i;
            user->name = Text("bob", i);
            user->variables = {{"a", PlayerManager::GenerateRandomAvatarData()->ToSFSObject()}, {"sr", subRoom}, {"rd", true}};
            const float angle = 137.5f * static_cast<float>(i), distance = 2 * std::sqrt(static_cast<float>(i));  // like the seeds of a sunflower
            runners.push_back({user, player.ToWorld(Vector3{0, 0, 12} + Quaternion::About(Vector3::UP, angle) * Vector3{0, 0, distance})});
            EventManager::DispatchEvent(SFSEventId::USER_ENTER_ROOM, user, SFSManager::currentRoom(), false);
            Tell(user, {"a", "sr", "rd"});
        }
    }

    void Move() {
        for (const auto& [user, center] : runners) {
            const Quaternion turn = Quaternion::About(Vector3::UP, Clock::time() * 120 + static_cast<float>(user->id) * 37);
            const Vector3 position = center - turn * Vector3::RIGHT * 1.5f;
            user->variables["i"] = static_cast<double>(Clock::time());
            user->variables["p"] = position;
            user->variables["r"] = turn;
            user->variables["t"] = position + turn * Vector3::FORWARD * 10;
            Tell(user, {"i", "p", "r", "t"});
        }
    }

private:
    static void Tell(const Shared<ServerUser>& p_user, const std::vector<std::string>& p_changed) {
        EventManager::DispatchEvent(SFSEventId::USER_VARIABLES_UPDATE, p_user, p_changed);
    }

    std::vector<std::pair<Shared<ServerUser>, Vector3>> runners;
};

struct DrawCounts {
    std::size_t picture = 0, shadows = 0;
};

// Creates the draw list for medium quality and a height of 720 pixels.
DrawCounts GatherDrawList(std::vector<Texel>& p_memory) {
    const Camera& camera = *Camera::Main();
    DrawList list(camera, ShadowCascade::Fit(camera, {-0.35f, 0.67f, -0.66f}, 2, 1024), std::move(p_memory), 720);
    for (const Renderer* renderer : Renderer::All())
        if (camera.layers.Has(renderer->object().layer)) list.Show(*renderer);
    list.Finish();
    DrawCounts counts{.picture = list.solids.size()};
    for (std::size_t i = 0; i < list.covers.size(); ++i)  // consecutive signs and labels are one batch
        counts.picture += !list.covers[i].flat || i == 0 || !list.covers[i - 1].flat;
    for (const auto& cascade : list.shadows) counts.shadows += cascade.size();
    p_memory = std::move(list.table);
    return counts;
}

// Measures frames up to the draw list, without the work of the graphics card.
void TownWithPlayers(benchmark::State& p_state) {
    const Town town;
    Random::Seed(1);  // the same clothes each time
    Crowd crowd(static_cast<int>(p_state.range(0)) - 1);
    std::vector<Texel> memory;
    DrawCounts draws;
    const auto runFrame = [&] {
        crowd.Move();
        Frame::Run(FRAME);
        draws = GatherDrawList(memory);
    };
    for (int i = 0; i < 90; ++i) {  // everybody runs a whole circle
        runFrame();
        Background::WaitForJobs();  // so that all levels of detail are there
    }
    for (auto _ : p_state) runFrame();
    p_state.counters["draw calls"] = static_cast<double>(draws.picture);
    p_state.counters["shadow draw calls"] = static_cast<double>(draws.shadows);
}
BENCHMARK(TownWithPlayers)->Arg(1)->Arg(50)->Arg(200)->Iterations(150)->Unit(benchmark::kMillisecond);

// Draws the frames, too, in a window as large as the part of 1280 by 720 pixels that the software renderer draws of the world. Without a display:
// xvfb-run build/benchmarks --benchmark_filter=DrawTownWithPlayers. The time is that of the thread that prepares the triangles.
void DrawTownWithPlayers(benchmark::State& p_state) {
    Screen::SetSize(768, 432);
    try {
        if (!Screen::isOpen()) Screen::OpenWindow("Benchmark");
    } catch (const std::runtime_error& error) {
        return p_state.SkipWithError(error.what());
    }
    const Town town;
    Random::Seed(1);  // the same clothes each time
    Crowd crowd(static_cast<int>(p_state.range(0)) - 1);
    Application::targetFrameRate = 1;  // so that the resolution stays
    const auto runFrame = [&] {
        crowd.Move();
        Frame::Run(FRAME);
    };
    for (int i = 0; i < 60; ++i) runFrame();
    for (auto _ : p_state) runFrame();
}
BENCHMARK(DrawTownWithPlayers)->Arg(1)->Arg(10)->Arg(20)->Arg(50)->Iterations(60)->Unit(benchmark::kMillisecond);

// The same for a ship that fires among all asteroids.
void SpaceWithAsteroids(benchmark::State& p_state) {
    const Town town;
    WorldRoomManager::SetNextRoom(WorldRoomManager::GetRoom("WorldSpace"));
    WorldRoomManager::LoadNextRoom();
    RunUntil([] { return SpaceWorldController::instance && SpaceWorldController::instance->isReady; });
    const SpaceRoomProcess& field = *SceneObject::FindFirst<SpaceRoomProcess>();
    RunUntil([&] { return std::cmp_equal(field.trackAsteroids.size(), field.asteroidConfig.numAsteroid); }, {});
    const auto weapon = SpaceWorldController::instance->mainPlayer()->weapon;
    std::vector<Texel> memory;
    DrawCounts draws;
    for (auto _ : p_state) {
        weapon->CheckAndShoot();
        Frame::Run(FRAME);
        draws = GatherDrawList(memory);
    }
    p_state.counters["draw calls"] = static_cast<double>(draws.picture);
}
BENCHMARK(SpaceWithAsteroids)->Iterations(150)->Unit(benchmark::kMillisecond);

// ---- Journeys

// Returns all realms with content and one of the player's own. The town, where the game starts, is last.
std::vector<Shared<WorldRoomVO>> AllRealms() {
    const PlayerData& me = *PlayerManager::playerData();
    SFSManager::handlerWorld().SendExtCreateWorld("ItemCreateWorld", {.name = "Home"});
    RunUntil([&] { return bool(me.GetFirstWorld()); });
    WorldRoomManager::GetPlayerRealmRoom()->SetWorldDAO(me.GetFirstWorld());
    std::vector<Shared<WorldRoomVO>> realms;
    for (const auto& room : Assets::FindAll<WorldRoomVO>("Data/WorldRoomVO"))
        if (room->mainPlayerPrefab && !room->isScene && room != WorldRoomManager::currentRoom) realms.push_back(room);
    realms.push_back(WorldRoomManager::currentRoom);
    return realms;
}

// Enters a realm at 30 Hz, and waits until the clouds of the loading screen have gone. If it were faster, the server would soon refuse the player,
// since it limits how often somebody arrives.
void Enter(const Shared<WorldRoomVO>& p_realm) {
    WorldRoomManager::SetNextRoom(p_realm);
    WorldRoomManager::LoadNextRoom();
    RunUntil([&] { return !SceneObject::FindFirst<SceneLoader>() && WorldRoomManager::currentRoom == p_realm && WorldController::instance->isReady; },
             std::chrono::milliseconds(33));
}

// The first visit to each realm at 30 Hz, without drawing: the seconds that a player waits, and the processor time of all threads.
void EnterRealms(benchmark::State& p_state) {
    const Town town;
    const auto realms = AllRealms();
    RunUntil([] { return !SceneObject::FindFirst<SceneLoader>(); });
    for (auto _ : p_state)
        for (const Shared<WorldRoomVO>& realm : realms) {
            const auto start = std::chrono::steady_clock::now();
            const std::clock_t processorStart = std::clock();
            Enter(realm);
            p_state.counters[realm->id] = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
            p_state.counters[realm->id + " CPU"] = static_cast<double>(std::clock() - processorStart) / CLOCKS_PER_SEC;
        }
}
BENCHMARK(EnterRealms)->Iterations(1)->Unit(benchmark::kSecond);

double ResidentMegabytes() {
    double size = 0, resident = 0;  // pages
    std::ifstream("/proc/self/statm") >> size >> resident;
    return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

// The resident memory in town after each round. Every realm is drawn once, so that its meshes and textures reach the graphics driver.
void RoundsThroughRealms(benchmark::State& p_state) {
    Screen::OpenHidden(1280, 720);
    Screen::isHeld = true;
    const Town town;
    Screen::quality = 1;  // as in a window that is drawn in software; the game has begun with the best
    const auto realms = AllRealms();
    RunUntil([] { return !SceneObject::FindFirst<SceneLoader>(); });
    int round = 0;
    for (auto _ : p_state) {
        for (const Shared<WorldRoomVO>& realm : realms) {
            Enter(realm);
            Screen::isHeld = false;
            Screen::Draw();
            Screen::TakePicture();
            Screen::isHeld = true;
        }
        p_state.counters[Text("MB after round ", ++round)] = ResidentMegabytes();
    }
}
BENCHMARK(RoundsThroughRealms)->Iterations(10)->Unit(benchmark::kSecond);

}  // namespace game::realm_benchmark
