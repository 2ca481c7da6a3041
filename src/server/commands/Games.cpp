// Minigames: a player stays visible in the realm that they left for one, and the host of a game room can kick others. The games
// themselves run on the clients.

#include "server/Command.h"

namespace server {

static void PlayerInGame(Call& p_call) {
    Table shown = p_call.params.Get<Table>("ur");
    shown["id"] = p_call.player.name;
    p_call.zone.ShowIdle(p_call.player, p_call.InRoom(), shown);
}
COMMAND("game.playerInGame", PlayerInGame)

static void PlayerOutGame(Call& p_call) {
    if (Room* room = p_call.zone.FindRoom(p_call.params.Get<std::string>("rm"))) p_call.zone.HideIdle(p_call.player, *room);
}
COMMAND("game.playerOutGame", PlayerOutGame)

static Table KickPlayer(Call& p_call) {
    Room& room = p_call.InRoom();
    Player* player = p_call.zone.FindPlayer(p_call.params.Get<std::string>("ur"));
    if (!player || !room.Has(*player)) throw Refusal(SFSErrorCode::BUDDY_NOT_ONLINE);
    if (!room.IsHost(p_call.player) && p_call.player.right < Right::MODERATOR) throw Refusal(SFSErrorCode::NO_PERMISSION);
    p_call.zone.Leave(*player, room);
    return {{"ur", player->name}};
}
COMMAND("game.kickPlayer", KickPlayer)

// ---- Social games of a realm. Those who join at the same place before it begins play together.

static Table JoinSocialGame(Call& p_call) {
    const Room::SocialGame& game = p_call.InRoom().JoinSocialGame(p_call.player, p_call.params.Get<std::string>("t"));
    return {{"ii", game.id}, {"st", game.start}};
}
COMMAND("game.socialJoinGame", JoinSocialGame, .longest = 1 << 10)

static void CompleteSocialGame(Call&) {}  // each client measures its own time
COMMAND("game.socialCompleteGame", CompleteSocialGame)

static Table FindGameRoom(Call&) {
    constexpr int NONE_FOUND = 1;
    return {{"status", NONE_FOUND}};
}
COMMAND("game.findRoom", FindGameRoom)

static void CreateGameRoom(Call&) { throw Refusal(SFSErrorCode::GAME_OPEN_HOST_APP_FAILED); }
COMMAND("game.createRoom", CreateGameRoom)

}  // namespace server
