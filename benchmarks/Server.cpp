// The game server under load, in a process of its own: the cost of a crowd in one room, and how long a hostile client can make others wait.
#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <csignal>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <map>
#include <numeric>
#include <queue>

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/gameserver/Link.h"
#include "engine/gameserver/ServerRecords.h"
#include "server/Accounts.h"
#include "server/Command.h"
#include "server/GameServer.h"

namespace engine {

namespace {

using namespace std::chrono_literals;

constexpr const char* PASSWORD = "secret-1";

std::int64_t Microseconds() { return std::chrono::duration_cast<std::chrono::microseconds>(Time::now().time_since_epoch()).count(); }
std::string NameOfPlayer(int p_number) { return Text("player", p_number); }

// The latencies of moves, in tenths of a millisecond.
struct Delays {
    std::array<std::int64_t, 100'000> counts{};

    void Add(std::int64_t p_microseconds) { ++counts[static_cast<std::size_t>(std::clamp<std::int64_t>(p_microseconds / 100, 0, 99'999))]; }
    std::int64_t total() const { return std::accumulate(counts.begin(), counts.end(), std::int64_t{0}); }
    double Milliseconds(double p_part) const {  // the latency at a percentile, given as a fraction
        auto rest = static_cast<std::int64_t>(static_cast<double>(total()) * p_part);
        std::size_t place = 0;
        while (place + 1 < counts.size() && (rest -= counts[place]) > 0) ++place;
        return static_cast<double>(place + 1) / 10;
    }
};

// The server's process.
class Process {
public:
    using Prepare = void (*)(server::Storage&);

    Process(const std::string& p_folder, int p_players, Prepare p_prepare = nullptr) {
        int pipes[2];
        if (pipe(pipes) != 0 || (child = fork()) < 0) throw std::runtime_error("there is no second process");
        if (child == 0) {
            AddAccounts(p_folder, p_players, p_prepare);
            const server::GameServer server({.folder = p_folder, .isForOthers = true, .realms = ""});
            const int own = server.port();
            if (write(pipes[1], &own, sizeof(own)) == sizeof(own)) pause();
            _exit(0);
        }
        if (read(pipes[0], &port, sizeof(port)) != sizeof(port)) throw std::runtime_error("the server has failed");
        for (const int end : pipes) close(end);
    }
    ~Process() {
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
    }

    double seconds() const {  // of processor time
        const std::string stat = Files::Read(Text("/proc/", child, "/stat"));
        const auto fields = Split(std::string_view(stat).substr(stat.rfind(')') + 2), " ");
        return static_cast<double>(FromText<std::int64_t>(fields[11]) + FromText<std::int64_t>(fields[12])) /
               static_cast<double>(sysconf(_SC_CLK_TCK));
    }
    double kilobytes() const {
        const std::string pages = Files::Read(Text("/proc/", child, "/statm"));
        return static_cast<double>(FromText<std::int64_t>(Split(pages, " ")[1]) * sysconf(_SC_PAGESIZE)) / 1024;
    }

    int port = 0;

private:
    static void AddAccounts(const std::string& p_folder, int p_players, Prepare p_prepare) {
        Files::MakeFolder(p_folder);
        Loop loop;
        server::Storage storage(p_folder + "/storage.db", loop, [] {});
        const std::string hash = HashPassword(PASSWORD, 4);
        for (int i = 0; i < p_players; ++i) server::Account{.name = NameOfPlayer(i), .passwordHash = hash}.Write(storage);
        if (p_prepare) p_prepare(storage);
        storage.Commit();
    }

    pid_t child = 0;
};

// A minimal client, so that hundreds of them leave enough processor time to the server.
class Bot : public Link {
public:
    Bot(Loop& p_loop, int p_port, int p_number, const char* p_host = "127.0.0.1") : Link(64 << 20), loop(p_loop), number(p_number) {
        Connect(loop, p_host, p_port);
    }

    void Ask(const char* p_command, const Table& p_params) {
        Send(Pack(Message::REQUEST, {{"c", p_command}, {"p", p_params}}));
        Flush();
    }

protected:
    virtual void OnEvent(ServerEventType p_type, const Table& p_params) = 0;
    void EnterPlaza() {  // which the first player opens
        if (number > 0) return Ask("joinRoom", {{"name", "Plaza"}, {"password", ""}, {"asSpectator", false}});
        Table room = RoomSettings{.name = "Plaza", .maxUsers = 200}.ToTable();
        room["autoJoin"] = true;
        Ask("createRoom", room);
    }
    void OnLost(const std::string& p_reason) override { throw std::runtime_error("a player has been lost: " + p_reason); }

    Loop& loop;
    const int number;

private:
    void OnOpened() override { Notify(Message::HELLO, {{"protocol", Message::PROTOCOL}, {"key", ""}}); }
    void OnMessage(Message& p_message) override {
        if (!p_message.isControl()) return OnEvent(static_cast<ServerEventType>(p_message.kind), p_message.params);
        if (p_message.kind != Message::WELCOME) return;
        ResumeFrom(p_message.params);
        Ask("login", {{"name", NameOfPlayer(number)}, {"password", PASSWORD}, {"zone", "Default"}, {"params", Table{{"version", "1.10"}}}});
    }
    void OnFault(const std::string& p_reason) override { throw std::runtime_error("a player was told nonsense: " + p_reason); }
};

// ---- A crowd. Each player moves ten times a second, and receives every move of all the others.

class Walker final : public Bot {
public:
    using Bot::Bot;

    Delays* delays = nullptr;

private:
    void OnEvent(ServerEventType p_type, const Table& p_params) override {
        if (p_type == ServerEventType::LOGIN) EnterPlaza();
        if (p_type == ServerEventType::ROOM_JOIN) loop.After(1ms * (number * 37 % 100), [this] { Walk(); });  // not all at once
        if (p_type == ServerEventType::EXTENSION_RESPONSE && p_params.Get<std::string>("cmd") == "data.sd" && delays)
            delays->Add(Microseconds() - p_params.Get<Table>("params").Get<std::int64_t>("t"));
    }

    void Walk() {
        Ask("data.sd",
            {{"id", NameOfPlayer(number) + "==tr"}, {"i", 12.5f}, {"x", 1.25f}, {"y", 0.f}, {"z", 7.5f}, {"ry", 90.f}, {"t", Microseconds()}});
        if (++steps % 20 == 0) Notify(Message::PING, {{"time", std::int64_t{0}}});
        loop.After(100ms, [this] { Walk(); });
    }

    int steps = 0;
};

void PlayersInOneRoom(benchmark::State& p_state) {
    const int count = static_cast<int>(p_state.range(0));
    const std::string folder = Text(std::filesystem::temp_directory_path().string(), "/measured-server-", getpid());
    for (auto _ : p_state) {
        Process server(folder, count);
        const double emptyKilobytes = server.kilobytes();
        constexpr int THREADS = 3;
        std::array<Delays, THREADS> delays;
        std::array<LoopThread, THREADS> threads;
        std::vector<std::unique_ptr<Walker>> walkers(static_cast<std::size_t>(count));
        for (int i = 0; i < count; ++i) {
            Loop& loop = threads[static_cast<std::size_t>(i % THREADS)].loop;
            loop.Post([&, i] { walkers[static_cast<std::size_t>(i)] = std::make_unique<Walker>(loop, server.port, i); });
            std::this_thread::sleep_for(i == 0 ? 2000ms : 10ms);
        }
        std::this_thread::sleep_for(2s);
        const auto measure = [&](bool p_isOn) {
            for (int i = 0; i < count; ++i)
                threads[static_cast<std::size_t>(i % THREADS)].loop.Post([&, i, p_isOn] {
                    walkers[static_cast<std::size_t>(i)]->delays = p_isOn ? &delays[static_cast<std::size_t>(i % THREADS)] : nullptr;
                });
        };
        constexpr double SECONDS = 10;
        const double secondsBefore = server.seconds();
        measure(true);
        std::this_thread::sleep_for(std::chrono::duration<double>(SECONDS));
        measure(false);
        const double seconds = server.seconds() - secondsBefore;
        const double kilobytes = server.kilobytes() - emptyKilobytes;
        for (LoopThread& thread : threads) thread.loop.Stop();
        std::this_thread::sleep_for(100ms);  // so that no pending task uses a bot that is about to be destroyed
        for (const Delays& others : {delays[1], delays[2]})
            for (std::size_t i = 0; i < others.counts.size(); ++i) delays[0].counts[i] += others.counts[i];

        p_state.counters["told"] = static_cast<double>(delays[0].total()) / (SECONDS * 10 * count * (count - 1));
        p_state.counters["median_ms"] = delays[0].Milliseconds(0.5);
        p_state.counters["99%_ms"] = delays[0].Milliseconds(0.99);
        p_state.counters["worst_ms"] = delays[0].Milliseconds(1);
        p_state.counters["cpu%"] = 100 * seconds / SECONDS;
        p_state.counters["cpu%_each"] = 100 * seconds / SECONDS / count;
        p_state.counters["KB_each"] = kilobytes / count;
    }
    Files::Delete(folder);
}
BENCHMARK(PlayersInOneRoom)->Arg(50)->Arg(100)->Arg(200)->Iterations(1)->Unit(benchmark::kSecond);

// ---- A crowd on a line that cannot carry all its steps. docs/benchmarks.md shows how to limit it.

// A player who walks about in a town, as the game sends it, and asks the server something every second.
class Stroller final : public Bot {
public:
    using Bot::Bot;

    std::vector<double> answers;  // milliseconds

private:
    void OnEvent(ServerEventType p_type, const Table& p_params) override {
        if (p_type == ServerEventType::LOGIN) EnterPlaza();
        if (p_type == ServerEventType::ROOM_JOIN) loop.After(1ms * (number * 37 % 1000), [this] { Walk(); });  // not all at once
        if (p_type == ServerEventType::EXTENSION_RESPONSE && p_params.Get<std::string>("cmd") == "event.getEvents") {
            answers.push_back(static_cast<double>(Microseconds() - asked.front()) / 1000);
            asked.pop();
        }
    }

    void Walk() {
        constexpr int STEPS_PER_SECOND = 15;
        const float angle = static_cast<float>(number + steps) / 30;
        const Vector3 place(static_cast<float>(number % 10) * 6 + 5 * std::cos(angle), 38.25f,
                            static_cast<float>(number / 10) * 6 + 5 * std::sin(angle));
        Ask("setUserVariables", {{"i", static_cast<double>(steps) / 10}, {"p", RoundToHundredths(place)}, {"r", Text("0,", steps % 360, ",0")}});
        if (++steps % STEPS_PER_SECOND == 0) {
            asked.push(Microseconds());
            Ask("event.getEvents", {});
            Notify(Message::PING, {{"time", std::int64_t{0}}});
        }
        loop.After(1000ms / STEPS_PER_SECOND, [this] { Walk(); });
    }

    int steps = 0;
    std::queue<std::int64_t> asked;  // answers come in order
};

void CrowdOnASlowLine(benchmark::State& p_state) {
    constexpr int COUNT = 100, MTU = 1500;
    int mtu = 0;
    std::ifstream("/sys/class/net/lo/mtu") >> mtu;
    if (mtu != MTU) return p_state.SkipWithError("there is no slow line: docs/benchmarks.md shows how to make one");
    const std::string folder = Text(std::filesystem::temp_directory_path().string(), "/strolled-server-", getpid());
    for (auto _ : p_state) {
        const Process server(folder, COUNT);
        LoopThread thread;
        std::vector<std::unique_ptr<Stroller>> strollers;
        for (int i = 0; i < COUNT; ++i) {
            const char* host = i == 0 ? "127.0.0.2" : "127.0.0.1";  // the first one may get a slower line than the others
            thread.loop.Post([&, i, host] { strollers.push_back(std::make_unique<Stroller>(thread.loop, server.port, i, host)); });
            std::this_thread::sleep_for(i == 0 ? 2000ms : 200ms);  // a handshake takes its time while others walk
        }
        std::this_thread::sleep_for(std::chrono::seconds(p_state.range(0)));
        thread.loop.Stop();
        std::this_thread::sleep_for(100ms);  // so that no pending task uses a bot that is about to be destroyed

        std::vector<double> last;  // the answers of the last ten seconds
        for (const auto& stroller : strollers) {
            last.insert(last.end(), stroller->answers.end() - std::min<std::ptrdiff_t>(std::ssize(stroller->answers), 10), stroller->answers.end());
            if (stroller == strollers.front()) p_state.counters["worst_of_first_ms"] = std::ranges::max(last);
        }
        std::ranges::sort(last);
        p_state.counters["answers"] = static_cast<double>(last.size());
        p_state.counters["median_ms"] = last.at(last.size() / 2);
        p_state.counters["99%_ms"] = last.at(last.size() * 99 / 100);
    }
    Files::Delete(folder);
}
BENCHMARK(CrowdOnASlowLine)->Arg(600)->Iterations(1)->Unit(benchmark::kSecond);

// ---- One hostile client

// Answers with the processor time of the server's thread. The difference between two consecutive probes is the wait that the server itself causes,
// however busy the machine is.
Table Probe(server::Call&) {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return {{"ms", static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6}};
}
COMMAND("benchmark.probe", Probe)

class Prober final : public Bot {
public:
    using Bot::Bot;

    double worstProcessorTime = 0, worstRoundTrip = 0;  // milliseconds

private:
    void OnEvent(ServerEventType p_type, const Table& p_params) override {
        const bool isAnswer = p_type == ServerEventType::EXTENSION_RESPONSE && p_params.Get<std::string>("cmd") == "benchmark.probe";
        if (!isAnswer && p_type != ServerEventType::LOGIN) return;
        if (isAnswer) {
            const double now = p_params.Get<Table>("params").Get<double>("ms");
            if (lastProbe > 0) worstProcessorTime = std::max(worstProcessorTime, now - lastProbe);
            worstRoundTrip = std::max(worstRoundTrip, static_cast<double>(Microseconds() - asked) / 1000);
            lastProbe = now;
        }
        loop.After(3ms, [this] {  // stays within the request rate limit
            asked = Microseconds();
            Ask("benchmark.probe", {});
        });
    }

    double lastProbe = 0;
    std::int64_t asked = 0;
};

Table RoomWith(const Table& p_variables) {
    Table room =
        RoomSettings{.name = Text("Room", p_variables.size()), .isGame = true, .maxUsers = 200, .maxVariables = 1000, .variables = p_variables}
            .ToTable();
    room["autoJoin"] = true;
    return room;
}

// A client that attacks after the login, usually in a room of its own, and again after each response.
class Attacker final : public Bot {
public:
    struct Attack {
        const char* command;
        Table params;
        int burst;  // the number of simultaneous requests
    };

    Attacker(Loop& p_loop, int p_port, const Attack& p_attack) : Bot(p_loop, p_port, 0), attack(p_attack) {}

    int responses = 0;

private:
    void OnEvent(ServerEventType p_type, const Table&) override {
        const bool isLogin = p_type == ServerEventType::LOGIN;
        if (!isLogin && p_type != ServerEventType::EXTENSION_RESPONSE) return;
        responses += !isLogin;
        const bool isMachine = std::string_view(attack.command) == "wp.updateSpawnMachine";  // there are none in such rooms
        if (isLogin && !isMachine) Ask("createRoom", RoomWith({}));
        for (int i = 0; i < (isLogin ? attack.burst : 1); ++i) Ask(attack.command, attack.params);
    }
    void OnLost(const std::string&) override {}

    const Attack& attack;
};

// The attacker owns as much as a player can: a realm full of blocks and terrain, and 2 MB of machines.
void FillAttackersAccount(server::Storage& p_storage) {
    p_storage.Write("realm", "PW_player0_1", {{"i", "PW_player0_1"}, {"ow", "player0"}});
    for (int i = 0; i < 20'000; ++i) {
        Table block{{"wi", "PW_player0_1"}, {"id", Text("player0_", i)}, {"i", "Block_Cube"}, {"c", std::string(80, 'c')}};
        for (const char* key : {"x", "y", "z", "rx", "ry", "rz", "sx", "sy", "sz"}) block[key] = static_cast<float>(i % 500);
        p_storage.Write("block", Text("PW_player0_1/player0_", i), block);
    }
    for (int i = 0; i < 256; ++i) p_storage.Write("terrain", Text("PW_player0_1/", i), {{"d", Value::Bytes(32'000)}});
    for (int i = 0; i < 16; ++i)
        p_storage.Write("machine", Text("player0/player0_mc_", i),
                        {{"i", Text("player0_mc_", i)}, {"d", "{}"}, {"ic", Value::Bytes(120'000)}, {"created", Value(std::int64_t{i})}});
}

Table ManyVariables(int p_count) {
    std::vector<Table::Entry> entries;
    for (int i = 0; i < p_count; ++i) entries.emplace_back(ToText(i), nullptr);
    return Table(entries);
}

void HostileClient(benchmark::State& p_state, const Attacker::Attack& p_attack) {
    const std::string folder = Text(std::filesystem::temp_directory_path().string(), "/attacked-server-", getpid());
    for (auto _ : p_state) {
        const Process server(folder, 2, FillAttackersAccount);
        std::unique_ptr<Prober> prober;
        std::unique_ptr<Attacker> attacker;
        Loop probing, attacking;
        probing.Post([&] { prober = std::make_unique<Prober>(probing, server.port, 1); });
        attacking.After(1s, [&] { attacker = std::make_unique<Attacker>(attacking, server.port, p_attack); });
        for (Loop* loop : {&probing, &attacking}) loop->After(5s, [loop] { loop->Stop(); });
        std::thread thread([&] { attacking.Run(); });
        probing.Run();
        thread.join();

        p_state.counters["responses"] = attacker->responses;
        p_state.counters["worst_cpu_ms"] = prober->worstProcessorTime;
        p_state.counters["worst_wall_ms"] = prober->worstRoundTrip;
        prober.reset();
        attacker.reset();
    }
    Files::Delete(folder);
}

#define ATTACK(name, ...) BENCHMARK_CAPTURE(HostileClient, name, Attacker::Attack{__VA_ARGS__})->Iterations(1)->Unit(benchmark::kSecond)
ATTACK(Nothing, "event.getEvents", {}, 0);
ATTACK(SmallRequests, "player.useCoin", {{"cn", 0}}, 1500);
ATTACK(LoadMachines, "player.getData", {}, 2);
ATTACK(SaveMachines, "wp.updateSpawnMachine", {{"id", "player0_mc_0"}, {"d", "{}"}, {"ic", Value::Bytes(180'000)}}, 100);
ATTACK(TwelveThousandVariables, "setUserVariables", ManyVariables(12'000), 300);
ATTACK(FiveHundredVariables, "setUserVariables", ManyVariables(500), 1500);
ATTACK(LoadFullRealm, "world.loadAll", {{"id", "PW_player0_1"}}, 1);
ATTACK(ResetFullRealm, "world.resetWorld", {{"i", "PW_player0_1"}}, 20);

// ---- The largest possible request for every command

constexpr const char* REALM = "PW_player0_1";

std::string Padding(std::size_t p_size) { return std::string(p_size, 'x'); }
Value::List Repeat(int p_count, const Value& p_value) { return Value::List(static_cast<std::size_t>(p_count), p_value); }

template <class Make> Table MakeTable(int p_count, Make p_make) {
    std::vector<Table::Entry> entries;
    for (int i = 0; i < p_count; ++i) entries.emplace_back(Text("variable", i), p_make(i));
    return Table(std::move(entries));
}

// A blueprint with that many blocks, each of a different kind.
std::string Blueprint(int p_blocks) {
    Value::List blocks;
    for (int i = 0; i < p_blocks; ++i) blocks.push_back(Table{{"i", ToText(i)}});
    return ToJson(Table{{"os", blocks}});
}

// The requests by command. Commands that are not listed get thousands of values that they do not read.
std::multimap<std::string_view, Table> LargestRequests() {
    const Table values{{"a", Repeat(3900, 0)}}, texts = MakeTable(490, [](int) { return Padding(100); });
    const Table realm{{"id", REALM}, {"i", REALM}, {"n", "Home"}, {"pm", 3}, {"tp", 3}, {"bp", 3}, {"mp", 3}, {"cp", 3}};
    const Table player{{"ur", "player1"}, {"name", "player1"}, {"id", "player1"}, {"isBlocked", true}};
    const Table machine{{"id", "player0_mc_0"}, {"ic", Value::Bytes(40'000)}};
    const auto withBlueprint = [&](const std::string& p_blueprint) {
        Table changed = machine;
        changed["d"] = p_blueprint;
        return changed;
    };
    const auto repeatText = [](int p_count, std::string_view p_text) {
        std::string repeated;
        for (int i = 0; i < p_count; ++i) repeated += p_text;
        return repeated;
    };
    Table block{{"wi", REALM}, {"id", "player0_5"}, {"i", "Block_Wood"}, {"c", Padding(80)}};
    for (const char* number : {"x", "y", "z", "rx", "ry", "rz", "sx", "sy", "sz"}) block[number] = 1.f;
    Value::Bytes ground(20);
    for (int column = 0; column < 32 * 32; ++column) {
        ground.insert(ground.end(), {6, 0, 0, 0});
        for (int run = 0; run < 6; ++run) ground.insert(ground.end(), {33, 5, 0, 0});
    }
    Value::List roomVariables;
    for (int i = 0; i < 950; ++i) roomVariables.push_back(Table{{"n", Text("variable", i)}, {"ty", 1}, {"d", true}});

    std::multimap<std::string_view, Table> requests{
        {"setUserVariables", values},
        {"setUserVariables", MakeTable(250, [](int) { return Padding(200); })},
        {"setRoomVariables", texts},
        {"setRoomVariables", MakeTable(490, [](int) { return nullptr; })},
        {"data.ur", {{"rm", 0}, {"d", roomVariables}}},
        {"setBuddyVariables", MakeTable(20, [](int) { return Padding(350); })},
        {"player.updateAvatar", values},
        {"player.updateAvatar", texts},
        {"player.updateShip", texts},
        {"createRoom", RoomWith(MakeTable(490, [](int) { return Padding(80); }))},
        {"findRooms",
         {{"expression", Repeat(20, Table{{"n", "none"}, {"lg", 0}, {"ty", 0}, {"mt", "="}, {"d", 1}})}, {"groupId", "default"}, {"limit", 100}}},
        {"joinRoom", {{"name", "Hers"}, {"password", ""}, {"asSpectator", false}}},
        {"publicMessage", {{"message", Padding(60'000)}}},
        {"publicMessage", {{"message", ""}, {"data", values}}},
        {"data.sd", values},
        {"game.playerInGame", {{"ur", texts}}},
        {"game.playerInGame", {{"ur", Table{{"a", Repeat(1900, 0)}}}}},
        {"wp.plHoldItem", {{"trg", true}, {"hddt", values}}},
        {"wp.plLockpos", {{"trg", true}, {"lkdt", values}}},
        {"tk.cr", MakeTable(490, [](int) { return Padding(500); })},
        {"tk.ts", texts},
        {"player.craftingItem", {{"ri", ""}, {"i", "Recipe_Brick"}, {"p", Repeat(3900, "Material_Clay")}}},
        {"player.updatePet", {{"ii", "1"}, {"i", Repeat(1000, "x")}}},
        {"inviteUsers", {{"seconds", 1}, {"users", Repeat(3000, 2)}, {"params", Table()}}},
        {"inviteUsers", {{"seconds", 1}, {"users", Repeat(50, 2)}, {"params", Table{{"a", Padding(7000)}}}}},
        {"wp.updateSpawnMachine", withBlueprint(Blueprint(500))},
        {"wp.updateSpawnMachine", withBlueprint(Blueprint(12'000))},
        {"wp.updateSpawnMachine", withBlueprint(Text(R"({"os":[)", repeatText(50'000, "{},"), "]}"))},
        {"wp.updateSpawnMachine", withBlueprint(Text("{", repeatText(25'000, R"("":0,)"), "}"))},
        {"wp.updateSpawnMachine", withBlueprint(Text(R"({"os":)", repeatText(150'000, "1"), "}"))},
        {"wp.removeMachine", machine},
        {"world.ba", block},
        {"world.bu", block},
        {"world.bd", block},
        {"world.br", block},
        {"world.updateTerrainChunk", {{"id", REALM}, {"x", 0}, {"y", 0}, {"z", 0}, {"d", ground}}}};
    for (const char* command :
         {"world.updateSetting", "world.loadAll", "world.resetWorld", "world.removeWorld", "world.dt", "player.joinPlayerWorld"})
        requests.emplace(command, realm);
    for (const char* command : {"addBuddy", "blockBuddy", "removeBuddy", "buddy.addBuddy", "buddy.acceptBuddy", "buddy.blockBuddy",
                                "buddy.unblockBuddy", "buddy.removeBuddy", "buddy.rejectBuddy", "player.getPlayerWorld", "player.reportUser"})
        requests.emplace(command, player);
    for (const std::string_view command : server::Command::Names())
        if (!requests.contains(command)) requests.emplace(command, values);
    return requests;
}

// Gives the attacker as much data as possible, and lets sixty others build in the realm.
void FillEverything(server::Storage& p_storage) {
    FillAttackersAccount(p_storage);
    Table profile{{"name", "x"}, {"isEquipped", true}, {"avatar", Padding(60'000)}, {"ship", Padding(60'000)}};
    Value::List counters, items;
    for (int i = 0; i < 2000; ++i) counters.push_back(Table{{"id", Text("Game|", Padding(80), i)}, {"a", 1.0}});
    for (int i = 0; i < 1000; ++i) items.push_back(Table{{"i", Text("Block_Wood", i ? ToText(i) : "")}, {"a", 100}});
    profile["track"] = counters;
    profile["inventory"] = items;
    Table relations;
    for (int i = 0; i < 400; ++i) relations[Text("buddy", i)] = Table{{"n", "x"}, {"rq", false}, {"acp", true}, {"bl", false}};
    for (int i = 0; i < 62; ++i) {
        p_storage.Write("player", NameOfPlayer(i), profile);
        p_storage.Write("buddies", NameOfPlayer(i), relations);
        p_storage.Write("usedItems", Text(REALM, "/", NameOfPlayer(i)), {{"Block_Wood", 1}});
    }
}

void LargestRequestOfEveryCommand(benchmark::State& p_state) {
    constexpr auto TIME_FOR_EACH = 400ms;
    const std::string folder = Text(std::filesystem::temp_directory_path().string(), "/swept-server-", getpid());
    for (auto _ : p_state) {
        const Process server(folder, 2, FillEverything);
        LoopThread probing, attacking;
        std::unique_ptr<Prober> prober;
        std::unique_ptr<Attacker> attacker;
        probing.runner.Call([&] { prober = std::make_unique<Prober>(probing.loop, server.port, 1); });
        std::this_thread::sleep_for(1s);
        std::multimap<double, std::string_view, std::greater<>> waits;
        for (const auto& [command, params] : LargestRequests()) {
            const Attacker::Attack attack{command.data(), params, 3};
            attacking.runner.Call([&] { attacker = std::make_unique<Attacker>(attacking.loop, server.port, attack); });
            std::this_thread::sleep_for(TIME_FOR_EACH);
            attacking.runner.Call([&] { attacker.reset(); });
            probing.runner.Call([&] { waits.emplace(std::exchange(prober->worstProcessorTime, 0), command); });
        }
        for (LoopThread* thread : {&probing, &attacking}) thread->loop.Stop();
        std::this_thread::sleep_for(100ms);  // so that no pending task uses the prober, which is about to be destroyed
        prober.reset();

        std::string longest;
        for (auto wait = waits.begin(); wait != std::next(waits.begin(), 10); ++wait)
            longest += Text(wait->second, " ", std::lround(wait->first), ", ");
        p_state.SetLabel(longest);
        p_state.counters["worst_cpu_ms"] = waits.begin()->first;
    }
    Files::Delete(folder);
}
BENCHMARK(LargestRequestOfEveryCommand)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace

}  // namespace engine
