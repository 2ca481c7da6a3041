#pragma once

#include <atomic>
#include <deque>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "engine/gameserver/Link.h"
#include "engine/gameserver/ServerRecords.h"

namespace engine {

class ClientLink;

// The network thread that all clients in this process share. It ends with the last of them.
class ClientThread {
public:
    static std::shared_ptr<ClientThread> Get();
    ~ClientThread();

    Loop& loop() { return thread.loop; }
    std::set<std::shared_ptr<ClientLink>> leaving;  // links that are still sending their last messages

private:
    LoopThread thread;
};

struct ConnectConfig;

// The client's end of a Link: connects, reconnects after a break, and measures latency, all on the network thread. Messages and
// connection events are queued until the main thread takes them.
class ClientLink final : public Link, public std::enable_shared_from_this<ClientLink> {
public:
    ClientLink(const std::shared_ptr<ClientThread>& p_thread, const ConnectConfig& p_config, const std::string& p_knownCertificate);

    // Simulated latency and connection loss, for playthroughs.
    static inline std::chrono::milliseconds addedLatency{0};
    static inline std::atomic<Time::time_point> offlineUntil{};

    // For the main thread.
    void Start();
    void Request(std::string p_packed, bool p_isQuick);
    void MeasureLag(bool p_isOn, int p_seconds, int p_average);
    void Leave(const std::string& p_reason = DisconnectReason::MANUAL);
    std::vector<Message> TakeArrived();

private:
    enum class Phase { CONNECTING, OPEN, BROKEN, OVER };

    static bool isOffline() { return Time::now() < offlineUntil.load(); }

    void OnOpened() override;
    void OnMessage(Message& p_message) override;
    void OnLost(const std::string& p_reason) override;
    void OnFault(const std::string& p_reason) override;
    void OnUnreadable(const std::string& p_reason) override { LogDroppedRecord(p_reason); }

    void OnWelcome(const Table& p_params);
    void OnPong(const Table& p_params);
    void Arrive(Message p_message);
    void Arrive(ServerEventType p_type, Table p_params = {}) { Arrive(Message{static_cast<int>(p_type), std::move(p_params), 0}); }
    void End(const std::string& p_reason);
    void EndLeaving();
    void Try();
    void Watch();
    void WatchForStall();
    void Ping();

    void OpenQuickLink(const Table& p_params);
    void CloseQuickLink();
    void OnDatagram(const std::string& p_address, std::string_view p_bytes);
    void WatchQuickLink();

    ClientThread& thread;
    const std::string host, quickHost;
    const int port, quickPort;
    const std::string knownCertificate;  // empty before the first visit

    Phase phase = Phase::CONNECTING;
    std::string key;  // resumes the session after a break
    bool isLoggedIn = false;
    Time::time_point tried, broken, pinged;
    Time::time_point firstUnanswered;  // the first ping since something last arrived
    bool isStalled = false;            // the connection is open, but the server does not answer

    bool isMeasuring = false;
    std::chrono::seconds pause{2};
    std::size_t average = 5;
    std::deque<std::int64_t> lags;

    std::unique_ptr<Datagrams> datagrams;
    std::unique_ptr<DatagramLink> quickLink;
    bool isQuickLinkOpen = false;
    Time::time_point quickLinkTried;

    std::mutex mutex;                                          // guards what the main thread takes
    std::deque<std::pair<Time::time_point, Message>> arrived;  // with the time of arrival
    std::size_t arrivedBytes = 0;                              // of memory that they take
};

}  // namespace engine
