/*
 * Tests the skydiving game from the layout of its course to the end of a match. The course tests
 * link two courses, so that what one spawns is copied to the other, as between host and guest. The
 * diver tests run on a real match session: the fixture brings the player into free fall over a
 * cleared course, and each test then moves the diver to the height or place it needs and runs
 * frames. Rivals exist only as records that are fed to the game's receiver. The remaining tests
 * cover equipment, its storage and a piece of scenery.
 */
#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "game/core/StorageManager.h"
#include "game/data/ItemManager.h"
#include "game/minigames/courserace/skydive/SkyDiveCharacter.h"
#include "game/minigames/courserace/skydive/SkyDiveGameController.h"
#include "game/minigames/courserace/skydive/SkyDiveScreens.h"
#include "support/MatchSession.h"
#include "support/Records.h"

namespace game::skydive {

constexpr float FRAME = 0.02f;

// ---- The course

class SkyDiveCourseTest : public testing::Test {
protected:
    ~SkyDiveCourseTest() override {
        for (const auto& course : {host, other}) course->object().DestroyNow();
    }
    static Ref<SkyDiveLevelCourse> MakeCourse() { return Templates::Instantiate<SkyDiveLevelCourse>("Games/SkyDive/Course"); }

    // Writes name and position of every placed object in course order, so that comparing two lists
    // compares kind, place and order at once.
    static std::vector<std::string> ListObjects(const SkyDiveLevelCourse& p_course) {
        std::vector<std::string> list;
        for (const auto& part : p_course.coursePartList)
            for (const auto& placed : part->spawnedObjects) list.push_back(Text(placed->objectName, " ", placed->object().position()));
        return list;
    }

    Ref<SkyDiveLevelCourse> host = MakeCourse(), other = MakeCourse();
};

TEST_F(SkyDiveCourseTest, IsTheSameForEverybody) {
    // Has to be connected before the host spawns, since the other course is filled by the copies
    // sent during the spawning.
    host->EventSendCoursePartCopy = Call<&SkyDiveLevelCourse::CopyCoursePart>(other.Get());
    host->SpawnFullLevelCourse();
    const auto objects = ListObjects(*host);
    EXPECT_GT(objects.size(), 50U);
    EXPECT_EQ(ListObjects(*other), objects);
    other->SpawnFullLevelCourse();  // as the new host
    EXPECT_EQ(ListObjects(*other), objects) << "a complete course stays";
}

TEST_F(SkyDiveCourseTest, SurvivesBadRecords) {
    const auto& part = *other->coursePartList.front();
    // An unknown part, an object that this part does not take, and positions below and above the
    // range: each record is dropped without placing anything.
    other->CopyCoursePart(999, 0, "Ring", false);
    other->CopyCoursePart(part.partID, 0, "StormCloud", false);
    other->CopyCoursePart(part.partID, -1, "Ring", false);
    other->CopyCoursePart(part.partID, 99, "Ring", false);
    EXPECT_TRUE(ListObjects(*other).empty());
    // Ten valid records still leave a single object. It sits at the lower end of the part.
    for (int i = 0; i < 10; ++i) other->CopyCoursePart(part.partID, 0, "Ring", false);
    EXPECT_EQ(part.spawnedObjects.size(), 1U) << "the last slot";
    EXPECT_EQ(part.spawnedObjects[0]->object().position().y, part.endPos->position().y);
}

TEST(SkyDiveCoursePartTest, SpreadsItsSlots) {
    auto& part = Make<SkyDiveCoursePart>(R"({
        "skydive::SkyDiveCoursePart": { "startPos": "Top", "endPos": "Bottom", "spawnPoints": "Points/*" },
        "/Top": { "at": [0, 100, 0] }, "/Bottom": {}, "/Points": { "/Point": { "at": [3, 7, 5], "repeat": { "copies": 4 } } },
    })");
    // Slots are spread evenly from the top at 100 down over the covered share. With 5 slots and
    // coverage 0.5 the step is 100 * 0.5 / 4 = 12.5. Coverage 2 gives steps of 50, and whatever
    // would fall below the part stays at 0. A middle spawn puts all slots at 50, and a single slot
    // stays at the top. The points supply only x and z, so their height of 7 has no effect.
    const struct {
        int slots;
        float coverage;
        bool isMiddle;
        std::vector<float> heights;
    } cases[] = {
        {5, 1, false, {100, 75, 50, 25, 0}},
        {5, 0.5f, false, {100, 87.5f, 75, 62.5f, 50}},
        {5, 2, false, {100, 50, 0, 0, 0}},
        {2, 1, true, {50, 50}},
        {1, 1, false, {100}},
    };
    for (const auto& [slots, coverage, isMiddle, heights] : cases) {
        part.itemsInPart = slots;
        part.partCoverage = coverage;
        part.isMidPartSpawn = isMiddle;
        for (int slot = 0; slot < slots; ++slot) EXPECT_EQ(part.GetSlotPosition(slot, 0), Vector3(3, heights[static_cast<std::size_t>(slot)], 5));
    }
    part.isUseListedPos = true;
    // Listed positions are taken in turn. With four points the index goes 0, 1, 2 and then back to
    // 0.
    for (const int point : {0, 1, 2, 0, 1}) EXPECT_EQ(part.GetRandomPlanePosition(), point) << "never the last one";
    part.isUseListedPos = false;
    part.isTakeOnePos = true;
    // The first pick is random, and the part then keeps to it.
    const int point = part.GetRandomPlanePosition();
    for (int i = 0; i < 20; ++i) EXPECT_EQ(part.GetRandomPlanePosition(), point);
    part.object().DestroyNow();
}

TEST(SkyDiveActionTest, IsCheckedForRange) {
    // For most actions the third field is checked against a limit of that action: 4 is good for
    // pwrup and 5 is not, and a score of 1234 passes where 10001 fails. A record without its
    // fields is refused too.
    const std::pair<const char*, bool> cases[] = {
        {"plyrmv||6|0|0", true},      {"plyrmv||9|0|0", false}, {"plyrmv||-1|0|0", false},   {"pwrup||4|0|0", true},
        {"pwrup||5|0|0", false},      {"hzrdht||3|0|0", false}, {"gmeovr", false},           {"gmeovr||1234|0|0", true},
        {"gmeovr||10001|0|0", false}, {"seteqp||0|0|0", true},  {"cpyprt|skip|4|0|1", true},
    };
    for (const auto& [text, isGood] : cases) ExpectRecord<GameActionDAO>(text, isGood);
}

// ---- Divers

// The local player falls from a height of 800 m.
class SkyDiveTest : public MatchSession {
protected:
    // The course is cleared once the fall has begun, so that a test meets only the objects it
    // places itself. EXPECT_TRUE is used because ASSERT_TRUE contains a return, which a
    // constructor does not allow.
    explicit SkyDiveTest(bool p_hasRival = false) : MatchSession("OrbitalJumpGame", p_hasRival) {
        game().StartMatch();
        EXPECT_TRUE(RunUntilState(Player_State::FREE_FALLING));
        RunFrames(60, FRAME);
        game().currentCourse->ClearCourse();
        diver().object().SetPosition({0, 800, 0});
        RunFrames(2, FRAME);
    }

    // Gives up after 600 frames, or 12 s, and then returns false. No frame runs if the diver is
    // already in the state.
    static bool RunUntilState(Player_State p_state) {
        constexpr int MAX_FRAMES = 600;
        for (int frame = 0; frame < MAX_FRAMES && diver().playerState != p_state; ++frame) Frame::Run(FRAME);
        return diver().playerState == p_state;
    }
    static SkyDiveGameController& game() { return dynamic_cast<SkyDiveGameController&>(*GameGateway::gameHandler->gameController); }
    static SkyDivePlayerController& diver() { return *game().mainPlayer; }
    // Positive on the way down.
    static float fallSpeed() { return -diver().playerLocomotion->player_rigidBody->velocity.y; }

    // Places the object 4 below the diver. At the usual speed of 30 that is reached in about 0.13
    // s, well within the 0.4 s that run here.
    static void Meet(const char* p_template) {
        Templates::Find(p_template)->Instantiate(diver().object().position() - Vector3{0, 4, 0}, {});
        RunFrames(20, FRAME);
    }
};

TEST_F(SkyDiveTest, PickUpsAndHazardsChangeTheFallForAWhile) {
    const float steering = diver().playerLocomotion->baseSteerSpeed;
    const struct {
        const char* object;
        // The expected fall speed, and the factor on the base steering speed. 30 is the normal
        // fall, so only SlowDown brakes it, while StormCloud takes the steering away altogether.
        float fall, steering;
    } cases[] = {{"SlowDown", 15, 1}, {"GlideUp", 30, 2}, {"Magnet", 30, 1}, {"Net", 30, 0.25f}, {"StormCloud", 30, 0}};
    for (const auto& [object, fall, factor] : cases) {
        SCOPED_TRACE(object);
        Meet(Text("Games/SkyDive/", object).c_str());
        EXPECT_NEAR(fallSpeed(), fall, 0.5);
        EXPECT_EQ(diver().playerLocomotion->currentSteerSpeed, steering * factor);
        // Less than one frame remains, so the effect ends within the next three frames without
        // waiting for its full time.
        diver().powerUpTimer = 0.01f;
        RunFrames(3, FRAME);
        EXPECT_NEAR(fallSpeed(), 30, 0.5);
        EXPECT_EQ(diver().playerLocomotion->currentSteerSpeed, steering);
        diver().object().SetPosition({0, 800, 0});
    }
}

TEST_F(SkyDiveTest, MagnetDrawsGemsFromAside) {
    SceneObject& gem = Templates::Find("Games/SkyDive/Gem")->Instantiate(diver().object().position() + Vector3{15, -20, 0}, {});
    diver().Activate_PowerUp(PowerUp_Name::MAGNETIZE);
    RunFrames(50, FRAME);
    EXPECT_FALSE(gem.isActive());
    // The gem starts 15 to the side, out of the diver's path, and has to be counted exactly once.
    EXPECT_EQ(diver().totalScore, diver().gemBaseScore);
}

TEST_F(SkyDiveTest, LandsOnceWithThePointsOfThePad) {
    // The fixture has cleared the course, so the landing pads have to be spawned again.
    game().currentCourse->SpawnFullLevelCourse();
    diver().object().SetPosition({26, 150, 130});
    ASSERT_TRUE(RunUntilState(Player_State::GLIDING)) << "the last chance opens it";
    diver().object().SetPosition({26, 8, 128});
    ASSERT_TRUE(RunUntilState(Player_State::LANDED));
    EXPECT_EQ(diver().totalScore, 500);
    // A second landing, even a bad one, must not change the score that the first one gave.
    diver().DoActionMove(Player_MoveAction::LAND_BAD);
    EXPECT_EQ(diver().totalScore, 500);
    RunFrames(100, FRAME);
    EXPECT_TRUE(game().isGameOver);
}

TEST_F(SkyDiveTest, WhoeverMissesTheIslandLandsInTheSea) {
    // Far to the side of the pads. Such a landing scores nothing but still has to end the game.
    diver().object().SetPosition({200, 150, 90});
    ASSERT_TRUE(RunUntilState(Player_State::GLIDING));
    diver().object().SetPosition({200, 5, 90});
    ASSERT_TRUE(RunUntilState(Player_State::LANDED));
    EXPECT_TRUE(Audio::IsPlaying("sky_land_bad"));
    EXPECT_TRUE(diver().landFailVFX->isPlaying());
    EXPECT_EQ(diver().totalScore, 0);
    RunFrames(100, FRAME);
    EXPECT_TRUE(game().isGameOver);
}

TEST_F(SkyDiveTest, LeavesNoLoopedSoundBehind) {
    diver().Activate_PowerUp(PowerUp_Name::GLIDE_UP);
    EXPECT_TRUE(Audio::IsPlaying("sky_player_falling"));
    game().CallDestroy();
    RunFrames(2, FRAME);
    for (const char* loop : {"sky_player_falling", "sky_player_speedincreaseloop"}) EXPECT_FALSE(Audio::IsPlaying(loop)) << loop;
}

class SkyDiveRivalTest : public SkyDiveTest {
protected:
    SkyDiveRivalTest() : SkyDiveTest(true) {}
};

TEST_F(SkyDiveRivalTest, NobodyWaitsForeverForARivalWhoNeverLands) {
    diver().LandPlayer(true);
    // 90 s after the player's landing the game still waits for the rival. After 100 s it ends
    // without one.
    RunFrames(4500, FRAME);
    EXPECT_FALSE(game().isGameOver);
    RunFrames(500, FRAME);
    EXPECT_TRUE(game().isGameOver);
}

TEST_F(SkyDiveRivalTest, OfTwoWithTheSameScoreTheLaterSlotComesFirst) {
    diver().LandPlayer(true);
    RunFrames(100, FRAME);
    // The rival reports a score of 0, the same as the player's. The tie puts the rival on top, and
    // the ranks still read 1st and 2nd.
    ReceiveFromRival(*game().syncGameAction, "gmeovr||0|0|0");
    RunFrames(150, FRAME);
    const auto& rows = dynamic_cast<SkyDiveViewController&>(*game().menus).completePanel->rankingSlots;
    ASSERT_EQ(rows.size(), 2U);
    EXPECT_EQ(rows[0]->lblRank->text, "1st");
    EXPECT_EQ(rows[0]->lblName->text, rival->name);
    EXPECT_EQ(rows[1]->lblRank->text, "2nd");
}

TEST_F(SkyDiveRivalTest, ARivalCannotFillTheAirWithNets) {
    // All the records arrive without a frame between them, so the limit has to work at once and
    // not wait for an update.
    for (int i = 0; i < 100; ++i) ReceiveFromRival(*game().syncGameAction, "pwrup||4|0|0");
    int nets = 0;
    for (const auto& hazard : SceneObject::FindAll<SkyDiveObject_Hazard>()) nets += hazard->hazard_ID == Hazard_ID::NET;
    EXPECT_EQ(nets, 1);
}

TEST_F(SkyDiveTest, WearsOnePieceOfEachKind) {
    SkyDiveCharacterController& gear = diver().gear();
    // The second helmet replaces the first and goes to the end of the list, behind the parachute.
    // The last two ids add nothing.
    for (const char* id : {"SkyDive_Helmet", "SkyDive_Parachute", "SkyDive_Helmet_Bowl", "Weapon_Popper", "Nothing"})
        gear.AddToEquipmentList(ItemManager::GetItem<AccessoriesVO>(id));
    ASSERT_EQ(gear.equipments.size(), 2U);
    EXPECT_EQ(gear.equipments[1]->id, "SkyDive_Helmet_Bowl");
}

TEST_F(SkyDiveTest, TheLastSavedGearStaysWhenAllIsTakenOff) {
    SkyDiveEquipmentPanel& panel = *dynamic_cast<SkyDiveViewController&>(*game().menus).equipmentPanel;
    const auto touch = [&](const char* p_item) {
        for (const auto& card : panel.itemContainer->GetAllInChildren<MinigameEquipmentItem>())
            if (card->item->id == p_item) return card->OnUIClickThis();
        // FAIL leaves only this lambda; the test itself goes on.
        FAIL() << p_item;
    };
    // Counts what is worn after a round trip through the storage, not what the panel showed
    // before.
    const auto saveAndLoad = [&] {
        panel.OnUIClickEquip();
        panel.LoadPicks();
        return panel.equippedItems.size();
    };
    panel.Show();
    touch("SkyDive_Helmet");
    EXPECT_EQ(saveAndLoad(), 1U);
    EXPECT_EQ(StorageManager::GetString("SDGeqpList"), "SkyDive_Helmet");
    panel.Show();
    // Touching a worn piece takes it off. Saving the empty selection leaves the stored helmet in
    // place, so loading brings it back. Only removing the saved equipment makes the next load come
    // out empty.
    touch("SkyDive_Helmet");
    EXPECT_TRUE(panel.equippedItems.empty());
    EXPECT_EQ(saveAndLoad(), 1U);
    SkyDiveEquipmentPanel::RemoveMainPlayerSavedEquipment();
    panel.LoadPicks();
    EXPECT_TRUE(panel.equippedItems.empty());
}

TEST(SkyDiveSceneryTest, ALittleCloudScattersWhenTheCameraFliesThroughIt) {
    SceneObject& camera = Templates::Find("World/DiveCamera")->Instantiate({0, 20, 0}, {});
    const SceneObject& puffs = *Templates::Find("Games/SkyDive/Wisp")->Instantiate({}, {}).Find("Puffs");
    RunFrames(20, FRAME);
    EXPECT_GT(puffs.localScale().x, 0.1f);
    // Moves the camera by 1 per frame from 20 above the cloud to 19 below it, so that it passes
    // right through the middle.
    for (float height = 20; height > -20; height -= 1) {
        camera.SetPosition({0, height, 0});
        Frame::Run(FRAME);
    }
    EXPECT_LT(puffs.localScale().x, 0.01f);
    ClearScene();
}

}  // namespace game::skydive
