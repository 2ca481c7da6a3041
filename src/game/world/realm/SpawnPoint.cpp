/*
 * Chooses where players arrive and finds standing room near a point. SpawnAreas turns a name into
 * a random place inside the matching area, and falls back to the default area, then to the room
 * object, then to an empty SpawnPoint. FindFreePosition and GetRandomValidPosition probe the
 * physics scene around a given point, and hand back that point itself when their tries run out.
 */
#include "game/world/realm/SpawnPoint.h"

#include <algorithm>
#include <optional>

#include "engine/maths/Random.h"
#include "engine/object/LiveList.h"
#include "engine/physics/Physics.h"
#include "game/core/LayerHelper.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/actions/WorldActionEntrances.h"
#include "game/world/objects/actions/WorldActionTeleporter.h"

namespace game {

static SpawnPoint RandomSpawnPointIn(const Collider& p_area) { return {WorldHelper::GetWorldRandomInside(p_area), p_area.object().rotation()}; }

SpawnPoint SpawnAreas::GetDefaultPosition() const {
    if (defaultPosition) return RandomSpawnPointIn(*defaultPosition);
    return room ? SpawnPoint{room->position(), room->rotation()} : SpawnPoint();
}

Ref<Collider> SpawnAreas::GetSpawnArea(const std::string& p_name) const {
    for (Collider& area : LiveList(spawnPositions))
        if (area.object().name == p_name) return &area;
    return nullptr;
}

SpawnPoint SpawnAreas::GetSpawnPosition(const std::string& p_name) const {
    const Ref<Collider> area = p_name.empty() ? nullptr : GetSpawnArea(p_name);
    return area ? RandomSpawnPointIn(*area) : GetDefaultPosition();
}

static constexpr float PERSONAL_SPACE = 1, PLAYER_HEIGHT = 1.75f;  // metres

// Width and height are compared apart: somebody 3 metres higher on another floor does not block
// the place, while somebody half a metre away on the same floor does.
static bool IsTaken(const Vector3& p_position, const std::vector<Vector3>& p_taken) {
    return std::ranges::any_of(p_taken, [&](const Vector3& p_other) {
        return (p_other - p_position).flat().length() < PERSONAL_SPACE && std::abs(p_other.y - p_position.y) < PLAYER_HEIGHT;
    });
}

// Whether somebody who is put there would go on to another place at once.
static bool IsInEntrance(const Vector3& p_feet) {
    constexpr float WAIST = 1, RADIUS = 0.4f;
    const auto areas = Physics::FindInSphere(p_feet + Vector3::UP * WAIST, RADIUS, DEFAULT_LAYERS, Triggers::HIT);
    return std::ranges::any_of(areas, [](const Ref<Collider>& p_area) {
        return p_area->object().Get<WorldActionEntrance>() || p_area->object().Get<WorldActionTeleporter>();
    });
}

// The floor at the end of a straight walk; none when a wall or a drop is in the way.
static std::optional<Vector3> FindFloorAfter(const Vector3& p_from, const Vector3& p_walk) {
    constexpr float WAIST = 1, RADIUS = 0.3f;
    constexpr LayerMask SOLID = LayerHelper::layerMaskWorldBuilder;
    const Vector3 waist = p_from + Vector3::UP * WAIST;
    if (Physics::CastSphere({waist, p_walk.normalized()}, RADIUS, p_walk.length(), SOLID, Triggers::IGNORE)) return std::nullopt;
    // The ray starts at waist height and is 2 metres long, so it accepts a floor up to 1 metre
    // above or below the starting level and takes anything deeper for a drop.
    const Hit floor = Physics::CastRay({waist + p_walk, -Vector3::UP}, 2 * WAIST, SOLID, Triggers::IGNORE);
    return floor ? std::optional(floor.point) : std::nullopt;
}

Vector3 FindFreePosition(const Vector3& p_wanted, const std::vector<Vector3>& p_taken) {
    constexpr int RINGS = 12;
    if (!IsTaken(p_wanted, p_taken)) return p_wanted;
    // Ring 1 has 6 spots 1.2 metres out, ring 2 has 12 at 2.4, and ring 12 has 72 at 14.4. As the
    // spots grow with the radius, neighbours stay about 1.2 metres apart.
    for (int ring = 1; ring <= RINGS; ++ring)
        for (int spot = 0, spots = 6 * ring; spot < spots; ++spot) {
            const Vector3 direction = Quaternion::About(Vector3::UP, 360.f * static_cast<float>(spot) / static_cast<float>(spots)) * Vector3::RIGHT;
            const auto floor = FindFloorAfter(p_wanted, direction * (1.2f * PERSONAL_SPACE * static_cast<float>(ring)));
            if (floor && !IsTaken(*floor, p_taken) && !IsInEntrance(*floor)) return *floor;
        }
    return p_wanted;
}

// Each round makes 16 tries, and the next has 0.7 of the spread, so 10 becomes 7 and then 4.9. The
// ray is 100 metres long: from a height of 30 it reaches ground down to 70 metres below the
// center.
Vector3 GetRandomValidPosition(int p_rounds, const Vector3& p_center, float p_spread, float p_height) {
    constexpr int TRIES = 16;
    for (; p_rounds > 0; --p_rounds, p_spread *= 0.7f)
        for (int i = 0; i < TRIES; ++i) {
            const Vector3 above = p_center + Vector3{Random::Float(-p_spread, p_spread), p_height, Random::Float(-p_spread, p_spread)};
            if (const Hit hit = Physics::CastRay({above, -Vector3::UP}, 100, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE)) return hit.point;
        }
    return p_center;
}

}  // namespace game
