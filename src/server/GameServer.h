#pragma once

#include <memory>
#include <string>
#include <vector>

namespace server {

struct ServerOptions {
    std::string folder;                                           // for all that it keeps
    int port = 0;                                                 // any free one
    bool isForOthers = false;                                     // not only for this machine
    std::string realms = "assets/Records/Data/WorldRoomVO.json";  // whose rooms are always open
    std::vector<std::string> moderators, administrators;          // accounts that get these rights, for good
};

// The game server. It runs on threads of its own until it is destroyed.
class GameServer {
public:
    explicit GameServer(const ServerOptions& p_options);  // an error when the port or the folder cannot be had
    ~GameServer();

    int port() const;

private:
    struct State;
    std::unique_ptr<State> state;
};

}  // namespace server
