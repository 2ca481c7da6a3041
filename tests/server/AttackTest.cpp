#include <gtest/gtest.h>

#include <atomic>
#include <cmath>
#include <ctime>
#include <deque>
#include <future>
#include <list>

#include "engine/data/Binary.h"
#include "engine/data/Log.h"
#include "engine/gameserver/Link.h"
#include "engine/maths/Random.h"
#include "server/Command.h"
#include "support/Server.h"
#include "support/Wire.h"

namespace server {

static std::atomic<int> spentRequests;

// A command that uses 5 ms of processor time, or as many as requested.
static void SpendProcessorTime(Call& p_call) {
    const auto nanoseconds = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return time.tv_sec * 1'000'000'000LL + time.tv_nsec;
    };
    for (const auto end = nanoseconds() + 1'000'000 * p_call.params.Get("ms", 5); nanoseconds() < end;) continue;
    ++spentRequests;
}
COMMAND("test.spend", SpendProcessorTime)

}  // namespace server

namespace engine::attack_test {

using namespace std::chrono_literals;
using Type = ServerEventType;

constexpr auto STALL = 5s;  // longer than a busy machine explains; the benchmark HostileClient measures the real waits

// Sends any bytes over an encrypted connection, and records whether the server closes it.
class Intruder : private Stream::User {
public:
    Intruder(int p_port, std::vector<std::string> p_texts) : texts(std::move(p_texts)) {
        thread.loop.Post([this, p_port] { stream.reset(new Stream(thread.loop, "127.0.0.1", p_port, *this)); });
    }
    ~Intruder() {
        thread.loop.Post([this] { stream.reset(); });
    }
    // Whether the server closes the connection, sooner than it would for a client that sends nothing.
    bool IsCutOff() { return end.get_future().wait_for(8s) == std::future_status::ready; }

private:
    void OnOpen() override { OnSent(); }
    void OnReceive(std::string_view) override {}
    void OnSent() override {
        if (next < texts.size()) stream->Send(texts[next++]);
    }
    void OnBroken(const std::string&) override { end.set_value(); }

    std::vector<std::string> texts;
    std::size_t next = 0;
    std::unique_ptr<Stream> stream;
    std::promise<void> end;
    LoopThread thread;
};

class AttackTest : public testing::Test {
protected:
    AttackTest() {
        server.AddAccounts({"ann", "bob", "carl"});
        server.Login(ann.client, "ann");
        ann.Settle();
    }

    // Returns how long ann waits for a response.
    std::chrono::milliseconds AnswerTime() {
        const Time::time_point begin = Time::now();
        ann.Settle();
        return std::chrono::duration_cast<std::chrono::milliseconds>(Time::now() - begin);
    }

    TestServer server;
    TestPlayer ann;
};

std::string Greeting(const Table& p_changes = {}) {
    Table greeting{{"protocol", Message::PROTOCOL}, {"key", ""}, {"n", std::int64_t{0}}};
    for (const auto& [name, value] : p_changes) greeting[name] = value;
    return Pack(Message::HELLO, greeting);
}

std::string Request(const std::string& p_command, const Value& p_params) { return Pack(Message::REQUEST, {{"c", p_command}, {"p", p_params}}); }

TEST_F(AttackTest, ProtocolViolationsDisconnectAtOnceInRealTime) {
    std::string size;
    AppendNumber(size, std::uint32_t{1} << 30);
    std::string lists = "\x09\x01";
    while (lists.size() < 10'000) lists += lists;
    const struct {
        const char* what;
        std::vector<std::string> texts;
    } cases[] = {{"a message of a gigabyte", {size}},
                 {"an empty message", {std::string(4, 0)}},
                 {"a long one before the login", {Greeting(), Request("login", Table{{"name", std::string(20'000, 'x')}})}},
                 {"lists in lists without end", {Greeting(), std::string("\x10\x27\0\0\xc7", 5) + lists}},
                 {"no greeting", {Request("login", Table{})}},
                 {"two greetings", {Greeting(), Greeting()}},
                 {"another protocol", {Greeting({{"protocol", "yes"}})}},
                 {"more received than was sent", {Greeting({{"n", std::int64_t{1} << 40}})}},
                 {"less than nothing", {Greeting({{"n", std::int64_t{-5}}})}},
                 {"parameters that are none", {Greeting(), Request("login", 5)}},
                 {"what only servers say", {Greeting(), Pack(static_cast<int>(Type::LOGIN), {})}},
                 {"a web page without end", {"GET / HTTP/1.1\r\n" + std::string(30'000, 'x')}}};
    for (const auto& [what, texts] : cases) {
        Intruder intruder(server.server->port(), texts);
        EXPECT_TRUE(intruder.IsCutOff()) << what;
    }
    for (int i = 0; i < 50; ++i) {
        std::string noise(static_cast<std::size_t>(Random::Int(1, 5000)), 0);
        for (char& byte : noise) byte = static_cast<char>(Random::Int(0, 256));
        Intruder intruder(server.server->port(), {Greeting(), std::string("\x20\0\0\0\xc7", 5) + noise, std::string(100, '\xff')});
        EXPECT_TRUE(intruder.IsCutOff());
    }
    EXPECT_LT(AnswerTime(), STALL);
}

// Calls every command with parameters of every kind, as an administrator could.
TEST_F(AttackTest, FuzzedParametersCauseNoServerErrors) {
    const Value values[] = {nullptr,
                            true,
                            -1,
                            0,
                            1,
                            2'000'000'000,
                            std::int64_t{-1},
                            std::int64_t{1} << 40,
                            1e300,
                            0.5,
                            "",
                            "bob",
                            "PW_bob",
                            "SampleSquadGame",
                            "monster",
                            std::string(1000, '%'),
                            Value::Bytes(100),
                            Value::List{1, "a", Table{}},
                            Value::List{"bob"},
                            Table{{"n", 1}, {"id", "x"}}};
    const char* names[] = {"a",      "asSpectator", "autoJoin",   "bl",           "block",     "cn", "d",       "data", "dl",   "e",         "email",
                           "et",     "event",       "expression", "groupId",      "hddt",      "i",  "ic",      "id",   "ii",   "isBlocked", "limit",
                           "lkdt",   "lv",          "maxUsers",   "maxVariables", "mcs",       "me", "message", "n",    "name", "nt",        "ow",
                           "params", "password",    "realm",      "reply",        "rm",        "rs", "seconds", "sz",   "to",   "trg",       "ty",
                           "ur",     "username",    "users",      "uu",           "variables", "wi", "tm",      "t",    "co",   "p",         "fe",
                           "x",      "y",           "z"};
    server.AddAccounts({"carl"}, server::Right::ADMINISTRATOR);
    const TestPlayer bob(server, "bob");
    const int errors = countLoggedErrors();
    for (int round = 0; round < 20; ++round) {
        Random::Seed(static_cast<std::uint64_t>(round));
        TestPlayer carl(server, "carl");  // again each time, since a request may have logged him out
        carl.client.CreateRoom({.name = Text("Room", round), .isGame = round % 2 == 0}, true);
        for (const std::string_view command : server::Command::Names()) {
            Table params;
            for (const char* name : names)
                if (Random::Chance(0.7f)) params[name] = values[Random::Int(0, std::size(values))];
            carl.client.SendExtension(std::string(command), params);
        }
        carl.Settle();
        Time::Advance(1s);  // since an account has a limited number of requests for each second
        ASSERT_TRUE(carl.client.isConnected());
    }
    EXPECT_EQ(countLoggedErrors(), errors) << "none of it is a fault of the server";
}

TEST_F(AttackTest, RequestFloodDisconnectsOnlyTheSenderInRealTime) {
    TestPlayer bob(server, "bob");
    ann.Meet(bob);
    std::chrono::milliseconds longest = 0ms;
    for (int i = 0; i < 1'000'000 && bob.client.isConnected(); ++i) {
        bob.client.SendExtension("data.sd", {{"id", "ball==tr"}, {"i", i}});
        if (i % 1000 != 0) continue;
        bob.client.ProcessEvents();
        longest = std::max(longest, AnswerTime());
        ann.events.clear();
    }
    EXPECT_FALSE(bob.client.isConnected());
    EXPECT_LT(longest, STALL);
}

TEST_F(AttackTest, ClientThatNeverReadsIsDisconnectedInRealTime) {
    Wire wire(server.server->port());
    TestPlayer bob;
    bob.client.Connect({.host = "127.0.0.1", .port = wire.port});
    WaitUntil(bob.client, [&] { return bob.client.isConnected(); });
    server.Greet(bob.client, "bob");
    ann.Meet(bob);
    ann.Next(Type::USER_ENTER_ROOM);

    bob.Ask("player.updateAvatar", {{"much", std::string(30'000, 'x')}});

    wire.BlockDownstream(true);
    const auto isGone = [&] { return ann.Count(Type::USER_EXIT_ROOM) > 0; };
    for (int i = 0; i < 900 && !isGone(); ++i) {
        for (int request = 0; request < 2; ++request) bob.client.SendExtension("player.getData", {});
        EXPECT_LT(AnswerTime(), STALL);
        std::this_thread::sleep_for(12ms);
    }
    EXPECT_TRUE(isGone()) << "his backlog is bounded";
}

// Requests more data than the connection can hold, reads none of it, and continues to send pings.
class DeafPlayer final : public Link {
public:
    DeafPlayer(Loop& p_loop, int p_port) : Link(1 << 20) { Connect(p_loop, "127.0.0.1", p_port); }

    void Ping() {
        if (stream) Notify(Message::PING, {{"time", std::int64_t{0}}});
    }
    bool isCutOff = false;

private:
    void OnOpened() override { Notify(Message::HELLO, {{"protocol", Message::PROTOCOL}, {"key", ""}}); }
    void OnMessage(Message& p_message) override {
        if (p_message.kind == Message::WELCOME) {
            ResumeFrom(p_message.params);
            const Table own{{"version", "1.10"}, {"password", TestServer::PASSWORD}};
            Send(Request("login", Table{{"name", "bob"}, {"zone", "Default"}, {"params", own}}));
        } else if (p_message.kind == static_cast<int>(Type::LOGIN)) {
            Pause();
            for (int i = 0; i < 400; ++i) Send(Request(std::string(60'000, 'x'), Table{}));  // the error message repeats the name
        }
        Flush();
    }
    void OnLost(const std::string&) override { isCutOff = true; }
    void OnFault(const std::string& p_reason) override { ADD_FAILURE() << p_reason; }
};

TEST(DeafPlayerTest, IsCutOffThoughItsPingsArrive) {
    TestServer server;
    server.AddAccounts({"bob"});
    LoopThread network;
    DeafPlayer bob(network.loop, server.server->port());
    const auto pingFor = [&](int p_seconds) {
        for (int second = 0; second < p_seconds; ++second) {
            Time::Advance(1s);
            LoopRunner::RunSimulated();
            bob.Ping();
        }
    };
    pingFor(15);
    EXPECT_FALSE(bob.isCutOff) << "his line may be bad";
    // The kernel fills the buffers of a socket in real time, and the limit counts from then on.
    for (int i = 0; i < 200 && !bob.isCutOff; ++i) {
        std::this_thread::sleep_for(1ms);
        pingFor(1);
    }
    EXPECT_TRUE(bob.isCutOff);
}

TEST_F(AttackTest, FloodingASlowReceiverDisconnectsTheSenderInRealTime) {
    const std::function<void(ServerClient&, int)> floods[] = {
        [](ServerClient& p_client, int p_to) { p_client.SendPrivateMessage(std::string(60'000, 'x'), p_to); },
        [](ServerClient& p_client, int) {
            p_client.SetUserVariables({{"much", std::string(30'000, 'x')}});
        }};
    Wire wire(server.server->port());
    TestPlayer bob;
    bob.client.Connect({.host = "127.0.0.1", .port = wire.port});
    WaitUntil(bob.client, [&] { return bob.client.isConnected(); });
    server.Greet(bob.client, "bob");
    bob.OpenMeadow();
    TestPlayer carl(server, "carl");
    for (TestPlayer* flooder : {&ann, &carl}) {
        flooder->client.JoinRoom(TestPlayer::MEADOW);
        flooder->Next(Type::ROOM_JOIN);
        wire.BlockDownstream(true);
        for (int i = 0; i < 700 && flooder->client.isConnected(); ++i) {
            floods[flooder == &carl](flooder->client, bob.client.mySelf()->id);
            std::this_thread::sleep_for(7ms);
            flooder->client.ProcessEvents();
        }
        WaitUntil(flooder->client, [&] { return !flooder->client.isConnected(); });
        wire.BlockDownstream(false);
        bob.Settle();
        EXPECT_TRUE(bob.client.isConnected());
        EXPECT_LT(bob.Count(Type::PRIVATE_MESSAGE), 40) << "the rest of the flood is dropped";
    }
}

TEST_F(AttackTest, UnacknowledgedResponsesAreBoundedBeforeALoginInRealTime) {
    std::vector<std::string> texts(100, Request(std::string(10'000, 'x'), Table{}));  // the refusal repeats the name
    texts.insert(texts.begin(), Greeting());
    EXPECT_TRUE(Intruder(server.server->port(), texts).IsCutOff());
}

TEST_F(AttackTest, GuestsAreEvictedLikeOtherAnonymousConnections) {
    TestPlayer guest;
    server.Connect(guest.client);
    guest.client.Login("guest", "", "Register");
    guest.Next(Type::LOGIN);
    std::vector<int> silent;
    for (int i = 0; i < 500; ++i) silent.push_back(Wire::Dial(server.server->port()));
    guest.Next(Type::CONNECTION_LOST);
    ann.Settle();
    for (const int handle : silent) close(handle);
}

TEST_F(AttackTest, ParametersThatOthersCouldNotReadAreNeitherStoredNorRelayed) {
    const auto nested = [](int p_depth) {
        Value value = 1;
        for (int i = 0; i < p_depth; ++i) value = Table{{"in", value}};
        return value;
    };
    const auto variables = [](int p_count) {
        std::vector<Table::Entry> entries;
        for (int i = 0; i < p_count; ++i) entries.emplace_back(ToText(i), nullptr);
        return Table(entries);
    };
    const std::pair<const char*, Table> cases[] = {
        {"nested deeply", {{"a", nested(96)}}}, {"thousands of keys", variables(9'000)},       {"thousands of values", {{"a", Value::List(5'000)}}},
        {"a key twice", {{"a", 1}, {"a", 2}}},  {"infinite", {{"a", Value::List{-HUGE_VAL}}}}, {"not UTF-8", {{"a", "ab\x80\x80"}}}};
    TestPlayer bob(server, "bob");
    ann.Meet(bob);
    ann.events.clear();
    for (const char* command : {"setUserVariables", "setRoomVariables", "setBuddyVariables", "data.sd", "player.updateAvatar"})
        for (const auto& [what, params] : cases) ASSERT_EQ(bob.Ask(command, params).Get<std::string>("error"), "s002") << command << ": " << what;
    ann.Settle();
    EXPECT_TRUE(ann.events.empty());
    bob.client.SetUserVariables({{"a", nested(10)}, {"n", "Zoë ☀"}});
    ann.Next(Type::USER_VARIABLES_UPDATE);
}

// The wait of other players is counted in requests, since times are unreliable on a busy machine.
TEST_F(AttackTest, ExpensiveRequestsAreThrottledWhileOthersAreServedInRealTime) {
    constexpr int BURST = 100;
    TestPlayer bob(server, "bob");
    server::spentRequests = 0;
    for (int i = 0; i < BURST; ++i) bob.client.SendExtension("test.spend", {});
    WaitUntil(bob.client, [] { return server::spentRequests > 5; });
    int most = 0;
    while (server::spentRequests < BURST && !HasFatalFailure()) {
        const int before = server::spentRequests;
        ann.Settle();
        most = std::max(most, server::spentRequests - before);
    }
    EXPECT_LT(most, BURST / 3);
    EXPECT_FALSE(bob.Ask("event.getEvents").Has("error")) << "throttled, not disconnected";
}

TEST_F(AttackTest, ANewLoginEndsNoThrottlingInRealTime) {
    server::spentRequests = 0;
    TestPlayer spender(server, "bob");
    spender.client.SendExtension("test.spend", {{"ms", 1000}});
    WaitUntil(spender.client, [] { return server::spentRequests > 0; });
    TestPlayer bob(server, "bob");
    const Time::time_point begin = Time::now();
    bob.Settle();
    bob.Settle();
    EXPECT_GT(Time::now() - begin, 1s) << "a quarter of the thread is his";
    EXPECT_LT(AnswerTime(), 1s);
}

TEST_F(AttackTest, IdleAnonymousConnectionsAreEvictedInRealTime) {
    std::vector<int> silent;
    for (int i = 0; i < 1000; ++i) silent.push_back(Wire::Dial(server.server->port()));
    EXPECT_LT(AnswerTime(), STALL);
    TestPlayer bob(server, "bob");
    int closed = 0;
    for (const int handle : silent) {
        char byte = 0;
        closed += recv(handle, &byte, 1, MSG_DONTWAIT) == 0;
        close(handle);
    }
    EXPECT_GE(closed, 500);
}

// All of these attackers wait minutes for their next attempt.
TEST_F(AttackTest, GuessersPushOutNoOtherLoginFromTheirAddressInRealTime) {
    const Table login{
        {"name", "bob"}, {"password", "wrong"}, {"zone", "Default"}, {"params", Table{{"version", "1.10"}, {"password", ""}}}, {"deviceKey", ""}};
    std::list<Intruder> guessers;
    for (int i = 0; i < 520; ++i) guessers.emplace_back(server.server->port(), std::vector{Greeting(), Request("login", login)});
    EXPECT_TRUE(guessers.front().IsCutOff()) << "there are too many";
    TestPlayer carl;
    server.Connect(carl.client);
    std::vector<int> silent;
    for (int i = 0; i < 30; ++i) silent.push_back(Wire::Dial(server.server->port()));
    TestServer::Greet(carl.client, "carl");
    for (const int handle : silent) close(handle);
}

// ---- Sessions

// A modified client, which uses its session in ways that the game does not.
class Rogue final : Link {
public:
    static constexpr int LOST = -1;

    explicit Rogue(int p_port, const std::string& p_key = "") : Link(1 << 20), key(p_key) {
        thread.runner.Call([&] { Connect(thread.loop, "127.0.0.1", p_port); });
    }
    ~Rogue() {
        thread.runner.Call([this] { Use(nullptr); });
    }

    void Ask(const std::string& p_command, const Table& p_params) {
        thread.runner.Call([&] {
            Send(Request(p_command, p_params));
            Flush();
        });
    }
    // Returns the next message of that kind, and drops those before it.
    std::optional<Table> Next(int p_kind) {
        std::optional<Table> found;
        const auto look = [&] {
            for (; !found && !received.empty(); received.pop_front())
                if (received.front().kind == p_kind) found = received.front().params;
            return found.has_value();
        };
        thread.runner.WaitUntil(look, 10s);
        return found;
    }
    std::optional<Table> Next(Type p_type) { return Next(static_cast<int>(p_type)); }

    // Logs in, and returns the key of the session.
    std::string Login(const std::string& p_name) {
        const std::string own = Next(Message::WELCOME).value().Get<std::string>("key");
        const Table params{{"version", "1.10"}, {"password", TestServer::PASSWORD}};
        Ask("login", {{"name", p_name}, {"password", ""}, {"zone", "Default"}, {"params", params}, {"deviceKey", ""}});
        EXPECT_TRUE(Next(Type::LOGIN));
        return own;
    }

private:
    void OnOpened() override { Notify(Message::HELLO, {{"protocol", Message::PROTOCOL}, {"key", key}}); }
    void OnMessage(Message& p_message) override {
        if (p_message.kind == Message::WELCOME && key.empty()) ResumeFrom(p_message.params);
        received.push_back(p_message);
    }
    void OnLost(const std::string&) override { received.push_back({LOST}); }
    void OnFault(const std::string&) override { received.push_back({LOST}); }

    const std::string key;
    std::deque<Message> received;
    LoopThread thread;
};

TEST_F(AttackTest, OnlyItsKeyResumesASessionAndForOneConnectionAtATime) {
    const int port = server.server->port();
    std::list<Rogue> bobs;
    const std::string key = bobs.emplace_back(port).Login("bob");
    for (const std::string& guess : {key.substr(1), key + "x", std::string(key.size(), 0), std::string("bob")})
        EXPECT_TRUE(Rogue(port, guess).Next(Message::GOODBYE));
    for (int i = 0; i < 5; ++i) {
        Rogue& last = bobs.back();
        EXPECT_TRUE(bobs.emplace_back(port, key).Next(Type::LOGIN)) << "it is sent again";
        EXPECT_TRUE(last.Next(Rogue::LOST));
    }
    for (int i = 0; i < 20; ++i) bobs.emplace_back(port, key);  // all at the same time
    EXPECT_TRUE(Rogue(port, key).Next(Type::LOGIN));
    ann.Settle();
}

// ---- Datagrams

// A socket with a local address of its own.
class Sender {
public:
    explicit Sender(const char* p_address) : handle(socket(AF_INET, SOCK_DGRAM, 0)) {
        const sockaddr_in own = At(p_address, 0);
        EXPECT_EQ(bind(handle, reinterpret_cast<const sockaddr*>(&own), sizeof(own)), 0);
    }
    ~Sender() { close(handle); }

    void Send(int p_port, const std::string& p_bytes) const {
        const sockaddr_in to = At("127.0.0.1", p_port);
        sendto(handle, p_bytes.data(), p_bytes.size(), 0, reinterpret_cast<const sockaddr*>(&to), sizeof(to));
    }
    bool HasAnswer() const {
        char byte = 0;
        return recv(handle, &byte, 1, MSG_DONTWAIT) > 0;
    }

private:
    static sockaddr_in At(const char* p_address, int p_port) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<std::uint16_t>(p_port));
        address.sin_addr.s_addr = inet_addr(p_address);
        return address;
    }
    const int handle;
};

TEST_F(AttackTest, DatagramsCountOnceAndAnswersGoNowhereElse) {
    ann.OpenMeadow();
    Rogue bob(server.server->port());
    bob.Login("bob");
    bob.Ask("joinRoom", {{"name", TestPlayer::MEADOW}, {"password", ""}, {"asSpectator", false}});
    bob.Ask("initUdp", Table{});
    const Table link = bob.Next(Type::UDP_INIT).value();
    DatagramCipher cipher(link.Get<std::string>("key"), false);
    const auto datagram = [&](int p_number) {
        std::string bytes;
        AppendNumber(bytes, link.Get<int>("id"));
        return bytes + cipher.Close(Pack(Message::PING, {}) + Request("data.sd", Table{{"id", "ball==tr"}, {"i", p_number}}));
    };
    const Sender own("127.0.0.1"), victim("127.0.0.2");
    const auto send = [&](const Sender& p_from, const std::string& p_bytes) {
        p_from.Send(server.server->port(), p_bytes);
        ann.Settle();
        LetTimePass(20ms);  // longer than the server collects messages before it sends them
    };

    const std::string first = datagram(1);
    for (int i = 0; i < 5; ++i) send(own, first);
    EXPECT_TRUE(own.HasAnswer());
    std::string forAnn;
    AppendNumber(forAnn, ann.client.mySelf()->id);
    send(own, forAnn + first.substr(4));
    for (const std::size_t size : {0, 1, 3, 4, 27, 28, 1200, 2048, 60'000}) {
        send(own, std::string(size, 0));
        send(own, first.substr(0, 4) + std::string(size, '\xff'));
    }
    send(victim, datagram(2));
    EXPECT_FALSE(victim.HasAnswer()) << "its address was only given as the sender's";
    send(own, datagram(3));

    std::vector<int> numbers;
    for (const ServerEvent& event : ann.events)
        if (event.type == Type::EXTENSION_RESPONSE && Get<std::string>(event, "cmd") == "data.sd")
            numbers.push_back(Get<Table>(event, "params").Get<int>("i"));
    EXPECT_EQ(numbers, (std::vector{1, 3}));
}

// A server may assign the id 0, which is also read from a datagram without an id.
TEST(DatagramLinkTest, DropsDatagramsThatAreTooShortForAnId) {
    Loop loop;
    Datagrams datagrams(loop, 0, false, {});
    DatagramLink link(datagrams, 0, MakeKey(DatagramCipher::KEY_SIZE), false);
    EXPECT_FALSE(link.Open("", "abc"));
}

TEST(DatagramCipherTest, RejectsReplayedForgedAndDamagedDatagrams) {
    const std::string key = MakeKey(DatagramCipher::KEY_SIZE);
    DatagramCipher client(key, false), server(key, true), stranger(MakeKey(DatagramCipher::KEY_SIZE), false);
    const std::string first = client.Close("first"), second = client.Close("second"), third = client.Close("third");
    EXPECT_EQ(server.Open(second), "second");
    EXPECT_EQ(server.Open(first), "first") << "it may come late";
    EXPECT_FALSE(server.Open(first)) << "but only once";
    EXPECT_FALSE(server.Open(second));
    EXPECT_FALSE(client.Open(third)) << "and does not open its own";
    EXPECT_FALSE(server.Open(stranger.Close("fourth")));
    for (std::size_t i = 0; i < third.size(); ++i) {
        std::string damaged = third;
        damaged[i] ^= 1;
        EXPECT_FALSE(server.Open(damaged)) << i;
        EXPECT_FALSE(server.Open(third.substr(0, i))) << i;
    }
    EXPECT_EQ(server.Open(third), "third");
    for (int i = 0; i < 100; ++i) server.Open(client.Close(""));
    EXPECT_FALSE(server.Open(first)) << "nor after a long time";
}

}  // namespace engine::attack_test
