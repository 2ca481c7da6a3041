/*
 * Keeps the local copy of the player's counters in one list and passes requests to raise them on
 * to the server. Load replaces the list silently, while Reload, Reset and Add change counters in
 * place and announce each change through EVENT_UPDATE_TRACK_DATA. Lookups go through Get, which
 * returns the stored object itself, so a write to its amount changes the list. The Send methods
 * leave the list as it is.
 */
#include "game/data/PlayerTrackData.h"

#include <algorithm>

#include "engine/object/Guard.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerUser.h"

namespace game {

static void Announce(const Shared<PlayerTrackDataInfo>& p_counter) { EventManager::DispatchEvent(PlayerManager::EVENT_UPDATE_TRACK_DATA, p_counter); }

static Shared<PlayerTrackDataInfo> Make(const std::string& p_key, double p_amount) {
    const auto counter = std::make_shared<PlayerTrackDataInfo>();
    counter->id = p_key;
    counter->amount = p_amount;
    return counter;
}

void PlayerTrackData::Load(const Value::List& p_counters) {
    data.clear();
    // Each record is read in its own Guard, so a malformed one is left out and the rest still
    // load.
    for (const Value& counter : p_counters)
        Guard("PlayerTrackData",
              [&] { data.push_back(Make(counter.As<Table>().Get<std::string>(Key::ID), counter.As<Table>().Get<double>(Key::AMOUNT))); });
    DbLog::Log(Text("Load track data: ", data.size()));
}

void PlayerTrackData::Reload(const Value::List& p_counters) {
    for (const Value& counter : p_counters) Reload(counter.As<Table>());
}

void PlayerTrackData::Reload(const Table& p_counter) {
    const std::string& key = p_counter.Get<std::string>(Key::ID);
    const double amount = p_counter.Get<double>(Key::AMOUNT);
    Shared<PlayerTrackDataInfo> counter = Get(key);
    // A known counter is changed in place, so pointers handed out by Get show the new amount too.
    if (counter) counter->amount = amount;
    else data.push_back(counter = Make(key, amount));
    Announce(counter);
}

Shared<PlayerTrackDataInfo> PlayerTrackData::Get(std::string_view p_key) const {
    const auto found = std::ranges::find_if(data, [&](const auto& p_counter) { return p_counter->id == p_key; });
    // An empty key finds nothing, even if a counter with an empty id is stored.
    return found == data.end() || p_key.empty() ? nullptr : *found;
}

double PlayerTrackData::GetAmount(std::string_view p_key) const {
    const auto counter = Get(p_key);
    return counter ? counter->amount : 0;
}

bool PlayerTrackData::Has(std::string_view p_key, double p_amount) const {
    const auto counter = Get(p_key);
    return counter && counter->amount >= p_amount;
}

void PlayerTrackData::Reset(std::string_view p_key) {
    const auto counter = Get(p_key);
    if (!counter) return;
    counter->amount = 0;
    Announce(counter);
}

double PlayerTrackData::Add(const std::string& p_key, double p_increase) {
    if (p_key.empty()) return 0;
    Shared<PlayerTrackDataInfo> counter = Get(p_key);
    // A new counter starts at 0, so adding 2 and then 3 returns 2 and then 5.
    if (!counter) data.push_back(counter = Make(p_key, 0));
    counter->amount += p_increase;
    Announce(counter);
    return counter->amount;
}

void PlayerTrackData::SendExtTrackData(const std::string& p_key, double p_increase, const std::string& p_target) const {
    SFSManager::handlerUser().SendExtTrackData(p_key, p_increase, p_target);
}

void PlayerTrackData::SendTrackGameComplete(const std::string& p_gameId, const std::string& p_target) const {
    // The local counter sets the limit: at 9 the game is still sent, at 10 no more. Sending does
    // not raise that counter.
    if (!HasGame(p_gameId, 10)) SendExtTrackData(GAME + p_gameId, 1, p_target);
}

void PlayerTrackData::SendTrackGameAchievementComplete(const std::string& p_gameId, const std::string& p_achievement, double p_amount,
                                                       const std::string& p_target) const {
    SendExtTrackData(Text(GAME, p_gameId, "_", p_achievement), p_amount, p_target);
}

}  // namespace game
