#pragma once

#include <string>

#include "game/Engine.h"

namespace engine {
class Table;
struct ConnectConfig;
}  // namespace engine

namespace game {

// The addresses of the game server and the game's web site.
class ServerConfig {
public:
    static constexpr const char* ZONE_PLAY = "Default";
    static constexpr const char* ZONE_REGISTER = "Register";                          // for registration
    static constexpr const char* ZONE_PLAY_NO_CUSTOM_LOGIN = "DefaultNoCustomLogin";  // for playing, without the login's custom parameters
    static constexpr const char *HOST_PROD = "prod", *HOST_DEV = "dev";               // for players, and for tests

    static inline std::string HOST = HOST_PROD;  // selects the configuration to request; the server's configuration then names the real host
    static inline int PORT = 9933;
    static inline std::string ZONE = ZONE_PLAY;
    static inline std::string WEB_HOST = "https://oru.example";
    static inline std::string TEST_HOST_PASSWORD;  // the password of test accounts; never logged

    // Called before the start, with the port of the player's own server on this machine, or with an address such as "example.org:9933".
    static void UseOwnServer(int p_port);
    static void UseServer(const std::string& p_place);
    static std::string OwnServerFolder();  // the data of the server that the game starts for the player

    static void LoadConfig(const Table& p_config);
    static void GetSFSConnectConfig(ConnectConfig& p_config);
    static std::string NameOf(const ConnectConfig& p_server);  // the value for StorageManager::server

private:
    static inline std::string ownPlace;
};

}  // namespace game
