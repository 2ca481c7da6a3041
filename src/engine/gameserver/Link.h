#pragma once

#include <chrono>
#include <memory>
#include <string>
#include <string_view>

#include "engine/data/Time.h"
#include "engine/gameserver/Messages.h"
#include "engine/gameserver/Network.h"
#include "engine/gameserver/Secrets.h"

namespace engine {

// One end of a reliable session between client and server. Every message arrives exactly once and in order, also across a reconnect.
class Link : private Stream::User {
public:
    explicit Link(std::size_t p_longestMessage) : inbox(p_longestMessage) {}
    virtual ~Link() = default;

    void Connect(Loop& p_loop, const std::string& p_host, int p_port);
    void Use(std::unique_ptr<Stream> p_stream);  // replaces the current stream
    void Send(std::string p_packed) { outbox.Add(std::make_shared<const std::string>(std::move(p_packed))); }
    void Notify(Message::Kind p_kind, Table p_params = {});  // link control, which is not retransmitted
    void Flush();                                            // sends what is queued, as soon as the stream takes it

    // Backpressure: no message is read until each Pause has had its Resume.
    void Pause() { ++pauses; }
    void Resume();
    bool isPaused() const { return pauses > 0; }

protected:
    virtual void OnOpened() {}
    virtual void OnMessage(Message& p_message) = 0;
    virtual void OnAllSent() {}
    virtual void OnLost(const std::string& p_reason) = 0;   // the stream has gone
    virtual void OnFault(const std::string& p_reason) = 0;  // a protocol violation
    virtual void OnUnreadable(const std::string& p_reason) { OnFault(p_reason); }

    // Resumes from the byte count that the peer has sent in its handshake.
    void ResumeFrom(const Table& p_params);

    std::unique_ptr<Stream> stream;
    Inbox inbox;
    Outbox outbox;
    Time::time_point lastReceived = Time::now();
    Time::duration TimeStuckAt(Time::time_point p_now) const;  // for how long the peer has accepted none of the bytes waiting for it

    bool isCongested() const { return !isOpen || isSending; }  // the line has not taken the last bytes yet, or is broken

    void OnReceive(std::string_view p_bytes) override;

private:
    bool ReadMessage();  // false when none is complete
    void OnOpen() final;
    void OnSent() final;
    void OnBroken(const std::string& p_reason) final;

    bool isOpen = false, isAgreed = false, isSending = false;
    Time::time_point sendingSince;
    std::int64_t confirmed = 0;  // bytes that we have acknowledged
    int pauses = 0;
};

// The unreliable UDP channel beside a Link: encrypted messages that may be lost, several to a datagram.
class DatagramLink {
public:
    DatagramLink(Datagrams& p_datagrams, int p_id, const std::string& p_key, bool p_isServer)
        : datagrams(p_datagrams), id(p_id), seal(p_key, p_isServer) {}

    bool Send(std::string_view p_packed);  // false when it is too long; it has to go over TCP
    void Flush();

    // The sender that a datagram claims. Only Open authenticates it.
    static int IdOf(std::string_view p_datagram);
    // None for a forged or replayed datagram. A genuine one updates the peer's address.
    std::optional<Inbox> Open(const std::string& p_address, std::string_view p_datagram);

    bool isAlive() const { return Time::now() - lastReceived < std::chrono::seconds(10); }

private:
    Datagrams& datagrams;
    const int id;
    DatagramCipher seal;
    std::string address, waiting;
    Time::time_point lastReceived;
};

}  // namespace engine
