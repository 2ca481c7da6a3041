/*
 * Sends requests about rooms to the server, by its client API or as extension commands, and passes
 * the answers on as events of SFSEventId. Both ways end in the same handlers: an error from the
 * extension is wrapped in a ServerEvent and given to the handler that also takes the errors of the
 * client API. Joins by the client API keep their room names in unansweredJoins until a join or a
 * refusal takes them out. Leaving a room keeps one callback, which runs when the player's own exit
 * is reported. ForgetRooms clears this pending state.
 */
#include "game/net/handlers/SFSHandlerRoom.h"

#include <limits>
#include <utility>

#include "engine/maths/Random.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerUser.h"

namespace game {

// Refusals from the server go to OnRoomJoinRefused and not straight to OnRoomJoinError, as only
// they answer a queued request. USER_EXIT_ROOM is not among these events because LeaveRoom listens
// to it just while an exit is awaited.
void SFSHandlerRoom::InitSFSEvents() {
    sfs().AddEventListener(ServerEventType::ROOM_JOIN, Call<&SFSHandlerRoom::OnRoomJoin>(this));
    sfs().AddEventListener(ServerEventType::ROOM_JOIN_ERROR, Call<&SFSHandlerRoom::OnRoomJoinRefused>(this));
    sfs().AddEventListener(ServerEventType::ROOM_ADD, Call<&SFSHandlerRoom::OnRoomAdd>(this));
    sfs().AddEventListener(ServerEventType::ROOM_FIND_RESULT, Call<&SFSHandlerRoom::OnRoomFind>(this));
    sfs().AddEventListener(ServerEventType::ROOM_CREATION_ERROR, Call<&SFSHandlerRoom::OnRoomCreateError>(this));
    sfs().AddEventListener(ServerEventType::ROOM_GROUP_SUBSCRIBE, Call<&SFSHandlerRoom::OnRoomGroupSubscribe>(this));
    sfs().AddEventListener(ServerEventType::ROOM_GROUP_SUBSCRIBE_ERROR, Call<&SFSHandlerRoom::OnRoomGroupSubscribeError>(this));
    sfs().AddEventListener(ServerEventType::ROOM_VARIABLES_UPDATE, Call<&SFSHandlerRoom::OnRoomVariablesUpdate>(this));
}

// Callers dereference the result within the call of a handler, so the event lives until that call
// returns. A listener that needs it for longer must copy it.
static Shared<ServerEvent> ErrorEvent(ServerEventType p_type, const std::string& p_error) {
    const auto event = std::make_shared<ServerEvent>(p_type);
    event->params["errorMessage"] = p_error;
    return event;
}

// ---- Joining

void SFSHandlerRoom::JoinRoom(const Shared<ServerRoom>& p_room, const std::string& p_roomPass, bool p_asSpectator) {
    if (p_room) JoinRoom(p_room->name, p_roomPass, p_asSpectator, true);
}

void SFSHandlerRoom::JoinRoom(const std::string& p_roomName, const std::string& p_roomPass, bool p_asSpectator, bool p_checkRoom) {
    // Returns before the queue is touched, since a refusal of such a room arrives in
    // OnJoinPlayerWorldRoom, which takes no name out of it.
    if (p_roomName.starts_with("PW_")) return JoinPlayerWorldRoom(p_roomName);
    joinRoomName = p_roomName;
    Log(Text("<color=green>Joining Room '", p_roomName, p_asSpectator ? "' as spectator ...</color>" : "' ...</color>"));
    // Must stay ahead of the push below: nothing is sent in this case, so no answer would remove
    // the name, and a later refusal of another room would get it.
    if (p_checkRoom && !HasRoom(p_roomName)) return OnRoomJoinError(*ErrorEvent(ServerEventType::ROOM_JOIN_ERROR, "Room not found!"));
    isJoiningRoom = true;
    unansweredJoins.push_back(p_roomName);
    sfs().JoinRoom(p_roomName, p_roomPass, p_asSpectator);
}

void SFSHandlerRoom::JoinPlayerWorldRoom(const std::string& p_roomName) {
    SendExtension(SFSCommand::PLAYER_JOIN_PLAYER_WORLD, {{Key::ID, p_roomName}});
}

void SFSHandlerRoom::OnJoinPlayerWorldRoom(const std::string& p_error) {
    if (!p_error.empty()) OnRoomJoinError(*ErrorEvent(ServerEventType::ROOM_JOIN_ERROR, p_error));
}

// Adds the name of the room, which the server leaves out: it answers in the order of the requests.
void SFSHandlerRoom::OnRoomJoinRefused(ServerEvent& p_event) {
    if (!unansweredJoins.empty()) {
        // After requests for A, B and C, a join of A erases A, so a refusal that follows gets B
        // and leaves C at the front.
        p_event.params["roomName"] = unansweredJoins.front();
        unansweredJoins.pop_front();
    }
    OnRoomJoinError(p_event);
}

void SFSHandlerRoom::OnRoomJoinError(ServerEvent& p_event) {
    isJoiningRoom = false;
    LogWarning(Text("<color=red>Join Room '", joinRoomName, "' error: ", SFSExtensions::GetErrorMessage(p_event), "</color>"));
    EventManager::DispatchEvent(SFSEventId::ROOM_JOIN_ERROR, p_event);
}

void SFSHandlerRoom::OnRoomJoin(ServerEvent& p_event) {
    const Shared<ServerRoom> room = SFSExtensions::GetRoom(p_event);
    // Cleared before the events go out, so that a listener which joins another room at once keeps
    // the flag it has set.
    isJoiningRoom = false;
    joinRoomName = room->name;
    std::erase(unansweredJoins, room->name);
    Log(Text("<color=green>Join Room '", room->name, "' success</color>"));
    EventManager::DispatchEvent(SFSEventId::ROOM_JOIN_OK, p_event);
    // Reports all variables of the joined room as changed, so listeners learn the initial values
    // by the same event as later updates.
    if (room->variables.size() > 0)
        EventManager::DispatchEvent(SFSEventId::ROOM_VARIABLES_UPDATE, room, SFSExtensions::GetVariableNames(room->variables));
    const auto users = room->users;  // a copy, since a listener may leave the room
    if (users.empty()) return Log(Text("<color=green>Room '", room->name, "' has 0 user in room</color>"));
    Log(Text("<color=green>Room '", room->name, "' has ", users.size(), " users in room</color>"));
    p_event.params["isExistUser"] = true;
    for (const auto& user : users) {
        p_event.params["user"] = user;
        sfserver.handlerUser->OnUserEnterRoom(p_event);
    }
}

// ---- Leaving

void SFSHandlerRoom::LeaveRoom(const Shared<ServerRoom>& p_room, const Callback<void()>& p_onLeft) {
    if (isLeavingRoom) LogWarning("Currently leaving room, but still call another leave room!");
    const Shared<ServerRoom> room = p_room ? p_room : currentRoom();
    Log(Text("<color=yellow>Leave Room '", room ? room->name : "null", "</color>"));
    // Without a room no exit will be reported, so the callback runs at once.
    if (!room || room->name.empty()) {
        p_onLeft();
    } else {
        const ServerClient::Listener listener = Call<&SFSHandlerRoom::OnUserExitRoom>(this);
        // Removed first, so that two calls before the exit leave one listener registered and not
        // two.
        sfs().RemoveEventListener(ServerEventType::USER_EXIT_ROOM, listener);
        sfs().AddEventListener(ServerEventType::USER_EXIT_ROOM, listener);
        isLeavingRoom = true;
        // Only one callback is held: a later call replaces one that is still waiting.
        trackLeaveRoomEvent = p_onLeft;
    }
    sfs().LeaveRoom(p_room);
}

void SFSHandlerRoom::OnUserExitRoom(const ServerEvent& p_event) {
    if (!SFSExtensions::GetUser(p_event)->isItMe) return;
    // Removed before the callback runs, since a LeaveRoom call inside it adds the listener again,
    // and a later removal would take that one away.
    sfs().RemoveEventListener(ServerEventType::USER_EXIT_ROOM, Call<&SFSHandlerRoom::OnUserExitRoom>(this));
    isLeavingRoom = false;
    const Callback<void()> onLeft = std::exchange(trackLeaveRoomEvent, nullptr);  // cleared first, since the callback may leave another room
    onLeft();
}

// Drops what is pending without running the callback of an unfinished exit. Names left in the
// queue would otherwise be given to refusals of later requests.
void SFSHandlerRoom::ForgetRooms() {
    sfs().RemoveEventListener(ServerEventType::USER_EXIT_ROOM, Call<&SFSHandlerRoom::OnUserExitRoom>(this));
    isJoiningRoom = isLeavingRoom = false;
    unansweredJoins.clear();
    trackLeaveRoomEvent = nullptr;
}

// ---- Groups

void SFSHandlerRoom::SubscriptRoomGroup(const std::string& p_groupId) {
    if (p_groupId.empty()) return;
    DbLog::Log("Subscript Room Group: " + p_groupId);
    sfs().SubscribeRoomGroup(p_groupId);
}

void SFSHandlerRoom::UnsubscriptRoomGroup(const std::string& p_groupId) {
    if (p_groupId.empty()) return;
    DbLog::Log("Unsubscript Room Group: " + p_groupId);
    sfs().UnsubscribeRoomGroup(p_groupId);
}

void SFSHandlerRoom::OnRoomGroupSubscribe(ServerEvent& p_event) {
    Log("Room Group Subscribe Ok");
    EventManager::DispatchEvent(SFSEventId::ROOM_GROUP_SUBSCRIBE, p_event);
}

void SFSHandlerRoom::OnRoomGroupSubscribeError(ServerEvent& p_event) {
    LogWarning(Text("<color=red>Room Group Subscribe error: ", SFSExtensions::GetErrorMessage(p_event), "</color>"));
    EventManager::DispatchEvent(SFSEventId::ROOM_GROUP_SUBSCRIBE_ERROR, p_event);
}

// ---- Rooms of minigames

std::string SFSHandlerRoom::NameOf(const GameRoom& p_room) const {
    if (!p_room.roomName.empty()) return p_room.roomName;
    // Each call draws a new number, so a request must take its name once and use it throughout.
    // For the group race, the name is GA_race_, the start of the user's name, an underscore and a
    // number such as 48213.
    return Text("GA_", p_room.groupId, "_", StartOf(SFSManager::userName(), 5), "_", Random::Int(1, std::numeric_limits<int>::max()));
}

// Returns before the server has answered. The caller needs the name to recognise the room in later
// events, as NameOf may have made it up.
std::string SFSHandlerRoom::GameCreateRoom(const GameRoom& p_room) {
    RoomSettings settings;
    settings.name = NameOf(p_room);
    settings.groupId = p_room.groupId;
    settings.password = p_room.password;
    settings.isGame = true;
    settings.maxUsers = p_room.maxUsers;
    settings.maxSpectators = p_room.maxSpectators;
    settings.maxVariables = 1000;
    settings.mayResize = true;
    settings.isOwnerOnlyInvitation = false;
    settings.variables = p_room.variables;
    // Set after the caller's variables are copied, so that a new room starts with all three false
    // whatever the caller has passed.
    for (const std::string_view state : {SFSVariable::ROOM_READY, SFSVariable::ROOM_PLAYING, SFSVariable::ROOM_CLOSED})
        settings.variables[state] = false;
    // GameFindRoom asks for an equal version, so it would not find a room that lacks this
    // variable.
    settings.variables[SFSVariable::VERSION] = p_room.version;
    Log("Create game room: " + settings.name);
    sfs().CreateRoom(settings, p_room.isAutoJoin);
    return settings.name;
}

std::string SFSHandlerRoom::SendExtGameCreateRoom(const GameRoom& p_room) {
    const std::string name = NameOf(p_room);
    Table request{{Key::ID, p_room.gameId},         {Key::NAME, name},
                  {Key::PASSWORD, p_room.password}, {Key::HOST_DATA, p_room.hostData},
                  {Key::USERS, p_room.maxUsers},    {Key::VERSION, p_room.version}};
    if (p_room.variables.size() > 0) request[Key::DATA] = VariablesToSFSArray(p_room.variables);
    SendExtension(SFSCommand::GAME_CREATE_ROOM, request);
    return name;
}

void SFSHandlerRoom::OnGameCreateRoom(const std::string& p_error) {
    if (!p_error.empty()) OnRoomCreateError(*ErrorEvent(ServerEventType::ROOM_CREATION_ERROR, p_error));
}

void SFSHandlerRoom::OnRoomCreateError(ServerEvent& p_event) {
    LogWarning(Text("<color=red>Create Room Error '", SFSExtensions::GetRoomName(p_event), "' error: ", SFSExtensions::GetErrorMessage(p_event),
                    "</color>"));
    EventManager::DispatchEvent(SFSEventId::ROOM_CREATE_ERROR, p_event);
}

void SFSHandlerRoom::OnRoomAdd(ServerEvent& p_event) {
    Log(Text("<color=green>Add Room '", SFSExtensions::GetRoomName(p_event), "'</color>"));
    EventManager::DispatchEvent(SFSEventId::ROOM_ADD, p_event);
}

// Takes the same arguments as SendExtGameFindRoom but searches by group, so the game id is not
// used. The extension, in turn, is sent no limit.
void SFSHandlerRoom::GameFindRoom(MatchExpression p_expression, const std::string&, const std::string& p_groupId, const std::string& p_version,
                                  int p_limit) {
    sfs().FindRooms(p_expression.And(SFSVariable::VERSION, "=", p_version), p_groupId, p_limit);
}

void SFSHandlerRoom::SendExtGameFindRoom(const MatchExpression& p_expression, const std::string& p_gameId, const std::string& p_groupId,
                                         const std::string& p_version, int) {
    Table request{{Key::ID, p_gameId}, {Key::GROUP, p_groupId}, {Key::VERSION, p_version}};
    if (!p_expression.conditions.empty()) request[Key::DATA] = p_expression.ToList();
    SendExtension(SFSCommand::GAME_FIND_ROOM, request);
}

// Raises a result without rooms when the server has found none. Otherwise the server has the player join the room, which raises the join event.
void SFSHandlerRoom::OnGameFindRoom(const Table& p_response, const std::string& p_error) {
    // A failed search raises ROOM_FIND too, with errorMessage set. A listener must look at that
    // before it takes the lack of rooms for an empty result.
    if (!p_error.empty()) OnRoomFind(*ErrorEvent(ServerEventType::ROOM_FIND_RESULT, p_error));
    else if (p_response.Get<int>(Key::STATUS, 0) == SFSStatus::NONE_FOUND)
        OnRoomFind(*std::make_shared<ServerEvent>(ServerEventType::ROOM_FIND_RESULT));
}

void SFSHandlerRoom::OnRoomFind(ServerEvent& p_event) { EventManager::DispatchEvent(SFSEventId::ROOM_FIND, p_event); }
void SFSHandlerRoom::GameCloseRoom(const std::string& p_roomName) { SendExtension(SFSCommand::GAME_CLOSE_ROOM, {{Key::NAME, p_roomName}}); }
void SFSHandlerRoom::SendJoinOthers() { SendExtension(SFSCommand::GAME_JOIN_OTHERS, {}); }

// ---- Variables

void SFSHandlerRoom::OnRoomVariablesUpdate(const ServerEvent& p_event) {
    EventManager::DispatchEvent(SFSEventId::ROOM_VARIABLES_UPDATE, SFSExtensions::GetRoom(p_event), SFSExtensions::GetChangedVariables(p_event));
}

void SFSHandlerRoom::UpdateRoomVariable(const std::string& p_name, const Value& p_value, const Shared<ServerRoom>& p_room) {
    UpdateRoomVariables({{p_name, p_value}}, p_room);
}
// Sets the variables by the client API, in a room of the caller's choice. The Server variants
// below ask the extension instead, and for the current room only.
void SFSHandlerRoom::UpdateRoomVariables(const Table& p_variables, const Shared<ServerRoom>& p_room) { sfs().SetRoomVariables(p_variables, p_room); }

void SFSHandlerRoom::UpdateRoomVariableServer(const std::string& p_name, const Value& p_value) { UpdateRoomVariablesServer({{p_name, p_value}}); }
void SFSHandlerRoom::UpdateRoomVariablesServer(const Table& p_variables) {
    const Shared<ServerRoom> room = currentRoom();
    // If the player is in no room, the id is sent as 0.
    SendExtension(SFSCommand::DATA_UPDATE_ROOM_VARIABLE, {{Key::ROOM, room ? room->id : 0}, {Key::DATA, VariablesToSFSArray(p_variables)}});
}

Value::List SFSHandlerRoom::VariablesToSFSArray(const Table& p_variables) {
    Value::List list;
    for (const auto& [name, value] : p_variables) list.push_back(VariableToSFSObject(name, value));
    return list;
}

Table SFSHandlerRoom::VariableToSFSObject(const std::string& p_name, const Value& p_value) {
    // The position in this enum is the number sent to the server, so the order must not change:
    // true goes out as type 1, 7 as type 2 and 1.5f as type 3. A value of none of the types tested
    // below keeps type 0.
    enum Type { ABSENT, BOOL, INT, DOUBLE, TEXT, OBJECT, ARRAY };
    Type type = ABSENT;
    if (p_value.Is<bool>()) type = BOOL;
    else if (p_value.Is<int>() || p_value.Is<std::int64_t>()) type = INT;
    else if (p_value.Is<float>() || p_value.Is<double>()) type = DOUBLE;
    else if (p_value.Is<std::string>()) type = TEXT;
    else if (p_value.Is<Table>()) type = OBJECT;
    else if (p_value.Is<Value::List>()) type = ARRAY;
    // A float is widened to a double, so that type 3 has one representation. A 64-bit integer is
    // passed on unchanged, with the same type number as an int.
    return {{Key::NAME, p_name}, {Key::TYPE, static_cast<int>(type)}, {Key::DATA, type == DOUBLE ? Value(p_value.As<double>()) : p_value}};
}

}  // namespace game
