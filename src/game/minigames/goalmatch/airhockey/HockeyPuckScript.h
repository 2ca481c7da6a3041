#pragma once

#include "game/minigames/goalmatch/airhockey/HockeyPlayers.h"
#include "game/minigames/goalmatch/common/MatchSyncBody.h"

namespace game::goalmatch {

// The puck. All clients simulate it; goals, touches and power-ups are decided by the host's.
class HockeyPuckScript : public Component {
    EXPOSE(HockeyPuckScript, Component, rb, maxVelocity, wallEffects, bumperEffects, halfWidth, halfLength, goalHalfWidth)
public:
    Callback<void(Ref<HockeyPlayerBaseController> p_lastTouch)> OnRedTeamGoal, OnBlueTeamGoal;  // the side that has scored
    Callback<void(HockeyPlayerBaseController&, POWERUPS)> OnPowerupActivate;

    Ref<RigidBody> rb;
    float maxVelocity = 3;  // metres per second
    Ref<SceneObject> wallEffects, bumperEffects;
    float halfWidth = 0.6f, halfLength = 1.1f, goalHalfWidth = 0.2f;  // the limits for the middle of the puck
    Ref<MatchSyncBody> syncTransform;
    Ref<HockeyPlayerBaseController> lastPlayerTouch;
    Vector3 lastFrameVelocity;
    bool isHost = false;

    void AddSyncTransform(std::string_view p_id);
    void SetHost(bool p_isHost);
    void Reset(const Vector3& p_position);
    void BounceOnWall(const Vector3& p_normal);  // loses no speed

    void OnPhysicsStep() override;
    void OnCollisionBegin(const Collision& p_collision) override;
    void OnTriggerBegin(Collider& p_other) override;

private:
    bool IsInGoalMouth() const;
    bool IsInReach() const;
    Vector3 middleOfHalf() const;
    void KeepOnTable();
    void ShowHit(const Ref<SceneObject>& p_effect) const;
};

// A side of the table.
class HockeyWallCollision : public Component {
    EXPOSE(HockeyWallCollision, Component)
public:
    void OnCollisionBegin(const Collision& p_collision) override;
};

}  // namespace game::goalmatch
