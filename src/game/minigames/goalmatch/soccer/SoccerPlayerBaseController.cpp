#include "game/minigames/goalmatch/soccer/SoccerPlayerBaseController.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/minigames/goalmatch/soccer/SoccerEffects.h"
#include "game/minigames/goalmatch/soccer/SoccerSkills.h"
#include "game/net/SFSManager.h"

namespace game::goalmatch {

REGISTER(SoccerCharacterController)
REGISTER(SoccerCharacterLocomotion)
REGISTER(SoccerMeterScript)
REGISTER(SoccerPlayerBaseController)

void SoccerCharacterController::Set(NameHash p_parameter, bool p_value) {
    if (isModelLoaded()) modelController->animator->SetBool(p_parameter, p_value);
}

// ---- Aim displays

void SoccerMeterScript::AddSyncTransform(const UserData& p_owner, std::string_view p_suffix) { Add(p_owner, p_suffix, true); }
void SoccerMeterScript::AddSyncTransformScale(const UserData& p_owner, std::string_view p_suffix) { Add(p_owner, p_suffix, false); }

void SoccerMeterScript::Add(const UserData& p_owner, std::string_view p_suffix, bool p_isRotation) {
    syncTransform = &SoccerSyncTransform::Sync(object(), p_owner, p_suffix);
    syncTransform->isSyncPos = false;
    syncTransform->isSyncRot = p_isRotation;
    syncTransform->isSyncScale = true;
}

void SoccerMeterScript::CallDestroy() {
    if (syncTransform) syncTransform->CallDestroy();
}

// ---- Setting up

void SoccerPlayerBaseController::Init() {
    user = userData;
    character->locomotion->speed.runningSpeed = movementSpeed;
    standingHeight = character->locomotion->collider->height;
    ballControl->player = this;
    ballControl->OnBallPossesion = {this, [this] { OnBallPickUp(*this); }};
    meterSync->AddSyncTransform(*userData, "meter");
    meterScaleSync->AddSyncTransformScale(*userData, "meter_scale");
    meterSync->object().SetActive(false);
}

void SoccerPlayerBaseController::SetTeam(TEAM_TYPE p_team, TEAM_TYPE p_opponent) {
    playerTeam = p_team;
    opposingTeam = p_opponent;
    for (const bool isRed : {true, false}) (isRed ? playerPointerRed : playerPointerBlue)->SetActive((playerTeam == TEAM_TYPE::RED_TEAM) == isRed);
}

void SoccerPlayerBaseController::SetName(const std::string& p_name) {
    PlayerBaseController::SetName(p_name);
    playerName = WithoutMarks(p_name);
}

void SoccerPlayerBaseController::AddSyncTransformPosition(const std::string& p_id, bool p_isSender, SFSSyncMode p_syncMode) {
    syncTransformPosition = AddSyncTransform<SoccerSyncPlayerTransform>(p_id, p_isSender, p_syncMode);
}

BaseCharacterSkills& SoccerPlayerBaseController::AddSkill(const SoccerSkillsVO& p_skill) {
    SceneObject& added = p_skill.skillTemplate->Instantiate(*skillContainer);
    added.SetLocalPlace({}, {}, Vector3::ONE);
    const Ref<BaseCharacterSkills> skill = skills.emplace_back(added.Get<BaseCharacterSkills>());
    skill->SetValues(*this);
    return *skill;
}

Ref<BaseCharacterSkills> SoccerPlayerBaseController::FindSkill(int p_skill) const {
    for (const Ref<BaseCharacterSkills>& skill : skills)
        if (skill->skillID == p_skill) return skill;
    return nullptr;
}

void SoccerPlayerBaseController::CallDestroy() {
    for (const Ref<SoccerMeterScript>& meter : object().GetAllInChildren<SoccerMeterScript>()) meter->CallDestroy();
    PlayerBaseController::CallDestroy();
}

// ---- Places

void SoccerPlayerBaseController::SetToStartPosition() {
    MoveTo(startPosition->position());
    object().SetRotation(startPosition->rotation());
}

// The nearest place where the others can reach the player: within the force field, and not behind the bounce pads, which cut off the corners.
static Vector3 FindOnPitch(const Vector3& p_place) {
    constexpr float HALF_LENGTH = 17, HALF_WIDTH = 12.6f, TO_PADS = 19.2f;  // metres from the middle
    const Vector3 place{std::clamp(p_place.x, -HALF_LENGTH, HALF_LENGTH), p_place.y, std::clamp(p_place.z, -HALF_WIDTH, HALF_WIDTH)};
    const Vector3 corner = Vector3{std::copysign(1.f, place.x), 0, std::copysign(1.f, place.z)}.normalized();
    return place - corner * std::max(0.f, Dot(place, corner) - TO_PADS);
}

void SoccerPlayerBaseController::MoveTo(const Vector3& p_position) {
    object().SetPosition(FindOnPitch(p_position));
    locomotion()->StopMovement(true);
    if (isMe()) syncTransformPosition->ForceSyncData();
    else StartRoutine(_Follow());
}

// Ignores position updates for a moment: until their client has heard of the move, it still sends where the player was before.
Routine SoccerPlayerBaseController::_Follow() {
    constexpr float SHORTEST = 0.3f, RECORD_SECONDS = 0.1f;
    syncTransformPosition->enabled = false;
    co_await Seconds(std::max(SHORTEST, 2 * SFSManager::LatencyFrom(userData->sfsUser) + RECORD_SECONDS));
    syncTransformPosition->enabled = true;
}

void SoccerPlayerBaseController::Reset() {
    for (const char* action : {"_Kick", "_Slide", "_Stun"}) StopRoutine(action);
    isSliding = hasStolen = false;
    locomotion()->SetLockMovement(false, false);
    soccerAnimator().isStunned(false);
    ballControl->SetPossesion(false);
    ballControl->EnablePickUpCollider(true);
    DisplayAimMeter(false, KICK_AIM);
    for (const Ref<BaseCharacterSkills>& skill : skills) DisplayAimMeter(false, skill->skillID);
}

void SoccerPlayerBaseController::OnFrame() {
    constexpr float STANDING = 0.3f;  // metres per second
    soccerAnimator().isMoving(locomotion()->rigid->velocity.flat().length() > STANDING);
}

// A body that runs would turn back at its next physics step.
void SoccerPlayerBaseController::Face(const Quaternion& p_rotation) {
    object().SetRotation(p_rotation);
    locomotion()->rigid->TurnTo(p_rotation);
}

void SoccerPlayerBaseController::BreakOff() {
    isSliding = false;
    locomotion()->SetLockMovement(false, false);
}

// ---- Kicks

void SoccerPlayerBaseController::BallKick(float p_force) { lastRoutine = StartRoutine(_Kick(p_force, false)); }
void SoccerPlayerBaseController::SuperBallKick(float p_force) { lastRoutine = StartRoutine(_Kick(p_force, true)); }

Routine SoccerPlayerBaseController::_Kick(float p_force, bool p_isSuper) {
    constexpr float SWING = 0.25f, EFFECT = 0.15f, FOLLOW_THROUGH = 1;
    locomotion()->isLockRotation = true;  // the ball flies where the player looks now
    ballControl->EnablePickUpCollider(false);
    ballControl->StopBallSpin();
    soccerAnimator().BallKickAnim();
    co_await Seconds(SWING);
    locomotion()->isLockRotation = false;
    if (p_isSuper) ballControl->SuperKick(p_force);
    else ballControl->KickForce(p_force);
    ballControl->SetPossesion(false);
    if (!p_isSuper) Audio::Play("dari_soccer_pass", &object());
    co_await Seconds(EFFECT);
    if (p_isSuper) effects->SuperKickEffect(object());
    co_await Seconds(FOLLOW_THROUGH - EFFECT);
    ballControl->EnablePickUpCollider(true);
    OnKicked();
}

void SoccerPlayerBaseController::OnBallSteal() {
    lastRoutine.Stop();
    locomotion()->isLockRotation = false;
    ballControl->EnablePickUpCollider(true);
    hasStolen = true;  // their own slide must not take it back at once
    ballControl->SetPossesion(false);
    OnKicked();
}

// ---- Slides

static constexpr float SLIDE_SECONDS = 0.9f;

// With some latency, the next slide of another client's player arrives while this copy still gets up from the last one.
void SoccerPlayerBaseController::Tackle() {
    if (isSliding && slideTime < SLIDE_SECONDS) return;
    StopRoutine("_Slide");
    lastSlide = StartRoutine(_Slide());
}

// The player can still take the ball while they get up.
Routine SoccerPlayerBaseController::_Slide() {
    constexpr float GETTING_UP = 0.5f;
    hasStolen = false;
    isSliding = true;
    slideTime = 0;
    soccerAnimator().SlideAnim();
    locomotion()->SetLockMovement(true, true);
    Audio::Play("dari_soccer_slide", &object());
    co_await Seconds(SLIDE_SECONDS + GETTING_UP);
    if (isSliding) BreakOff();
    OnSlid();
}

void SoccerPlayerBaseController::OnPhysicsStep() {
    ControlCapsuleHeight();
    if (!isSliding) return;
    constexpr float SLOWING = 1.1f;  // of the speed in a second
    slideTime += Clock::PHYSICS_STEP;
    const Ref<RigidBody> body = locomotion()->rigid;
    if (isMe() && slideTime < SLIDE_SECONDS)
        body->velocity = object().forward() * (slideSpeed * (1 - SLOWING * slideTime)) + Vector3{0, body->velocity.y, 0};
    CheckSteal();
}

// The player lies on the ground in a slide, and stands up gradually.
void SoccerPlayerBaseController::ControlCapsuleHeight() {
    constexpr float LYING = 0.8f, RISING = 2;  // metres; metres per second
    CapsuleCollider& capsule = *locomotion()->collider;
    const float height = isSliding && slideTime < SLIDE_SECONDS ? LYING : std::min(capsule.height + RISING * Clock::PHYSICS_STEP, standingHeight);
    if (height == capsule.height) return;
    capsule.height = height;
    capsule.center = Vector3::UP * (height / 2);
}

// A player who slides into an opponent's ball takes it, but only once in each slide.
void SoccerPlayerBaseController::CheckSteal() {
    constexpr float REACH = 0.8f;  // metres
    const Ref<BallScript> ball = ballControl->ball;
    if (hasStolen || !ball->isHost || !ball->onPlayerPossesion || ball->isSuperBall) return;
    if (Distance(ball->object().position(), ballControl->object().position()) > REACH) return;
    const Ref<SoccerPlayerBaseController> victim = ball->lastPlayerPossesion;
    if (!victim || victim->playerTeam == playerTeam || !victim->HasTheBall()) return;
    if (!isMe()) DbLog::Log("Remote Player stealing");
    hasStolen = true;
    OnPlayerSteal(*this, *victim);
}

// ---- Stuns, skills and their aim displays

// Stuns the player for a while, which also ends a slide. A player who is stunned gets up as if they had been hit only once.
void SoccerPlayerBaseController::StopMovement(float p_seconds) {
    if (lastStun.isRunning()) return;
    StopRoutine("_Slide");
    isSliding = false;
    lastStun = StartRoutine(_Stun(p_seconds));
}

Routine SoccerPlayerBaseController::_Stun(float p_seconds) {
    soccerAnimator().isStunned(true);
    locomotion()->SetLockMovement(true, true);
    locomotion()->rigid->velocity = {};
    co_await Seconds(p_seconds);
    locomotion()->SetLockMovement(false, false);
    soccerAnimator().isStunned(false);
    OnRecovered();
}

void SoccerPlayerBaseController::CastSkill(int p_skill) {
    if (const Ref<BaseCharacterSkills> skill = FindSkill(p_skill)) skill->InstantiateSkill();
}

void SoccerPlayerBaseController::EndSkill(int p_skill, float p_seconds) {
    if (const Ref<BaseCharacterSkills> skill = FindSkill(p_skill)) skill->EndSkill(p_seconds);
}

void SoccerPlayerBaseController::DisplayAimMeter(bool p_show, int p_aim) {
    if (p_aim == KICK_AIM) meterSync->object().SetActive(p_show);
    else if (const Ref<BaseCharacterSkills> skill = FindSkill(p_aim)) skill->aimDisplay->object().SetActive(p_show);
}

}  // namespace game::goalmatch
