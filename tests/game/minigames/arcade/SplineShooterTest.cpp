/*
 * Tests the arcade spline shooter in three layers: path geometry and the travellers that follow
 * it, whole rounds of the game, and the stored score tables. The path tests turn a path into text
 * and compare that, so a failure shows the points themselves. The game tests launch the game,
 * start a round and then call hits on the play logic directly, with frames run in between for
 * whatever takes time. Hits take effect within the call, while arriving, coming back to life and
 * the end panels need frames. The score tests read tables back after storing them, damaged ones
 * included.
 */
#include "engine/data/Files.h"
#include "engine/data/StoredSettings.h"
#include "game/core/StorageManager.h"
#include "game/minigames/arcade/splineshooter/QuorvexGameController.h"
#include "game/minigames/arcade/splineshooter/zwlib/ZWHighScores.h"
#include "support/ArcadeGame.h"

namespace game::arcade::splineshooter::test {

// ---- Paths

class SplinePathTest : public testing::Test {
protected:
    // Travellers made by a test stay in the scene, so it is emptied before the next test starts.
    ~SplinePathTest() override { ClearScene(); }

    // Rounds to two decimals, so that float noise does not fail a comparison, and leaves out z. An
    // empty list gives an empty text.
    static std::string Describe(const std::vector<Vector3>& p_points) {
        std::string text;
        for (const Vector3& point : p_points) text += Text(text.empty() ? "" : " ", Round(point.x * 100) / 100, ",", Round(point.y * 100) / 100);
        return text;
    }
};

// The number after the end points counts steps and not points: 4 steps from 0 to 2 give five
// points, 0.5 apart. The next segment begins at 2,0, where the last one ended, and that point must
// come out once.
TEST_F(SplinePathTest, FlattensItsSegmentsIntoPointsWithoutRepeatingTheJunctions) {
    const auto points = [](const auto& p_add) {
        ZWPathData path;
        p_add(path);
        return Describe(path.GetAllPathPoints());
    };
    EXPECT_EQ(points([](ZWPathData&) {}), "");
    EXPECT_EQ(points([](ZWPathData& p_path) {
                  p_path.AddStraightSegment({}, {2, 0}, 4);
                  p_path.AddStraightSegment({2, 0}, {2, 1}, 2);
                  p_path.AddFixedSegment({{2, 1}, {5, 5}});
              }),
              "0,0 0.5,0 1,0 1.5,0 2,0 2,0.5 2,1 5,5");
    // The end points come first and the two control points after them. Halfway, y is 3/8 * 4 + 3/8
    // * 4 = 3 and x is 3/8 * 4 + 1/8 * 4 = 2.
    EXPECT_EQ(points([](ZWPathData& p_path) { p_path.AddBezierSegment({}, {4, 0}, {0, 4}, {4, 4}, 2); }), "0,0 2,3 4,0");
    EXPECT_EQ(points([](ZWPathData& p_path) { p_path.AddCatMulSegment({1, 0}, {2, 0}, {0, 0}, {3, 0}, 4, 0); }), "1,0 1.25,0 1.5,0 1.75,0 2,0");
    // Neighbouring points are equal here, so the distance between them is zero. A spline that
    // spaces its points by distance can divide zero by zero in this case, and the NaN would spread
    // to whatever follows the path.
    for (const Vector3& point : ZWSplineUtils::CatmulRomSpline2D({1, 0}, {1, 0}, {2, 2}, {2, 2}, 5, 0.5f)) EXPECT_TRUE(std::isfinite(point.length()));
}

TEST_F(SplinePathTest, EditorsAddMoveAndDeleteItsPoints) {
    ZWPathData path;
    // An empty path has no last segment to continue from, so nothing is added and the caller gets
    // null.
    EXPECT_EQ(path.AddPointFromLastSegment({1, 1}), nullptr);
    path.AddStraightSegment({4, 0}, {0, 0}, 1, true);  // the first segment is reversed
    path.AddPointFromLastSegment({4, 4});
    path.AddPointFromFirstSegment({-4, 0});
    EXPECT_EQ(Describe(path.GetAllPathPoints()), "-4,0 0,0 4,0 4,4");
    // After the two additions the segments are -4,0 to 0,0, then 0,0 to 4,0, then 4,0 to 4,4. The
    // given point is 0.2 away from 4,0, within the reach of 0.5, so the segments 1 and 2 share it.
    EXPECT_EQ(path.GetSegmentsSharingPoint({4, 0.2f}, 0.5f), (std::vector<int>{1, 2}));
    // Deleting a junction joins its two neighbours, here 0,0 and 4,4, while deleting the end at
    // -4,0 drops a segment. Of three segments one is left, with index 0, so index 1 gives null.
    EXPECT_TRUE(path.DeletePoint({4, 0.2f}));
    EXPECT_EQ(Describe(path.GetAllPathPoints()), "-4,0 0,0 4,4");
    EXPECT_TRUE(path.DeletePoint({-4, 0}));
    EXPECT_FALSE(path.DeletePoint({9, 9}));
    EXPECT_EQ(path.SegmentCount(), 1);
    EXPECT_EQ(path.GetSegment(1), nullptr);
}

// The path is laid from where the traveller stands: the point 1,0 means 6,5 for one that starts at
// 5,5, or 4,5 when x is mirrored. The path is 2 long and takes two seconds. In the third second
// STOP stays at the end, while REVERSE is halfway back and must not have reported a second end.
TEST_F(SplinePathTest, TravellersFollowAPathFromWhereTheyAre) {
    const auto path = std::make_shared<ZWPathData>();
    path->AddFixedSegment({{0, 0}, {1, 0}, {1, 0}, {1, 1}});  // the second and the third point are equal
    struct Case {
        ZWPathTravellerEndpointBehaviors behavior;
        bool isMirrored;
        Vector3 after1, after2, after3;  // seconds
    };
    using enum ZWPathTravellerEndpointBehaviors;
    for (const Case& each :
         {Case{STOP, false, {6, 5}, {6, 6}, {6, 6}}, Case{STOP, true, {4, 5}, {4, 6}, {4, 6}}, Case{REVERSE, false, {6, 5}, {6, 6}, {6, 5}}}) {
        auto& traveller = MakeAt("Traveller", {5, 5}).Add<ZWPathTraveller>();
        int ends = 0;
        traveller.EndpointBehavior = each.behavior;
        traveller.endpointCallback = [&](ZWPathTraveller&) { ++ends; };
        traveller.SetPathMirror(each.isMirrored, false);
        traveller.Play(path);
        for (const Vector3& place : {each.after1, each.after2, each.after3}) {
            RunFrames(100, 0.01f);
            EXPECT_LT(Distance(traveller.object().position(), place), 0.05f) << ToText(traveller.object().position());
        }
        EXPECT_EQ(ends, 1);
        EXPECT_EQ(traveller.IsMoving(), each.behavior == REVERSE);
    }
}

// ---- The game

class SplineShooterTest : public ArcadeGame {
protected:
    // The member game is declared before play and so is set first, which the reference taken from
    // it relies on.
    SplineShooterTest() : game(Launch<QuorvexGameController>("QuorVexGame")), play(*game.gamePlayLogic) { game.viewControl->EventStartGame(); }

    static void Wait(float p_seconds) { RunFrames(static_cast<int>(p_seconds * 30), 1 / 30.f); }
    // Searches the scene again on each call, so enemies that were shot are missing from the next
    // result. The last one is a jelly worth 100 points, which several tests count on.
    auto enemies() const { return play.EnemiesContainerLogic->object().GetAllInChildren<EnemyLogicController>(); }
    // The hit on the last enemy raises the wave number within the call. The loop therefore ends
    // before it asks an empty list for its first enemy.
    void Clear() const {
        const int wave = play.wave;
        while (play.wave == wave) play.MissileHit(enemies().front()->object());
    }
    // A lost ship is followed by a time in which hits do not count. Ending that time first lets
    // ships be lost one after another without running frames.
    void LoseShip() const {
        play.playerLogic->IsInvincible = false;
        play.PlayerHit();
    }

    QuorvexGameController& game;
    GamePlayLogic& play;
};

TEST_F(SplineShooterTest, TheNextWaveIsFasterAndComesOnceTheFormationIsGone) {
    play.MissileHit(enemies().front()->object());  // the enemy is not visible yet
    EXPECT_EQ(play.score, 0);
    Wait(2);
    // The early hit neither scored nor removed an enemy. The 52 are made up of 24, 20 and 8 of
    // three kinds, worth 7800 points together.
    ASSERT_EQ(enemies().size(), 52u);
    // Copied as numbers, because the enemies they are read from are gone by the time the second
    // wave is compared with them.
    const float delay = enemies().back()->MoveDelay, speed = enemies().back()->object().Get<ZWPathTraveller>()->MoveSpeed;
    EXPECT_EQ(delay, 3);

    Clear();
    EXPECT_EQ(play.wave, 2);
    EXPECT_EQ(play.score, 24 * 100 + 20 * 150 + 8 * 300);
    EXPECT_EQ(play.HighScoreLabelValue->text, ToText(play.score));
    Wait(2);
    ASSERT_EQ(enemies().size(), 52u);
    EXPECT_FLOAT_EQ(enemies().back()->MoveDelay, delay * 0.75f);
    EXPECT_FLOAT_EQ(enemies().back()->object().Get<ZWPathTraveller>()->MoveSpeed, speed * 1.1f);
}

TEST_F(SplineShooterTest, TheFormationArrivesWholeOnASlowDevice) {
    // Four seconds in steps of 0.2. A movement that adds speed times step would overshoot with
    // steps this long, so the check is for exactly 0.
    RunFrames(20, 0.2f);
    EXPECT_EQ(play.EnemiesContainerLogic->object().position().y, 0);
}

TEST_F(SplineShooterTest, TwoMissilesInOneStepScoreOnce) {
    Wait(2);
    SceneObject& jelly = enemies().back()->object();
    // No frame runs between the two hits, as when two missiles touch the same enemy in one physics
    // step. The second must find it already counted.
    for (int i = 0; i < 2; ++i) play.MissileHit(jelly);
    EXPECT_EQ(play.score, 100);
    EXPECT_EQ(enemies().size(), 51u);
}

TEST_F(SplineShooterTest, EnemiesFlyTheirPathAndComeBack) {
    Wait(2);
    const Ref<EnemyLogicController> jelly = enemies().back();
    const auto distance = [&] { return Distance(jelly->object().localPosition(), jelly->startLocalPosition); };
    play.GodMode = true;
    float farthest = 0;
    // The distance is near zero at the start too, so the loop may stop only once the enemy has
    // been more than 1 away. It gives up after ten seconds.
    for (int frame = 0; frame < 10 * 30 && (farthest < 1 || distance() > 0.1f); ++frame) {
        Wait(1 / 30.f);
        farthest = std::max(farthest, distance());
    }
    EXPECT_GT(farthest, 5);
    EXPECT_LT(distance(), 0.1f);
}

// The rammer is destroyed with the ship and still pays its 100 points. The second hit meets a dead
// ship and the third, after 1.5 seconds, one that is back but invincible, so neither costs a ship.
// After 4.5 seconds the protection is over, and the ship must not be left hidden by its blinking.
TEST_F(SplineShooterTest, AHitCostsOneShipAndThenNoneForFourSeconds) {
    Wait(2);
    SceneObject& rammer = enemies().back()->object();
    play.PlayerHit(&rammer);
    play.EnemiesContainerLogic->object().DestroyChildren();  // so that nothing else hits the ship
    EXPECT_EQ(play.ship_count, 2);
    EXPECT_EQ(play.score, 100);
    play.PlayerHit();
    EXPECT_TRUE(play.playerLogic->isDead);
    Wait(1.5f);
    EXPECT_FALSE(play.playerLogic->isDead);
    play.PlayerHit();
    EXPECT_EQ(play.ship_count, 2);
    Wait(3);
    EXPECT_FALSE(play.playerLogic->IsInvincible);
    EXPECT_TRUE(play.playerLogic->look->isActive());
}

// The ships are lost right after the wave number rose to 2, while that wave is still on its way.
// Its arrival must not bring enemies or set the state back to playing, and the score table follows
// some time after the end panel.
TEST_F(SplineShooterTest, ARoundThatIsLostWhileAWaveArrivesStaysLost) {
    Wait(2);
    Clear();
    while (!play.IsGameOver()) LoseShip();
    const int score = play.score;
    Wait(1);
    EXPECT_EQ(play.gameMode, GAME_MODE::GAME_OVER);
    EXPECT_TRUE(game.viewControl->completePanel->isActive());
    EXPECT_FALSE(play.Highscore->isActive());
    Wait(20);
    EXPECT_TRUE(enemies().empty());
    EXPECT_TRUE(play.Highscore->isActive());
    EXPECT_EQ(play.wave, 2);
    EXPECT_EQ(HighscoreController::GetHighScore(), score);
}

TEST_F(SplineShooterTest, KeepsTheTenBestScores) {
    PlayerManager::playerData()->name = "";
    PlayerManager::playerData()->username = "zoe_1";
    // Eleven scores for ten places push out the 100. The name is empty, so the username is stored
    // instead.
    for (int i = 1; i <= 11; ++i) game.highscoreController->SetScore(i * 100);
    PlayerManager::playerData()->name = "Zoë";
    // An equal score goes below the older one: the 500 of zoe_1 keeps index 6 and the new one gets
    // index 7. That pushes out the 200, so 300 is the last.
    game.highscoreController->SetScore(500);
    game.highscoreController->SetScore(200);  // not better than the last one
    const std::vector<Score> scores = HighscoreController::GetScores();
    ASSERT_EQ(scores.size(), 10u);
    EXPECT_EQ(scores[0].Points, 1100);
    EXPECT_EQ(scores[6].Name, "zoe_1");
    EXPECT_EQ(scores[7].Name, "Zoë");
    EXPECT_EQ(scores[9].Points, 300);

    // Text that is cut off, a list at the top, an entry without points and scores that are no
    // list. Each must read as an empty table, and the next score must be stored as usual.
    for (const char* damaged : {"{", "[]", R"({"Scores":[{"Name":"A"}]})", R"({"Scores":7})"}) {
        HighscoreController::SaveHighScore(damaged);
        EXPECT_EQ(HighscoreController::GetHighScore(), 0) << damaged;
    }
    game.highscoreController->SetScore(50);
    game.highscoreController->SetScore(0);
    EXPECT_EQ(HighscoreController::GetHighScore(), 50);
    EXPECT_EQ(HighscoreController::GetScores().size(), 2u);
}

// The entry of Mira is in both tables and must appear once. The second reading shows that joining
// does not add the entries again.
TEST_F(SplineShooterTest, TheTableOfAProfileJoinsThatOfTheDevice) {
    HighscoreController::SaveHighScore(R"({"Scores":[{"Name":"Mira","Points":300}]})");
    StorageManager::SetString(HighscoreController::HIGHSCORE_PREF, R"({"Scores":[{"Name":"Theo","Points":500},{"Name":"Mira","Points":300}]})");
    for (int i = 0; i < 2; ++i) {
        const std::vector<Score> scores = HighscoreController::GetScores();
        ASSERT_EQ(scores.size(), 2u);
        EXPECT_EQ(scores[0].Name, "Theo");
    }
}

// ---- High scores with initials

TEST(SplineScoresTest, KeepsTheBestScoresInAFile) {
    const DataFolder dataFolder;
    ZWHighScoresManager scores;
    scores.DefaultScoreList = {{.HighScore = 300, .Initials = "ANN"}, {.HighScore = 100, .Initials = "BOB"}};
    // A missing file gives false in both cases; the flag decides whether the default list is used
    // in its place.
    EXPECT_FALSE(scores.LoadHighScores("scores.dat", false));
    EXPECT_EQ(scores.GetHighestScore(), 0);
    EXPECT_FALSE(scores.LoadHighScores("scores.dat", true));
    scores.SetMaximumScoresCount(3);
    // The list starts as 300, 100 with room for three. 300 goes below its equal, 100 does not beat
    // the last of the full list, 101 replaces it, and 400 goes to the top, leaving 400, 300, 300.
    const std::pair<int, int> cases[] = {{300, 1}, {100, -1}, {101, 2}, {400, 0}};
    for (const auto& [score, place] : cases) {
        EXPECT_EQ(scores.IsHighScore(score), place >= 0) << score;
        EXPECT_EQ(scores.AddNewScore(score), place) << score;
    }
    scores.SaveHighScores("scores.dat");

    // A second manager knows nothing but what the file holds. ANN at index 1 shows that the older
    // 300 stayed ahead of the new one.
    ZWHighScoresManager stored;
    EXPECT_TRUE(stored.LoadHighScores("scores.dat", false));
    ASSERT_EQ(stored.HighScoresList.size(), 3u);
    EXPECT_EQ(stored.HighScoresList[1].Initials, "ANN");
    EXPECT_EQ(stored.HighScoresList[0].Timestamp, scores.HighScoresList[0].Timestamp);
    Files::Write(Files::dataFolder + "/damaged.dat", "scores");
    // A file that cannot be read must leave the loaded list as it was, whereas a stored empty list
    // is valid and replaces it.
    EXPECT_FALSE(stored.LoadHighScores("damaged.dat", false));
    EXPECT_EQ(stored.HighScoresList.size(), 3u);
    ZWHighScoresManager().SaveHighScores("none.dat");
    EXPECT_TRUE(stored.LoadHighScores("none.dat", false));
    EXPECT_TRUE(stored.HighScoresList.empty());
    stored.SetMaximumScoresCount(0);
    EXPECT_EQ(stored.AddNewScore(9000), -1);
}

}  // namespace game::arcade::splineshooter::test
