/*
 * Listens on a port of its own and dials the server once for every client that connects, then
 * copies bytes between the two sockets. A single thread runs the loop and owns the list of
 * sockets. The public switches merely set atomic flags, which that thread reads in its next round,
 * so their effect comes slightly later than the call.
 */
#pragma once

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <stdexcept>
#include <thread>
#include <vector>

namespace engine {

// A proxy between clients and a server on this machine. It can cut connections, or block them so that no data passes.
class Wire {
public:
    explicit Wire(int p_serverPort) : serverPort(p_serverPort), listener(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address = AddressOf(0);
        socklen_t size = sizeof(address);
        if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener, 10) != 0)
            throw std::runtime_error("no port is free");
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        thread = std::thread([this] { Run(); });
    }
    // The thread sees isOver within a round, as poll waits 1 ms at most. The sockets are closed
    // after the join, when nobody else uses the list.
    ~Wire() {
        isOver = true;
        thread.join();
        CloseAll();
        close(listener);
    }

    void Cut() { isCut = true; }
    void Block(bool p_isBlocked) { isBlocked = p_isBlocked; }
    void BlockDownstream(bool p_isBlocked) { isDownstreamBlocked = p_isBlocked; }  // blocks only what the server sends

    // Opens a connection to a local port, without sending anything.
    static int Dial(int p_port) {
        // The caller owns the handle and has to close it.
        const int handle = socket(AF_INET, SOCK_STREAM, 0);
        const sockaddr_in address = AddressOf(p_port);
        if (connect(handle, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) != 0) throw std::runtime_error("nobody answers");
        return handle;
    }

    int port = 0;

private:
    static sockaddr_in AddressOf(int p_port) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<std::uint16_t>(p_port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        return address;
    }

    void Run() {
        while (!isOver) {
            // The exchange uses up the request, so one Cut closes the connections of that moment
            // and later ones live on.
            if (isCut.exchange(false)) CloseAll();
            std::vector<pollfd> polls{{listener, POLLIN, 0}};
            // While blocked, data stays in the sockets and passes on after the block ends. The
            // listener is still polled, so new clients can connect.
            if (!isBlocked)
                for (std::size_t i = 0; i < ends.size(); ++i) polls.push_back({i % 2 == 1 && isDownstreamBlocked ? -1 : ends[i], POLLIN, 0});
            poll(polls.data(), polls.size(), 1);
            for (std::size_t i = 1; i < polls.size(); ++i)
                if (polls[i].revents && !PassOn(i - 1)) {
                    // One end that closes or fails takes down every connection, not just its own.
                    // The loop has to stop here, since the indices in polls no longer match the
                    // emptied list.
                    CloseAll();
                    break;
                }
            if (!polls[0].revents) continue;
            // Added after the loop above, and always as a pair: the client at an even index, the
            // server at the odd one after it.
            ends.push_back(accept(listener, nullptr, nullptr));
            ends.push_back(Dial(serverPort));
        }
    }

    // Passes data on to the other end of the connection. Ends with consecutive indices belong together.
    bool PassOn(std::size_t p_end) const {
        char bytes[4096];
        const ssize_t count = read(ends[p_end], bytes, sizeof(bytes));
        // Flipping the lowest bit finds the partner: 0 and 1, 2 and 3. A closed end, an error or a
        // partial send counts as failure.
        return count > 0 && send(ends[p_end ^ 1], bytes, static_cast<std::size_t>(count), MSG_NOSIGNAL) == count;
    }
    void CloseAll() {
        for (const int end : ends) close(end);
        ends.clear();
    }

    const int serverPort, listener;
    std::vector<int> ends;
    std::atomic<bool> isCut = false, isBlocked = false, isDownstreamBlocked = false, isOver = false;
    std::thread thread;
};

}  // namespace engine
