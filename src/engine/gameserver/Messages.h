#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/data/Table.h"

namespace engine {

// What travels between a client and the server: a kind, and a table with what there is to say.
//     the server tells    a ServerEventType and its parameters
//     a client asks       REQUEST with "c", the name of a command, "p", its parameters, and "r", a room if it matters
//     the links agree     the kinds from HELLO on
struct Message {
    static constexpr int PROTOCOL = 1;  // both ends have to agree on it

    enum Kind { REQUEST = 199, HELLO, WELCOME, CONFIRM, PING, PONG, GOODBYE };

    int kind = 0;
    Table params;
    std::size_t size = 0;  // in bytes

    bool isOfLinks() const { return kind >= HELLO; }
};

std::string Pack(int p_kind, const Table& p_params);

// Takes messages out of the bytes that arrive. Whatever Pack does not write throws a DataError.
class Inbox {
public:
    explicit Inbox(std::size_t p_longest) : longest(p_longest) {}

    void Add(std::string_view p_bytes);
    std::optional<Message> Next();
    void Restart() { bytes.clear(), read = 0; }  // the connection has broken; half a message will come again as a whole

    std::size_t longest;     // bytes that a message may have
    std::int64_t count = 0;  // bytes of all messages so far, without those of the links

private:
    std::string bytes;
    std::size_t read = 0;
};

// What goes out, kept until the other end has confirmed it: when a connection breaks, the next one goes on where that one had got to.
class Outbox {
public:
    void Add(std::string_view p_message) { kept.append(p_message); }
    void AddOfLinks(std::string_view p_message) { ofLinks.append(p_message); }
    void AddGoodbye(std::string_view p_message) { goodbye = p_message; }  // after all the others

    std::string Take(bool p_isAll);       // what has not been sent yet: all, or only what the links agree
    void Confirm(std::int64_t p_count);   // so many bytes have arrived at the other end
    void GoOnFrom(std::int64_t p_count);  // the same, over a new connection
    std::size_t size() const { return kept.size(); }

private:
    std::string kept, ofLinks, goodbye;
    std::int64_t confirmed = 0;  // bytes before those kept
    std::size_t taken = 0;       // of those kept
};

}  // namespace engine
