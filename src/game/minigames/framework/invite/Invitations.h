#pragma once

#include <string_view>
#include <vector>

#include "game/data/UserData.h"

namespace game {

class EventObject;

enum class InvitationStatus {
    NONE,
    WAITING,
    ACCEPTED,
    REFUSED,
    BUSY,      // the invitee is in another game
    MISSED,    // and has not answered in time
    LEFT,      // after having accepted
    NO_PLACE,  // for the invitee, who has accepted
};

// The invitations to minigames and to social games: what has become of those that the player has sent, which all panels show from here, and
// how those that they have received end without their answer.
class Invitations {
public:
    static constexpr std::string_view EVENT_STATUS = "Game.InvitationStatus";  // UserData: the invitee

    static void Initialise();

    // ---- Sent
    static InvitationStatus StatusOf(const Shared<UserData>& p_invitee);
    static Shared<UserData> latestInvitee() { return sent.empty() ? nullptr : sent.back().invitee; }
    static bool isWaiting();  // for an answer

    static void Add(const Shared<UserData>& p_invitee);
    static void SetStatus(const Shared<UserData>& p_invitee, InvitationStatus p_status);  // unless the invitation has been forgotten
    static void Withdraw();                                                               // those that nobody has answered
    static void Clear();                                                                  // withdraws them, and forgets all

    // ---- Squads. A member who leaves tells their leader.
    static void LeaveSquad(const Shared<UserData>& p_leader);

    // ---- Received
    static constexpr const char* IS_BUSY = "busy";  // the parameter of a refusal because the player is in another game
    static void RefuseAsBusy(const Shared<ServerInvitation>& p_invitation);
    static void RefuseQueued(bool p_isSocialOnly);  // the player goes where they cannot accept them

private:
    static void EventEnd(const EventObject& p_event);
    static void EventSquadData(const EventObject& p_event);
    static void EventUpdateBuddyInfo(const EventObject& p_event);

    struct Invitation {
        Shared<UserData> invitee;
        InvitationStatus status;
    };
    static std::vector<Invitation>::iterator Find(const Shared<UserData>& p_invitee);
    static inline std::vector<Invitation> sent;  // the latest one last
};

}  // namespace game
