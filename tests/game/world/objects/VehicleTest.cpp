// Machines as vehicles: their types of control, and how the shipped parts drive and fly.
#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/terrain/water/WaterBody.h"
#include "game/world/objects/machines/PilotControlBase.h"
#include "game/world/objects/machines/ReadyMadeMachine.h"
#include "game/world/objects/machines/WorldComponentFilter.h"
#include "game/world/objects/machines/WorldVehicleController.h"
#include "support/Bodies.h"
#include "support/Fingers.h"

namespace game::vehicle_test {

// Each test boards one machine on flat ground, feeds it keys through Hold for a number of
// simulated seconds, and then reads where it is, how fast it goes and how far it leans. Place,
// Speed and Tilt look through the current vehicle, so Board has to come first.
class VehicleTest : public testing::Test {
protected:
    VehicleTest() {
        ItemManager::Initialise();
        PlayerManager::Initialise();
        // The box is one metre thick and centred at -0.5, so its upper face lies at y = 0 and
        // Place().y can be read as height above the ground.
        MakeBox("Ground", {0, -0.5f, 0}, {2000, 1, 2000});
    }
    ~VehicleTest() override {
        // Lets go of the keys that are still pressed without running a frame. The key state
        // belongs to Input rather than to this object, so it would otherwise reach into the next
        // test.
        Hold({}, 0);
        ClearScene();
    }

    // Creates a machine with a pilot, who is not visible.
    WorldVehicleController& Board(const std::string& p_machine, bool p_addWheels = false) {
        // The former machine must go before the new one appears, since each of them starts at the
        // same spot.
        if (vehicle) vehicle->vehicleGroup->CallDestroy();
        auto& made = *Templates::Find("World/Machines/" + p_machine)->Instantiate({0, 0.1f, 0}, {}).Get<ReadyMadeMachine>();
        // Blocks can be added only between instantiating and Build, which makes the vehicle from
        // the list. The wheels go to the four corners, half a metre to each side and 0.75 m to the
        // front and back.
        for (const float x : {-0.5f, 0.5f})
            for (const float z : {-0.75f, 0.75f})
                if (p_addWheels) made.blocks.push_back({.item = "Machine_Wheel", .at = {x, 0, z}});
        if (p_addWheels) made.blocks.push_back({.item = "Machine_Battery", .at = {0, 0.75, -1}});
        vehicle = made.Build()->vehicleController;
        // One second (50 x 0.02) in which the machine drops the last 0.1 m and settles before a
        // pilot takes over. It does not use the frame field, so it settles alike at each tested
        // rate.
        RunFrames(50, 0.02f);
        vehicle->ActivateVehicle(vehicle->controlBlock, true);
        return *vehicle;
    }
    // Replaces the pressed keys rather than adding to them, and leaves the new ones down on
    // return, so a later RunFrames still runs with them. The cast drops a started frame: 0.1 s at
    // 1/30 gives 3 frames, and 0 seconds only switches the keys.
    void Hold(std::initializer_list<KeyCode> p_keys, float p_seconds) {
        for (const KeyCode key : held) Input::PressKey(key, false);
        held = p_keys;
        for (const KeyCode key : held) Input::PressKey(key, true);
        RunFrames(static_cast<int>(p_seconds / frame), frame);
    }
    Vector3 Place() const { return vehicle->object().position(); }
    // Horizontal speed alone, so climbing or falling does not count as travel.
    float Speed() const { return vehicle->rigid->velocity.flat().length(); }
    // Degrees between the up of the control block and that of the world: 0 is upright, 180 is on
    // its back.
    float Tilt() const { return Angle(vehicle->controlBlock->object().up(), Vector3::UP); }

    // Being a member with an initialiser, this is made before the body of the constructor runs.
    InputController& input = Make<InputController>(R"({ "InputController": { "isAllowInput": true } })");
    Ref<WorldVehicleController> vehicle;
    // What the last Hold pressed, kept so that the next one can release it.
    std::vector<KeyCode> held;
    // Length of a simulated frame for Hold. Tests that compare frame rates set it before they
    // board.
    float frame = 1 / 30.f;
};

TEST_F(VehicleTest, PartsChooseThePilot) {
    // Compares the exact dynamic type, so a class derived from PilotControlBase does not pass for
    // the plain pilot of the car. The null pointer only carries the type into the lambda and is
    // not followed.
    const auto isA = []<class Pilot>(const WorldVehicleController& p_vehicle, Pilot*) { return typeid(*p_vehicle.pilot) == typeid(Pilot); };
    EXPECT_TRUE(isA(Board("Car"), static_cast<PilotControlBase*>(nullptr)));
    EXPECT_TRUE(isA(Board("Drone"), static_cast<PilotDrone*>(nullptr)));
    EXPECT_TRUE(isA(Board("Helicopter"), static_cast<PilotHelicopter*>(nullptr)));
    EXPECT_TRUE(isA(Board("Plane"), static_cast<PilotAirplane*>(nullptr)));
    EXPECT_TRUE(isA(Board("Rocket"), static_cast<PilotRocket*>(nullptr)));
    Board("Drone");
    WorldBlockGroup& group = *vehicle->vehicleGroup;
    // Walks over a copy of the list, because RemoveObject takes blocks out of the group meanwhile.
    for (const Ref<WorldBlockObject>& block : std::vector(group.objects))
        if (block->itemVO->id == "Machine_Propeller") group.RemoveObject(block, true, true);
    vehicle->ReloadParts();
    EXPECT_TRUE(isA(*vehicle, static_cast<PilotDrone*>(nullptr))) << "it keeps its pilot without rotors";
}

TEST_F(VehicleTest, ACarDrivesSteersAndBrakes) {
    // The same bounds must hold at 30 and 144 frames per second, so forces that depend on the
    // length of a frame would show up here.
    for (const float rate : {30.f, 144.f}) {
        frame = 1 / rate;
        Board("Car");
        Hold({KeyCode::W}, 3);
        EXPECT_NEAR(Speed(), 12.2, 0.5) << rate;
        EXPECT_NEAR(Place().x, 0, 0.5) << rate;
        const float heading = vehicle->object().rotation().euler().y;
        Hold({KeyCode::W, KeyCode::D}, 1);
        EXPECT_NEAR(AngleBetween(heading, vehicle->object().rotation().euler().y), 90, 10) << rate;
        EXPECT_GT(Speed(), 10) << rate;
        // The angle between the direction of travel and the nose is the drift. Less than 6 degrees
        // after a turn of about 90 means that the velocity has turned along with the body.
        EXPECT_LT(Angle(vehicle->rigid->velocity.flat(), vehicle->object().forward()), 6) << rate << ": it keeps its grip";
        // At 12 m/s a sideways push of 4 m/s turns the course by about 18 degrees (atan of 4/12).
        // One second later less than 4 may be left.
        vehicle->rigid->velocity += vehicle->object().right() * 4;  // another one has hit it
        Hold({KeyCode::W}, 1);
        EXPECT_LT(Angle(vehicle->rigid->velocity.flat(), vehicle->object().forward()), 4) << rate;
        Hold({}, 3);
        EXPECT_NEAR(Speed(), 0, 0.05) << rate;
        EXPECT_NEAR(Tilt(), 0, 1) << rate;
        const Vector3 stopped = Place();
        Hold({KeyCode::S}, 2);
        // Measured along the nose of the car, since after the curve it no longer faces along a
        // world axis. A negative value means it has reversed.
        EXPECT_LT(Dot(Place() - stopped, vehicle->object().forward()), -5) << rate;
    }
}

TEST_F(VehicleTest, ACarSlidesAlongAWallAndPastIt) {
    // Turned by 30 degrees, the wall meets the car at a slant and can deflect it. A car that got
    // stuck would stay near z = 10, far short of the 43 asked for below.
    MakeBox("Wall", {0, 2, 10}, {8, 4, 1}).object().SetRotation(Quaternion::FromEuler({0, 30, 0}));
    Board("Car");
    Hold({KeyCode::W}, 6);
    EXPECT_GT(Place().z, 43);
}

TEST_F(VehicleTest, APlaneTurnsAwayFromAWall) {
    // It fills x from -50 to 50 and y up to 100 just ahead of the start, so the plane can neither
    // climb over it in three seconds nor slip round it.
    MakeBox("Wall", {0, 50, 4}, {100, 100, 1});
    for (const bool hasWheels : {false, true}) {
        Board("Plane", hasWheels);
        Hold({KeyCode::SPACE}, 3);
        Hold({KeyCode::W}, 5);
        // Makes sure that the wall has really stopped the plane; otherwise the distance checked
        // below would prove nothing.
        ASSERT_LT(Speed(), 1);
        const Vector3 stopped = Place();
        Hold({KeyCode::D}, 2);
        Hold({KeyCode::W}, 3);
        EXPECT_GT(Distance(Place(), stopped), 8) << (hasWheels ? "with" : "without") << " wheels";
    }
}

TEST_F(VehicleTest, ACarKeepsItsGripDownhill) {
    const Quaternion tilt = Quaternion::FromEuler({30, 0, 0});
    SceneObject::FindNamed("Ground")->SetPlace({0, -0.5f, 0}, tilt);
    Board("Car");
    // Board puts the machine down level, so it is laid onto the slope afterwards, with the same
    // tilt as the ground.
    vehicle->object().SetPlace({0, 0.5f, 0}, tilt);
    Hold({KeyCode::W}, 2);
    // Looks ten times within one second of steering, so a short slip in the middle of the curve is
    // caught too.
    for (int i = 0; i < 10; ++i) {
        Hold({KeyCode::W, KeyCode::D}, 0.1f);
        EXPECT_LT(std::abs(Dot(vehicle->rigid->velocity, vehicle->object().right())), 3);
    }
}

TEST_F(VehicleTest, ToppledMachinesGetUpAgain) {
    for (const std::string machine : {"Car", "Drone", "Helicopter", "Plane", "Rocket"}) {
        Board(machine);
        Hold({}, 1);
        vehicle->object().SetPlace({0, 3.2f, 0}, Quaternion::FromEuler({0, 0, 180}));
        Hold({}, 2);
        // Without a key the machine must still lie on its back after two seconds. This shows that
        // it is the key below which rights it.
        ASSERT_GT(Tilt(), 120) << machine;
        Hold({machine == "Car" ? KeyCode::W : KeyCode::SPACE}, 3);
        EXPECT_LT(Tilt(), 10) << machine;
        // Being upright is not enough: the car must have gained speed and the others height, each
        // more than 8.
        EXPECT_GT(machine == "Car" ? Speed() : Place().y, 8) << machine;
    }
}

TEST_F(VehicleTest, ACapsizedBoatTurnsUprightWithoutItsDriver) {
    BoxCollider& water = MakeBox("Water", {0, 5, 0}, {60, 10, 60});
    // As a trigger the box lets the boat sink in instead of carrying it like a floor. The surface
    // is at y = 10, where the boat is put upside down.
    water.isTrigger = true;
    water.object().layer = LayerHelper::LAYER_WATER;
    water.object().Add<WaterBody>();
    Board("Boat");
    vehicle->RemoveCharacterConnection();
    vehicle->object().SetPlace({0, 10, 0}, Quaternion::FromEuler({0, 0, 180}));
    Hold({}, 5);
    EXPECT_TRUE(vehicle->isFloating());
    EXPECT_LT(Tilt(), 15);
}

TEST_F(VehicleTest, ACarThatTumblesIsNotThrownBackBySteering) {
    // The angles lie on both sides of vertical. The horizontal part of the nose is 0.5 at 60
    // degrees, 0.03 at 88 and -0.09 at 95, where it points backwards. Steering that followed it
    // blindly would turn the velocity round.
    for (const float pitch : {60.f, 88.f, 95.f}) {
        Board("Car");
        vehicle->object().SetPlace({0, 2.5f, 0}, Quaternion::FromEuler({pitch, 0, 0}));
        vehicle->rigid->velocity = {0, 0, 8};
        Hold({KeyCode::W, KeyCode::D}, 0.2f);
        EXPECT_LT(Angle(vehicle->rigid->velocity.flat(), Vector3::FORWARD), 30) << pitch;
    }
}

TEST_F(VehicleTest, FlyingMachinesClimbTravelHoverAndLand) {
    const struct {
        const char* machine;
        float climb, speed;  // metres per second
    } cases[] = {{"Drone", 10, 10}, {"Helicopter", 7.5f, 14}, {"Plane", 15, 14}, {"Rocket", 15, 17}};
    for (const auto& [machine, climb, speed] : cases)
        for (const float rate : {30.f, 144.f}) {
            const std::string who = Text(machine, " at ", rate);
            frame = 1 / rate;
            Board(machine);
            Hold({KeyCode::SPACE}, 3);
            EXPECT_NEAR(vehicle->rigid->velocity.y, climb, 2.5) << who;
            const float heading = vehicle->object().rotation().euler().y;
            // Pulling back while climbing must make the machine go backwards, not swing its nose
            // to the rear.
            Hold({KeyCode::SPACE, KeyCode::S}, 1);
            EXPECT_NEAR(AngleBetween(heading, vehicle->object().rotation().euler().y), 0, 5) << who << ": it does not turn round";
            const float released = Place().y;
            // The climb may run out for two seconds and at most 8 m. The height is taken only
            // after that, so that the next five seconds test pure level flight.
            Hold({KeyCode::W}, 2);
            const float height = Place().y;
            EXPECT_LT(height, released + 8) << who << ": it stops climbing";
            Hold({KeyCode::W}, 5);
            EXPECT_NEAR(Place().y, height, 0.5) << who << ": it holds its height";
            EXPECT_NEAR(Speed(), speed, 2.5) << who;
            Hold({KeyCode::LEFT_SHIFT}, 2);
            EXPECT_LT(Place().y, height - 4) << who;
            // Time enough to sink from the top: four seconds at 15 m/s lead to about 60 m, which a
            // descent of 1.5 m/s covers in 40 seconds.
            Hold({}, 40);
            EXPECT_LT(Place().y, 0.3) << who << ": it lands by itself";
            EXPECT_LT(Tilt(), 3) << who;
            EXPECT_LT(vehicle->rigid->velocity.length(), 0.1) << who;
        }
}

TEST_F(VehicleTest, FlyingMachinesTurnAlikeInACurve) {
    for (const char* machine : {"Drone", "Helicopter", "Plane", "Rocket"}) {
        Board(machine);
        Hold({KeyCode::SPACE}, 3);
        Hold({KeyCode::W}, 2);
        const float heading = vehicle->object().rotation().euler().y;
        Hold({KeyCode::W, KeyCode::D}, 1);
        // All four share one bound, 40 to 60 degrees in a second, whatever their travelling speeds
        // are.
        EXPECT_NEAR(AngleBetween(heading, vehicle->object().rotation().euler().y), 50, 10) << machine;
    }
}

TEST_F(VehicleTest, NoneTurnsRoundWhileTheStickIsPulledBack) {
    const auto pullBack = [&](const std::string& p_who) {
        // Straight back, then about 27 and 16 degrees off to the right. The stick keeps its tilt
        // until it is set again, so Hold with no keys just lets a second pass.
        for (const Vector2& stick : {Vector2{0, -0.5f}, Vector2{0.25f, -0.5f}, Vector2{0.25f, -0.9f}}) {
            const float heading = vehicle->object().rotation().euler().y;
            Input::TiltPad(PadAxis::LEFT_X, stick.x);
            Input::TiltPad(PadAxis::LEFT_Y, stick.y);
            Hold({}, 1);
            EXPECT_NEAR(AngleBetween(heading, vehicle->object().rotation().euler().y), 0, 5) << p_who << ", " << stick.x << " " << stick.y;
        }
        // Hold knows nothing of the pad, so the axes must be centred by hand or the next machine
        // would start with the stick pulled.
        Input::TiltPad(PadAxis::LEFT_X, 0);
        Input::TiltPad(PadAxis::LEFT_Y, 0);
    };
    for (const char* machine : {"Drone", "Helicopter", "Plane"})
        for (const bool hasWheels : {false, true}) {
            Board(machine, hasWheels);
            Hold({KeyCode::SPACE}, 3);
            pullBack(machine);
        }
    // A plane that has lost its wings is tried from the ground, with no climb before it.
    Board("Plane");
    WorldBlockGroup& group = *vehicle->vehicleGroup;
    for (const Ref<WorldBlockObject>& block : std::vector(group.objects))
        if (block->itemVO->id == "Machine_Wing") group.RemoveObject(block, true, true);
    vehicle->ReloadParts();
    pullBack("a sled with a propeller");
}

TEST_F(VehicleTest, AFlyingMachineOnWheelsDrivesUphill) {
    const Quaternion tilt = Quaternion::FromEuler({-20, 0, 0});
    SceneObject::FindNamed("Ground")->SetPlace({0, -0.5f, 0}, tilt);
    Board("Drone", true);
    vehicle->object().SetPlace({0, 0.5f, 0}, tilt);
    // Only W is held and not SPACE, so the way up the slope has to come from driving.
    Hold({KeyCode::W}, 3);
    EXPECT_GT(Place().z, 8);
}

TEST_F(VehicleTest, AFlyingMachineOnWheelsTravelsLowOverTheGround) {
    for (const char* machine : {"Drone", "Helicopter"}) {
        Board(machine, true);
        // Climbs in steps of a tenth of a second to about 1.5 m. The limit of 50 tries ends the
        // loop after five seconds if the machine does not rise.
        for (int tries = 0; tries < 50 && Place().y < 1.5f; ++tries) Hold({KeyCode::SPACE}, 0.1f);
        Hold({KeyCode::W}, 3);
        EXPECT_GT(Place().y, 1) << machine;
        EXPECT_LT(Place().y, 3) << machine;
        EXPECT_GT(Speed(), 6) << machine;
    }
}

TEST_F(VehicleTest, NoneFliesHigherThanTheCeiling) {
    Board("Rocket");
    Hold({KeyCode::SPACE}, 12);
    EXPECT_NEAR(Place().y, PilotControlBase::MAX_FLIGHT_HEIGHT, 2);
    const float height = Place().y;
    // With the key still held, the height may neither creep on nor swing by more than half a
    // metre.
    Hold({KeyCode::SPACE}, 2);
    EXPECT_NEAR(Place().y, height, 0.5);
}

TEST_F(VehicleTest, ClimbsNoFurtherWhileItsDriverWrites) {
    Board("Drone");
    Hold({KeyCode::SPACE}, 2);
    MakeInterface(R"({ "/Name": { "use": "UI/Common/TextField", "name": "NAME" } })");
    TapAt({0, 0});
    ASSERT_TRUE(InputController::isUsingInputText());
    const float height = Place().y;
    // RunFrames instead of Hold keeps SPACE pressed. These are three seconds, in which a drone at
    // 10 m/s would rise by about 30 m; 3 are allowed for running out.
    RunFrames(90, frame);
    EXPECT_LT(Place().y, height + 3);
}

TEST_F(VehicleTest, FollowsAPointUntilItIsThereOrTimeIsUp) {
    Board("Car");
    vehicle->RemoveCharacterConnection();
    // The arguments are the point, the distance that counts as arrived and the time limit in
    // seconds. A point 5 m away is already within 7, so following ends at once, before a frame has
    // run.
    vehicle->SetFollowTarget({0, 0, 5}, 7, 3);
    EXPECT_FALSE(vehicle->isFollowingTarget()) << "it is near enough";
    // A limit of -1 means that time does not end it. The car has to stop by distance, some metres
    // short of z = 30.
    vehicle->SetFollowTarget({0, 0, 30}, 7, -1);
    Hold({}, 10);
    EXPECT_FALSE(vehicle->isFollowingTarget());
    EXPECT_NEAR(Place().z, 25, 4);
    // Too far to reach in time: it still follows after 2.5 seconds and has given up after 3.5, as
    // the limit of 3 lies between.
    vehicle->SetFollowTarget({0, 0, 500}, 7, 3);
    Hold({}, 2.5f);
    EXPECT_TRUE(vehicle->isFollowingTarget());
    Hold({}, 1);
    EXPECT_FALSE(vehicle->isFollowingTarget());
}

TEST_F(VehicleTest, APlaneOnWheelsFliesToWhatLiesBehindIt) {
    Board("Plane", true);
    Hold({KeyCode::SPACE}, 3);
    vehicle->RemoveCharacterConnection();
    // The target is at the present height and behind the start, so the plane has to turn round to
    // get there.
    vehicle->SetFollowTarget({0, Place().y, -60}, 7, -1);
    Hold({}, 15);
    EXPECT_LT(Place().z, -40);
}

TEST_F(VehicleTest, StandsStillOnASlopeUntilItIsPushedOrDriven) {
    const Ref<SceneObject> ground = SceneObject::FindNamed("Ground");
    for (const char* machine : {"Car", "Boat"})
        for (const float slope : {5.f, 20.f, 30.f})
            for (const float heading : {0.f, 45.f, 90.f}) {
                const std::string where = Text(machine, " on ", slope, " degrees, heading ", heading);
                const Quaternion tilt = Quaternion::FromEuler({slope, 0, 0});
                ground->SetPlace({0, -0.5f, 0}, tilt);
                Board(machine);
                // The heading is applied first and the tilt after it, so the machine lies flat on
                // the slope whichever way it faces.
                vehicle->object().SetPlace({0, 0.5f, 0}, tilt * Quaternion::FromEuler({0, heading, 0}));
                Hold({}, 3);
                // Taken after three seconds of settling. From here 20 seconds may move it by less
                // than a centimetre, so even a slow creep fails.
                const Vector3 parked = Place();
                Hold({}, 20);
                EXPECT_LT(Distance(Place(), parked), 0.01f) << where;

                // A box of 100 kg starts four metres up the slope and slides down into the machine
                // at 8 m/s. Standing still must not mean being fixed in place.
                RigidBody& other = MakeBox("Other", parked + tilt * Vector3{0, 0.5f, -4}, {1, 1, 1}).object().Add<RigidBody>();
                other.mass = 100;
                other.velocity = tilt * Vector3{0, 0, 8};
                Hold({}, 3);
                EXPECT_GT(Distance(Place(), parked), 0.3f) << where << ": it can be pushed";
                // Removed so that it neither blocks nor pushes the machine when that drives off.
                other.object().Destroy();

                Hold({}, 5);
                const Vector3 pushed = Place();
                Hold({KeyCode::W}, 2);
                EXPECT_GT(Distance(Place(), pushed), 3) << where << ": it drives off";
                // Releases W, so that the next machine settles in Board with no key pressed.
                Hold({}, 0);
            }
}

}  // namespace game::vehicle_test
