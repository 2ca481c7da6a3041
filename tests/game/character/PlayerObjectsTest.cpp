// Players in the world: their body, the display above their head, their seat and the item in their hand.
#include <gmock/gmock.h>

#include "engine/data/Json.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Label.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/CharacterUIShooterHandler.h"
#include "game/character/StagePlayers.h"
#include "game/core/GameConfig.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/net/sync/SFSSyncShooterAction.h"
#include "game/sandbox/PlayerFigure.h"
#include "game/world/objects/WorldObjectPlayer.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"
#include "support/Characters.h"
#include "support/Fingers.h"
#include "support/GameLog.h"

namespace game::player_objects_test {

// Builds players from templates and runs frames of chosen length to see what their display, seat,
// network components and held item do over time. A player from MakePlayer starts with user data;
// LoadCharacter gives it the avatar's model and AddUIHandler a display, and a test adds whichever
// it needs. The fixture initialises the item and player managers before a player is made, because
// avatars and food are looked up by id.
Shared<UserData> MakeUser(const std::string& p_name, bool p_isMe = false) {
    const auto user = std::make_shared<UserData>();
    user->username = p_name;
    user->name = "The " + p_name;
    user->isMe = p_isMe;
    return user;
}

PlayerBaseController& MakePlayer(const std::string& p_name, bool p_isMe = false, const Vector3& p_position = {}) {
    SceneObject& object = Templates::Find("Player/Player")->Instantiate(p_position, {});
    PlayerBaseController& player = *object.Get<PlayerBaseController>();
    player.SetUserData(MakeUser(p_name, p_isMe));
    return player;
}

Shared<AvatarData> MakeAvatar() {
    const auto avatar = std::make_shared<AvatarData>();
    avatar->character = ItemManager::GetItem<CharacterVO>("CharacterHuman");
    return avatar;
}

const std::string& NameOver(const PlayerDataController& p_player) { return p_player.uiHandler->nameHandler->txtContent->text; }
bool IsNameShown(const PlayerDataController& p_player) { return p_player.uiHandler->nameHandler->object().isActive(); }

class PlayerObjectsTest : public testing::Test {
protected:
    PlayerObjectsTest() {
        ItemManager::Initialise();
        PlayerManager::Initialise();
        MakeFloor();
    }
};

// ---- The display

TEST_F(PlayerObjectsTest, NamesStandOverHeadsAndNeverActAsMarks) {
    PlayerBaseController& me = MakePlayer("ann", true);
    PlayerBaseController& other = MakePlayer("bob");
    SceneObject& eye = Make<Camera>(R"({ "tag": "MainCamera", "at": [5, 2, -5], "turn": [10, -40, 0], "Camera": {} })").object();
    // Marks typed into a name must appear as plain letters. The letter count below equals the
    // length of the whole string, tags included, and the single icon is the badge in front.
    other.userData->name = "<size=900%>[FF0000]Bob";
    for (PlayerBaseController* player : {&me, &other}) {
        player->AddUIHandler();
        // The display exists before the model here, so loading the character has to move it to 0.3
        // above the new model's height.
        player->LoadCharacter(MakeAvatar());
        EXPECT_FLOAT_EQ(player->uiHandler->object().localPosition().y, player->character->modelController->modelSize.y + 0.3f);
    }
    EXPECT_FALSE(IsNameShown(me));
    EXPECT_TRUE(IsNameShown(other));
    const auto& label = *other.uiHandler->nameHandler->txtContent;
    EXPECT_EQ(label.paragraph().icons.size(), 1u) << "the badge";
    EXPECT_EQ(label.paragraph().letters.size(), other.userData->name.size());
    EXPECT_EQ(other.AddUIHandler(), other.uiHandler) << "there is one display";
    Frame::Run(0.02f);
    const SceneObject& display = other.uiHandler->object();
    // A readable display points away from the eye, so its forward is compared with the line from
    // the eye to it. The frame before lets it turn.
    EXPECT_LT(Angle(display.forward(), display.position() - eye.position()), 1) << "it faces the camera";

    EventManager::DispatchEvent(WorldUIEventId::DISABLE_TEST_UI, false);
    EXPECT_FALSE(IsNameShown(other));
}

TEST_F(PlayerObjectsTest, ModeratorsSeeLoginNamesButNotOnStages) {
    PlayerBaseController& bob = MakePlayer("bob");
    bob.AddUIHandler();
    auto& singer = Templates::Find("Player/Player")->Instantiate().Add<BandGamePlayerBaseController>();
    singer.character = singer.object().Get<CharacterBaseController>();
    singer.SetUserData(MakeUser("eve"));
    singer.AddUIHandler();

    const struct {
        bool isSwitchedOn, isModerator;
        const char* shown;
    } cases[] = {{false, true, "The bob"}, {true, false, "The bob"}, {true, true, "[bob]\nThe bob"}};
    // Only the switch and a moderator together add the login name in brackets. The singer's name
    // stays the same in all three cases.
    for (const auto& [isSwitchedOn, isModerator, shown] : cases) {
        GameConfig::SHOW_USERNAME = isSwitchedOn;
        const auto myself = std::make_shared<ServerUser>();
        myself->isModerator = isModerator;
        PlayerManager::playerData()->sfsUser = myself;
        bob.ReloadName();
        singer.ReloadName();
        EXPECT_EQ(NameOver(bob), "<sprite=0>" + WithoutMarks(shown));
        EXPECT_EQ(NameOver(singer), "<sprite=0>The eve");
    }
}

TEST_F(PlayerObjectsTest, DisplaysLeaveTheEventBusWithTheirScene) {
    auto& dj = SceneObject::Make("DJ").Add<DJGamePlayerBaseController>();
    dj.SetUserData(MakeUser("dj"));
    dj.AddUIHandler();
    MakePlayer("bob").AddUIHandler();
    EXPECT_TRUE(EventManager::HasListener(WorldUIEventId::DISABLE_TEST_UI));
    // A listener that outlived its display would be called for a destroyed object at the next
    // event. The DJ is built without the template, so both kinds of controller are covered.
    ClearScene();
    EXPECT_FALSE(EventManager::HasListener(WorldUIEventId::DISABLE_TEST_UI));
}

TEST_F(PlayerObjectsTest, BubblesFitWhatIsSaidAndCloseByThemselves) {
    PlayerBaseController& bob = MakePlayer("bob");
    bob.LoadCharacter(MakeAvatar());
    ChatMessageBubble& bubble = *bob.AddUIHandler()->messageHandler;
    const auto chat = std::make_shared<ChatVO>();
    for (const char* said : {"Hi!", "Has anybody seen my other shoe? It went down the water slide without me."}) {
        chat->message = said;
        bob.ShowMessage(chat);
        // Both messages are still up after 2 seconds, although the second begins when the first is
        // 2 seconds old, so a new message starts the time again. Another 1.1 seconds close it: a
        // line lasts between 2 and 3.1 seconds.
        Frame::Run(2);
        const Vector2 text = bubble.txtContent->Measure(), around = bubble.chatBubble->size;
        EXPECT_TRUE(bubble.object().isActive());
        EXPECT_GT(around.x, text.x + 20) << said;
        EXPECT_GT(around.y, text.y + 10) << said;
        EXPECT_LT(around.x, 600) << said;
    }
    Frame::Run(1.1f);
    EXPECT_FALSE(bubble.object().isActive());

    chat->isEmoji = true;
    // An emoticon leaves the text bubble closed and is kept in lastEmo, where it still is after 5
    // seconds. The unknown name that follows clears it and puts nothing in its place.
    for (const char* emoticon : {"Emoticon_Heart", "no such thing"}) {
        chat->message = emoticon;
        bob.ShowMessage(chat);
        Frame::Run(5);
        EXPECT_FALSE(bubble.object().isActive());
        EXPECT_EQ(bool(bubble.lastEmo), chat->message == "Emoticon_Heart") << "it stays until the next message";
    }

    bob.HideCharacter();
    chat->message = "Emoticon_Heart";
    bob.ShowMessage(chat);
    EXPECT_FALSE(bubble.lastEmo) << "hidden players say nothing";
}

TEST_F(PlayerObjectsTest, BubblesRiseAboveThoseThatTheyWouldCover) {
    const auto& eye = Make<Camera>(R"({ "tag": "MainCamera", "at": [1.5, 3, -9], "Camera": {} })");
    const auto onScreen = [&eye](const ChatMessageBubble& p_bubble) {
        const Bounds box = p_bubble.chatBubble->bounds();
        const Vector3 low = eye.WorldToViewport(box.min), high = eye.WorldToViewport(box.max);
        return Rectangle{low.x, low.y, high.x, high.y};
    };
    std::vector<PlayerBaseController*> friends;
    // The first two stand 3 apart and have room side by side. The other two stand between them, so
    // their bubbles have to rise.
    for (const float x : {0.f, 3.f, 1.f, 2.f}) {
        friends.push_back(&MakePlayer(Text("friend", x), false, {x, 0, 0}));
        friends.back()->LoadCharacter(MakeAvatar());
        friends.back()->AddUIHandler();
    }
    const auto say = [&](std::size_t p_friend) {
        friends[p_friend]->uiHandler->ShowMessage("Shall we go to the water slide?");
        RunFrames(15, 1 / 30.f);
        return onScreen(*friends[p_friend]->uiHandler->messageHandler);
    };
    const Rectangle alone = say(0), beside = say(1);
    EXPECT_NEAR(beside.bottom, alone.bottom, 0.01f) << "there is room beside the first one";
    // Braces evaluate their elements from left to right, so friend 2 speaks before friend 3. Four
    // lines of half a second each fit into the time that a bubble stays open, so the oldest is
    // still shown when they are compared.
    std::vector<Rectangle> places{alone, beside, say(2), say(3)};
    for (std::size_t i = 0; i < places.size(); ++i) {
        const Rectangle now = onScreen(*friends[i]->uiHandler->messageHandler);
        EXPECT_NEAR(now.bottom, places[i].bottom, 0.005f) << "older ones stay";
        // A newer bubble may stand beside an older one or wholly above it; lying below it is not
        // accepted.
        for (std::size_t j = 0; j < i; ++j)
            EXPECT_TRUE(now.left > places[j].right || now.right < places[j].left || now.bottom > places[j].top) << i << " covers " << j;
    }
    RunFrames(90, 1 / 30.f);
    EXPECT_NEAR(say(3).bottom, alone.bottom, 0.01f) << "nobody else speaks now";

    RunFrames(90, 1 / 30.f);
    friends[2]->uiHandler->messageHandler->ShowEmoticon("Emoticon_Heart");
    RunFrames(90, 1 / 30.f);
    EXPECT_GT(say(3).bottom, alone.bottom + 0.03f) << "emoticons stay, and would hide each line beside them";

    // From this low eye the heads lie near the upper edge of the picture. Friend 2 first speaks
    // alone and then beside friend 3, and must take the same place both times, since rising would
    // leave the screen.
    eye.object().SetPosition({1.5f, -2.2f, -9});
    RunFrames(90, 1 / 30.f);
    const Rectangle highest = say(2);
    RunFrames(90, 1 / 30.f);
    say(3);
    EXPECT_NEAR(say(2).bottom, highest.bottom, 0.001f) << "there is no room above";
}

TEST_F(PlayerObjectsTest, BubblesKeepStillAtTheEdgesOfTheScreen) {
    SceneObject& eye = Make<Camera>(R"({ "tag": "MainCamera", "Camera": {} })").object();
    std::vector<Ref<ChatMessageBubble>> bubbles;
    for (const float x : {0.f, 0.4f}) {
        PlayerBaseController& player = MakePlayer(Text("friend", x), false, {x, 0, 0});
        player.LoadCharacter(MakeAvatar());
        player.AddUIHandler();
        bubbles.push_back(player.uiHandler->messageHandler);
    }
    const auto speakFrom = [&](const Vector3& p_eye) {
        eye.SetPosition(p_eye);
        // The order matters: the first bubble speaks before the second, so the second is the newer
        // one that has to give way. Hiding each beforehand makes every round a new message.
        for (const Ref<ChatMessageBubble>& bubble : bubbles) {
            bubble->Hide();
            bubble->ShowMessage("Shall we go to the water slide?");
        }
    };
    const auto height = [&] { return bubbles[1]->object().localPosition().y; };
    const float usual = height();
    speakFrom(bubbles[1]->object().position() + Vector3(7.25f, 4.25f, -7));
    bubbles[0]->Hide();
    RunFrames(15, 0.1f);
    EXPECT_EQ(height(), usual) << "the other one is hidden, and this one lies in the corner";

    std::vector<float> heights;
    // The eye sinks by 0.01 at a time and the heads climb in the picture until a raised bubble no
    // longer fits. Near that point a bubble that judged the room from its own raised place could
    // jump to and fro, so one more frame must leave the height within 0.1.
    for (float y = -0.3f; y > -0.6f; y -= 0.01f) {
        speakFrom({1.5f, y, -7});
        RunFrames(15, 0.1f);
        heights.push_back(height());
        RunFrames(1, 0.1f);
        EXPECT_NEAR(height(), heights.back(), 0.1f) << "seen from " << y;
    }
    EXPECT_GT(heights.front(), usual + 50) << "there is room above the other one";
    EXPECT_NEAR(heights.back(), usual, 0.1f) << "there is none";
}

TEST_F(PlayerObjectsTest, BattlesShowHealthAfterAHitAndAShadowOnTheGround) {
    SceneObject& eye = Make<Camera>(R"({ "tag": "MainCamera", "Camera": {} })").object();
    SceneObject& display = Templates::Parse("Battle", R"({
        "at": [0, 2, 0], "CharacterUIShooterHandler": {
            "healthHandler": "Health", "healthBar": "Bar", "shadow": "Shadow", "layerMasks": ["Default"], "rayDistance": 5,
        },
        "/Health": { "Label": {}, "CharacterUIHealthHandler": { "txtContent": "." } },
        "/Bar": { "Sprite": { "size": [2, 0.2] } },
        "/Holder": { "/Shadow": { "MeshRenderer": { "mesh": { "form": "PLANE", "size": [1, 0, 1] } } } },
    })")
                               .Instantiate();
    auto& shown = *display.Get<CharacterUIShooterHandler>();
    const SceneObject& health = shown.healthHandler->object();
    shown.SetHealth(-5);
    EXPECT_FALSE(health.isActive());
    // The bar is 2 wide when full. Health is rounded before the width is taken: 50 of 100 gives
    // exactly 1, where 49.6 would give 0.992.
    shown.SetHealth(49.6f);
    EXPECT_EQ(shown.healthHandler->txtContent->text, "50");
    EXPECT_EQ(shown.healthBar->size, (Vector2{1, 0.2f}));
    RunFrames(3, 0.5f);
    EXPECT_TRUE(health.isActive()) << "nobody was hit";
    shown.SetHit(true);
    RunFrames(3, 0.5f);
    EXPECT_FALSE(health.isActive());

    // Tilting the camera tilts the display, which would swing a shadow fixed beneath it sideways.
    // The shadow has to stay on the floor at the origin.
    eye.SetRotation(Quaternion::FromEuler({30, 0, 0}));
    Frame::Run(0.02f);
    EXPECT_LT(shown.shadow->position().length(), 0.001) << "it does not turn with the display";
    // From a height of 2 the ray of length 5 reaches the floor, and from 6 it does not.
    display.SetPosition({0, 6, 0});
    Frame::Run(0.02f);
    EXPECT_FALSE(shown.shadow->isActive()) << "the ground is too far away";
}

TEST_F(PlayerObjectsTest, TheRingOfTheTeamLiesUnderTheFeet) {
    PlayerBaseController& bob = MakePlayer("bob", false, {3, 0, 0});
    bob.LoadCharacter(MakeAvatar());
    auto& shown = *bob.AddUIHandler("UI/PlayerUI/ShooterUIHandler").As<CharacterUIShooterHandler>();
    shown.SetShadow(false);
    Frame::Run(0.02f);
    SurfaceRenderer& ring = *shown.shadow->GetInChildren<SurfaceRenderer>();
    EXPECT_EQ(ring.OwnMaterial().texture, shown.teamBShadow);
    EXPECT_LT(Distance(ring.object().position(), {3, 0.08f, 0}), 0.01);
    EXPECT_GT(ring.object().up().y, 0.99) << "it is seen from above";
}

// ---- Network

TEST_F(PlayerObjectsTest, HaveOneTransformSynchronisation) {
    SFSManager::Initialise();
    PlayerBaseController& bob = MakePlayer("bob");
    // Setting the same user data again must not write the id anew, so the foreign one survives. An
    // explicit GenerateObjectPlayer puts the user name back.
    bob.GenerateObjectPlayer().nId = "somebody else";
    bob.SetUserData(bob.userData);
    EXPECT_EQ(bob.object().Get<WorldObjectPlayer>()->nId, "somebody else");
    EXPECT_EQ(bob.GenerateObjectPlayer().nId, "bob");

    // The flag says whether this side sends. A receiver gets a callback for sync targets, and
    // turning the same component into a sender has to drop it, or the player would still follow
    // received targets.
    const auto sync = bob.AddSyncTransform("bob", false);
    EXPECT_TRUE(sync->isReceiver);
    EXPECT_TRUE(sync->EventReceiveSyncTarget);
    EXPECT_EQ(bob.AddSyncTransform("me", true), sync);
    EXPECT_TRUE(sync->isSender && !sync->isReceiver && sync->id == "me");
    EXPECT_FALSE(sync->EventReceiveSyncTarget);

    // The flags stand the other way round than above: first receiving, then sending, as the second
    // call shows. A component of this type is reused and its id and roles are overwritten, unless
    // the last argument is false, which adds another.
    const auto shots = bob.AddSyncData<SFSSyncShooterAction>("bob", false, true);
    EXPECT_EQ(bob.AddSyncData<SFSSyncShooterAction>("bobby", true, false), shots);
    EXPECT_TRUE(shots->isReceiver && !shots->isSender && shots->id == "bobby");
    EXPECT_NE(bob.AddSyncData<SFSSyncShooterAction>("bob", false, true, SFSSyncMode::NONE, false), shots);
}

TEST_F(PlayerObjectsTest, StayWhereAMachineHasCarriedThem) {
    SFSManager::Initialise();
    PlayerBaseController& bob = MakePlayer("bob");
    bob.LoadCharacter(MakeAvatar());
    const auto sync = bob.AddSyncTransform("bob", false);
    sync->ReceivedSyncText(nullptr, "i:1|p:1,0,0|");
    sync->ReceivedSyncText(nullptr, "i:1.04|p:1.1,0,0|");
    RunFrames(50, 0.02f);
    EXPECT_NEAR(bob.object().position().x, 1.1, 0.03);

    // The position is set by hand between the two calls, as a machine would carry him. The last
    // received state still says 1.1, and if it counted after he gets out, the next second would
    // pull him back there from 30.
    bob.MoveIntoVehicle(nullptr, nullptr);
    bob.object().SetPosition({30, 0, 0});
    Frame::Run(0.02f);
    bob.MoveOutVehicle();
    RunFrames(50, 0.02f);
    EXPECT_NEAR(bob.object().position().x, 30, 0.02);
}

TEST_F(PlayerObjectsTest, FollowTargetsOnlyWhileTheyAreSeen) {
    PlayerBaseController& bob = MakePlayer("bob");
    bob.LoadCharacter(MakeAvatar());
    bob.HideCharacter();
    // A target that arrives while he is hidden starts no walk, so it is sent again once he is
    // shown.
    bob.EventReceiveSyncTarget(true, {3, 0, 0});
    EXPECT_FALSE(bob.locomotion()->isAutoFollow);
    bob.ShowCharacter();
    bob.EventReceiveSyncTarget(true, {3, 0, 0});
    RunFrames(60, 0.05f);
    EXPECT_NEAR(bob.object().position().x, 3, 0.1);
    bob.EventReceiveSyncTarget(false, {});
    EXPECT_FALSE(bob.locomotion()->isAutoFollow);
}

// ---- Seats

// A cart with one seat, which is moved by its velocity.
struct Cart {
    explicit Cart(const char* p_type) {
        Make<WorldActionLockPosition>(Text(R"({
            "at": [0, 1, 5], "RigidBody": { "mass": 200, "usesGravity": false }, "BoxCollider": { "size": [2, 0.4, 2] },
            "WorldActionLockPosition": { "positions": [{ "uniqueId": "S1", "type": ")",
                                           p_type, R"(", "lockContainer": "Seat", "lockRigid": "." }] },
            "/Seat": { "at": [0, 0.1, 0.3] },
        })"));
        // The first one in the scene is taken, so an old cart has to be gone before the next is
        // made, as both loops below ensure with ClearScene.
        action = SceneObject::FindFirst<WorldActionLockPosition>();
        body = action->object().Get<RigidBody>();
        seat = action->positions[0];
    }
    Ref<WorldActionLockPosition> action;
    Ref<RigidBody> body;
    Shared<LockPositionData> seat;
};

TEST_F(PlayerObjectsTest, PassengersRideAlongWithoutBrakingTheMachine) {
    for (const char* type : {"AUTO", "RIGID_PHYSIC", "POSITION"}) {
        const Cart cart(type);
        PlayerBaseController& bob = MakePlayer("bob");
        bob.GenerateObjectPlayer();
        bob.LoadCharacter(MakeAvatar());
        bob.SetLockPosition(cart.seat, true);
        EXPECT_TRUE(cart.seat->isOccupied);
        for (int i = 0; i < 50; ++i) {
            // The velocity is renewed each frame, and 4 units a second over 50 frames of 0.02 lead
            // from z 5 to 9. A passenger who braked the cart or lagged behind the seat would show
            // in one of the two distances.
            cart.body->velocity = {0, 0, 4};
            Frame::Run(0.02f);
            EXPECT_LT(Distance(bob.object().position(), cart.seat->lockContainer->position()), 0.1) << type;
        }
        EXPECT_NEAR(cart.action->object().position().z, 9, 0.1) << type;

        bob.UnLockPosition(true);
        EXPECT_FALSE(cart.seat->isOccupied || bob.character->isLockPosition());
        EXPECT_FALSE(bob.object().parent());
        RunFrames(50, 0.02f);
        // The top of the cart is at 1.2, its centre at 1 plus half of 0.4, so 1.6 leaves a little
        // room for standing on it and still catches a player left floating.
        EXPECT_LT(bob.object().position().y, 1.6) << type << ": he stands on the cart, or on the ground";
        EXPECT_FALSE(bob.locomotion()->rigid->isKinematic);
        ClearScene();
        MakeFloor();
    }
}

TEST_F(PlayerObjectsTest, OnlyAPhysicalSeatMakesAJoint) {
    const struct {
        const char* type;
        bool isKinematic, hasJoint;
    } cases[] = {{"AUTO", true, false}, {"RIGID_DISABLE", true, false}, {"RIGID_PHYSIC", true, true}, {"TRANSFORM_PARENT", false, false}};
    // The joint is looked for on the cart, whose body the seat names as lockRigid. With
    // TRANSFORM_PARENT the crate's own body stays as it was.
    for (const auto& [type, isKinematic, hasJoint] : cases) {
        const Cart cart(type);
        auto& crate = SceneObject::Make("Crate").Add<RigidBody>();
        cart.seat->Lock(&crate.object());
        EXPECT_EQ(crate.isKinematic, isKinematic) << type;
        EXPECT_EQ(bool(cart.body->object().Get<FixedJoint>()), hasJoint) << type;
        ClearScene();
    }
}

TEST_F(PlayerObjectsTest, SeatsMakeRoomForTheNextOne) {
    const GameLog log;
    const Cart cart("RIGID_DISABLE");
    SceneObject &first = SceneObject::Make("First"), &second = SceneObject::Make("Second");
    first.Add<RigidBody>();
    cart.seat->Lock(&first);
    // No handler is set yet, so the seat itself releases the first target, whose body becomes
    // movable again, and logs the change.
    cart.seat->Lock(&second);
    EXPECT_EQ(cart.seat->target, &second);
    EXPECT_FALSE(first.Get<RigidBody>()->isKinematic);
    EXPECT_THAT(GameLog::Lines(), testing::Contains(testing::HasSubstr("This seat/space S1 is occupied, but tried to add new object Second")));

    int told = 0;
    // The weights tell the events apart: an overlap with the expected old target adds 1 and an
    // unlock 100. With an overlap handler set the sum must be 1, not 101, since the seat leaves
    // the unlocking to the handler.
    cart.seat->EventOverlapTarget = [&told](LockPositionData&, SceneObject& p_old) { told += p_old.name == "Second"; };
    cart.seat->EventUnLockTarget = [&told](LockPositionData&, SceneObject&) { told += 100; };
    cart.seat->Lock(&first);
    EXPECT_EQ(told, 1) << "whoever sees to it lets the old one go himself";
    EXPECT_EQ(cart.seat->target, &first);

    first.Destroy();
    // The first frame completes the destruction and the second gives the seat time to notice it.
    // The sum stays at 1, so no unlock event is raised for a target that no longer exists.
    Frame::Run(0.02f);
    Frame::Run(0.02f);
    EXPECT_FALSE(cart.seat->isOccupied) << "somebody who has gone leaves the seat free";
    EXPECT_EQ(told, 1);
}

TEST_F(PlayerObjectsTest, NobodySitsOnTwoSeats) {
    const auto bench = Templates::Find("Items/Furniture_Bench")->Instantiate().Get<WorldActionLockPosition>();
    PlayerBaseController& bob = MakePlayer("bob");
    // Each seat is taken without leaving the one before, so SetLockPosition has to free the
    // earlier seat itself. He must end on the third.
    for (const auto& seat : bench->positions) bob.SetLockPosition(seat, true);
    RunFrames(3, 0.02f);
    EXPECT_FALSE(bench->positions[0]->isOccupied || bench->positions[1]->isOccupied);
    EXPECT_EQ(bob.object().position(), bench->positions[2]->lockContainer->position());
}

TEST_F(PlayerObjectsTest, AnEvictedSitterDoesNotUnseatTheirSuccessor) {
    const GameLog log;
    const auto seat = Templates::Find("Items/Furniture_Chair")->Instantiate().Get<WorldActionLockPosition>()->positions.at(0);
    PlayerBaseController &ann = MakePlayer("ann"), &bob = MakePlayer("bob");
    ann.SetLockPosition(seat, true);
    bob.SetLockPosition(seat, true);
    // Bob has the seat by now. Ann's late unlock has to give her back her movement, but may not
    // clear a seat whose target is somebody else.
    ann.UnLockPosition(true);
    EXPECT_FALSE(ann.locomotion()->isLockMovement);
    EXPECT_EQ(seat->target, &bob.object());
}

// ---- Items in the hand

TEST_F(PlayerObjectsTest, EatUntilNothingIsLeft) {
    PlayerBaseController& bob = MakePlayer("bob");
    bob.LoadCharacter(MakeAvatar());
    bob.EatHoldItem(nullptr, 5);
    EXPECT_FALSE(bob.character->isEatLooping()) << "there is nothing to eat";

    const auto apple = ItemManager::GetItem("Food_Apple");
    const auto take = [&] {
        const Ref<SceneObject> taken = &apple->modelTemplate()->Instantiate();
        bob.SetHoldItem(taken, apple);
        return taken;
    };
    Ref<SceneObject> held = take();
    EXPECT_EQ(held->parent(), bob.character->modelController->GetBone(HumanBone::RIGHT_HAND));
    // Eating disables the item at once but removes it after the given 7 seconds: at 6.9 it is
    // still there, and at 7.2 both the object and the hand's hold on it are gone.
    bob.EatHoldItem(nullptr, 7);
    EXPECT_TRUE(bob.character->holdItem->isDisabled);
    RunFrames(69, 0.1f);
    EXPECT_TRUE(held);
    RunFrames(3, 0.1f);
    EXPECT_FALSE(held || bob.character->isHoldItem());

    held = take();
    int finished = 0;
    // With a callback the item is not removed by itself. The callback comes once, although 3
    // seconds pass and the meal takes 1.
    bob.EatHoldItem([&](CharacterBaseController&, const Shared<HoldItemDAO>& p_item) { finished += p_item->target == held; }, 1);
    RunFrames(30, 0.1f);
    EXPECT_EQ(finished, 1);
    EXPECT_TRUE(held && bob.character->isHoldItem()) << "whoever has asked to be told sees to the rest";

    bob.EatHoldItem(
        [&](CharacterBaseController& p_eater, const Shared<HoldItemDAO>& p_item) {
            // The hand is emptied first, so p_item has to keep the record valid on its own for the
            // comparison after it. False leaves the object in the scene without a parent.
            p_eater.UnHoldItem(false);
            finished += p_item && p_item->target == held;
        },
        1);
    RunFrames(30, 0.1f);
    EXPECT_EQ(finished, 2) << "and still knows what it was when it has left the hand";
    EXPECT_TRUE(held && !held->parent());
}

TEST_F(PlayerObjectsTest, HeldItemsTravelAsTables) {
    const auto item = HoldItemDAO::GetNewDAO();
    EXPECT_EQ(ToJson(item->ToRemoteSFSObject()), "{}");
    // Load reads the same short keys that ToRemoteSFSObject writes. Values that are not set are
    // left out, which is why the new item above gave an empty table and tm appears only after
    // SetTimeOut.
    item->Load({{"ii", "n7"}, {"i", "Food_Apple"}, {"ac", "burn"}});
    item->SetTimeOut(2.5f);
    EXPECT_EQ(ToJson(item->ToRemoteSFSObject()), R"({"ii":"n7","i":"Food_Apple","ac":"burn","tm":2.5})");
    EXPECT_EQ(item->ToString(), "n7|Food_Apple");

    HoldItemDAO newer;
    // An unknown item id gives an empty itemVO, not an error. Of the fields checked below,
    // UpdateFrom takes over isDisabled and keeps the receiver's own id and timeout.
    newer.Load({{"ii", "n8"}, {"i", "no such thing"}});
    EXPECT_FALSE(newer.itemVO || newer.isHasTimeOut);
    newer.SetTimeOut(9);
    newer.isDisabled = true;
    item->UpdateFrom(newer);
    EXPECT_EQ(item->uniqueId, "n7");
    EXPECT_EQ(item->timeOut, 2.5f);
    EXPECT_TRUE(item->isDisabled);
}

// ---- The body

TEST_F(PlayerObjectsTest, ChangeTheirLooksWithoutGettingUpOrLosingWhatTheyHold) {
    PlayerBaseController& bob = MakePlayer("bob");
    bob.LoadCharacter(MakeAvatar());
    const auto apple = ItemManager::GetItem("Food_Apple");
    const Ref<SceneObject> held = &apple->modelTemplate()->Instantiate();
    bob.SetHoldItem(held, apple);
    bob.SetLockPosition(Templates::Find("Items/Furniture_Chair")->Instantiate().Get<WorldActionLockPosition>()->positions.at(0), true);
    // A new model brings new bones and a new animator. The apple hangs on a bone of the old model
    // and has to move to the new hand before that model goes, and the flags for holding and
    // sitting have to be set again on the new animator.
    bob.UpdateCharacter(MakeAvatar());
    RunFrames(3, 0.02f);
    ASSERT_TRUE(held);
    EXPECT_EQ(held->parent(), bob.character->modelController->GetBone(HumanBone::RIGHT_HAND));
    EXPECT_TRUE(bob.locomotion()->animator()->GetBool("isHoldItem"));
    EXPECT_TRUE(bob.locomotion()->animator()->GetBool("isSit"));
}

TEST_F(PlayerObjectsTest, DuckUnderWhatPlayersHaveBuilt) {
    // The box is 2 high around 2.3, so its underside is at 1.3, and it covers x from 2 to 8.
    // Getting past 3 therefore means being under it, which takes crouching.
    MakeBox("Ceiling", {5, 2.3f, 0}, {6, 2, 10}).object().layer = LayerHelper::LAYER_DYNAMIC_BUILDING;
    CharacterLocomotion& ann = *MakePlayer("ann", true).locomotion();
    Walk(ann, Vector3::RIGHT, 1.6f);
    EXPECT_TRUE(ann.isCrouching);
    EXPECT_GT(ann.object().position().x, 3);
}

TEST_F(PlayerObjectsTest, NewModelsAreAsHiddenAndWetAsTheOldOnes) {
    PlayerBaseController& bob = MakePlayer("bob");
    // Both states are set before this model is loaded, so LoadCharacter has to pass them on to it;
    // no later event would do so here.
    bob.HideCharacter();
    bob.locomotion()->isInWater = true;
    bob.LoadCharacter(MakeAvatar());
    EXPECT_FALSE(bob.isShowing() || bob.character->modelController->isShowing());
    EXPECT_TRUE(bob.character->modelController->animator->GetBool("isInWater"));
    EXPECT_EQ(bob.character->modelController->modelHolder->layer, LayerHelper::LAYER_PLAYER);

    bob.EnablePhysics(false);
    // Three things change together and have to be undone together: a body left kinematic would not
    // fall, a collider left as a trigger would sink through the floor, and a disabled locomotion
    // would not move.
    EXPECT_TRUE(bob.locomotion()->rigid->isKinematic && bob.locomotion()->collider->isTrigger && !bob.locomotion()->enabled);
    bob.EnablePhysics(true);
    EXPECT_FALSE(bob.locomotion()->rigid->isKinematic || bob.locomotion()->collider->isTrigger || !bob.locomotion()->enabled);

    // A Ref turns false when its object is destroyed, which a plain reference could not tell. The
    // object has to be gone after the one frame that follows CallDestroy.
    const Ref<SceneObject> object = &bob.object();
    bob.CallDestroy();
    Frame::Run(0.02f);
    EXPECT_FALSE(object);
}

}  // namespace game::player_objects_test
