#include "server/Storage.h"

#include <gtest/gtest.h>
#include <sys/wait.h>

#include <csignal>

#include "engine/maths/Random.h"
#include "server/Command.h"
#include "support/Server.h"

namespace server {

static Table AddOne(Call& p_call) {
    Table record = p_call.storage.Read("sum", "all");
    record["sum"] = record.Get<int>("sum", 0) + 1;
    p_call.storage.Write("sum", "all", record);
    return record;
}
COMMAND("test.addOne", AddOne)

}  // namespace server

namespace engine::storage_test {

TEST(StorageTest, ListsByTheirNames) {
    TestServer server;
    server.Store([](server::Storage& p_storage) {
        for (const char* name : {"b/2", "b/10", "a", "c", "b"}) p_storage.Write("thing", name, {{"name", name}});
        p_storage.Write("other", "b/3", {{"name", "other"}});
        p_storage.Write("thing", "a", {{"name", "A"}});
        p_storage.Remove("thing", "c");
        std::vector<std::string> names;
        for (const auto& [name, thing] : p_storage.List("thing")) names.push_back(thing.Get<std::string>("name"));
        EXPECT_EQ(names, (std::vector<std::string>{"A", "b", "b/10", "b/2"}));
        EXPECT_EQ(p_storage.List("thing", "b/").size(), 2u);
        EXPECT_EQ(p_storage.Read("thing", "c").size(), 0u);
    });
}

// A server in a process of its own, which can be killed at any moment.
class Victim {
public:
    explicit Victim(const server::ServerOptions& p_options) {
        int pipes[2];
        if (pipe(pipes) != 0 || (child = fork()) < 0) throw std::runtime_error("there is no second process");
        if (child == 0) {
            const server::GameServer server(p_options);
            const int own = server.port();
            if (write(pipes[1], &own, sizeof(own)) == sizeof(own)) pause();
            _exit(0);
        }
        if (read(pipes[0], &port, sizeof(port)) != sizeof(port)) throw std::runtime_error("the second process has failed");
        for (const int end : pipes) close(end);
    }
    void Kill() {
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
    }

    int port = 0;

private:
    pid_t child = 0;
};

TEST(StorageTest, WhatWasConfirmedOutlastsEveryKill) {
    TestServer server;
    server.AddAccounts({"ann"});
    server.Stop();
    int confirmed = 0;
    for (int round = 0; round < 10; ++round) {
        Victim victim(server.options);
        TestPlayer ann;
        ann.client.Connect({.host = "127.0.0.1", .port = victim.port});
        WaitUntil(ann.client, [&] { return ann.client.isConnected(); });
        server.Greet(ann.client, "ann");
        const int first = ann.Ask("test.addOne").Get<int>("sum");
        EXPECT_GT(first, confirmed);
        for (int i = 0; i < 200; ++i) ann.client.SendExtension("test.addOne", {});
        std::this_thread::sleep_for(std::chrono::microseconds(Random::Int(0, 20'000)));
        victim.Kill();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        ann.client.ProcessEvents();
        confirmed = first;
        for (const ServerEvent& event : ann.events)
            if (event.type == ServerEventType::EXTENSION_RESPONSE) confirmed = Get<Table>(event, "params").Get<int>("sum");
    }
    EXPECT_GT(confirmed, 10) << "it was killed while it wrote";
}

// A variable is told with the number of the player, which means nothing after the logout.
TEST(StorageTest, NothingOvertakesAnAnswerThatWaitsForTheDisk) {
    TestServer server;
    server.AddAccounts({"ann"});
    TestPlayer ann(server, "ann");
    ann.client.SendExtension("test.addOne", {});
    ann.client.SetUserVariables({{"mood", "merry"}});
    ann.client.Logout();
    ann.Next(ServerEventType::LOGOUT);
    server.Greet(ann.client, "ann");
    EXPECT_EQ(ann.Count(ServerEventType::SOCKET_ERROR), 0);
}

}  // namespace engine::storage_test
