#pragma once

#include <chrono>
#include <memory>
#include <string>
#include <vector>

#include "playthrough/Playthrough.h"
#include "playthrough/director/PlayerProcess.h"
#include "server/GameServer.h"

namespace playthrough {

// The server and the players of a playthrough, in lockstep on a simulated clock. In each tick the players run a frame one after the other, and the
// server handles the messages of each before the next one runs. There are no races, so the result does not depend on the speed of the machine.
class Simulation {
public:
    explicit Simulation(const Options& p_options);
    ~Simulation();

    void Tick();                             // throws an error if one has been logged
    void Skip(std::chrono::seconds p_time);  // skips this time in the next tick
    double seconds() const;                  // the game time so far
    void Finish();                           // all players quit

    void GiveServerFile(const std::string& p_path);  // copies it into the server's folder, and restarts the server
    void StartServer();
    void StopServer() { gameServer.reset(); }
    server::GameServer& server() const;

    void StartPlayer(const std::string& p_name);  // keeps the files of earlier runs of this player's game
    void QuitPlayer(const std::string& p_name);
    void KillPlayer(const std::string& p_name);
    bool IsRunning(const std::string& p_name) const;
    std::shared_ptr<PlayerProcess> FindPlayer(const std::string& p_name) const;  // throws an error if their game is not running

    void AllowError(const std::string& p_part) { allowedErrors.push_back(p_part); }
    std::string ExplainFailure(const std::string& p_player);  // saves a picture of their screen, and lists what is on it

private:
    void CheckErrors(PlayerProcess& p_player);

    const Options options;
    const std::string dataFolder;  // deleted at the end
    server::ServerOptions serverOptions;
    std::unique_ptr<server::GameServer> gameServer;
    std::vector<std::shared_ptr<PlayerProcess>> players;
    std::vector<std::string> allowedErrors;
    std::string failedPlayer;  // the player whose game has logged an error
    std::chrono::seconds skipped{0};
    int ticks = 0, startedGames = 0;
};

}  // namespace playthrough
