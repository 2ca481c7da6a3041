#include "server/Connection.h"

#include <algorithm>
#include <ctime>

#include "engine/data/Log.h"
#include "server/Host.h"

namespace server {

using namespace std::chrono_literals;

namespace {

constexpr std::size_t LONGEST_GREETING = 16 << 10, LONGEST_REQUEST = 1 << 20;
constexpr std::size_t MAX_PARSED_VALUES = 20'000;  // in one message; bounds the time that parsing takes

// The greatest number of bytes that a client has not acknowledged yet. A player's limit is about twice the size of a full realm.
constexpr std::size_t MAX_BACKLOG = 32 << 20, MAX_ANONYMOUS_BACKLOG = 256 << 10;
constexpr std::size_t BACKLOG_WHEN_BEHIND = 1 << 20, BACKLOG_PER_SENDER = 256 << 10;

constexpr auto TIME_TO_GREET = 10s;
constexpr auto TIME_TO_RETURN = 20s;  // to reconnect after the connection has broken
constexpr auto TIME_TO_CLOSE = 5s;    // after a goodbye
constexpr auto SILENCE = 15s;         // the connection counts as broken after this time; clients send something every few seconds
constexpr auto TIME_TO_READ = 20s;    // the time that data may remain unread; clients read continuously, however busy the game is
constexpr auto IDLENESS = 10min;

double ThreadSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

}  // namespace

Connection::Connection(Host& p_host, int p_id, std::unique_ptr<Stream> p_stream)
    : Link(LONGEST_GREETING), host(p_host), id(p_id), address(p_stream->network()) {
    inbox.limits.values = MAX_PARSED_VALUES;
    Use(std::move(p_stream));
}

void Connection::Admit(std::unique_ptr<Player> p_player) {
    player = std::move(p_player);
    inbox.longest = isAnonymous() ? LONGEST_GREETING : LONGEST_REQUEST;
}

void Connection::Release() {
    player.reset();
    postponed.clear();
    quickLink.reset();
}

// ---- Sending

void Connection::Deliver(const Packet& p_packet, Delivery p_delivery, std::int64_t p_commit) {
    if (phase == Phase::LEAVING) return;
    const bool isQuick = p_delivery == Delivery::QUICK;
    if (!isQuick && (p_commit > 0 || !held.empty())) {
        held.emplace_back(p_commit > 0 ? p_commit : held.back().first, p_packet);
        heldBytes += p_packet->size();
    } else if (isCongested() && KindOf(p_packet) == static_cast<int>(ServerEventType::USER_VARIABLES_UPDATE)) {
        Postpone(p_packet);
    } else {
        if (p_delivery == Delivery::RELIABLE) SendPostponed();  // it may refer to them
        if (!isQuick || !quickLink || !quickLink->isAlive() || !quickLink->Send(*p_packet)) outbox.Add(p_packet);
        PlanFlush();
    }
    CheckBacklog();
}

// Of several changes of a variable only the last one is sent once the line is free. Otherwise a crowd that walks about, with 15 positions a second
// from each player, would delay everything else on a slow line more and more.
void Connection::Postpone(const Packet& p_update) {
    constexpr auto LONGEST = 2s;  // relayed messages may keep the line busy all the time, and the names of removed variables add up
    if (postponed.empty()) postponedSince = Time::now();
    const Table update = ParamsOf(p_update);
    Table& changes = postponed[update.Get<int>("user")];
    for (const auto& [name, value] : update.Get<Table>("changedVars")) changes[name] = value;
    if (Time::now() - postponedSince > LONGEST) SendPostponed();
}

void Connection::SendPostponed() {
    for (const auto& [user, changes] : std::exchange(postponed, {}))
        outbox.Add(MakePacket(ServerEventType::USER_VARIABLES_UPDATE, {{"user", user}, {"changedVars", changes}}));
}

bool Connection::AcceptsRelay(const std::string& p_sender, std::size_t p_bytes) {
    if (backlog() > BACKLOG_WHEN_BEHIND) return (relayedWhileBehind[p_sender] += p_bytes) <= BACKLOG_PER_SENDER;
    if (!relayedWhileBehind.empty()) relayedWhileBehind.clear();
    return true;
}

void Connection::CheckBacklog() {
    if (backlog() > MAX_BACKLOG || (backlog() > MAX_ANONYMOUS_BACKLOG && isAnonymous())) CutOff("does not read what is sent");
}

// Sends the responses whose commits are durable now. After a failed sync it is unknown which commits are stored, so the client has to log in again.
void Connection::OnSynced(std::int64_t p_durable, bool p_hasFailed) {
    if (held.empty()) return;
    if (p_hasFailed) return SayGoodbye(DisconnectReason::UNKNOWN);
    if (held.front().first <= p_durable) SendPostponed();
    for (; !held.empty() && held.front().first <= p_durable; held.pop_front()) {
        heldBytes -= held.front().second->size();
        outbox.Add(held.front().second);
    }
    PlanFlush();
}

void Connection::PlanFlush() {
    if (!std::exchange(isFlushPlanned, true)) host.PlanFlush(id);
}

void Connection::FlushAll() {
    isFlushPlanned = false;
    Flush();
    if (quickLink) quickLink->Flush();
}

void Connection::SayGoodbye(const std::string& p_reason) {
    if (phase == Phase::LEAVING) return;
    phase = Phase::LEAVING;
    since = Time::now();
    Notify(Message::GOODBYE, {{"reason", p_reason}});
    host.Remove(id, false);
}

// ---- Receiving

void Connection::OnReceive(std::string_view p_bytes) {
    if (phase == Phase::NEW && p_bytes.starts_with("GET ")) phase = Phase::WEB;
    if (phase == Phase::WEB) return ReadWebRequest(p_bytes);
    if (phase == Phase::LEAVING) return;
    processorMark = ThreadSeconds();
    if (stream->isEncrypted()) Link::OnReceive(p_bytes);
    else CutOff("does not speak encrypted");
}

void Connection::OnMessage(Message& p_message) {
    if (phase == Phase::LEAVING) return;
    Handle(p_message);
    CheckBacklog();
    Throttle();
}

void Connection::Handle(const Message& p_message) {
    if (phase == Phase::NEW && p_message.kind != Message::HELLO) throw DataError("there was no greeting");
    if (p_message.kind != Message::REQUEST) Charge(1);  // requests are charged by their costs
    switch (p_message.kind) {
        case Message::HELLO: return OnHello(p_message.params);
        case Message::CONFIRM: return;
        case Message::PING: return Notify(Message::PONG, {{"time", p_message.params.Get<std::int64_t>("time")}, {"now", Time::unixMilliseconds()}});
        case Message::GOODBYE: return host.Remove(id, true);
        case Message::REQUEST: lastRequest = Time::now(); return host.OnRequest(*this, p_message, false);
        default: throw DataError("this is nothing that clients say");
    }
}

void Connection::OnHello(const Table& p_params) {
    if (phase != Phase::NEW) throw DataError("it has been greeted");
    if (p_params.Get<int>("protocol") != Message::PROTOCOL) return SayGoodbye("version");
    const auto& oldKey = p_params.Get<std::string>("key");
    if (!oldKey.empty()) {
        Connection* old = host.FindByKey(oldKey);
        if (!old) return SayGoodbye(DisconnectReason::UNKNOWN);
        phase = Phase::LEAVING;
        old->ResumeWith(std::move(stream), p_params);
        return host.Remove(id, true);
    }
    phase = Phase::GREETED;
    key = MakeKey(16);
    readsCompressed = p_params.Get("readsCompressed", false);
    ResumeFrom(p_params);
    Notify(Message::WELCOME, {{"key", key}});
}

void Connection::ResumeWith(std::unique_ptr<Stream> p_stream, const Table& p_params) {
    address = p_stream->network();
    Use(std::move(p_stream));
    lastReceived = Time::now();
    try {
        ResumeFrom(p_params);
        Notify(Message::WELCOME);
    } catch (const DataError& error) {
        CutOff(error.what());
    }
}

void Connection::Charge(double p_requests) {
    if (host.requests.Take(isAnonymous() ? Text(address, " ", id) : player->name, p_requests) < 0) CutOff("sends too many requests");
}

// Stops reading from a client that has used more than its share of processor time, until that is paid off.
void Connection::Throttle() {
    if (Time::isSimulated()) return;  // processor time and simulated time cannot be compared
    const double now = ThreadSeconds();
    const auto wait = host.UseProcessor(*this, now - std::exchange(processorMark, now));
    if (wait <= 0s) return;
    Pause();
    host.Schedule(id, std::chrono::ceil<std::chrono::microseconds>(wait), &Connection::Resume);
}

// ---- Disconnects and timeouts

void Connection::OnLost(const std::string&) {
    since = Time::now();
    if (!player || phase == Phase::LEAVING) host.Remove(id, true);
}

void Connection::CutOff(const std::string& p_reason) {
    if (phase == Phase::LEAVING) return;
    if (player) WriteLog(LogLevel::WARNING, Text(player->name, " is cut off: ", p_reason));
    phase = Phase::LEAVING;
    Use(nullptr);
    host.Remove(id, true);
}

void Connection::Tick(Time::time_point p_now) {
    const auto waited = p_now - since;
    if (phase == Phase::LEAVING) {
        if (waited > TIME_TO_CLOSE) host.Remove(id, true);
    } else if (phase == Phase::NEW || phase == Phase::WEB) {
        if (waited > TIME_TO_GREET) CutOff("says nothing");
    } else if (!stream) {
        if (waited > TIME_TO_RETURN) host.Remove(id, true);
    } else if (p_now - lastReceived > SILENCE) {
        Use(nullptr);
        OnLost("it does not answer");
    } else if (TimeStuckAt(p_now) > TIME_TO_READ) {
        CutOff("reads nothing");
    } else if (p_now - lastRequest > IDLENESS) {
        SayGoodbye(DisconnectReason::IDLE);
    }
}

// ---- Web pages

void Connection::ReadWebRequest(std::string_view p_bytes) {
    if (webRequest.find("\r\n\r\n") != webRequest.npos) return;  // the request is being answered already
    webRequest.append(p_bytes);
    if (webRequest.size() > LONGEST_GREETING) return CutOff("asks too long");
    if (webRequest.find("\r\n\r\n") != webRequest.npos) stream->Send(host.AnswerWeb(webRequest, stream->isEncrypted()));
}

void Connection::OnAllSent() {
    if (phase == Phase::WEB) return host.Remove(id, true);
    if (postponed.empty()) return;
    SendPostponed();
    PlanFlush();
}

// ---- UDP

void Connection::OpenQuickLink() {
    const std::string quickKey = MakeKey(DatagramCipher::KEY_SIZE);
    quickLink = std::make_unique<DatagramLink>(host.datagrams(), player->id, quickKey, true);
    player->Send(ServerEventType::UDP_INIT, {{"id", player->id}, {"key", quickKey}});
}

// Handles a datagram. It must come from the client's own network, since a client could otherwise forge another address and have it flooded with
// responses.
void Connection::OnDatagram(const std::string& p_address, std::string_view p_bytes) {
    if (Datagrams::NetworkOf(p_address) != address) return;
    std::optional<Inbox> messages = quickLink ? quickLink->Open(p_address, p_bytes) : std::nullopt;
    if (!messages) return;
    processorMark = ThreadSeconds();
    try {
        while (std::optional<Message> message = messages->Next()) {
            if (phase == Phase::LEAVING || !quickLink || isPaused()) break;
            if (message->kind == Message::REQUEST) host.OnRequest(*this, *message, true);
            else quickLink->Send(Pack(Message::PONG, {}));
            Throttle();
        }
        PlanFlush();
    } catch (const DataError& error) {
        CutOff(error.what());
    }
}

}  // namespace server
