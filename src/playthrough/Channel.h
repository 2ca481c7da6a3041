#pragma once

#include <functional>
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
    // Waits for a message. Returns none if the other process has ended. The function is called every few milliseconds while waiting.
    std::optional<Table> Receive(const std::function<void()>& p_meanwhile = nullptr) const;

private:
    const int socket;
};

}  // namespace playthrough
