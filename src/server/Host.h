#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/gameserver/Network.h"
#include "server/Command.h"
#include "server/Connection.h"
#include "server/GameServer.h"
#include "server/Storage.h"
#include "server/WebPages.h"
#include "server/Zone.h"

namespace server {

// What goes on inside of the server: takes in connections, runs what their clients ask for, and sends what there is to say in rounds.
// All of it happens on one thread.
class Host {
public:
    Host(Loop& p_loop, const ServerOptions& p_options);
    ~Host();

    int port() const { return listener.port(); }
    void SayGoodbye();  // to everybody
    bool isEmpty() const { return connections.empty(); }

    // ---- For the connections
    void OnRequest(Connection& p_connection, const Message& p_message, bool p_isQuick);
    Connection* FindByKey(std::string_view p_key) const;  // one whose player may still come back
    void PlanFlush(int p_connection);                     // soon, together with all others that have something to send
    void Remove(int p_connection, bool p_isWhole);        // with its player, or only him, once nothing of it is running
    std::string AnswerWeb(std::string_view p_request, bool p_isEncrypted) const { return pages.Answer(p_request, p_isEncrypted, port()); }
    Datagrams& datagrams() { return *quick; }

    std::int64_t told = 0;  // bytes, to all players

private:
    struct Request {
        std::string name;
        const Table& params;
        int room;  // 0 for the one joined last
        bool isQuick;
    };

    void GiveRight(const std::string& p_name, Right p_right);
    void TakeIn(std::unique_ptr<Stream> p_stream);
    void OnDatagram(const std::string& p_address, std::string_view p_bytes);
    void OnSafe();
    void Flush();
    void Tick();

    // Something that a client has asked for, and how a refusal is told.
    struct Question {
        Connection& connection;
        std::string name;
        ServerEventType refusal;
    };
    // All that the action writes is kept, or nothing of it; what it throws is told as a refusal.
    void Perform(const Question& p_question, const std::function<void()>& p_action);
    // To be called by an action: does something long on another thread, and then performs a second action with what came of it, if
    // the client is still there.
    template <class Long, class Then> void PerformLater(const Question& p_question, Long p_long, Then p_then);
    void Run(Connection& p_connection, const Command& p_command, const Request& p_request);

    void Login(Connection& p_connection, const Table& p_params);
    void CheckPassword(const Question& p_question, const std::string& p_name, const std::string& p_password);
    void Admit(Connection& p_connection, const std::string& p_name, Right p_right);
    void Logout(Connection& p_connection);
    void Release(Connection& p_connection);  // its player leaves

    Loop& loop;
    Storage storage;
    Zone zone;
    WebPages pages;
    std::map<int, std::unique_ptr<Connection>> connections;
    int lastConnection = 0, lastPlayer = 0;

    std::vector<int> toFlush;
    Time::time_point nextFlush;

    Listener listener;
    std::unique_ptr<Datagrams> quick;
    LoopThread worker;  // for what takes long
};

}  // namespace server
