// Explores every interior metre by metre, from where players arrive, through all of its sub rooms.
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/physics/RigidBody.h"
#include "game/data/ItemManager.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"
#include "game/world/realm/WorldRoomInfo.h"
#include "support/GroundSurvey.h"
#include "support/Make.h"

namespace game::interior_test {

using namespace engine;

// The parameter is the name of a template below World/Interiors/. Each test instantiates that
// interior and goes through its sub rooms one at a time.
class InteriorTest : public testing::TestWithParam<std::string> {
protected:
    InteriorTest() { ItemManager::Initialise(); }  // loads the items that the shopkeepers wear
    ~InteriorTest() override { ClearScene(); }

    // Looks for solid objects in an arrival area, widened by 0.3 metres on every side so that a
    // player at its very edge has room, too. An area of 2 by 2 metres is searched as 2.6 by 2.6.
    // The box reaches from 0.2 to 1.8 metres above the area's origin, which leaves out the floor,
    // and triggers are ignored.
    static void ExpectClear(const Collider& p_area) {
        const SceneObject& area = p_area.object();
        const Vector3 size = area.Get<BoxCollider>()->size;
        const Vector3 half{size.x / 2 + 0.3f, 0.8f, size.z / 2 + 0.3f};
        for (const Ref<Collider>& other : Physics::FindInBox(area.ToWorld({0, 1, 0}), half, area.rotation(), DEFAULT_LAYERS, Triggers::IGNORE))
            ADD_FAILURE() << other->object().name << " stands in " << area.name;
    }

    // Walks through the object and its descendants. A seat counts as reachable when at least one
    // of the four points a metre away from it, along the axes of the world and not of the seat,
    // can be walked to from the start of the survey.
    static void ExpectSeatsInReach(SceneObject& p_object, const GroundSurvey& p_survey) {
        const auto isBeside = [&](const Vector3& p_offset) { return p_survey.MetresTo(p_object.position() + p_offset).has_value(); };
        if (p_object.Get<WorldActionLockPosition>()) {
            EXPECT_TRUE(std::ranges::any_of(std::array{Vector3::RIGHT, -Vector3::RIGHT, Vector3::FORWARD, -Vector3::FORWARD}, isBeside))
                << p_object.name << " of " << p_object.parent()->name;
        }
        for (const auto& child : p_object.children()) ExpectSeatsInReach(*child, p_survey);
    }
};

TEST_P(InteriorTest, HasClearArrivalsReachableSeatsAndNoTraps) {
    constexpr float NO_WATER = -100;
    WorldRoomInfo& info = *Templates::Find("World/Interiors/" + GetParam())->Instantiate().Get<WorldRoomInfo>();
    for (const Shared<WorldSubRoomInfo>& subRoom : info.subRooms) {
        SCOPED_TRACE(subRoom->id);
        subRoom->Init();
        // Hiding the other rooms first leaves the box searches and the survey with the colliders
        // of this sub room.
        info.HideAllRooms();
        subRoom->Show();
        ExpectClear(*subRoom->defaultPosition);
        for (const Ref<Collider>& area : subRoom->spawnPositions) ExpectClear(*area);

        const GroundSurvey survey(subRoom->defaultPosition->object().position(), NO_WATER);
        ExpectSeatsInReach(*subRoom->room, survey);
        // Compared with an empty list rather than by size, so that a failure prints the places of
        // the traps.
        EXPECT_EQ(survey.FindTraps(), std::vector<Vector3>());
    }
}

// Walls that are a mesh hold nobody who has got into them, and in a corner players do.
TEST_P(InteriorTest, PushesPlayersOutOfItsCorners) {
    constexpr float WALL = 8;  // metres from the middle
    WorldRoomInfo& info = *Templates::Find("World/Interiors/" + GetParam())->Instantiate().Get<WorldRoomInfo>();
    for (const Shared<WorldSubRoomInfo>& subRoom : info.subRooms) {
        info.HideAllRooms();
        subRoom->Show();
        for (const Vector3& corner : {Vector3{1, 0, 1}, Vector3{-1, 0, 1}, Vector3{1, 0, -1}, Vector3{-1, 0, -1}}) {
            SceneObject& player = Make<RigidBody>(R"({
                "layer": "MainPlayer", "RigidBody": {}, "CapsuleCollider": { "center": [0, 0.9, 0], "radius": 0.3, "height": 1.8 } })")
                                      .object();
            // Just the height is taken from the arrival position; x and z come from the corner, so
            // the room has to be centred on 0.
            const Vector3 above = Vector3::UP * (subRoom->defaultPosition->object().position().y + 2);
            // Puts the middle of the capsule 2 centimetres beyond the face of both walls, at 8.02,
            // and its feet 2 metres above the arrival height. The player then has two seconds, 100
            // frames of 0.02, to be pushed back inside 8 metres while falling.
            player.SetPosition(above + corner * (WALL + 0.02f));
            RunFrames(100, 0.02f);
            const Vector3 place = player.position();
            EXPECT_LT(std::max(std::abs(place.x), std::abs(place.z)), WALL) << ToText(corner) << " of " << subRoom->id;
            // Otherwise this player would remain in the scene during the checks of the next
            // corners.
            player.Destroy();
        }
    }
}

// Without the dive tank, since only a teleporter leads out of its water.
INSTANTIATE_TEST_SUITE_P(Town, InteriorTest,
                         testing::Values("PizzaPlace", "SushiPlace", "MilkshakeDiner", "PetStore", "NightClub", "ComedyClub", "Arcade", "CodingCafe",
                                         "ClothingStore", "RealmEstate", "MusicStore", "TrainingCenter", "LoadoutStore"),
                         [](const auto& p_info) { return p_info.param; });

}  // namespace game::interior_test
