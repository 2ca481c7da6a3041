/*
 * Moves messages between a stream and the byte-counting queues, and packs short messages into
 * encrypted datagrams. Link::Send only queues; Flush hands one block at a time to the stream, and
 * OnSent asks for the next. Until ResumeFrom has aligned the outbox with the peer's count, only
 * link control and a goodbye go out. Received bytes pass through the inbox to OnMessage, and their
 * count goes back as "n" in link control.
 */
#include "engine/gameserver/Link.h"

#include "engine/data/Binary.h"

namespace engine {

void Link::Connect(Loop& p_loop, const std::string& p_host, int p_port) { Use(std::unique_ptr<Stream>(new Stream(p_loop, p_host, p_port, *this))); }

void Link::Use(std::unique_ptr<Stream> p_stream) {
    stream = std::move(p_stream);
    inbox.Restart();
    outbox.Restart();
    isOpen = isAgreed = isSending = false;
    if (stream) stream->SetUser(*this);
}

void Link::OnOpen() {
    isOpen = true;
    OnOpened();
}

void Link::Notify(Message::Kind p_kind, Table p_params) {
    confirmed = inbox.count;
    p_params["n"] = confirmed;
    if (p_kind == Message::GOODBYE) outbox.AddGoodbye(Pack(p_kind, p_params));
    else outbox.AddControl(Pack(p_kind, p_params));
    Flush();
}

void Link::Flush() {
    if (!isOpen || isSending) return;
    std::string bytes = outbox.Take(isAgreed);
    if (bytes.empty()) return;
    isSending = true;
    sendingSince = Time::now();
    stream->Send(std::move(bytes));
}

Time::duration Link::TimeStuckAt(Time::time_point p_now) const { return isSending ? p_now - sendingSince : Time::duration::zero(); }

void Link::OnSent() {
    isSending = false;
    Flush();
    if (!isSending) OnAllSent();
}

void Link::ResumeFrom(const Table& p_params) {
    outbox.ResumeFrom(p_params.Get<std::int64_t>("n"));
    isOpen = isAgreed = true;
}

void Link::OnReceive(std::string_view p_bytes) {
    constexpr std::int64_t TO_CONFIRM = 64 << 10;  // bytes between two acknowledgements
    lastReceived = Time::now();
    try {
        inbox.Add(p_bytes);
        const Stream* current = stream.get();
        // OnMessage may replace the stream, which restarts the inbox, or pause the link; reading
        // stops in both cases.
        for (bool hasMore = true; hasMore && current == stream.get() && !isPaused();) hasMore = ReadMessage();
        if (stream) stream->SetPaused(isPaused());
        if (inbox.count - confirmed > TO_CONFIRM) Notify(Message::CONFIRM);
    } catch (const DataError& error) {
        OnFault(error.what());
    }
}

bool Link::ReadMessage() {
    std::optional<Message> message;
    try {
        message = inbox.Next();
    } catch (const UnreadableMessage& error) {
        OnUnreadable(error.what());
        // The inbox has already stepped past the bad message, so reading goes on with the next
        // one.
        return true;
    }
    if (!message) return false;
    if (message->isControl() && isAgreed) outbox.Confirm(message->params.Get<std::int64_t>("n"));
    OnMessage(*message);
    return true;
}

void Link::Resume() {
    // The empty call reads the messages left in the inbox and lets the stream deliver again.
    if (--pauses == 0 && stream) OnReceive({});
}

void Link::OnBroken(const std::string& p_reason) {
    // Comes first, because OnLost may connect again, and this would then discard the new stream.
    Use(nullptr);
    OnLost(p_reason);
}

bool DatagramLink::Send(std::string_view p_packed) {
    constexpr std::size_t ROOM = Datagrams::MAX_SIZE - DatagramCipher::EXTRA_SIZE - 4;
    if (p_packed.size() > ROOM) return false;
    // Sends the collected messages if this one does not fit beside them; it then waits for the
    // next Flush.
    if (waiting.size() + p_packed.size() > ROOM) Flush();
    waiting.append(p_packed);
    return true;
}

void DatagramLink::Flush() {
    if (waiting.empty()) return;
    std::string datagram;
    AppendNumber(datagram, id);
    datagrams.Send(datagram.append(seal.Close(waiting)), address);
    waiting.clear();
}

int DatagramLink::IdOf(std::string_view p_datagram) { return p_datagram.size() < 4 ? 0 : ReadNumber<int>(p_datagram.data()); }

std::optional<Inbox> DatagramLink::Open(const std::string& p_address, std::string_view p_datagram) {
    // The length is tested first, because IdOf gives 0 for a datagram under 4 bytes and substr
    // would throw on it.
    if (p_datagram.size() < 4 || IdOf(p_datagram) != id) return std::nullopt;
    const std::optional<std::string> text = seal.Open(p_datagram.substr(4));
    if (!text) return std::nullopt;
    lastReceived = Time::now();
    address = p_address;
    Inbox messages(text->size());
    messages.Add(*text);
    return messages;
}

}  // namespace engine
