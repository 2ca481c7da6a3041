#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/core/EventId.h"
#include "game/data/UserData.h"

namespace game {

class NotificationMessageDAO;

enum class InvitationStatus {
    NONE,
    WAITING,
    ACCEPTED,
    REFUSED,
    BUSY,      // the invitee is in another game, or was a moment ago
    MISSED,    // the invitee has not answered in time
    LEFT,      // the invitee has left after accepting
    NO_PLACE,  // the invitee has accepted, but found no free place
};

// The invitations to minigames and to social games. Keeps the status of each invitation that the player has sent, for all panels, and handles
// received invitations that end without the player's answer.
class Invitations {
public:
    static constexpr EventId<Shared<UserData>> EVENT_STATUS{"Game.InvitationStatus"};  // the invitee

    static void Initialise();

    // ---- Sent
    static InvitationStatus StatusOf(const Shared<UserData>& p_invitee);
    static std::vector<Shared<UserData>> unanswered();  // who may still accept
    static Shared<UserData> latestInvitee() { return sent.empty() ? nullptr : sent.back().invitee; }

    static void Add(const Shared<UserData>& p_invitee, InvitationStatus p_status = InvitationStatus::WAITING);
    static void SetStatus(const Shared<UserData>& p_invitee, InvitationStatus p_status);  // does nothing if the invitation has been forgotten
    static void Clear();  // forgets all invitations, and withdraws those that nobody has answered

    // ---- Squads. A member who leaves tells their leader.
    static void LeaveSquad(const Shared<UserData>& p_leader);
    static void RemoveMember(const Shared<UserData>& p_member, InvitationStatus p_status = InvitationStatus::LEFT);  // of the player's own squad

    // ---- Received
    static void ShowEnd(const std::string& p_inviter);              // the inviter no longer waits for the player
    static void Announce(const NotificationMessageDAO& p_message);  // where no HUD shows it
    static void RefuseAsBusy(const Shared<ServerInvitation>& p_invitation);
    static void RefuseQueued(bool p_isSocialOnly);  // because the player goes where they cannot accept them

private:
    static void EventEnd(const Table& p_reply, const std::string&);
    static void EventSquadData(const ServerEvent&, const Shared<ServerUser>& p_sender, const Table& p_data);
    static void EventUpdateBuddyInfo(const Shared<UserData>& p_buddy);
    static void EventUserExitRoom(const Shared<UserData>& p_user);
    static void EventBlockUser(const Shared<UserData>& p_user, bool p_isBlocked);

    struct Invitation {
        Shared<UserData> invitee;
        InvitationStatus status;
        double busyUntil = 0;  // as Clock::timeIn returns it
    };
    static std::vector<Invitation>::iterator Find(const Shared<UserData>& p_invitee);
    static inline std::vector<Invitation> sent;  // the latest one last

    struct Question {
        std::string text;
        double quietUntil = 0;  // as Clock::timeIn returns it
    };
    static inline std::map<std::string, Question> announced;  // the last one that the player has read of each inviter, by login name
};

}  // namespace game
