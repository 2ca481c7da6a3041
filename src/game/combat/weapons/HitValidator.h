#pragma once

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "game/combat/weapons/BulletController.h"

namespace game {

// Records the positions of an object in the last second, since players with a slow connection still see it there.
class PositionHistory : public Component {
    EXPOSE(PositionHistory, Component)
public:
    std::deque<Vector3> positions;  // one for each physics step

    void OnPhysicsStep() override;
};

// Lag compensation. Players see each other a little late, so each client judges its own player's shots, and those of enemies at its player. It
// reports hits to the client that keeps the target's health. That client accepts a report only if its own copy of the shot passes near a recent
// position of the target, and limits the damage to that of such a shot. Targets need a PositionHistory.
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
        Vector3 start, end;  // the path that it has covered so far
        float damage = 0, blastRadius = 0;
        double time = 0;  // when the end of the path was updated
        std::map<const SceneObject*, Hits> hits;
    };
    struct HitReport {
        std::string shooter;
        Ref<SceneObject> target;
        float damage = 0;
        double time = 0;
        Callback<void()> onValid;
    };

    void FollowShots();
    bool IsValid(const HitReport& p_report);
    static bool HasPassed(const Shot& p_shot, const SceneObject& p_target);

    std::vector<Shot> shots;
    std::vector<HitReport> reports;  // waiting reports, since one may arrive before the copy of its shot has flown as far
};

}  // namespace game
