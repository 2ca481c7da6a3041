/*
 * Runs a game server and the games of its players on a simulated clock, which Tick moves forward.
 * The constructor sets the clock and the random seed before it starts the server. Starting and
 * quitting change the list of players that Tick goes through. Errors logged by a game reach
 * CheckErrors, which throws and notes the player, so that ExplainFailure can describe the right
 * screen.
 */
#include "playthrough/director/Simulation.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "engine/data/Files.h"
#include "engine/data/Log.h"
#include "engine/data/Time.h"
#include "engine/gameserver/Loop.h"
#include "engine/maths/Random.h"
#include "playthrough/Task.h"

namespace playthrough {

// Creates a folder, in memory if possible, since the game syncs its files to the disk, which is slow.
static std::string MakeTemporaryFolder() {
    // mkdtemp replaces the six X in place, so the path has to be a writable string, and holds the
    // real name afterwards.
    std::string path = Text(Files::Exists("/dev/shm") ? "/dev/shm" : std::filesystem::temp_directory_path().string(), "/playthrough-XXXXXX");
    if (!mkdtemp(path.data())) throw std::runtime_error(path + " cannot be made");
    return path;
}

Simulation::Simulation(const Options& p_options) : options(p_options), dataFolder(MakeTemporaryFolder()) {
    constexpr std::int64_t START = 1'906'711'200'000;  // Monday, 3 June 2030, 10:00 UTC
    Time::Simulate(START);
    setenv("TZ", "UTC", 1);  // so that days end at the same time on every machine
    Random::Seed(static_cast<std::uint64_t>(options.seed));
    Files::MakeFolder(options.outFolder);
    // Results of an earlier run are removed, so that a log or picture found later belongs to this
    // one.
    for (const char* pattern : {"*.game.log", "failure.png"})
        for (const std::string& file : Files::List(options.outFolder, pattern)) Files::Delete(file);
    serverOptions.folder = dataFolder + "/server";
    StartServer();
}

Simulation::~Simulation() {
    // The games go before the server, and the folder goes last because it holds the files of both.
    players.clear();
    StopServer();
    Files::Delete(dataFolder);
}

// ---- Time

void Simulation::Tick() {
    ++ticks;
    Time::Advance(TICK);
    Time::SkipTimeOfDay(skipped);
    LoopRunner::RunSimulated();
    for (const auto& player : players) {
        player->Ask(Request::TICK, {{"skip", skipped.count()}});
        LoopRunner::RunSimulated();
        CheckErrors(*player);
    }
    // Reset only after the loop, since each player has to be told the whole skip.
    skipped = {};
    // Erasing inside the loop would break its iteration. Here the last errors of an ended game
    // have been checked as well.
    std::erase_if(players, [](const auto& p_player) { return p_player->hasEnded; });
    if (countLoggedErrors() > 0) throw std::runtime_error("The server has logged an error.");
}

// Skips before the same tick add up: two of 60 s make 120 s. They do not count in seconds(), which
// is made from ticks alone.
void Simulation::Skip(std::chrono::seconds p_time) { skipped += p_time; }
double Simulation::seconds() const { return static_cast<double>(ticks) / TICKS_PER_SECOND; }

void Simulation::Finish() {
    // This drops games that have already ended, for which QuitPlayer would throw.
    Tick();
    while (!players.empty()) QuitPlayer(std::string(players.back()->name));
}

// ---- The server

// Copies a file to the server's folder and restarts the server. The port stays the same, so that players can reconnect.
void Simulation::GiveServerFile(const std::string& p_path) {
    StopServer();
    Files::Write(Text(serverOptions.folder, "/", std::filesystem::path(p_path).filename().string()), Files::Read(p_path));
    StartServer();
}

void Simulation::StartServer() {
    if (gameServer) throw std::runtime_error("The server is running already.");
    gameServer = std::make_unique<server::GameServer>(serverOptions);
    // Kept for the next start, which then asks for the same port.
    serverOptions.port = gameServer->port();
}

server::GameServer& Simulation::server() const {
    if (!gameServer) throw std::runtime_error("The server is not running.");
    return *gameServer;
}

// ---- Players

void Simulation::StartPlayer(const std::string& p_name) {
    if (IsRunning(p_name)) throw std::runtime_error(Text("The game of ", p_name, " is running already."));
    // The number of the start goes into the seed, so that games differ: with seed 7, the first
    // gets 7001 and the second 7002.
    const Table boot{
        {"port", serverOptions.port},    {"time", Time::unixMilliseconds()}, {"seed", options.seed * 1000 + ++startedGames},
        {"width", options.width},        {"height", options.height},         {"dataFolder", Text(dataFolder, "/players/", Files::SafeName(p_name))},
        {"outFolder", options.outFolder}};
    players.push_back(std::make_shared<PlayerProcess>(p_name, Text(options.outFolder, "/", Files::SafeName(p_name), ".game.log"), boot));
}

void Simulation::QuitPlayer(const std::string& p_name) {
    const std::shared_ptr<PlayerProcess> player = FindPlayer(p_name);
    player->Ask(Request::QUIT);
    // The local pointer keeps the errors readable after the player has left the list. If one of
    // them throws, ExplainFailure finds no running game and gives only the logs.
    std::erase(players, player);
    CheckErrors(*player);
}

void Simulation::KillPlayer(const std::string& p_name) { std::erase(players, FindPlayer(p_name)); }

bool Simulation::IsRunning(const std::string& p_name) const {
    return std::ranges::any_of(players, [&](const auto& p_player) { return p_player->name == p_name && !p_player->hasEnded; });
}

std::shared_ptr<PlayerProcess> Simulation::FindPlayer(const std::string& p_name) const {
    if (p_name.empty()) throw std::runtime_error("Nobody is playing yet. Begin with \"player NAME\" or \"new player NAME\".");
    if (!IsRunning(p_name)) throw std::runtime_error(Text("The game of ", p_name, " is not running."));
    return *std::ranges::find(players, p_name, &PlayerProcess::name);
}

// ---- Failures

void Simulation::CheckErrors(PlayerProcess& p_player) {
    // The list is emptied as it is taken, so that an error is not reported again in the next tick.
    for (const std::string& error : std::exchange(p_player.errors, {})) {
        if (std::ranges::any_of(allowedErrors, [&](const std::string& p_part) { return error.find(p_part) != error.npos; })) continue;
        failedPlayer = p_player.name;
        throw std::runtime_error(Text("The game of ", p_player.name, " has logged an error: ", error));
    }
}

std::string Simulation::ExplainFailure(const std::string& p_player) {
    // The game that logged an error may be another one than the caller names, so it takes
    // precedence.
    const std::string& name = failedPlayer.empty() ? p_player : failedPlayer;
    const std::string logs = Text("Logs: ", options.outFolder, " (seed ", options.seed, ", after ", FormatNumber(seconds(), "0.0"), " s of play)");
    if (!IsRunning(name)) return logs;
    const std::string picture = options.outFolder + "/failure.png";
    const Table reply = FindPlayer(name)->Ask(Request::EXPLAIN, {{"file", picture}});
    return Text(reply.Get<std::string>("text"), "\nThe screen of ", name, ": ", picture, "\n", logs);
}

}  // namespace playthrough
