/*
 * Tests the endless runner by generating long stretches of its path, by letting a bot play, and by
 * putting the runner on chosen pieces. Start launches a game and takes the references that the
 * helpers use, so a test calls it again for a fresh round. Step runs one frame with or without a
 * tap, and PiecesFrom lists the path ahead for the checks. Frequencies and score have to be set
 * before TakeUpBehind, since they shape the pieces that are laid from then on. The last two tests
 * cover the share screen and the daily reward, and set up their own surroundings.
 */
#include <algorithm>
#include <cmath>
#include <set>

#include "engine/data/StoredSettings.h"
#include "engine/data/Time.h"
#include "engine/input/Input.h"
#include "engine/maths/Random.h"
#include "game/core/StorageManager.h"
#include "game/minigames/arcade/templerunner/ZidaraZavidoGameController.h"
#include "game/minigames/arcade/templerunner/screens/UIManager.h"
#include "support/ArcadeGame.h"

namespace game::arcade::templerunner::test {

class TempleRunnerTest : public ArcadeGame {
protected:
    TempleRunnerTest() { Start(); }

    // The references belong to the game that was launched last. A test that keeps its own copy
    // across a call would look at the old round.
    void Start() {
        game = &Launch<ZidaraZavidoGameController>("PlanetEscapeGame");
        manager = game->gameManager;
        runner = manager->playerController;
        path = manager->path;
    }

    // The key is released after the frame, so two calls with true in a row are two taps and not
    // one long press. The bot works out speeds from this frame time, so both have to change
    // together.
    static void Step(bool p_isPressed = false) {
        Input::PressKey(KeyCode::SPACE, p_isPressed);
        Frame::Run(1 / 30.f);
        Input::PressKey(KeyCode::SPACE, false);
    }

    // Returns the pieces of the path from that distance on.
    std::vector<const PathPiece*> PiecesFrom(float p_distance) const {
        std::vector<const PathPiece*> pieces;
        // The path runs towards positive x and z only, so x + z of a piece is its distance along
        // the path. Asking again 0.1 further on gives the following piece. At the end of the path
        // the same piece comes back, which ends the loop.
        for (const PathPiece* piece = nullptr; pieces.empty() || piece != pieces.back(); p_distance = piece->place.x + piece->place.z + 0.1f) {
            if (piece) pieces.push_back(piece);
            // The point lies far beside the path, but its x + z is the wanted distance.
            piece = &path->Next({-1000, 0, 1000 + p_distance});
        }
        return pieces;
    }
    // No piece at all means a gap and counts as unsafe. Slime counts as unsafe too, although it
    // does not kill by itself.
    static bool isSafe(const PathPiece* p_piece) {
        return p_piece &&
               (p_piece->itemType == ItemType::Ground || p_piece->itemType == ItemType::LastGround || p_piece->itemType == ItemType::Stair);
    }

    Ref<ZidaraZavidoGameController> game;
    Ref<GameManager> manager;
    Ref<PlayerController> runner;
    Ref<PathGenerator> path;
};

// Two hazards in a row are the limit, and a corner needs firm ground on both sides. Each round of
// the loop moves 50 further and checks what lies ahead from there, with a fixed seed so that a
// failure can be repeated.
TEST_F(TempleRunnerTest, LegsAreSafeAtTheirEndsAndNeverHaveThreeHazardsInARow) {
    Random::Seed(3);
    path->trapFrequency = path->obstacleFrequency = path->hiddenGroundFrequency = 0.4f;
    int legs = 0;
    for (float way = 0; way < 5000; way += 50) {
        path->TakeUpBehind({0, 0, way});
        const auto pieces = PiecesFrom(way);
        int steps = -1, hazards = 0;  // since the last corner; -1 before the first one
        for (std::size_t i = 1; i < pieces.size(); ++i) {
            const PathPiece &last = *pieces[i - 1], &piece = *pieces[i];
            // Missing ground has no piece and shows only as distance: two pieces that are three
            // ground sizes apart have 2 gaps between them. The height is left out, so that stairs
            // do not add to it.
            const int gaps = static_cast<int>(std::lround(Distance(last.place.flat(), piece.place.flat()) / PathGenerator::GROUND_SIZE)) - 1;
            // Counts the hazards directly before this piece. A trap, a gap and another trap give
            // 1, then 1 + 1 = 2, and with the trap itself 3, which fails. A safe last piece starts
            // the count again from the gaps.
            hazards = gaps + (isSafe(&last) ? 0 : hazards);
            ASSERT_LE(hazards + !isSafe(&piece), 2) << "at " << ToText(piece.place);
            if (!isSafe(&piece)) ++hazards;
            const bool isAtEnd = last.itemType == ItemType::LastGround || piece.itemType == ItemType::LastGround;
            ASSERT_TRUE(!isAtEnd || (gaps == 0 && isSafe(&last) && isSafe(&piece))) << "at " << ToText(piece.place);
            // Gaps count as ground of the leg. The closing corner is counted as well, hence the 1
            // taken off below: five places between two corners give 6 steps.
            if (steps >= 0) steps += 1 + gaps;
            if (piece.itemType != ItemType::LastGround) continue;
            if (steps >= 0) {
                ++legs;
                EXPECT_TRUE(steps - 1 >= path->minGroundNumber && steps - 1 <= path->maxGroundNumber) << steps;
            }
            steps = 0;
        }
    }
    // Without this the test would also pass if the path had no corners to check.
    EXPECT_GT(legs, 100);
}

// Each 10 points add one kind, so the found set must equal the expected one exactly: a kind that
// comes too early fails as well as one that is missing. The torus comes after the other five, at
// 50 points.
TEST_F(TempleRunnerTest, AHigherScoreBringsMoreKindsOfTraps) {
    path->trapFrequency = 1;
    std::set<ItemType> expected;
    float way = 0;
    for (const ItemType next : {ItemType::SpeedDownTrap, ItemType::ThornTrap, ItemType::FireTrap, ItemType::IceTrap, ItemType::SawTrap}) {
        expected.insert(next);
        std::set<ItemType> found;
        for (int i = 0; i < 20; ++i) {
            // The way only grows, also from one kind to the next, because the path is not laid
            // again behind the runner. The first of the 20 stretches is not counted, as it can
            // hold pieces laid before the score rose.
            path->TakeUpBehind({0, 0, way += 100});
            for (const PathPiece* piece : PiecesFrom(way))
                if (!isSafe(piece) && i > 0) found.insert(piece->itemType);
        }
        found.erase(ItemType::Obstacle);
        EXPECT_EQ(found, expected) << "at " << manager->scoreManager->Score();
        EXPECT_TRUE(SceneObject::FindAll<TorusTrapController>().empty());
        manager->scoreManager->AddScore(10);
    }
    bool isTorusFound = false;
    for (int i = 0; i < 20; ++i) {
        path->TakeUpBehind({0, 0, way += 100});
        isTorusFound |= !SceneObject::FindAll<TorusTrapController>().empty();
    }
    EXPECT_TRUE(isTorusFound);
}

// A bot that never misses a corner, and knows what comes next.
class TempleRunnerBotTest : public TempleRunnerTest {
protected:
    // Decides the tap for the coming frame. It has to be called once per frame, since the speed is
    // the change in height since the last call times 30 frames per second.
    bool ShouldPress() {
        const Vector3 place = runner->object().position();
        const float height = place.y - runner->groundHeight(), speed = (height - lastHeight) * 30;
        lastHeight = height;
        if (manager->gameState() == GameState::Paused) return true;
        // Negative values are before the corner, so the tap comes from 0.3 units before its middle
        // onwards.
        if (const PathPiece* corner = runner->WaitingCorner()) return Dot(place - corner->place, runner->movingDirection) > -0.3f;
        // With a piece underfoot the bot jumps for a bullet closer than 4 units or for a hazard
        // 0.7 ahead. Without one it is in the air, and the rest decides about the second jump.
        if (runner->PieceAhead(0)) {
            for (const auto& bullet : SceneObject::FindAll<BulletController>())
                if (Distance(bullet->object().position(), place) < 4) return true;
            return !isSafe(runner->PieceAhead(0.7f));
        }
        // Solves height + speed * t - gravity * t * t / 2 = 0 for the time of landing and looks up
        // the piece there. From a height of 2.5 with no speed and a gravity of 20 that is
        // sqrt(100) / 20 = 0.5 seconds. A height below the ground counts as 0, which keeps the
        // root real.
        const auto landing = [&](float p_speed) {
            const float seconds = (p_speed + std::sqrt(p_speed * p_speed + 2 * runner->gravity * std::max(0.f, height))) / runner->gravity;
            return path->At(place + runner->movingDirection * (seconds * runner->maxMovingSpeed));
        };
        // The second jump is saved until the runner falls towards something unsafe. It is used
        // when it would end on safe ground, or below a height of 0.5, where waiting longer no
        // longer helps.
        return speed < 0 && !isSafe(landing(speed)) && (isSafe(landing(runner->maxJumpForce)) || height < 0.5f);
    }

    float lastHeight = 0;
};

TEST_F(TempleRunnerBotTest, GetsFarWithTheFireballAlwaysBehindIt) {
    int points = 0;
    for (std::uint64_t seed = 1; seed <= 10; ++seed) {
        Random::Seed(seed);
        // The constructor has already launched the game for the first seed.
        if (seed > 1) Start();
        game->viewControl->OnUIClickStartGame();
        // At most 100 seconds for each seed. Dying is allowed, as the points of the ten runs are
        // added up, but the fireball must stay within 15 units in every frame.
        for (int frame = 0; frame < 3000 && !runner->isDead; ++frame) {
            Step(ShouldPress());
            const float behind = Distance(runner->object().position(), manager->fireBall->object().position());
            ASSERT_LT(behind, 15) << "with seed " << seed << " after " << frame << " frames";
        }
        points += manager->scoreManager->Score();
        // Pieces that are taken up have to be used again; if they were not, the number of objects
        // would grow with the length of the run.
        EXPECT_LT(path->pools->object().children().size(), 220u);
    }
    EXPECT_GT(points, 250);
}

class TempleRunnerRulesTest : public TempleRunnerTest {
protected:
    TempleRunnerRulesTest() {
        game->viewControl->OnUIClickStartGame();
        // A lesson that is not yet learned pauses the game until a tap, and the steps below never
        // tap.
        for (const char* lesson : {"turn", "jump", "double_jump"}) StorageManager::SetBool(Text("zidaraZavidoTutorial_", lesson), true);
        while (!runner->isFollowed) Step();
    }
    // Moves the runner far along the path, to a piece of that kind, where all kinds of traps appear.
    void PutOn(ItemType p_kind) const {
        path->trapFrequency = path->obstacleFrequency = 0.3f;
        // At 40 points the saw, the last of the five kinds, has joined the others.
        manager->scoreManager->AddScore(40);
        for (float way = 500;; way += 50) {
            path->TakeUpBehind({0, 0, way});
            const auto pieces = PiecesFrom(way);
            const auto found = std::ranges::find_if(pieces, [&](const PathPiece* p_piece) { return p_piece->itemType == p_kind; });
            if (found == pieces.end()) continue;
            // The direction has to change with the place. With the old one the runner would leave
            // a piece of a leg that runs the other way at its side.
            runner->movingDirection = (*found)->direction;
            return runner->object().SetPosition((*found)->place);
        }
    }
};

// Four frames are enough to touch what is on the piece, and too few to run off the corner that
// LastGround stands for. A dead runner ends the round, so every case gets a new game; the lessons
// stay learned in the profile.
TEST_F(TempleRunnerRulesTest, WhatKillsAndWhatDoesNot) {
    struct Case {
        ItemType kind;
        bool isDeadly;
    };
    const Case cases[] = {{ItemType::Ground, false},        {ItemType::Stair, false},    {ItemType::LastGround, false},
                          {ItemType::SpeedDownTrap, false}, {ItemType::ThornTrap, true}, {ItemType::FireTrap, true},
                          {ItemType::IceTrap, true},        {ItemType::SawTrap, true},   {ItemType::Obstacle, true}};
    for (const auto& [kind, isDeadly] : cases) {
        PutOn(kind);
        for (int i = 0; i < 4; ++i) Step();
        EXPECT_EQ(runner->isDead, isDeadly) << static_cast<int>(kind);
        EXPECT_EQ(manager->gameState(), isDeadly ? GameState::GameOver : GameState::Playing) << static_cast<int>(kind);
        Start();
        game->viewControl->OnUIClickStartGame();
    }
}

TEST_F(TempleRunnerRulesTest, ItJumpsTwiceAndFallsOffACornerWithoutATap) {
    float highest = 0;
    for (int frame = 0; frame < 40; ++frame) {
        // Taps at the frames 0, 10, 20 and 30.
        Step(frame % 10 == 0);  // the third and fourth time in the air
        highest = std::max(highest, runner->object().position().y);
    }
    // The height of a single jump, v * v / (2 * g): a force of 10 and a gravity of 25 give 2. Two
    // jumps reach at most twice that, so the limits of 1.5 and 2.1 prove that the second one
    // counted and a third did not.
    const float once = runner->maxJumpForce * runner->maxJumpForce / 2 / runner->gravity;
    EXPECT_GT(highest, once * 1.5f);
    EXPECT_LT(highest, once * 2.1f);

    PutOn(ItemType::LastGround);
    RunFrames(30, 1 / 30.f);
    EXPECT_TRUE(runner->isDead);
    // Dying must not leave the clock slowed down or stopped, or the end panel would come late or
    // not at all.
    EXPECT_EQ(Clock::scale, 1);
    RunFrames(40, 1 / 30.f);
    EXPECT_TRUE(game->viewControl->completePanel->isActive());
    const int best = manager->scoreManager->Score();
    Start();
    EXPECT_EQ(manager->scoreManager->HighScore(), best);
    EXPECT_EQ(manager->scoreManager->Score(), 0);
}

TEST_F(TempleRunnerRulesTest, SlimeLetsTheFireballCatchUp) {
    runner->minMovingSpeed = 0;
    PutOn(ItemType::SpeedDownTrap);
    SceneObject& ball = manager->fireBall->object();
    // The ball starts 8 units back along the path, found by x + z, since a straight line back
    // could leave the path at a corner. It also takes the direction of its piece, so that it rolls
    // along that leg.
    const auto pieces = PiecesFrom(runner->object().position().x + runner->object().position().z - 8);
    ball.SetPosition(pieces.front()->place);
    ball.SetActive(true);
    manager->fireBall->movingDir = pieces.front()->direction;
    for (int frame = 0; frame < 150 && !runner->isDead; ++frame) Step();
    EXPECT_TRUE(runner->isDead);
}

// Uses the plain fixture, as the other one marks the lessons as learned. The same profile is not
// stopped a second time, but a new profile is.
TEST_F(TempleRunnerTest, EachProfileLearnsToTurnOnce) {
    const auto runToCorner = [&] {
        // Without traps, gaps and coins the corner is the one thing that can pause the game, and
        // the turn is the one thing that scores.
        path->trapFrequency = path->obstacleFrequency = path->hiddenGroundFrequency = path->coinFrequency = 0;
        path->TakeUpBehind({0, 0, 500});
        game->viewControl->OnUIClickStartGame();
        const auto pieces = PiecesFrom(500);
        const auto corner = std::ranges::find(pieces, ItemType::LastGround, &PathPiece::itemType);
        runner->isFollowed = true;
        runner->movingDirection = (*corner)->direction;
        runner->object().SetPosition((*corner)->place);
        Step();
        Step();
    };
    runToCorner();
    EXPECT_EQ(manager->gameState(), GameState::Paused);
    EXPECT_TRUE(game->tutorialPanel->isActive());
    EXPECT_EQ(game->tutorial->text, "Tap the button<keys> or press Space</keys> to change direction!");
    Step(true);  // ends the tutorial, and scores a point
    EXPECT_EQ(manager->gameState(), GameState::Playing);
    EXPECT_EQ(manager->scoreManager->Score(), 1);

    Start();
    runToCorner();
    EXPECT_EQ(manager->gameState(), GameState::Playing);
    StorageManager::SetProfile("Somebody");
    Start();
    runToCorner();
    EXPECT_EQ(manager->gameState(), GameState::Paused);
}

TEST(TempleRunnerShareTest, TheScreenSaysThatThereIsNothingToShare) {
    const DataFolder dataFolder;
    GameConfig::Initialise();
    PlayerManager::InitQuickTestPlayer();
    Templates::Find("Scenes/Main")->Instantiate();
    Frame::Run(0.02f);
    auto& screens = *SceneObject::FindFirst<UIManager>();
    const ShareUIController& share = *screens.shareUI;
    // The enabled case comes last, because the checks after the loop need the share panel to be
    // open.
    for (const bool isDisabled : {true, false}) {
        screens.screenshotSharer->disableSharing = isDisabled;
        screens.StartGame();
        screens.EndGame();
        RunFrames(50, 0.04f);
        EXPECT_EQ(share.object().isActive(), !isDisabled);
        screens.gameManager->SetGameState(GameState::Prepare);
    }
    EXPECT_TRUE(share.noClipMsg->isActive());
    screens.shareUI->SwitchFormat();
    EXPECT_TRUE(share.noImageMsg->isActive());
    EXPECT_FALSE(share.noClipMsg->isActive());
    // There is no fixture to empty the scene, so the test does it while its data folder still
    // exists.
    ClearScene();
}

TEST(TempleRunnerRewardTest, ComesEveryFewHoursWhateverTheClockOrTheFileSays) {
    constexpr const char* KEY = "KOVRA_NEXT_DAILY_REWARD_TIME";
    const DataFolder dataFolder;
    const auto& reward = Make<DailyRewardController>(R"({ "arcade::templerunner::DailyRewardController": {} })");
    EXPECT_TRUE(reward.CanRewardNow());
    for (int i = 0; i < 50; ++i) {
        const int coins = reward.GetRandomReward();
        EXPECT_TRUE(coins >= 20 && coins <= 50 && coins % 5 == 0) << coins;
    }
    // The reward is now six hours away, so a true further down can come only from the value that
    // is stored there.
    reward.ResetNextRewardTime();
    constexpr std::int64_t HOUR = 3'600'000;
    EXPECT_NEAR(static_cast<double>(reward.TimeUntilReward()), 6. * HOUR, 60'000);
    const std::int64_t now = Time::unixMilliseconds();
    // A time that has passed, one further ahead than the six hours could ever give, as after a
    // clock was set back, the two ends of the 64-bit range, and text that is no number. Taking the
    // current time from the smallest value would overflow, so a plain subtraction is not enough.
    for (const std::string& stored : {ToText(now - HOUR), ToText(now + 900 * HOUR), std::string("9223372036854775807"),
                                      std::string("-9223372036854775808"), std::string("soon"), std::string()}) {
        StoredSettings::Set(KEY, stored);
        EXPECT_TRUE(reward.CanRewardNow()) << stored;
    }
}

}  // namespace game::arcade::templerunner::test
