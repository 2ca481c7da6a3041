#include "server/Connection.h"

#include <algorithm>

#include "engine/data/Log.h"
#include "server/Host.h"

namespace server {

using namespace std::chrono_literals;

namespace {

constexpr std::size_t LONGEST_GREETING = 16 << 10, LONGEST_REQUEST = 1 << 20;
constexpr std::size_t MOST_WAITING = 16 << 20;  // bytes that a client has not taken yet: twice what a full realm holds

constexpr auto TIME_TO_GREET = 10s;
constexpr auto TIME_TO_RETURN = 20s;  // after a break
constexpr auto TIME_TO_CLOSE = 5s;    // after a goodbye
constexpr auto SILENCE = 15s;         // clients say something every few seconds
constexpr auto IDLENESS = 10min;

constexpr double REQUESTS_AT_ONCE = 2000, REQUESTS_A_SECOND = 500;

}  // namespace

Connection::Connection(Host& p_host, int p_id, std::unique_ptr<Stream> p_stream)
    : Link(LONGEST_GREETING), id(p_id), host(p_host), allowance(REQUESTS_AT_ONCE) {
    Use(std::move(p_stream));
}

void Connection::Admit(std::unique_ptr<Player> p_player) {
    player = std::move(p_player);
    inbox.longest = LONGEST_REQUEST;
}

void Connection::Release() {
    player.reset();
    quickLink.reset();
}

// ---- What it says

void Connection::Tell(std::string_view p_packed, bool p_isQuick) {
    if (phase == Phase::LEAVING) return;
    host.told += static_cast<std::int64_t>(p_packed.size());
    if (isAnswering) {
        answer.append(p_packed);
        return;
    }
    if (!answers.empty() && !p_isQuick) {  // what comes later may build on them
        answers.back().second.append(p_packed);
        return;
    }
    if (!p_isQuick || !quickLink || !quickLink->isAlive() || !quickLink->Send(p_packed)) Send(p_packed);
    if (outbox.size() > MOST_WAITING) OnFault("takes nothing of what it is told");
    else PlanFlush();
}

void Connection::PlanFlush() {
    if (!std::exchange(isWaiting, true)) host.PlanFlush(id);
}

void Connection::FlushAll() {
    isWaiting = false;
    Flush();
    if (quickLink) quickLink->Flush();
}

void Connection::EndAnswer(std::int64_t p_change, std::int64_t p_safe) {
    isAnswering = false;
    if (!answer.empty()) answers.emplace_back(p_change, std::exchange(answer, {}));
    SendAnswers(p_safe);
}

void Connection::SendAnswers(std::int64_t p_safe) {
    if (answers.empty() || answers.front().first > p_safe) return;
    for (; !answers.empty() && answers.front().first <= p_safe; answers.pop_front()) Send(answers.front().second);
    PlanFlush();
}

void Connection::SayGoodbye(const std::string& p_reason) {
    if (phase == Phase::LEAVING) return;
    phase = Phase::LEAVING;
    since = Time::now();
    Notify(Message::GOODBYE, {{"reason", p_reason}});
    host.Remove(id, false);
}

// ---- What it is told

void Connection::OnReceive(std::string_view p_bytes) {
    if (phase == Phase::NEW && p_bytes.starts_with("GET ")) phase = Phase::WEB;
    if (phase == Phase::WEB) return ReadWebRequest(p_bytes);
    if (phase == Phase::LEAVING) return;
    if (stream->isEncrypted()) Link::OnReceive(p_bytes);
    else OnFault("does not speak encrypted");
}

void Connection::OnMessage(Message& p_message) {
    if (phase == Phase::LEAVING) return;
    if (phase == Phase::NEW && p_message.kind != Message::HELLO) throw DataError("there was no greeting");
    if (p_message.kind != Message::REQUEST) Charge(1);  // requests are charged by what they bring about
    switch (p_message.kind) {
        case Message::HELLO: return OnHello(p_message.params);
        case Message::CONFIRM: return;
        case Message::PING: return Notify(Message::PONG, {{"time", p_message.params.Get<std::int64_t>("time")}});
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
        old->GoOn(std::move(stream), p_params);
        return host.Remove(id, true);
    }
    phase = Phase::GREETED;
    key = MakeKey(16);
    GoOnFrom(p_params);
    Notify(Message::WELCOME, {{"key", key}});
}

void Connection::GoOn(std::unique_ptr<Stream> p_stream, const Table& p_params) {
    Use(std::move(p_stream));
    lastReceived = Time::now();
    try {
        GoOnFrom(p_params);
        Notify(Message::WELCOME);
    } catch (const DataError& error) {
        OnFault(error.what());
    }
}

void Connection::Charge(double p_cost) {
    const auto now = Time::now();
    allowance = std::min(REQUESTS_AT_ONCE, allowance + REQUESTS_A_SECOND * std::chrono::duration<double>(now - charged).count()) - p_cost;
    charged = now;
    if (allowance < 0) OnFault("asks for too much");
}

// ---- Its end

void Connection::OnLost(const std::string&) {
    since = Time::now();
    if (!player || phase == Phase::LEAVING) host.Remove(id, true);
}

void Connection::OnFault(const std::string& p_reason) {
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
        if (waited > TIME_TO_GREET) OnFault("says nothing");
    } else if (!stream) {
        if (waited > TIME_TO_RETURN) host.Remove(id, true);
    } else if (p_now - lastReceived > SILENCE) {
        Use(nullptr);
        OnLost("it does not answer");
    } else if (p_now - lastRequest > IDLENESS) {
        SayGoodbye(DisconnectReason::IDLE);
    }
}

// ---- Web pages

void Connection::ReadWebRequest(std::string_view p_bytes) {
    if (webRequest.find("\r\n\r\n") != webRequest.npos) return;  // it is being answered
    webRequest.append(p_bytes);
    if (webRequest.size() > LONGEST_GREETING) return OnFault("asks too long");
    if (webRequest.find("\r\n\r\n") != webRequest.npos) stream->Send(host.AnswerWeb(webRequest, stream->isEncrypted()));
}

void Connection::OnAllSent() {
    if (phase == Phase::WEB) host.Remove(id, true);
}

// ---- The quick link

void Connection::OpenQuickLink() {
    const std::string quickKey = MakeKey(DatagramCipher::KEY_SIZE);
    quickLink = std::make_unique<DatagramLink>(host.datagrams(), player->id, quickKey, true);
    player->Tell(ServerEventType::UDP_INIT, {{"id", player->id}, {"key", quickKey}});
}

void Connection::OnDatagram(const std::string& p_address, std::string_view p_bytes) {
    std::optional<Inbox> messages = quickLink ? quickLink->Open(p_address, p_bytes) : std::nullopt;
    if (!messages) return;
    try {
        while (std::optional<Message> message = messages->Next()) {
            if (phase == Phase::LEAVING || !quickLink) return;
            if (message->kind == Message::REQUEST) host.OnRequest(*this, *message, true);
            else quickLink->Send(Pack(Message::PONG, {}));
        }
        PlanFlush();
    } catch (const DataError& error) {
        OnFault(error.what());
    }
}

}  // namespace server
