/*
 * Keeps the players who are online, the rooms and the pending invitations in memory, and turns
 * each change of them into packets for those who can see it. Players and rooms point at each
 * other, through a player's list of rooms and a room's list of places, so Admit and the Leave of a
 * single room change both lists together. SetVariables is the way by which user variables change:
 * it checks, stores and then sends, at once or, for distant people in a crowd, through SendLater.
 * Tick does what waits for time to pass: it sends collected room updates, closes rooms that nobody
 * joined, ends invitations and carries out delayed removals.
 */
#include "server/Zone.h"

#include <algorithm>
#include <array>
#include <ranges>

#include "engine/data/Contains.h"
#include "engine/data/Find.h"
#include "engine/object/Guard.h"
#include "server/Command.h"
#include "server/Connection.h"
#include "server/Host.h"
#include "server/Keys.h"
#include "server/Machines.h"
#include "server/Validation.h"

namespace server {

// ---- Players

void Zone::Enter(Player& p_player) {
    // Registered before the buddies are told, since NotifyBuddiesOf takes the online state from
    // whether this map has the player.
    players[p_player.id] = &p_player;
    NotifyBuddiesOf(p_player, ServerEventType::BUDDY_ONLINE_STATE_UPDATE);
}

// Removes a player from the zone. An error in one room must not prevent the other steps, or the player would stay logged in.
void Zone::Leave(Player& p_player) {
    // Loops over a copy, because leaving a room erases it from p_player.rooms.
    for (Room* room : std::vector(p_player.rooms)) Guard("leaveRoom", [&] { Leave(p_player, *room); });
    // A player shown as idle is no longer in that room, so p_player.rooms does not lead to it and
    // all rooms are searched.
    for (const auto& [id, room] : rooms) Guard("hideIdle", [&] { HideIdle(p_player, *room); });
    // From here on the player counts as offline, which the message to the buddies below depends
    // on.
    players.erase(p_player.id);
    // Others may hold a plain pointer to this player, such as those that SetVariables puts into
    // matchmaking.invited.
    for (const auto& [id, other] : players) other->matchmaking.Forget(p_player);
    Guard("notifyBuddies", [&] { NotifyBuddiesOf(p_player, ServerEventType::BUDDY_ONLINE_STATE_UPDATE); });
}

Player* Zone::FindPlayer(int p_id) const { return FindAt(players, p_id); }

// Compares names exactly, including upper and lower case, and goes through all players, so the
// cost grows with their number.
Player* Zone::FindPlayer(std::string_view p_name) const {
    for (const auto& [id, player] : players)
        if (player->name == p_name) return player;
    return nullptr;
}

// Finds those of a list of names who are online. An invented name is nobody's.
Players Zone::FindPlayers(const Value& p_names) const {
    // Each name costs a search through all players, so entries after the 50th are ignored. Entries
    // that are not text count towards the 50, too.
    constexpr std::size_t MAX_COUNT = 50;
    Players found;
    if (!p_names.Is<Value::List>()) return found;
    for (const Value& name : p_names.As<Value::List>() | std::views::take(MAX_COUNT))
        if (const Player* player = name.Is<std::string>() ? FindPlayer(name.As<std::string>()) : nullptr) found.insert(player);
    return found;
}

// The allowance belongs to the name and not to the connection, so logging in again does not renew
// it.
void Zone::CountModel(const Player& p_player) {
    if (!models.TryTake(p_player.name)) throw Refusal(SFSErrorCode::TIME_NOT_REACH);
}

// Refuses changes that would cost the others too much. A player who enters a town downloads the variables of up to 200 others, and is disconnected
// when 32 MB are waiting to be sent.
void Zone::CheckVariables(const Player& p_player, const SpawnedMachines& p_machines, const Table& p_changes) {
    // Both quotas look at what the player already has along with the changes, since many small
    // changes could add up.
    constexpr VariableQuota USER_VARIABLES{250, 32 << 10}, MACHINES{10, SpawnedMachines::MAX_BYTES, SFSErrorCode::TOO_MANY_MACHINES_OUT};
    USER_VARIABLES.Check(p_machines.Blueprints(p_player.variables, true), p_machines.Blueprints(p_changes, true));
    MACHINES.Check(p_machines.Blueprints(p_player.variables), p_machines.Blueprints(p_changes));
    // Each of the four that is set costs one, so a new avatar and a new pet in one call cost two.
    // Removing one is free, since its value is absent.
    for (const char* shown : {Key::AVATAR, Key::PET, Key::HOLD_DATA, Key::USER_MACHINES})
        if (!p_changes.Find(shown).isAbsent()) CountModel(p_player);
}

// ---- Movement in a crowd

// Whether all changes are of the time, position, rotation and target of a player, or of something that belongs to them. The regular pings count, too,
// since other changes are sent with the movement so far, which would make it uneven.
static bool IsMovement(const Table& p_changes) {
    constexpr std::array<std::string_view, 6> PARTS{Key::SYNC_TIME, Key::POSITION, Key::ROTATION,
                                                    Key::TARGET,    Key::PING,     Key::PING_TIME};  // or "pet_p" and the like
    // Compares what follows the last underscore, so "pet_p" counts as "p". Without an underscore,
    // rfind returns npos, and adding 1 wraps to 0, which leaves the whole name.
    return std::ranges::all_of(p_changes,
                               [&](const auto& p_change) { return Contains(PARTS, p_change.first.substr(p_change.first.rfind('_') + 1)); });
}

// Returns those who are told of a player's movement later, since many others are nearer to them. Whoever drives is far from the position that they
// have sent.
static std::set<const Player*> FindDistant(const std::set<Player*>& p_everybody, const Player& p_player) {
    // With 30 people or fewer everybody is told at once. With 31, none of them driving, 13 are
    // told at once and 18 later. The player is in the set too, at distance zero, and so takes up
    // one of the 13 places.
    constexpr std::size_t CROWD = 30, NEAREST = 13;  // the nearest ones with the player
    const auto isDriving = [](const Player* p_other) { return p_other->variables.Has(Key::USING_MACHINE); };
    if (p_everybody.size() <= CROWD || isDriving(&p_player)) return {};
    std::vector<const Player*> others(p_everybody.begin(), p_everybody.end());
    // Drivers are no candidates for waiting, because their stored position says nothing about how
    // near they are.
    std::erase_if(others, isDriving);
    // Keeps begin() + NEAREST within the list, which may have become short without the drivers.
    if (others.size() <= NEAREST) return {};
    const auto distance = [&](const Player* p_other) { return (p_other->position - p_player.position).squaredLength(); };
    // Only splits the list into the nearest 13 and the rest, without sorting either part, which is
    // cheaper than a full sort. Squared distances give the same order as real ones.
    std::ranges::nth_element(others, others.begin() + NEAREST, {}, distance);
    return {others.begin() + NEAREST, others.end()};
}

// Tells somebody of movement later, twice a second at most. If everybody in a crowd were told of every step at once, a hundred people would need an
// upload of 100 Mbit/s.
void Zone::SendLater(Player& p_player, const Table& p_changes, const Player& p_receiver) {
    constexpr auto PAUSE = std::chrono::milliseconds(500);
    Player::DistantMovement& movement = p_player.distantMovement;
    // Only the first step of a pause schedules a sending; those that follow within the 500 ms just
    // add to it. The callback keeps the id instead of a reference, since the player may be gone
    // when it runs.
    if (!std::exchange(movement.isScheduled, true))
        p_player.connection.host.Schedule(p_player.connection.id, PAUSE, [this, id = p_player.id](Connection&) {
            Player* player = FindPlayer(id);
            if (!player) return;
            player->distantMovement.isScheduled = false;
            SendDistantMovement(*player);
        });
    movement.receivers.insert(p_receiver.id);
    // Notes only the names. The values are looked up when the packet is made, so several steps
    // become one packet with the newest position.
    for (const auto& [name, value] : p_changes) movement.names.insert(name);
}

// Sends what SendLater has collected, either when the pause is over or earlier, when SetVariables
// has another kind of change to send. All receivers get the same packet, with every name collected
// for any of them.
void Zone::SendDistantMovement(Player& p_player) {
    const auto names = std::exchange(p_player.distantMovement.names, {});
    const auto receivers = std::exchange(p_player.distantMovement.receivers, {});
    // After an early sending the scheduled one still comes, and ends here if nothing new was
    // collected.
    if (receivers.empty()) return;
    Table changes;
    for (const std::string& name : names) changes[name] = p_player.variables.Find(name);
    const Packet packet = MakePacket(ServerEventType::USER_VARIABLES_UPDATE, {{"user", p_player.id}, {"changedVars", changes}});
    // Goes through the rooms as they are now, so a receiver who has left them in the meantime gets
    // nothing.
    for (const Room* room : p_player.rooms)
        for (const Room::Place& place : room->places)
            if (receivers.contains(place.player->id)) place.player->Send(packet);
}

// Checks first, so that a refused call leaves the variables as they were. What depends on the old
// values is worked out before ChangeVariables, and the packets go out after it.
void Zone::SetVariables(Player& p_player, const Table& p_variables) {
    const SpawnedMachines machines(p_player.name);
    CheckVariables(p_player, machines, p_variables);
    // The position is also kept outside the variables, for the distances in FindDistant. It must
    // be current before that is called.
    p_player.position = p_variables.Get(Key::POSITION, p_player.position);
    // Compares the old variables with the changes, so it has to run before they are merged.
    const Table leftovers = machines.FindLeftovers(p_player.variables, p_variables);
    const bool wasStaff = p_player.isStaff();
    ChangeVariables(p_player.variables, p_variables);
    if (p_variables.Has(Key::INVITED)) p_player.matchmaking.invited = FindPlayers(p_variables.Find(Key::INVITED));
    // Shifts begin only when the player turns into staff, not at each later change while they are
    // staff.
    if (!wasStaff && p_player.isStaff())
        for (Room* room : p_player.rooms) room->shifts.BeginWork(p_player.name, Time::now());

    // A set, so that somebody who shares several rooms with the player gets the packet once. The
    // player is included even when they are in no room.
    std::set<Player*> everybody{&p_player};
    for (const Room* room : p_player.rooms)
        for (const Room::Place& place : room->places) everybody.insert(place.player);
    const bool isMovement = IsMovement(p_variables);
    const std::set<const Player*> distant = isMovement ? FindDistant(everybody, p_player) : std::set<const Player*>();
    if (!isMovement) SendDistantMovement(p_player);  // the changes may refer to it
    const Packet packet = MakePacket(ServerEventType::USER_VARIABLES_UPDATE, {{"user", p_player.id}, {"changedVars", p_variables}});
    for (Player* player : everybody) {
        const bool isWaiting = isMovement && p_player.distantMovement.receivers.contains(player->id);  // or the older movement would come last
        if (isWaiting || distant.contains(player)) SendLater(p_player, p_variables, *player);
        else player->Send(packet);
    }
    // Taking a machine off the list leaves its blueprint variable behind. Such variables are
    // removed by a second round, after clients have received the new list; the recursion ends when
    // nothing is left over.
    if (leftovers.size() > 0) SetVariables(p_player, leftovers);
}

// Goes to those who follow the player, except anybody whom the player has blocked. The player need
// not follow them in return.
void Zone::NotifyBuddiesOf(const Player& p_player, ServerEventType p_type, Table p_params) {
    p_params["buddy"] = p_player.DescribeAsBuddy(players.contains(p_player.id));
    p_params["isItMe"] = false;
    const Packet packet = MakePacket(p_type, p_params);
    for (const auto& [id, player] : players)
        if (player->followed.contains(p_player.name) && !p_player.blocked.contains(player->name)) player->Send(packet);
}

void Zone::RemoveDue(Player& p_player) {
    if (!p_player.removal || Time::now() < p_player.removal->when) return;
    const char* reason = p_player.removal->reason;
    // Cleared before the disconnection, so that the same removal is not carried out twice. The
    // reason is copied first, since the record is gone afterwards.
    p_player.removal.reset();
    p_player.Disconnect(reason);
}

// ---- Players who play elsewhere

static std::string IdleName(const Player& p_player) { return Text(Key::IDLE_USERS, "|", p_player.name); }
// Matches the list itself and the variables of single players, as built by IdleName. The separator
// keeps out other variables whose names merely begin alike.
bool Zone::IsIdleVariable(std::string_view p_name) { return p_name == Key::IDLE_USERS || p_name.starts_with(Text(Key::IDLE_USERS, "|")); }

// Returns a copy of the list without the given player, so that ShowIdle can add them without a
// duplicate and HideIdle can store it as it is. A missing list counts as empty.
static Value::List IdleUsers(const Room& p_room, const Player& p_without) {
    const Value& users = p_room.settings.variables.Find(Key::IDLE_USERS);
    Value::List list = users.Is<Value::List>() ? users.As<Value::List>() : Value::List();
    std::erase_if(list, [&](const Value& p_name) { return p_name.Is<std::string>() && p_name.As<std::string>() == p_without.name; });
    return list;
}

void Zone::ShowIdle(const Player& p_player, Room& p_room, const Table& p_shown) {
    constexpr std::size_t MAX_BYTES = 16 << 10;
    // Exactly 16,384 bytes still pass. The check comes before CountModel, so a refusal here costs
    // no allowance.
    if (SizeOf(p_shown) > MAX_BYTES) throw Refusal(SFSErrorCode::INVALID_DATA);
    CountModel(p_player);
    Value::List users = IdleUsers(p_room, p_player);
    users.push_back(p_player.name);
    // Both variables change in one call, so that the list does not name a player whose data is
    // missing.
    p_room.SetVariables({{IdleName(p_player), p_shown}, {Key::IDLE_USERS, users}});
}

void Zone::HideIdle(const Player& p_player, Room& p_room) {
    // Does nothing for a player who is not shown, which lets Leave call it for every room without
    // sending anything needless.
    if (p_room.settings.variables.Has(IdleName(p_player)))
        p_room.SetVariables({{Key::IDLE_USERS, IdleUsers(p_room, p_player)}, {IdleName(p_player), nullptr}});
}

bool Zone::IsSeenIn(const Player& p_player, const Room& p_room) { return p_room.Has(p_player) || p_room.settings.variables.Has(IdleName(p_player)); }

// An unknown realm is treated like "WorldPlayerRealm", and 32 is used if that is missing as well
// or has no size.
int Zone::ChunkSizeOf(const std::string& p_realm) const {
    constexpr int DEFAULT = 32;
    const auto realm = shippedRealms.find(shippedRealms.contains(p_realm) ? p_realm : "WorldPlayerRealm");
    return realm == shippedRealms.end() ? DEFAULT : realm->second.Get<int>("chunkSize", DEFAULT);
}

// ---- Rooms

Room& Zone::Open(const RoomSettings& p_settings, const std::string& p_maker) {
    // Names must be unique, because FindRoom returns the first room with a matching name.
    if (p_settings.name.empty() || FindRoom(p_settings.name)) throw Refusal(SFSErrorCode::GAME_CREATE_ROOM_FAILED);
    // Ids are not reused, so one that a client still has for a closed room cannot mean a newer
    // room.
    ++lastRoomId;
    Room& room = *rooms.emplace(lastRoomId, std::make_unique<Room>(lastRoomId, p_settings)).first->second;
    room.maker = p_maker;
    NotifyGroup(room, ServerEventType::ROOM_ADD, {{"room", room.Describe()}});
    return room;
}

Room* Zone::FindRoom(int p_id) const {
    const auto room = rooms.find(p_id);
    return room == rooms.end() ? nullptr : room->second.get();
}

Room* Zone::FindRoom(std::string_view p_name) const {
    for (const auto& [id, room] : rooms)
        if (room->settings.name == p_name) return room.get();
    return nullptr;
}

// Starts the player's shift in a room. Shifts in other rooms end, since players can only work in one room at a time.
static void BeginShift(const Player& p_player, Room& p_room) {
    for (Room* other : p_player.rooms) other->shifts.Leave(p_player.name, Time::now());
    p_room.shifts.Enter(p_player.name, Time::now());
}

void Zone::Join(Player& p_player, Room& p_room, bool p_asSpectator) {
    constexpr std::size_t MAX_ROOMS = 10;
    // Joining twice changes nothing and sends no second ROOM_JOIN.
    if (p_room.Has(p_player)) return;
    if (p_player.rooms.size() >= MAX_ROOMS) throw Refusal(SFSErrorCode::GAME_JOIN_ROOM_FAILED);
    // Counted after the other checks, so that a refused attempt costs no allowance.
    CountModel(p_player);
    Admit(p_player, p_room, p_asSpectator);
    ShowAwaited(p_room);
}

// Expects a player who is not in the room yet, and checks no limits. MoveAll relies on that: a
// full allowance or a tenth room does not stop a move.
void Zone::Admit(Player& p_player, Room& p_room, bool p_asSpectator) {
    if (p_player.variables.Has(Key::USER_MACHINES))
        SetVariables(p_player, {{Key::USER_MACHINES, nullptr}});  // machines do not follow the player into another room
    // Spectators have the id -1, by which MoveAll recognizes them later.
    const int playerId = p_asSpectator ? -1 : p_room.NextPlayerId();
    Table user = p_player.DescribeFully();
    if (p_room.settings.isGame) user["playerId"] = playerId;
    // Sent before the newcomer has a place, so it reaches those who were there already. The
    // newcomer gets ROOM_JOIN at the end, when the room's description can include them.
    p_room.Broadcast(ServerEventType::USER_ENTER_ROOM, {{"room", p_room.id}, {"user", user}});
    p_room.places.push_back({&p_player, playerId});
    // The new room is not in p_player.rooms yet, so BeginShift ends only the shifts in the earlier
    // rooms.
    if (p_room.settings.isGame && !p_asSpectator) BeginShift(p_player, p_room);
    p_player.rooms.push_back(&p_room);
    // Tick turns this into one ROOM_UPDATE, however many people come and go within a second.
    p_room.isChanged = true;
    p_player.Send(ServerEventType::ROOM_JOIN, {{"room", p_room.DescribeFully()}});
}

void Zone::Leave(Player& p_player, Room& p_room) {
    if (!p_room.Has(p_player)) return;
    // Sent while the player still has a place, so that they are told of their own exit, too.
    p_room.Broadcast(ServerEventType::USER_EXIT_ROOM, {{"room", p_room.id}, {"user", p_player.id}});
    std::erase_if(p_room.places, [&](const Room::Place& p_place) { return p_place.player == &p_player; });
    std::erase(p_player.rooms, &p_room);
    if (p_room.settings.isGame) p_room.left[p_player.name] = Time::now();
    p_room.RemoveVariablesOf(p_player);
    p_room.LeaveSocialGame(p_player);
    if (p_player.isStaff()) p_room.shifts.Leave(p_player.name, Time::now());
    else p_room.shifts.Forget(p_player.name);
    p_room.isChanged = true;
    // Must stay the last step, since Close destroys the room. Callers must not use their reference
    // afterwards unless they know that the room is permanent or occupied.
    if (p_room.places.empty() && !p_room.isPermanent) Close(p_room);
}

// Each player is in the new room before anybody leaves the old one, so that no client sees the others go.
void Zone::MoveAll(Room& p_from, Room& p_to) {
    // A copy, because each Leave below erases from p_from.places, and the last one may destroy the
    // room.
    const std::vector<Room::Place> moved = p_from.places;
    for (const auto& [player, playerId] : moved)
        if (!p_to.Has(*player)) Admit(*player, p_to, playerId < 0);
    // Done before anybody leaves, so that those who move are not recorded as having left p_to, and
    // because p_from may be gone afterwards. Where both rooms know a name, p_to keeps its own
    // time.
    p_to.left.merge(p_from.left);
    for (const auto& [player, playerId] : moved) Leave(*player, p_from);
}

// Nobody may be in the room any more, or their list of rooms would keep a pointer to a destroyed
// one. A failing onClose does not keep the room open.
void Zone::Close(Room& p_room) {
    Guard("closeRoom", [&] { onClose(p_room); });
    NotifyGroup(p_room, ServerEventType::ROOM_REMOVE, {{"room", p_room.id}});
    rooms.erase(p_room.id);
}

void Zone::NotifyGroup(const Room& p_room, ServerEventType p_type, const Table& p_params) {
    const Packet packet = MakePacket(p_type, p_params);
    for (const auto& [id, player] : players)
        if (player->groups.contains(p_room.settings.groupId) || p_room.Has(*player)) player->Send(packet);
}

// ---- What is due

void Zone::Tick() {
    constexpr auto TIME_TO_JOIN = std::chrono::seconds(60);
    const auto now = Time::now();
    // Collected first, because Close erases from the map that this loop goes through.
    std::vector<Room*> forgotten;
    for (const auto& [id, room] : rooms) {
        if (std::exchange(room->isChanged, false)) NotifyGroup(*room, ServerEventType::ROOM_UPDATE, {{"room", room->Describe()}});
        if (room->isLobby()) ShowAwaited(*room);
        // Concerns rooms that nobody has joined yet, since Leave closes a room when the last
        // player goes.
        if (!room->isPermanent && room->places.empty() && now - room->opened > TIME_TO_JOIN) forgotten.push_back(room.get());
    }
    for (Room* room : forgotten) Close(*room);
    ExpireInvitations(now);
    // Loops over a copy, since a disconnection may take the player out of the map.
    for (const auto& [id, player] : std::map(players)) RemoveDue(*player);
}

// The condition is asked once for each invitation, and may itself send messages, as in
// ExpireInvitations. It must not change the map, which is being erased from.
void Zone::EndInvitations(const std::function<bool(const Invitation&)>& p_isOver) {
    std::erase_if(invitations, [&](const auto& p_entry) {
        const auto& [id, invitation] = p_entry;
        if (!p_isOver(invitation)) return false;
        if (Player* invitee = FindPlayer(invitation.invitee)) invitee->Answer(SFSCommand::GAME_END_INVITATION, {{Key::ID, id}});
        return true;
    });
}

void Zone::ExpireInvitations(Time::time_point p_now) {
    EndInvitations([&](const Invitation& p_invitation) {
        Player* inviter = FindPlayer(p_invitation.inviter);
        // An invitation stays only while its time runs and both players are online. If the invitee
        // goes offline, the inviter gets EXPIRED at the next tick instead of at the end of the
        // time.
        if (p_now < p_invitation.end && inviter && FindPlayer(p_invitation.invitee)) return false;
        if (inviter)
            inviter->Send(ServerEventType::INVITATION_REPLY,
                          {{"invitee", p_invitation.inviteeRecord}, {"reply", InvitationReply::EXPIRED}, {"data", p_invitation.params}});
        return true;
    });
}

}  // namespace server
