/*
 * Keeps the server addresses in static fields that the whole game shares, with ownPlace marking
 * the one that is the player's own server. UseOwnServer or UseServer sets the web host, and
 * LoadConfig can then replace it along with the game server's address. NameOf compares a
 * connection's address with ownPlace to tell whose profiles apply.
 */
#include "game/core/ServerConfig.h"

#include "engine/data/Files.h"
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

std::string ServerConfig::OwnServerFolder() { return Files::dataFolder + "/server"; }

// Whether the player's own server answers at an address, maybe on another machine: it shows the same certificate.
static bool IsOwnServer(const std::string& p_place) {
    const std::string file = ServerConfig::OwnServerFolder() + "/certificate.pem", certificate = KnownServers::CertificateOf(p_place);
    // Without the check for an empty certificate, a place that has none would pass as the player's
    // own, since every text starts with an empty one.
    return !certificate.empty() && Files::Exists(file) && Files::Read(file).starts_with(certificate);  // the private key follows it
}

void ServerConfig::UseServer(const std::string& p_place) {
    ownPlace = IsOwnServer(p_place) ? p_place : "";
    // Needs ownPlace from the line above, and follows the same rule as NameOf: the own server has
    // an empty name.
    StorageManager::server = ownPlace.empty() ? KnownServers::OriginOf(p_place) : "";
    WEB_HOST = "https://" + p_place;
}

void ServerConfig::LoadConfig(const Table& p_config) {
    // Each current value is passed as the default, so settings that the configuration lacks stay
    // unchanged.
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
