#pragma once

#include <chrono>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/FolderLock.h"
#include "engine/gameserver/Network.h"
#include "server/Accounts.h"
#include "server/Command.h"
#include "server/Connection.h"
#include "server/GameServer.h"
#include "server/PasswordQueue.h"
#include "server/RateLimiter.h"
#include "server/Storage.h"
#include "server/WebPages.h"
#include "server/Zone.h"

namespace server {

// The server's core, on one event loop: accepts connections, logs players in, runs each request as a transaction, and flushes outgoing
// messages in batches.
class Host {
public:
    Host(Loop& p_loop, const ServerOptions& p_options);

    int port() const { return listener.port(); }
    void SayGoodbye();  // to everybody
    bool isEmpty() const { return connections.empty(); }
    void EditStorage(const std::function<void(Storage&)>& p_edit);  // all of it is kept, or nothing

    // ---- For the connections
    void OnRequest(Connection& p_connection, const Message& p_message, bool p_isQuick);
    void Send(Connection& p_to, const Packet& p_packet, Delivery p_delivery);  // staged during a request, unless it is relayed
    Connection* FindByKey(std::string_view p_key) const;                       // one whose player may still reconnect
    void PlanFlush(int p_connection);                                          // soon, in one batch with all others
    void Remove(int p_connection, bool p_isWhole);                             // the connection or only its player, after the current task
    // Runs a task later, if the connection still exists.
    void Schedule(int p_connection, std::chrono::microseconds p_delay, std::function<void(Connection&)> p_task);
    std::string AnswerWeb(std::string_view p_request, bool p_isEncrypted) const { return pages.Answer(p_request, p_isEncrypted, port()); }
    Datagrams& datagrams() { return *quick; }

    // What a client may use. Accounts keep their debts, so that nobody is rid of them by a new login.
    RateLimiter requests{2000, 500};                                                               // by account, or by connection before the login
    std::chrono::duration<double> UseProcessor(const Connection& p_connection, double p_seconds);  // returns how long the client has to wait then

private:
    struct Request {
        std::string name;
        const Table& params;
        int room;  // 0 for the one joined last
        bool isQuick;
    };
    // Who has sent which command, and the event type that reports a refusal.
    struct Caller {
        Connection& connection;
        std::string command;
        ServerEventType refusal;
        std::string reference;  // "ri" of a deal, by which the client knows it
    };
    // The output of the request that is being performed.
    struct Output {
        const Connection& asker;
        const std::string sender;                            // the asker's account
        std::vector<std::pair<Connection*, Packet>> staged;  // until the transaction has ended
        double totalBytes = 0, bytesPerReceiver = 0;
        const std::string* lastCounted = nullptr;  // a broadcast counts once per receiver
    };
    // Builds large responses. A client occupies at most one of these threads.
    struct BackgroundReader {
        explicit BackgroundReader(const std::string& p_file) : storage(p_file) {}
        StorageReader storage;
        int pending = 0;
        LoopThread thread;
    };

    void GiveRight(const std::string& p_name, Right p_right);
    Connection* Find(int p_connection) const;
    void Accept(std::unique_ptr<Stream> p_stream);
    void LimitAnonymousConnections();
    void OnDatagram(const std::string& p_address, std::string_view p_bytes);
    void OnSynced();
    void OpenReaders();
    void ReopenStorage();
    void Flush();
    void Tick();
    void AnnounceEvents();
    void CollectGarbage();

    void CheckRate(const Player& p_player, const Command& p_command);
    void Prepare(const Caller& p_caller, const Command& p_command, const Request& p_request);
    void Run(Connection& p_connection, const Command& p_command, const Request& p_request);
    void AnswerInBackground(Connection& p_connection, const std::string& p_command, Call::SlowAnswer p_answer);
    // Runs an action as one transaction. Whatever it throws is reported as a refusal.
    void Perform(const Caller& p_caller, const std::function<void()>& p_action);
    void Refuse(const Caller& p_caller, std::string_view p_code, std::string_view p_reason = "");
    void DeliverStaged(Connection& p_asker, std::int64_t p_commit);
    // Queues the job, and then performs a second action with its result.
    void PerformAfter(const Caller& p_caller, PasswordQueue::Job p_job, std::function<void(Connection&, bool)> p_action);

    void Login(Connection& p_connection, const Table& p_params);
    void CheckPassword(const Caller& p_caller, const Table& p_params);
    void FailLogin(Connection& p_connection);
    void FinishLogin(Connection& p_connection, const std::string& p_name);
    void Admit(Connection& p_connection, const Account& p_account);
    void Logout(Connection& p_connection);
    void Release(Connection& p_connection);  // its player leaves

    static constexpr double ACCOUNT_SHARE = 0.25, ADDRESS_SHARE = 0.5;  // of the server's thread
    RateLimiter timeByAccount{0.005, ACCOUNT_SHARE};                    // in seconds; before the login by network address
    RateLimiter timeByAddress{0.005, ADDRESS_SHARE};

    Loop& loop;
    const std::string folder;
    const FolderLock lock;  // two servers on one database would lose what they have confirmed
    Storage storage;
    Zone zone;
    WebPages pages;
    std::map<int, std::unique_ptr<Connection>> connections;
    int lastConnection = 0, lastPlayer = 0;

    std::optional<Output> output;
    std::vector<int> toFlush;
    Time::time_point nextFlush;

    RateLimiter trafficToOthers;                            // bytes, by account
    std::map<const Command*, RateLimiter> commandLimiters;  // calls, by account

    Listener listener;
    std::unique_ptr<Datagrams> quick;
    PasswordQueue passwordQueue;
    std::list<BackgroundReader> readers;
};

}  // namespace server
