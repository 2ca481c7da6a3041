/*
 * Confronts the client with a server that breaks the rules. Some tests hand made-up events
 * directly to a ServerView, which needs no network. The others start a LyingServer on a thread of
 * its own, which greets each client and then sends prepared texts, while a TestPlayer connects and
 * waits for the outcome. Violations of the protocol must end the session, unreadable records must
 * merely be dropped, and neither memory nor time may grow out of bounds.
 */
#include <gtest/gtest.h>

#include <ctime>

#include "engine/gameserver/Link.h"
#include "engine/gameserver/ServerView.h"
#include "engine/maths/Random.h"
#include "support/Server.h"

namespace engine::hostile_server_test {

using Type = ServerEventType;

// Builds the message as ServerView::Read takes it, without packing it for the network as PackEvent
// does.
Message Notice(Type p_type, const Table& p_params) { return {static_cast<int>(p_type), p_params, 0}; }

Table User(int p_id, const char* p_name) { return {{"id", p_id}, {"name", p_name}, {"variables", Table{{"lv", 1}}}}; }
// The userCount stays 1 whatever list is passed, so it may contradict the users that are in the
// room.
Table Room(int p_id, const Value::List& p_users) {
    return {{"id", p_id},    {"name", "Meadow"},   {"groupId", "default"}, {"isGame", false},     {"hasPassword", false},
            {"maxUsers", 9}, {"maxSpectators", 0}, {"userCount", 1},       {"spectatorCount", 0}, {"users", p_users}};
}

// Sends events that contradict each other and all earlier ones, in every order and with parameters of every kind. The client may refuse them with an
// error, but must not crash.
TEST(HostileServerTest, FuzzedEventsDoNotCrashTheClient) {
    // Correct users and rooms are mixed with values of the wrong kind, so that some events pass
    // the checks and change the view. Ids 1 and 2 occur with several contents, which makes later
    // events contradict earlier ones.
    const Value values[] = {nullptr,
                            true,
                            1,
                            2,
                            7,
                            std::int64_t{1},
                            "x",
                            "default",
                            Value::List{},
                            Value::List{User(1, "ann"), Room(1, {})},
                            Table{},
                            Table{{"lv", nullptr}, {"n", "x"}},
                            User(1, "ann"),
                            User(2, "bob"),
                            Room(1, {User(1, "ann"), User(2, "bob")}),
                            Room(2, {}),
                            Table{{"name", "bob"}, {"id", 2}, {"variables", Table{}}}};
    const char* names[] = {"user",  "room", "rooms", "newRooms",    "buddy",   "buddyList", "invitation", "invitee", "sender",
                           "reply", "data", "cmd",   "changedVars", "groupId", "success",   "message",    "reason",  "isItMe"};
    // One view takes all the events, so that each meets whatever state the earlier ones have left.
    ServerView view;
    int refused = 0;
    for (int i = 0; i < 200'000; ++i) {
        // Each of the 18 names is present with a chance of 0.4, which makes about seven parameters
        // per event.
        Table params;
        for (const char* name : names)
            if (Random::Chance(0.4f)) params[name] = values[Random::Int(0, std::size(values))];
        try {
            // The upper bound of Random::Int is excluded, so the highest type drawn is the number
            // just after INVITATION_REPLY.
            const auto event = view.Read(Notice(static_cast<Type>(Random::Int(0, static_cast<int>(Type::INVITATION_REPLY) + 2)), params));
            ASSERT_TRUE(event);
        } catch (const std::exception&) {
            ++refused;
        }
    }
    // At least one event must have been accepted, or the loop would have tried nothing but
    // refusals.
    EXPECT_LT(refused, 200'000);
}

// The server's end of a link, which sends the given texts after the greeting.
class Liar final : public Link {
public:
    // The texts are stored before Use takes the stream, because OnMessage reads them as soon as
    // the client's greeting is handled.
    Liar(std::unique_ptr<Stream> p_stream, const std::vector<std::string>& p_texts) : Link(1000), texts(p_texts) { Use(std::move(p_stream)); }

private:
    void OnMessage(Message& p_message) override {
        // Other messages get no answer, not even a login. What the client hears after the welcome
        // is therefore decided by the texts alone.
        if (p_message.kind != Message::HELLO) return;
        ResumeFrom(p_message.params);
        Notify(Message::WELCOME, {{"key", "key"}});
        for (const std::string& text : texts) Send(text);
        Flush();
    }
    // The client is expected to break the link in most of these tests, so a loss or a fault is no
    // failure on this side.
    void OnLost(const std::string&) override {}
    void OnFault(const std::string&) override {}
    const std::vector<std::string> texts;
};

// Listens on a free port, and sends the texts to every client.
class LyingServer {
public:
    explicit LyingServer(const std::vector<std::string>& p_texts) {
        // The listener is created on the loop's own thread. The lambda refers to the constructor's
        // parameter, so it has to be finished before the constructor returns.
        thread.runner.Call([&] {
            // The texts are copied into this callback because it outlives the constructor. A
            // further client replaces the Liar of the one before.
            listener = std::make_unique<Listener>(thread.loop, 0, false, MakeCertificate(), [this, p_texts](std::unique_ptr<Stream> p_stream) {
                liar = std::make_unique<Liar>(std::move(p_stream), p_texts);
            });
        });
    }
    ~LyingServer() {
        // Both objects are taken down on the thread that uses them, while its loop still exists.
        // The unique_ptrs are empty by the time the members are destroyed.
        thread.runner.Call([this] {
            liar.reset();
            listener.reset();
        });
    }
    // The listener was asked for port 0, which lets the system choose, so the real number has to
    // be read back from it.
    ConnectConfig config() const { return {.host = "127.0.0.1", .port = listener->port()}; }

private:
    LoopThread thread;
    std::unique_ptr<Listener> listener;
    std::unique_ptr<Liar> liar;
};

std::string PackEvent(Type p_type, const Table& p_params) { return Pack(static_cast<int>(p_type), p_params); }

TEST(HostileServerTest, ProtocolViolationsEndTheSession) {
    // Correct by itself. It becomes a violation when it is sent twice, since the client asks for
    // one login only.
    const Table login{{"user", User(1, "ann")}, {"rooms", Value::List()}};
    // The second text starts with zero bytes, so its length of 4 is given explicitly; as a plain C
    // string it would be empty. With the lowest byte first it reads 0x40000000, which is
    // 1,073,741,824 bytes announced and none sent.
    const std::pair<const char*, std::string> cases[] = {
        {"noise", std::string(500, '\x05')},
        {"a message of a gigabyte", std::string("\0\0\0\x40", 4)},
        {"a login without a user", PackEvent(Type::LOGIN, {{"user", 5}})},
        {"a login name of 3 MB", PackEvent(Type::LOGIN, {{"user", User(1, std::string(3 << 20, 'x').c_str())}})},
        {"two logins for one request", PackEvent(Type::LOGIN, login) + PackEvent(Type::LOGIN, login)},
        {"news of the connection itself", PackEvent(Type::CONNECTION, {{"success", true}, {"certificate", "another"}})},
        {"a success that is not its to report", PackEvent(Type::UDP_INIT, {{"success", true}})},
        {"a key that is none", PackEvent(Type::UDP_INIT, {{"key", "short"}, {"id", 1}})},
        {"more confirmed than was sent", Pack(Message::CONFIRM, {{"n", std::int64_t{1000}}})}};
    for (const auto& [what, text] : cases) {
        SCOPED_TRACE(what);
        // Declared before the player, so that the player is destroyed first and the server is
        // still there while it goes.
        const LyingServer server({text});
        TestPlayer player;
        player.client.Connect(server.config());
        player.client.Login("ann", "", "Default");
        // The error has to be reported before the loss of the connection, and both are required in
        // every case.
        player.Next(Type::SOCKET_ERROR);
        player.Next(Type::CONNECTION_LOST);
        EXPECT_FALSE(player.client.isConnected()) << what;
    }
}

TEST(HostileServerTest, ManyMessagesDoNotFillTheMemoryInRealTime) {
    // The 20 rooms hold 400,000 values together. A limit of 10,485,760 bytes leaves about 26 bytes
    // for each of them.
    ServerView::mostMemory = 10 << 20;
    std::vector<std::string> texts;
    for (int i = 0; i < 20; ++i) {
        Table room = Room(i, {});
        room["variables"] = Table{{"v", Value::List(20'000)}};  // one byte each on the network, but many more in memory
        texts.push_back(PackEvent(Type::ROOM_ADD, {{"room", room}}));
    }
    const LyingServer server(texts);
    TestPlayer player;
    player.client.Connect(server.config());
    player.Next(Type::ROOM_ADD);
    // The clock starts after the first room has arrived, so the time for connecting does not
    // count.
    const Time::time_point begin = Time::now();
    player.Next(Type::CONNECTION_LOST);
    EXPECT_LT(Time::now() - begin, std::chrono::seconds(5)) << "later it would only give up on a silent server";
    EXPECT_TRUE(player.client.roomList().empty());
}

TEST(HostileServerTest, ManyUsersAreReadInLinearTime) {
    Value::List rooms;
    for (int i = 0; i < 20; ++i) {
        Value::List users;
        // The ids run on from room to room, up to 79,999, so no user occurs twice. Comparing each
        // of 80,000 users with all earlier ones would take about 3.2 billion steps.
        for (int j = 0; j < 4000; ++j) users.push_back(Table{{"id", i * 4000 + j}, {"name", "x"}});
        rooms.push_back(Room(i, users));
    }
    ServerView view;
    // std::clock counts processor time, so waiting on a busy machine does not make the test fail.
    // The rooms are built before it starts.
    const std::clock_t start = std::clock();
    view.Read(Notice(Type::ROOM_FIND_RESULT, {{"rooms", rooms}}));
    EXPECT_LT(std::clock() - start, 3 * CLOCKS_PER_SEC);
}

TEST(HostileServerTest, UnreadableRecordsAreDroppedAndTheSessionGoesOn) {
    Value tooDeep = 1;
    // Wraps the number in 150 tables, one inside the other.
    for (int i = 0; i < 150; ++i) tooDeep = Table{{"in", tooDeep}};
    std::vector<Table::Entry> names;
    for (int i = 0; i < 100'000; ++i) names.emplace_back(ToText(i), 1);
    // Three buddies are sent and two must remain, so one bad record must not cost the whole list.
    const Value::List buddies{Table{{"name", "bob"}, {"variables", Table{{"~nickname", 5}}}}, Table{{"name", 7}},
                              Table{{"name", "carl"}, {"variables", Table{}}}};
    // The buddy list comes last on purpose. Once it is there, the client has dealt with all the
    // texts before it, and the number of events shows that none of those got through.
    const LyingServer server({PackEvent(Type::USER_EXIT_ROOM, {{"user", 5}, {"room", 5}}), PackEvent(Type::PUBLIC_MESSAGE, {{"data", tooDeep}}),
                              PackEvent(Type::PUBLIC_MESSAGE, {{"data", Table(names)}}),
                              PackEvent(Type::PUBLIC_MESSAGE, {{"data", Value::List(2'000'000)}}),
                              *Compress(MakePacket(Type::PUBLIC_MESSAGE, {{"data", Value::Bytes(65 << 20)}})),
                              PackEvent(Type::BUDDY_LIST_INIT, {{"buddyList", buddies}})});
    TestPlayer player;
    player.client.Connect(server.config());
    WaitUntil(player.client, [&] { return player.client.buddyList().size() == 2; });
    EXPECT_EQ(player.events.size(), 2u) << "the connection and the buddy list";
    EXPECT_TRUE(player.client.isConnected());
}

}  // namespace engine::hostile_server_test
