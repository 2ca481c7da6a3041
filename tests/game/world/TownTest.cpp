// The town as a walker finds it: its ground is explored metre by metre, from where one arrives.
#include <gtest/gtest.h>

#include <deque>
#include <map>
#include <set>

#include "engine/physics/Physics.h"
#include "support/Make.h"

namespace game::town_test {

using namespace engine;

class TownTest : public testing::Test {
protected:
    using Cell = std::tuple<int, int, bool>;  // x, z, and whether it is in the water, which flows below bridges
    struct Spot {
        Vector3 place;
        int metres = 0;  // of the shortest way there, along the axes
        std::vector<Cell> comesFrom;
    };

    static constexpr float SEA = -0.9f, SWIMMER = SEA - 1.1f;  // heights of the surface, and of a swimmer's feet

    ~TownTest() override { ClearScene(); }

    static Cell CellOf(const Vector3& p_place) { return {std::lround(p_place.x), std::lround(p_place.z), p_place.y < SEA}; }

    // Where a step, a hop or a fall leads, if nothing is in the way.
    static std::optional<Vector3> Step(const Vector3& p_from, const Vector3& p_way) {
        const Vector3 waist = p_from + Vector3::UP * 1.1f;
        if (Physics::CastSphere({waist, p_way}, 0.3f, 1, DEFAULT_LAYERS, Triggers::IGNORE)) return std::nullopt;
        if (Physics::CastRay({waist, p_way}, 1.1f, DEFAULT_LAYERS, Triggers::IGNORE)) return std::nullopt;  // a sphere misses what it starts in
        const Hit ground = Physics::CastRay({waist + p_way, -Vector3::UP}, 60, DEFAULT_LAYERS, Triggers::IGNORE);
        if (!ground) ADD_FAILURE() << "there is no ground below " << ToText(waist + p_way);
        return ground ? std::optional(Vector3{ground.point.x, std::max(ground.point.y, SWIMMER), ground.point.z}) : std::nullopt;
    }

    static std::map<Cell, Spot> Explore(const Vector3& p_start) {
        std::map<Cell, Spot> spots{{CellOf(p_start), {p_start}}};
        for (std::deque<Cell> open{CellOf(p_start)}; !open.empty() && !HasFailure(); open.pop_front()) {
            const Spot& spot = spots[open.front()];
            for (const Vector3& way : {Vector3::RIGHT, -Vector3::RIGHT, Vector3::FORWARD, -Vector3::FORWARD}) {
                const std::optional<Vector3> next = Step(spot.place, way);
                if (!next) continue;
                const auto [found, isNew] = spots.try_emplace(CellOf(*next), Spot{*next, spot.metres + 1});
                found->second.comesFrom.push_back(open.front());
                if (isNew) open.push_back(found->first);
            }
        }
        return spots;
    }

    static void FindNamed(SceneObject& p_object, std::string_view p_start, std::vector<SceneObject*>& p_found) {
        if (p_object.name.starts_with(p_start)) p_found.push_back(&p_object);
        for (const auto& child : p_object.children()) FindNamed(*child, p_start, p_found);
    }
    std::vector<SceneObject*> FindNamed(std::string_view p_start) const {
        std::vector<SceneObject*> found;
        FindNamed(town, p_start, found);
        return found;
    }

    SceneObject& town = Templates::Find("World/Community")->Find("Main")->Instantiate();
};

TEST_F(TownTest, EveryDoorIsAShortWalkAwayAndEveryWayLeadsBack) {
    constexpr int HALF_A_MINUTE = 145;  // metres
    const Vector3 arrival = town.Find("Arrival")->position();
    const std::map<Cell, Spot> spots = Explore(arrival);

    EXPECT_GE(FindNamed("SpawnFromRoom_Interior").size(), 13u);
    for (const char* name : {"Door", "SpawnFromRoom_", "Entrance"})
        for (const SceneObject* target : FindNamed(name)) {
            const auto spot = spots.find(CellOf(target->ToWorld({0, 0, target->name == "Door" ? 1.5f : 0})));
            ASSERT_NE(spot, spots.end()) << target->name << " of " << target->parent()->name;
            EXPECT_LT(spot->second.metres, HALF_A_MINUTE) << target->name << " of " << target->parent()->name;
        }

    std::set<Cell> leadsBack{CellOf(arrival)};
    for (std::deque<Cell> open{CellOf(arrival)}; !open.empty(); open.pop_front())
        for (const Cell& before : spots.at(open.front()).comesFrom)
            if (leadsBack.insert(before).second) open.push_back(before);
    for (const auto& [cell, spot] : spots) ASSERT_TRUE(leadsBack.contains(cell)) << "there is no way out of " << ToText(spot.place);
}

TEST_F(TownTest, NobodyArrivesInsideOfSomething) {
    for (const char* name : {"Arrival", "SpawnFromRoom_", "Entrance"})
        for (const SceneObject* area : FindNamed(name)) {
            const Vector3 size = area->Get<BoxCollider>()->size;
            const Vector3 half{size.x / 2 + 0.3f, 0.8f, size.z / 2 + 0.3f};
            for (const Ref<Collider>& collider :
                 Physics::FindInBox(area->ToWorld({0, 1, 0}), half, area->rotation(), DEFAULT_LAYERS, Triggers::IGNORE))
                ADD_FAILURE() << collider->object().name << " stands in " << area->name << " of " << area->parent()->name;
        }
}

}  // namespace game::town_test
