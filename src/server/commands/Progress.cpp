// The player's progress: counters and quests.

#include <algorithm>

#include "server/Command.h"
#include "server/Minigames.h"
#include "server/Profile.h"
#include "server/Quests.h"
#include "server/Rewards.h"

namespace server {

// ---- Counters. The host of a game room also reports for the other players in it.

static Player& RequireCounted(const Call& p_call, const std::string& p_name) {
    if (p_name.empty() || p_name == p_call.player.name) return p_call.player;
    Player* player = p_call.zone.FindPlayer(p_name);
    const bool isHost = player && p_call.room && p_call.room->IsHost(p_call.player) && p_call.room->Has(*player);
    return isHost ? *player : throw Refusal(SFSErrorCode::NO_PERMISSION);
}

static bool IsWin(std::string_view p_key) {
    constexpr std::string_view GAME = "Game|", WIN = "_win";
    return p_key.starts_with(GAME) && p_key.ends_with(WIN) && Minigame::Find(p_key.substr(GAME.size(), p_key.size() - GAME.size() - WIN.size()));
}

// Increases a counter. Clients can only report games, one at a time, and for other players only wins. All other counters are set by the server, and
// must not be blocked by the limit.
static void TrackData(Call& p_call) {
    constexpr int MAX_GAMES = 500;
    const auto& key = p_call.params.Get<std::string>(Key::ID);
    const auto isGame = [](const Table::Entry& p_counter) { return p_counter.first.starts_with("Game|"); };
    Profile profile(p_call.storage, RequireCounted(p_call, p_call.params.Get<std::string>(Key::USER)).name);
    const bool hasRoom = IsWin(key) || profile.counters().Has(key) || std::ranges::count_if(profile.counters(), isGame) < MAX_GAMES;
    const bool isForOther = profile.player != p_call.player.name;
    if (!key.starts_with("Game|") || p_call.params.Get<double>(Key::AMOUNT) != 1 || !hasRoom || (isForOther && !IsWin(key)))
        throw Refusal(SFSErrorCode::INVALID_DATA);
    if (Minigame::Find(key.substr(key.find('|') + 1))) return;  // the server counts played games itself
    GiveRewards(p_call, profile, {Reward::Counter(key)});
}
COMMAND(SFSCommand::PROCESS_TRACK_DATA, TrackData)

// ---- Quests. The client notices that one is done; it shows the items and coins from its own record, so the response lists none.

static Table CompleteQuest(Call& p_call) {
    const auto& id = p_call.params.Get<std::string>(Key::ID);
    if (!Quest::All().contains(id)) throw Refusal(SFSErrorCode::QUEST_INVALID);
    const Quest& quest = Quest::All().at(id);
    Profile profile(p_call.storage, p_call.player.name);
    if (!quest.IsUnlocked(profile)) throw Refusal(SFSErrorCode::QUEST_NOT_UNLOCK);
    if (!quest.IsDone(profile) || profile.GetCounter("Quest|" + id) > 0) throw Refusal(SFSErrorCode::QUEST_NOT_COMPLETE);
    std::vector<Reward> rewards = quest.rewards;
    rewards.push_back(Reward::Counter("Quest|" + id));
    GiveRewards(p_call, profile, rewards);
    return {{Key::ID, id}};
}
COMMAND(SFSCommand::PROCESS_QUEST_COMPLETE, CompleteQuest)

}  // namespace server
