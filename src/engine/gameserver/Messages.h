#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/data/Binary.h"
#include "engine/data/Table.h"

namespace engine {

// The wire format between client and server: a length-prefixed frame with a kind and a table.
//     server to client    a ServerEventType and its parameters
//     client to server    REQUEST with the command "c", its parameters "p" and, optionally, a room "r"
//     link control        the kinds from HELLO on
//     COMPRESSED          any of the others, for whoever says in their HELLO that they can read this
struct Message {
    static constexpr int PROTOCOL = 1;  // both ends have to agree on it

    enum Kind { COMPRESSED = 198, REQUEST, HELLO, WELCOME, CONFIRM, PING, PONG, GOODBYE };

    int kind = 0;
    Table params;
    std::size_t size = 0;    // in bytes
    std::size_t values = 0;  // that the parameters hold

    bool isControl() const { return kind >= HELLO; }
    std::size_t memory() const { return size + values * sizeof(Value); }  // the approximate size in memory, in bytes
};

std::string Pack(int p_kind, const Table& p_params);

// A packed message, shared by all connections that it is sent to.
using Packet = std::shared_ptr<const std::string>;
template <class Kind> Packet MakePacket(Kind p_kind, const Table& p_params) {
    return std::make_shared<const std::string>(Pack(static_cast<int>(p_kind), p_params));
}
Packet Compress(const Packet& p_packet);
int KindOf(const Packet& p_packet);
Table ParamsOf(const Packet& p_packet);

// The frame is sound but its table is not, so the messages after it can still be read.
struct UnreadableMessage : DataError {
    using DataError::DataError;
};
void LogDroppedRecord(std::string_view p_reason);  // only the first few, so that nobody can flood the log

// The receive buffer: splits a byte stream into messages. Malformed input throws a DataError.
class Inbox {
public:
    explicit Inbox(std::size_t p_longest) : longest(p_longest) {}

    void Add(std::string_view p_bytes);
    std::optional<Message> Next();
    void Restart() { bytes.clear(), read = 0; }  // after a reconnect, everything not yet counted is sent again

    std::size_t longest;     // bytes that a message may have
    ParseLimits limits;      // of its parameters
    std::int64_t count = 0;  // bytes of all messages so far, without link control

private:
    std::string bytes;
    std::size_t read = 0;
};

// The send buffer. Messages stay until the peer acknowledges them, so that they can be retransmitted after a reconnect.
class Outbox {
public:
    void Add(const Packet& p_message);
    void AddControl(std::string_view p_message) { controls.append(p_message); }
    void AddGoodbye(std::string_view p_message) { goodbye = p_message; }  // sent after all the others

    std::string Take(bool p_isAll);         // the next slice to send: of everything, or only of link control
    void Confirm(std::int64_t p_count);     // the peer has received that many bytes
    void ResumeFrom(std::int64_t p_count);  // the same after a reconnect; everything else is sent again
    void Restart() { controls.clear(); }    // link control belongs to the connection that has broken
    std::size_t size() const { return keptBytes + controls.size(); }

private:
    std::deque<Packet> kept;             // long messages, which are shared with other connections, and batches of short ones
    std::shared_ptr<std::string> batch;  // the last of them, while it takes more messages
    std::string controls, goodbye;
    bool isMidMessage = false;
    std::int64_t confirmed = 0, sent = 0;  // bytes before those kept, and before the first unsent one
    std::size_t keptBytes = 0;
    std::size_t next = 0, offset = 0;  // the first unsent byte: the index of its packet in `kept`, and its offset in that
};

}  // namespace engine
