// Machines in a realm: the player's own, and those of other players with their drivers.
#include <gtest/gtest.h>

#include "engine/data/Json.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/PlayerManager.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/machines/PilotControlBase.h"
#include "game/world/objects/machines/ReadyMadeMachine.h"
#include "game/world/objects/machines/WorldHandlerMachine.h"
#include "game/world/objects/machines/WorldVehicleController.h"
#include "support/Bodies.h"
#include "support/Errors.h"
#include "support/RealmSession.h"

namespace game::world_handler_machine_test {

// The cars made here belong to ann, the local player, and are registered with the same machine
// handler that the game uses. Machines of bob arrive by network messages or by direct calls to
// that handler, so both ways of creating a machine end in one registry.
class WorldHandlerMachineTest : public RealmSession {
protected:
    static WorldHandlerMachine& machines() { return *world().handlerMachine; }
    static Table Describe(const std::string& p_machine) {
        return Templates::Find("World/Machines/" + p_machine)->Get<ReadyMadeMachine>()->Describe();
    }
    static Table Car() { return Describe("Car"); }
    // Wraps a car in a closed tower. The walls start 0.75 above the car's origin and are 3 high,
    // and the lid sits on them from 3.75 to 4.5. Between the walls remains a shaft 0.75 wide, from
    // -0.375 to 0.375, with no way out at the sides.
    static Table HighCabin() {
        Table cabin = Car();
        // This is a local copy of the block list, so the additions count only once it is stored
        // back under "os".
        auto blocks = cabin.Get<Value::List>("os");
        const auto add = [&](const Vector3& p_place, const Vector3& p_size) {
            // The id is taken from the list size before the block is added, so numbering continues
            // after the blocks already there: with 8 blocks the next one is "9".
            blocks.push_back(Table{{"id", Text(blocks.size() + 1)}, {"i", "Block_Wood"}, {"p", ToText(p_place)}, {"s", ToText(p_size)}});
        };
        for (const float side : {-1.f, 1.f}) {
            add({side * 0.75f, 0.75f, 0}, {0.75f, 3, 2.25f});
            add({0, 0.75f, side * 0.75f}, {0.75f, 3, 0.75f});
        }
        add({0, 3.75f, 0}, {2.25f, 0.75f, 2.25f});
        cabin["os"] = blocks;
        return cabin;
    }

    // Creates a car as the machine builder does.
    static WorldBlockGroup& MakeOwnCar(const Vector3& p_position, const Table& p_blocks = Car()) {
        const Ref<WorldBlockGroup> car = WorldBlockGroup::GenerateGroup(p_blocks, "ann", nullptr, true);
        // The id has to be in place before the car is registered below, because the tests look the
        // machine up as "ann_mc_1" and expect the same text in the variable that other players
        // receive.
        car->nId = "ann_mc_1";
        car->object().SetPosition(p_position);
        car->EnablePhysics(true);
        machines().AddMainPlayerMachine(*car);
        return *car;
    }
};

// Bob is a second client in the realm, so his copy of ann's variables shows what was really sent
// out and not merely what the local handler believes.
TEST_F(WorldHandlerMachineTest, TwoQuickTapsGetInAndTheButtonGetsOut) {
    Enter();
    TestPlayer bob(server, "bob");
    Visit(bob, {5, 0, 5});
    WorldBlockGroup& car = MakeOwnCar(ann().object().position() + Vector3{-3, 1, 0});
    // One simulated second lets the car drop onto its wheels before anything is measured or
    // tapped.
    RunFrames(50, 0.02f);
    const auto tap = [&] { world().handlerObject->SelectObject(car.objects[1], true); };
    tap();
    EXPECT_FALSE(ann().isInsideCockpit());
    tap();
    ASSERT_TRUE(ann().isInsideCockpit());
    EXPECT_EQ(AnnsVariable(bob, "umc").As<std::string>(), "ann_mc_1,1");
    tap();
    EXPECT_TRUE(ann().isInsideCockpit()) << "a third tap does nothing";

    const Vector3 start = car.object().position();
    // The key is held for 1.2 simulated seconds. Afterwards the car must be more than 3 away from
    // its start with the driver still within 1 of it, so a car that leaves its driver behind fails
    // too.
    Input::PressKey(KeyCode::W, true);
    RunFrames(60, 0.02f);
    Input::PressKey(KeyCode::W, false);
    EXPECT_GT(Distance(car.object().position(), start), 3);
    EXPECT_LT(Distance(ann().object().position(), car.object().position()), 1);
    // The box is centred 2.5 above the car and is 0.2 thick, so its underside is 2.4 up. It leaves
    // room to stand on the car, but a search for a free place that starts high above would end on
    // the roof instead.
    MakeBox("GarageRoof", car.object().position() + Vector3{0, 2.5f, 0}, {20, 0.2f, 20});

    EventManager::DispatchEvent(WorldEventId::TRIGGER_PLAYER_LEAVE_VEHICLE);
    EXPECT_FALSE(ann().isInsideCockpit());
    EXPECT_TRUE(AnnsVariable(bob, "umc").isAbsent());
    const Vector3 fromCar = ann().object().position() - car.object().position();
    EXPECT_TRUE(fromCar.y > 0.3f && fromCar.length() < 1) << "on top of it, not " << Text(fromCar);
    // Handing the car to the builder takes it out of the player's machines, which is why the
    // lookup by id fails afterwards.
    machines().ResetMachineForBuilder(&car);
    EXPECT_FALSE(machines().IsPlayerHasMachine("ann", "ann_mc_1"));
}

// Getting out in the usual place would leave the player in the narrow shaft between the walls, so
// the way out has to continue upwards until there is free space.
TEST_F(WorldHandlerMachineTest, NobodyIsLockedInAHighCabin) {
    Enter();
    WorldBlockGroup& car = MakeOwnCar(ann().object().position() + Vector3{-4, 1, 0}, HighCabin());
    RunFrames(50, 0.02f);
    machines().MoveMainPlayerIntoVehicle(car.vehicleController, car.vehicleController->cockpit);
    machines().MoveMainPlayerOutVehicle();
    RunFrames(50, 0.02f);
    // A height of 4 falls within the lid, which spans 3.75 to 4.5, so a player who is still inside
    // the shaft stays below this limit.
    EXPECT_GT(ann().object().position().y, car.object().position().y + 4) << "on its roof";
}

TEST_F(WorldHandlerMachineTest, DriversLookOverAHighCabin) {
    Enter();
    const FreeLookCam& camera = *world().mainCam;
    WorldBlockGroup& car = MakeOwnCar(ann().object().position() + Vector3{-4, 1, 0}, HighCabin());
    // Two seconds let both the car and the camera come to rest. The zoom read next is compared
    // with the one after getting out, so it must not be taken in the middle of a movement.
    RunFrames(100, 0.02f);
    const float before = camera.cameraZoomDistance();
    machines().MoveMainPlayerIntoVehicle(car.vehicleController, car.vehicleController->cockpit);
    RunFrames(100, 0.02f);
    // Dropping the vertical part makes the ray run level at the height of the eye. Twice the
    // distance carries it past the car to the far side, so a cabin that reaches up to eye level
    // would be hit.
    const Vector3 eye = camera.camera->object().position(), toCar = (car.object().position() - eye).flat();
    EXPECT_FALSE(Physics::CastRay({eye, toCar}, toCar.length() * 2, {ann().object().layer}, Triggers::IGNORE));
    machines().MoveMainPlayerOutVehicle();
    // Four seconds give the camera time to ease back to the old distance, and the comparison still
    // allows 0.3 of difference.
    RunFrames(200, 0.02f);
    EXPECT_NEAR(camera.cameraZoomDistance(), before, 0.3f);
}

TEST_F(WorldHandlerMachineTest, AFriendsShipCarriesThePlayerOnItsDeck) {
    Enter();
    const Vector3 start = ann().object().position() + Vector3{0, 5, 0};
    // The box is centred half its height below the start, so its top face is exactly where the
    // player is put.
    SceneObject& deck = MakeBox("Deck", start - Vector3::UP * 0.5f, {3, 1, 3}).object();
    deck.layer = LayerHelper::LAYER_DYNAMIC_BUILDING;
    // The deck is moved by setting its position, so the body is kinematic and neither gravity nor
    // the weight of the player shifts it.
    deck.Add<RigidBody>().isKinematic = true;
    ann().object().SetPosition(start);
    RunFrames(50, 0.02f);
    for (float time = 0; time < 4; time += 0.02f) {  // in a circle of 10 m, at 10 m/s
        // At time 0 this gives the position the deck already has, so the ride starts without a
        // jump. Each frame covers about 0.2, and 4 seconds at one radian per second make a good
        // half of the circle, so the direction of the carrying motion keeps changing.
        deck.SetPosition(start + Vector3{10 - 10 * std::cos(time), -0.5f, 10 * std::sin(time)});
        Frame::Run(0.02f);
    }
    // The centre of the deck is 0.5 below its surface, so a distance of 1.2 leaves about 1.1
    // sideways, which is still within the half width of 1.5.
    EXPECT_LT(Distance(ann().object().position(), deck.position()), 1.2f);
}

TEST_F(WorldHandlerMachineTest, ADriversPhotosShowTheMachine) {
    Enter();
    WorldBlockGroup& car = MakeOwnCar(ann().object().position() + Vector3{-4, 1, 0});
    // The layer of the block is read anew on each call, after two seconds of frames, so the check
    // holds even if getting in or out changes the layer.
    const auto isInView = [&] {
        RunFrames(100, 0.02f);
        return Camera::Main()->layers.Has(car.objects[0]->object().layer);
    };
    machines().MoveMainPlayerIntoVehicle(car.vehicleController, car.vehicleController->cockpit);
    EventManager::DispatchEvent(WorldUIEventId::SHOW_POLAROID_PANEL, PanelState::SHOW);
    EXPECT_TRUE(isInView());
    // The photo panel is still open here, so the set of visible layers has to be right after
    // leaving the machine as well as while driving.
    machines().MoveMainPlayerOutVehicle();
    EXPECT_TRUE(isInView());
    EXPECT_FALSE(Camera::Main()->layers.Has(ann().object().layer)) << "the photographer";
}

TEST_F(WorldHandlerMachineTest, NobodyIsPutThroughTheCeilingOfAGarage) {
    Enter();
    Table covered = Car();
    auto blocks = covered.Get<Value::List>("os");
    // The extra block sits over the middle of the car and blocks the simplest way up, so the
    // search for a place to stand has to go on while the garage roof limits how high it may go.
    blocks.push_back(Table{{"id", "9"}, {"i", "Machine_Dome"}, {"p", "0,0.25,0"}, {"s", "0.75,0.75,0.75"}});
    covered["os"] = blocks;
    WorldBlockGroup& car = MakeOwnCar(ann().object().position() + Vector3{-4, 0.1f, 0}, covered);
    RunFrames(50, 0.02f);
    // This is an absolute height, 2.5 above the settled car. The roof box is centred 0.1 higher
    // and is 0.2 thick, so its underside is exactly at this value. It is measured after the car
    // has come to rest, or the gap would be wrong.
    const float ceiling = car.object().position().y + 2.5f;
    MakeBox("GarageRoof", car.object().position().flat() + Vector3::UP * (ceiling + 0.1f), {20, 0.2f, 20});
    machines().MoveMainPlayerIntoVehicle(car.vehicleController, car.vehicleController->cockpit);
    machines().MoveMainPlayerOutVehicle();
    RunFrames(50, 0.02f);
    EXPECT_LT(ann().object().position().y, ceiling);
}

TEST_F(WorldHandlerMachineTest, WhoeverHasGotOutCanStandOnTheFloats) {
    Enter();
    WorldBlockGroup& boat = MakeOwnCar(ann().object().position() + Vector3{-4, 0.1f, 0}, Describe("Boat"));
    RunFrames(50, 0.02f);
    machines().MoveMainPlayerIntoVehicle(boat.vehicleController, boat.vehicleController->cockpit);
    machines().MoveMainPlayerOutVehicle();
    // The last block in the boat's description serves as the float. The player starts 0.7 above
    // its origin and may sink by at most 0.2 in one second, so falling through it fails the test.
    const Vector3 onFloat = boat.objects.back()->object().position() + Vector3::UP * 0.7f;
    world().handlerPlayer->SetPlayerPosition(onFloat);
    RunFrames(50, 0.02f);
    EXPECT_GT(ann().object().position().y, onFloat.y - 0.2f);
}

TEST_F(WorldHandlerMachineTest, WhoeverIsMovedLeavesTheirMachine) {
    Enter();
    WorldBlockGroup& car = MakeOwnCar(ann().object().position() + Vector3{-4, 1, 0});
    RunFrames(50, 0.02f);
    machines().MoveMainPlayerIntoVehicle(car.vehicleController, car.vehicleController->cockpit);
    const Vector3 target = ann().object().position() + Vector3{10, 0, 0};
    // Being moved has to end the ride by itself: nothing here asks the handler to get the player
    // out first.
    world().handlerPlayer->SetPlayerPosition(target);
    RunFrames(5, 0.02f);
    EXPECT_FALSE(ann().isInsideCockpit());
    // Only the horizontal distance counts, because the player may still be falling to the ground
    // after 0.1 seconds.
    EXPECT_LT((ann().object().position() - target).flat().length(), 0.5f);
}

TEST_F(WorldHandlerMachineTest, OthersAreSeenDriving) {
    SFSManager::handlerWorld().SendExtUpdateWorldSetting(room->worldId(), {.name = "Home", .view = 3, .builder = 3});
    Enter();
    TestPlayer bob(server, "bob");
    Visit(bob, {5, 0, 5});
    // The machine is described once under its full id, "bob_mc_1", while the variables set below
    // use the part after the owner's name, "mc_1", as their prefix.
    bob.Ask("wp.updateSpawnMachine", {{"id", "bob_mc_1"}, {"d", ToJson(Car())}});
    const Vector3 there = ann().object().position() + Vector3{0, 1, 8};
    Set(bob, {{"mc_1_i", 1.0}, {"mc_1_p", there}, {"umc", "bob_mc_1,1"}});
    const Ref<WorldBlockGroup> car = machines().GetTrackMachine("bob", "bob_mc_1");
    ASSERT_TRUE(car);
    EXPECT_TRUE(Remote("bob").isInsideCockpit());
    // Twenty updates move the car by 0.5 each, 10 in all. Each is followed by five frames of 0.02
    // seconds, so the 0.1 added to mc_1_i matches the simulated time and the car drives at a
    // steady 5 per second.
    for (int i = 1; i <= 20; ++i) {
        Set(bob, {{"mc_1_i", 1 + i * 0.1}, {"mc_1_p", there + Vector3{i * 0.5f, 0, 0}}, {"mc_1_t", there + Vector3{30, 0, 0}}});
        SFSManager::sfserver->pingTime = 0;  // ignores the latency of a busy device
        RunFrames(5, 0.02f);
    }
    // The shown car may trail the last update, hence the tolerance of 1.
    EXPECT_NEAR(car->object().position().x, there.x + 10, 1);
    EXPECT_LT(Distance(Remote("bob").object().position(), car->object().position()), 1);
    EXPECT_TRUE(car->vehicleController->isMoving()) << "its wheels turn";

    // Two quick selections are what gets ann into a car of her own, so the same gesture is tried
    // on his.
    world().handlerObject->SelectObject(car->objects[1], true);
    world().handlerObject->SelectObject(car->objects[1], true);
    EXPECT_FALSE(ann().isInsideCockpit()) << "it is not hers";

    // Removing the machine has to release its driver as well, or bob would remain in a cockpit
    // that no longer exists.
    bob.Ask("wp.unspawnMachine", {{"id", "bob_mc_1"}});
    Settle();
    EXPECT_FALSE(Remote("bob").isInsideCockpit());
    EXPECT_FALSE(machines().IsPlayerHasMachine("bob", "bob_mc_1"));
}

TEST_F(WorldHandlerMachineTest, AFriendsCarCarriesWhoeverIsAboardAndPassesThroughOthers) {
    SFSManager::handlerWorld().SendExtUpdateWorldSetting(room->worldId(), {.name = "Home", .view = 3, .builder = 3});
    Enter();
    TestPlayer bob(server, "bob");
    Visit(bob, {5, 0, 5});
    bob.Ask("wp.updateSpawnMachine", {{"id", "bob_mc_1"}, {"d", ToJson(Car())}});
    const Vector3 start = ann().object().position(), there = start + Vector3{0, 0.5f, 4};
    Set(bob, {{"mc_1_i", 1.0}, {"mc_1_p", there}, {"umc", "bob_mc_1,1"}});
    const SceneObject& car = machines().GetTrackMachine("bob", "bob_mc_1")->object();
    RunFrames(100, 0.02f);
    ann().object().SetPosition(car.position() + Vector3::UP * 1.5f);  // jumps aboard while he waits at the wheel
    RunFrames(50, 0.02f);
    // This is how high a player stands above the car's origin. Besides proving that she did not
    // fall through, it is needed below to drive the deck at the level of her feet.
    const float deck = ann().object().position().y - car.position().y;
    EXPECT_GT(deck, 0.2f);

    world().handlerPlayer->SetPlayerPosition(start);
    RunFrames(50, 0.02f);
    const Vector3 place = ann().object().position();
    for (int i = 1; i <= 50; ++i) {  // with the deck just above the ground
        // Subtracting the measured height puts the deck 0.05 above the ground she stands on, where
        // it could easily pick her up. The car comes from 4 in front of her and ends 6 behind her,
        // 0.2 per update, while she has to stay within 0.1 of her place.
        Set(bob, {{"mc_1_i", 1 + i * 0.04}, {"mc_1_p", Vector3{there.x, place.y + 0.05f - deck, there.z - i * 0.2f}}});
        RunFrames(2, 0.02f);
    }
    EXPECT_LT(car.position().z, place.z - 3);
    EXPECT_LT(Distance(ann().object().position(), place), 0.1f);
}

TEST_F(WorldHandlerMachineTest, AForgedMachineReplacesNothing) {
    Enter();
    WorldBlockGroup& car = MakeOwnCar({3, 1, 0});
    Table forged = Car();
    forged["id"] = "ann_mc_1";
    // Bob may not register a machine under an id that belongs to ann. Under an id of his own the
    // same description is accepted, but the id passed to the call wins over the one written in the
    // text.
    EXPECT_FALSE(machines().AddNewMachine("bob", "ann_mc_1", ToJson(forged)));
    EXPECT_EQ(machines().AddNewMachine("bob", "bob_mc_1", ToJson(forged))->nId, "bob_mc_1");
    EXPECT_EQ(world().handlerObject->GetTrackObject("ann_mc_1").Get(), &car);
    // A block with an unusable position is dropped while the group is still created, so the result
    // is an empty machine and not a refusal.
    EXPECT_FALSE(machines().AddNewMachine("bob", "bob_mc_2", R"({"os":[{"i":"Machine_Seat","p":"nan,0,0"}]})")->objectCount());
}

}  // namespace game::world_handler_machine_test
