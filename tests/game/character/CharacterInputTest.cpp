// Control of a character by stick and buttons.
#include <gtest/gtest.h>

#include "engine/resources/Assets.h"
#include "engine/ui/TextField.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/PlayerBaseController.h"
#include "game/character/input/InputController.h"
#include "game/combat/agents/enemies/AIEnemyController.h"
#include "game/combat/weapons/RangeWeaponController.h"
#include "game/combat/weapons/WeaponInventory.h"
#include "game/core/EventManager.h"
#include "game/core/WorldEventId.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/player/WorldPlayerInput.h"
#include "support/Characters.h"
#include "support/Fingers.h"

namespace game {

namespace {

// Gives the test access to what would be sent to other players.
class SeenTransform : public SFSSyncPlayerTransform {
    EXPOSE(SeenTransform, SFSSyncPlayerTransform)
public:
    using SFSSyncPlayerTransform::isHasTarget;
    using SFSSyncPlayerTransform::target;
};
REGISTER(SeenTransform)

class CharacterInputTest : public testing::Test {
protected:
    // The members below are built before this body runs, in the order of their declaration, so all
    // components already sit on one object and just have to be pointed at each other. The frame at
    // the end runs with everything connected.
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
        // Pressed keys are kept by the static Input and not by the scene, so one left down would
        // still be down in the next test.
        for (const KeyCode key : held) Input::PressKey(key, false);
        ClearScene();
    }

    // Replaces the whole set of keys. The old ones go up before the new ones go down, so a key in
    // both sets is pressed anew, and an empty list lets go of everything held through here.
    void Hold(std::vector<KeyCode> p_keys) {
        for (const KeyCode key : held) Input::PressKey(key, false);
        held = std::move(p_keys);
        for (const KeyCode key : held) Input::PressKey(key, true);
        RunFrames(20, 0.02f);  // keys take a moment to be fully down
    }
    Vector3 wanted() const { return (character.target - object.position()).normalized(); }

    SceneObject& camera = Make<Camera>(R"({ "tag": "MainCamera", "Camera": {} })").object();
    // Has to stay above object, which is taken from it, and so above the components added to
    // object.
    CharacterLocomotion& character = MakeCharacter({0, 0, 0});
    SceneObject& object = character.object();
    SeenTransform& sync = object.Add<SeenTransform>();
    CharacterBaseController& controller = object.Add<CharacterBaseController>();
    PlayerBaseController& player = object.Add<PlayerBaseController>();
    CharacterBaseInput& input = object.Add<CharacterBaseInput>();
    std::vector<KeyCode> held;
};

// The camera is pitched 30 degrees down, yet all expected directions have y = 0: a walker takes
// just the heading from it. As it looks along x, A leads to +z, and S with D to the diagonal of
// length 1.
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
    // The wall is centred at x = 8 and 1 thick, so its near face is at 7.5, where the target has
    // to stop.
    EXPECT_NEAR(character.target.x, 7.5, 0.01);
}

// A swimmer follows the pitch too: W is (cos 30, -sin 30) = (0.866, -0.5). SPACE adds 1 upwards,
// which gives (0.866, 0.5). LEFT_SHIFT takes 1 off, and (0.866, -1.5) scaled to length 1 is (0.5,
// -0.866). S and LEFT_SHIFT on their own share one direction, almost straight down.
TEST_F(CharacterInputTest, SwimsWhereTheCameraLooksAlsoBesideAWall) {
    const struct {
        std::vector<KeyCode> keys;
        Vector3 direction;
    } cases[] = {{{KeyCode::W}, {0.866f, -0.5f, 0}},
                 {{KeyCode::SPACE}, {0, 1, 0}},
                 {{KeyCode::W, KeyCode::SPACE}, {0.866f, 0.5f, 0}},
                 {{KeyCode::S}, {0.155f, -0.988f, 0}},
                 {{KeyCode::LEFT_SHIFT}, {0.155f, -0.988f, 0}},
                 {{KeyCode::W, KeyCode::LEFT_SHIFT}, {0.5f, -0.866f, 0}}};
    MakeBox("Wall", {2, 40, 0}, {1, 60, 20});
    character.SetInWater(true);
    character.rigid->usesGravity = false;
    for (const auto& [keys, direction] : cases) {
        // The case before has moved the swimmer, so each one starts again 1.5 in front of the
        // wall's face.
        object.SetPosition({0, 40, 0});
        Hold(keys);
        EXPECT_LT(Angle(wanted(), direction), 1) << ToText(direction) << " " << ToText(wanted());
    }
}

TEST_F(CharacterInputTest, SynchronisesItsMoveTarget) {
    Hold({KeyCode::W});
    EXPECT_TRUE(sync.isHasTarget);
    EXPECT_NEAR(sync.target.x, character.target.x, 0.2);
    // W stays held, so it is the lock and not a released key that has to end the movement and
    // clear the target.
    input.LockControl(input);
    RunFrames(3, 0.02f);
    EXPECT_FALSE(sync.isHasTarget) << "other clients would show the player running on";
    EXPECT_FALSE(character.isMoving);
}

// Overrides the input of a game, which has a frame step of its own.
class PointingInput : public CharacterBaseInput {
    EXPOSE(PointingInput, CharacterBaseInput)
public:
    bool CheckMouseTouchMoving() override { return true; }
    // Does not call the step of its base class. The test below thereby shows that a subclass which
    // makes just these two calls still gets its target synchronised.
    void OnFrame() override {
        CheckMoving();
        UpdateMovingTarget();
    }
};
REGISTER(PointingInput)

TEST_F(CharacterInputTest, DerivedInputsSteerAndSynchroniseToo) {
    // Otherwise two inputs would steer the same character, and the target could come from either.
    input.enabled = false;
    auto& own = controller.AddCharacterInput<PointingInput>();
    EXPECT_EQ(own.mainCam, &camera) << "before its first frame";
    InputController::instance->raycastHit.point = {0, 0, 9};
    RunFrames(3, 0.02f);
    EXPECT_TRUE(sync.isHasTarget);
    EXPECT_EQ(sync.target, (Vector3{0, 0, 9}));
    // CheckMouseTouchMoving still answers true, so this switch has to take precedence over it.
    own.isAllowMouseTouchControl = false;
    RunFrames(3, 0.02f);
    EXPECT_FALSE(sync.isHasTarget);
}

// The same key is tried in three states: free, it jumps and asks for nothing; seated, it requests
// the release of exactly that lock and does not jump; on a vehicle, it does not jump either.
TEST_F(CharacterInputTest, AJumpPressLeavesASeat) {
    int jumps = 0;
    character.EventJump.Add([&](CharacterLocomotion&, int) { ++jumps; });
    Shared<LockPositionData> left;
    EventListeners events;
    events.Add(WorldEventId::TRIGGER_UNLOCK_POSITION, [&](const Ref<SceneObject>&, const Shared<LockPositionData>& p_lock, bool p_isRequest) {
        if (p_isRequest) left = p_lock;
    });
    PressAndLetGo(KeyCode::SPACE);
    EXPECT_EQ(jumps, 1);
    EXPECT_FALSE(left);

    // These 1.2 s let the first jump end, so that being in the air cannot be why the next press
    // adds none.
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
}

TEST_F(CharacterInputTest, StandsStillWhileSomebodyTypes) {
    SceneObject& screen = MakeInterface(R"({ "/Name": { "use": "UI/Common/TextField", "name": "NAME" } })");
    TapAt({0, 0});
    // Without the focus in the text field, the expectations below would not be about typing at
    // all, hence an ASSERT.
    ASSERT_TRUE(InputController::isUsingInputText());
    Hold({KeyCode::W, KeyCode::SPACE, KeyCode::LEFT_SHIFT});
    EXPECT_FALSE(character.isMoving);
    EXPECT_FALSE(character.isJumping);
    EXPECT_FALSE(character.isCrouching);
    screen.Destroy();
    RunFrames(20, 0.02f);
    EXPECT_FALSE(character.isMoving) << "the last letter is still down";
    // Lets go of W and presses it again, which is what makes it count after the typing.
    Hold({KeyCode::W, KeyCode::LEFT_SHIFT});
    EXPECT_TRUE(character.isMoving);
    EXPECT_TRUE(character.isCrouching);
}

// ---- In shooter mode

struct CountingProcess : WeaponSlotProcess {
    int shots = 0, reloads = 0;
    // Reports READY each time, so the number of shots depends on the input alone and not on the
    // state of a weapon.
    ShootReadiness CheckAndShoot(const ShootCallback&) override {
        ++shots;
        return ShootReadiness::READY;
    }
    void CheckReload() override {
        ++reloads;
        // Nothing here sets it back, so a reload once begun lasts for the rest of the test.
        isReloading = true;
    }
};

class ShooterInputTest : public CharacterInputTest {
protected:
    // Camera, wall and targets are all at height 3 around x = 0, so the view runs straight along
    // z. With nothing in between it meets the wall's face at 100 - 0.5 = 99.5.
    ShooterInputTest() {
        weapon.weaponProcess = process;
        process->setting = std::make_shared<WeaponSlotSetting>();
        process->setting->speed = 30;
        process->setting->lifeTime = 1;
        process->setting->timeReload = 9;
        shooter.SetWeapon(&weapon);
        shooter.SetRaycast({LAYER_DEFAULT, LayerHelper::LAYER_PLAYER}, 0);
        camera.SetPlace({0, 3, -5}, {});  // it looks along z
    }
    // Calls the three steps by hand after each frame, with the aim first, so one round stands for
    // one frame of a shooting player.
    void Run(int p_frames) {
        for (int i = 0; i < p_frames; ++i) {
            Frame::Run(0.03f);
            shooter.ProcessAim();
            shooter.ProcessReload();
            shooter.ProcessShoot();
        }
    }
    template <class T> SceneObject& MakeTarget(const Vector3& p_position) {
        SceneObject& target = MakeBox("Target", p_position, Vector3::ONE).object();
        target.layer = LayerHelper::LAYER_PLAYER;
        target.Add<T>();
        return target;
    }

    WorldPlayerController& realmPlayer = object.Add<WorldPlayerController>();
    WorldPlayerInput& shooter = object.Add<WorldPlayerInput>();
    RangeWeaponController& weapon = object.Add<RangeWeaponController>();
    Shared<CountingProcess> process = std::make_shared<CountingProcess>();
    SceneObject& wall = MakeBox("Wall", {0, 3, 100}, {200, 20, 1}).object();
};

TEST_F(ShooterInputTest, RaisesTheWeaponBeforeItShoots) {
    std::vector<bool> aims;
    shooter.OnActionAim = [&](bool p_aims) { aims.push_back(p_aims); };
    shooter.SetShoot(true);
    // The first round just raises the weapon; the three after it bring one shot each.
    Run(1);
    EXPECT_EQ(process->shots, 0);
    Run(3);
    EXPECT_EQ(process->shots, 3);
    EXPECT_NEAR(process->aimTarget.z, 99.5, 0.1);
    shooter.SetShoot(false);
    Run(20);
    EXPECT_EQ(process->shots, 3);
    EXPECT_EQ(aims, std::vector({true, false}));

    shooter.SetReload(true);
    Run(5);
    EXPECT_EQ(process->reloads, 1) << "not again before it has ended";
}

// An enemy in view starts the fire, another player leaves it as it was, and the wall ends it
// unless the button is held. That is why the friend alone does not start it, but later does not
// stop it either.
TEST_F(ShooterInputTest, ShootsByItselfAtEnemies) {
    Run(1);
    EXPECT_FALSE(shooter.inputShoot);
    SceneObject& friendly = MakeTarget<PlayerBaseController>({0, 3, 20});
    Run(1);
    EXPECT_FALSE(shooter.inputShoot);
    SceneObject& enemy = MakeTarget<AIEnemyController>({0, 3, 10});
    Run(1);
    EXPECT_TRUE(shooter.inputShoot);
    EXPECT_NEAR(process->aimTarget.z, 9.5, 0.01);
    // The box now reaches from z = -0.3 to 0.7. The aim is expected at its position, 0.2, and not
    // at its front face as it was for 9.5.
    enemy.SetPosition({0, 3, 0.2f});
    Run(1);
    EXPECT_NEAR(process->aimTarget.z, 0.2, 0.01) << "the view begins inside of them";
    enemy.SetPosition({0, 3, 10});
    friendly.SetPosition({0, 3, 0.2f});
    Run(1);
    EXPECT_NEAR(process->aimTarget.z, 9.5, 0.01) << "past a friend at the shooter's shoulder";
    friendly.SetPosition({0, 3, 20});
    enemy.SetPosition({50, 3, 10});
    Run(1);
    EXPECT_TRUE(shooter.inputShoot) << "another player changes nothing";
    friendly.SetPosition({50, 3, 20});
    Run(1);
    EXPECT_FALSE(shooter.inputShoot);
    shooter.SetShoot(true);
    Run(2);
    EXPECT_TRUE(shooter.inputShoot) << "the button still works at nobody";
    wall.SetPosition({0, 300, 100});
    Run(1);
    EXPECT_FALSE(shooter.inputShoot) << "but not at the sky";
    EXPECT_NEAR(process->aimTarget.z, 200, 0.2) << "the far end of the view";
}

// Firing at an enemy and firing by hand end in the same inputShoot. The enemy goes out of view, in
// and out again, and its leaving must not cancel a trigger that is still held, be it the button or
// the key.
TEST_F(ShooterInputTest, HeldFireOutlastsAnEnemyUnderTheCrosshair) {
    realmPlayer.isShooterMode = true;
    SceneObject& enemy = MakeTarget<AIEnemyController>({0, 3, 10});
    const std::function<void(bool)> TRIGGERS[] = {[this](bool p_isHeld) { shooter.SetShoot(p_isHeld); },
                                                  [](bool p_isHeld) { Input::PressKey(KeyCode::F, p_isHeld); }};
    for (const auto& hold : TRIGGERS) {
        hold(true);
        for (const float x : {50.f, 0.f, 50.f}) {
            enemy.SetPosition({x, 3, 10});
            Run(2);
            EXPECT_TRUE(shooter.inputShoot);
        }
        hold(false);
        Run(2);
        EXPECT_FALSE(shooter.inputShoot);
    }

    shooter.LockControl(shooter);
    Input::PressKey(KeyCode::F, true);
    Run(2);
    EXPECT_FALSE(shooter.inputShoot);
    shooter.LockControl(shooter, false);
    Run(2);
    EXPECT_TRUE(shooter.inputShoot) << "it has been held since before the start";
    // Pressed without Hold, so the destructor of the fixture does not know of it and would leave
    // it down.
    Input::PressKey(KeyCode::F, false);
}

TEST_F(ShooterInputTest, ChangesWeapons) {
    auto& inventory = object.Add<WeaponInventory>();
    for (const char* id : {"Popper", "Bubbler", "Pie"}) inventory.AddWeapon(Assets::Find<WeaponVO>(Text("Data/AccessoriesVO/Weapon_", id)));
    // Empties the second slot but keeps it, so the third weapon is still at index 2 and switching
    // to the second finds nothing to take.
    inventory.slots[1]->weapon = nullptr;
    shooter.SetWeaponInventory(&inventory);
    PressAndLetGo(KeyCode::DIGIT_3);
    EXPECT_EQ(inventory.currentIndex, -1) << "only in shooter mode";
    realmPlayer.isShooterMode = true;
    SceneObject& screen = MakeInterface(R"({ "/Chat": { "use": "UI/Common/TextField", "name": "CHAT" } })");
    TapAt({0, 0});
    PressAndLetGo(KeyCode::DIGIT_3);
    EXPECT_EQ(inventory.currentIndex, -1) << "the key types a digit";
    screen.Destroy();
    Frame::Run(0.02f);
    PressAndLetGo(KeyCode::DIGIT_3);
    EXPECT_EQ(inventory.currentIndex, 2);
    shooter.ChangeWeaponToSecondary();
    EXPECT_EQ(inventory.currentIndex, 2) << "there is none";
    shooter.ChangeWeaponToPrimary();
    EXPECT_EQ(inventory.currentIndex, 0);
}

}  // namespace

}  // namespace game
