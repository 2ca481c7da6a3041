// Minigames: players remain visible in the realm that they have left for one, the host of a game room can kick others, and playing is paid. The games
// themselves run on the clients.

#include <algorithm>

#include "server/Command.h"
#include "server/Minigames.h"
#include "server/Quests.h"

namespace server {

static void PlayerInGame(Call& p_call) {
    Table shown = WithOwnName(p_call, p_call.params.Get<Table>(Key::USER));
    shown[Key::ID] = p_call.player.name;
    p_call.zone.ShowIdle(p_call.player, p_call.InRoom(), shown);
}
COMMAND(SFSCommand::GAME_PLAYER_IN_GAME, PlayerInGame)

static void PlayerOutGame(Call& p_call) {
    if (Room* room = p_call.zone.FindRoom(p_call.params.Get<std::string>(Key::ROOM))) p_call.zone.HideIdle(p_call.player, *room);
}
COMMAND(SFSCommand::GAME_PLAYER_OUT_GAME, PlayerOutGame)

// Returns whether a player may kick another one. Only players whose client is silent can be removed, and only by the host. A silent host is removed
// by the next player.
static bool MayKick(const Room& p_room, const Player& p_kicker, const Player& p_player) {
    const int own = p_room.PlayerIdOf(p_kicker);
    const auto isBefore = [own](const Room::Place& p_place) { return p_place.playerId > 0 && p_place.playerId < own && !p_place.player->isSilent(); };
    return p_room.settings.isGame && own > 0 && p_player.isSilent() && std::ranges::none_of(p_room.places, isBefore);
}

static Table KickPlayer(Call& p_call) {
    Room& room = p_call.InRoom();
    Player* player = p_call.zone.FindPlayer(p_call.params.Get<std::string>(Key::USER));
    if (!player || !room.Has(*player)) throw Refusal(SFSErrorCode::BUDDY_NOT_ONLINE);
    if (!MayKick(room, p_call.player, *player) && p_call.player.right < Right::MODERATOR) throw Refusal(SFSErrorCode::NO_PERMISSION);
    PayLastShift(p_call, *player, room);
    p_call.zone.Leave(*player, room);
    return {{Key::USER, player->name}};
}
COMMAND(SFSCommand::GAME_KICK_PLAYER, KickPlayer)

// ---- Pay. "game.initGame" and "game.startGame" both restart the clock, so that the time in a lobby is not paid. A round that had started is paid
// first, since some games start several rounds before they complete.

static void BeginGame(Call& p_call, bool p_isStarted) {
    const Minigame* game = Minigame::Find(p_call.params.Get<std::string>(Key::ID));
    if (!game) throw Refusal(SFSErrorCode::GAME_INVALID);
    auto& session = p_call.player.minigame;
    if (session && (session->isStarted || session->game != game)) SettleMinigame(p_call);
    session = {game, Time::now(), p_isStarted};
    CountVisit(p_call, game->realm);
}
static void InitGame(Call& p_call) { BeginGame(p_call, false); }
static void StartGame(Call& p_call) { BeginGame(p_call, true); }
COMMAND(SFSCommand::GAME_INIT_GAME, InitGame)
COMMAND(SFSCommand::GAME_START_GAME, StartGame)

static void CompleteGame(Call& p_call) {
    const auto& session = p_call.player.minigame;
    if (!session) return;
    if (session->game->id != p_call.params.Get<std::string>(Key::ID)) throw Refusal(SFSErrorCode::GAME_INVALID);
    SettleMinigame(p_call, p_call.params.Get<double>(Key::TIME));
}
COMMAND(SFSCommand::GAME_COMPLETE_GAME, CompleteGame)

// Pays a shift. The host reports the shifts of the staff in the room, and of those who have just left it. The response contains the amount that was
// paid.
static Table RewardPlayTime(Call& p_call) {
    Room& room = p_call.InRoom();
    const auto& name = p_call.params.Get<std::string>(Key::UPDATE_USER);
    const auto& session = p_call.player.minigame;
    if (!room.IsHost(p_call.player) || !room.shifts.Has(name, Time::now())) throw Refusal(SFSErrorCode::NO_PERMISSION);
    const bool isShift = session && session->game->isShiftPaid && session->game->roomGroup == room.settings.groupId;
    if (!isShift || session->game->id != p_call.params.Get<std::string>(Key::ID)) throw Refusal(SFSErrorCode::GAME_INVALID);
    const Player* worker = p_call.zone.FindPlayer(name);
    if (worker && room.Has(*worker) && !worker->isStaff()) throw Refusal(SFSErrorCode::NO_PERMISSION);
    return {{Key::UPDATE_USER, name}, {Key::PAY, PayShift(p_call, room, name, p_call.params.Get<double>(Key::TIME))}};
}
COMMAND(SFSCommand::GAME_REWARD_PLAY_TIME, RewardPlayTime)

// ---- Social games of a realm. Those who join at the same place before it begins play together.

static Table JoinSocialGame(Call& p_call) {
    const Room::SocialGame& game = p_call.InRoom().JoinSocialGame(p_call.player, p_call.params.Get<std::string>(Key::SOCIAL_PLACE));
    return {{Key::UNIQUE_ID, game.id}, {Key::START_TIMER, game.start}};
}
COMMAND(SFSCommand::GAME_SOCIAL_JOIN_GAME, JoinSocialGame, .longest = 1 << 10)

static void CompleteSocialGame(Call& p_call) { p_call.InRoom().LeaveSocialGame(p_call.player); }  // each client measures the time itself
COMMAND(SFSCommand::GAME_SOCIAL_COMPLETE_GAME, CompleteSocialGame)

static Table FindGameRoom(Call&) { return {{Key::STATUS, SFSStatus::NONE_FOUND}}; }
COMMAND(SFSCommand::GAME_FIND_ROOM, FindGameRoom)

static void CreateGameRoom(Call&) { throw Refusal(SFSErrorCode::GAME_OPEN_HOST_APP_FAILED); }
COMMAND(SFSCommand::GAME_CREATE_ROOM, CreateGameRoom)

}  // namespace server
