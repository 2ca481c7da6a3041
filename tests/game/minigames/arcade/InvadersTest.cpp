/*
 * Plays a launched invaders round in small fixed frames and checks how the formation marches,
 * turns and lands, how missiles are limited and what ends a round. The fixture launches the game,
 * silences the enemies and starts the round, so a test that wants enemy shots has to turn them on
 * itself. The score tests need no scene: they work on managers over a data folder, and a second
 * manager or a hand-written file shows what is really stored and how it is read back.
 */
#include "engine/maths/Random.h"
#include "game/minigames/arcade/common/RecordFile.h"
#include "game/minigames/arcade/invaders/RiduVuzevodiGameScreens.h"
#include "support/ArcadeGame.h"

namespace game::arcade::invaders::test {

class InvadersTest : public ArcadeGame {
protected:
    InvadersTest() : game(Launch<RiduVuzevodiGameController>("RiduVuzevodiGame")) {
        play = game.object().GetInChildren<RiduVuzevodiGamePlayManager>();
        // Set before the round starts, so that no enemy shot can end a round in a test that does
        // not ask for shots.
        play->EnemyFireChance = 0;
        game.viewControl->OnUIClickStartGame();
    }

    float x() const { return play->enemiesList.front()->object().position().x; }
    // Runs frames of 0.01 s until the front enemy has moved and returns the time this took. The
    // exact comparison works because the formation stands still between two steps. It gives up
    // after 100 frames and then returns 1, which none of the expected values comes near. Results
    // are multiples of 0.01, hence the tolerance of 0.011 in the test.
    float SecondsToNextStep() const {
        const float before = x();
        int frames = 0;
        while (x() == before && frames < 100) {
            Frame::Run(0.01f);
            ++frames;
        }
        return static_cast<float>(frames) * 0.01f;
    }
    // Relies on a hit enemy leaving the list at once, so that the next pass finds another one at
    // the back. The front enemy, which x() watches, is the last to go.
    void Kill(std::size_t p_count) const {
        for (std::size_t i = 0; i < p_count; ++i) play->enemiesList.back()->missileHit();
    }

    RiduVuzevodiGameController& game;
    Ref<RiduVuzevodiGamePlayManager> play;
};

TEST_F(InvadersTest, TheMarchIsFasterWithEveryKillAndEveryWave) {
    // Its result is dropped on purpose: it ends in the middle of nowhere but on a step, so the
    // next call measures a whole interval.
    SecondsToNextStep();
    EXPECT_NEAR(SecondsToNextStep(), 0.35f, 0.011f);
    Kill(20);
    // No frame has run since the last step, so this is again a whole interval: 20 kills take it
    // from 0.35 s to 0.25 s.
    EXPECT_NEAR(SecondsToNextStep(), 0.25f, 0.011f);
    Kill(35);
    EXPECT_EQ(play->currentWave, 2);
    EXPECT_EQ(play->enemiesList.size(), 55u);
    // The 20 and 35 kills are the whole first wave of 55, worth 11 * 90 = 990 points.
    EXPECT_EQ(play->currentScore, 11 * (2 * 10 + 2 * 20 + 30));
    const float before = x();
    // The second wave starts a little faster than the first did, at 0.34 s instead of 0.35 s.
    EXPECT_NEAR(SecondsToNextStep(), 0.34f, 0.011f);
    EXPECT_NEAR(x() - before, 0.11f, 1e-4f);
}

TEST_F(InvadersTest, TheFormationTurnsAtTheEdgesAndEndsTheRoundWhenItLands) {
    const float top = play->enemiesList.back()->object().position().y;
    RunFrames(12 * 50, 0.02f);
    // In 12 seconds the formation has gone down once, by 0.25.
    EXPECT_NEAR(play->enemiesList.back()->object().position().y, top - 0.25f, 1e-4f);
    // Each enemy keeps its x, so the formation still has to reach an edge before it can go down
    // and land.
    for (const auto& enemy : play->enemiesList) enemy->object().SetPosition({enemy->object().position().x, -4.8f, 0});
    play->Player->object().SetPosition({0, -20, 0});  // out of the way
    for (int frame = 0; frame < 20 * 50 && play->isPlaying(); ++frame) Frame::Run(0.02f);
    EXPECT_FALSE(play->isPlaying());
    Kill(1);  // by a missile that is still in the air
    RunFrames(50, 0.02f);
    EXPECT_TRUE(game.viewControl->completePanel->isActive());
    // The hit after the end of the round must not pay, so the score stays at 0.
    EXPECT_EQ(game.object().GetInChildren<RiduVuzevodiGameOverManager>()->PlayerScoreLabel->text, "Score: 0");

    game.viewControl->OnUIClickReplayGame();
    EXPECT_TRUE(play->isPlaying());
    EXPECT_EQ(play->enemiesList.size(), 55u);
    EXPECT_TRUE(play->Player->object().isActive());
}

TEST_F(InvadersTest, AMissileHitsOneThingAndLeavesTheWayForTheNext) {
    auto& cannon = *play->Player;
    // Without the shield pieces the missiles have a free way to the enemies.
    for (const Ref<SceneObject>& shield : play->PlayerShields)
        for (const auto& piece : shield->children()) piece->SetActive(false);
    int shots = 0;
    for (int frame = 0; frame < 150; ++frame) {
        // The cannon has a single missile object that is used again. Its state must be read before
        // the call, since a shot is counted only if the missile was not flying already.
        const bool wasFlying = cannon.missile->object().isActive();
        cannon.fireMissile(false);
        shots += !wasFlying;
        Frame::Run(0.02f);
    }
    EXPECT_GT(shots, 2);
    EXPECT_LT(shots, 8);
    // One shot removes one enemy at most, so with 5 shots at least 50 must be left.
    EXPECT_GE(play->enemiesList.size(), 55u - static_cast<std::size_t>(shots));
    EXPECT_LT(play->enemiesList.size(), 55u);
}

TEST_F(InvadersTest, NoMoreThanTenShotsAreInTheAirAndOneOfThemEndsTheRound) {
    Random::Seed(3);
    play->EnemyFireChance = 100;
    play->EnemyFireDelay = 0;
    SceneObject& cannon = play->Player->object();
    const Vector3 place = cannon.position();
    // Away from the shots, the cannon survives while the missiles in the air are counted; it is
    // put back afterwards to be hit.
    cannon.SetPosition({0, -20, 0});
    int most = 0;
    for (int frame = 0; frame < 300; ++frame) {
        Frame::Run(0.02f);
        most = std::max(most, play->pools->Of(*play->EnemyMissilePrefab).activeCount());
    }
    EXPECT_EQ(most, 10);
    EXPECT_TRUE(play->isPlaying());
    cannon.SetPosition(place);
    RunFrames(60 * 50, 0.02f);
    EXPECT_FALSE(play->isPlaying());
}

// ---- High scores

class InvadersScoresTest : public testing::Test {
protected:
    std::string path() const { return dataFolder.path() + "/gamedata.dat"; }
    DataFolder dataFolder;
};

TEST_F(InvadersScoresTest, ResultsAreEnteredInOrderAndKept) {
    RiduVuzevodiGameHighScoreDataManager scores;
    scores.Load();
    // A place of -1 means that the result did not make the list. 100 enters at 5, and 900 at the
    // top then pushes it down to 6, where the stored list is checked below.
    const std::pair<int, int> cases[] = {{100, 5}, {40, -1}, {60, -1}, {65, 9}, {900, 0}};  // a new score is placed below equal ones
    for (const auto& [score, place] : cases) EXPECT_EQ(scores.AddScore("Zoë [ff0000]", score, 2), place) << score;

    // A second manager has only the file to go by, so this shows that AddScore saves without a
    // further call.
    RiduVuzevodiGameHighScoreDataManager stored;
    stored.Load();
    ASSERT_EQ(stored.highScores.size(), 10u);
    EXPECT_EQ(stored.highScores[0].initials, "Zoë [ff0000]");
    EXPECT_EQ(stored.highScores[0].wave, 2);
    EXPECT_EQ(stored.highScores[6].score, 100);
}

TEST_F(InvadersScoresTest, DamagedFilesGiveTheFirstResultsAgain) {
    const std::string whole =
        WriteRecords("Score", {{{"initials", "ANN"}, {"score", 7000}, {"wave", 3}}, {{"initials", "BOB"}, {"score", 6000}, {"wave", 3}}});
    EXPECT_EQ(ReadRecords(whole).at(1).Get<std::string>("initials"), "BOB");
    // Wherever the data is cut off, reading must throw instead of returning the records read so
    // far.
    for (std::size_t length = 0; length < whole.size(); ++length) EXPECT_THROW(ReadRecords(whole.substr(0, length)), DataError) << length;

    std::string listsInLists = whole.substr(0, 17);
    // The length of 15 is given because the text contains zero bytes, at the first of which a
    // string made from the pointer alone would end.
    for (int i = 0; i < 500'000; ++i) listsInLists += std::string("\7\1\0\0\0\0\1\0\0\0\1\0\0\0\1", 15);
    // Apart from broken data there is a well-formed file with records of another kind, which must
    // be refused as well.
    for (const std::string& content :
         {std::string(), whole.substr(0, 90), WriteRecords("Door", {{{"width", 3}}}), std::string(5000, '\5'), listsInLists}) {
        Files::Write(path(), content);
        RiduVuzevodiGameHighScoreDataManager scores;
        scores.Load();
        ASSERT_EQ(scores.highScores.size(), 10u);
        EXPECT_EQ(scores.highScores[0].score, 500);
    }
}

TEST_F(InvadersScoresTest, InitialsAreEditedSignBySign) {
    RiduVuzevodiGameHighScoreDataManager scores;
    scores.Load();
    scores.UpdateLetter(1);  // without a new result
    const auto place = static_cast<std::size_t>(scores.AddScore("___", 450, 1));
    scores.UpdateLetter(1);
    // Going back from the first sign wraps around to the last. The signs form a ring too: from "_"
    // one step forward gives "A" and one step back gives "$", which makes "A_$".
    scores.NewScoreNdxDir(-1);
    scores.UpdateLetter(-1);
    scores.NewScoreDone();
    EXPECT_EQ(scores.highScores[place].initials, "A_$");
    scores.UpdateLetter(1);
    EXPECT_EQ(scores.highScores[place].initials, "A_$");
}

TEST_F(InvadersScoresTest, FilesStayInTheDataFolder) {
    const std::vector<Table> records{{{"score", 1}}};
    // The name points two folders up. Saving and loading must both turn it into the same place
    // inside the data folder, or the record would not be found again.
    SaveRecords("../../escaped.dat", "Score", records);
    EXPECT_EQ(LoadRecords("../../escaped.dat")->size(), 1u);
    EXPECT_EQ(Files::List(dataFolder.path()).size(), 1u);
}

}  // namespace game::arcade::invaders::test
