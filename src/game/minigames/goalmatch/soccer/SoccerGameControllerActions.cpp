// The action handlers of SoccerGameController: actions of players, and decisions of the host about the ball.

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "game/minigames/goalmatch/soccer/SoccerEffects.h"
#include "game/minigames/goalmatch/soccer/SoccerGameController.h"
#include "game/minigames/goalmatch/soccer/SoccerRemotePlayerController.h"
#include "game/minigames/goalmatch/soccer/SoccerSkills.h"

namespace game::goalmatch {

// ---- Actions of players

SoccerGameController::Player SoccerGameController::Actor(const GameActionDAO& p_action) const {
    // The result can be null, since the sender may already have left, so callers test it before
    // they use it. Only remote copies are turned; the local player keeps their own facing.
    const Player player = GetPlayer(p_action.user);
    if (const auto remote = player.As<SoccerRemotePlayerController>()) remote->FaceAsSent();
    return player;
}

// The turn in Actor has to come before BallKick: the kick locks the player's rotation at its
// start, and the ball flies where they look then.
void SoccerGameController::DoKick(GameActionDAO& p_action) {
    DbLog::Log(Text("kick Owner: ", p_action.user, " : Force ", p_action.force));
    if (const Player player = Actor(p_action)) player->BallKick(p_action.force);
}

void SoccerGameController::DoTackle(GameActionDAO& p_action) {
    DbLog::Log("TACKLE: " + p_action.user);
    // Tackle ignores the call while the slide itself is still running, but lets a new one cut
    // short the getting up.
    if (const Player player = Actor(p_action)) player->Tackle();
}

void SoccerGameController::DoStartAim(GameActionDAO& p_action) {
    DbLog::Log("Aim Start: " + p_action.user);
    // GetPlayer is enough here, because the display's rotation and scale are synchronised
    // separately. Skill 0 means the kick display, other values the display of that skill.
    if (const Player player = GetPlayer(p_action.user)) player->DisplayAimMeter(true, p_action.skill);
}

void SoccerGameController::DoEndAim(GameActionDAO& p_action) {
    DbLog::Log("Aim End: " + p_action.user);
    if (const Player player = GetPlayer(p_action.user)) player->DisplayAimMeter(false, p_action.skill);
}

void SoccerGameController::DoSkill(GameActionDAO& p_action) {
    DbLog::Log(Text("Skill user: ", p_action.user, "   Skill num: ", p_action.skill));
    if (const Player player = Actor(p_action)) player->CastSkill(p_action.skill);
}

void SoccerGameController::DoSuperKick(GameActionDAO& p_action) {
    DbLog::Log(Text("Skill user: ", p_action.user, "  Super Kick"));
    // Runs the same routine as a normal kick, so the swing and the pick-up lock are alike; only
    // the force call, sound and effect differ.
    if (const Player player = Actor(p_action)) player->SuperBallKick(p_action.force);
}

void SoccerGameController::DoSwap(GameActionDAO& p_action) {
    constexpr float DISC_SECONDS = 0.2f;  // for which the disc flies on
    DbLog::Log(Text("Skill user: ", p_action.hitUser, " Target: ", p_action.target, " SWAP! "));
    const Player owner = GetPlayer(p_action.hitUser), target = GetPlayer(p_action.target);
    if (!owner || !target) return;
    owner->EndSkill(SKILL_SWAP_DISC, DISC_SECONDS);
    // The owner's place must be kept before the first MoveTo overwrites it. With the owner at x =
    // 3 and the target at x = -5, the owner goes to -5 and the target to 3; without the copy, both
    // would end at -5.
    const Vector3 place = owner->object().position();
    owner->MoveTo(target->object().position());
    target->MoveTo(place);
    effects->SwapEffect(owner->object(), target->object());
    Audio::Play("dari_soccer_useskill_virtualswap");
}

void SoccerGameController::DoStun(GameActionDAO& p_action) {
    DbLog::Log(Text("Skill user: ", p_action.hitUser, " Target: ", p_action.target, " STUN! "));
    const Player owner = GetPlayer(p_action.hitUser), target = GetPlayer(p_action.target);
    // Comes before the check for a target, so that a disc that hit nobody is removed too.
    if (owner) owner->EndSkill(SKILL_STUN_DISC);
    if (!owner || !target) return;  // without a target, the disc has met its second wall
    Audio::Play("dari_soccer_stundischit", &owner->object());
    effects->StunDiscHitEffect(target->object(), p_action.force);
    // The force carries the length of the stun in seconds. A player who is already stunned keeps
    // their first stun, although the sound and effect still play.
    target->StopMovement(p_action.force);
}

void SoccerGameController::DoTeleport(GameActionDAO& p_action) {
    constexpr float DISC_SECONDS = 0.5f;  // for which the disc stays where it has arrived
    DbLog::Log(Text("Skill user: ", p_action.hitUser, " TELEPORT! "));
    const Player player = GetPlayer(p_action.hitUser);
    if (!player) return;
    player->EndSkill(SKILL_TELEPORT_DISC, DISC_SECONDS);
    effects->TeleportEffect(player->object());
    Audio::Play("dari_soccer_playerreappear");
}

// ---- Decisions of the host

void SoccerGameController::DoPickUpBall(GameActionDAO& p_action) {
    const Player owner = GetPlayer(p_action.hitUser);
    // A pick-up that arrives while the ball is out of play must not attach it to anyone.
    if (!owner || !inPlay) return;
    DbLog::Log("User Pick-Up: " + p_action.hitUser);
    // One pass both gives the ball to the owner and clears everyone else, so two players never
    // hold it at once.
    for (const Player& player : allPlayers()) player->ballControl->ballPossesion = player == owner;
    // The target is only a flag here: what counts is whether it is filled in, not whom it names.
    ballscript->SetBallParent(owner->ballControl->object(), *owner, !p_action.target.empty());
}

void SoccerGameController::DoSteal(GameActionDAO& p_action) {
    constexpr float CHEER_CHANCE = 0.1f;
    DbLog::Log(" stolen from " + p_action.target);
    if (Random::Float(0, 1) <= CHEER_CHANCE) Audio::Play("dari_soccer_crowdcheer");
    const Player stealer = GetPlayer(p_action.hitUser), victim = GetPlayer(p_action.target);
    if (!stealer || !victim || stealer == victim) return;
    ++stealer->steals;
    // Stops the victim's kick as well, so a swing still in its first 0.25 seconds no longer sends
    // the ball off. The stealer only gets the count and the sound here; DoPickUpBall sets
    // possession.
    victim->OnBallSteal();
    Audio::Play("dari_soccer_steal", &stealer->object());
}

void SoccerGameController::DoWallEffect(GameActionDAO& p_action) {
    DbLog::Log("Wall collision " + p_action.user);
    effects->WallCollideEffect(ballscript->object(), p_action.force);
    Audio::Play("dari_soccer_forcefield_opt2", &ballscript->object());
}

void SoccerGameController::DoServerCheck(GameActionDAO& p_action) { DbLog::Log(Text("Server Time:  ", p_action.force)); }

void SoccerGameController::DoSetHost(GameActionDAO& p_action) {
    DbLog::Log("SET HOST: " + p_action.hitUser);
    // Goes through all players so that the previous host loses the mark in the same pass.
    for (const Player& player : allPlayers()) player->isFirstPlayer = player->userData->username == p_action.hitUser;
}

}  // namespace game::goalmatch
