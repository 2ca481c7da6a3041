#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/data/Contains.h"
#include "engine/data/Json.h"
#include "game/core/EventManager.h"
#include "game/core/ServerConfig.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerConnection.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "support/GameLog.h"
#include "support/Server.h"
#include "support/WebServer.h"

namespace game {

// The game's own connection to a real server, with accounts for "ann", "bob", "carl", "_host" and the moderator "chief". Records the events that are
// dispatched: "SFS.LOGIN complete", "SFS.LOGIN_ERROR l001", "SFS.USER_ENTER_ROOM bob".
class GameSession : public testing::Test, public Object {
protected:
    // With a file of room records, the server opens the realms in it.
    explicit GameSession(const std::string& p_realms = "") {
        server.options.realms = p_realms;
        server.AddAccounts({"ann", "bob", "carl", "_host"});
        server.AddAccounts({"chief"}, server::Right::MODERATOR);
        ServerConfig::UseOwnServer(server.server->port());
        for (const EventId<ServerEvent&>& id :
             {SFSEventId::CONNECTION_OK, SFSEventId::CONNECTION_ERROR, SFSEventId::CONNECTION_LOST, SFSEventId::LOGIN, SFSEventId::LOGIN_ERROR,
              SFSEventId::LOGOUT, SFSEventId::ROOM_JOIN_OK, SFSEventId::ROOM_JOIN_ERROR})
            listeners.Add(id, [this, id](const ServerEvent& p_event) { OnServerEvent(id.text, p_event); });
        listeners.Add(EventId<>(SFSEventId::ROOM_VARIABLES_UPDATE), [this] { told.emplace_back(SFSEventId::ROOM_VARIABLES_UPDATE.text); });
        NoteUsers(SFSEventId::USER_ENTER_ROOM);
        NoteUsers(SFSEventId::USER_EXIT_ROOM);
        NoteUsers(SFSEventId::USER_VARIABLES_UPDATE);
        listeners.Add(SFSEventId::RECEIVE_FORCE_EXIT_ROOM, Call<&GameSession::OnForcedExit>(this));
        SFSManager::Initialise();
    }

    void Login(const std::string& p_name = "ann") {
        SFSManager::Login(p_name, TestServer::PASSWORD, "Default", true);
        EXPECT_TRUE(RunUntilTold("SFS.LOGIN complete"));
    }

    // Logs in to another server, as after a restart of the game.
    void Visit(const TestServer& p_server, const std::string& p_name = "ann") {
        SFSManager::sfs().Disconnect();
        EXPECT_TRUE(RunUntilTold("SFS.CONNECTION_LOST disconnect_manual"));
        ServerConfig::WEB_HOST = Text("http://127.0.0.1:", p_server.server->port());
        SFSManager::handlerConnection().LoadServerConfig();
        told.clear();
        Login(p_name);
    }

    bool IsTold(const std::string& p_text) const { return Contains(told, p_text); }
    bool RunUntilTold(const std::string& p_text) {
        return RunUntil([&] { return IsTold(p_text); });
    }
    // Returns the commands that the game sends during an action, with their parameters: "player.useItem {"i":"Egg"}".
    static std::string Sent(const std::function<void()>& p_action) {
        std::string sent;
        const Callback<void(std::string_view, const Table&)> note = [&](std::string_view p_command, const Table& p_params) {
            sent += Text(p_command, " ", p_params.size() > 0 ? ToJson(p_params) : "");
        };
        SFSManager::handlerExtension().EventSend.Add(note);
        p_action();
        SFSManager::handlerExtension().EventSend.Remove(note);
        return sent;
    }

    // Waits for the response to a command that the game sends by itself.
    Table RunUntilAnswered(std::string_view p_command) {
        answers.Add(AnswerTo(p_command), Call<&GameSession::OnAnswer>(this));
        isAnswered = false;
        EXPECT_TRUE(RunUntil([&] { return isAnswered; })) << p_command;
        answers.Clear();
        return answer;
    }
    // Waits until the server has handled everything that the game has sent, and the game has received everything from the server.
    void Settle() {
        SFSManager::handlerUser().SendExtGetPlayerWorld("ann");
        RunUntilAnswered(SFSCommand::PLAYER_GET_PLAYER_WORLD);
    }

    TestServer server;
    std::vector<std::string> told;

private:
    void OnServerEvent(std::string_view p_id, const ServerEvent& p_event) {
        std::string line(p_id);
        for (const char* param : {"step", "errorMessage", "reason"})
            if (SFSExtensions::HasParam(p_event, param)) line += " " + SFSExtensions::GetParam<std::string>(p_event, param);
        told.push_back(line);
    }
    template <class... Values> void NoteUsers(EventId<Shared<ServerUser>, Values...> p_id) {
        listeners.Add(p_id, [this, p_id](const Shared<ServerUser>& p_user, const Values&...) { told.push_back(Text(p_id.text, " ", p_user->name)); });
    }
    void OnForcedExit(const Shared<ServerRoom>& p_room) { told.push_back("SFS.RECEIVE_FORCE_EXIT_ROOM " + p_room->name); }
    void OnAnswer(const Table& p_reply, const std::string&) {
        answer = p_reply;
        isAnswered = true;
    }

    const GameLog log;
    EventListeners listeners, answers;
    Table answer;
    bool isAnswered = false;
};

}  // namespace game
