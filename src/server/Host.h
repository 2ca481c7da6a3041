#pragma once

#include <chrono>
#include <deque>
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

// The core of the server, on one event loop. It accepts connections, logs players in, runs each request as a transaction, and flushes outgoing
// messages in batches. Its start and the logins have a source file each.
class Host {
public:
    Host(Loop& p_loop, const ServerOptions& p_options);

    int port() const { return listener.port(); }
    void SayGoodbye();  // to everybody
    bool isEmpty() const { return connections.empty(); }
    void EditStorage(const std::function<void(Storage&)>& p_edit);  // in one transaction

    // ---- For the connections
    void OnRequest(Connection& p_connection, const Message& p_message, bool p_isQuick);
    void Send(Connection& p_to, const Packet& p_packet, Delivery p_delivery);  // staged during a request, unless it is relayed
    Connection* FindByKey(std::string_view p_key) const;                       // a connection whose player can still reconnect
    void PlanFlush(int p_connection);                                          // schedules one batch for all connections
    void Remove(int p_connection, bool p_isWhole);                             // removes the connection, or only its player, after the current task
    // Runs a task later, if the connection still exists.
    void Schedule(int p_connection, std::chrono::microseconds p_delay, std::function<void(Connection&)> p_task);
    std::string AnswerWeb(std::string_view p_request, bool p_isEncrypted) const { return pages.Answer(p_request, p_isEncrypted, port()); }
    Datagrams& datagrams() { return *quick; }

    // The limits of a client. Accounts keep their debts, so that a new login does not reset them.
    RateLimiter requests{2000, 500};                                                               // by account, or by connection before the login
    std::chrono::duration<double> UseProcessor(const Connection& p_connection, double p_seconds);  // returns how long the client has to wait

private:
    struct Request {
        std::string name;
        const Table& params;
        int room;  // 0: the room joined last
        bool isQuick;
    };
    // The sender of a command, and the type of the event that reports a refusal.
    struct Caller {
        Connection& connection;
        std::string command;
        ServerEventType refusal;
        Table subject;  // what the request is about, by which its sender recognises the refusal
    };
    // The output of the current request.
    struct Output {
        const Connection& asker;
        const std::string sender;                            // the asker's account
        std::vector<std::pair<Connection*, Packet>> staged;  // sent when the transaction has ended
        double totalBytes = 0, bytesPerReceiver = 0;
        const std::string* lastCounted = nullptr;  // counts a broadcast only once per receiver
    };
    // A large response that waits for a BackgroundReader, and everybody who has asked for it until then.
    struct SlowResponse {
        std::string command, key;
        bool isCompressed;
        Call::SlowAnswer build;
        std::vector<std::pair<int, int>> askers;  // connections and players, by id
        double bytes = 0;                         // before it is compressed, which is what each asker is charged for
    };
    struct BackgroundReader {
        explicit BackgroundReader(const std::string& p_file) : storage(p_file) {}
        StorageReader storage;
        bool isBusy = false;
        LoopThread thread;
    };

    void GiveRight(const std::string& p_name, Right p_right);
    Connection* Find(int p_connection) const;
    void Accept(std::unique_ptr<Stream> p_stream);
    void LimitAnonymousConnections();
    void LimitBacklog();
    void Evict(Connection& p_connection);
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
    void AnswerInBackground(Connection& p_connection, const std::string& p_command, Call& p_call);
    void BuildNextResponse();
    // Runs an action as one transaction. Any exception is reported as a refusal.
    void Perform(const Caller& p_caller, const std::function<void()>& p_action);
    void Refuse(const Caller& p_caller, std::string_view p_code, std::string_view p_reason = "");
    void DeliverStaged(Connection& p_asker, std::int64_t p_commit);
    // Queues the job, and performs p_action with its result.
    void PerformAfter(const Caller& p_caller, PasswordQueue::Job p_job, std::function<void(Connection&, bool)> p_action);

    void Login(Connection& p_connection, const Table& p_params);
    void CheckPassword(const Caller& p_caller, const Table& p_params);
    void FailLogin(Connection& p_connection);
    void FinishLogin(Connection& p_connection, const std::string& p_name);
    void Admit(Connection& p_connection, const Account& p_account);
    void Logout(Connection& p_connection);
    void Release(Connection& p_connection);  // the player leaves

    static constexpr double ACCOUNT_SHARE = 0.25, ADDRESS_SHARE = 0.5;  // parts of the server thread's time
    RateLimiter timeByAccount{0.005, ACCOUNT_SHARE};                    // in seconds; before the login by network address
    RateLimiter timeByAddress{0.005, ADDRESS_SHARE};

    Loop& loop;
    const std::string folder;
    const FolderLock lock;  // two servers that use the same database would lose data
    Storage storage;
    Zone zone;
    WebPages pages;
    std::map<int, std::unique_ptr<Connection>> connections;
    int lastConnection = 0, lastPlayer = 0;
    bool isDeserted = true;  // there was no connection at the last tick

    std::optional<Output> output;
    std::vector<int> toFlush;
    Time::time_point nextFlush;

    RateLimiter trafficToOthers{4 << 20, 64 << 10};         // bytes for each other player, by the account that causes them
    std::map<const Command*, RateLimiter> commandLimiters;  // calls, by account

    Listener listener;
    std::unique_ptr<Datagrams> quick;
    PasswordQueue passwordQueue;
    std::list<BackgroundReader> readers;
    std::deque<SlowResponse> slowResponses;
};

}  // namespace server
