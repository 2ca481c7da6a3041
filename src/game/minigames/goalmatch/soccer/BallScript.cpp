#include "game/minigames/goalmatch/soccer/BallScript.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/minigames/goalmatch/soccer/SoccerPlayerBaseController.h"

namespace game::goalmatch {

REGISTER(BallScript)
REGISTER(BallControl)
REGISTER(RemoteBallControl)
REGISTER(GoalNet)
REGISTER(SoccerBouncePad)

static constexpr const char *TAG_RED_GOAL = "RedTeamGoal", *TAG_BLUE_GOAL = "BlueTeamGoal", *TAG_SAVE_ZONE = "Pickup", *TAG_WALL = "BLOCK";

Ref<BallScript> BallScript::Of(const Collider& p_collider) { return p_collider.bodyObject().Get<BallScript>(); }

void BallScript::AddSyncTransform(std::string_view p_id) {
    syncTransform = object().Get<MatchSyncBody>();
    syncTransform->SetUp(p_id);
}

void BallScript::SetHost(bool p_isHost) {
    if (p_isHost && !isHost) syncTransform->BecomeHost();
    isHost = p_isHost;
}

// ---- Its phases

void BallScript::Reset() {
    CancelCalls();
    Free();
    SetSuper(false);
    onPlayerPossesion = hasScored = onSaveZone = false;
    lastPlayerPossesion = nullptr;
    rb->velocity = rb->angularVelocity = {};
    rb->drag = normalDrag;
    syncTransform->TrustOwn();  // or the host's last records would put the ball back into the goal
    ShowTrail(false, false);
}

void BallScript::Free() {
    holder = nullptr;
    rb->isKinematic = false;
    EnableCollider(false);
}

void BallScript::SetBallParent(SceneObject& p_holder, SoccerPlayerBaseController& p_player, bool p_isSaved) {
    if (hasScored) return;
    CancelCalls();
    holder = &p_holder;
    onPlayerPossesion = true;
    SetSuper(false);
    rb->isKinematic = true;
    EnableCollider(true);
    if (p_isSaved) {
        ++p_player.saves;
        Audio::Play("dari_soccer_save", &object());
        Audio::Play("dari_soccer_crowdcheer");
    } else if (const auto last = lastPlayerPossesion; last && last->playerTeam == p_player.playerTeam) {
        Audio::Play("dari_soccer_receive", &object());
    }
    onSaveZone = false;
    lastPlayerPossesion = &p_player;
    ShowTrail(false, false);
}

// A team saves the ball in front of its own goal, which is on the side where it starts.
bool BallScript::IsSavedBy(const SoccerPlayerBaseController& p_player) const {
    const bool isShot = lastPlayerPossesion && lastPlayerPossesion->playerTeam != p_player.playerTeam;
    return isShot && onSaveZone && p_player.startPosition && p_player.startPosition->position().x * object().position().x > 0;
}

void BallScript::BallRelease() {
    DbLog::Log("BALL RELEASE");
    Free();
    onPlayerPossesion = false;
    ShowTrail(true, false);
}

// Kicks of others are heard late: the host's records make up for that from the start, and not in the middle of the flight.
void BallScript::ApplyForce(float p_force, float p_height) {
    rb->AddOwnForce({0, p_height, p_force}, ForceMode::IMPULSE);
    if (lastPlayerPossesion && lastPlayerPossesion->isMe()) syncTransform->TrustOwn();
}

void BallScript::SuperBall() {
    constexpr float SUPER_SECONDS = 2;
    Free();
    SetSuper(true);  // a super ball still counts as held, so that nobody can take it
    ShowTrail(false, true);
    CallLater(SUPER_SECONDS, Call<&BallScript::NormalBall>(this));
}

void BallScript::NormalBall() {
    if (!isSuperBall) return;
    SetSuper(false);
    onPlayerPossesion = false;
    ShowTrail(true, false);
}

// A super ball passes through players, and bounces off everything else.
void BallScript::SetSuper(bool p_isSuper) {
    isSuperBall = p_isSuper;
    for (int layer = 0; layer < 32; ++layer)
        if (remoteLayer.Has(layer)) Physics::IgnoreLayersInScene(object().layer, layer, p_isSuper);
}

void BallScript::ShowTrail(bool p_isNormal, bool p_isSuper) {
    normalTrail->SetActive(p_isNormal);
    superTrail->SetActive(p_isSuper);
}

void BallScript::StopSpin() {
    if (holder) object().SetRotation(holder->rotation());
}

void BallScript::EnableCollider(bool p_isTrigger) { discCollider->isTrigger = p_isTrigger; }

void BallScript::Trap() {
    if (isHost || onPlayerPossesion || hasScored) return;
    rb->velocity = {};
    syncTransform->TrustOwn();
}

// ---- Each step

void BallScript::OnLateFrame() {
    if (isHeld()) Follow();
    Roll();
}

// Moves the ball with its holder: it runs a little ahead of the feet and comes back to them. It stays on the pitch, since no kick would bring it back
// from behind the goal line or the force field, and copies of players with a slow connection run farther than they do.
void BallScript::Follow() {
    constexpr float TOUCH_EVERY = 1.6f, AHEAD = 0.14f;         // metres
    constexpr float HALF_LENGTH = 17.5f, HALF_WIDTH = 12.85f;  // metres; up to the goal lines and the force field
    if (!holder) return BallRelease();
    const Vector3 offset = holder->position() - lastPosition;
    if (offset.length() < 0.5f) dribble += offset.length();
    const float touch = AHEAD * std::abs(std::sin(dribble * 3.14159f / TOUCH_EVERY));
    const Vector3 place = StopAtWall(holder->position() + holder->forward() * touch);
    object().SetPlace({std::clamp(place.x, -HALF_LENGTH, HALF_LENGTH), place.y, std::clamp(place.z, -HALF_WIDTH, HALF_WIDTH)}, holder->rotation());
}

// Keeps the ball on its holder's side of a barrier, or a kick from close up would go through it.
Vector3 BallScript::StopAtWall(const Vector3& p_place) const {
    constexpr float SLACK = 0.9f;  // of the radius, so that the ground does not count
    const Vector3 player = lastPlayerPossesion->object().position(), from{player.x, p_place.y, player.z}, way = p_place - from;
    const MatchSyncBody& body = *syncTransform;
    const Hit wall = Physics::CastSphere({from, way.normalized()}, body.radius * SLACK, way.length(), body.obstacles, Triggers::IGNORE);
    return wall ? from + way.normalized() * wall.distance : p_place;
}

void BallScript::Roll() {
    const Vector3 step = object().position() - std::exchange(lastPosition, object().position()), offset = step.flat();
    Glide(step);
    if (offset.length() < 0.001f || offset.length() > 2) return;
    const float degrees = offset.length() / discCollider->radius * DEGREES;
    skin->SetRotation(Quaternion::About(Cross(Vector3::UP, offset.normalized()), degrees) * skin->rotation());
}

// Shows the ball on its way to where the host has put it, such as to the feet of a player who took it a moment ago.
void BallScript::Glide(const Vector3& p_step) {
    constexpr float LEAP = 1.5f, FARTHEST = 8;  // metres; from farther off it is put down for a kick-off
    constexpr float SPEED = 15;                 // the part of the way that is covered in a second
    const float length = p_step.length();
    if (length > LEAP + rb->velocity.length() * Clock::delta()) behind = length < FARTHEST ? behind - p_step : Vector3();
    behind *= std::exp(-SPEED * Clock::delta());
    skin->SetPosition(object().position() + behind);
}

// ---- Collisions

// A ball that lies in the goal still scores when this client becomes the host, and one that is kicked in front of a goal can be saved there, too.
void BallScript::OnTriggerStay(Collider& p_other) {
    const std::string& tag = p_other.object().tag;
    if (!hasScored && !onPlayerPossesion && tag == TAG_SAVE_ZONE) onSaveZone = true;
    if (!isHost || hasScored || isHeld() || (tag != TAG_RED_GOAL && tag != TAG_BLUE_GOAL)) return;
    hasScored = true;
    if (tag == TAG_BLUE_GOAL) OnRedTeamGoal();
    else OnBlueTeamGoal();
}

void BallScript::OnTriggerEnd(Collider& p_other) {
    if (p_other.object().tag == TAG_SAVE_ZONE) onSaveZone = false;
}

void BallScript::OnCollisionBegin(const Collision& p_collision) {
    if (isHost && p_collision.other.object().tag == TAG_WALL) OnWallCollision(std::atan2(p_collision.normal.x, p_collision.normal.z) * DEGREES);
}

// ---- The ball control of a player

void BallControl::SetPossesion(bool p_has) {
    if (std::exchange(ballPossesion, p_has) && !p_has) OnBallRelease();
}

void BallControl::StealBall() {
    if (!ball || !ball->onPlayerPossesion) return;
    OnBallPossesion();
    ballPossesion = true;
    DbLog::Log("STEAL");
}

static constexpr float KICK_HEIGHT = 5;  // of the impulse

void BallControl::KickForce(float p_force) {
    if (!ballPossesion) return;
    ball->BallRelease();
    ball->ApplyForce(p_force, KICK_HEIGHT);
}

void BallControl::SuperKick(float p_force) {
    if (!ballPossesion) return;
    ball->SuperBall();
    ball->ApplyForce(p_force, KICK_HEIGHT);
}

void BallControl::StopBallSpin() {
    if (ball) ball->StopSpin();
}

void BallControl::OnTriggerBegin(Collider& p_other) {
    if (const Ref<BallScript> touched = BallScript::Of(p_other); touched && player->isMe()) touched->Trap();
    OnTriggerStay(p_other);
}

// Contacts that last count, too, since the ball may have been in reach before it was free.
void BallControl::OnTriggerStay(Collider& p_other) {
    const Ref<BallScript> touched = BallScript::Of(p_other);
    if (touched && touched->isHost && !ballPossesion && !touched->onPlayerPossesion && !touched->hasScored) OnBallPossesion();
}

// ---- The pitch

static void SetInNet(const Collider& p_collider, bool p_isInNet) {
    if (const Ref<BallScript> ball = BallScript::Of(p_collider)) ball->rb->drag = p_isInNet ? 5 : ball->normalDrag;
}
void GoalNet::OnTriggerBegin(Collider& p_other) { SetInNet(p_other, true); }
void GoalNet::OnTriggerEnd(Collider& p_other) { SetInNet(p_other, false); }

void SoccerBouncePad::OnCollisionBegin(const Collision& p_collision) {
    if (BallScript::Of(p_collision.other)) Audio::Play("dari_soccer_bouncepad", &object());
}

}  // namespace game::goalmatch
