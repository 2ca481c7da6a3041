// Stick and buttons, as they move a character.
#include <gtest/gtest.h>

#include "engine/ui/TextField.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/PlayerBaseController.h"
#include "game/character/input/InputController.h"
#include "game/core/EventManager.h"
#include "support/Characters.h"
#include "support/Fingers.h"

namespace game {

namespace {

// Lets the test see what would go to the other players.
class SeenTransform : public SFSSyncPlayerTransform {
    EXPOSE(SeenTransform, SFSSyncPlayerTransform)
public:
    using SFSSyncPlayerTransform::isHasTarget;
    using SFSSyncPlayerTransform::target;
};
REGISTER(SeenTransform)

class CharacterInputTest : public testing::Test {
protected:
    CharacterInputTest() {
        Make<InputController>(R"({ "InputController": { "isAllowInput": true, "raycastDistance": 50, "raycastLayerMask": ["Default"] } })");
        camera.SetPlace({0, 3, -5}, Quaternion::FromEuler({30, 90, 0}));  // it looks along x and down
        MakeFloor();
        player.character = &controller;
        controller.playerController = &player;
        player.syncTransform = &sync;
        Frame::Run(0.02f);
    }
    ~CharacterInputTest() override {
        for (const KeyCode key : held) Input::PressKey(key, false);
        ClearScene();
    }

    void Hold(std::vector<KeyCode> p_keys) {
        for (const KeyCode key : held) Input::PressKey(key, false);
        held = std::move(p_keys);
        for (const KeyCode key : held) Input::PressKey(key, true);
        RunFrames(20, 0.02f);  // keys take a moment to be fully down
    }
    Vector3 wanted() const { return (character.target - object.position()).normalized(); }

    SceneObject& camera = Make<Camera>(R"({ "tag": "MainCamera", "Camera": {} })").object();
    CharacterLocomotion& character = MakeCharacter({0, 0, 0});
    SceneObject& object = character.object();
    SeenTransform& sync = object.Add<SeenTransform>();
    CharacterBaseController& controller = object.Add<CharacterBaseController>();
    PlayerBaseController& player = object.Add<PlayerBaseController>();
    CharacterBaseInput& input = object.Add<CharacterBaseInput>();
    std::vector<KeyCode> held;
};

TEST_F(CharacterInputTest, WalksAsTheCameraLooks) {
    const struct {
        std::vector<KeyCode> keys;
        Vector3 direction;
    } cases[] = {
        {{KeyCode::W}, {1, 0, 0}}, {{KeyCode::A}, {0, 0, 1}}, {{KeyCode::S}, {-1, 0, 0}}, {{KeyCode::S, KeyCode::D}, {-0.7071f, 0, -0.7071f}}};
    for (const auto& [keys, direction] : cases) {
        Hold(keys);
        EXPECT_TRUE(character.isMoving);
        EXPECT_LT(Angle(wanted(), direction), 1) << ToText(direction);
    }
    Hold({});
    EXPECT_FALSE(character.isTriggerMove);
    EXPECT_FALSE(character.isMoving);
}

TEST_F(CharacterInputTest, GoesToWhatIsInTheWay) {
    MakeBox("Wall", {8, 2, 0}, {1, 4, 20});
    Hold({KeyCode::W});
    EXPECT_NEAR(character.target.x, 7.5, 0.01);
}

TEST_F(CharacterInputTest, SwimsWhereTheCameraLooks) {
    const struct {
        std::vector<KeyCode> keys;
        Vector3 direction;
    } cases[] = {{{KeyCode::W}, {0.866f, -0.5f, 0}},
                 {{KeyCode::SPACE}, {0, 1, 0}},
                 {{KeyCode::W, KeyCode::SPACE}, {0.866f, 0.5f, 0}},
                 {{KeyCode::S}, {0.155f, -0.988f, 0}}};
    character.SetInWater(true);
    character.rigid->usesGravity = false;
    for (const auto& [keys, direction] : cases) {
        object.SetPosition({0, 40, 0});
        Hold(keys);
        EXPECT_LT(Angle(wanted(), direction), 1) << ToText(direction) << " " << ToText(wanted());
    }
}

TEST_F(CharacterInputTest, TellsTheOthersWhereItGoes) {
    Hold({KeyCode::W});
    EXPECT_TRUE(sync.isHasTarget);
    EXPECT_NEAR(sync.target.x, character.target.x, 0.2);
    input.isAllowControl = false;
    RunFrames(3, 0.02f);
    EXPECT_FALSE(sync.isHasTarget) << "he would run on for them";
    EXPECT_FALSE(character.isMoving);
}

TEST_F(CharacterInputTest, AJumpPressLeavesASeat) {
    int jumps = 0;
    character.EventJump = [&](CharacterLocomotion&, int) { ++jumps; };
    Shared<LockPositionData> left;
    const EventProcess listener = [&](const EventObject& p_event) {
        if (p_event.data3.As<bool>()) left = p_event.data2.As<Shared<LockPositionData>>();
    };
    EventManager::AddListener("WORLD.TRIGGER_UNLOCK_POSITION", listener);
    PressAndLetGo(KeyCode::SPACE);
    EXPECT_EQ(jumps, 1);
    EXPECT_FALSE(left);

    RunFrames(60, 0.02f);
    const auto seat = std::make_shared<LockPositionData>();
    controller.lockPosition = seat;
    PressAndLetGo(KeyCode::SPACE);
    EXPECT_EQ(jumps, 1);
    EXPECT_EQ(left, seat);
    controller.lockPosition = nullptr;

    character.SetOnVehicle(true);
    PressAndLetGo(KeyCode::SPACE);
    EXPECT_EQ(jumps, 1);
    EventManager::RemoveListener("WORLD.TRIGGER_UNLOCK_POSITION", listener);
}

TEST_F(CharacterInputTest, StandsStillWhileSomebodyTypes) {
    SceneObject& screen = MakeInterface(R"({ "/Name": { "use": "UI/Common/TextField", "name": "NAME" } })");
    TapAt({0, 0});
    ASSERT_TRUE(InputController::isUsingInputText());
    Hold({KeyCode::W, KeyCode::SPACE, KeyCode::LEFT_SHIFT});
    EXPECT_FALSE(character.isMoving);
    EXPECT_FALSE(character.isJumping);
    EXPECT_FALSE(character.isCrouching);
    screen.Destroy();
    Frame::Run(0.02f);
    Hold({KeyCode::W, KeyCode::LEFT_SHIFT});
    EXPECT_TRUE(character.isMoving);
    EXPECT_TRUE(character.isCrouching);
}

}  // namespace

}  // namespace game
