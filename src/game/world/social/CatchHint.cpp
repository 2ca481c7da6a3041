#include "game/world/social/CatchHint.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/minigames/framework/invite/Invitations.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/social/ThrownBalls.h"

namespace game {

REGISTER(CatchHint)

static std::string DescribeInvitation() {
    const Shared<UserData> invitee = Invitations::latestInvitee();
    const std::string name = invitee ? WithoutMarks(invitee->name) : "";
    switch (Invitations::StatusOf(invitee)) {
        case InvitationStatus::WAITING: return Text("Waiting for ", name, "...");
        case InvitationStatus::REFUSED: return name + " said no";
        case InvitationStatus::BUSY: return name + " is playing something else";
        case InvitationStatus::MISSED: return name + " hasn't answered";
        default: return "Tap a player to play with them";
    }
}

static std::string DescribeGame(const WorldPlayerController& p_me) {
    if (Invitations::StatusOf(Invitations::latestInvitee()) == InvitationStatus::WAITING) return DescribeInvitation();
    const auto partners = WorldController::instance->remotePlayers();
    bool isAlone = true;
    for (const WorldPlayerController& player : LiveList(partners)) {
        if (player.baseballController != p_me.baseballController) continue;
        if (player.hasBall) return WithoutMarks(player.userData->name) + " has the ball";
        isAlone = false;
    }
    if (isAlone) return DescribeInvitation();
    if (p_me.hasBall) return "Tap a player to throw the ball";
    return p_me.baseballController->lastPlayerTouch.Get() == &p_me ? "Good throw!" : "Catch the ball!";
}

void CatchHint::OnFrame() {
    const Ref<WorldPlayerController> me = WorldController::worldPlayer();
    if (me && me->baseballController) label->text = DescribeGame(*me);
}

}  // namespace game
