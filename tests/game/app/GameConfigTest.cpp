/*
 * Checks how the client starts and what it takes from its configuration and from the files of
 * older clients. The settings are static, so a value lasts from one LoadConfigData to the next
 * until another replaces it, and the later checks of a test build on this. Mistakes in a
 * configuration appear as lines in the log, which the tests read through GameLog.
 */
#include "game/core/GameConfig.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Application.h"
#include "engine/gameserver/KnownServers.h"
#include "engine/gameserver/ServerClient.h"
#include "game/core/ServerConfig.h"
#include "game/core/StorageManager.h"
#include "support/GameLog.h"

namespace game::game_config_test {

TEST(GameConfigTest, StartsOnceAndLogsFromTheFirstManagerOn) {
    const DataFolder folder;
    const std::string world = StorageManager::GetVoxelTerrainFolder() + "/";
    Files::Write(world + "old.datax", "x");
    GameConfig::configFile = folder.path() + "/Config.ini";
    // The file must exist before Initialise, since logging has to be on by the time the first
    // manager reports.
    Files::Write(GameConfig::configFile, R"({ "log": true })");
    GameConfig::Initialise();
    // A second call must do nothing, which shows in the first line being logged once.
    GameConfig::Initialise();
    const std::vector<std::string> lines = GameLog::Lines();
    EXPECT_EQ(lines.front(), "[LOG] ===== INITIALISE StorageManager =====");
    EXPECT_EQ(std::ranges::count(lines, lines.front()), 1);
    EXPECT_EQ(Application::targetFrameRate, 30);

    EXPECT_EQ(StorageManager::GetString("dversion"), "1.2");
    EXPECT_EQ(Files::List(world).size(), 0u) << "an older client wrote them";
}

// Older clients did not store the realms of different servers separately.
TEST(GameConfigTest, OldRealmFilesAreKeptIfTheyCanOnlyBeFromHome) {
    for (const bool hasMetOthers : {false, true}) {
        const DataFolder folder;
        const std::string ground = StorageManager::GetVoxelTerrainFolder() + "/ground.datax";
        Files::Write(ground, "x");
        // With the current version stored, an outdated one cannot be the reason why the file goes.
        StorageManager::SetString("dversion", GameConfig::DATA_VERSION);
        // Once another server is known, the file may belong to either, so it is deleted.
        if (hasMetOthers) KnownServers::Remember("example.org:9933", "certificate");
        GameConfig::CheckAndResetQuality();
        EXPECT_EQ(Files::Exists(ground), !hasMetOthers);
        Files::Write(ground, "x");
        // The clean-up happens once: a file written after it stays, in both rounds.
        GameConfig::CheckAndResetQuality();
        EXPECT_TRUE(Files::Exists(ground));
    }
}

TEST(GameConfigTest, TheShippedConfigurationIsSound) {
    const GameLog log;
    GameConfig::LoadConfigData(Files::Read(GameConfig::configFile));
    EXPECT_EQ(GameConfig::CODE_SELECT_SERVER, "qirvalux");
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}

TEST(GameConfigTest, ReadsTheServerFromTheInnermostTable) {
    const GameLog log;
    GameConfig::LoadConfigData(R"({ "connect": { "host": "outer", "connect": { "host": "inner", "port": 1234 } } })");
    ConnectConfig connection;
    ServerConfig::GetSFSConnectConfig(connection);
    // The inner host replaces the outer one. The zone is not given and falls back to "Default",
    // and the UDP address follows host and port.
    EXPECT_EQ(Text(connection.host, " ", connection.port, " ", connection.zone), "inner 1234 Default");
    EXPECT_EQ(Text(connection.udpHost, " ", connection.udpPort), "inner 1234");
    // Names no port, so 1234 remains from the call before.
    GameConfig::LoadConfigData(R"({ "host": "top" })");
    EXPECT_EQ(Text(ServerConfig::HOST, " ", ServerConfig::PORT), "top 1234");

    EXPECT_EQ(log.Lines().size(), 0u);
    // A wrong value is skipped by itself: the host of the same text is still taken, and the port
    // stays 1234. The text that is no JSON changes neither and adds the second line to the log.
    GameConfig::LoadConfigData(R"({ "host": "half", "port": "many" })");
    GameConfig::LoadConfigData("no JSON");
    EXPECT_EQ(Text(ServerConfig::HOST, " ", ServerConfig::PORT), "half 1234");
    EXPECT_THAT(log.Lines(), testing::ElementsAre(testing::EndsWith("port: a whole number belongs here, not a text"), testing::_));
}

}  // namespace game::game_config_test
