// Joints between bodies.
#include "engine/physics/Joint.h"

#include <gtest/gtest.h>

#include "engine/object/Register.h"
#include "support/Bodies.h"

namespace engine {

namespace {

RigidBody& MakeBody(const char* p_name, const Vector3& p_position, const Vector3& p_size = Vector3::ONE) {
    return MakeBox(p_name, p_position, p_size).object().Add<RigidBody>();
}

// The joint sits on the first body and has the second as its partner. It is returned so that a
// test can set more of it.
FixedJoint& Hold(RigidBody& p_body, RigidBody& p_other) {
    auto& joint = p_body.object().Add<FixedJoint>();
    joint.connectedBody = &p_other;
    return joint;
}

TEST(JointTest, FixedJointsHoldUntilDestroyed) {
    auto& crane = MakeBody("Crane", {0, 10, 0});
    crane.isKinematic = true;
    auto& load = MakeBody("Load", {0.8f, 9, 0});
    auto& lamp = MakeBody("Lamp", {5, 5, 0});
    // The hook has no body of its own, so the joint has to find the load's. It is 0.8 to the side
    // of the crane and 1 below, an offset that must be kept.
    SceneObject& hook = MakeAt("Hook", {0.8f, 9, 0}, load.object());
    auto& joint = hook.Add<FixedJoint>();  // uses the body above it
    joint.connectedBody = &crane;
    lamp.object().Add<FixedJoint>();  // without a partner, the joint connects the lamp to the world
    for (int i = 0; i < 100; ++i) {
        crane.MoveTo(crane.position() + Vector3{0.02f, 0, 0});
        Frame::Run(0.02f);
    }
    // The crane moves 100 * 0.02 = 2 m, and so must the load: from x = 0.8 to 2.8.
    EXPECT_LT(Distance(load.position(), {2.8f, 9, 0}), 0.05f);
    EXPECT_LT(Distance(lamp.position(), {5, 5, 0}), 0.01f);

    crane.object().DestroyNow();
    // The joint outlives its partner, but must no longer refer to it. The load then falls by about
    // 0.2 m in 0.2 seconds.
    EXPECT_FALSE(joint.partner());
    RunFrames(10, 0.02f);
    EXPECT_LT(load.position().y, 8.95f);
    lamp.object().Get<FixedJoint>()->Destroy();
    // Removes the body while the joint on the hook below it is still there, which the following
    // frames have to cope with.
    load.Destroy();
    RunFrames(10, 0.02f);
    EXPECT_LT(lamp.position().y, 4.95f);
}

// Places its driver on the seat in every frame, as vehicles do.
class Seat : public Component {
    EXPOSE(Seat, Component)
public:
    Ref<SceneObject> driver;
    void OnLateFrame() override {
        // The 1.2 m above the vehicle's middle match where the tests put the driver at first, 2.2
        // above a vehicle at 1, so that joint and seat agree.
        driver->SetPosition(object().ToWorld({0, 1.2f, 0}));
        Physics::Sync();  // as a query of the camera would, while the vehicle is interpolated between two steps
    }
};
REGISTER(Seat)

TEST(JointTest, DriversDoNotHoldTheirVehicleBack) {
    auto& vehicle = MakeBody("Vehicle", {0, 1, 0}, {2, 1, 4});
    auto& driver = MakeBody("Driver", {0, 2.2f, 0}, {0.5f, 1, 0.5f});
    vehicle.mass = 10;
    vehicle.usesGravity = driver.usesGravity = false;
    // Between two steps the vehicle is shown behind its real place, and the seat puts the driver
    // there. If the joint took that for the driver's position, it would pull the vehicle back and
    // cost it speed.
    vehicle.isInterpolated = true;
    vehicle.object().Add<Seat>().driver = &driver.object();
    Hold(vehicle, driver);
    vehicle.velocity = driver.velocity = {0, 0, 20};
    RunFrames(120, 1 / 60.f);
    EXPECT_NEAR(vehicle.velocity.z, 20, 0.01);
    // 120 frames are 2 seconds, and 20 m/s make 40 m of them.
    EXPECT_NEAR(vehicle.position().z, 40, 0.5);
    EXPECT_LT(vehicle.angularVelocity.length(), 0.01f);
    EXPECT_LT(Distance(driver.object().position(), vehicle.object().ToWorld({0, 1.2f, 0})), 1e-3f);
}

TEST(JointTest, KinematicDriversRideAlong) {
    for (const bool isInterpolated : {false, true}) {
        auto& vehicle = MakeBody("Vehicle", {0, 1, 0}, {2, 1, 4});
        // The driver reaches down to 1.2 and the vehicle up to 1.5. Joined as they are, they must
        // not push each other apart.
        auto& driver = MakeBody("Driver", {0, 2.2f, 0}, {0.5f, 2, 0.5f});  // the body overlaps the vehicle
        vehicle.usesGravity = false;
        // Without drag the turn should stay at 1 radian per second, so a loss of it would be due
        // to the driver.
        vehicle.angularDrag = 0;
        vehicle.isInterpolated = isInterpolated;
        // A kinematic body is not moved by forces, so the joint has to carry it instead of pulling
        // at it; that is what carriesPartner asks for.
        driver.isKinematic = driver.isInterpolated = true;
        vehicle.object().Add<Seat>().driver = &driver.object();
        Hold(vehicle, driver).carriesPartner = true;
        vehicle.velocity = {0, 0, 20};
        vehicle.angularVelocity = {0, 1, 0};
        RunFrames(120, 1 / 60.f);
        EXPECT_NEAR(vehicle.velocity.z, 20, 0.01);
        EXPECT_NEAR(vehicle.angularVelocity.y, 1, 0.01);
        EXPECT_LT(Distance(driver.object().position(), vehicle.object().ToWorld({0, 1.2f, 0})), 1e-3f);
        // In 2 seconds the vehicle turns by about 115 degrees, so a driver who followed its place
        // but not its rotation would be noticed.
        EXPECT_LT(Angle(driver.object().rotation() * Vector3::FORWARD, vehicle.object().rotation() * Vector3::FORWARD), 2) << "degrees";
        ClearScene();
    }
}

TEST(JointTest, MotorsTurnHinges) {
    const struct {
        Vector3 axis;
        float target, expected;
    } cases[] = {{Vector3::RIGHT, 90, 90}, {Vector3::UP, -180, -180}, {Vector3::FORWARD, 0, 0}};
    for (const auto& [axis, target, expected] : cases) {
        auto& limb = MakeBody("Limb", {0, 5, 0}, {0.2f, 1, 0.2f});
        // With no partner, the hinge holds the limb to the world, so it turns about its axis
        // without falling.
        auto& hinge = limb.object().Add<HingeJoint>();
        hinge.axis = axis;
        hinge.usesMotor = true;
        // The target is in degrees per second, while bodies have radians, hence the factor in the
        // checks. A target of 0 has to hold the limb still.
        hinge.motor = {target, 1000, false};
        RunFrames(50, 0.02f);
        EXPECT_NEAR(Dot(limb.angularVelocity, axis) * DEGREES, expected, 1);
        EXPECT_LT(Distance(limb.position(), {0, 5, 0}), 0.01f);
        // Reverses a motor that is already running: the change must take effect without making a
        // new joint.
        hinge.motor.targetVelocity = -target;
        RunFrames(50, 0.02f);
        EXPECT_NEAR(Dot(limb.angularVelocity, axis) * DEGREES, -expected, 1);
        // Clears the limb away, since the next case puts its own in the same place.
        ClearScene();
    }
}

}  // namespace

}  // namespace engine
