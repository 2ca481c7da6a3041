// The dive from the sky to the ground.
#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/dive/DiveCameraController.h"
#include "game/character/dive/DivePlayerDetection.h"
#include "game/character/dive/WorldDiveCharacterController.h"
#include "game/character/dive/WorldDiveController.h"
#include "game/character/dive/WorldDiveMotor.h"
#include "game/character/dive/WorldDivePlayerController.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "support/Bodies.h"
#include "support/Fingers.h"
#include "support/GameSession.h"

namespace game::diving_test {

// Seconds per frame, which turns the frame counts below into times: 26 frames are 0.52 s and 250
// are 5 s.
constexpr float FRAME = 0.02f;

// Ann stands on the ground, 300 m below the place where she will start.
class DivingTest : public GameSession {
protected:
    DivingTest() {
        ItemManager::Initialise();
        PlayerManager::Initialise();
        Make<InputController>(R"({ "InputController": { "isAllowInput": true, "raycastDistance": 50, "raycastLayerMask": ["Default"] } })");
        MakeBox("Ground", {0, -0.5f, 0}, {600, 1, 600});
        const auto user = std::make_shared<UserData>();
        user->username = "ann";
        user->isMe = true;
        const auto avatar = std::make_shared<AvatarData>();
        avatar->character = ItemManager::GetItem<CharacterVO>("CharacterHuman");
        player.SetUserData(user);
        player.LoadCharacter(avatar);
        player.AddCharacterInput<CharacterBaseInput>();
        // The walker's and the diver's controllers share one user. Its name, ann, is what sets her
        // own actions apart from those of bob in the broadcast test.
        diver.SetUserData(user);
        events.Add(WorldEventId::SKYDIVE, [this](bool p_isOn) { isDiving = p_isOn; });
        RunFrames(10, FRAME);
    }
    ~DivingTest() override {
        // Comes before ClearScene because it still runs 20 frames, for which the diver has to
        // exist.
        Hold({});
        ClearScene();
    }

    // Ends after 0.52 s, while she is still on her way up from the jump; StartAndFall goes on
    // until she falls at full speed.
    void Start() {
        dive.StartDive(player, camera);
        RunFrames(26, FRAME);
    }
    void StartAndFall() {
        Start();
        RunFrames(60, FRAME);
    }
    // The zone reaches 2 m up and down from p_height, so from 98 to 102 for a height of 100. As a
    // trigger it does not stop the fall. Below it the parachute can be opened, and with p_forces
    // it opens without a key.
    SceneObject& MakeZone(float p_height, bool p_forces) {
        BoxCollider& box = MakeBox("Zone", {0, p_height, 0}, {200, 4, 200});
        box.isTrigger = true;
        box.object().Add<DivePlayerDetection>().isForceParachute = p_forces;
        return box.object();
    }
    void Hold(std::vector<KeyCode> p_keys) {
        for (const KeyCode key : held) Input::PressKey(key, false);
        held = std::move(p_keys);
        for (const KeyCode key : held) Input::PressKey(key, true);
        RunFrames(20, FRAME);
    }

    SceneObject& camera = Make<Camera>(R"({ "tag": "MainCamera", "Camera": {} })").object();
    SceneObject& object = Templates::Find("Player/WorldDiver")->Instantiate();
    PlayerBaseController& player = *object.Get<PlayerBaseController>();
    WorldDivePlayerController& diver = *object.Get<WorldDivePlayerController>();
    WorldDiveCharacterLocomotion& motor = *object.Get<WorldDiveCharacterLocomotion>();
    RigidBody& body = *object.Get<RigidBody>();
    // As long as Rig is inactive, the walker's camera is the one active object with the tag
    // MainCamera.
    WorldDiveController& dive = Make<WorldDiveController>(R"({
        "WorldDiveController": { "dropAltitude": 300, "player_camera": "Rig" },
        "/Rig": { "active": false, "DiveCameraController": { "camera_body": "Eye" }, "/Eye": { "tag": "MainCamera", "Camera": {} } },
    })");
    EventListeners events;
    // Empty until the first SKYDIVE event, so a comparison with true or false also fails if no
    // event has come.
    std::optional<bool> isDiving;
    std::vector<KeyCode> held;
};

TEST_F(DivingTest, JumpsFallsGlidesAndWalksOn) {
    MakeZone(100, false);
    Start();
    EXPECT_EQ(isDiving, true);
    EXPECT_FALSE(camera.isActive());
    EXPECT_GT(body.velocity.y, 0) << "jumps up";
    EXPECT_NEAR(body.velocity.z, 10.5, 0.5) << "and off";
    RunFrames(31, FRAME);
    EXPECT_NEAR(body.velocity.y, -30, 0.25);
    PressAndLetGo(KeyCode::E);
    EXPECT_EQ(diver.playerState, Player_State::FREE_FALLING) << "too high for the parachute";
    EXPECT_TRUE(Audio::IsPlaying("sky_player_falling"));

    while (object.position().y > 95) Frame::Run(FRAME);
    // At 95 she has left the zone, whose lower side is at 98. LANDING is the state in which E
    // opens the parachute; she is still far from the ground.
    EXPECT_EQ(diver.playerState, Player_State::LANDING);
    SceneObject& screen = MakeInterface(R"({ "/Chat": { "use": "UI/Common/TextField", "name": "CHAT" } })");
    TapAt({0, 0});
    PressAndLetGo(KeyCode::E);
    EXPECT_EQ(diver.playerState, Player_State::LANDING) << "the key types a letter";
    screen.Destroy();
    Frame::Run(FRAME);
    PressAndLetGo(KeyCode::E);
    EXPECT_EQ(diver.playerState, Player_State::GLIDING);
    RunFrames(45, FRAME);
    EXPECT_NEAR(body.velocity.y, -20, 0.25);
    EXPECT_NEAR(body.velocity.z, 15, 0.01);
    EXPECT_FALSE(Audio::IsPlaying("sky_player_falling"));
    PressAndLetGo(KeyCode::SPACE);
    EXPECT_NEAR(body.velocity.y, -20, 0.25) << "nobody dives under a parachute";

    // In 5 s at 20 m/s she sinks 100 m, more than the 95 that are left at most.
    RunFrames(250, FRAME);
    EXPECT_EQ(isDiving, false);
    EXPECT_TRUE(camera.isActive());
    EXPECT_NEAR(object.position().y, 0, 0.05);
    EXPECT_EQ(body.mass, 50);
    EXPECT_FALSE(Audio::IsPlaying("sky_player_fallingwithparachute"));
    // The fixture's diver refers to this removed component, so it must not be used from here on.
    EXPECT_FALSE(object.Get<WorldDivePlayerController>()) << "there is one dive";
    const float start = object.position().z;
    Hold({KeyCode::W});
    EXPECT_GT(object.position().z, start + 0.4f);
}

TEST_F(DivingTest, FallsTwiceAsFastHeadFirst) {
    StartAndFall();
    Hold({KeyCode::SPACE});
    EXPECT_NEAR(body.velocity.y, -60, 0.25);
    Hold({});
    EXPECT_NEAR(body.velocity.y, -30, 0.25);
    // No key is held now, so the speed has to follow from how the body is turned.
    object.SetRotation(Quaternion::FromEuler({-90, 0, 0}));
    RunFrames(2, FRAME);
    EXPECT_NEAR(body.velocity.y, -60, 0.25) << "also with the face to the sky";
}

// She looks along x, so her right is -z and D has to give negative speeds along z.
TEST_F(DivingTest, SteersWithinTheWind) {
    object.SetRotation(Quaternion::FromEuler({0, 90, 0}));  // looks along x
    StartAndFall();
    Hold({KeyCode::D});
    RunFrames(60, FRAME);
    EXPECT_NEAR(body.velocity.z, -10, 0.2);
    EXPECT_NEAR(body.velocity.y, -30, 0.25);
    Hold({});
    EXPECT_NEAR(body.velocity.z, 0, 0.01);

    diver.ForceParachute();
    // Under the parachute W makes her a quarter faster, 15 * 1.25 = 18.75, S stops her, and D
    // trades the way forward for one aside. The last case repeats the first to show that she
    // recovers from steering.
    const struct {
        std::vector<KeyCode> keys;
        float forward, aside;
    } cases[] = {{{}, 15, 0}, {{KeyCode::W}, 18.75f, 0}, {{KeyCode::S}, 0, 0}, {{KeyCode::D}, 0, -8}, {{}, 15, 0}};
    for (const auto& [keys, forward, aside] : cases) {
        Hold(keys);
        RunFrames(40, FRAME);
        EXPECT_NEAR(body.velocity.x, forward, 0.3);
        EXPECT_NEAR(body.velocity.z, aside, 0.5);
        EXPECT_NEAR(body.velocity.y, -20, 0.25);
        // Each case takes 60 frames, or 1.2 s, and costs 24 m of height; without this she would
        // come down to the ground during the later ones.
        object.SetPosition({0, 200, 0});
    }
}

TEST_F(DivingTest, OpensTheParachuteAutomatically) {
    MakeZone(100, true);
    StartAndFall();
    while (object.position().y > 90) Frame::Run(FRAME);
    EXPECT_EQ(diver.playerState, Player_State::GLIDING);
}

TEST_F(DivingTest, LandsOnEverythingButPlayers) {
    StartAndFall();
    BoxCollider& other = MakeBox("Other", object.position() - Vector3{0, 8, 0}, {4, 1, 4});
    other.object().layer = LayerHelper::LAYER_PLAYER;
    // In 0.4 s at 30 m/s she falls 12 m, well past a box that was 8 m below her. The roof is put
    // at the same distance, so the layer makes the difference.
    RunFrames(20, FRAME);
    EXPECT_EQ(diver.playerState, Player_State::FREE_FALLING);
    other.object().SetPosition({0, -100, 0});
    MakeBox("Roof", object.position() - Vector3{0, 8, 0}, {4, 1, 4});
    RunFrames(20, FRAME);
    EXPECT_EQ(isDiving, false);
    EXPECT_FALSE(Audio::IsPlaying("sky_player_falling"));
}

TEST_F(DivingTest, IsBroadcastToTheRoom) {
    Login();
    StartAndFall();
    EXPECT_EQ(diver.playerState, Player_State::FREE_FALLING);
    EXPECT_EQ(dive.syncDiveAction->data, "plyrmv||3|0|0") << "the last that was sent";
    DiveActionDAO action;
    action.action = "plyrmv";
    // The same kind of action as her own, but under another name than ann, so it must leave her
    // state alone.
    action.user = "bob";
    action.int1 = static_cast<int>(Player_MoveAction::LAND_GOOD);
    dive.syncDiveAction->SendAction(action);
    EXPECT_EQ(diver.playerState, Player_State::FREE_FALLING) << "another player has landed";
}

TEST(DiveCameraTest, FadesAlongWithAProgress) {
    auto& camera =
        Make<DiveCameraController>(R"({ "DiveCameraController": { "filter": "Mist" }, "/Mist": { "Sprite": { "spriteName": "square" } } })");
    float& alpha = camera.filter->alpha;
    EXPECT_EQ(alpha, 0.5f);
    camera.SetUpManualFilterFadeOut(0.2f, 0.8f);
    // A progress of 0.5 is halfway from 0.2 to 0.8, so half of the initial alpha remains: 0.25.
    // Two hundred calls with the same value show that the alpha depends on the progress and not on
    // the number of calls.
    for (int i = 0; i < 200; ++i) camera.ManualFadeOutFilter(0.5f);
    EXPECT_NEAR(alpha, 0.25, 0.001);
    camera.ManualFadeOutFilter(0.75f);
    EXPECT_EQ(alpha, 0);
    // Fades in to full alpha, beyond the 0.5 at the beginning; the 2 s that follow are ample for
    // it.
    camera.StartAutoFadeFilter(0.1f, FilterFadeType::FADE_IN);
    RunFrames(100, FRAME);
    EXPECT_EQ(alpha, 1);
}

}  // namespace game::diving_test
