#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace server {

class Storage;

struct ServerOptions {
    std::string folder;                                           // for the database and the certificate
    int port = 0;                                                 // any free one
    bool isForOthers = false;                                     // listens on all interfaces, not only on loopback
    std::string realms = "assets/Records/Data/WorldRoomVO.json";  // whose rooms are always open
    std::string events = "assets/Records/Data/GameEventVO.json";  // whose schedules it runs
    std::string shop = "assets/Shop.json";                        // what the shop advertises
    std::vector<std::string> moderators, administrators;          // accounts that get these rights, permanently
    int signUpsPerHour = 0;                                       // new accounts for each network address; 0 for no limit
};

// The game server. It runs on threads of its own until it is destroyed.
class GameServer {
public:
    explicit GameServer(const ServerOptions& p_options);  // an error when the port or the folder cannot be had
    ~GameServer();

    int port() const;
    void EditStorage(const std::function<void(Storage&)>& p_edit);  // for the program that runs the server; no client can

private:
    struct State;
    std::unique_ptr<State> state;
};

}  // namespace server
