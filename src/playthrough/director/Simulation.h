#pragma once

#include <chrono>
#include <memory>
#include <string>
#include <vector>

#include "playthrough/Playthrough.h"
#include "playthrough/director/PlayerProcess.h"
#include "server/GameServer.h"

namespace playthrough {

// The server and the players of a playthrough, in lockstep on a simulated clock. In each tick the players run a frame one after the
// other, and the server handles what each has sent before the next one runs. Nothing races, so a busy machine changes no outcome.
class Simulation {
public:
    explicit Simulation(const Options& p_options);
    ~Simulation();

    void Tick();                             // throws when an error has been logged
    void Skip(std::chrono::seconds p_time);  // passes at once, in the next tick
    double seconds() const;                  // that have been played
    void Finish();                           // all players quit

    void GiveServerFile(const std::string& p_path);  // copies it into the server's folder, and restarts the server
    void StartServer();
    void StopServer() { gameServer.reset(); }
    server::GameServer& server() const;

    void StartPlayer(const std::string& p_name);  // with the files that their game has left, if it has run before
    void QuitPlayer(const std::string& p_name);
    void KillPlayer(const std::string& p_name);
    bool IsRunning(const std::string& p_name) const;
    std::shared_ptr<PlayerProcess> FindPlayer(const std::string& p_name) const;  // throws when their game is not running

    void AllowError(const std::string& p_part) { allowedErrors.push_back(p_part); }
    std::string ExplainFailure(const std::string& p_player);  // takes a picture of their screen, and lists what is on it

private:
    void CheckErrors(PlayerProcess& p_player);

    const Options options;
    const std::string dataFolder;  // temporary
    server::ServerOptions serverOptions;
    std::unique_ptr<server::GameServer> gameServer;
    std::vector<std::shared_ptr<PlayerProcess>> players;
    std::vector<std::string> allowedErrors;
    std::string failedPlayer;  // whose game has logged an error
    std::chrono::seconds skipped{0};
    int ticks = 0, startedGames = 0;
};

}  // namespace playthrough
