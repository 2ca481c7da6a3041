#include "game/core/ServerConfig.h"

#include "engine/data/Table.h"
#include "engine/gameserver/ServerClient.h"
#include "game/core/GameConfig.h"

namespace game {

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

}  // namespace game
