#pragma once

#include <string>
#include <string_view>

#include "game/data/UserData.h"

namespace game {

// The data that a player takes into a minigame: the invitation that they have accepted, and the squad that they lead or follow.
class GameInviteData : public Record {
public:
    static constexpr const char *ACTION_GAME_ROOM = "gameRoom", *ACTION_ROOM = "room";
    static constexpr const char *ACTION_REQUEST_GAME_ROOM = "requestGameRoom", *ACTION_REQUEST_ROOM = "requestRoom";
    static constexpr const char* GAME_MODE = "gameMode";                 // the parameter that names the inviter's mode
    static constexpr const char* ROOM_NOT_AVAILABLE = "_notavailable_";  // replaces the name of a room

    Shared<ServerInvitation> invitation;
    Shared<UserData> inviter;
    Table inviteData;    // the invitation's parameters
    int randomSeed = 0;  // the inviter's seed, or 0
    Shared<UserSquad> squad;
    bool isTooLate = false;  // the invitation had expired, or the leader has turned the player away

    bool isLeader() const { return squad && squad->isLeader; }
    bool isFollower() const { return squad && !squad->isLeader; }
    bool isLeaderLost() const;  // whether the leader is gone, so that no room will be named any more
    bool isSquadValid() const { return squad && squad->isValid(); }
    bool isValidLeader() const { return isLeader() && isSquadValid(); }
    int squadCount() const { return squad ? squad->count() : 0; }

    void SetInvitation(const Shared<ServerInvitation>& p_invitation);

    void SetSquadLeader(const Shared<UserData>& p_user) { MakeSquad().SetLeader(p_user); }
    void AddSquadMember(const Shared<UserData>& p_user) { MakeSquad().AddMember(p_user); }

    // These return an empty text or 0 if the parameter is missing, or has another type.
    std::string GetGameDataString(std::string_view p_key) const { return GetGameData<std::string>(p_key); }
    int GetGameDataInt(std::string_view p_key) const { return GetGameData<int>(p_key); }
    float GetGameDataFloat(std::string_view p_key) const { return GetGameData<float>(p_key); }

private:
    UserSquad& MakeSquad();  // on first use; the network layer lets only its messages through

    template <class T> T GetGameData(std::string_view p_key) const {
        const Value& value = inviteData.Find(p_key);
        return value.Is<T>() ? value.As<T>() : T();
    }
};

}  // namespace game
