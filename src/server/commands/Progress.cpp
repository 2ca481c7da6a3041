// How players get on: counters of what they have done, quests and finds.

#include <algorithm>

#include "engine/maths/Random.h"
#include "server/Command.h"
#include "server/Minigames.h"
#include "server/Profile.h"
#include "server/Rewards.h"

namespace server {

// ---- Counters. The host of a game room also reports for the other players in it.

static Player& RequireCounted(const Call& p_call, const std::string& p_name) {
    if (p_name.empty() || p_name == p_call.player.name) return p_call.player;
    Player* player = p_call.zone.FindPlayer(p_name);
    const bool isHost = player && p_call.room && p_call.room->IsHost(p_call.player) && p_call.room->Has(*player);
    return isHost ? *player : throw Refusal(SFSErrorCode::NO_PERMISSION);
}

// Clients only report games, one at a time. All other counters are the server's, which must not run out of room for them.
static void TrackData(Call& p_call) {
    constexpr int MAX_GAME_COUNTERS = 500;
    const auto isOfGame = [](const Table::Entry& p_counter) { return p_counter.first.starts_with("Game|"); };
    const auto& key = p_call.params.Get<std::string>("id");
    Profile profile(p_call.storage, RequireCounted(p_call, p_call.params.Get<std::string>("ur")).name);
    const bool hasRoom = profile.counters().Has(key) || std::ranges::count_if(profile.counters(), isOfGame) < MAX_GAME_COUNTERS;
    if (!key.starts_with("Game|") || p_call.params.Get<double>("a") != 1 || !hasRoom) throw Refusal(SFSErrorCode::INVALID_DATA);
    if (Minigame::Find(key.substr(key.find('|') + 1))) return;  // the server counts games played by itself
    GiveRewards(p_call, profile, {Reward::Counter(key)});
}
COMMAND("wp.trdt", TrackData)

static Table CompleteQuest(Call& p_call) {
    const auto& id = p_call.params.Get<std::string>("id");
    Profile profile(p_call.storage, p_call.player.name);
    GiveRewards(p_call, profile, {Reward::Counter("Quest|" + id)});
    return {{"id", id}};
}
COMMAND("wp.questComplete", CompleteQuest)

// ---- Finds

static Table GetDailyReward(Call& p_call) {
    constexpr int REWARD = 50, NOT_YET = 0, IS_GRANTED = 1;
    constexpr std::int64_t DAY = 24 * 3'600'000;
    Profile profile(p_call.storage, p_call.player.name);
    const auto next = profile.gameData.Get<std::int64_t>("nextDailyReward", 0);
    if (Now() < next) return {{"status", NOT_YET}, {"rw", Value::List()}, {"tm", next}};
    profile.gameData["nextDailyReward"] = Now() + DAY;
    return {{"status", IS_GRANTED}, {"rw", GiveRewards(p_call, profile, {Reward::Coins(REWARD)})}, {"tm", Now() + DAY}};
}
COMMAND("wp.dlr", GetDailyReward)

// The cooldown is saved with the profile, so that logging in again does not end it.
static void Loot(Call& p_call) {
    constexpr std::int64_t COOLDOWN = 20'000;
    const auto& source = p_call.params.Get<std::string>("ty");
    Profile profile(p_call.storage, p_call.player.name);
    if (Now() < profile.gameData.Get<std::int64_t>("nextLoot", 0) || !Random::Chance(source == "monster" ? 0.6f : 0.3f)) return;
    profile.gameData["nextLoot"] = Now() + COOLDOWN;
    p_call.player.Answer("wp.rlt", {{"ty", source}, {"rw", GiveRewards(p_call, profile, {Reward::Coins(Random::Int(3, 11))})}});
}
COMMAND("wp.lt", Loot)

}  // namespace server
