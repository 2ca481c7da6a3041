// Rooms: creating, finding, joining and leaving them, their passwords and their variables.

#include <algorithm>
#include <ranges>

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

static void JoinRoom(Call& p_call) {
    Room* room = p_call.zone.FindRoom(p_call.params.Get<std::string>("name"));
    const bool asSpectator = p_call.params.Get<bool>("asSpectator");
    if (!room || room->Has(p_call.player)) throw Refusal(SFSErrorCode::GAME_ROOM_INVALID);
    if (!room->isOpenToAll) throw Refusal(SFSErrorCode::NO_PERMISSION);
    if (!TryRoomPassword(p_call, *room) || !MayJoin(p_call.player, *room, asSpectator)) throw Refusal(SFSErrorCode::GAME_JOIN_ROOM_FAILED);
    if (!room->settings.isGame) SettleMinigame(p_call);
    CountVisit(p_call, RealmIdOf(p_call.zone, *room));
    p_call.zone.Join(p_call.player, *room, asSpectator);
}
COMMAND("joinRoom", JoinRoom, .refusal = ServerEventType::ROOM_JOIN_ERROR)

static void LeaveRoom(Call& p_call) {
    if (!p_call.room) return;
    PayLastShift(p_call, p_call.player, *p_call.room);
    if (p_call.room->isLobby()) p_call.player.matchmaking.wentBack = Time::now();
    p_call.zone.Leave(p_call.player, *p_call.room);
}
COMMAND("leaveRoom", LeaveRoom)
COMMAND(SFSCommand::GAME_JOIN_OTHERS, JoinOthers)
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
    p_call.player.matchmaking.lastSearch = Time::now();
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
    for (const Room::Place& place : p_room.places) place.player->matchmaking.BeginMatch(p_room.players());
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
