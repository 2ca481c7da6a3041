/*
 * Turns each message of the server into an event for the listeners and keeps the local records of
 * users, rooms and buddies in step with it. Read first replaces ids and tables among the
 * parameters by shared records, then Follow uses these records to change the lists. The maps by id
 * hold only weak pointers: the lists, mySelf, invitations and events keep the records alive.
 * Messages must therefore be read in the order in which they arrive, since a later one may name by
 * id what an earlier one described.
 */
#include "engine/gameserver/ServerView.h"

#include <algorithm>
#include <bit>
#include <span>

#include "engine/data/Contains.h"

namespace engine {

namespace {

// Returns the record of that id if anybody still refers to it, otherwise a new one.
template <class T> Shared<T> FindOrMake(std::map<int, std::weak_ptr<T>>& p_all, int p_id) {
    // The lookup by index adds an empty entry for an unknown id, so the size tested below already
    // counts it.
    Shared<T> found(p_all[p_id].lock());
    if (found) return found;
    if (std::has_single_bit(p_all.size()))  // removes expired entries only when the size is a power of two, which keeps the total cost linear
        std::erase_if(p_all, [](const auto& p_entry) { return p_entry.second.expired(); });
    found = std::make_shared<T>();
    found->id = p_id;
    // Stored by key again, because the sweep may have erased the entry made above: an empty weak
    // pointer also counts as expired. The caller has to keep the result, as the map does not own
    // it.
    p_all[p_id] = found;
    return found;
}

// An id that was never described and one whose record has expired fail in the same way.
template <class T> Shared<T> RequireRecord(const std::map<int, std::weak_ptr<T>>& p_all, int p_id, const char* p_kind) {
    const auto found = p_all.find(p_id);
    const Shared<T> record(found == p_all.end() ? nullptr : found->second.lock());
    return record ? record : throw DataError(Text("there is no ", p_kind, " ", p_id));
}

// Limits for the kept records, since a server could fill the memory message by message.
constexpr std::size_t MAX_RECORDS = 5000, MAX_VARIABLES = 5000, LONGEST_NAME = 200;

// Duplicates are checked before the limit, so adding a listed record again does nothing even when
// the list is full. The 5000th record still fits, and the next one throws.
template <class T> void Add(std::vector<T>& p_list, const T& p_record) {
    if (Contains(p_list, p_record)) return;
    if (p_list.size() >= MAX_RECORDS) throw DataError("there are too many of them");
    p_list.push_back(p_record);
}

// The limit counts bytes, not characters: 200 bytes pass and 201 throw.
std::string ReadName(const Table& p_record) {
    const auto& name = p_record.Get<std::string>("name");
    if (name.size() > LONGEST_NAME) throw DataError(Text("a name cannot have ", name.size(), " bytes"));
    return name;
}

// The nickname is a copy of a variable, so this must run after each change to a buddy's variables.
// Without a text under that name the nickname becomes empty.
void ReadNickname(ServerBuddy& p_buddy) {
    const Value& nickname = p_buddy.variables.Find(ServerBuddy::NICKNAME);
    p_buddy.nickname = nickname.Is<std::string>() ? nickname.As<std::string>() : "";
}

// Reads the records of a list, and skips those that are unreadable.
template <class T, class Read> std::vector<Shared<T>> ReadEach(const Value& p_list, Read p_read) {
    std::vector<Shared<T>> records;
    const auto& list = p_list.As<Value::List>();
    // Entries after the first 5000 are not read at all. The minimum also keeps first() within the
    // list when it is shorter.
    for (const Value& item : std::span(list).first(std::min(list.size(), MAX_RECORDS))) {
        try {
            records.push_back(p_read(item));
        } catch (const DataError& error) {
            // Only a DataError costs a single record; other exceptions end the whole list.
            LogDroppedRecord(error.what());
        }
    }
    return records;
}

}  // namespace

Shared<ServerEvent> ServerView::Read(const Message& p_message) {
    const Shared<ServerEvent> event = std::make_shared<ServerEvent>(static_cast<ServerEventType>(p_message.kind));
    // The reset has to come before the parameters are read, because those of LOGIN already fill
    // the new maps. It also clears the memory count and isFull, but not the static limit.
    if (event->type == ServerEventType::LOGIN || event->type == ServerEventType::LOGOUT || event->type == ServerEventType::CONNECTION_LOST)
        *this = ServerView();
    CheckMemory(p_message);
    // If a parameter throws, Follow does not run, so the lists stay as they are, but records
    // updated by earlier parameters keep their new content.
    for (const auto& [name, value] : p_message.params) event->params.insert_or_assign(name, ReadParam(name, value));
    Follow(*event, p_message.params);
    return event;
}

void ServerView::AddRoom(const Shared<ServerRoom>& p_room) { Add(rooms, p_room); }

// ---- Memory

static std::size_t MemoryOf(const Table& p_table);

// An estimate: every value counts its own size, and texts, bytes, tables and lists add their
// content. A text of 10 bytes counts as sizeof(Value) + 10.
static std::size_t MemoryOf(const Value& p_value) {
    std::size_t bytes = sizeof(Value);
    if (p_value.Is<std::string>()) bytes += p_value.As<std::string>().size();
    if (p_value.Is<Value::Bytes>()) bytes += p_value.As<Value::Bytes>().size();
    if (p_value.Is<Table>()) bytes += MemoryOf(p_value.As<Table>());
    if (p_value.Is<Value::List>())
        for (const Value& item : p_value.As<Value::List>()) bytes += MemoryOf(item);
    return bytes;
}

static std::size_t MemoryOf(const Table& p_table) {
    std::size_t bytes = 0;
    for (const auto& [name, value] : p_table) bytes += sizeof(name) + name.size() + MemoryOf(value);
    return bytes;
}

// Expired entries count nothing, as their records are gone.
template <class T> static std::size_t MemoryOf(const std::map<int, std::weak_ptr<T>>& p_records) {
    std::size_t bytes = 0;
    for (const auto& [id, weak] : p_records)
        if (const auto record = weak.lock()) bytes += sizeof(T) + MemoryOf(record->variables);
    return bytes;
}

std::size_t ServerView::MeasureMemory() const {
    // Users are counted through their map, hence once even if several rooms list them; a room adds
    // only the size of its pointers.
    std::size_t bytes = MemoryOf(users) + MemoryOf(allRooms);
    for (const auto& [id, weak] : allRooms)
        if (const auto room = weak.lock()) bytes += room->users.size() * sizeof(room->users.front());
    // Buddies have no map by id, so they are counted from the list.
    for (const auto& buddy : buddies) bytes += MemoryOf(buddy->variables);
    return bytes;
}

// Each message and each list has a limit, but a server may send very many. Measuring visits every record, so it is done seldom.
void ServerView::CheckMemory(const Message& p_message) {
    unmeasured += p_message.memory();
    // With the default limit of 256 MiB, measuring waits until 64 MiB have arrived, so the records
    // can outgrow the limit by some of that before isFull is set.
    if (unmeasured < mostMemory / 4) return;
    unmeasured = 0;
    // This runs before the parameters of the current message are read, so its records count from
    // the next measurement on. A later, smaller result clears isFull again.
    isFull = MeasureMemory() > mostMemory;
}

// ---- Parameters

Payload ServerView::ReadParam(std::string_view p_name, const Value& p_value) {
    // The name alone selects the reader, whatever the type of the event, so a new parameter with
    // one of these names must hold such a record.
    static const std::map<std::string_view, Payload (ServerView::*)(const Value&)> RECORDS{
        {"user", &ServerView::ReadUser},   {"sender", &ServerView::ReadUser},       {"invitee", &ServerView::ReadUser},
        {"room", &ServerView::ReadRoom},   {"rooms", &ServerView::ReadRooms},       {"newRooms", &ServerView::ReadRooms},
        {"buddy", &ServerView::ReadBuddy}, {"buddyList", &ServerView::ReadBuddies}, {"invitation", &ServerView::ReadInvitation}};
    if (const auto record = RECORDS.find(p_name); record != RECORDS.end()) return (this->*record->second)(p_value);
    // Other parameters are handed on as the type they hold, not as a Value, and an absent one
    // becomes a null payload.
    return p_value.Visit([](const auto& p_held) -> Payload {
        if constexpr (std::is_same_v<std::decay_t<decltype(p_held)>, std::monostate>) return nullptr;
        else return p_held;
    });
}

// The server describes users and rooms in full once, and names them by their ids from then on.
Payload ServerView::ReadUser(const Value& p_value) {
    if (p_value.Is<Table>()) return LearnUser(p_value.As<Table>());
    return RequireRecord(users, p_value.As<int>(), "user");
}

Payload ServerView::ReadRoom(const Value& p_value) {
    if (p_value.Is<Table>()) return LearnRoom(p_value.As<Table>());
    return RequireRecord(allRooms, p_value.As<int>(), "room");
}

// Unlike ReadRoom, this takes only full descriptions, not ids.
Payload ServerView::ReadRooms(const Value& p_value) {
    return ReadEach<ServerRoom>(p_value, [this](const Value& p_room) { return LearnRoom(p_room.As<Table>()); });
}

// Updates the existing record in place, so everyone who holds it sees the change. isItMe is left
// alone, and thus survives a new description of the local user.
Shared<ServerUser> ServerView::LearnUser(const Table& p_user) {
    const Shared<ServerUser> user = FindOrMake(users, p_user.Get<int>("id"));
    user->name = ReadName(p_user);
    // A missing flag means false, whereas a missing playerId or missing variables leave the former
    // ones in place.
    user->isModerator = p_user.Get<bool>("isModerator", false);
    user->isAdministrator = p_user.Get<bool>("isAdministrator", false);
    if (p_user.Has("playerId")) user->playerId = p_user.Get<int>("playerId");
    if (p_user.Has("variables")) user->variables = p_user.Get<Table>("variables");
    return user;
}

// isJoined is not touched: only Join and Leave change it, so a joined room stays joined when it is
// described again.
Shared<ServerRoom> ServerView::LearnRoom(const Table& p_room) {
    const Shared<ServerRoom> room = FindOrMake(allRooms, p_room.Get<int>("id"));
    room->name = ReadName(p_room);
    room->groupId = p_room.Get<std::string>("groupId");
    room->isGame = p_room.Get<bool>("isGame");
    room->hasPassword = p_room.Get<bool>("hasPassword");
    room->maxUsers = p_room.Get<int>("maxUsers");
    room->maxSpectators = p_room.Get<int>("maxSpectators");
    room->userCount = p_room.Get<int>("userCount");
    room->spectatorCount = p_room.Get<int>("spectatorCount");
    if (p_room.Has("variables")) room->variables = p_room.Get<Table>("variables");
    // A given list replaces the old one as a whole. Unreadable users are skipped, so the list can
    // be shorter than userCount.
    if (p_room.Has("users"))
        room->users = ReadEach<ServerUser>(p_room.Find("users"), [this](const Value& p_user) { return LearnUser(p_user.As<Table>()); });
    return room;
}

Payload ServerView::ReadBuddy(const Value& p_value) {
    const Table& content = p_value.As<Table>();
    const std::string name = ReadName(content);
    // Buddies are matched by name, since their id is -1 while they are offline.
    const auto known = std::ranges::find_if(buddies, [&](const auto& p_buddy) { return p_buddy->name == name; });
    // A new buddy is not listed here; Follow does that for BUDDY_ADD and BUDDY_LIST_INIT.
    const Shared<ServerBuddy> buddy = known == buddies.end() ? Shared<ServerBuddy>(std::make_shared<ServerBuddy>()) : *known;
    buddy->name = name;
    buddy->id = content.Get<int>("id", -1);
    // Follows from the id: without one it is -1 and the buddy is offline, while 0 already counts
    // as online.
    buddy->isOnline = buddy->id >= 0;
    buddy->isBlocked = content.Get<bool>("isBlocked", buddy->isBlocked);
    buddy->isTemporary = content.Get<bool>("isTemporary", buddy->isTemporary);
    buddy->variables = content.Get<Table>("variables");
    ReadNickname(*buddy);
    return buddy;
}

// Buddies already listed keep their records when the list is sent again, because ReadBuddy looks
// them up first.
Payload ServerView::ReadBuddies(const Value& p_value) {
    return ReadEach<ServerBuddy>(p_value, [this](const Value& p_buddy) { return ReadBuddy(p_buddy).As<Shared<ServerBuddy>>(); });
}

Payload ServerView::ReadInvitation(const Value& p_value) {
    const Table& content = p_value.As<Table>();
    const Shared<ServerInvitation> invitation = std::make_shared<ServerInvitation>();
    invitation->id = content.Get<int>("id");
    invitation->inviter = LearnUser(content.Get<Table>("inviter"));
    // The message is not asked for the invitee: it is the local user, known since LOGIN.
    invitation->invitee = mySelf;
    invitation->secondsForAnswer = content.Get<int>("seconds");
    invitation->params = content.Get<Table>("params");
    return invitation;
}

// ---- Changes by events

void ServerView::Follow(ServerEvent& p_event, const Table& p_params) {
    const auto room = [&] { return p_event.params["room"].As<Shared<ServerRoom>>(); };
    const auto user = [&] { return p_event.params["user"].As<Shared<ServerUser>>(); };
    const auto buddy = [&] { return p_event.params["buddy"].As<Shared<ServerBuddy>>(); };
    const auto change = [&](Table& p_variables) {
        // Taken from the message, because the event's own "changedVars" is replaced below by the
        // list of names.
        const auto& changed = p_params.Get<Table>("changedVars");
        // Replaced and removed variables count as well: 4000 existing and 1001 changed ones make
        // 5001 and throw, even if no name is new.
        if (p_variables.size() + changed.size() > MAX_VARIABLES) throw DataError("there are too many variables");
        p_event.params["changedVars"] = ChangeVariables(p_variables, changed);
    };
    const auto groupId = [&] { return p_params.Get<std::string>("groupId"); };

    switch (p_event.type) {
        case ServerEventType::LOGIN:
            mySelf = user();
            // Leave relies on this mark to tell the local user's exit from that of others.
            mySelf->isItMe = true;
            rooms = p_event.params["rooms"].As<std::vector<Shared<ServerRoom>>>();
            groups = {"default"};
            return;
        case ServerEventType::ROOM_JOIN: return Join(room());
        case ServerEventType::ROOM_ADD: return Add(rooms, room());
        case ServerEventType::ROOM_REMOVE: std::erase(rooms, room()); return;
        case ServerEventType::ROOM_GROUP_SUBSCRIBE:
            groups.insert(groupId());
            for (const auto& added : p_event.params["newRooms"].As<std::vector<Shared<ServerRoom>>>()) Add(rooms, added);
            return;
        case ServerEventType::ROOM_GROUP_UNSUBSCRIBE:
            groups.erase(groupId());
            // Joined rooms stay listed although their group is gone; Leave removes them later.
            std::erase_if(rooms, [&](const auto& p_room) { return p_room->groupId == groupId() && !p_room->isJoined; });
            return;
        case ServerEventType::ROOM_VARIABLES_UPDATE: return change(room()->variables);
        case ServerEventType::USER_VARIABLES_UPDATE: return change(user()->variables);
        case ServerEventType::USER_ENTER_ROOM: return Add(room()->users, user());
        case ServerEventType::USER_EXIT_ROOM: return Leave(room(), user());
        case ServerEventType::BUDDY_LIST_INIT: buddies = p_event.params["buddyList"].As<std::vector<Shared<ServerBuddy>>>(); return;
        case ServerEventType::BUDDY_ADD: return Add(buddies, buddy());
        case ServerEventType::BUDDY_REMOVE: std::erase(buddies, buddy()); return;
        case ServerEventType::BUDDY_VARIABLES_UPDATE: {
            // Without a buddy the variables are the local user's own, which have no record here.
            // The temporary table only serves to turn "changedVars" into names.
            Table own;
            if (!p_params.Has("buddy")) return change(own);
            change(buddy()->variables);
            return ReadNickname(*buddy());
        }
        // Nothing is left to do for the others: where they carry a full description, as
        // ROOM_UPDATE may, reading it has already updated the record.
        default: return;
    }
}

void ServerView::Join(const Shared<ServerRoom>& p_room) {
    p_room->isJoined = true;
    Add(rooms, p_room);
    // Removing the room first avoids a duplicate and moves a room joined again to the end: joining
    // A after A, B gives B, A.
    std::erase(joinedRooms, p_room);
    joinedRooms.push_back(p_room);
}

// The event still holds the user, so listeners can read the record even if no room lists it any
// more.
void ServerView::Leave(const Shared<ServerRoom>& p_room, const Shared<ServerUser>& p_user) {
    std::erase(p_room->users, p_user);
    if (!p_user->isItMe) return;
    p_room->isJoined = false;
    // Users of a room that is not joined are no longer followed; those whom nobody else refers to
    // expire with this.
    p_room->users.clear();
    std::erase(joinedRooms, p_room);
    // A room of a group that is not subscribed was listed only for as long as it was joined.
    if (!groups.contains(p_room->groupId)) std::erase(rooms, p_room);
}

}  // namespace engine
