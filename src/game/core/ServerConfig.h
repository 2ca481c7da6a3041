#pragma once

#include <string>

#include "game/Engine.h"

namespace engine {
class Table;
struct ConnectConfig;
}  // namespace engine

namespace game {

// Where the game server and the game's web site are.
class ServerConfig {
public:
    static constexpr const char* ZONE_PLAY = "Default";
    static constexpr const char* ZONE_REGISTER = "Register";                          // for new accounts
    static constexpr const char* ZONE_PLAY_NO_CUSTOM_LOGIN = "DefaultNoCustomLogin";  // plays without the login's own parameters
    static constexpr const char *HOST_PROD = "prod", *HOST_DEV = "dev";               // what players use, and what is being tested

    static inline std::string HOST = HOST_PROD;  // until the server's configuration names the host: which configuration to ask for
    static inline int PORT = 9933;
    static inline std::string ZONE = ZONE_PLAY;
    static inline std::string WEB_HOST = "https://oru.example";
    static inline std::string TEST_HOST_PASSWORD;  // of the accounts that host applications are tested with; never logged

    // Before the start: the server that the game brings itself, or the one at a place such as "example.org:9933".
    static void UseOwnServer(int p_port);
    static void UseServer(const std::string& p_place);

    static void LoadConfig(const Table& p_config);
    static void GetSFSConnectConfig(ConnectConfig& p_config);
    static std::string NameOf(const ConnectConfig& p_server);  // for StorageManager::server

private:
    static inline std::string ownPlace;
};

}  // namespace game
