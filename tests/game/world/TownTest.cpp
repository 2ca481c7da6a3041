// Explores the terrain of the town metre by metre, from where players arrive.
#include <gtest/gtest.h>

#include "engine/physics/Physics.h"
#include "support/GroundSurvey.h"
#include "support/Make.h"

namespace game::town_test {

using namespace engine;

class TownTest : public testing::Test {
protected:
    // Each test gets its own town, built by the member initialiser below and removed here, so
    // nothing one test does reaches the next.
    ~TownTest() override { ClearScene(); }

    // Walks the tree depth first and tests the root too. A match is still searched for further
    // matches below it.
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
    constexpr float SEA = -0.9f;
    const GroundSurvey survey(town.Find("Arrival")->position(), SEA);

    EXPECT_GE(FindNamed("SpawnFromRoom_Interior").size(), 13u);
    for (const char* name : {"Door", "SpawnFromRoom_", "Entrance"})
        for (const SceneObject* target : FindNamed(name)) {
            // A door is measured 1.5 m along its own forward axis, so the way it faces matters;
            // the other targets count at their origin.
            const std::optional<int> metres = survey.MetresTo(target->ToWorld({0, 0, target->name == "Door" ? 1.5f : 0}));
            // A target that cannot be reached counts as 1000 m and so fails the same limit as one
            // that is too far.
            EXPECT_LT(metres.value_or(1000), HALF_A_MINUTE) << target->name << " of " << target->parent()->name;
        }
    EXPECT_EQ(survey.FindTraps(), std::vector<Vector3>());
}

TEST_F(TownTest, NobodyArrivesInsideOfSomething) {
    for (const char* name : {"Arrival", "SpawnFromRoom_", "Entrance"})
        for (const SceneObject* area : FindNamed(name)) {
            const Vector3 size = area->Get<BoxCollider>()->size;
            // The box reaches 0.3 beyond the area on each side: a width of 2 gives a half of 1.3.
            // Centred at height 1, it spans 0.2 to 1.8 and leaves out the floor.
            const Vector3 half{size.x / 2 + 0.3f, 0.8f, size.z / 2 + 0.3f};
            for (const Ref<Collider>& collider :
                 Physics::FindInBox(area->ToWorld({0, 1, 0}), half, area->rotation(), DEFAULT_LAYERS, Triggers::IGNORE))
                ADD_FAILURE() << collider->object().name << " stands in " << area->name << " of " << area->parent()->name;
        }
}

}  // namespace game::town_test
