#pragma once

#include <optional>

#include "engine/data/Table.h"

namespace playthrough {

using namespace engine;

// One end of the socket between the director and the process of a player. It carries tables: a request, then its reply.
class Channel {
public:
    explicit Channel(int p_socket) : socket(p_socket) {}
    Channel(const Channel&) = delete;
    ~Channel();

    void Send(const Table& p_message) const;
    std::optional<Table> Receive() const;  // waits for a message, and returns none if the other process has ended

private:
    const int socket;
};

}  // namespace playthrough
