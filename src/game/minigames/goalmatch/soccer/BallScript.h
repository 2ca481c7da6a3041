#pragma once

#include "engine/physics/Physics.h"
#include "game/minigames/goalmatch/common/MatchSyncBody.h"

namespace game::goalmatch {

class SoccerPlayerBaseController;

// The ball. It is free, held by a player, super for two seconds after a super kick, or scored until the next kick-off. All clients simulate it, but
// only the host's ball decides.
class BallScript : public Component {
    EXPOSE(BallScript, Component, rb, discCollider, remoteLayer, normalTrail, superTrail, skin)
public:
    Callback<void()> OnRedTeamGoal, OnBlueTeamGoal;  // the team that has scored
    Callback<void(float p_degrees)> OnWallCollision;

    Ref<RigidBody> rb;
    Ref<CapsuleCollider> discCollider;
    LayerMask remoteLayer;  // the layers of players, whom a super ball passes through
    Ref<SceneObject> normalTrail, superTrail;
    Ref<SceneObject> skin;  // rolls
    Ref<MatchSyncBody> syncTransform;

    bool onPlayerPossesion = false;                       // somebody holds the ball, or nobody may take it yet
    Ref<SoccerPlayerBaseController> lastPlayerPossesion;  // the last holder, who gets the goal
    bool isSuperBall = false, hasScored = false;
    bool onSaveZone = false;  // the ball is free in front of a goal
    bool isHost = false;
    float normalDrag = 0;  // outside the goals

    static Ref<BallScript> Of(const Collider& p_collider);  // null if the collider is not the ball's

    void AddSyncTransform(std::string_view p_id);
    void SetHost(bool p_isHost);

    void Reset();
    void SetBallParent(SceneObject& p_holder, SoccerPlayerBaseController& p_player, bool p_isSaved);
    bool IsSavedBy(const SoccerPlayerBaseController& p_player) const;  // whether it counts as a save if this player takes the ball now
    void BallRelease();
    void ApplyForce(float p_force, float p_height);  // forward and up, as the ball is turned
    void SuperBall();
    void NormalBall();
    void StopSpin();
    void EnableCollider(bool p_isTrigger);
    void Trap();  // called when the local player has run into the ball, before the host says whose it is

    void OnCreate() override { normalDrag = rb->drag; }
    void OnLateFrame() override;
    void OnTriggerBegin(Collider& p_other) override { OnTriggerStay(p_other); }
    void OnTriggerStay(Collider& p_other) override;
    void OnTriggerEnd(Collider& p_other) override;
    void OnCollisionBegin(const Collision& p_collision) override;

private:
    void Free();
    void SetSuper(bool p_isSuper);
    void Follow();
    Vector3 StopAtWall(const Vector3& p_place) const;
    void Roll();
    void Glide(const Vector3& p_step);
    void ShowTrail(bool p_isNormal, bool p_isSuper);
    bool isHeld() const { return onPlayerPossesion && !isSuperBall; }

    Ref<SceneObject> holder;  // the ball follows this object while it is held
    Vector3 lastPosition;
    Vector3 behind;     // from the ball to where it is shown
    float dribble = 0;  // metres run with the ball
};

// The place of the ball in front of a player. It reports when the ball comes near enough to be taken.
class BallControl : public Component {
    EXPOSE(BallControl, Component, pickUpCollider)
public:
    Callback<void()> OnBallPossesion, OnBallRelease;  // the ball was touched; the ball was lost

    Ref<CapsuleCollider> pickUpCollider;
    Ref<BallScript> ball;
    Ref<SoccerPlayerBaseController> player;
    bool ballPossesion = false;

    bool HasTheBall() const { return ballPossesion; }
    void SetPossesion(bool p_has);
    void StealBall();  // takes the ball from its holder
    void KickForce(float p_force);
    void SuperKick(float p_force);
    void StopBallSpin();
    void EnablePickUpCollider(bool p_enable) { pickUpCollider->enabled = p_enable; }

    void OnTriggerBegin(Collider& p_other) override;
    void OnTriggerStay(Collider& p_other) override;
};

// The ball control of another player's copy.
class RemoteBallControl : public BallControl {
    EXPOSE(RemoteBallControl, BallControl)
};

// The net of a goal, which slows the ball down.
class GoalNet : public Component {
    EXPOSE(GoalNet, Component)
public:
    void OnTriggerBegin(Collider& p_other) override;
    void OnTriggerEnd(Collider& p_other) override;
};

class SoccerBouncePad : public Component {
    EXPOSE(SoccerBouncePad, Component)
public:
    void OnCollisionBegin(const Collision& p_collision) override;
};

}  // namespace game::goalmatch
