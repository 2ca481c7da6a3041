#include "game/core/ServerConfig.h"

#include "engine/data/Table.h"
#include "engine/gameserver/KnownServers.h"
#include "engine/gameserver/ServerClient.h"
#include "game/core/GameConfig.h"
#include "game/core/StorageManager.h"

namespace game {

void ServerConfig::UseOwnServer(int p_port) {
    ownPlace = Text("127.0.0.1:", p_port);
    WEB_HOST = "http://" + ownPlace;
}

void ServerConfig::UseServer(const std::string& p_place) {
    StorageManager::server = KnownServers::OriginOf(p_place);
    WEB_HOST = "https://" + p_place;
}

void ServerConfig::LoadConfig(const Table& p_config) {
    WEB_HOST = p_config.Get("web_host", WEB_HOST);
    TEST_HOST_PASSWORD = p_config.Get("test_host_password", TEST_HOST_PASSWORD);
    const Table& server = GameConfig::FindGroup(p_config, "connect");
    HOST = server.Get("host", HOST);
    PORT = server.Get("port", PORT);
    ZONE = server.Get("zone", ZONE);
}

void ServerConfig::GetSFSConnectConfig(ConnectConfig& p_config) {
    p_config.host = p_config.udpHost = HOST;
    p_config.port = p_config.udpPort = PORT;
    p_config.zone = ZONE;
}

std::string ServerConfig::NameOf(const ConnectConfig& p_server) {
    const std::string place = Text(p_server.host, ":", p_server.port);
    return place == ownPlace ? "" : KnownServers::OriginOf(place);
}

}  // namespace game
