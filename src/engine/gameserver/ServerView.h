#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/gameserver/Messages.h"
#include "engine/gameserver/ServerRecords.h"

namespace engine {

// The client's replica of the server state: its own user, the rooms and their users, and its buddies.
class ServerView {
public:
    // Applies a message to the records, and returns the event for the listeners.
    Shared<ServerEvent> Read(const Message& p_message);
    void AddRoom(const Shared<ServerRoom>& p_room);  // to the room list

    // The limit for all records together, in bytes. Beyond it the client has to leave the server.
    static inline std::size_t mostMemory = 256 << 20;
    bool isOverfull() const { return isFull; }

    Shared<ServerUser> mySelf;
    std::vector<Shared<ServerRoom>> rooms, joinedRooms;  // joined rooms are in the order in which they were joined
    std::vector<Shared<ServerBuddy>> buddies;

private:
    Payload ReadParam(std::string_view p_name, const Value& p_value);
    Payload ReadUser(const Value& p_value);
    Payload ReadRoom(const Value& p_value);
    Payload ReadRooms(const Value& p_value);
    Payload ReadBuddy(const Value& p_value);
    Payload ReadBuddies(const Value& p_value);
    Payload ReadInvitation(const Value& p_value);

    Shared<ServerUser> LearnUser(const Table& p_user);
    Shared<ServerRoom> LearnRoom(const Table& p_room);

    // Applies the further changes that an event implies, such as users who enter or leave a room.
    void Follow(ServerEvent& p_event, const Table& p_params);
    void Join(const Shared<ServerRoom>& p_room);
    void Leave(const Shared<ServerRoom>& p_room, const Shared<ServerUser>& p_user);

    void CheckMemory(const Message& p_message);
    std::size_t MeasureMemory() const;

    std::map<int, std::weak_ptr<ServerUser>> users;  // kept for as long as somebody refers to them
    std::map<int, std::weak_ptr<ServerRoom>> allRooms;
    std::set<std::string> groups;  // the groups whose rooms are listed

    std::size_t unmeasured = 0;  // bytes of memory that have arrived since MeasureMemory was last called
    bool isFull = false;
};

}  // namespace engine
