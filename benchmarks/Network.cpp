// The cost of synchronising players, compared with the bare work on the same data.
#include <benchmark/benchmark.h>

#include <array>
#include <atomic>
#include <cstdlib>
#include <new>
#include <thread>

#include "engine/Frame.h"
#include "engine/data/Files.h"
#include "engine/gameserver/Network.h"
#include "engine/gameserver/Secrets.h"
#include "game/core/EventManager.h"
#include "game/core/ServerConfig.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerSync.h"
#include "game/net/sync/SFSSyncShooterAction.h"
#include "game/net/sync/SFSSyncTransform.h"
#include "server/Accounts.h"
#include "server/GameServer.h"

// Atomic because any thread of the program may allocate. Benchmarks read it before and after a
// call and add up the difference.
static std::atomic<std::int64_t> allocations = 0;
// Replaces the global operator for the whole program, so allocations inside the engine and the
// standard library count too. The default new[] forwards here as well.
[[gnu::noinline]] void* operator new(std::size_t p_size) {
    ++allocations;
    if (void* memory = std::malloc(p_size)) return memory;
    throw std::bad_alloc();
}
// Memory from malloc must go back through free, so both the plain and the sized form have to be
// replaced along with operator new.
[[gnu::noinline]] void operator delete(void* p_memory) noexcept { std::free(p_memory); }
[[gnu::noinline]] void operator delete(void* p_memory, std::size_t) noexcept { std::free(p_memory); }

namespace game {

namespace {

constexpr int PLAYERS = 100, RECORDS = 25;  // records per second

// The records of one second.
std::vector<Table> MakeRecords() {
    // Ordered by tick, then by player: record n belongs to player n % PLAYERS, and each multiple
    // of PLAYERS begins a new tick. Both benchmarks below count on this order.
    std::vector<Table> records;
    for (int i = 0; i < RECORDS; ++i)
        for (int player = 0; player < PLAYERS; ++player)
            records.push_back({{"id", Text("p", player, "==tr")},
                               {"i", 0.0f},
                               {"x", static_cast<float>(i)},
                               {"y", 0.0f},
                               {"z", static_cast<float>(player)},
                               {"rx", 0.0f},
                               {"ry", 0.0f},
                               {"rz", 0.0f},
                               {"rw", 1.0f},
                               {"sd", Text("p", player)}});
    return records;
}

// Feeds the records straight to the handler, with no server involved, and runs the frames in which
// the players follow them.
void OneSecondOf100Players(benchmark::State& p_state) {
    SFSManager::Initialise();
    // A common parent, so that one Destroy at the end removes all the players.
    SceneObject& players = SceneObject::Make("Players");
    for (int player = 0; player < PLAYERS; ++player)
        SFSSyncTransform::Sync(&SceneObject::Make("Player", players), Text("p", player), false, SFSSyncMode::INTERPOLATION);
    std::vector<Table> records = MakeRecords();
    float time = 1;
    std::int64_t allocated = 0;
    const auto runSecond = [&] {
        for (std::size_t i = 0; i < records.size(); ++i) {
            // MakeRecords leaves this field at 0. The stamp is 1.0001 for the first record and
            // carries on from one round to the next, since time lives outside the lambda.
            records[i]["i"] = time += 0.0001f;
            // Only the handler is counted; stamping the record and running the frame stay outside.
            const std::int64_t before = allocations;
            SFSManager::handlerSync().ReceivedSyncData(nullptr, records[i]);
            allocated += allocations - before;
            // True for records 0, 100, up to 2400, which makes 25 frames of 0.04 seconds, or one
            // second in all.
            if (i % PLAYERS == 0) Frame::Run(1.0f / RECORDS);
        }
    };
    // An untimed round first, so that what is allocated only once does not show up in the counter.
    runSecond();
    allocated = 0;
    for (auto _ : p_state) runSecond();
    // The sum over all iterations, not a mean: divide by the iterations, and by 2500 for a single
    // record.
    p_state.counters["allocations"] = static_cast<double>(allocated);
    players.Destroy();
    Frame::Run(0);
}
BENCHMARK(OneSecondOf100Players)->Unit(benchmark::kMicrosecond);

// The least that the same records demand: read each position, and once a tick move every place a
// fifth of the way to its target. Rotations are left out.
void OneSecondOf100PlayersBare(benchmark::State& p_state) {
    const std::vector<Table> records = MakeRecords();
    std::vector<Vector3> places(PLAYERS), targets(PLAYERS);
    for (auto _ : p_state)
        for (std::size_t i = 0; i < records.size(); ++i) {
            targets[i % PLAYERS] = {records[i].Get<float>("x"), records[i].Get<float>("y"), records[i].Get<float>("z")};
            // Blends once a tick, as often as the other benchmark runs a frame.
            if (i % PLAYERS > 0) continue;
            for (int player = 0; player < PLAYERS; ++player) places[player] = Lerp(places[player], targets[player], 0.2f);
            benchmark::DoNotOptimize(places.data());
        }
}
BENCHMARK(OneSecondOf100PlayersBare)->Unit(benchmark::kMicrosecond);

// A real server with the game logged in as "ann", and others in the same room. One of them alone would be disconnected for sending that much.
class Party {
public:
    // The accounts are committed and the storage closed at the end of the inner block, before the
    // server starts on the same folder. The server must in turn be running before its port can be
    // used for the address and the logins.
    Party() {
        const std::string folder = Files::dataFolder + "/server";
        Files::MakeFolder(folder);
        {
            Loop loop;
            server::Storage storage(folder + "/storage.db", loop, [] {});
            const std::string hash = HashPassword("secret-1", 4);
            server::Account{.name = "ann", .passwordHash = hash}.Write(storage);
            for (int i = 0; i < OTHERS; ++i) server::Account{.name = Text("bob", i), .passwordHash = hash}.Write(storage);
            storage.Commit();
        }
        gameServer = std::make_unique<server::GameServer>(server::ServerOptions{.folder = folder, .realms = ""});
        ServerConfig::WEB_HOST = Text("http://127.0.0.1:", gameServer->port());
        SFSManager::Initialise();
        // Has to come first, because this client creates the room that the others join by name.
        Enter(SFSManager::sfs(), "ann");
        for (int i = 0; i < OTHERS; ++i) Enter(others[static_cast<std::size_t>(i)], Text("bob", i));
    }

    // Events are handled on the calling thread, and once before the first check. There is no time
    // limit: if the condition never comes true, this never returns.
    static void Wait(ServerClient& p_client, const std::function<bool()>& p_isSo) {
        for (p_client.ProcessEvents(); !p_isSo(); p_client.ProcessEvents()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    // Must divide the number of messages in Burst without a remainder, as 1000 / 20 = 50 for each
    // client.
    static constexpr int OTHERS = 20;
    std::array<ServerClient, OTHERS> others;

private:
    // Each request is sent only after the reply to the one before has arrived, so on return the
    // client is connected, logged in and in the room.
    void Enter(ServerClient& p_client, const std::string& p_name) {
        ConnectConfig config;
        config.host = "127.0.0.1";
        config.port = gameServer->port();
        p_client.Connect(config);
        Wait(p_client, [&] { return p_client.isConnected(); });
        p_client.Login(p_name, "secret-1", "Default", {{"version", "1.10"}});
        Wait(p_client, [&] { return p_client.mySelf() != nullptr; });
        RoomSettings settings;
        settings.name = "Meadow";
        // Room for the others and the game itself, 21 in all.
        settings.maxUsers = OTHERS + 1;
        if (p_name == "ann") p_client.CreateRoom(settings, true);
        else p_client.JoinRoom(settings.name);
        Wait(p_client, [&] { return p_client.lastJoinedRoom() != nullptr; });
    }

    // Declared after the clients and therefore destroyed before them.
    std::unique_ptr<server::GameServer> gameServer;
};

// Times only how the game works off 1000 waiting messages in one call. Sending them and the two
// seconds of waiting are left out through the manual time.
void Burst(benchmark::State& p_state) {
    constexpr int MESSAGES = 1000;
    Party party;
    int received = 0;
    EventManager::AddListener(SFSEventId::RECEIVE_PUBLIC_MESSAGE, [&](const ServerEvent&) { ++received; });
    for (auto _ : p_state) {
        received = 0;
        for (int i = 0; i < MESSAGES / Party::OTHERS; ++i)
            for (ServerClient& other : party.others) other.SendPublicMessage("Hello");
        std::this_thread::sleep_for(std::chrono::seconds(2));  // until all of them wait for the next frame
        const auto begin = std::chrono::steady_clock::now();
        SFSManager::sfs().ProcessEvents();
        p_state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
        // Had some messages arrived late, the time would stand for less work than it claims, so
        // the run is given up.
        if (received != MESSAGES) return p_state.SkipWithError("some of them came later");
    }
}
// The number of iterations is fixed because the library would otherwise go by the short manual
// time and choose far too many, each of which waits two seconds.
BENCHMARK(Burst)->UseManualTime()->Iterations(3)->Unit(benchmark::kMicrosecond);

void BurstBare(benchmark::State& p_state) {
    // As many messages as in Burst, so that one iteration of each can be compared.
    const std::vector<std::string> messages(1000, "chat::Hello");
    for (auto _ : p_state)
        for (const std::string& message : messages) {
            // Skips the 6 characters of the prefix, which leaves "Hello" as a new string.
            std::string text = message.starts_with("chat::") ? message.substr(6) : "";
            benchmark::DoNotOptimize(text);
        }
}
BENCHMARK(BurstBare)->Unit(benchmark::kMicrosecond);

void ActionSentAndReplayed(benchmark::State& p_state) {
    SFSManager::Initialise();
    auto& channel = *SFSSyncData::Sync<SFSSyncShooterAction>(&SceneObject::Make("Channel"), "~~", true, true, SFSSyncMode::NONE);
    const Shared<ServerUser> bob = std::make_shared<ServerUser>();
    bob->name = "bob";
    // Replays a fixed text as if bob had sent it, with the fields "die", an empty one, "eve" and
    // 0.
    const auto replay = [&] { channel.ReceivedSyncText(bob, "die||eve|0"); };
    // The first replay is left out of both the time and the count.
    replay();
    std::int64_t allocated = 0;
    for (auto _ : p_state) {
        channel.SendDie("eve");
        // Taken after SendDie, so sending adds to the time but not to the allocations.
        const std::int64_t before = allocations;
        replay();
        allocated += allocations - before;
    }
    p_state.counters["allocations"] = static_cast<double>(allocated);
    channel.CallDestroy();
    Frame::Run(0);
}
BENCHMARK(ActionSentAndReplayed);

void ActionSentAndReplayedBare(benchmark::State& p_state) {
    for (auto _ : p_state) {
        // Joins and splits the same four fields, the counterparts of sending and replaying.
        const std::string text = Text("die", "|", "", "|", "eve", "|", 0.0f);
        std::string action, player, target;
        float damage = 0;
        ReadFields(text, "|", action, player, target, damage);
        benchmark::DoNotOptimize(damage);
    }
}
BENCHMARK(ActionSentAndReplayedBare);

}  // namespace

}  // namespace game
