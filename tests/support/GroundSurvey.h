#pragma once

#include <gtest/gtest.h>

#include <deque>
#include <map>
#include <optional>
#include <set>

#include "engine/physics/Physics.h"

namespace engine {

// Explores everywhere that a player can get to from one place by walking, jumping, falling or swimming, metre by metre.
class GroundSurvey {
public:
    // p_sea is the height of the sea. Without p_area, getting to a place without ground is a failure.
    GroundSurvey(const Vector3& p_start, float p_sea, std::optional<Bounds> p_area = {}) : start(p_start), sea(p_sea), area(p_area) {
        spots[CellOf(start)] = {start};
        for (std::deque<Cell> open{CellOf(start)}; !open.empty() && !hasHole; open.pop_front()) {
            const Spot& spot = spots[open.front()];
            for (const Vector3& way : {Vector3::RIGHT, -Vector3::RIGHT, Vector3::FORWARD, -Vector3::FORWARD}) {
                const std::optional<Vector3> next = Step(spot.place, way);
                if (!next) continue;
                const auto [found, isNew] = spots.try_emplace(CellOf(*next), Spot{*next, spot.metres + 1});
                found->second.comesFrom.push_back(open.front());
                if (isNew) open.push_back(found->first);
            }
        }
    }

    // Returns the length of the shortest way along the axes, or none when the place cannot be reached.
    std::optional<int> MetresTo(const Vector3& p_place) const {
        const auto found = spots.find(CellOf(p_place));
        return found == spots.end() ? std::nullopt : std::optional(found->second.metres);
    }

    // Returns the places from which no way leads back to the start.
    std::vector<Vector3> FindTraps() const {
        std::set<Cell> leadsBack{CellOf(start)};
        for (std::deque<Cell> open{CellOf(start)}; !open.empty(); open.pop_front())
            for (const Cell& before : spots.at(open.front()).comesFrom)
                if (leadsBack.insert(before).second) open.push_back(before);
        std::vector<Vector3> traps;
        for (const auto& [cell, spot] : spots)
            if (!leadsBack.contains(cell)) traps.push_back(spot.place);
        return traps;
    }

private:
    using Cell = std::tuple<int, int, bool>;  // x, z, and whether the player is in the water, which may flow below a bridge
    struct Spot {
        Vector3 place;
        int metres = 0;
        std::vector<Cell> comesFrom;
    };

    Cell CellOf(const Vector3& p_place) const { return {std::lround(p_place.x), std::lround(p_place.z), p_place.y < sea}; }

    // Returns where a step, a jump or a fall leads, if nothing is in the way.
    std::optional<Vector3> Step(const Vector3& p_from, const Vector3& p_offset) {
        constexpr float WAIST = 1.1f;  // the height up to which a swimmer is in the water
        const Vector3 waist = p_from + Vector3::UP * WAIST;
        if (area && !area->Contains(waist + p_offset)) return std::nullopt;
        if (Physics::CastSphere({waist, p_offset}, 0.3f, 1, solid, Triggers::IGNORE)) return std::nullopt;
        if (Physics::CastRay({waist, p_offset}, 1.1f, solid, Triggers::IGNORE)) return std::nullopt;  // a sphere misses those around it
        const Hit ground = Physics::CastRay({waist + p_offset, -Vector3::UP}, 60, solid, Triggers::IGNORE);
        if (ground) return Vector3{ground.point.x, std::max(ground.point.y, sea - WAIST), ground.point.z};
        ADD_FAILURE() << "there is no ground below " << ToText(waist + p_offset);
        hasHole = true;
        return std::nullopt;
    }

    const LayerMask solid = ~LayerMask{LAYER_IGNORE_RAYCAST, FindLayer("CameraStop")};
    const Vector3 start;
    const float sea;
    const std::optional<Bounds> area;
    std::map<Cell, Spot> spots;
    bool hasHole = false;
};

}  // namespace engine
