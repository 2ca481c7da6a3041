#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <thread>
#include <vector>

#include "engine/data/Files.h"
#include "engine/gameserver/Network.h"
#include "engine/gameserver/Secrets.h"
#include "engine/gameserver/ServerClient.h"
#include "server/Accounts.h"
#include "server/GameServer.h"
#include "support/LetTimePass.h"

namespace engine {

// Returns a parameter of an event.
template <class T> T Get(const ServerEvent& p_event, const char* p_name) { return p_event.params.at(p_name).As<T>(); }

// Processes a client's events until a condition holds. Fails the test after a minute.
inline void WaitUntil(ServerClient& p_client, const std::function<bool()>& p_condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    for (p_client.ProcessEvents(); !p_condition(); p_client.ProcessEvents()) {
        ASSERT_LT(std::chrono::steady_clock::now(), end) << "nothing came";
        LetTimePass(std::chrono::milliseconds(1));
    }
}

// A real server in this process, with an empty folder of its own. Players need an account before they log in (AddAccounts).
class TestServer {
public:
    TestServer() { Start(); }
    ~TestServer() {
        server.reset();
        Files::Delete(options.folder);
    }

    void Start() { server = std::make_unique<server::GameServer>(options); }
    void Stop() { server.reset(); }

    // Changes the storage directly, while the server is stopped.
    void Store(const std::function<void(server::Storage&)>& p_change) {
        Stop();
        {
            Loop loop;
            server::Storage storage(options.folder + "/storage.db", loop, [] {});
            p_change(storage);
            storage.Commit();
        }
        Start();
    }
    void AddAccounts(const std::vector<std::string>& p_names, server::Right p_right = server::Right::PLAYER) {
        constexpr int CHEAP = 4;
        Store([&](server::Storage& p_storage) {
            for (const std::string& name : p_names)
                server::Account{.name = name, .passwordHash = HashPassword(PASSWORD, CHEAP), .email = name + "@example.org", .right = p_right}.Write(
                    p_storage);
        });
    }

    void Connect(ServerClient& p_client) const {
        ConnectConfig config;
        config.host = "127.0.0.1";
        config.port = server->port();
        p_client.Connect(config);
        WaitUntil(p_client, [&] { return p_client.isConnected(); });
    }
    void Login(ServerClient& p_client, const std::string& p_name) const {
        Connect(p_client);
        Greet(p_client, p_name);
    }
    static void Greet(ServerClient& p_client, const std::string& p_name) {
        p_client.Login(p_name, "", "Default", {{"version", "1.10"}, {"password", PASSWORD}});
        WaitUntil(p_client, [&] { return p_client.mySelf() != nullptr; });
    }

    // Creates the folder in memory if possible, since nothing has to last.
    static std::string NewFolder() {
        const std::string memory = "/dev/shm";
        return Text(Files::Exists(memory) ? memory : std::filesystem::temp_directory_path().string(), "/server-", ToHex(MakeKey(8)));
    }

    static constexpr const char* PASSWORD = "secret-1";
    server::ServerOptions options{.folder = NewFolder(), .realms = "", .events = "", .shop = ""};
    std::unique_ptr<server::GameServer> server;
};

// A player with a plain client. It records all events except for ROOM_UPDATE, which the server sends at intervals and so could arrive at any point.
class TestPlayer {
public:
    TestPlayer(const TestServer& p_server, const std::string& p_name) : TestPlayer() { p_server.Login(client, p_name); }
    TestPlayer() {
        for (int type = 0; type <= static_cast<int>(ServerEventType::INVITATION_REPLY); ++type)
            if (type != static_cast<int>(ServerEventType::ROOM_UPDATE))
                client.AddEventListener(static_cast<ServerEventType>(type), [this](ServerEvent& p_event) { events.push_back(p_event); });
    }

    // Opens a room called meadow, and lets another player join it.
    void Meet(TestPlayer& p_guest) {
        OpenMeadow();
        p_guest.client.JoinRoom(MEADOW);
        p_guest.Next(ServerEventType::ROOM_JOIN);
        Settle();
    }
    void OpenMeadow(const Table& p_variables = {}) {
        RoomSettings settings;
        settings.name = MEADOW;
        settings.variables = p_variables;
        client.CreateRoom(settings, true);
        Settle();
    }
    static constexpr const char* MEADOW = "Meadow";

    // Returns the next event of that kind, and drops those before it.
    ServerEvent Next(ServerEventType p_type) {
        std::optional<ServerEvent> found;
        WaitUntil(client, [&] {
            while (!found && !events.empty()) {
                if (events.front().type == p_type) found = events.front();
                events.erase(events.begin());
            }
            return found.has_value();
        });
        return found.value_or(ServerEvent());
    }
    // Sends a command, and returns the response.
    Table Ask(const std::string& p_command, const Table& p_params = {}) {
        client.SendExtension(p_command, p_params);
        for (;;) {
            const ServerEvent event = Next(ServerEventType::EXTENSION_RESPONSE);
            if (testing::Test::HasFatalFailure()) return {};
            if (Get<std::string>(event, "cmd") == p_command) return Get<Table>(event, "params");
        }
    }
    // Waits until the server has handled all requests of this player, and they have received everything up to then.
    void Settle() {
        client.SendExtension("event.getEvents", {});
        auto answer = events.end();
        WaitUntil(client, [&] {
            answer = std::ranges::find_if(events, [](const ServerEvent& p_event) {
                return p_event.type == ServerEventType::EXTENSION_RESPONSE && Get<std::string>(p_event, "cmd") == "event.getEvents";
            });
            return answer != events.end();
        });
        if (answer != events.end()) events.erase(answer);
    }
    int Count(ServerEventType p_type) const {
        return static_cast<int>(std::ranges::count_if(events, [&](const ServerEvent& p_event) { return p_event.type == p_type; }));
    }

    ServerClient client;
    std::vector<ServerEvent> events;
};

}  // namespace engine
