#pragma once

#include <chrono>
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/gameserver/Link.h"
#include "server/Player.h"

namespace server {

class Host;

// The server's end of a client connection, or of an HTTP request. It has a player after the login, who can reconnect for a while after the connection
// has broken. It limits the client's request rate, processor time and send backlog.
class Connection final : public Link {
public:
    Connection(Host& p_host, int p_id, std::unique_ptr<Stream> p_stream);

    void Admit(std::unique_ptr<Player> p_player);
    void Release();  // called when the player has left
    bool isAnonymous() const { return !player || player->right == Right::GUEST; }

    void SayGoodbye(const std::string& p_reason);
    void CutOff(const std::string& p_reason);  // closes the connection without a goodbye
    void Tick(Time::time_point p_now);

    // Sends a message. If it depends on a commit, it is held back until that is durable, and so are all later messages.
    void Deliver(const Packet& p_packet, Delivery p_delivery = Delivery::RELIABLE, std::int64_t p_commit = 0);
    void OnSynced(std::int64_t p_durable, bool p_hasFailed);
    void FlushAll();

    std::size_t backlog() const { return outbox.size() + heldBytes; }  // what the client has not acknowledged yet, in bytes

    // Limits the backlog that each other player may cause while the client reads too slowly.
    bool AcceptsRelay(const std::string& p_sender, std::size_t p_bytes);

    Time::duration TimeSinceRequest() const { return Time::now() - lastRequest; }

    void Charge(double p_requests);  // cuts off a client that exceeds its request rate

    void OpenQuickLink();
    void OnDatagram(const std::string& p_address, std::string_view p_bytes);

    Host& host;
    const int id;
    std::string address;             // the address of the client's network
    std::string key;                 // a new connection resumes this one by sending this key
    bool readsCompressed = false;    // older clients do not
    std::unique_ptr<Player> player;  // null before the login
    bool isBusy = false;             // it has a job in the PasswordQueue
    int failedLogins = 0;
    std::string triedAccount;  // the account of the latest login attempt

private:
    enum class Phase { NEW, GREETED, WEB, LEAVING };

    void OnReceive(std::string_view p_bytes) override;
    void OnMessage(Message& p_message) override;
    void OnAllSent() override;
    void OnLost(const std::string& p_reason) override;
    void OnFault(const std::string& p_reason) override { CutOff(p_reason); }

    void Handle(const Message& p_message);
    void OnHello(const Table& p_params);
    void ResumeWith(std::unique_ptr<Stream> p_stream, const Table& p_params);
    void ReadWebRequest(std::string_view p_bytes);
    void PlanFlush();
    void Postpone(const Packet& p_update);
    void SendPostponed();
    void Throttle();
    void CheckBacklog();

    Phase phase = Phase::NEW;
    Time::time_point since = Time::now();  // the start of this phase, or of the time without a stream
    Time::time_point lastRequest = Time::now();
    bool isFlushPlanned = false;
    std::string webRequest;

    std::deque<std::pair<std::int64_t, Packet>> held;  // with the number of the commit that each message waits for
    std::size_t heldBytes = 0;
    std::map<int, Table> postponed;  // the latest values of changed user variables, by user, while the line is congested
    Time::time_point postponedSince;
    std::map<std::string, std::size_t> relayedWhileBehind;  // bytes, by sender

    double processorMark = 0;  // the processor time of the thread up to which the client has been charged, in seconds

    std::unique_ptr<DatagramLink> quickLink;
};

}  // namespace server
