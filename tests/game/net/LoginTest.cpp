/*
 * Takes the real login code through connecting, logging in, registering and losing the connection,
 * against a test server that the tests can stop, restart or reconfigure. Events reach the tests as
 * text in "told", an event name followed by its detail, and most tests start a request and then
 * run frames until the expected text or answer turns up. Other tests inspect what a login leaves
 * behind: log lines, stored settings and crash files. The device table at the end needs no server.
 */
#include <gmock/gmock.h>

#include "engine/device/CrashRecords.h"
#include "engine/device/Device.h"
#include "engine/gameserver/KnownServers.h"
#include "game/core/StorageManager.h"
#include "game/net/DeviceData.h"
#include "game/net/handlers/SFSHandlerConnection.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/pets/PetManager.h"
#include "support/GameSession.h"

namespace game::login_test {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

class LoginTest : public GameSession {};

TEST_F(LoginTest, FetchesWhatThePlayerNeedsStepByStep) {
    SFSManager::Login("ann", TestServer::PASSWORD, "Default", true);
    EXPECT_TRUE(RunUntilTold("SFS.LOGIN complete"));
    EXPECT_THAT(told,
                ElementsAre("SFS.CONNECTION_OK", "SFS.LOGIN login", "SFS.LOGIN player.getData", "SFS.LOGIN buddy.getBuddy", "SFS.LOGIN complete"));
    EXPECT_TRUE(SFSManager::isLoggedIn());
    EXPECT_FALSE(SFSManager::isLoggingIn());
    EXPECT_EQ(SFSManager::userName(), "ann");
    EXPECT_EQ(StorageManager::loginUserName(), "ann");
    EXPECT_LT(std::abs(SFSManager::GetServerTime() - Time::unixMilliseconds()), 5000);
}

TEST_F(LoginTest, FollowsTheServersClockWhenItIsSet) {
    Login();
    // The egg is due in ten hours, 36,000,000 ms. After the clock jumps three hours ahead, about
    // seven hours or 25,200 s must remain. The negative jump covers a clock that is set back. Each
    // time, the next answer from the server has to bring the game's idea of server time along.
    const std::int64_t due = Time::unixMilliseconds() + 36'000'000;
    const auto egg = PetManager::eggs.emplace_back(std::make_shared<EggData>());
    egg->LoadData({{"et", due}});
    for (const int hours : {3, -20}) {
        Time::SkipTimeOfDay(std::chrono::hours(hours));
        RunUntilAnswered(SFSCommand::EVENT_GET_EVENTS);
        EXPECT_LT(std::abs(SFSManager::GetServerTime() - Time::unixMilliseconds()), 1000) << hours;
        EXPECT_NEAR(egg->GetRemainingTimeInSeconds(), static_cast<double>(due - Time::unixMilliseconds()) / 1000, 4) << hours;
    }
}

TEST_F(LoginTest, KeepsSecretsToItself) {
    SFSHandlerExtension::FULL_EXTENSION_LOG = true;
    Login();
    // The token is sent as ordinary data while full logging is on, so the check below also covers
    // payloads and not just the login itself.
    SFSManager::SendAnalytics("test", {{"s", SFSManager::token()}});
    EXPECT_EQ(SFSManager::connectConfig().password, "");
    const std::string log = Join(GameLog::Lines(), "\n");
    // Without a real token the search of the log would pass for the wrong reason.
    EXPECT_NE(SFSManager::token(), "notoken");
    EXPECT_THAT(log, Not(HasSubstr(SFSManager::token())));
    EXPECT_THAT(log, Not(HasSubstr(TestServer::PASSWORD)));
    EXPECT_EQ(StorageManager::GetString("token"), SFSManager::token()) << "for the crash report of the next login";
    // Settings are written in the background, so pending writes have to end before the file's
    // permissions are read.
    FileWriter::Finish();
    const auto rights = std::filesystem::status(Files::dataFolder + "/Settings.json").permissions();
    // The mask keeps just the group and other bits: mode 600 gives none, while 640 would leave
    // group read and fail.
    EXPECT_EQ(rights & (std::filesystem::perms::group_all | std::filesystem::perms::others_all), std::filesystem::perms::none);
}

TEST_F(LoginTest, ReportsTheCrashesOfEarlierRunsOnce) {
    Files::Write(Files::dataFolder + "/Crashes/1600000000.txt", "one");
    Files::Write(Files::dataFolder + "/Crashes/1600100000.txt", "two");
    SFSHandlerExtension::FULL_EXTENSION_LOG = true;
    Login();
    const std::string log = Join(GameLog::Lines(), "\n");
    // The doubled backslashes match a literal backslash and n, because the report's line breaks
    // appear escaped in the log.
    EXPECT_THAT(log, HasSubstr("Num crash: 2\\n=====================\\n"));
    EXPECT_THAT(log, HasSubstr("one\\n\\n\\n=====================\\n"));
    EXPECT_TRUE(CrashRecords::All().empty());
}

TEST_F(LoginTest, AServerLearnsNothingOfWhatWasKeptForAnother) {
    Login();
    StorageManager::SetSoundOn(false);
    const std::string crash = Files::dataFolder + "/Crashes/1600000000.txt";
    // Written after the login, so that the first server has not yet been sent this crash when the
    // game moves on to the other one.
    Files::Write(crash, "one");

    TestServer other;
    other.AddAccounts({"ann"});
    SFSHandlerExtension::FULL_EXTENSION_LOG = true;
    Visit(other);
    // At the other server the crash file stays where it is and sound is back on, although it was
    // switched off before. Back at the first server both reverse: the report goes out, the file is
    // deleted and the stored setting applies again.
    EXPECT_TRUE(Files::Exists(crash) && StorageManager::soundOn());
    EXPECT_THAT(Join(GameLog::Lines(), "\n"), Not(HasSubstr("Num crash")));

    Visit(server);
    EXPECT_FALSE(Files::Exists(crash) || StorageManager::soundOn());
    EXPECT_THAT(Join(GameLog::Lines(), "\n"), HasSubstr("Num crash: 1"));
}

TEST_F(LoginTest, ANewCertificateIsExplainedInRealTime) {
    if (!Device::isNetworkReachable()) GTEST_SKIP() << "the game would only say so";
    Login();
    SFSManager::sfs().Disconnect();
    EXPECT_TRUE(RunUntilTold("SFS.CONNECTION_LOST disconnect_manual"));
    const std::string place = Text("127.0.0.1:", server.server->port());
    // A freshly made certificate is remembered for the server's address, so the one the server
    // really presents no longer matches and the connection is refused with its own error.
    KnownServers::Remember(place, MakeCertificate());
    ServerConfig::UseServer(place);
    SFSManager::handlerConnection().LoadServerConfig();
    SFSManager::Login("ann", TestServer::PASSWORD, "Default", true);
    EXPECT_TRUE(RunUntilTold("SFS.CONNECTION_ERROR error_certificate"));
    // Dropping the false entry and meeting the server anew lets the closing login succeed.
    KnownServers::Forget(place);
    KnownServers::Meet(place);
    Login();
}

TEST_F(LoginTest, SendsAHeartbeatEveryThreeSeconds) {
    Login();
    Frame::Run(8);
    const auto ping = [] { return SFSManager::sfs().mySelf()->variables.Get<int>("pg", 0); };
    EXPECT_TRUE(RunUntil([&] { return ping() >= 8; }));
    const double before = Clock::realTime();
    // The limit is exclusive: 15 seconds do not yet count as a long idle time, 15.01 do.
    EXPECT_FALSE(SFSManager::CheckLongIdle(before - 15));
    EXPECT_TRUE(SFSManager::CheckLongIdle(before - 15.01f));
}

TEST_F(LoginTest, RefusesWrongPasswordsAndGoesOnWithTheRightOne) {
    SFSManager::Login("ann", "wrong-1", "Default", true);
    EXPECT_TRUE(RunUntilTold("SFS.LOGIN_ERROR l001"));
    // The failed attempt must clear this state as well as report the error, so that another login
    // can follow on.
    EXPECT_FALSE(SFSManager::isLoggingIn());
    Login();
}

TEST_F(LoginTest, RegistersAndGoesOnWithAnotherAccountWhenThatFails) {
    const auto beginRegistration = [&] {
        // Events of an earlier login would otherwise satisfy the wait below at once.
        told.clear();
        SFSManager::Login("newcomer_1", "", "Register", false);
        EXPECT_TRUE(RunUntilTold("SFS.LOGIN"));
    };
    beginRegistration();
    SFSManager::Register("newcomer", "short", "new@example.org", "Newcomer", "", -1);
    EXPECT_EQ(RunUntilAnswered("user.register").Get<std::string>("error"), "r012");
    // The refused registration is still open here. Logging in as ann has to replace it without
    // announcing a logout, which listeners would read as a completed registration.
    Login();
    EXPECT_EQ(SFSManager::userName(), "ann");
    EXPECT_FALSE(IsTold("SFS.LOGOUT")) << "a registration panel would take it for its own success";

    SFSManager::Logout();
    EXPECT_TRUE(RunUntilTold("SFS.LOGOUT"));
    beginRegistration();
    SFSManager::Register("newcomer", "secret-1", "new@example.org", "Newcomer", "", -1);
    EXPECT_FALSE(RunUntilAnswered("user.register").Has("error"));
    SFSManager::Logout();
    EXPECT_TRUE(RunUntilTold("SFS.LOGOUT"));
    // Logging in with the new name shows that the account really exists on the server.
    Login("newcomer");
}

TEST_F(LoginTest, ServerThatIsDeclaredOfflineIsNotAsked) {
    SFSManager::LoadConfig({{"server_off", true}, {"server_off_message", "Back at noon."}});
    SFSManager::Login("ann", TestServer::PASSWORD, "Default", true);
    // The configured message is the only event, with no CONNECTION_OK before it, and it is there
    // without running a frame: the login ends before any connection is tried.
    EXPECT_THAT(told, ElementsAre("SFS.CONNECTION_ERROR Back at noon."));
}

TEST_F(LoginTest, ServerThatWasDeclaredOfflineIsFoundWhenItIsBack) {
    const std::string configuration = server.options.folder + "/Config.json";
    Files::Write(configuration, R"({ "server_off": true, "server_off_message": "Back at noon." })");
    SFSManager::handlerConnection().LoadServerConfig();
    SFSManager::Connect();
    EXPECT_TRUE(RunUntilTold("SFS.CONNECTION_ERROR Back at noon."));
    EXPECT_EQ(ServerConfig::HOST, ServerConfig::HOST_PROD) << "the next request selects the same configuration";
    // With the file gone the server no longer declares itself offline, and a plain login must
    // recover without a restart of the game.
    Files::Delete(configuration);
    Login();
}

TEST_F(LoginTest, ServerThatWasAwayIsFoundWhenItIsBack) {
    SFSManager::Connect();
    EXPECT_TRUE(RunUntilTold("SFS.CONNECTION_OK"));
    // The port in use is pinned before the stop, so that the restarted server comes back where the
    // game will look for it.
    server.options.port = server.server->port();
    server.Stop();
    SFSManager::handlerConnection().LoadServerConfig();
    EXPECT_TRUE(RunUntilTold("SFS.CONNECTION_LOST disconnect_unknown"));
    SFSManager::Connect();
    EXPECT_TRUE(RunUntilTold("SFS.CONNECTION_ERROR " + SFSManager::SERVER_OFFLINE_MESSAGE));
    server.Start();
    Login();
}

TEST_F(LoginTest, ASecondLoginElsewhereIsReported) {
    Login();
    // The second session under the same name is what ends the first; the object is kept in a
    // variable so that it stays alive during the wait.
    const TestPlayer other(server, "ann");
    EXPECT_TRUE(RunUntilTold("SFS.CONNECTION_LOST disconnect_multiple_logins"));
}

TEST_F(LoginTest, AStoppedServerIsReported) {
    Login();
    server.Stop();
    EXPECT_TRUE(RunUntilTold("SFS.CONNECTION_LOST disconnect_unknown"));
}

TEST(DeviceDataTest, NamesWhatShopsAndPlayersKnow) {
    using Kind = Device::Kind;
    // The model outweighs the size: the iPad counts as a tablet at 5, the iPhone as a phone at
    // 5.5. An Amazon model turns Android into FIREOS, and an unknown model keeps its raw name. The
    // version is the leading dotted number, so "6.1.0-18-amd64" gives "6.1.0" and "iPhone OS"
    // gives an empty text.
    const struct {
        DeviceData device;
        const char *name, *type, *system, *version;
    } cases[] = {
        {{"iPhone7,1", "iOS 9.3.1", Kind::HANDHELD, 5.5f}, "iPhone 6 Plus", "MOBILE_PHONE", "IOS", "9.3.1"},
        {{"iPad2,3", "iPhone OS", Kind::HANDHELD, 5}, "iPad 2", "TABLET", "IOS", ""},
        {{"Amazon KFTT", "Android OS 9 / API-28", Kind::HANDHELD, 7.3f}, "Kindle Fire HD 7 (2nd Gen)", "TABLET", "FIREOS", "9"},
        {{"PP-5", "Android OS 9", Kind::HANDHELD, 5.5f}, "PP-5", "MOBILE_PHONE", "ANDROID", "9"},
        {{"", "Linux 6.1.0-18-amd64", Kind::DESKTOP, 24}, "", "PC", "LINUX", "6.1.0"},
        {{"Box", "Other", Kind::UNKNOWN, 0}, "Box", "UNKNOWN", "UNKNOWN", ""},
    };
    for (const auto& [device, name, type, system, version] : cases) {
        const Table table = device.ToTable();
        // Joining the four fields makes a failure show the whole row; the iPad without a version
        // reads "iPad 2/TABLET/IOS/".
        EXPECT_EQ(Text(table.Get<std::string>("name"), "/", table.Get<std::string>("type"), "/", table.Get<std::string>("os"), "/",
                       table.Get<std::string>("osv")),
                  Text(name, "/", type, "/", system, "/", version));
    }
}

}  // namespace game::login_test
