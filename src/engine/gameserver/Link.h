#pragma once

#include <chrono>
#include <memory>
#include <string>
#include <string_view>

#include "engine/gameserver/Messages.h"
#include "engine/gameserver/Network.h"
#include "engine/gameserver/Secrets.h"

namespace engine {

using Time = std::chrono::steady_clock;

// One end of the conversation between a client and the server. Every message arrives once, whole and in its order, even when the
// connection breaks on the way and another one takes its place.
class Link : private Stream::User {
public:
    explicit Link(std::size_t p_longestMessage) : inbox(p_longestMessage) {}
    virtual ~Link() = default;

    void Connect(Loop& p_loop, const std::string& p_host, int p_port);
    void Use(std::unique_ptr<Stream> p_stream);  // from now on, in place of another
    void Send(std::string_view p_packed) { outbox.Add(p_packed); }
    void Notify(Message::Kind p_kind, Table p_params = {});  // what the links agree; not kept for another connection
    void Flush();                                            // sends what there is, as soon as the stream takes it

protected:
    virtual void OnOpened() {}
    virtual void OnMessage(Message& p_message) = 0;
    virtual void OnAllSent() {}
    virtual void OnLost(const std::string& p_reason) = 0;   // the stream has gone
    virtual void OnFault(const std::string& p_reason) = 0;  // the other end does not keep to the rules

    // Both ends have told each other how far they had got, and go on from there.
    void GoOnFrom(const Table& p_params);

    std::unique_ptr<Stream> stream;
    Inbox inbox;
    Outbox outbox;
    Time::time_point lastReceived = Time::now();

    void OnReceive(std::string_view p_bytes) override;

private:
    void OnOpen() final;
    void OnSent() final;
    void OnBroken(const std::string& p_reason) final;

    bool isOpen = false, isAgreed = false, isSending = false;
    std::int64_t confirmed = 0;  // of what has arrived
};

// The quick way of a client and back: messages that may get lost, several to a datagram.
class DatagramLink {
public:
    DatagramLink(Datagrams& p_datagrams, int p_id, const std::string& p_key, bool p_isServer)
        : datagrams(p_datagrams), id(p_id), seal(p_key, p_isServer) {}

    bool Send(std::string_view p_packed);  // false when it is too long; it has to go the other way
    void Flush();

    // Whose a datagram says that it is. Only a link that can open it knows that this is true.
    static int IdOf(std::string_view p_datagram);
    // None when it is not of the other end, or came before. What comes from it tells where to send to.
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
