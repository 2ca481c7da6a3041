// A running realm: its handle modes, where the player arrives, and its sub rooms.
#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "engine/data/StoredSettings.h"
#include "engine/render/Camera.h"
#include "engine/resources/Templates.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/character/dive/WorldDiveController.h"
#include "game/character/dive/WorldDivePlayerController.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/terrain/VoxelTerrainEdit.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/actions/WorldTriggerData.h"
#include "game/world/realm/WorldInitLoader.h"
#include "support/Bodies.h"
#include "support/RealmSession.h"

namespace game::world_controller_test {

// Adds nothing to RealmSession but a suite name of its own. Whatever should influence an arrival,
// such as the previous room, other visitors or changes to the room, has to be set before Enter.
class WorldControllerTest : public RealmSession {};

TEST_F(WorldControllerTest, OneHandleModeEndsTheOther) {
    Enter();
    std::vector<bool> crafting;
    EventListeners listeners;
    listeners.Add(WorldEventId::CRAFTING_MODE_TRIGGER, [&](bool p_isOn) { crafting.push_back(p_isOn); });
    // Every step starts from the mode the one before it left behind, so their order matters. The
    // fourth ends terraforming when the builder mode has already replaced it, and must change
    // nothing. The last ends the current mode and brings back the plain values, a ray of 60 and a
    // zoom of up to 12.
    const struct {
        std::string_view event;
        Payload data;
        WorldHandleMode mode;
        bool walks;
        float rayDistance, zoomMax;
    } steps[] = {
        {WorldEventId::CRAFTING_MODE_TRIGGER.text, true, WorldHandleMode::CRAFTING, false, 60, 12},
        {WorldEventId::TERRAFORM_MODE_TRIGGER.text, VoxelTerrainEditMode::DIG, WorldHandleMode::TERRAFORM, true, 40, 12},
        {WorldEventId::BUILDER_GLOBAL_MODE_TRIGGER.text, true, WorldHandleMode::BUILDER_GLOBAL, true, 50, 20},
        {WorldEventId::TERRAFORM_MODE_TRIGGER.text, VoxelTerrainEditMode::NONE, WorldHandleMode::BUILDER_GLOBAL, true, 50, 20},
        {WorldEventId::BUILDER_MACHINE_MODE_TRIGGER.text, true, WorldHandleMode::BUILDER_MACHINE, true, 30, 20},
        {WorldEventId::BUILDER_MACHINE_MODE_TRIGGER.text, false, WorldHandleMode::NONE, true, 60, 12},
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(&step - steps);
        EventManager::DispatchEvent(step.event, step.data, true);  // the second value is that of TERRAFORM_MODE_TRIGGER
        EXPECT_EQ(world().handleMode, step.mode);
        EXPECT_EQ(ann().input()->isAllowControl(), step.walks);
        EXPECT_EQ(world().inputControl->raycastDistance, step.rayDistance);
        EXPECT_EQ(world().mainCam->zoomMax, step.zoomMax);
    }
    // Crafting is reported as ended exactly once, when terraforming takes over, although no step
    // switches it off itself.
    EXPECT_EQ(crafting, (std::vector{true, false}));
}

TEST_F(WorldControllerTest, IgnoresShooterModeWithoutAShooterController) {
    Enter();
    // Without the controller there is nobody to run the mode, so the event must leave the flag
    // unset.
    world().shooterController = nullptr;
    EventManager::DispatchEvent(WorldEventId::SHOOTER, true);
    EXPECT_FALSE(world().isShooterMode);
}

TEST_F(WorldControllerTest, ALoaderDestroyedWhileItWaitsKeepsNoListener) {
    Open();
    // A single frame of no length brings the loader into being but not to its end, so it is still
    // waiting for the server when it is destroyed.
    Frame::Run(0);
    const Ref<WorldInitLoader> loader = world().object().Get<WorldInitLoader>();
    ASSERT_TRUE(loader);
    loader->Destroy();
    // A listener left behind would be called for a loader that no longer exists as soon as the
    // answer came. The removal may take some frames, hence the wait.
    EXPECT_TRUE(RunUntil([] { return !EventManager::HasListener(AnswerTo(SFSCommand::WORLD_LOAD_ALL)); }));
}

TEST_F(WorldControllerTest, ArrivesWhereThePreviousRoomLeadsFacingItsWay) {
    // This has to be set before Enter, because the room ann comes from decides which entrance she
    // gets.
    WorldRoomManager::currentRoom = WorldRoomManager::GetRoom("WorldForest");
    Enter();
    RunFrames(5, 0.02f);
    EXPECT_LT(Away(ann(), {10, 0, -10}), 1.5f);
    // A forward x above 0.99 means she faces along +x to within about 8 degrees. The camera's
    // limit of 0.9 allows about 26.
    EXPECT_GT(ann().object().forward().x, 0.99f);
    EXPECT_GT(Camera::Main()->object().forward().x, 0.9f) << "the camera is behind her";
}

TEST_F(WorldControllerTest, HandsOverToAKnownMinigameAndHearsNothingMore) {
    Enter();
    // A game that cannot be found must leave the realm usable, so input is still allowed
    // afterwards.
    EventManager::DispatchEvent(WorldEventId::TRIGGER_MINIGAME, WorldTriggerGameData{.gameId = "Unknown"});
    EXPECT_TRUE(world().inputControl->isAllowInput);
    EventManager::DispatchEvent(WorldEventId::TRIGGER_MINIGAME, WorldTriggerGameData{.gameId = "SampleSingleplayerGame"});
    // Closing an overlay would give input back to a realm that still listens. After the handover
    // it must stay locked until the game's scene is active.
    EventManager::DispatchEvent(WorldUIEventId::PANEL_OVERLAY, false);
    EXPECT_FALSE(world().inputControl->isAllowInput);
    EXPECT_TRUE(RunUntil([] { return Scenes::active() == "ScreenGame"; }));
}

TEST_F(WorldControllerTest, ComesBackFromAGameAtItsEntrance) {
    TestPlayer bob(server, "bob");
    Visit(bob, {5, 0, 0});
    Enter();
    // Settles first, so that the list reflects what has just been sent. A room without such a list
    // counts as having nobody idle.
    const auto idleUsers = [this] {
        Settle();
        return SFSExtensions::GetIdleUsers(*SFSManager::currentRoom()).value_or(SFSExtensions::Names());
    };
    players().SendPlayerInGame("Race");
    EXPECT_EQ(idleUsers(), SFSExtensions::Names{"ann"});

    // These three lines set up the state of a player who has just left the game "Race". Enter then
    // has to place her at that game's entrance and take her off the list of idle users.
    GameGateway::gameVO = std::make_shared<MinigameVO>();
    GameGateway::gameVO->id = "Race";
    GameGateway::isJustQuitGame = true;
    Enter();
    EXPECT_TRUE(idleUsers().empty());
    EXPECT_LT(Away(ann(), {-10, 0, -10}), 0.01f);
    // The second Enter gets no new flag. The first must have used it up, so she arrives at the
    // ordinary place.
    Enter();
    EXPECT_LT(Away(ann(), {}), 0.01f) << "only once";
}

TEST_F(WorldControllerTest, NeverArrivesInsideAnotherPlayerOrBehindAWall) {
    TestPlayer bob(server, "bob"), carl(server, "carl");
    // Bob stands where ann would arrive and carl 1.2 beside him, so stepping aside towards carl is
    // no solution. She must keep 1 away from both and still end within 3 of the place.
    Visit(bob, {});
    Visit(carl, {1.2f, 0, 0});
    Enter();
    EXPECT_GE(Away(ann(), {}), 1);
    EXPECT_GE(Away(ann(), {1.2f, 0, 0}), 1);
    EXPECT_LT(Away(ann(), {}), 3);

    // The wall covers x from -9.45 to -9.35, and bob stands to its left at -10. A step of 1.2
    // towards +x would put ann at -8.8, on the far side. She must take the same distance in
    // another direction and keep her x below -9.7.
    MakeBox("Wall", {-9.4f, 1, 20}, {0.1f, 2, 20});
    Set(bob, {{"i", 2.0}, {"p", Vector3{-10, 0, 20}}});
    EventManager::DispatchEvent(WorldEventId::MAP_TELEPORT_PLAYER, Vector3{-10, 0, 20}, std::nullopt);
    EXPECT_NEAR(Away(ann(), {-10, 0, 20}), 1.2f, 0.01f);
    EXPECT_LT(ann().object().position().x, -9.7f);
}

TEST_F(WorldControllerTest, ArrivesOnTheFloorOfAHutAndNotOnItsRoof) {
    // The boxes are added to the template before Enter, so they are part of the realm when it is
    // built and ann's place is chosen.
    SceneObject& realm = *Templates::Find(room->worldPath);
    MakeBox("Floor", {0, 0.3f, 0}, {6, 0.6f, 6}, realm);
    // The floor's top is at 0.6, and the roof spans 3.0 to 3.4. A search for ground that began
    // above the hut would meet the roof first.
    MakeBox("Roof", {0, 3.2f, 0}, {6, 0.4f, 6}, realm);
    Enter();
    EXPECT_NEAR(ann().object().position().y, 0.6f, 0.05f);
}

TEST_F(WorldControllerTest, SubRoomsShowOnlyThoseWhoAreInThem) {
    TestPlayer bob(server, "bob");
    Visit(bob, {5, 0, 0});
    Enter();
    Set(bob, {{"sr", "Cellar"}});
    EXPECT_FALSE(Remote("bob").isShowing());
    // Bob moves while ann cannot see him. His hidden avatar must keep up with him, or he would
    // reappear at his old place.
    Set(bob, {{"i", 2.0}, {"p", Vector3{7, 0, 3}}});

    EventManager::DispatchEvent(WorldEventId::TRIGGER_SWITCH_ROOM, WorldSwitchRoomData{.isSubRoom = true, .subRoom = "Cellar"});
    EXPECT_TRUE(Remote("bob").isShowing());
    EXPECT_LT(Away(Remote("bob"), {7, 0, 3}), 0.01f) << "he has walked on while he was hidden";
    EXPECT_LT(Away(ann(), {0, 0, 50}), 0.01f);
    // The Yard belongs to the part she has left, and must no longer be found once the Cellar is
    // open.
    EXPECT_FALSE(SceneObject::FindNamed("Yard"));
    EXPECT_EQ(AnnsVariable(bob, "sr").As<std::string>(), "Cellar");

    // None of these may move her: she is already in the Cellar, "Nowhere" is no known sub room,
    // and switching to the Lookout leaves her where she stands. She is put back before each call,
    // so every shift would show.
    for (const char* id : {"Cellar", "Nowhere", "Lookout"}) {
        ann().object().SetPosition({1, 0, 40});
        world().handlerRoom->SwitchSubRoom(id);
        EXPECT_LT(Away(ann(), {1, 0, 40}), 0.01f) << id;
    }
    EXPECT_EQ(AnnsVariable(bob, "sr").As<std::string>(), "Cellar") << "a temporary one is not published";
}

TEST_F(WorldControllerTest, DivesInOnlyFromTheAtlas) {
    // A dive needs both the flag from the atlas and a room with a dive entrance. The case that
    // dives has to come last, since the rest of the test follows that dive down to the ground.
    const struct {
        int fromAtlas;
        bool hasDiveEntrance, dives;
    } cases[] = {{0, true, false}, {1, false, false}, {1, true, true}};
    for (const auto& [fromAtlas, hasDiveEntrance, dives] : cases) {
        StoredSettings::Set(WorldDiveController::FROM_ATLAS_SETTING, fromAtlas);
        room->playerDiverPrefab = Templates::Find("Player/WorldDiver");
        room->hasDiveEntrance = hasDiveEntrance;
        Enter();
        EXPECT_EQ(ann().object().position().y > 100, dives);
        // The flag is cleared by every arrival, even one without a dive, so it cannot cause a dive
        // on a later visit.
        EXPECT_EQ(StoredSettings::GetInt(WorldDiveController::FROM_ATLAS_SETTING), 0);
    }
    EXPECT_FALSE(ann().input()->isAllowControl());
    bool hasGlided = false;
    // The diver is gone once she has landed, which ends the loop. The limit of 600 frames, or 12
    // seconds, keeps a dive that never lands from hanging the test.
    for (int frame = 0; frame < 600 && world().mainPlayerDiver(); ++frame) {
        hasGlided |= world().mainPlayerDiver()->playerState == Player_State::GLIDING;
        Frame::Run(0.02f);
    }
    EXPECT_TRUE(hasGlided) << "the parachute opens by itself";
    // Another 0.4 s lets her come to rest before height, control and camera are compared with
    // those of an ordinary arrival.
    RunFrames(20, 0.02f);
    EXPECT_NEAR(ann().object().position().y, 0, 0.1);
    EXPECT_TRUE(ann().input()->isAllowControl());
    EXPECT_EQ(Camera::Main(), world().mainCam->camera);
    EXPECT_LT(Distance(Camera::Main()->object().position(), ann().object().position()), 12);
}

TEST(WorldRoomInfoTest, CanBeEnteredWithoutAMainSubRoom) {
    auto& empty = Make<WorldRoomInfo>(R"({ "at": [1, 2, 3], "WorldRoomInfo": {} })");
    // The first content has no sub rooms at all, so its own place is used. The second has one that
    // is not marked as the main one, and its place must serve instead; both lie at (1, 2, 3).
    auto& unmarked = Make<WorldRoomInfo>(R"({ "WorldRoomInfo": { "subRooms": [{ "id": "a", "room": "A" }] }, "/A": { "at": [1, 2, 3] } })");
    for (WorldRoomInfo* content : {&empty, &unmarked}) {
        content->Init();
        content->SwitchMainRoom();
        EXPECT_EQ(content->GetSpawnPositionFromRoom(nullptr).position, (Vector3{1, 2, 3}));
    }
    EXPECT_TRUE(SceneObject::FindNamed("A"));
    ClearScene();
}

TEST(WorldRoomInfoTest, ABuildingsDoorIsHeardUnlessTheMapTakesThePlayerAway) {
    auto& building = Make<WorldRoomInfo>(R"({ "WorldRoomInfo": { "isCommunityBuilding": true } })");
    building.CallDestroy();
    EXPECT_TRUE(Audio::IsPlaying("interiors_selectdoor_exit"));
    building.Init();
    EXPECT_TRUE(Audio::IsPlaying("interiors_selectdoor_enter"));
    // The same CallDestroy that was heard above must be silent while this sound plays, because it
    // is the map that takes the player away.
    Audio::Play("map_transition");
    building.CallDestroy();
    EXPECT_FALSE(Audio::IsPlaying("interiors_selectdoor_exit"));
    ClearScene();
}

TEST(WorldHelperTest, FindsTheNearestAxis) {
    SceneObject& block = MakeAt("Block", {});
    // No direction gives -1. Otherwise the largest component decides: (0, 0.2, -1) points mostly
    // backwards, index 1, and (0, 3, 1) mostly up, index 2. In the last case +z and +x tie, and
    // +z, index 0, wins.
    const std::pair<Vector3, int> cases[] = {{{}, -1}, {{0, 0.2f, -1}, 1}, {{0, 3, 1}, 2}, {{-2, 1, 0}, 5}, {{1, 0, 1}, 0}};
    for (const auto& [direction, index] : cases) EXPECT_EQ(WorldHelper::GetWorldVectorAlignIndex(block, direction), index) << ToText(direction);
    // After a quarter turn about the y axis the block's own forward points along the world's +x,
    // so that direction now gives 0. The index follows the block's axes and not those of the
    // world.
    block.SetRotation(Quaternion::FromEuler({0, 90, 0}));
    EXPECT_EQ(WorldHelper::GetWorldVectorAlignIndex(block, Vector3::RIGHT), 0);
    ClearScene();
}

TEST(WorldHelperTest, SnapsHalvesToEven) {
    // In steps of 0.5 the values are 1.48, 1.5 and 0.5 steps. They round to 1, 2 and 0, since a
    // half goes to the even neighbour, and give 0.5, 1 and 0.
    EXPECT_EQ(WorldHelper::SnapVector({0.74f, 0.75f, 0.25f}, 0.5f), (Vector3{0.5f, 1, 0}));
    // A step of 0 returns the number unchanged, so nothing is divided by it.
    EXPECT_EQ(WorldHelper::SnapNumber(0.74f, 0), 0.74f);
    EXPECT_EQ(WorldHelper::RoundVector3({1.23456f, -2.71828f, 10}), (Vector3{1.235f, -2.718f, 10}));
}

}  // namespace game::world_controller_test
