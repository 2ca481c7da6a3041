#pragma once

#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/gameserver/Link.h"
#include "server/Player.h"

namespace server {

class Host;

// The server's end of a link. Somebody unknown is there at first, or somebody who wants to read a web page; after the login there is a
// player. When the connection breaks, he stays for a while and may come back.
class Connection final : public Link {
public:
    Connection(Host& p_host, int p_id, std::unique_ptr<Stream> p_stream);

    void Admit(std::unique_ptr<Player> p_player);
    void Release();  // its player has left
    void Tell(std::string_view p_packed, bool p_isQuick = false);
    void SayGoodbye(const std::string& p_reason);
    void FlushAll();
    void Tick(Time::time_point p_now);

    // What is told to the one who has asked for something waits until the storage has kept so many changes, and all that follows with it.
    void BeginAnswer() { isAnswering = true; }
    void EndAnswer(std::int64_t p_change, std::int64_t p_safe);
    void SendAnswers(std::int64_t p_safe);

    // A client that asks for more than others do without end is cut off.
    void Charge(double p_cost);

    void OpenQuickLink();
    void OnDatagram(const std::string& p_address, std::string_view p_bytes);

    const int id;
    std::string key;                 // a new connection shows it to go on with this one
    std::unique_ptr<Player> player;  // none before the login
    bool isBusy = false;             // a login or the like is on its way
    int failedLogins = 0;

private:
    enum class Phase { NEW, GREETED, WEB, LEAVING };

    void OnReceive(std::string_view p_bytes) override;
    void OnMessage(Message& p_message) override;
    void OnAllSent() override;
    void OnLost(const std::string& p_reason) override;
    void OnFault(const std::string& p_reason) override;

    void OnHello(const Table& p_params);
    void GoOn(std::unique_ptr<Stream> p_stream, const Table& p_params);
    void ReadWebRequest(std::string_view p_bytes);
    void PlanFlush();

    Host& host;
    Phase phase = Phase::NEW;
    Time::time_point since = Time::now();  // in this phase, or without a stream
    Time::time_point lastRequest = Time::now();
    bool isWaiting = false;  // for the next round of sending
    std::string webRequest;

    bool isAnswering = false;
    std::string answer;
    std::deque<std::pair<std::int64_t, std::string>> answers;  // with the change that each waits for

    double allowance;
    Time::time_point charged = Time::now();

    std::unique_ptr<DatagramLink> quickLink;
};

}  // namespace server
