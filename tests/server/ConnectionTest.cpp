/*
 * Tests the link between game clients and a server while the network misbehaves, together with the
 * web pages the server offers and what a client remembers about a server. Several tests call Meet
 * first, which puts ann behind a Wire that can be cut or blocked while bob does without it; they
 * then disturb the wire and compare what the two have received. The last tests restart the server
 * on an address outside 127.x, so that it counts as remote, and check the certificate and the
 * device keys kept for it.
 */
#include <gmock/gmock.h>
#include <ifaddrs.h>

#include "engine/data/Json.h"
#include "engine/data/StoredSettings.h"
#include "engine/gameserver/KnownServers.h"
#include "engine/web/Web.h"
#include "support/DataFolder.h"
#include "support/Server.h"
#include "support/WebServer.h"
#include "support/Wire.h"

namespace engine::connection_test {

using Type = ServerEventType;

class ConnectionTest : public testing::Test {
protected:
    ConnectionTest() { server.AddAccounts({"ann", "bob"}); }

    // Brings ann, whose connection can be cut, and bob into one room.
    void Meet() {
        wire = std::make_unique<Wire>(server.server->port());
        // Only the TCP port leads through the wire. UDP goes straight to the server, which is what
        // lets a test block one and still use the other.
        ConnectConfig config{.host = "127.0.0.1", .port = wire->port, .udpPort = server.server->port()};
        ann.client.Connect(config);
        WaitUntil(ann.client, [&] { return ann.client.isConnected(); });
        server.Greet(ann.client, "ann");
        server.Login(bob.client, "bob");
        ann.Meet(bob);
        ann.Next(Type::USER_ENTER_ROOM);
    }

    // Returns the numbers that others have sent to a player as messages.
    static std::vector<int> NumbersFor(const TestPlayer& p_player) {
        // Order and repetitions are kept, so comparing the result with the numbers sent reveals
        // lost, doubled and swapped messages alike.
        std::vector<int> numbers;
        for (const ServerEvent& event : p_player.events)
            if (event.type == Type::PUBLIC_MESSAGE && !Get<Shared<ServerUser>>(event, "sender")->isItMe)
                numbers.push_back(FromText<int>(Get<std::string>(event, "message")));
        return numbers;
    }

    // Members are destroyed in reverse order: the wire goes first, then the players and the
    // server, and the settings folder outlives them all.
    const DataFolder settings;
    TestServer server;
    TestPlayer ann, bob;
    std::unique_ptr<Wire> wire;
};

TEST_F(ConnectionTest, ReconnectLosesAndDuplicatesNothing) {
    constexpr int COUNT = 1500;
    Meet();
    std::vector<int> all;
    for (int i = 0; i < COUNT; ++i) {
        all.push_back(i);
        ann.client.SendPublicMessage(ToText(i));
        bob.client.SendPublicMessage(ToText(i));
        // Cuts happen at 100, 400, 700, 1000 and 1300. Before the one at 700, for example, two
        // resumes must have been seen, so a cut never hits a connection that is still recovering
        // from the last one.
        if (i % 300 == 100) {
            WaitUntil(ann.client, [&] { return ann.Count(Type::CONNECTION_RESUME) >= i / 300; });  // after the previous cut
            wire->Cut();
        }
        std::this_thread::sleep_for(std::chrono::microseconds(500));  // so that some messages are always in transit
    }
    const auto has = [&](TestPlayer& p_player) {
        // Waiting for at least COUNT rather than exactly COUNT lets a doubled message end the wait
        // too, and the comparison below then fails.
        WaitUntil(p_player.client, [&] { return static_cast<int>(NumbersFor(p_player).size()) >= COUNT; });
        return NumbersFor(p_player);
    };
    EXPECT_EQ(has(bob), all);
    EXPECT_EQ(has(ann), all);
    EXPECT_GE(ann.Count(Type::CONNECTION_RETRY), 3);
    // Ann's last numbers were sent after the final cut and can reach her only once that is
    // repaired, so by now each retry should have its resume.
    EXPECT_EQ(ann.Count(Type::CONNECTION_RETRY), ann.Count(Type::CONNECTION_RESUME));
    EXPECT_EQ(bob.Count(Type::USER_EXIT_ROOM), 0) << "others notice nothing";
}

TEST_F(ConnectionTest, ASilentServerIsReportedLongBeforeTheTimeoutInRealTime) {
    Meet();
    wire->Block(true);
    // The clock starts once the wire is blocked, so the six seconds cover only the time it takes
    // ann's client to notice the silence.
    const auto start = Time::now();
    ann.Next(Type::CONNECTION_RETRY);
    EXPECT_LT(Time::now() - start, std::chrono::seconds(6));
    // The wire is opened only after the retry was seen; the client must then resume without being
    // told to.
    wire->Block(false);
    ann.Next(Type::CONNECTION_RESUME);
    EXPECT_TRUE(ann.client.isConnected());
    EXPECT_EQ(bob.Count(Type::CONNECTION_RETRY), 0);
}

TEST_F(ConnectionTest, MessagesSentBeforeDisconnectArrive) {
    constexpr int VISITS = 40;
    std::vector<std::string> names;  // a name for each visitor, since a second login ends the first session and drops its requests
    for (int i = 0; i < VISITS; ++i) names.push_back(Text("visitor", i));
    server.AddAccounts(names);
    server.Login(bob.client, "bob");
    for (const std::string& name : names) {
        TestPlayer visitor(server, name);
        for (int question = 0; question < 20; ++question) visitor.client.SendExtension("player.getData", {});  // answered while he is leaving
        // The visitor is destroyed right after this call, with nothing waiting for delivery, so
        // this long message, queued behind twenty requests, has to survive his leaving.
        visitor.client.SendPrivateMessage(std::string(15'000, 'x'), bob.client.mySelf()->id);
    }
    WaitUntil(bob.client, [&] { return bob.Count(Type::PRIVATE_MESSAGE) == VISITS; });
}

TEST_F(ConnectionTest, UdpBypassesABlockedTcpStreamInRealTime) {
    Meet();
    for (TestPlayer* player : {&ann, &bob}) {
        player->client.InitUdp();
        EXPECT_TRUE(Get<bool>(player->Next(Type::UDP_INIT), "success"));
        EXPECT_TRUE(player->client.isUdpAvailable());
    }
    // Both players set up UDP before the block, as ann's TCP stream carries nothing while it
    // lasts.
    wire->Block(true);
    // The last argument asks for the quick way over UDP. Ann sends no name of her own, so the "sd"
    // that bob receives must have been added by the server.
    ann.client.SendExtension("data.sd", {{"id", "ball==tr"}}, nullptr, true);
    EXPECT_EQ(Get<Table>(bob.Next(Type::EXTENSION_RESPONSE), "params").Get<std::string>("sd"), "ann");
    bob.client.SendExtension("data.sd", {{"id", "cube==tr"}}, nullptr, true);
    EXPECT_EQ(Get<Table>(ann.Next(Type::EXTENSION_RESPONSE), "params").Get<std::string>("id"), "cube==tr");
    bob.client.SendExtension("data.sd", {{"id", "long==tr"}, {"text", std::string(5000, 'x')}}, nullptr, true);
    // The long request was sent during the block but has to take the TCP stream, so the wire must
    // be open before ann waits for it.
    wire->Block(false);
    EXPECT_EQ(Get<Table>(ann.Next(Type::EXTENSION_RESPONSE), "params").Get<std::string>("id"), "long==tr") << "too long for the quick way";
}

TEST_F(ConnectionTest, ACongestedLineCarriesOnlyTheLatestVariables) {
    constexpr int COUNT = 1500;
    Meet();
    wire->Block(true);
    for (int step = 1; step <= COUNT; ++step) bob.client.SetUserVariables({{"step", step}, {"ballast", std::string(1000, 'x')}});
    bob.client.SetUserVariables({{"ballast", nullptr}});
    // Settling here, with the wire still blocked, makes sure that bob's 1501 updates were sent
    // well before ann can read any of them.
    bob.Settle();
    bob.client.SendPrivateMessage("I have arrived", ann.client.mySelf()->id);
    bob.Settle();
    wire->Block(false);
    ann.Settle();
    // Outdated updates may be merged, so fewer than 750 should arrive, whereas the private message
    // must not be dropped.
    EXPECT_LT(ann.Count(Type::USER_VARIABLES_UPDATE), COUNT / 2);
    EXPECT_EQ(ann.Count(Type::PRIVATE_MESSAGE), 1);
    const Shared<ServerUser> walker = ann.client.FindUser("bob");
    // The last update named only "ballast", so "step" keeps its 1500 only if merging works per
    // variable instead of keeping just the newest update. The null value removes "ballast".
    EXPECT_EQ(walker->variables.Get<int>("step"), COUNT);
    EXPECT_FALSE(walker->variables.Has("ballast"));
}

TEST_F(ConnectionTest, ReportsLatencyAndConnectErrors) {
    server.Login(ann.client, "ann");
    const Time::time_point start = Time::now();
    ann.client.EnableLagMonitor(true, 1);
    const std::chrono::milliseconds lag(Get<int>(ann.Next(Type::PING_PONG), "lagValue"));
    EXPECT_GE(lag.count(), 0);
    // The lag is in whole milliseconds, so the elapsed time is rounded up: a lag of 1 must still
    // pass when 0.6 ms went by.
    EXPECT_LE(lag, std::chrono::ceil<std::chrono::milliseconds>(Time::now() - start));
    server.Stop();
    EXPECT_EQ(Get<std::string>(ann.Next(Type::CONNECTION_LOST), "reason"), DisconnectReason::UNKNOWN);
    ann.client.Connect({.host = "127.0.0.1", .port = 1});
    // Connect returns before the outcome is known; the refusal arrives later as an event.
    EXPECT_TRUE(ann.client.isConnecting());
    const ServerEvent failure = ann.Next(Type::CONNECTION);
    EXPECT_FALSE(Get<bool>(failure, "success"));
    EXPECT_EQ(Get<std::string>(failure, "errorMessage"), "There is no connection to 127.0.0.1:1: Connection refused");
}

// Returns an address of this machine that others could use.
std::string OutsideAddress() {
    std::string found;
    ifaddrs* all = nullptr;
    getifaddrs(&all);
    for (const ifaddrs* one = all; one; one = one->ifa_next) {
        // An interface may have no address, and the cast below is valid only for IPv4. The loop
        // does not stop at a match, so the last suitable address wins, and the result is empty if
        // there is none.
        if (!one->ifa_addr || one->ifa_addr->sa_family != AF_INET) continue;
        char text[INET_ADDRSTRLEN];
        inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(one->ifa_addr)->sin_addr, text, sizeof(text));
        if (!std::string_view(text).starts_with("127.")) found = text;
    }
    freeifaddrs(all);
    return found;
}

// Returns a page of the server, or the error.
std::string Page(const std::string& p_address) {
    const Shared<WebAnswer> answer = Web::Get(p_address);
    EXPECT_TRUE(RunUntil([&] { return answer->isDone; }));
    // Joining the two lets callers search for page text and for failures such as "404" in the same
    // way.
    return answer->content + answer->error;
}

TEST_F(ConnectionTest, ServesConfigurationAndWordListsOverHttp) {
    const std::string address = Text("http://127.0.0.1:", server.server->port());
    const std::string plain = Page(address + "/config/?ver=1.10&rnd=5");
    EXPECT_EQ(plain, Text(R"({"connect":{"host":"127.0.0.1","port":)", server.server->port(), R"(,"zone":"Default"}})"));
    // The same server is now reached through another port, and its answer must name that port, as
    // clients could not use its own from beyond a router.
    const Wire router(server.server->port());
    EXPECT_EQ(Page(Text("http://127.0.0.1:", router.port, "/config/")),
              Text(R"({"connect":{"host":"127.0.0.1","port":)", router.port, R"(,"zone":"Default"}})"));
    // Both files are written while the server runs, and it is not restarted, so it has to pick
    // them up on the next request.
    Files::Write(server.options.folder + "/Config.json", R"({ "server_off": true })");
    Files::Write(server.options.folder + "/words/black.txt", "rude");
    const Table configuration = ParseJson(Page(address + "/config/")).As<Table>();
    EXPECT_TRUE(configuration.Get<bool>("server_off"));
    EXPECT_GT(configuration.Get<Table>("bwf").Get<int>("black_ver"), 1);
    EXPECT_EQ(Page(configuration.Get<Table>("bwf").Get<std::string>("black")), "rude");
    EXPECT_THAT(Page(address + "/forget-password?player=true"), testing::HasSubstr("<h2>Forgotten your password?</h2>"));
    // Config.json does exist, since this test wrote it, so the 404 shows that files of the folder
    // are not served by their plain names.
    for (const char* path : {"/", "/bwf/white.txt", "/bwf/../certificate.pem", "/Config.json"})
        EXPECT_THAT(Page(address + path), testing::HasSubstr("404"));
}

TEST_F(ConnectionTest, PinsTheFirstCertificateOfARemoteServer) {
    const std::string host = OutsideAddress();
    if (host.empty()) GTEST_SKIP() << "this machine is in no network";
    // Fixing the port keeps the place the same over the restarts in connect; what was remembered
    // under it could not be compared otherwise.
    server.options.port = server.server->port();
    server.options.isForOthers = true;
    Files::Write(server.options.folder + "/certificate.pem", MakeCertificate(365 * 24 * 3600));  // the host's clock is a year ahead
    const std::string place = Text(host, ":", server.options.port);
    // The options have changed but the server has not restarted, so nothing answers at the outside
    // address.
    EXPECT_THROW(KnownServers::Meet(place), std::runtime_error) << "it does not listen there yet";
    const auto connect = [&] {
        server.Stop();
        server.Start();
        TestPlayer player;
        player.client.Connect({.host = host, .port = server.options.port});
        return Get<bool>(player.Next(Type::CONNECTION), "success");
    };
    EXPECT_TRUE(connect());
    // The first call meets an unknown server, and the second must find the same certificate again
    // after a restart.
    EXPECT_TRUE(connect());
    KnownServers::Meet(place);
    EXPECT_THAT(Page(Text("https://", place, "/config/")), testing::HasSubstr(host));

    // Without the file the restarted server has to present a different certificate, which the
    // client must refuse for the game connection and for web pages.
    Files::Delete(server.options.folder + "/certificate.pem");
    EXPECT_FALSE(connect());
    EXPECT_THAT(Page(Text("https://", place, "/config/")), testing::HasSubstr("certificate"));
}

TEST_F(ConnectionTest, RemembersTheDeviceKeyOfEachAccountOnARemoteServer) {
    const std::string host = OutsideAddress();
    if (host.empty()) GTEST_SKIP() << "this machine is in no network";
    server.options.isForOthers = true;
    server.Stop();
    server.Start();
    const std::string place = Text(host, ":", server.server->port());
    ann.client.Connect({.host = host, .port = server.server->port()});
    ann.Next(Type::CONNECTION);
    server.Greet(ann.client, "ann");
    StoredSettings::Reload();
    server.Store([&](server::Storage& p_storage) {
        // The key was stored for "ann", so finding it as "ANN" shows that letter case does not
        // matter.
        EXPECT_NE(KnownServers::DeviceKeyOf(place, "ANN"), "");
        EXPECT_EQ(KnownServers::DeviceKeyOf(place, "ann"), server::Account::Find(p_storage, "ann")->deviceKey);
    });
    EXPECT_EQ(KnownServers::DeviceKeyOf(place, "bob"), "");

    const std::string newPlace = Text(host, ":", server.server->port());
    ASSERT_NE(newPlace, place);
    // This bob hides the fixture's player of the same name. He connects but does not log in, so
    // the connection alone must be enough to recognise the server.
    TestPlayer bob;
    bob.client.Connect({.host = host, .port = server.server->port()});
    bob.Next(Type::CONNECTION);
    EXPECT_EQ(KnownServers::OriginOf(newPlace), place) << "it has only moved";
}

}  // namespace engine::connection_test
