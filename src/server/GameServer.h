#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace server {

class Storage;

struct ServerOptions {
    std::string folder;                                           // contains the database and the certificate
    int port = 0;                                                 // 0: any free port
    bool isForOthers = false;                                     // true: listens on all interfaces; false: only on loopback
    std::string realms = "assets/Records/Data/WorldRoomVO.json";  // the realms whose rooms are always open
    std::string events = "assets/Records/Data/GameEventVO.json";  // the schedules of the timed events
    std::string shop = "assets/Shop.json";                        // the offers of the shop
    std::vector<std::string> moderators, administrators;          // accounts that permanently get these rights
    std::vector<std::string> players;                             // accounts that lose them
    std::map<std::string, std::string> passwords;                 // new ones, by account
    std::vector<std::string> deleted;                             // accounts to delete
    int signUpsPerHour = 0;                                       // the limit of new accounts for each network address; 0: none
};

// The game server. It runs on its own threads until it is destroyed.
class GameServer {
public:
    explicit GameServer(const ServerOptions& p_options);  // throws an error if the port or the folder is not available
    ~GameServer();

    static int PortOfRunning(const std::string& p_folder);  // of the server that uses the folder now, in any process; 0 without one
    int port() const;
    void EditStorage(const std::function<void(Storage&)>& p_edit);  // for the program that runs the server; clients cannot call it

private:
    struct State;
    std::unique_ptr<State> state;
};

}  // namespace server
