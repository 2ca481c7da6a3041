// A player's realm: it loads in whatever order its parts arrive, saves changes of the terrain, and shows other players.
#include <gtest/gtest.h>

#include "engine/render/Camera.h"
#include "engine/resources/Scenes.h"
#include "game/app/ScreenHome.h"
#include "game/character/input/InputController.h"
#include "game/core/GameConfig.h"
#include "game/core/LocalizationManager.h"
#include "game/core/WorldEventId.h"
#include "game/data/BuddyManager.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/terrain/VoxelTerrainData.h"
#include "game/world/map/WorldInitRealmTeleportPanel.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerTerrain.h"
#include "game/world/ui/buddies/WorldPlayerPreviewPanel.h"
#include "game/world/ui/hud/WorldHUDBottomPanel.h"
#include "game/world/ui/realms/PlayerWorldPanel.h"
#include "support/DataFolder.h"
#include "support/Fingers.h"
#include "support/GameSession.h"

namespace game::realm_test {

// Runs the game against the session's server. The player's own side goes through the real screens
// and managers, while other players are TestPlayer clients that send bare requests, variables and
// messages.
class RealmTest : public GameSession {
protected:
    RealmTest() { GameConfig::Initialise(); }
    // The scene is emptied here because the session and the data folders are destroyed only after
    // this body.
    ~RealmTest() override { SceneObject::Scene().DestroyChildren(); }

    // Creates a realm if the player has none and waits for the answer, since EnterOwnRealm() and
    // several tests use GetFirstWorld() without a check.
    void LoginWithRealm() {
        Login();
        PlayerManager::playerData()->SetAvatarData(PlayerManager::GenerateRandomAvatarData());
        if (PlayerManager::playerData()->GetFirstWorld()) return;
        SFSManager::handlerWorld().SendExtCreateWorld("ItemCreateWorld", {.name = "Home", .view = 3, .terraform = 3});
        RunUntilAnswered(SFSCommand::WORLD_CREATE_WORLD);
    }

    // Returns after a single frame, while the realm is still loading. Callers wait for IsReady(),
    // or for IsHome() if the join is refused, and can interfere in between, as
    // IgnoresResponsesAboutOtherRealms does.
    void Open(const Shared<WorldRoomVO>& p_room) {
        WorldRoomManager::nextRoom = p_room;
        Scenes::Load("ScreenWorld");
        Frame::Run(0.02f);
    }
    void EnterOwnRealm() {
        const Shared<WorldRoomVO> room = WorldRoomManager::GetPlayerRealmRoom();
        room->SetWorldDAO(PlayerManager::playerData()->GetFirstWorld());
        Open(room);
    }
    static bool IsReady() { return WorldController::instance && WorldController::instance->isReady; }

    static const WorldHandlerPlayer& players() { return *WorldController::instance->handlerPlayer; }
    static VoxelTerrainControl& ground() { return *WorldController::instance->handlerTerrain->voxelTerrain; }
    static float HeightAt(const Vector3& p_place) { return ground().GetTerrainHeight(p_place); }

    // Lets time pass for the game, the server and background jobs.
    static void RunFor(float p_seconds) {
        // Measures real time, not the number of frames, because the server and the jobs work at
        // their own pace.
        const double end = Clock::realTime() + p_seconds;
        RunUntil([end] { return Clock::realTime() >= end; });
    }
    static bool IsHome() { return Scenes::active() == "ScreenHome"; }

    // The order matters: members are built from left to right, and the folder built last is the
    // one in use at the start.
    const DataFolder phone, computer;  // the player starts on the computer
};

TEST_F(RealmTest, DugGroundPersistsAfterLeaving) {
    LoginWithRealm();
    EnterOwnRealm();
    ASSERT_TRUE(RunUntil(IsReady));
    RunFor(0.6f);
    EventManager::DispatchEvent(WorldEventId::CHECK_TERRAFORM_MODE_TRIGGER, VoxelTerrainEditMode::DIG);
    const Vector2 finger{0, -200};
    PutFinger(finger);
    RunFor(0.2f);
    // The spot depends on the camera, so it is taken from what the finger hits, and the heights
    // are measured there from now on.
    const Vector3 place = WorldController::instance->inputControl->raycastHit.point;
    const float before = HeightAt(place);
    EXPECT_EQ(HeightAt(place), before) << "it may still be going to turn the camera";
    RunFor(0.6f);
    const Vector2 sky{0, 500}, aside{300, -80};
    PutFinger(sky);
    LiftFinger(sky);
    const float dug = HeightAt(place);
    // The two limits tell one stroke from none at all and from one that is applied twice, for
    // instance here and again when it comes back from the server.
    EXPECT_LT(dug, before - 0.3f);
    EXPECT_GT(dug, before - 1.5f) << "a stroke of one's own counts once";
    for (const Vector2& way : {finger, aside}) PutFinger(way);
    // The same wait was long enough to dig before; now the height must stay exactly as it was.
    RunFor(0.6f);
    LiftFinger(aside);
    EXPECT_EQ(HeightAt(place), dug) << "this one turns the camera";

    WorldController::instance->LeaveWorld();
    ASSERT_TRUE(RunUntil(IsHome));
    EXPECT_FALSE(SFSManager::currentRoom());
    // Nothing stored by the first visit is in this folder, so the hole found on the second visit
    // must have come from the server.
    Files::dataFolder = phone.path();
    EnterOwnRealm();
    ASSERT_TRUE(RunUntil(IsReady));
    EXPECT_EQ(HeightAt(place), dug) << "on another device";
}

TEST_F(RealmTest, IgnoresResponsesAboutOtherRealms) {
    LoginWithRealm();
    EnterOwnRealm();
    // Pretends that the answer for another realm arrives while the player's own is loading. If it
    // were taken, the terrain would have a size of 512 instead of 128.
    EventManager::DispatchEvent(SFSCommand::WORLD_LOAD_ALL, Table{{"id", "PW_bob_1"}, {"sz", 512}}, "");
    ASSERT_TRUE(RunUntil(IsReady));
    EXPECT_EQ(ground().terrainSize, 128);
    EXPECT_GT(players().mainPlayer->object().position().y, 38) << "on the meadow";
}

TEST_F(RealmTest, ARefusedJoinReturnsHomeWithTheReason) {
    LoginWithRealm();
    TestPlayer bob(server, "bob");
    // With "pm" at 0 the server turns the player away; FriendsVisitEachOther creates its realm
    // with 1 and gets in. The "i" of the answer is the id of the new realm.
    const auto realm =
        bob.Ask("world.createWorld", {{"id", "ItemCreateWorld"}, {"n", "Mine"}, {"pm", 0}, {"tp", 0}, {"bp", 0}, {"mp", 0}, {"cp", 0}});
    Open(WorldRoomManager::GetRoom(realm.Get<std::string>("i")));
    ASSERT_TRUE(RunUntil(IsHome));
    RunFor(0.1f);
    EXPECT_EQ(SceneObject::FindFirst<ScreenHome>()->teleportPanel->lblMessage->text, LocalizationManager::GetError("w001"));
}

TEST_F(RealmTest, OthersComeDigAndGo) {
    LoginWithRealm();
    const std::string realm = PlayerManager::playerData()->GetFirstWorld()->id;
    const Table looks = PlayerManager::GenerateRandomAvatarData()->ToSFSObject();
    const Vector3 place{70, 39, 64}, hole{80, 40, 64};
    TestPlayer bob(server, "bob"), carl(server, "carl");
    // Bob joins and is settled before the player enters, so he has to be found among those already
    // present; carl arrives later and covers the other order.
    bob.Ask("player.joinPlayerWorld", {{"id", realm}});
    bob.client.SetUserVariables({{"a", looks}, {"n", "Bob"}, {"sr", "main"}, {"p", place}, {"rd", true}});
    bob.Settle();

    EnterOwnRealm();
    ASSERT_TRUE(RunUntil(IsReady));
    ASSERT_TRUE(RunUntil([] { return players().GetRemotePlayer("bob") && players().GetRemotePlayer("bob")->isShowing(); })) << "he was there first";
    // Compares x and z alone, as the height depends on the ground below him.
    EXPECT_LT(Distance(players().GetRemotePlayer("bob")->object().position().flat(), place.flat()), 0.1f);

    bob.client.SendPublicMessage("chat::Hello");
    EXPECT_TRUE(RunUntil([] { return players().GetRemotePlayer("bob")->uiHandler->messageHandler->object().isActive(); }));

    const float before = HeightAt(hole);
    // A stroke travels as a public message whose last three numbers are its place; its height is
    // the current surface, so that it takes something away.
    bob.client.SendPublicMessage(Text("tefm::0|1|4|10|", hole.x, "|", before, "|", hole.z));
    EXPECT_TRUE(RunUntil([&] { return HeightAt(hole) < before; }));
    // The stroke changes the heights here but must not mark the chunk as changed, or this player
    // would save it as well.
    EXPECT_FALSE(ground().GetChunkDataFromPosition(hole)->isDataChanged()) << "he saves it himself";

    carl.Ask("player.joinPlayerWorld", {{"id", realm}});
    // Carl has sent no variables yet, so he exists as a remote player without being shown.
    ASSERT_TRUE(RunUntil([] { return bool(players().GetRemotePlayer("carl")); }));
    EXPECT_FALSE(players().GetRemotePlayer("carl")->isShowing()) << "nobody knows yet what he looks like";
    carl.client.LeaveRoom(nullptr);
    bob.client.LeaveRoom(nullptr);
    EXPECT_TRUE(RunUntil([] { return players().remotePlayers.empty(); }));
    bob.Ask("player.joinPlayerWorld", {{"id", realm}});
    // Waits for npcPlayers to be empty as well, so that the departures are over before the users
    // are looked up. Bob's entry must have survived his quick return, while carl's is removed.
    ASSERT_TRUE(RunUntil([] { return players().GetRemotePlayer("bob") && players().npcPlayers.empty(); }));
    EXPECT_TRUE(PlayerManager::GetUser("bob")) << "he came back before he had gone";
    EXPECT_FALSE(PlayerManager::GetUser("carl"));
}

TEST_F(RealmTest, OneBenchIsForThree) {
    LoginWithRealm();
    EnterOwnRealm();
    ASSERT_TRUE(RunUntil(IsReady));
    const WorldActionLockPosition& bench = *Templates::Instantiate<WorldActionLockPosition>("Items/Furniture_Bench");
    // The ids of the seats begin with the name of the object, and bob's request below names
    // "Bench_SeatLeft".
    bench.object().name = "Bench";
    bench.object().SetPosition(players().mainPlayer->object().ToWorld({0, 0, 2}));
    Frame::Run(0.02f);
    TestPlayer bob(server, "bob");
    bob.Ask("player.joinPlayerWorld", {{"id", PlayerManager::playerData()->GetFirstWorld()->id}});
    bob.client.SetUserVariables({{"a", PlayerManager::GenerateRandomAvatarData()->ToSFSObject()}, {"sr", "main"}, {"rd", true}});
    bob.Ask("wp.plLockpos", {{"trg", true}, {"lkdt", Table{{"ii", "Bench_SeatLeft"}}}});
    ASSERT_TRUE(RunUntil([&] { return bench.positions[0]->isOccupied; }));

    const auto& me = *players().mainPlayer->character;
    // Asks for a free seat near the left one, which bob has taken, and is therefore given the
    // middle one.
    EventManager::DispatchEvent(WorldEventId::TRIGGER_LOCK_POSITION, nullptr,
                                bench.GetAvailablePositionNear(bench.positions[0]->lockContainer->position()), true);
    // Sitting down takes effect with the server's answer, so nothing may have changed right after
    // the event. Getting up with the space key is different: it is checked at once, without
    // waiting.
    EXPECT_FALSE(me.isLockPosition()) << "the server decides";
    ASSERT_TRUE(RunUntil([&] { return me.isLockPosition(); }));
    EXPECT_EQ(me.lockPosition->uniqueId, "Bench_SeatMiddle");
    EXPECT_EQ(players().GetRemotePlayer("bob")->character->lockPosition->uniqueId, "Bench_SeatLeft");
    RunFor(0.1f);
    PressAndLetGo(KeyCode::SPACE);
    EXPECT_FALSE(me.isLockPosition());
    bob.Ask("wp.plLockpos", {{"trg", false}});
    EXPECT_TRUE(RunUntil([&] { return !bench.positions[0]->isOccupied; }));
}

// From a tap on another player to their realm: the player card, a friendship, and the list of realms.
TEST_F(RealmTest, FriendsVisitEachOther) {
    LoginWithRealm();
    TestPlayer bob(server, "bob");
    bob.Ask("world.createWorld", {{"id", "ItemCreateWorld"}, {"n", "Bobville"}, {"pm", 1}, {"tp", 0}, {"bp", 0}, {"mp", 0}, {"cp", 0}});
    bob.Ask("player.joinPlayerWorld", {{"id", PlayerManager::playerData()->GetFirstWorld()->id}});
    EnterOwnRealm();
    ASSERT_TRUE(RunUntil(IsReady));
    const SceneObject& me = players().mainPlayer->object();
    const Table looks = PlayerManager::GenerateRandomAvatarData()->ToSFSObject();
    bob.client.SetUserVariables({{"a", looks}, {"n", "Bob"}, {"sr", "main"}, {"p", me.ToWorld({2, 0, 1})}, {"rd", true}});
    // Gives bob time to appear and the view time to settle; his place on the screen is computed
    // once and would be wrong if either still moved.
    RunFor(1.5f);

    // His position is at his feet, so one metre up is about the middle of his body.
    const Vector3 middle = players().GetRemotePlayer("bob")->object().position() + Vector3::UP;
    const Vector3 seen = Camera::Main()->WorldToScreen(middle);
    const Vector2 screen{static_cast<float>(Screen::width()), static_cast<float>(Screen::height())};
    // TapAt() takes offsets from the middle of the screen, in units of which 1080 make up its
    // height. On a screen 540 pixels high, a point 100 pixels right of the middle becomes 200.
    TapAt((Vector2{seen.x, seen.y} - screen / 2) * (1080 / screen.y));
    const auto card = SceneObject::FindFirst<WorldPlayerPreviewPanel>();
    ASSERT_TRUE(card);
    EXPECT_EQ(card->lblName->text, "Bob");
    Touch(*card->btnAddRemoveBuddy);
    // The request has to reach the server before bob can accept it.
    Settle();
    bob.Ask("buddy.acceptBuddy", {{"ur", "ann"}});
    ASSERT_TRUE(RunUntil([] { return BuddyManager::IsBuddy("bob"); }));
    EXPECT_EQ(card->lblAddRemoveBuddy->text, "YOU ARE FRIENDS");
    // Carl's client lives for this statement alone, but his request stays with the server. Bob's
    // friendship is already settled, so the badge counts just this one.
    TestPlayer(server, "carl").Ask("buddy.addBuddy", {{"ur", "ann"}});
    const auto badge = SceneObject::FindFirst<WorldHUDBottomPanel>()->lblNotificationCounter;
    EXPECT_TRUE(RunUntil([&] { return badge->object().isActive() && badge->text == "1"; })) << "carl would like that, too";

    card->OnUIClickGoToHome();
    const auto realms = SceneObject::FindFirst<PlayerWorldPanel>();
    // The list is filled once the server has answered, and front() needs at least one item.
    ASSERT_TRUE(RunUntil([&] { return realms->worldListUI->isHasItem(); }));
    Touch(realms->worldListUI->listItems.front()->object());
    // IsReady() alone would already be true for the realm that the player is about to leave, so
    // the id of the room is checked, too.
    ASSERT_TRUE(RunUntil([] { return IsReady() && WorldRoomManager::currentRoom->worldId() == "PW_bob_1"; }));
    EXPECT_FALSE(WorldController::instance->handlerTerrain->isAllowTerraform()) << "that is up to him";
}

}  // namespace game::realm_test
