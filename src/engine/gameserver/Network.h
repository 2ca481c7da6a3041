#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/gameserver/Loop.h"

namespace engine {

// A TCP connection, with TLS unless the peer speaks plain HTTP.
class Stream {
public:
    // The callbacks may replace or destroy the stream.
    struct User {
        virtual void OnOpen() = 0;
        virtual void OnReceive(std::string_view p_bytes) = 0;
        virtual void OnSent() = 0;                               // everything given to Send has been sent; Send may be called again
        virtual void OnBroken(const std::string& p_reason) = 0;  // the connection has been closed or has failed

    protected:
        ~User() = default;
    };

    Stream(Loop& p_loop, const std::string& p_host, int p_port, User& p_user);  // connects
    ~Stream();                                                                  // closes it

    void SetUser(User& p_user);
    void Send(std::string p_bytes);   // only after OnOpen, and then after each OnSent
    void SetPaused(bool p_isPaused);  // a paused stream stops reading, which slows the sender down

    bool isEncrypted() const;
    bool isWithinThisMachine() const;
    std::string network() const;      // the peer's IPv4 address, or the /64 prefix of its IPv6 address
    std::string certificate() const;  // the certificate of the peer, as PEM

private:
    friend class Listener;
    struct State;
    explicit Stream(std::shared_ptr<State> p_state);
    std::shared_ptr<State> state;
};

// Accepts TCP connections, on the loopback interface only or on all interfaces.
class Listener {
public:
    using Taker = std::function<void(std::unique_ptr<Stream>)>;  // receives each connection, and calls SetUser

    // Port 0 chooses any free port. The certificate comes from MakeCertificate. Throws when the port is taken.
    Listener(Loop& p_loop, int p_port, bool p_isForOthers, const std::string& p_certificate, Taker p_taker);
    ~Listener();

    int port() const;

private:
    struct State;
    std::shared_ptr<State> state;
};

// A UDP socket.
class Datagrams {
public:
    static constexpr std::size_t MAX_SIZE = 1200;  // bytes; fits the MTU of every network

    using Receiver = std::function<void(const std::string& p_address, std::string_view p_bytes)>;

    Datagrams(Loop& p_loop, int p_port, bool p_isForOthers, Receiver p_receiver);         // a server's socket, which receives from everybody
    Datagrams(Loop& p_loop, const std::string& p_host, int p_port, Receiver p_receiver);  // a client's socket, which is connected to one peer
    ~Datagrams();

    void Send(std::string_view p_bytes, const std::string& p_address = "");  // clients need no address
    static std::string NetworkOf(const std::string& p_address);              // as Stream::network

private:
    struct State;
    std::shared_ptr<State> state;
};

}  // namespace engine
