#include "game/combat/weapons/HitValidator.h"

#include <algorithm>
#include <utility>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/combat/weapons/BulletManager.h"
#include "game/core/LayerHelper.h"

namespace game {

REGISTER(PositionHistory)
REGISTER(HitValidator)

static constexpr float MEMORY = 1;  // seconds

void PositionHistory::OnPhysicsStep() {
    positions.push_back(object().position());
    if (static_cast<float>(positions.size()) * Clock::PHYSICS_STEP > MEMORY) positions.pop_front();
}

void HitValidator::Report(const std::string& p_shooter, SceneObject& p_target, float p_damage, const Callback<void()>& p_onValid) {
    constexpr int MAX_COUNT = 20;  // for each shooter: a blast may hit all players and enemies. Each report costs ray casts until it is settled.
    if (std::ranges::count(reports, p_shooter, &HitReport::shooter) >= MAX_COUNT) return;
    reports.push_back({p_shooter, &p_target, p_damage, Clock::time(), p_onValid});
}

void HitValidator::OnPhysicsStep() {
    FollowShots();
    for (HitReport& report : std::exchange(reports, {})) {
        if (!report.target || Clock::time() - report.time > MEMORY) continue;
        if (IsValid(report)) report.onValid();
        else reports.push_back(std::move(report));
    }
}

static LayerMask WallsOf(const BulletController& p_bullet) {
    LayerMask walls = p_bullet.hitLayerMask;
    walls.Remove(LayerHelper::LAYER_PLAYER);
    walls.Remove(LayerHelper::LAYER_MAIN_PLAYER);
    return walls;
}

void HitValidator::FollowShots() {
    for (BulletController& bullet : LiveList(BulletManager::bullets())) {
        auto shot = std::ranges::find(shots, &bullet, [](const Shot& p_shot) { return p_shot.bullet.Get(); });
        if (shot == shots.end())
            shot = shots.insert(shot, {.bullet = &bullet,
                                       .owner = bullet.owner,
                                       .walls = WallsOf(bullet),
                                       .start = bullet.move.start,
                                       .damage = bullet.move.damage + bullet.move.areaDamage,
                                       .blastRadius = bullet.move.areaRadius});
        shot->end = bullet.object().position();
        shot->time = Clock::time();
    }
    std::erase_if(shots, [](const Shot& p_shot) { return Clock::time() - p_shot.time > MEMORY; });
}

bool HitValidator::IsValid(const HitReport& p_report) {
    constexpr int MAX_HITS = 2;  // the direct hit and the blast
    for (Shot& shot : shots) {
        if (shot.owner != p_report.shooter) continue;
        Hits& hits = shot.hits[p_report.target.Get()];
        if (hits.count == MAX_HITS || hits.damage + p_report.damage > shot.damage || !HasPassed(shot, *p_report.target)) continue;
        ++hits.count;
        hits.damage += p_report.damage;
        return true;
    }
    return false;
}

static Vector3 FindNearestPoint(const Vector3& p_from, const Vector3& p_to, const Vector3& p_point) {
    const Vector3 way = p_to - p_from;
    return p_from + way * std::clamp(Dot(p_point - p_from, way) / std::max(Dot(way, way), 0.0001f), 0.f, 1.f);
}

// Returns whether the shot has passed near the target in the last second. A blast also counts behind a wall. Some spiders sit partly inside scenery,
// which does not shield them.
bool HitValidator::HasPassed(const Shot& p_shot, const SceneObject& p_target) {
    constexpr float NEAR = 2;  // metres: the size of the largest enemy, and the greatest offset of a remote player's copy
    const Ref<PositionHistory> history = p_target.Get<PositionHistory>();
    const Ref<Collider> body = p_target.Get<Collider>();
    const float radius = body ? body->bounds().halfSize().x : 0;
    return history && std::ranges::any_of(history->positions, [&](const Vector3& p_position) {
               const Vector3 chest = p_position + Vector3::UP, nearest = FindNearestPoint(p_shot.start, p_shot.end, chest);
               if (Distance(chest, nearest) > NEAR + p_shot.blastRadius) return false;
               const Hit wall = Physics::CastLine(nearest, chest, p_shot.walls, Triggers::IGNORE);
               return !wall || Distance(wall.point, chest) < radius || p_shot.blastRadius > 0;
           });
}

}  // namespace game
