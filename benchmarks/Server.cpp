// What players in one room cost the game server, which runs in a process of its own. Each moves ten times a second and is told of
// every move of all others.
#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <csignal>
#include <filesystem>
#include <numeric>

#include "engine/data/Files.h"
#include "engine/gameserver/Link.h"
#include "engine/gameserver/ServerRecords.h"
#include "server/Accounts.h"
#include "server/GameServer.h"

namespace engine {

namespace {

using namespace std::chrono_literals;

constexpr const char* PASSWORD = "secret-1";

std::int64_t Microseconds() { return std::chrono::duration_cast<std::chrono::microseconds>(Time::now().time_since_epoch()).count(); }
std::string NameOfPlayer(int p_number) { return Text("player", p_number); }

// How long moves were on their way, in tenths of a millisecond.
struct Delays {
    std::array<std::int64_t, 100'000> counts{};

    void Add(std::int64_t p_microseconds) { ++counts[static_cast<std::size_t>(std::clamp<std::int64_t>(p_microseconds / 100, 0, 99'999))]; }
    std::int64_t total() const { return std::accumulate(counts.begin(), counts.end(), std::int64_t{0}); }
    double Milliseconds(double p_part) const {  // so that this part of them was quicker
        auto rest = static_cast<std::int64_t>(static_cast<double>(total()) * p_part);
        std::size_t place = 0;
        while (place + 1 < counts.size() && (rest -= counts[place]) > 0) ++place;
        return static_cast<double>(place + 1) / 10;
    }
};

// The server's process.
class Process {
public:
    Process(const std::string& p_folder, int p_players) {
        int pipes[2];
        if (pipe(pipes) != 0 || (child = fork()) < 0) throw std::runtime_error("there is no second process");
        if (child == 0) {
            AddAccounts(p_folder, p_players);
            const server::GameServer server({.folder = p_folder, .realms = ""});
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
    static void AddAccounts(const std::string& p_folder, int p_players) {
        Files::MakeFolder(p_folder);
        Loop loop;
        server::Storage storage(p_folder + "/storage.db", loop, [] {});
        const std::string hash = HashPassword(PASSWORD, 4);
        for (int i = 0; i < p_players; ++i) server::Account{.name = NameOfPlayer(i), .passwordHash = hash}.Write(storage);
        storage.Keep();
    }

    pid_t child = 0;
};

// A player who does nothing but walk, so that hundreds of them leave the machine to the server.
class Walker final : public Link {
public:
    Walker(Loop& p_loop, int p_port, int p_number) : Link(1 << 20), loop(p_loop), number(p_number) { Connect(loop, "127.0.0.1", p_port); }

    bool isThere = false;
    Delays* delays = nullptr;

private:
    void Ask(const char* p_command, const Table& p_params) {
        Send(Pack(Message::REQUEST, {{"c", p_command}, {"p", p_params}}));
        Flush();
    }
    void OnOpened() override { Notify(Message::HELLO, {{"protocol", Message::PROTOCOL}, {"key", ""}}); }
    void OnMessage(Message& p_message) override {
        if (p_message.kind == Message::WELCOME) {
            GoOnFrom(p_message.params);
            Ask("login", {{"name", NameOfPlayer(number)}, {"password", PASSWORD}, {"zone", "Default"}, {"params", Table{{"version", "1.10"}}}});
        } else if (p_message.kind == static_cast<int>(ServerEventType::LOGIN)) {
            if (number == 0)
                Ask("createRoom", [] {
                    RoomSettings settings;
                    settings.name = "Plaza";
                    settings.maxUsers = 200;
                    Table table = settings.ToTable();
                    table["autoJoin"] = true;
                    return table;
                }());
            else Ask("joinRoom", {{"name", "Plaza"}, {"password", ""}, {"asSpectator", false}, {"toLeave", 0}});
        } else if (p_message.kind == static_cast<int>(ServerEventType::ROOM_JOIN)) {
            isThere = true;
            loop.After(std::chrono::microseconds(1000 * (number * 37 % 100)), [this] { Walk(); });  // not all at once
        } else if (p_message.kind == static_cast<int>(ServerEventType::EXTENSION_RESPONSE) && delays) {
            delays->Add(Microseconds() - p_message.params.Get<Table>("params").Get<std::int64_t>("t"));
        }
    }
    void OnLost(const std::string& p_reason) override { throw std::runtime_error("a player has been lost: " + p_reason); }
    void OnFault(const std::string& p_reason) override { throw std::runtime_error("a player was told nonsense: " + p_reason); }

    void Walk() {
        Ask("data.sd",
            {{"id", NameOfPlayer(number) + "==tr"}, {"i", 12.5f}, {"x", 1.25f}, {"y", 0.f}, {"z", 7.5f}, {"ry", 90.f}, {"t", Microseconds()}});
        if (++steps % 20 == 0) Notify(Message::PING, {{"time", std::int64_t{0}}});
        loop.After(100ms, [this] { Walk(); });
    }

    Loop& loop;
    const int number;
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
            std::this_thread::sleep_for(i == 0 ? 500ms : 10ms);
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
        std::this_thread::sleep_for(100ms);  // then nothing runs any more that could miss a walker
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

}  // namespace

}  // namespace engine
