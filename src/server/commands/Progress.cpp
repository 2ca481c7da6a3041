// How players get on: counters of what they have done, quests, finds, and what playing earns them.

#include <algorithm>
#include <chrono>

#include "engine/maths/Random.h"
#include "server/Command.h"
#include "server/Profile.h"

namespace server {

static Table Coins(int p_amount) {
    constexpr int IS_COIN = 1;
    return {{"ty", IS_COIN}, {"a", static_cast<double>(p_amount)}};
}

// ---- Counters. The one who has opened a game's room counts for those in it as well.

static Table Count(Profile& p_profile, const std::string& p_id, double p_amount) {
    constexpr std::size_t MOST = 2000, LONGEST_NAME = 100;
    const Value& known = p_profile.gameData.Find("track");
    Value::List counters = known.Is<Value::List>() ? known.As<Value::List>() : Value::List();
    auto counter =
        std::find_if(counters.begin(), counters.end(), [&](const Value& p_entry) { return p_entry.As<Table>().Get<std::string>("id") == p_id; });
    const double before = counter == counters.end() ? 0 : counter->As<Table>().Get<double>("a");
    if (counter == counters.end()) {
        if (counters.size() >= MOST || p_id.empty() || p_id.size() > LONGEST_NAME) throw Refusal(SFSErrorCode::INVALID_DATA);
        counter = counters.insert(counters.end(), Value());
    }
    const Table changed{{"id", p_id}, {"a", before + p_amount}};
    *counter = changed;
    p_profile.gameData["track"] = std::move(counters);
    return changed;
}

static Player& RequireCounted(const Call& p_call, const std::string& p_name) {
    if (p_name.empty() || p_name == p_call.player.name) return p_call.player;
    Player* player = p_call.zone.FindPlayer(p_name);
    const bool isHost = player && p_call.room && p_call.room->maker == p_call.player.name && p_call.room->Has(*player);
    return isHost ? *player : throw Refusal(SFSErrorCode::NO_PERMISSION);
}

static void TrackData(Call& p_call) {
    Player& player = RequireCounted(p_call, p_call.params.Get<std::string>("ur"));
    Profile profile(p_call.storage, player.name);
    const Table counter = Count(profile, p_call.params.Get<std::string>("id"), p_call.params.Get<double>("a"));
    profile.Write();
    player.Answer("wp.trdt", {{"d", counter}});
}
COMMAND("wp.trdt", TrackData)

static Table CompleteQuest(Call& p_call) {
    const auto& id = p_call.params.Get<std::string>("id");
    Profile profile(p_call.storage, p_call.player.name);
    p_call.player.Answer("wp.trdt", {{"d", Count(profile, "Quest|" + id, 1)}});
    profile.Write();
    return {{"id", id}};
}
COMMAND("wp.questComplete", CompleteQuest)

// ---- Finds

static Table GetDailyReward(Call& p_call) {
    constexpr int REWARD = 50, NOT_YET = 0, IS_GRANTED = 1;
    constexpr std::int64_t DAY = 24 * 3'600'000;
    Profile profile(p_call.storage, p_call.player.name);
    const auto next = profile.gameData.Get<std::int64_t>("nextDailyReward", 0);
    if (Now() < next) return {{"status", NOT_YET}, {"tm", next}};
    profile.gameData["nextDailyReward"] = Now() + DAY;
    profile.AddCoins(REWARD);
    profile.Write();
    return {{"status", IS_GRANTED}, {"rw", Value::List{Coins(REWARD)}}, {"tm", Now() + DAY}};
}
COMMAND("wp.dlr", GetDailyReward)

// Now and then there are some coins, but not for those who ask all the time.
static void Loot(Call& p_call) {
    constexpr std::int64_t PAUSE = 20'000;
    const bool isMonster = p_call.params.Get<std::string>("ty") == "monster";
    if (Now() < p_call.player.nextLoot || !Random::Chance(isMonster ? 0.6f : 0.3f)) return;
    p_call.player.nextLoot = Now() + PAUSE;
    const int coins = Random::Int(3, 11);
    Profile profile(p_call.storage, p_call.player.name);
    profile.AddCoins(coins);
    profile.Write();
    p_call.player.Answer("wp.rlt", {{"ty", p_call.params.Get<std::string>("ty")}, {"rw", Value::List{Coins(coins)}}});
}
COMMAND("wp.lt", Loot)

// ---- Minigames earn what they have really lasted, whatever the game says of it.

static void Earn(Call& p_call, Player& p_player) {
    constexpr int SECONDS_FOR_A_COIN = 10, SECONDS_FOR_A_POINT = 3;
    if (!p_player.gameStart) return;
    const std::chrono::duration<double> lasted = Time::now() - *p_player.gameStart;
    const int seconds = static_cast<int>(std::clamp(p_call.params.Get<double>("tm"), 0.0, std::min(lasted.count(), 1800.0)));
    if (seconds < SECONDS_FOR_A_COIN) return;
    p_player.gameStart = Time::now();
    Profile profile(p_call.storage, p_player.name);
    profile.AddCoins(seconds / SECONDS_FOR_A_COIN);
    const Table told = profile.AddExp(seconds / SECONDS_FOR_A_POINT);
    profile.Write();
    p_player.Answer("player.updateCoin", {{"cn", profile.coins()}});
    p_player.Answer("player.updateExp", told);
}

static void InitGame(Call& p_call) { p_call.player.gameStart = Time::now(); }
static void StartGame(Call& p_call) { p_call.player.gameStart = Time::now(); }
static void RewardPlayTime(Call& p_call) { Earn(p_call, RequireCounted(p_call, p_call.params.Get<std::string>("uu"))); }
static void CompleteGame(Call& p_call) {
    Earn(p_call, p_call.player);
    p_call.player.gameStart.reset();
}
COMMAND("game.initGame", InitGame)
COMMAND("game.startGame", StartGame)
COMMAND("game.rewardPlayTime", RewardPlayTime)
COMMAND("game.completeGame", CompleteGame)

}  // namespace server
