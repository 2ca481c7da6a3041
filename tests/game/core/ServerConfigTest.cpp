/*
 * Checks that a player who joins their own server by its address keeps the profile with the empty
 * server name. The server's folder tells which port it runs on, and 0 means that none is running.
 */
#include "game/core/ServerConfig.h"

#include "engine/gameserver/KnownServers.h"
#include "game/core/StorageManager.h"
#include "support/DataFolder.h"
#include "support/Server.h"

namespace game::server_config_test {

TEST(ServerConfigTest, HostsKeepTheirProfileOnTheirOwnServerInRealTime) {
    const DataFolder folder;
    TestServer server;
    server.Stop();
    server.options.folder = ServerConfig::OwnServerFolder();
    EXPECT_EQ(server::GameServer::PortOfRunning(server.options.folder), 0);
    server.Start();
    const int port = server::GameServer::PortOfRunning(server.options.folder);
    EXPECT_EQ(port, server.server->port());

    const std::string place = Text("127.0.0.1:", port);
    KnownServers::Meet(place);
    StorageManager::UseNewServer(place);
    ServerConfig::UseServer(place);
    EXPECT_EQ(StorageManager::server, "");
    EXPECT_EQ(ServerConfig::NameOf({.host = "127.0.0.1", .port = port}), "");

    // Address and port stay the same, but the remembered certificate is another one. That makes it
    // a foreign server with a profile of its own.
    KnownServers::Forget(place);
    KnownServers::Remember(place, "another server's certificate");
    ServerConfig::UseServer(place);
    EXPECT_EQ(StorageManager::server, place);
}

}  // namespace game::server_config_test
