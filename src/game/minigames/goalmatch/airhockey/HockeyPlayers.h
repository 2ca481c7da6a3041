#pragma once

#include "engine/physics/Physics.h"
#include "engine/render/ParticleSystem.h"
#include "game/character/machine/MachinePlayerBaseController.h"
#include "game/minigames/framework/match/MatchGameController.h"
#include "game/minigames/goalmatch/common/MatchTeams.h"

namespace game::goalmatch {

enum class POWERUPS { NONE, SHIELD, TRANSFORM, BUMPER };

// One half of the table, with what power-ups can put there.
class HockeyZoneController : public Component {
    EXPOSE(HockeyZoneController, Component, bumpers, shield, goalEffect, winEffect, bumperDespawn)
public:
    Ref<SceneObject> bumpers, shield;
    Ref<ParticleSystem> goalEffect, winEffect;
    std::vector<Ref<ParticleSystem>> bumperDespawn;

    void EnableShield(bool p_enable) { shield->SetActive(p_enable); }
    void EnableBumpers(bool p_enable);
    void PlayGoalEffect() { goalEffect->Play(); }
    void PlayWinEffect() { winEffect->Play(); }
};

// Where a player wants their mallet to be. The mallet of each client follows it.
class HockeyTargetSync : public SFSSyncTransform {
    EXPOSE(HockeyTargetSync, SFSSyncTransform)
};

// A player's mallet. It never leaves its half of the table, whatever its target does.
class HockeyPlayerBaseController : public MachinePlayerBaseController {
    EXPOSE(HockeyPlayerBaseController, MachinePlayerBaseController, redMallet, blueMallet, redTransform, blueTransform, targetTr, rb,
           transformBackEffect, shieldDuration, bumperDuration, transformdDuration)
public:
    static constexpr float REACH = 0.47f, REACH_AHEAD = 0.39f;  // metres from the middle of the zone, to the sides and back, and to the other zone

    Ref<SceneObject> redMallet, blueMallet, redTransform, blueTransform;  // the last two are the larger ones
    Ref<SceneObject> targetTr;
    Ref<RigidBody> rb;
    Ref<ParticleSystem> transformBackEffect;
    float shieldDuration = 5, bumperDuration = 5, transformdDuration = 5;  // seconds

    TEAM_TYPE playerTeam = TEAM_TYPE::NONE, opposingTeam = TEAM_TYPE::NONE;
    Ref<HockeyZoneController> zone;
    float startPosition = 0;  // along the table, in the space of the zone
    int goals = 0;

    void SetTeam(TEAM_TYPE p_team, TEAM_TYPE p_opponent);
    void SetZone(HockeyZoneController& p_zone, float p_startPosition);
    void AddSyncTransformTarget(const std::string& p_id, bool p_isSender);
    void Reset() override;

    void ActivatePower(POWERUPS p_power);  // lasts for its duration; the same power-up again does not prolong it
    void ActivateTransfrom(bool p_isLarge);
    void PlayWinEffect() { zone->PlayWinEffect(); }

    void CallDestroy() override;

    void OnPhysicsStep() override;

private:
    Routine _Power(POWERUPS p_power);
    void SwitchPower(POWERUPS p_power, bool p_isOn);
};

// The local player's mallet, which follows the finger that has taken hold of it.
class HockeyPlayerController : public HockeyPlayerBaseController {
    EXPOSE(HockeyPlayerController, HockeyPlayerBaseController, smoothedMoves, targetSpeed, playerMask, groundMask)
public:
    Ref<Camera> cam;
    bool smoothedMoves = true;
    int targetSpeed = 20;              // damping rate towards the finger, per second
    LayerMask playerMask, groundMask;  // of the mallet, and of the table
    bool canMove = false;

    void CanMove(bool p_canMove) { canMove = p_canMove; }

    void OnFrame() override;

private:
    bool IsOnMallet(const TouchPoint& p_touch) const;
    void Drag(const Ray& p_ray);
    Vector3 FindPush() const;

    int finger = Touches::NOBODY;  // the one that has touched the mallet, until it lifts
    bool isDragging = false;
};

class HockeyRemoteController : public HockeyPlayerBaseController {
    EXPOSE(HockeyRemoteController, HockeyPlayerBaseController)
};

}  // namespace game::goalmatch
