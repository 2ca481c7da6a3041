#pragma once

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "game/combat/weapons/BulletController.h"

namespace game {

// Where an object has been in the last second: what players with a slow connection still see of it.
class PositionHistory : public Component {
    EXPOSE(PositionHistory, Component)
public:
    std::deque<Vector3> positions;  // one for each physics step

    void OnPhysicsStep() override;
};

// Lag compensation. Everybody sees the others a little late, so each client judges its own player's shots, and those of enemies at its player. It
// reports hits to the client that keeps the target's health. There a report counts only if this client's copy of the shot passes near a place where
// the target has just been, and for no more damage than such a shot does. Targets need a PositionHistory.
class HitValidator : public Component {
    EXPOSE(HitValidator, Component)
public:
    void Report(const std::string& p_shooter, SceneObject& p_target, float p_damage, const Callback<void()>& p_onValid);

    void OnPhysicsStep() override;

private:
    struct Hits {
        int count = 0;
        float damage = 0;
    };
    struct Shot {
        Ref<BulletController> bullet;
        std::string owner;
        LayerMask walls;
        Vector3 start, end;  // of its way so far
        float damage = 0, blastRadius = 0;
        float time = 0;  // at which it was last there
        std::map<const SceneObject*, Hits> hits;
    };
    struct HitReport {
        std::string shooter;
        Ref<SceneObject> target;
        float damage = 0, time = 0;
        Callback<void()> onValid;
    };

    void FollowShots();
    bool IsValid(const HitReport& p_report);
    static bool HasPassed(const Shot& p_shot, const SceneObject& p_target);

    std::vector<Shot> shots;
    std::vector<HitReport> reports;  // a report may arrive before the copy of its shot has flown as far
};

}  // namespace game
