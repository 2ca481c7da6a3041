/*
 * Runs the client's end of a connection to a game server on a shared network thread. Calls from
 * the main thread are posted to that thread's loop, and events come back through the queue that
 * Arrive fills and TakeArrived empties under a lock. The phase goes from CONNECTING to OPEN, may
 * change between OPEN and BROKEN while the client reconnects, and ends at OVER. Watch drives
 * reconnects, pings and timeouts. An optional quick link over datagrams carries requests marked as
 * quick, with the main connection as fallback.
 */
#include "engine/gameserver/ClientLink.h"

#include <numeric>

#include "engine/gameserver/KnownServers.h"
#include "engine/gameserver/ServerClient.h"

namespace engine {

using namespace std::chrono_literals;

// ---- The thread

std::shared_ptr<ClientThread> ClientThread::Get() {
    // A weak pointer, so the thread ends with its last user and a later call starts a new one.
    static std::weak_ptr<ClientThread> running;
    std::shared_ptr<ClientThread> thread = running.lock();
    if (!thread) running = thread = std::make_shared<ClientThread>();
    return thread;
}

ClientThread::~ClientThread() {
    // Links that have said goodbye get up to two seconds to finish; the rest are dropped on the
    // network thread, where links do their work.
    thread.runner.WaitUntil([this] { return leaving.empty(); }, 2s);
    thread.runner.Call([this] { leaving.clear(); });
}

// ---- Calls from the main thread

namespace {

// Any server may be on the other end. The largest message of our own is a whole realm, with 20,000 blocks and 8 MB of terrain.
constexpr std::size_t LONGEST_MESSAGE = 64 << 20;
constexpr ParseLimits LIMITS{.values = 1'000'000, .keys = 5'000};
constexpr std::size_t MAX_ARRIVED = 200'000;          // messages that the main thread has not taken yet
constexpr std::size_t MAX_ARRIVED_BYTES = 512 << 20;  // bytes of memory for those messages
constexpr auto STALL_TIME = 1500ms;                   // the game is notified when a ping is unanswered for so long
constexpr auto ANSWER_TIME = 10s;                     // the connection counts as lost after so long without any data
constexpr auto RETURN_TIME = 15s;                     // for so long after a break the client tries to reconnect

}  // namespace

ClientLink::ClientLink(const std::shared_ptr<ClientThread>& p_thread, const ConnectConfig& p_config, const std::string& p_knownCertificate)
    : Link(LONGEST_MESSAGE),
      thread(*p_thread),
      host(p_config.host),
      quickHost(p_config.udpHost.empty() ? p_config.host : p_config.udpHost),
      port(p_config.port),
      quickPort(p_config.udpPort ? p_config.udpPort : p_config.port),
      knownCertificate(p_knownCertificate) {
    inbox.limits = LIMITS;
}

void ClientLink::Start() {
    thread.loop().Post([self = shared_from_this()] {
        self->Try();
        self->Watch();
    });
}

void ClientLink::Request(std::string p_packed, bool p_isQuick) {
    thread.loop().Post([self = shared_from_this(), packed = std::move(p_packed), p_isQuick] {
        if (p_isQuick && isOffline()) return;
        // Send comes last in the chain, so it is tried only on an open link that is alive. If any
        // part fails, the message takes the main connection.
        const bool isQuick = p_isQuick && self->isQuickLinkOpen && self->quickLink->isAlive() && self->quickLink->Send(packed);
        if (isQuick) return self->quickLink->Flush();
        self->Send(packed);
        self->Flush();
    });
}

void ClientLink::MeasureLag(bool p_isOn, int p_seconds, int p_average) {
    thread.loop().Post([=, self = shared_from_this()] {
        self->isMeasuring = p_isOn;
        self->pause = std::chrono::seconds(std::clamp(p_seconds, 1, 5));
        // At least 1, since OnPong divides by the number of lags it has kept.
        self->average = static_cast<std::size_t>(std::max(p_average, 1));
        self->lags.clear();
    });
}

// The server closes the connection when it has read everything. If this end did so, what is still on its way would be lost.
void ClientLink::Leave(const std::string& p_reason) {
    thread.loop().Post([self = shared_from_this(), p_reason] {
        if (self->phase == Phase::OVER) return;
        const bool isOpen = self->phase == Phase::OPEN;
        self->Arrive(ServerEventType::CONNECTION_LOST, {{"reason", p_reason}});
        self->phase = Phase::OVER;
        self->CloseQuickLink();
        if (!isOpen) return self->Use(nullptr);
        // The set owns the link until EndLeaving, so it outlives the main thread's pointer.
        self->thread.leaving.insert(self);
        self->Notify(Message::GOODBYE);
        self->thread.loop().After(ANSWER_TIME, [weak = self->weak_from_this()] {
            // This is the limit if the server does not close the connection; when it does, OnLost
            // calls EndLeaving sooner.
            if (const auto leaving = weak.lock()) leaving->EndLeaving();
        });
    });
}

void ClientLink::EndLeaving() {
    Use(nullptr);
    // This may drop the last owner, so nothing may use the link afterwards.
    thread.leaving.erase(shared_from_this());
}

std::vector<Message> ClientLink::TakeArrived() {
    const std::lock_guard lock(mutex);
    std::vector<Message> due;
    // Arrival times ascend, so the loop can stop at the first message that is too young: with 200
    // ms added, one from 1000 ms is due at 1200 ms.
    for (const auto latest = Time::now() - addedLatency; !arrived.empty() && arrived.front().first <= latest; arrived.pop_front()) {
        arrivedBytes -= arrived.front().second.memory();
        due.push_back(std::move(arrived.front().second));
    }
    return due;
}

void ClientLink::Arrive(Message p_message) {
    const std::lock_guard lock(mutex);
    arrivedBytes += p_message.memory();
    if (arrived.size() < MAX_ARRIVED && arrivedBytes < MAX_ARRIVED_BYTES) return arrived.push_back({Time::now(), std::move(p_message)});
    arrived.clear();  // nobody will take the remaining messages
    arrivedBytes = 0;
    // Posted rather than called, since End calls Arrive, which takes the lock that is still held
    // here.
    thread.loop().Post([self = shared_from_this()] { self->End(DisconnectReason::UNKNOWN); });
}

// ---- Connecting, and coming back

void ClientLink::Try() {
    tried = Time::now();
    if (isOffline()) return OnLost("offline");
    Connect(thread.loop(), host, port);
}

void ClientLink::OnOpened() {
    // Checked before HELLO, so that a remote server with an unexpected certificate does not get
    // the key. Without a known certificate any is accepted, and OnWelcome reports it to the game.
    const bool isKnown = stream->isWithinThisMachine() || knownCertificate.empty() || knownCertificate == stream->certificate();
    if (isKnown) return Notify(Message::HELLO, {{"protocol", Message::PROTOCOL}, {"key", key}, {"readsCompressed", true}});
    Use(nullptr);
    OnLost(std::string(KnownServers::NEW_CERTIFICATE));
}

void ClientLink::OnWelcome(const Table& p_params) {
    ResumeFrom(p_params);
    // The game hears of a return as a resume, and of the first welcome as a new connection; only
    // the first sets the key, which HELLO then sends at each return.
    if (phase == Phase::BROKEN) Arrive(ServerEventType::CONNECTION_RESUME);
    if (phase == Phase::CONNECTING) {
        key = p_params.Get<std::string>("key");
        Table params{{"success", true}};
        if (!stream->isWithinThisMachine()) params["certificate"] = stream->certificate();
        Arrive(ServerEventType::CONNECTION, params);
    }
    phase = Phase::OPEN;
    Flush();
}

void ClientLink::OnLost(const std::string& p_reason) {
    switch (phase) {
        case Phase::CONNECTING:
            phase = Phase::OVER;
            return Arrive(ServerEventType::CONNECTION,
                          {{"success", false}, {"errorMessage", Text("There is no connection to ", host, ":", port, ": ", p_reason)}});
        case Phase::OPEN:
            // Without a login there is no way back, and the link ends at once.
            if (!isLoggedIn) return End(DisconnectReason::UNKNOWN);
            phase = Phase::BROKEN;
            broken = Time::now();
            // WatchForStall has already announced a retry if isStalled is set, so it is not
            // announced twice.
            if (!std::exchange(isStalled, false)) Arrive(ServerEventType::CONNECTION_RETRY);
            return Try();
        case Phase::BROKEN:
            if (Time::now() - broken > RETURN_TIME) End(DisconnectReason::UNKNOWN);
            return;  // Watch tries again
        case Phase::OVER: return EndLeaving();
    }
}

void ClientLink::OnFault(const std::string& p_reason) {
    Arrive(ServerEventType::SOCKET_ERROR, {{"errorMessage", p_reason}});
    End(DisconnectReason::UNKNOWN);
}

void ClientLink::End(const std::string& p_reason) {
    // Leave and End both stop at OVER, so the game gets CONNECTION_LOST once at most.
    if (phase == Phase::OVER) return;
    phase = Phase::OVER;
    Use(nullptr);
    CloseQuickLink();
    Arrive(ServerEventType::CONNECTION_LOST, {{"reason", p_reason}});
}

// Runs a few times a second: reconnects, sends pings and notices timeouts.
void ClientLink::Watch() {
    if (phase == Phase::OVER) return;
    const auto now = Time::now();
    if (phase == Phase::BROKEN && !stream && now - tried > 500ms) Try();
    // During an attempt lastReceived still belongs to the connection before, so the start of the
    // attempt counts instead.
    const auto lastSign = phase == Phase::OPEN ? lastReceived : tried;
    if (stream && (isOffline() || now - lastSign > ANSWER_TIME)) {
        // The old stream goes first, since OnLost may call Try and begin a new one.
        Use(nullptr);
        OnLost("it does not answer");
    }
    if (phase == Phase::OPEN && isLoggedIn) WatchForStall();
    if (phase == Phase::OPEN && now - pinged >= pause) Ping();
    if (quickLink && !isQuickLinkOpen) WatchQuickLink();
    // A weak pointer, so that the timer does not keep an abandoned link alive.
    thread.loop().After(100ms, [weak = weak_from_this()] {
        if (const auto self = weak.lock()) self->Watch();
    });
}

// A server that hangs keeps its socket open. The game is told that the connection is broken, long before it times out.
void ClientLink::WatchForStall() {
    // Any data count as an answer. With the last at 10.0 s and a ping at 10.4 s, the link is
    // silent after 11.9 s.
    const bool isSilent = firstUnanswered > lastReceived && Time::now() - firstUnanswered > STALL_TIME;
    if (std::exchange(isStalled, isSilent) != isSilent) Arrive(isSilent ? ServerEventType::CONNECTION_RETRY : ServerEventType::CONNECTION_RESUME);
}

// ---- What arrives

// Whether this end raises the event itself.
static bool IsOfConnection(int p_kind) {
    // This relies on the order of ServerEventType: the events up to SOCKET_ERROR must stay in
    // front, and no kind that OnMessage handles may fall among them.
    return p_kind <= static_cast<int>(ServerEventType::SOCKET_ERROR) || p_kind == static_cast<int>(ServerEventType::PING_PONG);
}

void ClientLink::OnMessage(Message& p_message) {
    if (phase == Phase::OVER) return;
    if (IsOfConnection(p_message.kind)) throw DataError("a server cannot send this event");
    switch (p_message.kind) {
        case Message::WELCOME: return OnWelcome(p_message.params);
        case Message::CONFIRM: return;
        case Message::PONG: return OnPong(p_message.params);
        case Message::GOODBYE: return End(p_message.params.Get<std::string>("reason"));
        case static_cast<int>(ServerEventType::LOGIN): isLoggedIn = true; break;
        case static_cast<int>(ServerEventType::LOGOUT):
            isLoggedIn = false;
            // Stalls are watched only during a login, so a retry that was announced must be closed
            // here.
            if (std::exchange(isStalled, false)) Arrive(ServerEventType::CONNECTION_RESUME);
            CloseQuickLink();
            break;
        // This message goes no further; the game gets a UDP_INIT of its own once it is known
        // whether datagrams get through.
        case static_cast<int>(ServerEventType::UDP_INIT): return OpenQuickLink(p_message.params);
    }
    Arrive(std::move(p_message));
}

static std::int64_t Milliseconds() { return std::chrono::duration_cast<std::chrono::milliseconds>(Time::now().time_since_epoch()).count(); }

void ClientLink::Ping() {
    pinged = Time::now();
    // Later pings must not move this time while one is unanswered, or a pause shorter than
    // STALL_TIME would hide every stall.
    if (firstUnanswered <= lastReceived) firstUnanswered = pinged;
    Notify(Message::PING, {{"time", Milliseconds()}});
    if (!isQuickLinkOpen) return;
    quickLink->Send(Pack(Message::PING, {}));  // keeps the NAT mapping of routers alive
    quickLink->Flush();
}

void ClientLink::OnPong(const Table& p_params) {
    if (!isMeasuring) return;
    // The time in the answer is that of this end, so the two clocks need not agree. A ping sent at
    // 5000 and answered at 5080 gives 80, plus the latency that TakeArrived adds.
    lags.push_back(Milliseconds() - p_params.Get<std::int64_t>("time") + addedLatency.count());
    if (lags.size() > average) lags.pop_front();
    const auto sum = std::accumulate(lags.begin(), lags.end(), std::int64_t{0});
    Arrive(ServerEventType::PING_PONG,
           {{"lagValue", static_cast<int>(sum / static_cast<std::int64_t>(lags.size()))}, {"serverTime", p_params.Get<std::int64_t>("now", 0)}});
}

// ---- The quick link

void ClientLink::OpenQuickLink(const Table& p_params) {
    const auto& quickKey = p_params.Get<std::string>("key");
    if (quickKey.size() != DatagramCipher::KEY_SIZE) throw DataError("this is no key");
    CloseQuickLink();
    datagrams = std::make_unique<Datagrams>(thread.loop(), quickHost, quickPort,
                                            [this](const std::string& p_address, std::string_view p_bytes) { OnDatagram(p_address, p_bytes); });
    quickLink = std::make_unique<DatagramLink>(*datagrams, p_params.Get<int>("id"), quickKey, false);
    quickLinkTried = Time::now();
    WatchQuickLink();
}

void ClientLink::CloseQuickLink() {
    isQuickLinkOpen = false;
    quickLink.reset();
    datagrams.reset();
}

// Greets the server until it answers, or for three seconds.
void ClientLink::WatchQuickLink() {
    // Watch calls this about every 100 ms, which makes some thirty greetings. After that, quick
    // requests take the main connection.
    if (Time::now() - quickLinkTried < 3s) {
        quickLink->Send(Pack(Message::PING, {}));
        return quickLink->Flush();
    }
    CloseQuickLink();
    Arrive(ServerEventType::UDP_INIT, {{"success", false}, {"errorMessage", "datagrams do not get through"}});
}

void ClientLink::OnDatagram(const std::string& p_address, std::string_view p_bytes) {
    if (isOffline()) return;
    std::optional<Inbox> messages = quickLink->Open(p_address, p_bytes);
    if (!messages) return;
    // The first datagram that opens shows that the way is free, and is reported once.
    if (!std::exchange(isQuickLinkOpen, true)) Arrive(ServerEventType::UDP_INIT, {{"success", true}});
    try {
        while (std::optional<Message> message = messages->Next())
            if (!message->isControl()) OnMessage(*message);
    } catch (const UnreadableMessage& error) {
        OnUnreadable(error.what());
    } catch (const DataError& error) {
        OnFault(error.what());
    }
}

}  // namespace engine
