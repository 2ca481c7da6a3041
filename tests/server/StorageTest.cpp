/*
 * Tests the storage from its single calls up to a server that is killed or loses its disk. Most
 * tests let a client send test.addOne, which raises one shared sum, so that a lost or repeated
 * write shows in the number of the next answer. Victim, FullDisk and FailingDisk bring about the
 * failures by means of Linux: a second process, a limit on file sizes and an exchanged file
 * descriptor. The rule behind them is that an answer reaches a client only when its write will
 * last.
 */
#include "server/Storage.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <csignal>
#include <filesystem>

#include "engine/maths/Random.h"
#include "server/Command.h"
#include "support/Server.h"

namespace server {

// Reads, raises and writes back one record that all callers share. Without a record the sum counts
// as 0, so the first answer is 1.
static Table AddOne(Call& p_call) {
    Table record = p_call.storage.Read("sum", "all");
    record["sum"] = record.Get<int>("sum", 0) + 1;
    p_call.storage.Write("sum", "all", record);
    return record;
}
COMMAND("test.addOne", AddOne)

}  // namespace server

namespace engine::storage_test {

TEST(StorageTest, ListsByPrefixInOrder) {
    TestServer server;
    server.Store([](server::Storage& p_storage) {
        // Names are ordered by their bytes and not as numbers, hence "b/10" before "b/2". The
        // second write to "a" below replaces its record, and "c" is gone after its removal.
        for (const char* name : {"b/2", "b/10", "a", "c", "b"}) p_storage.Write("thing", name, {{"name", name}});
        p_storage.Write("other", "b/3", {{"name", "other"}});
        p_storage.Write("thing", "a", {{"name", "A"}});
        p_storage.Remove("thing", "c");
        std::vector<std::string> names;
        for (const auto& [name, thing] : p_storage.List("thing")) names.push_back(thing.Get<std::string>("name"));
        EXPECT_EQ(names, (std::vector<std::string>{"A", "b", "b/10", "b/2"}));
        EXPECT_EQ(p_storage.List("thing", "b/").size(), 2u);
        EXPECT_EQ(p_storage.Read("thing", "c").size(), 0u);

        // In ASCII "0" follows directly after "/", so "b0" is the nearest name that no longer has
        // the prefix. It must survive the removal, along with "a" and "b".
        for (const char* name : {"b/\xff", "b/\xff\xff!", "b0"}) p_storage.Write("thing", name, {{"name", name}});
        EXPECT_EQ(p_storage.List("thing", "b/").size(), 4u) << "also names that go on with the highest byte";
        p_storage.RemoveAll("thing", "b/");
        EXPECT_EQ(p_storage.List("thing").size(), 3u);
        EXPECT_EQ(p_storage.List("other").size(), 1u);
    });
}

TEST(StorageTest, DamagedRecordsAreNoMistakeOfTheClient) {
    TestServer server;
    server.AddAccounts({"ann"});
    Value tooDeep;
    // Wraps the value in 200 lists, one inside the other. Such a record can be written, but
    // reading it must fail with the server's own error code.
    for (int i = 0; i < 200; ++i) tooDeep = Value::List{tooDeep};
    server.Store([&](server::Storage& p_storage) { p_storage.Write("sum", "all", {{"sum", tooDeep}}); });
    EXPECT_EQ(TestPlayer(server, "ann").Ask("test.addOne").Get<std::string>("error"), "s000");
}

TEST(StorageTest, TheLogStaysShortWhileSomebodyKeepsWritingInRealTime) {
    constexpr int WRITES = 14'000;  // 1.1 GB
    // This is 943,718,400 bytes, less than what is written in total, so the test fails if the log
    // only ever grows.
    constexpr std::uintmax_t LONGEST = 900 << 20;
    const std::string file = Files::dataFolder + "/storage.db";  // on a real disk, whose syncs take their time
    LoopThread thread;
    std::unique_ptr<server::Storage> storage;
    // The storage is created, used and destroyed on the thread of its loop, hence the calls
    // through the runner here and at the end.
    thread.runner.Call([&] { storage = std::make_unique<server::Storage>(file, thread.loop, [] {}); });
    int written = 0;
    std::uintmax_t longest = 0;
    const Loop::Task write = [&] {
        // Only eight records are overwritten in turn. The data stays small, while the log has to
        // take every write.
        storage->Write("profile", ToText(written % 8), {{"text", std::string(60'000, 'x')}});
        storage->Commit();
        longest = std::max(longest, std::filesystem::file_size(file + "-wal"));
        // Posting the next write instead of calling it lets the loop do its other work in between,
        // and keeps the stack from growing by 14,000 calls.
        if (++written < WRITES) thread.loop.Post([&] { write(); });
    };
    thread.runner.Call(write);
    thread.runner.WaitUntil([&] { return written == WRITES; }, std::chrono::minutes(1));
    EXPECT_LT(longest, LONGEST);
    thread.runner.WaitUntil([&] { return storage->durable() == storage->committed(); }, std::chrono::seconds(10));
    thread.runner.Call([&] { storage.reset(); });
}

TEST(StorageTest, BelongsToOneServerAtATime) {
    const TestServer server;
    EXPECT_THROW(server::GameServer(server.options), std::runtime_error);
}

// A server in a process of its own, which can be killed at any moment.
class Victim {
public:
    // Forks, and lets the child run the server and send its port through the pipe. The parent
    // waits in read() until the port arrives, so a finished Victim can be connected to at once.
    explicit Victim(const server::ServerOptions& p_options) {
        int pipes[2];
        if (pipe(pipes) != 0 || (child = fork()) < 0) throw std::runtime_error("there is no second process");
        if (child == 0) {
            const server::GameServer server(p_options);
            const int own = server.port();
            if (write(pipes[1], &own, sizeof(own)) == sizeof(own)) pause();
            // Leaves without the destructors and exit handlers that the child has inherited from
            // the test process.
            _exit(0);
        }
        if (read(pipes[0], &port, sizeof(port)) != sizeof(port)) throw std::runtime_error("the second process has failed");
        for (const int end : pipes) close(end);
    }
    void Kill() {
        // SIGKILL cannot be caught, so the server gets no chance to finish its writes. Waiting for
        // the child ensures that it is gone before the next round opens the same folder.
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
    }

    int port = 0;

private:
    pid_t child = 0;
};

TEST(StorageTest, ConfirmedWritesSurviveAKillInRealTime) {
    TestServer server;
    server.AddAccounts({"ann"});
    // The folder belongs to one server at a time, so this one must let go of it before a Victim
    // can start there.
    server.Stop();
    int confirmed = 0;
    for (int round = 0; round < 10; ++round) {
        Victim victim(server.options);
        TestPlayer ann;
        ann.client.Connect({.host = "127.0.0.1", .port = victim.port});
        WaitUntil(ann.client, [&] { return ann.client.isConnected(); });
        server.Greet(ann.client, "ann");
        const int first = ann.Ask("test.addOne").Get<int>("sum");
        // After 57 confirmed additions the next answer is at least 58. It may be higher, since a
        // write can be stored without its answer having arrived.
        EXPECT_GT(first, confirmed);
        // Sent without waiting for answers, so that many writes are under way when the kill comes
        // at a random moment.
        for (int i = 0; i < 200; ++i) ann.client.SendExtension("test.addOne", {});
        WaitUntil(ann.client, [&] { return ann.Count(ServerEventType::EXTENSION_RESPONSE) > 0; });
        std::this_thread::sleep_for(std::chrono::microseconds(Random::Int(0, 20'000)));
        victim.Kill();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        ann.client.ProcessEvents();
        // The sums rise, so the last answer that arrived counts. If none is left among the events,
        // the first one of this round still does.
        confirmed = first;
        for (const ServerEvent& event : ann.events)
            if (event.type == ServerEventType::EXTENSION_RESPONSE) confirmed = Get<Table>(event, "params").Get<int>("sum");
    }
    // The first additions of the ten rounds alone would make 10, so a higher number shows that
    // some of the others were confirmed too.
    EXPECT_GT(confirmed, 10) << "it was killed while it wrote";
}

// No file can be written while an instance exists.
class FullDisk {
public:
    // Lowers only the soft limit to 0. The hard limit stays, as an ordinary process could not
    // raise it again afterwards. The limit holds for the whole process, and so for the server
    // within it.
    FullDisk() {
        getrlimit(RLIMIT_FSIZE, &before);
        const rlimit none{0, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &before);
        std::signal(SIGXFSZ, handler);
    }

private:
    // Must be declared before the limit: the signal is then ignored before the constructor lowers
    // it. Otherwise the first write would end the process instead of returning an error.
    void (*const handler)(int) = std::signal(SIGXFSZ, SIG_IGN);
    rlimit before{};
};

TEST(StorageTest, FullDiskRefusesAPurchaseAndConfirmsItToNobody) {
    TestServer server;
    server.AddAccounts({"ann", "bob"});
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.Ask("player.getData");
    ann.Ask("buddy.addBuddy", {{"ur", "bob"}});
    bob.Ask("buddy.acceptBuddy", {{"ur", "ann"}});
    const Table gift{{"ri", "1"}, {"i", "Food_Cake"}, {"a", 1}, {"fe", "bob"}};
    // The temporary disk lives until the end of the whole statement, so it covers the request and
    // its answer, and there is room again on the next line.
    const Table refused = (FullDisk(), ann.Ask("player.giftPurchaseItem", gift));
    EXPECT_EQ(refused.Get<std::string>("error"), "s000");
    EXPECT_EQ(refused.Get<std::string>("ri"), "1") << "without it the client would wait on";
    for (TestPlayer* player : {&ann, &bob}) {
        player->Settle();
        EXPECT_EQ(player->Count(ServerEventType::EXTENSION_RESPONSE), 0);
    }
    EXPECT_EQ(ann.Ask("player.getData").Get<Table>("gameData").Get<int>("cn"), 500);
    const int left = ann.Ask("player.giftPurchaseItem", gift).Get<int>("cn");
    EXPECT_LT(left, 500) << "it recovers when there is room again";
    EXPECT_EQ(ann.Ask("player.getData").Get<Table>("gameData").Get<int>("cn"), left);
}

// Syncing the server's log fails while an instance exists, since the file is replaced by a pipe.
class FailingDisk {
public:
    // Finds the descriptor by which the log is open for reading only, and puts a pipe under the
    // same number. Descriptors open for writing are left alone, so writing goes on and only the
    // sync fails. The path must be spelled exactly as the kernel reports it.
    explicit FailingDisk(const std::string& p_log) {
        for (const auto& entry : std::filesystem::directory_iterator("/proc/self/fd")) {
            std::error_code isClosed;
            const int file = FromText<int>(entry.path().filename().string());
            if (std::filesystem::read_symlink(entry.path(), isClosed) == p_log && (fcntl(file, F_GETFL) & O_ACCMODE) == O_RDONLY) synced = file;
        }
        if (synced < 0 || pipe(pipes) != 0) throw std::runtime_error("the log is not open");
        before = dup(synced);
        dup2(pipes[0], synced);
    }
    ~FailingDisk() {
        // Puts the log back under its old number first, and then closes the copy and both ends of
        // the pipe.
        dup2(before, synced);
        for (const int file : {before, pipes[0], pipes[1]}) close(file);
    }

private:
    int synced = -1, before = -1, pipes[2];
};

TEST(StorageTest, GoesOnWhenAFailedDiskIsWellAgain) {
    TestServer server;
    server.AddAccounts({"ann", "bob"});
    TestPlayer bob(server, "bob");
    const int before = bob.Ask("test.addOne").Get<int>("sum");
    {
        const FailingDisk disk(server.options.folder + "/storage.db-wal");
        bob.client.SendExtension("test.addOne", {});
        bob.Next(ServerEventType::CONNECTION_LOST);
        TestPlayer ann;
        server.Connect(ann.client);
        ann.client.Login("ann", "", "Default", {{"version", "1.10"}, {"password", TestServer::PASSWORD}});
        EXPECT_EQ(Get<std::string>(ann.Next(ServerEventType::LOGIN_ERROR), "errorMessage"), "s000");
    }
    LetTimePass(std::chrono::seconds(2));
    // Not compared with before + 1, because the addition that bob sent to the failing disk was
    // never confirmed and may or may not have been kept.
    EXPECT_GT(TestPlayer(server, "ann").Ask("test.addOne").Get<int>("sum"), before);
}

// Variables are sent with the player's id, which is unknown to the others after the logout.
TEST(StorageTest, MessagesStayInOrderBehindAHeldResponse) {
    TestServer server;
    server.AddAccounts({"ann"});
    TestPlayer ann(server, "ann");
    // The answer has to wait for the disk, while the two messages after it need no write. Were the
    // logout to overtake the variables, the client would receive them for a user it no longer
    // knows and report an error.
    ann.client.SendExtension("test.addOne", {});
    ann.client.SetUserVariables({{"mood", "merry"}});
    ann.client.Logout();
    ann.Next(ServerEventType::LOGOUT);
    server.Greet(ann.client, "ann");
    EXPECT_EQ(ann.Count(ServerEventType::SOCKET_ERROR), 0);
}

}  // namespace engine::storage_test
