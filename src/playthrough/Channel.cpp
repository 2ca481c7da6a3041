#include "playthrough/Channel.h"

#include <sys/socket.h>
#include <unistd.h>

#include "engine/data/Binary.h"

namespace playthrough {

Channel::~Channel() { close(socket); }

// Sends a message. If the other process has ended, the next Receive reports it.
void Channel::Send(const Table& p_message) const {
    const std::string bytes = ToBytes(p_message);
    send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
}

std::optional<Table> Channel::Receive() const {
    const ssize_t size = recv(socket, nullptr, 0, MSG_PEEK | MSG_TRUNC);
    if (size <= 0) return std::nullopt;
    std::string bytes(static_cast<std::size_t>(size), '\0');
    recv(socket, bytes.data(), bytes.size(), 0);
    return ParseTable(bytes);
}

}  // namespace playthrough
