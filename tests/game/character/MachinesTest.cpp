// Vehicles that players drive.
#include <gtest/gtest.h>

#include "game/character/CharacterBaseInput.h"
#include "game/character/PlayerBaseController.h"
#include "game/character/input/InputController.h"
#include "game/character/machine/MachineBaseInput.h"
#include "game/character/machine/MachineLocomotion.h"
#include "game/character/machine/MachinePlayerBaseController.h"
#include "support/Bodies.h"
#include "support/Fingers.h"

namespace game {

namespace {

// Moves straight to its target.
class PlainMachine : public MachineLocomotion {
    EXPOSE(PlainMachine, MachineLocomotion)
protected:
    // It runs at full speed from the first frame, so the distances below are simply speed times
    // time. Nothing is steered while isTriggerMove is unset.
    void UpdateMovement() override {
        moveSpeed = maxMoveSpeed;
        if (isTriggerMove) MoveToTarget();
    }
};
REGISTER(PlainMachine)

class MachinesTest : public testing::Test {
protected:
    MachinesTest() {
        // The middle of the view falls at 30 degrees from a height of 9, so it meets the floor
        // about 15.6 ahead, at z 3.6.
        camera.SetPlace({0, 9, -12}, Quaternion::FromEuler({30, 0, 0}));
        input.isAutoRaycast = true;
        MakeFloor();
    }
    ~MachinesTest() override {
        // Key states are static and outlive this object, so a key left held, as W is below, would
        // steer the machine of the next test.
        for (const KeyCode key : {KeyCode::W, KeyCode::D}) Input::PressKey(key, false);
        ClearScene();
    }

    // The capsule is as high as it is wide, a ball whose lowest point is the object's origin, so
    // position y can be compared with the height of the ground. Combining by minimum keeps the
    // friction at 0 against other surfaces.
    PlainMachine& MakeMachine() {
        return Make<PlainMachine>(R"({
            "tag": "Player", "layer": "Player", "RigidBody": {}, "PlainMachine": { "speed": { "movementSpeed": 5 } }, "MachineBaseInput": {},
            "CapsuleCollider": { "radius": 0.5, "height": 1, "center": [0, 0.5, 0], "surface": { "friction": 0, "combine": "MINIMUM" } },
        })");
    }

    SceneObject& camera = Make<Camera>(R"({ "tag": "MainCamera", "Camera": {} })").object();
    InputController& input =
        Make<InputController>(R"({ "InputController": { "isAllowInput": true, "raycastDistance": 50, "raycastLayerMask": ["Default"] } })");
};

TEST_F(MachinesTest, ClimbLowStepsAndStopAtHighOnes) {
    const struct {
        float height;
        bool isClimbed;
    } cases[] = {{0.1f, true}, {0.3f, true}, {0.45f, true}, {0.8f, false}};
    // The step is 10 deep around z 8, so its front stands at z 3 and a machine of radius 0.5 that
    // cannot climb it halts at 2.5. The 2 seconds would do for 10 units at speed 5.
    for (const auto& [height, isClimbed] : cases) {
        PlainMachine& machine = MakeMachine();
        SceneObject& step = MakeBox("Step", {0, height / 2, 8}, {4, height, 10}).object();
        machine.SetMoveTo({0, 0, 7});
        RunFrames(100, 0.02f);
        EXPECT_NEAR(machine.object().position().z, isClimbed ? 7 : 2.5f, 0.1) << height;
        EXPECT_NEAR(machine.object().position().y, isClimbed ? height : 0, 0.06) << height;
        EXPECT_EQ(machine.isMoving, !isClimbed) << "it stops where it wanted to go";
        machine.object().Destroy();
        step.Destroy();
        Frame::Run(0.02f);
    }
}

// Configures its body itself.
class SpinningMachine : public MachineLocomotion {
    EXPOSE(SpinningMachine, MachineLocomotion)
protected:
    // This replaces the base setup and only fetches the body, so no rotation gets frozen.
    void InitRigidbody() override { rigid = object().Get<RigidBody>(); }
};
REGISTER(SpinningMachine)

TEST_F(MachinesTest, StayUprightUnlessTheyKnowBetter) {
    EXPECT_TRUE(MakeMachine().rigid->frozenRotation.y);
    const auto& top = Make<SpinningMachine>(R"({ "tag": "Player", "RigidBody": {}, "SphereCollider": {}, "SpinningMachine": {} })");
    EXPECT_FALSE(top.rigid->frozenRotation.y);
}

TEST_F(MachinesTest, FallWhileTheyMove) {
    PlainMachine& machine = MakeMachine();
    machine.object().SetPosition({0, 10, 0});
    machine.SetMoveTo({0, 0, 20});
    // One second of falling takes about 4.9 off the height of 10, and speed 5 gives z 5. The low
    // target must not pull the machine down faster.
    RunFrames(50, 0.02f);
    EXPECT_NEAR(machine.object().position().y, 5.1, 0.3);
    EXPECT_NEAR(machine.object().position().z, 5, 0.3);
}

TEST_F(MachinesTest, GoWhereTheCameraLooks) {
    PlainMachine& machine = MakeMachine();
    camera.SetPlace({-12, 9, 0}, Quaternion::FromEuler({30, 90, 0}));
    Input::PressKey(KeyCode::W, true);
    RunFrames(20, 0.02f);
    EXPECT_GT(machine.object().position().x, 1);
    EXPECT_NEAR(machine.object().position().z, 0, 0.01);
    SceneObject& screen = MakeInterface(R"({ "/Name": { "use": "UI/Common/TextField", "name": "NAME" } })");
    TapAt({0, 0});
    // W is still held. StopMovement ends the motion that it began, and the next frames would start
    // it anew if keys still counted while the text field has the focus.
    machine.StopMovement(true);
    RunFrames(3, 0.02f);
    EXPECT_FALSE(machine.isMoving) << "while somebody types";
    screen.Destroy();
}

TEST_F(MachinesTest, GoWhereAFingerRests) {
    PlainMachine& machine = MakeMachine();
    const auto hold = [&](int p_frames) {
        for (int i = 0; i < p_frames; ++i) PutFinger({0, -200});
        return machine.isTriggerMove;
    };
    EXPECT_FALSE(hold(10)) << "a tap";
    LiftFinger({0, -200});
    // The finger lands at 100 and hold then puts it at -200, so it has travelled 300 before it
    // rests.
    PutFinger({0, 100});
    EXPECT_FALSE(hold(30)) << "a drag";
    LiftFinger({0, -200});
    PutFinger({300, -200}, 1);
    EXPECT_FALSE(hold(30)) << "two fingers";
    LiftFinger({300, -200}, 1);
    LiftFinger({0, -200});
    EXPECT_TRUE(hold(30));
    EXPECT_NEAR(machine.target.y, 0, 0.01);
    EXPECT_LT(machine.target.z, -1) << "in front of the camera's middle";
}

}  // namespace

}  // namespace game
