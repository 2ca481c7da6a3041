/*
 * Chooses, on each frame, the one line of text that a player in a game of catch reads. OnFrame
 * notes when the status of the latest invitation changes, then has DescribeGame pick the text. A
 * pending invitation comes first, then whoever holds the ball; with no partner in the game,
 * DescribeInvitation takes over. Outside a game the label keeps its last text.
 */
#include "game/world/social/CatchHint.h"

#include <utility>

#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/social/ThrownBalls.h"

namespace game {

REGISTER(CatchHint)

// An answer is only news for a while: whoever was busy may be free again.
static std::string DescribeInvitation(bool p_isNews) {
    constexpr const char* HOW_TO_INVITE = "Tap a player to play with them";
    const Shared<UserData> invitee = Invitations::latestInvitee();
    const std::string name = invitee ? WithoutMarks(invitee->name) : "";
    const InvitationStatus status = Invitations::StatusOf(invitee);
    // Tested before the news check, so this text stays for as long as the invitation is pending.
    if (status == InvitationStatus::WAITING) return Text("Waiting for ", name, "...");
    if (!p_isNews) return HOW_TO_INVITE;
    switch (status) {
        case InvitationStatus::REFUSED: return name + " said no";
        case InvitationStatus::BUSY: return name + " is playing something else";
        case InvitationStatus::MISSED: return name + " hasn't answered";
        default: return HOW_TO_INVITE;
    }
}

static std::string DescribeGame(const WorldPlayerController& p_me, bool p_isNews) {
    if (Invitations::StatusOf(Invitations::latestInvitee()) == InvitationStatus::WAITING) return DescribeInvitation(p_isNews);
    const auto partners = WorldController::instance->remotePlayers();
    bool isAlone = true;
    for (const WorldPlayerController& player : LiveList(partners)) {
        // OnFrame has checked that the local player's controller is set, so players who are in no
        // game never match here.
        if (player.baseballController != p_me.baseballController) continue;
        if (player.hasBall) return WithoutMarks(player.userData->name) + " has the ball";
        isAlone = false;
    }
    if (isAlone) return DescribeInvitation(p_isNews);
    const bool isWalking = WorldController::instance->handleMode == WorldHandleMode::NONE;
    if (p_me.hasBall) return isWalking ? "Tap a player to throw the ball" : "Put your tools away to throw the ball";
    return p_me.baseballController->lastPlayerTouch.Get() == &p_me ? "Good throw!" : "Catch the ball!";
}

void CatchHint::OnFrame() {
    constexpr float SECONDS_OF_NEWS = 8;
    const InvitationStatus present = Invitations::StatusOf(Invitations::latestInvitee());
    // The exchange stores the new status and compares the old one, so only a change restarts the
    // clock: a refusal at 100 s is news until 108 s.
    if (std::exchange(status, present) != present) statusSince = Clock::realTime();
    const Ref<WorldPlayerController> me = WorldController::worldPlayer();
    if (me && me->baseballController) label->text = DescribeGame(*me, Clock::realTime() < statusSince + SECONDS_OF_NEWS);
}

}  // namespace game
