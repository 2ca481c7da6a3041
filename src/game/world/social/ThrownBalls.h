#pragma once

#include "engine/animation/Animator.h"
#include "engine/object/Clock.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/ParticleSystem.h"
#include "game/net/sync/SFSSyncTransform.h"
#include "game/world/objects/actions/WorldActionArea.h"

namespace game {

class WorldPlayerController;

// The base of the balls that players throw at each other in a realm. Physics moves a ball on its thrower's client, and the others follow
// its transform. WorldRoomProcess puts it into hands and lets it go.
class ThrownBall : public Component {
    EXPOSE(ThrownBall, Component, flightTime, rb, col, trail)
public:
    float flightTime = 0.5f;  // seconds from the hand to the target
    Ref<RigidBody> rb;
    Ref<SphereCollider> col;
    Ref<SceneObject> trail;  // seen during the flight
    Ref<WorldPlayerController> owner;
    Ref<SFSSyncTransform> syncTransform;
    bool isThrown = false, isHit = false;

    void AddSyncTransform(std::string_view p_id, bool p_isSender, SFSSyncMode p_syncMode);
    void SetOwner(const Ref<WorldPlayerController>& p_player) { owner = p_player; }
    void EnablePhysics(bool p_enable);
    void PutIntoHand(const WorldPlayerController& p_player, HumanBone p_hand, const Vector3& p_position);
    void LeaveHand(WorldPlayerController& p_thrower);  // throws the ball into the air

    // Returns the initial velocity with which a ball gets from p_origin to p_target in p_seconds.
    static Vector3 CalculateVelocty(const Vector3& p_target, const Vector3& p_origin, float p_seconds);

protected:
    void Launch(const Vector3& p_velocity);
    bool CheckTap();  // whether the world was tapped; the touch has to begin while the ball is there, and a longer one turns the camera

private:
    Ref<Collider> throwerBody;  // which the ball passes through
    bool isTouched = false;
};

// The ball of a game of catch. It passes between its owner, who began the game, and the players who have joined. The local player's catches and
// throws are predicted. Which of them count is settled in the order in which the server relays them, the same on all clients.
class BaseballController : public ThrownBall {
    EXPOSE(BaseballController, ThrownBall, hit_effect, catch_effect)
public:
    static constexpr Vector3 leftHandPosition{-0.0733f, 0.0528f, -0.1026f}, rightHandPosition{0.0487f, -0.0342f, -0.0925f};

    Ref<ParticleSystem> hit_effect, catch_effect;
    Ref<WorldPlayerController> lastPlayerTouch;
    Ref<WorldPlayerController> receiver;      // whom it is thrown to
    Ref<WorldPlayerController> settledTouch;  // who has caught or thrown it last, in the server's order; null if anybody may be next
    bool isJoined = false;                    // a game is on
    Vector3 baseballTarget{};                 // the point that the ball is thrown to

    void Reset();
    void EnableBallCollision(bool p_enable) { col->isTrigger = !p_enable; }
    void SetToRightHand(const WorldPlayerController& p_player) { PutIntoHand(p_player, HumanBone::RIGHT_HAND, rightHandPosition); }
    void SetToLeftHand(const WorldPlayerController& p_player);
    void DisableTrail() { trail->SetActive(false); }
    void ThrowTo(WorldPlayerController& p_player);  // throws only if the local player has the ball
    void LaunchProjectile();
    // Settles a relayed catch or throw, for which p_last had the ball before. Returns false if somebody else was first.
    bool Settle(WorldPlayerController& p_player, std::string_view p_last);
    void GiveTo(WorldPlayerController& p_player);                         // takes it from whoever has it
    Ref<WorldPlayerController> FindPartner(const Vector3& p_near) const;  // finds a partner of the player who has the ball

    void OnFrame() override;
    void OnCollisionBegin(const Collision&) override;

private:
    bool MayJoin(const WorldPlayerController& p_player) const;
    bool IsWithinReach(const WorldPlayerController& p_player) const;
    float flownFor = 0;  // seconds
    double settledAt = 0;
};

// A snowball: it flies to where its owner taps, and bursts on the first thing that it hits.
class SnowballController : public ThrownBall {
    EXPOSE(SnowballController, ThrownBall, snowballModel, snowballPuff, maxY)
public:
    Ref<SceneObject> snowballModel, snowballPuff;  // the second is a template
    float maxY = 5;                                // metres per second upwards; far targets are out of reach
    Vector3 target{};
    bool inThrowAnimation = false;

    void LaunchProjectile();

    void OnFrame() override;
    void OnCollisionBegin(const Collision&) override;

private:
    bool IsDoubleTap() const;
    void FollowThrower();
    void Burst();

    Vector3 lastPlace;
    float silence = 0;  // seconds since the thrower's client has last moved it
    double madeAt = Clock::realTime();
};

// A heap of snow: a tap puts a snowball into the hand of the local player, who has to stand near it.
class SnowballPickup : public WorldActionArea {
    EXPOSE(SnowballPickup, WorldActionArea, allowActionDisplay, isEnterTriggerAction, isSelectTriggerAction)
public:
    Ref<SceneObject> allowActionDisplay;  // seen while the player is near, and has their hands free
    bool isEnterTriggerAction = true, isSelectTriggerAction = true;

    using WorldActionArea::TriggerAction;
    void TriggerAction() override;
    void EventOnRelease(bool p_isPressed, bool p_inside) override;
    void OnFrame() override;

private:
    bool CanPickUp() const;
};

}  // namespace game
