// Loot from searching areas and defeating enemies, and the daily reward.

#include <ctime>

#include "engine/data/JsonFile.h"
#include "engine/maths/Random.h"
#include "server/Command.h"
#include "server/Quests.h"
#include "server/Rewards.h"

namespace server {

// Returns the end of the day in the server's time zone.
static std::int64_t FindMidnightAfter(std::int64_t p_time) {
    const auto seconds = static_cast<std::time_t>(p_time / 1000);
    std::tm midnight{};
    localtime_r(&seconds, &midnight);
    midnight.tm_hour = midnight.tm_min = midnight.tm_sec = 0;
    ++midnight.tm_mday;
    midnight.tm_isdst = -1;
    return std::int64_t{std::mktime(&midnight)} * 1000;
}

// Grants the daily reward once per calendar day, and not every 24 hours, so that a player who plays every evening gets one every evening.
static Table GetDailyReward(Call& p_call) {
    constexpr int COINS = 50, NOT_YET = 0, IS_GRANTED = 1;
    constexpr std::int64_t DAY = 24 * 3'600'000;
    Profile profile(p_call.storage, p_call.player.name);
    const std::int64_t last = profile.gameData.Get<std::int64_t>("nextDailyReward", 0) - DAY;  // saved as the time a day later
    const std::int64_t next = FindMidnightAfter(Now());
    if (FindMidnightAfter(last) == next) return {{Key::STATUS, NOT_YET}, {Key::REWARD, Value::List()}, {Key::TIME, next}};
    profile.gameData["nextDailyReward"] = Now() + DAY;
    return {{Key::STATUS, IS_GRANTED},
            {Key::REWARD, GiveRewards(p_call, profile, {Reward::Coins(COINS), Reward::Counter("Reward|daily")})},
            {Key::TIME, next}};
}
COMMAND(SFSCommand::PROCESS_DAILY_REWARD, GetDailyReward)

// ---- Loot

static std::vector<Table> FindLootTable(const std::string& p_name) {
    static const auto tables = ReadJson<Table>("assets/Loot.json");
    return tables.Get(p_name, std::vector<Table>());
}

// Adds one random entry of a loot table, by weight.
static void DrawLoot(const std::vector<Table>& p_table, std::vector<Reward>& p_rewards) {
    int total = 0;
    for (const Table& entry : p_table) total += entry.Get<int>("weight");
    auto entry = p_table.begin();
    for (int left = Random::Int(0, total); left >= entry->Get<int>("weight"); ++entry) left -= entry->Get<int>("weight");
    const auto range = entry->Get("amount", std::vector{1, 1});
    const int amount = Random::Int(range.at(0), range.at(1) + 1);
    const std::string item = entry->Get<std::string>("item");
    p_rewards.push_back(item.empty() ? Reward::Coins(amount) : Reward::Item(item, amount));
    if (!item.empty()) p_rewards.push_back(Reward::Counter("Collect|" + item, amount));
}

// Searches an area for loot. Clients request this after each minute of searching. The cooldown is saved in the profile, so that a new login does not
// reset it.
static std::vector<Reward> SearchArea(const Call& p_call, Profile& p_profile, const std::string& p_area) {
    constexpr std::int64_t COOLDOWN = 50'000;
    constexpr double EXP = 10;
    const std::string realm = RealmIdOf(p_call.zone, p_call.InRoom());
    const std::vector<Table> table = FindLootTable(p_area);
    const bool isHere = p_area == realm || p_area.starts_with(realm + "_");
    if (!isHere || table.empty() || !IsWaitOver(p_profile.gameData.Get<std::int64_t>("nextLoot", 0), COOLDOWN)) return {};
    p_profile.gameData["nextLoot"] = Now() + COOLDOWN;
    std::vector rewards{Reward::Exp(EXP), Reward::Counter("Reward|loot_" + realm)};
    DrawLoot(table, rewards);
    if (p_call.zone.events.IsScriptRunning(p_call.storage, "double_loot")) DrawLoot(table, rewards);
    return rewards;
}

// Returns the loot of an enemy. Enemies are simulated on the clients, so the server only limits how often they can be beaten.
static std::vector<Reward> OpenDrop(const Call& p_call) {
    if (RealmIdOf(p_call.zone, p_call.InRoom()).empty() || !p_call.zone.enemyLoot.TryTake(p_call.player.name)) return {};
    std::vector rewards{Reward::Coins(Random::Int(2, 6)), Reward::Counter("Reward|drop")};
    if (Random::Chance(0.2f)) DrawLoot(FindLootTable("Monster"), rewards);
    return rewards;
}

static void Loot(Call& p_call) {
    const auto& source = p_call.params.Get<std::string>(Key::TYPE);
    if (source != "area" && source != "monster") throw Refusal(SFSErrorCode::INVALID_DATA);
    Profile profile(p_call.storage, p_call.player.name);
    const std::vector<Reward> rewards = source == "area" ? SearchArea(p_call, profile, p_call.params.Get<std::string>(Key::DATA)) : OpenDrop(p_call);
    if (!rewards.empty())
        p_call.player.Answer(SFSCommand::PROCESS_REWARD_LOOTING, {{Key::TYPE, source}, {Key::REWARD, GiveRewards(p_call, profile, rewards)}});
}
COMMAND(SFSCommand::PROCESS_CHECK_LOOTING, Loot, .longest = 1 << 10, .perMinute = 20)

}  // namespace server
