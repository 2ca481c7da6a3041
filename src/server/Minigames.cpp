#include "server/Minigames.h"

#include <algorithm>
#include <chrono>
#include <map>
#include <utility>

#include "server/JsonFiles.h"

namespace server {

static std::map<std::string, Minigame, std::less<>> ReadMinigames() {
    std::map<std::string, Minigame, std::less<>> games;
    ForEachRecordBelow("assets/Records/Data/MinigameVO", [&games](const std::string& p_id, const Table& p_record) {
        const Table& game = p_record.Get<Table>("MinigameVO");
        games[p_id] = {p_id, game.Get("isShiftPaid", false), game.Get("gameCode", std::string())};
    });
    return games;
}

const Minigame* Minigame::Find(std::string_view p_id) {
    static const auto games = ReadMinigames();
    const auto game = games.find(p_id);
    return game == games.end() ? nullptr : &game->second;
}

std::vector<Reward> Minigame::RewardsFor(double p_seconds) const {
    constexpr int SECONDS_PER_COIN = 10, SECONDS_PER_POINT = 3;
    constexpr double LONGEST_PAID = 1800;
    const int seconds = static_cast<int>(std::clamp(p_seconds, 0.0, LONGEST_PAID));
    if (seconds < SECONDS_PER_COIN) return {};
    std::vector rewards{Reward::Exp(seconds / SECONDS_PER_POINT), Reward::Counter("Game|" + id)};
    if (!isShiftPaid) rewards.push_back(Reward::Coins(seconds / SECONDS_PER_COIN));
    return rewards;
}

void SettleMinigame(const Call& p_call, double p_reportedSeconds) {
    const auto session = std::exchange(p_call.player.minigame, std::nullopt);
    if (!session) return;
    const std::chrono::duration<double> lasted = Time::now() - session->start;
    const std::vector<Reward> rewards = session->game->RewardsFor(std::min(p_reportedSeconds, lasted.count()));
    if (rewards.empty()) return;
    Profile profile(p_call.storage, p_call.player.name);
    GiveRewards(p_call, profile, rewards, CoinUpdate::PUSH_TOTAL);
}

}  // namespace server
