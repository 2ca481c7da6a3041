// Rooms: creating, finding, joining and leaving them, their passwords and their variables.

#include <algorithm>
#include <iterator>
#include <map>
#include <ranges>
#include <tuple>

#include "engine/data/Find.h"
#include "server/Command.h"
#include "server/Minigames.h"
#include "server/Quests.h"
#include "server/Realms.h"

namespace server {

// Checks the password of a room. After a few wrong passwords, all attempts of this player fail for a while. Other players are not affected.
static bool TryRoomPassword(const Call& p_call, const Room& p_room) {
    if (p_room.settings.password.empty()) return true;  // a member of a squad may send a password that has been removed meanwhile
    const bool isRight = p_room.settings.password == p_call.params.Get<std::string>("password");
    RateLimiter& limiter = p_call.zone.wrongRoomPasswords;
    if (!limiter.Allows(p_call.player.name)) return false;
    if (!isRight) limiter.Take(p_call.player.name);
    return isRight;
}

// Returns the players, and the buddies whom they still expect in that lobby.
static Player::Players WithExpected(const Player::Players& p_players, const Room& p_lobby) {
    Player::Players all = p_players;
    for (const Player* player : p_players)
        for (const Player* other : player->expected(p_lobby))
            if (player->HasBuddy(*other)) all.insert(other);
    return all;
}

// Whether one of the players has blocked somebody among the others, and has no buddy there.
static bool HaveBlocked(const Player::Players& p_players, const Player::Players& p_others, const Room& p_lobby) {
    const Player::Players others = WithExpected(p_others, p_lobby);
    return std::ranges::any_of(WithExpected(p_players, p_lobby), [&](const Player* p_player) {
        const auto isBlocked = [&](const Player* p_other) { return p_player->blocked.contains(p_other->name); };
        const auto isBuddy = [&](const Player* p_other) { return p_player->HasBuddy(*p_other); };
        return std::ranges::any_of(others, isBlocked) && std::ranges::none_of(p_others, isBuddy);
    });
}

// Whether a block keeps players out of a lobby: nobody meets somebody whom they have blocked, unless they meet a buddy with them. Whoever has been
// invited by a buddy there may come all the same. Restaurants stay open for hours, so there one guest keeps nobody out.
static bool AreKeptOut(Player::Players p_players, const Room& p_lobby) {
    if (!p_lobby.isLobby() || IsRestaurant(p_lobby)) return false;
    const Player::Players present = p_lobby.players();
    std::erase_if(p_players, [&](const Player* p_player) {
        return std::ranges::any_of(present, [&](const Player* p_other) { return p_player->IsInvitedBy(*p_other); });
    });
    return HaveBlocked(p_players, present, p_lobby) || HaveBlocked(present, p_players, p_lobby);
}

static void JoinRoom(Call& p_call) {
    Room* room = p_call.zone.FindRoom(p_call.params.Get<std::string>("name"));
    const bool asSpectator = p_call.params.Get<bool>("asSpectator");
    if (!room || room->Has(p_call.player)) throw Refusal(SFSErrorCode::GAME_ROOM_INVALID);
    if (!room->isOpenToAll) throw Refusal(SFSErrorCode::NO_PERMISSION);
    const bool hasPlace = asSpectator ? room->HasFreePlace(true) : room->HasPlacesFor({&p_call.player}) && !room->isMatchUnderWay();
    if (!TryRoomPassword(p_call, *room) || !hasPlace || AreKeptOut({&p_call.player}, *room)) throw Refusal(SFSErrorCode::GAME_JOIN_ROOM_FAILED);
    if (!room->settings.isGame) SettleMinigame(p_call);
    CountVisit(p_call, RealmIdOf(p_call.zone, *room));
    p_call.zone.Join(p_call.player, *room, asSpectator);
}
COMMAND("joinRoom", JoinRoom, .refusal = ServerEventType::ROOM_JOIN_ERROR)

static void LeaveRoom(Call& p_call) {
    if (!p_call.room) return;
    PayLastShift(p_call, p_call.player, *p_call.room);
    if (p_call.room->isLobby()) p_call.player.wentBack = Time::now();
    p_call.zone.Leave(p_call.player, *p_call.room);
}
COMMAND("leaveRoom", LeaveRoom)

// ---- Lobbies: the rooms of games in which players wait for each other. Friends belong together, whoever else waits: those of a match who may play
// another one, and whoever has accepted an invitation.

// Returns the open lobbies of the same game and mode, without the caller's.
static std::vector<Room*> FindLobbies(const Call& p_call, const Room& p_wanted) {
    std::vector<Room*> lobbies;
    const RoomSettings& game = p_wanted.settings;
    if (!game.isGame || !game.password.empty() || !game.variables.Has(Key::VERSION)) return lobbies;
    MatchExpression alike(MatchExpression::IS_GAME, "=", true);
    alike.And(MatchExpression::IS_PRIVATE, "=", false);
    for (const char* name : {Key::VERSION, Key::ROOM_GAME_MODE, Key::ROOM_READY, Key::ROOM_CLOSED})
        if (const Value wanted = p_wanted.Property(name); !wanted.isAbsent()) alike.And(name, "=", wanted);
    for (const auto& [id, room] : p_call.zone.allRooms())
        if (room->settings.groupId == game.groupId && !room->Has(p_call.player) && room->isLobby() && room->Matches(alike))
            lobbies.push_back(room.get());
    return lobbies;
}

// Returns the rooms that a player may join, the best one first: where a player of their last match is, above all a buddy, then where another buddy
// is, above all one with an invitation, then the one that they have left last, to look at another mode or because their game has crashed, and then
// one that lacks only them, or else the fewest players. Whoever is the first of several friends waits for them in a lobby of their own, since
// strangers might start without the others. The host of a lobby chooses for all players in it.
static std::vector<Room*> ChooseRooms(const Player& p_player, const Player::Players& p_all, const std::vector<Room*>& p_rooms) {
    using Rank = std::tuple<bool, bool, bool, bool, Time::time_point, bool, int>;
    const auto isBuddy = [&](const Player* p_other) { return p_player.HasBuddy(*p_other); };
    const auto isCompanion = [&](const Player* p_other) { return p_player.IsCompanionOf(*p_other); };
    const auto isBuddyOfMatch = [&](const Player* p_other) { return isCompanion(p_other) && isBuddy(p_other); };
    const auto isInvited = [&](const Player* p_other) { return p_player.HasInvited(*p_other) || p_player.IsInvitedBy(*p_other); };
    std::multimap<Rank, Room*, std::greater<>> choice;
    for (Room* room : p_rooms) {
        const Player::Players expected = p_player.expected(*room);
        Player::Players party = p_all;  // buddies who may play again need places, too
        std::ranges::copy_if(expected, std::inserter(party, party.end()), isBuddyOfMatch);
        const auto has = [room](const auto& p_isMeant) { return std::ranges::any_of(room->places, p_isMeant, &Room::Place::player); };
        const bool isOpen = expected.empty() || has(isCompanion) || has(isInvited);
        if (!isOpen || !room->HasPlacesFor(party) || AreKeptOut(p_all, *room)) continue;
        const auto left = room->left.find(p_player.name);
        const auto whenLeft = left == room->left.end() ? Time::time_point() : left->second;
        const int missing = CountMissing(*room) - 1;  // as soon as the player is there
        const Rank rank(has(isBuddyOfMatch), has(isCompanion), has(isInvited), has(isBuddy), whenLeft, missing == 0, -std::max(0, missing));
        choice.emplace(rank, room);
    }
    const auto sorted = choice | std::views::values;
    return {sorted.begin(), sorted.end()};
}

// Finds a lobby for a player who wants to create a game. If two players search for one at the same moment, neither finds any, and both would wait in
// rooms of their own forever.
static Room* FindLobby(const Call& p_call, const RoomSettings& p_wanted) {
    const std::vector<Room*> lobbies = ChooseRooms(p_call.player, {&p_call.player}, FindLobbies(p_call, Room(0, p_wanted)));
    return lobbies.empty() ? nullptr : lobbies.front();
}

// Moves a lobby that has too few players for a match into another one. The host asks for this. All of them move at once, into a fuller lobby or an
// older one, so that two do not change places.
static void JoinOthers(Call& p_call) {
    constexpr auto PATIENCE = std::chrono::seconds(20);
    Room& lobby = p_call.InRoom();
    const Room::Players players = lobby.players();
    const auto mayReturn = [&](const auto& p_left) {  // they may be looking at another mode
        const Player* player = p_call.zone.FindPlayer(p_left.first);
        return player && player->rooms.empty() && Time::now() - p_left.second < PATIENCE;
    };
    const bool isWaiting = lobby.isLobby() && std::ranges::none_of(players, &Player::isPlaying);  // some games have no lobby
    if (!lobby.IsHost(p_call.player) || !isWaiting || !lobby.awaited().empty() || std::ranges::any_of(lobby.left, mayReturn)) return;
    const auto isBetter = [&](Room* p_other) {
        const int others = p_other->userCount(), own = lobby.userCount();
        return others > own || (others == own && p_other->id < lobby.id);
    };
    if (Room* other = FindWhere(ChooseRooms(p_call.player, players, FindLobbies(p_call, lobby)), isBetter)) p_call.zone.MoveAll(lobby, *other);
}
COMMAND(SFSCommand::GAME_JOIN_OTHERS, JoinOthers)

// The player goes home, or begins something else. Buddies whom they have invited during another game are no longer led to them.
static void LeaveCompanions(Call& p_call) {
    p_call.player.companions.clear();
    for (const auto& [id, player] : p_call.zone.allPlayers())
        if (player->lastInviter == p_call.player.id) player->lastInviter = 0;
}
COMMAND(SFSCommand::GAME_LEAVE_COMPANIONS, LeaveCompanions)

// ---- Creating and finding rooms

static bool IsServersOwn(std::string_view p_variable) { return Zone::IsIdleVariable(p_variable) || p_variable == Key::AWAITED; }

// Returns whether the creator of the room could also set these variables later.
static bool AreRoomVariables(const Table& p_variables) {
    return std::ranges::none_of(p_variables, [](const auto& p_entry) { return p_entry.second.isAbsent() || IsServersOwn(p_entry.first); });
}

static constexpr int MAX_VARIABLES = 1000;  // in a room

static bool AreWithinLimits(const RoomSettings& p_settings) {
    constexpr std::size_t LONGEST_NAME = 100;
    constexpr int MAX_USERS = 200;
    const bool areNamesShort = p_settings.name.size() <= LONGEST_NAME && p_settings.groupId.size() <= LONGEST_NAME;
    const bool areUsersFew =
        p_settings.maxUsers >= 1 && p_settings.maxUsers <= MAX_USERS && p_settings.maxSpectators >= 0 && p_settings.maxSpectators <= MAX_USERS;
    const bool areVariablesFew = p_settings.maxVariables <= MAX_VARIABLES && std::ssize(p_settings.variables) <= p_settings.maxVariables;
    return areNamesShort && areUsersFew && areVariablesFew;
}

// Counts the rooms that the player has made, without those in which others have stayed.
static std::ptrdiff_t CountOwnRooms(const Call& p_call) {
    return std::ranges::count_if(p_call.zone.allRooms(), [&p_call](const auto& p_entry) {
        const Room& room = *p_entry.second;
        return room.maker == p_call.player.name && (room.places.empty() || room.Has(p_call.player));
    });
}

static void CreateRoom(Call& p_call) {
    constexpr int MAX_ROOMS = 5;
    RoomSettings settings = RoomSettings::FromTable(p_call.params);
    if (const int places = CountPlaces(settings)) {  // others who search for such a game come into this room, and need one that fits it
        settings.maxUsers = places;
        settings.maxVariables = MAX_VARIABLES;
        settings.maySendMessages = true;
    }
    const bool isRealm = settings.name.starts_with(Realm::ID_PREFIX) || p_call.zone.shippedRealms.contains(settings.name);
    const bool isSound = AreWithinLimits(settings) && AreRoomVariables(settings.variables);
    if (!isSound || isRealm || CountOwnRooms(p_call) >= MAX_ROOMS) throw Refusal(SFSErrorCode::GAME_CREATE_ROOM_FAILED);
    const bool isAutoJoin = p_call.params.Get<bool>("autoJoin");
    Room* room = isAutoJoin ? FindLobby(p_call, settings) : nullptr;
    if (!room) room = &p_call.zone.Open(settings, p_call.player.name);
    if (isAutoJoin) p_call.zone.Join(p_call.player, *room);
}
COMMAND("createRoom", CreateRoom, .refusal = ServerEventType::ROOM_CREATION_ERROR)

static void FindRooms(Call& p_call) {
    constexpr std::size_t MAX_CONDITIONS = 20;
    const auto expression = MatchExpression::FromList(p_call.params.Get<Value::List>("expression"));
    if (expression.conditions.size() > MAX_CONDITIONS) throw Refusal(SFSErrorCode::BAD_REQUEST);
    const auto& groupId = p_call.params.Get<std::string>("groupId");
    const auto limit = static_cast<std::size_t>(std::clamp(p_call.params.Get<int>("limit"), 1, 100));
    std::vector<Room*> rooms;
    for (const auto& [id, room] : p_call.zone.allRooms())
        if (room->settings.groupId == groupId && room->Matches(expression)) rooms.push_back(room.get());
    p_call.player.lastSearch = Time::now();
    rooms = ChooseRooms(p_call.player, {&p_call.player}, rooms);
    Value::List found;
    for (const Room* room : rooms | std::views::take(limit)) found.push_back(room->Describe());
    p_call.player.Send(ServerEventType::ROOM_FIND_RESULT, {{"rooms", found}});
}
COMMAND("findRooms", FindRooms, .longest = 2 << 10)

static void SubscribeRoomGroup(Call& p_call) {
    constexpr std::size_t MAX_GROUPS = 50;
    const auto& groupId = p_call.params.Get<std::string>("groupId");
    if (groupId.empty() || p_call.player.groups.size() >= MAX_GROUPS) throw Refusal(SFSErrorCode::BAD_REQUEST);
    p_call.player.groups.insert(groupId);
    Value::List rooms;
    for (const auto& [id, room] : p_call.zone.allRooms())
        if (room->settings.groupId == groupId) rooms.push_back(room->Describe());
    p_call.player.Send(ServerEventType::ROOM_GROUP_SUBSCRIBE, {{"groupId", groupId}, {"newRooms", rooms}});
}
COMMAND("subscribeRoomGroup", SubscribeRoomGroup, .refusal = ServerEventType::ROOM_GROUP_SUBSCRIBE_ERROR, .longest = 1 << 10)

static void UnsubscribeRoomGroup(Call& p_call) {
    const auto& groupId = p_call.params.Get<std::string>("groupId");
    p_call.player.groups.erase(groupId);
    p_call.player.Send(ServerEventType::ROOM_GROUP_UNSUBSCRIBE, {{"groupId", groupId}});
}
COMMAND("unsubscribeRoomGroup", UnsubscribeRoomGroup)

static void ChangeRoomPassword(Call& p_call) {
    Room& room = p_call.InRoom();
    const bool isInCharge = room.settings.isGame ? room.IsHost(p_call.player) : room.maker == p_call.player.name;
    if (!(isInCharge && room.settings.mayChangePassword) && p_call.player.right < Right::MODERATOR) throw Refusal(SFSErrorCode::NO_PERMISSION);
    room.settings.password = p_call.params.Get<std::string>("password");
    room.isChanged = true;
}
COMMAND("changeRoomPassword", ChangeRoomPassword)

// Returns whether a player may write a room variable. Only the host of a match or a host application decides whether it accepts players and whether
// it is running.
static bool MayWrite(const Room& p_room, const Player& p_player, const std::string& p_name) {
    const bool isForHost = p_room.settings.isGame && (p_name == Key::ROOM_READY || p_name == Key::ROOM_PLAYING || p_name == Key::ROOM_CLOSED);
    return !IsServersOwn(p_name) && (!isForHost || p_room.IsHost(p_player) || p_player.name.starts_with('_'));
}

static void WriteRoomVariables(const Call& p_call, Room& p_room, const Table& p_variables, bool p_areLasting) {
    for (const auto& [name, value] : p_variables)
        if (!MayWrite(p_room, p_call.player, name)) throw Refusal(SFSErrorCode::NO_PERMISSION);
    const bool wasLobby = p_room.isLobby();
    p_room.SetVariablesFor(p_call.player, p_variables, p_areLasting);
    if (!wasLobby || p_room.isLobby()) return;
    for (const Room::Place& place : p_room.places) {  // the match begins
        place.player->companions = p_room.players();
        place.player->wentBack.reset();
        place.player->lastInviter = 0;
    }
}

static void SetRoomVariables(Call& p_call) { WriteRoomVariables(p_call, p_call.InRoom(), p_call.params, false); }
COMMAND("setRoomVariables", SetRoomVariables)

// Whether a variable says that a door which players have built is open or shut.
static bool IsDoor(const Call& p_call, const Room& p_room, const std::string& p_name, const Value& p_value) {
    constexpr std::string_view DOOR = "door_";
    if (!p_name.starts_with(DOOR) || !p_value.Is<bool>() || !p_room.settings.name.starts_with(Realm::ID_PREFIX)) return false;
    return p_call.storage.Has("block", Realm::Find(p_call, p_room.settings.name).NameOf(p_name.substr(DOOR.size())));
}

// Sets room variables, from a list with the NAME, the TYPE and the DATA of each. In a game room they are the state of the match, and
// remain when the player leaves, as does that of a door.
static void UpdateRoomVariables(Call& p_call) {
    constexpr int ABSENT = 0;
    const int id = p_call.params.Get<int>(Key::ROOM);
    Room* room = id ? p_call.zone.FindRoom(id) : p_call.room;
    if (!room || !room->Has(p_call.player)) throw Refusal(SFSErrorCode::NO_PERMISSION);
    Table changed;
    for (const Value& item : p_call.params.Get<Value::List>(Key::DATA)) {
        const Table& variable = item.As<Table>();
        changed[variable.Get<std::string>(Key::NAME)] = variable.Get<int>(Key::TYPE) == ABSENT ? Value() : variable.Find(Key::DATA);
    }
    const bool areDoors = std::ranges::all_of(changed, [&](const auto& p_entry) { return IsDoor(p_call, *room, p_entry.first, p_entry.second); });
    WriteRoomVariables(p_call, *room, changed, room->settings.isGame || areDoors);
}
COMMAND(SFSCommand::DATA_UPDATE_ROOM_VARIABLE, UpdateRoomVariables)

}  // namespace server
