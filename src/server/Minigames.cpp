/*
 * Answers questions about games, modes and rooms from the game's records, and turns playing time
 * into rewards. Two tables are read on first use and kept: games by id, and the player numbers of
 * modes. Games are paid from a session held by the player, which is used up by the payment, while
 * restaurant work is paid from the shifts held by the room. A player who goes offline is paid from
 * both.
 */
#include "server/Minigames.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <map>
#include <utility>

#include "server/JsonFiles.h"
#include "server/Keys.h"

namespace server {

static std::map<std::string, Minigame, std::less<>> ReadMinigames() {
    std::map<std::string, Minigame, std::less<>> games;
    ForEachRecordBelow("assets/Records/Data/MinigameVO", [&games](const std::string& p_id, const Table& p_record) {
        const Table& game = p_record.Get<Table>("MinigameVO");
        // These values go by position, so they have to follow the order of the fields in Minigame.
        games[p_id] = {p_id,
                       game.Get("isShiftPaid", false),
                       game.Get("gameCode", std::string()),
                       !game.Get("hostMode", std::string()).empty(),
                       game.Get("maxPlayer", 1),
                       game.Get("realm", std::string())};
    });
    return games;
}

static const auto& Minigames() {
    // The map never changes after this, so the pointers that Find returns stay valid.
    static const auto games = ReadMinigames();
    return games;
}

const Minigame* Minigame::Find(std::string_view p_id) {
    const auto game = Minigames().find(p_id);
    return game == Minigames().end() ? nullptr : &game->second;
}

bool IsRestaurant(const Room& p_room) {
    const auto isPlayedHere = [&](const auto& p_game) { return p_game.second.isShiftPaid && p_game.second.roomGroup == p_room.settings.groupId; };
    return std::ranges::any_of(Minigames(), isPlayedHere);
}

// The numbers of players with whom a mode can be played.
struct ModeSize {
    int fewest, most;
};

static const ModeSize* FindMode(std::string_view p_id) {
    static const auto modes = [] {
        std::map<std::string, ModeSize, std::less<>> sizes;
        ForEachRecordBelow("assets/Records/Data/MinigameModeVO", [&sizes](const std::string& p_mode, const Table& p_record) {
            // Takes the first entry whatever its name, so a record must not be empty.
            const Table& mode = p_record.begin()->second.As<Table>();
            sizes[p_mode] = {mode.Get("minPlayers", 1), mode.Get("maxPlayers", 10)};
        });
        return sizes;
    }();
    const auto mode = modes.find(p_id);
    return mode == modes.end() ? nullptr : &mode->second;
}

int CountPlaces(const RoomSettings& p_room) {
    const auto game = std::ranges::find_if(Minigames(), [&](const auto& p_entry) { return p_entry.second.roomGroup == p_room.groupId; });
    // Games without a "gameCode" have an empty group, which a room without a group would match.
    if (!p_room.isGame || p_room.groupId.empty() || game == Minigames().end()) return 0;
    const Value& chosen = p_room.variables.Find(Key::ROOM_GAME_MODE);
    const ModeSize* mode = chosen.Is<std::string>() ? FindMode(chosen.As<std::string>()) : nullptr;
    // A mode can only lower the number: if it allows 10 players and the game has 4 places, the
    // result is 4.
    return mode ? std::min(mode->most, game->second.places) : game->second.places;
}

int CountMissing(const Room& p_room) {
    const ModeSize* mode = FindMode(p_room.mode);
    // A mode for one player still needs two: with one there, max(2, 1) - 1 leaves 1 missing. A
    // mode for at least 4 gives -1 with five there.
    return std::max(2, mode ? mode->fewest : 1) - p_room.userCount();
}

std::vector<Reward> Minigame::RewardsFor(double p_seconds) const {
    constexpr int SHORTEST_GAME = 3, SECONDS_PER_COIN = 10, SECONDS_PER_POINT = 3;
    constexpr double LONGEST_PAID = 1800;
    // An infinite time becomes 1800 seconds, which earn the most possible: 600 points and 180
    // coins.
    const int seconds = static_cast<int>(std::clamp(p_seconds, 0.0, LONGEST_PAID));
    if (seconds < SHORTEST_GAME) return {};
    std::vector rewards{Reward::Counter("Game|" + id)};  // also when the player has lost quickly
    if (seconds < SECONDS_PER_COIN) return rewards;
    // The divisions drop the remainder: 95 seconds give 31 points and 9 coins.
    rewards.push_back(Reward::Exp(seconds / SECONDS_PER_POINT));
    if (!isShiftPaid) rewards.push_back(Reward::Coins(seconds / SECONDS_PER_COIN));
    return rewards;
}

void SettleMinigame(const Call& p_call, double p_reportedSeconds) {
    // The session is taken out before anything is checked, so a second call finds none and pays
    // nothing.
    const auto session = std::exchange(p_call.player.minigame, std::nullopt);
    if (!session || (session->game->hasRooms && !session->isStarted)) return;
    const std::chrono::duration<double> lasted = Time::now() - session->start;
    const std::vector<Reward> rewards = session->game->RewardsFor(std::min(p_reportedSeconds, lasted.count()));
    if (rewards.empty()) return;
    Profile profile(p_call.storage, p_call.player.name);
    GiveRewards(p_call, profile, rewards, CoinUpdate::PUSH_TOTAL);
}

// ---- Shifts

int PayShift(const Call& p_call, Room& p_room, const std::string& p_worker, double p_seconds) {
    constexpr double SECONDS_PER_COIN = 36;
    const double seconds = p_room.shifts.Claim(p_worker, p_seconds, Time::now(), SECONDS_PER_COIN);
    // Rounds to the nearest coin: 50 seconds give 1, and 54 give 2.
    const int coins = static_cast<int>(std::lround(seconds / SECONDS_PER_COIN));
    if (coins > 0) {
        // The profile is the worker's, who need not be the caller.
        Profile profile(p_call.storage, p_worker);
        GiveRewards(p_call, profile, {Reward::Coins(coins)}, CoinUpdate::PUSH_TOTAL);
    }
    return coins;
}

void PayLastShift(const Call& p_call, const Player& p_worker, Room& p_room) {
    constexpr double LEAST_SECONDS = 300;
    if (!p_worker.isStaff() || !IsRestaurant(p_room)) return;
    const double seconds = p_room.shifts.Unpaid(p_worker.name, Time::now());
    if (seconds >= LEAST_SECONDS) PayShift(p_call, p_room, p_worker.name, seconds);
}

void PayLeavingPlayer(const Call& p_call) {
    SettleMinigame(p_call);
    // This goes through the rooms that the player is still in, so it has to run before they are
    // removed from them.
    for (Room* room : p_call.player.rooms) PayLastShift(p_call, p_call.player, *room);
}

}  // namespace server
