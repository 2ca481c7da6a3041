// Machines: how parts are sorted and classified, how power is distributed, and how they move the machine.
#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "engine/render/ParticleSystem.h"
#include "game/data/ItemManager.h"
#include "game/world/objects/machines/MachinePowerParts.h"
#include "game/world/objects/machines/WorldComponentBooster.h"
#include "game/world/objects/machines/WorldComponentCockpit.h"
#include "game/world/objects/machines/WorldComponentEffectRotator.h"
#include "game/world/objects/machines/WorldComponentFilter.h"
#include "game/world/objects/machines/WorldComponentPropeller.h"
#include "game/world/objects/machines/WorldComponentWheel.h"
#include "game/world/objects/machines/WorldComponentWing.h"
#include "game/world/objects/machines/WorldVehicleController.h"
#include "support/Bodies.h"

namespace game::machine_test {

using enum WorldObjectForceDirection;

// A machine in mid-air, whose blocks are unit cubes.
struct Machine {
    // The object comes first because the group and the filter are added to it. Members are
    // initialised in the order in which they are declared.
    SceneObject& object = SceneObject::Make("Machine");
    WorldBlockGroup& group = object.Add<WorldBlockGroup>();
    WorldComponentFilter& filter = object.Add<WorldComponentFilter>();

    Machine() {
        group.rigid = &object.Add<RigidBody>();
        // Without gravity, any change of speed comes from the parts that a test drives.
        group.rigid->usesGravity = false;
    }
    // Clears the whole scene and not just this machine, so a floor goes with it. Two machines must
    // not be alive at once, as the end of one would destroy the other.
    ~Machine() { ClearScene(); }

    // Builds a block from the inside out: the bound is there before the block is initialised, and
    // the part is initialised and listed before the block joins the group. The filter learns of
    // the part only with the next Reload(), so results are read after that.
    template <class Part> Part& Add(const Vector3& p_position, const Quaternion& p_rotation = {}) {
        SceneObject& block = SceneObject::Make("Block", object);
        block.SetLocalPosition(p_position);
        block.SetLocalRotation(p_rotation);
        block.Add<BoxCollider>();
        auto& blockObject = block.Add<WorldBlockObject>();
        blockObject.AddBound().bound = Bounds::Around({}, Vector3::ONE / 2);
        blockObject.Init();
        auto& part = block.Add<Part>();
        part.Init(&blockObject);
        blockObject.components.push_back(&part);
        group.AddObject(&blockObject, true);
        return part;
    }
    void Reload() { filter.Filter(&group, false); }
    // Adds the local centre of mass as it is, which fits a machine that has not been turned.
    Vector3 Center() const { return object.position() + group.rigid->centerOfMass(); }
};

Quaternion Tilt(float p_degrees) { return Quaternion::About(Vector3::RIGHT, p_degrees); }  // tilts from up towards forward

TEST(MachineTest, PartsPushWhereTheyPoint) {
    // Up tilted by 50 degrees has the parts 0.64 upwards and 0.77 forward, and both count. At 80
    // degrees only 0.17 points upwards, and the part counts as forward alone. Upside down, a
    // booster pushes down while a wing still lifts.
    const struct {
        Quaternion rotation;
        WorldObjectForceDirection booster, wing;
    } cases[] = {
        {Tilt(0), UPWARD, UPWARD},
        {Tilt(50), UPWARD_FORWARD, UPWARD_FORWARD},
        {Tilt(80), FORWARD, FORWARD},
        {Tilt(-90), BACKWARD, BACKWARD},
        {Tilt(180), DOWNWARD, UPWARD},
        {Quaternion::About(Vector3::FORWARD, -90), RIGHT, RIGHT},
        {Quaternion::About(Vector3::FORWARD, 90), LEFT, LEFT},
    };
    for (const auto& [rotation, boosterDirection, wingDirection] : cases) {
        Machine machine;
        machine.Add<WorldComponentController>({0, 0, 0});
        const auto& booster = machine.Add<WorldComponentBooster>({0, 0, -1}, rotation);
        const auto& wing = machine.Add<WorldComponentWing>({1, 0, 0}, rotation);
        machine.Reload();
        EXPECT_EQ(booster.forceDirectionFromCenter, boosterDirection);
        EXPECT_EQ(wing.forceDirectionFromCenter, wingDirection);
    }

    Machine machine;
    machine.Add<WorldComponentController>({0, 0, 0});
    // A propeller may be mounted either way round. This one points down and the next one
    // backwards, yet they push up and forward, both by their class of direction and by the actual
    // direction of the force.
    const auto& rotor = machine.Add<WorldComponentPropeller>({0, 1, 0}, Tilt(180));
    const auto& propeller = machine.Add<WorldComponentPropeller>({0, 0, 1}, Tilt(-90));
    machine.Reload();
    EXPECT_EQ(rotor.forceDirectionFromCenter, UPWARD);
    EXPECT_EQ(rotor.worldForceDirection(), Vector3::UP);
    EXPECT_EQ(propeller.forceDirectionFromCenter, FORWARD);
    EXPECT_EQ(propeller.worldForceDirection(), Vector3::FORWARD);
}

TEST(MachineTest, KnowsItsPartsByKind) {
    Machine machine;
    machine.Add<WorldComponentController>({0, 0, 0});
    machine.Add<WorldComponentEngine>({0, 0, 1});
    machine.Add<WorldComponentPowerSource>({0, 0, 2});
    machine.Reload();
    // As long as there is no cockpit, the controller is in charge. Power and an engine alone do
    // not make a machine that can move.
    EXPECT_EQ(machine.filter.controlBlock, machine.group.objects[0]);
    EXPECT_FALSE(machine.filter.isHasEnoughComponentToMove());

    machine.Add<WorldComponentCockpit>({0, 0, 3});
    // The side is told by the sign of x: two wings lie to the left and one to the right, so the
    // wings are opposite but not equal.
    for (const float x : {-1.f, -2.f, 1.f}) machine.Add<WorldComponentWing>({x, 0, 3});
    auto& trailer = machine.Add<WorldComponentWheel>({0, -1, 0});
    // A wheel without a motor still draws its power of 1, which is the whole consumption here, but
    // it does not count as something that drives forward.
    trailer.isMotorWheel = false;
    trailer.maxPowerConsume = 1;
    for (int i = 0; i < 2; ++i) {  // a second call counts nothing twice
        machine.Reload();
        const auto& filter = machine.filter;
        EXPECT_EQ(filter.controlBlock, machine.group.objects[3]) << "a cockpit wins over an earlier controller";
        EXPECT_EQ(filter.totals.leftWings, 2);
        EXPECT_EQ(filter.totals.rightWings, 1);
        EXPECT_TRUE(filter.isHasOppositeWings() && !filter.isHasEqualOppositeWings() && filter.isHasEnoughComponentToMove());
        EXPECT_EQ(filter.listConsumePowers.size(), 4u);
        EXPECT_EQ(filter.totals.totalConsumePower, 1);
        EXPECT_FALSE(filter.totals.isHasForwardForceComponent);
    }
}

TEST(MachineTest, SharesItsPower) {
    Machine machine;
    machine.Add<WorldComponentController>({0, 0, 0});
    machine.Add<WorldComponentEngine>({0, 0, 1});
    machine.Add<WorldComponentPowerSource>({0, 0, 2});
    auto& left = machine.Add<WorldComponentWheel>({-1, 0, 0});
    auto& right = machine.Add<WorldComponentWheel>({1, 0, 0});
    // The demand is set before the reload, which adds it up and hands out the shares. Together the
    // wheels ask for 2 and the one source gives 1, so each gets 1 / 2 = 0.5.
    left.maxPowerConsume = right.maxPowerConsume = 1;
    machine.Reload();
    EXPECT_EQ(machine.filter.totals.totalRequirePower, 2);
    EXPECT_EQ(left.powerRelease, 0.5f);
    EXPECT_EQ(right.powerRelease, 0.5f);
}

TEST(MachineTest, BatteriesShowWhatIsLeft) {
    auto& battery = MakeAt("Battery", {}).Add<WorldComponentPowerSource>();
    battery.SetMaxPower();
    EXPECT_EQ(battery.GetMaxPossibleOutput(), 1);
    // The battery is already full at 180, and charging must not take it beyond that.
    battery.AddChargePowerByTime(10);
    EXPECT_EQ(battery.power, 180);
    const struct {
        std::size_t pictures;
        float power;
        int shown;
    } cases[] = {{4, 180, 0}, {4, 90, 1}, {4, 30, 2}, {4, 0, 3}, {3, 180, 0}, {3, 60, 1}, {3, 0, 2}};
    for (const auto& [pictures, power, shown] : cases) {
        battery.statusTextures.resize(pictures);
        battery.SetPower(power);
        EXPECT_EQ(battery.GetStatusIndex(), shown) << power << " of " << pictures;
    }
    // The last case left the battery empty, and use must not take it below zero.
    battery.ReduceUsingPowerByTime(10);
    EXPECT_EQ(battery.power, 0);
    // No Machine is used here whose end would clear the scene.
    ClearScene();
}

TEST(MachineTest, AKneeSwingsOnItsMachine) {
    ItemManager::Initialise();
    for (const bool isRemote : {false, true}) {
        // The hinge stands on a wide slab. With physics enabled its arm is a body of its own,
        // reached through the rigid of the second object, while the slab stays with the group.
        const Ref<WorldBlockGroup> group = WorldBlockGroup::GenerateGroup(
            R"({"id":"g","os":[{"i":"Block_Stone","id":"a","s":"4,1,4"},{"i":"Machine_Hinge","id":"b","p":"0,1,0"}]})", "", nullptr, true);
        MakeFloor();
        Frame::Run(0.02f);
        group->object().SetPosition({5, 0, 0});  // a machine does not stand where its blocks were made
        group->EnablePhysics(true);
        group->vehicleController->SetRemoteVehicle(isRemote);
        const SceneObject& arm = group->objects[1]->rigid->object();
        float least = 0, most = 0;
        for (int i = 0; i < 150; ++i) {
            Frame::Run(i == 45 ? 0.4f : 0.02f);  // after a slow frame the motor turns back late
            // The signed difference from zero keeps a small swing to the other side small: 359
            // degrees count as -1 and do not spoil the range.
            const float angle = AngleBetween(0, arm.localRotation().euler().x);
            least = std::min(least, angle);
            most = std::max(most, angle);
            // The arm may turn but not leave its hinge. The place is local to its parent, so the
            // shift of the machine by 5 does not matter, unless the arm were still tied to where
            // it was made.
            ASSERT_LT(Distance(arm.localPosition(), {0, 0.3f, 0}), 0.05f);
        }
        EXPECT_GT(most - least, 30);
        // The arm has to cover more than 30 degrees and may pass the ends of its way, 0 and 50, by
        // less than one.
        EXPECT_TRUE(least > -1 && most < 51) << least << " to " << most;
        ClearScene();
    }
}

TEST(MachineTest, AHingeSwingsWhatStandsOnItAndTheMachineStandsStill) {
    ItemManager::Initialise();
    for (const bool isRemote : {false, true}) {
        const Ref<WorldBlockGroup> group = WorldBlockGroup::GenerateGroup(
            R"({"id":"g","os":[{"i":"Block_Stone","id":"a","s":"4,1,4"},{"i":"Machine_Hinge","id":"b","p":"0,1,0"},
                {"i":"Block_Stone","id":"c","p":"1,1,0"},{"i":"Block_Stone","id":"d","p":"0,2,0"},{"i":"Machine_Float","id":"e","p":"0,3,0"}]})",
            "", nullptr, true);
        MakeFloor();
        Frame::Run(0.02f);
        group->EnablePhysics(true);
        group->vehicleController->SetRemoteVehicle(isRemote);
        // What is watched is the float at the top of the stack, two blocks above the hinge, so the
        // motion has to pass through the stone between them.
        const SceneObject &arm = group->objects[1]->rigid->object(), &carried = group->objects[4]->object();
        // The place of the float as seen from the arm, taken before anything moves. If the float
        // rides along, this place stays the same however far the arm swings.
        const Vector3 onArm = arm.ToLocal(carried.position());
        float least = 0, most = 0;
        for (int i = 0; i < 500; ++i) {
            Frame::Run(0.02f);
            // Measured from the machine, so that a slide of the whole machine is not taken for a
            // swing.
            const float z = carried.position().z - group->object().position().z;
            least = std::min(least, z);
            most = std::max(most, z);
            // The group was made at the origin, so its distance from there is how far the swinging
            // load has pushed the machine.
            ASSERT_LT(group->object().position().length(), 0.3f) << "after " << i << " steps";
            ASSERT_LT(Distance(arm.ToLocal(carried.position()), onArm), 0.1f) << "after " << i << " steps";
        }
        EXPECT_GT(most - least, 0.3f) << (isRemote ? "seen by a friend" : "");
        ClearScene();
    }
}

TEST(MachineTest, ACraneDoesNotLieDownUnderItsLoad) {
    ItemManager::Initialise();
    const std::string jib = R"({"i":"Block_Stone","id":"d","p":"0,6,2","s":"1,1,6"})";
    const std::string floats = R"({"i":"Machine_Float","id":"d","p":"0,5,1"},{"i":"Machine_Float","id":"e","p":"0,5,2"})";
    // Both loads hang over to the front of a mast that is four high: one by its weight, the other
    // with floats near the top. Only one is added at a time, which is why both can use the id "d".
    for (const std::string& load : {jib, floats}) {
        const Ref<WorldBlockGroup> group = WorldBlockGroup::GenerateGroup(
            R"({"id":"g","os":[{"i":"Block_Stone","id":"a","s":"4,1,4"},{"i":"Machine_Hinge","id":"b","p":"0,1,0"},
                {"i":"Block_Stone","id":"c","p":"0,2,0","s":"1,4,1"},)" +
                load + "]}",
            "", nullptr, true);
        MakeFloor();
        Frame::Run(0.02f);
        group->EnablePhysics(true);
        for (int i = 0; i < 1500; ++i) {
            Frame::Run(0.02f);
            // The mast's up vector has a height of 0.5 at a tilt of 60 degrees, so it must never
            // lean that far within these 30 seconds.
            ASSERT_GT(group->objects[2]->object().up().y, 0.5f) << load << " after " << i << " steps";
        }
        ClearScene();
    }
}

TEST(MachineTest, NothingThatStandsOnTwoHingesIsLeftInTheAir) {
    ItemManager::Initialise();
    for (const std::string load : {"Block_Stone", "Machine_Seat"}) {
        // The list runs from top to bottom: the load at height 3, two hinges below it and the slab
        // last. Each part thus comes before the one that it stands on, and the machine must still
        // be joined correctly.
        const Ref<WorldBlockGroup> group =
            WorldBlockGroup::GenerateGroup(R"({"id":"g","os":[{"i":")" + load + R"(","id":"a","p":"0,3,0"},{"i":"Machine_Hinge","id":"b","p":"0,2,0"},
                {"i":"Machine_Hinge","id":"c","p":"0,1,0"},{"i":"Block_Stone","id":"d","s":"4,1,4"}]})",
                                           "", nullptr, true);
        MakeFloor();
        Frame::Run(0.02f);
        group->EnablePhysics(true);
        const SceneObject &carried = group->objects[0]->object(), &hinge = group->objects[1]->object();
        // A stone is measured against the swinging arm of the upper hinge, a seat against the
        // block of that hinge.
        const SceneObject& holder = load == "Machine_Seat" ? hinge : group->objects[1]->rigid->object();  // no hinge swings a seat
        const Vector3 onHolder = holder.ToLocal(carried.position());
        for (int i = 0; i < 200; ++i) {
            Frame::Run(0.02f);
            ASSERT_LT(Distance(holder.ToLocal(carried.position()), onHolder), 0.1f) << load << " after " << i << " steps";
        }
        ClearScene();
    }
}

TEST(MachineTest, LargerPartsPushHarderWithinLimits) {
    // A scale of 3 is held at a size of 2 and one of 0.1 is raised to 0.3; in between, the size
    // follows the scale.
    const std::pair<Vector3, float> cases[] = {{{1, 1, 1}, 1}, {{3, 1, 1}, 2}, {{0.1f, 1, 1}, 0.3f}};
    for (const auto& [scale, size] : cases) {
        Machine machine;
        auto& booster = machine.Add<WorldComponentBooster>({});
        booster.object().SetLocalScale(scale);
        // The bound dates from before the scaling. It has to be renewed first, because the size of
        // the force follows from it.
        booster.mainObject->boundInfo->ReloadBound();
        booster.forceMode = ForceMode::ACCELERATION;
        booster.ReloadForceSize();
        EXPECT_NEAR(booster.forceSize, size, 1e-5);
    }
}

TEST(MachineTest, BoostersDriveItAndAreSeenAndHeard) {
    Machine machine;
    machine.Add<WorldComponentController>({0, 0, 0});
    auto& ahead = machine.Add<WorldComponentBooster>({0, 0, -1}, Tilt(90 - 11.5f));  // a fifth of its thrust points upwards
    auto& back = machine.Add<WorldComponentBooster>({0, 0, 1}, Tilt(-90));
    ahead.sfxID = "Booster";
    back.sfxID = "Propeller";
    for (auto* booster : {&ahead, &back}) {
        booster->maxForce = 10;
        booster->forceMode = ForceMode::ACCELERATION;
    }
    SceneObject& flame = SceneObject::Make("Flame", ahead.object());
    const auto& particles = flame.Add<ParticleSystem>();
    ahead.particleEffect = &flame;
    // Forces, sounds and the flame are set before the parts are sorted, and the machine is
    // activated only after that.
    machine.Reload();
    machine.filter.ActivateVehicle(true);
    const RigidBody& body = *machine.group.rigid;
    // Asks for half throttle and then runs a single physics step. The request is made anew for
    // every step, and its direction decides which of the two boosters works.
    const auto drive = [&](bool p_backward) {
        machine.filter.ActivateMovementComponents(p_backward, false, 0.5f, machine.Center(), true);
        Frame::Run(Clock::PHYSICS_STEP);
    };

    for (int i = 0; i < 50; ++i) drive(false);
    EXPECT_NEAR(body.velocity.z, 5, 0.05);  // 10 m/s² at half throttle for a second
    // Left as it points, the thrust would have added about a fifth of 5, so 1 m/s upwards.
    EXPECT_NEAR(body.velocity.y, 0, 1e-3);  // the thrust is levelled
    EXPECT_NEAR(body.angularVelocity.length(), 0, 1e-3);
    EXPECT_TRUE(particles.isPlaying());
    EXPECT_TRUE(Audio::IsPlaying("Booster"));
    EXPECT_FALSE(Audio::IsPlaying("Propeller"));

    // Each step takes away 0.1 m/s, so 51 of them lead from 5 to -0.1. The extra step also takes
    // the time past one full second, which the flame needs to go out.
    for (int i = 0; i < 51; ++i) drive(true);
    EXPECT_NEAR(body.velocity.z, -0.1, 0.05);
    EXPECT_FALSE(Audio::IsPlaying("Booster"));
    EXPECT_TRUE(Audio::IsPlaying("Propeller"));
    EXPECT_FALSE(particles.isPlaying()) << "the flame goes out after the second that it took to build up";
}

TEST(MachineTest, RotorsLiftIt) {
    Machine machine;
    machine.Add<WorldComponentController>({0, 0, 0});
    auto& rotor = machine.Add<WorldComponentPropeller>({0, 1, 0});
    rotor.rotator = &rotor.object().Add<WorldComponentEffectRotator>();
    rotor.maxForce = 10;
    rotor.forceMode = ForceMode::ACCELERATION;
    rotor.sfxID = "Propeller";
    machine.Reload();
    machine.filter.ActivateVehicle(true);
    RigidBody& body = *machine.group.rigid;
    // Without throttle the rotor must not lift at all, although the machine is active.
    machine.filter.ActivateUpwardComponents(0, {}, false);
    Frame::Run(Clock::PHYSICS_STEP);
    EXPECT_EQ(body.velocity, Vector3());
    // Ten steps of 0.02 seconds at 10 m/s² give 2 m/s.
    for (int i = 0; i < 10; ++i) {
        machine.filter.ActivateUpwardComponents(1, machine.Center(), true);
        Frame::Run(Clock::PHYSICS_STEP);
    }
    EXPECT_NEAR(body.velocity.y, 2, 0.02);

    // The rotor is no longer driven here; the speed is set by hand. The moving case comes first,
    // so the sound from the climb has to last through it and end in the second.
    for (const float speed : {1.f, 0.f}) {
        body.velocity = Vector3::UP * speed;
        for (int i = 0; i < 2; ++i) Frame::Run(Clock::PHYSICS_STEP);
        EXPECT_EQ(Audio::IsPlaying("Propeller"), speed > 0) << "heard until the machine rests";
    }
}

TEST(MachineTest, WheelsRollOutOfTheirBlocks) {
    MakeFloor();
    Machine machine;
    // At height 3, with the wheel's block 2.5 below the middle, the rim starts at 0.5 above the
    // origin.
    machine.object.SetPosition({0, 3, 0});
    machine.Add<WorldComponentController>({0, 0, 0});
    auto& wheel = machine.Add<WorldComponentWheel>({0, -2.5f, 0});
    // The block's own box would touch the floor and hold the machine back; only the round rim is
    // to stand on it.
    wheel.object().Get<BoxCollider>()->Destroy();
    SceneObject& rim = SceneObject::Make("Rim", wheel.object());
    rim.Add<SphereCollider>();
    wheel.wheelRigid = &rim.Add<RigidBody>();
    machine.Reload();
    // The wheel's block lies far below the middle and would pull the centre down if it were
    // counted.
    EXPECT_EQ(machine.group.rigid->centerOfMass(), Vector3()) << "the wheel is a body of its own";

    machine.filter.ActivateVehicle(true);
    // While the machine is active the rim hangs directly on it and can roll free of its block. The
    // change of parent must not move it in the world.
    EXPECT_EQ(rim.parent(), &machine.object);
    EXPECT_EQ(rim.position(), (Vector3{0, 0.5f, 0}));
    for (int i = 0; i < 50; ++i) {
        machine.filter.ActivateMovementComponents(false, true, 1, {}, false);
        Frame::Run(Clock::PHYSICS_STEP);
    }
    EXPECT_NEAR(wheel.wheelRigid->angularVelocity.x, 7, 0.1);
    // The spin has to become motion along the floor; a rim that slips on the spot would not get
    // this far.
    EXPECT_GT(wheel.wheelRigid->velocity.z, 3);
    machine.filter.ActivateVehicle(false);
    // Switching off undoes the change of parent, so the wheel is complete again for the next
    // start.
    EXPECT_EQ(rim.parent(), &wheel.object());
}

}  // namespace game::machine_test
