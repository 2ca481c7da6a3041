/*
 * Plays the robot game with enemies, shots and items that the tests place themselves, and checks
 * kills, rounds, endings, powerups, the shop and the choice of stages. The fixture launches a game
 * and empties its lists of enemies and items, so that nothing else appears. The robot stands at
 * the origin and things are placed along z, so one distance decides what a shot meets first.
 * Destroyed enemies are recognised by their Ref turning false. One test keeps the game's own
 * enemies and lets a bot play whole games.
 */
#include <algorithm>

#include "engine/data/StoredSettings.h"
#include "engine/input/Input.h"
#include "engine/maths/Random.h"
#include "game/minigames/arcade/dizavurod/DizavUrodGameController.h"
#include "game/minigames/arcade/dizavurod/ZODGameController.h"
#include "game/minigames/arcade/dizavurod/ZODStageSelector.h"
#include "support/ArcadeGame.h"

namespace game::arcade::dizavurod::test {

// A round without enemies other than those of the test.
class RobotRushTest : public ArcadeGame {
protected:
    RobotRushTest() { Start(); }

    // May be called again within a test to launch a new game; game, field, enemyKind and robot
    // then refer to the new one.
    void Start() {
        game = &Launch<DizavUrodGameController>("RobotStormGame");
        game->viewControl->OnUIClickStartGame();
        field = game->object().GetInChildren<ZODGameController>();
        // The kind of enemy must be taken before the list is cleared, because AddEnemy makes its
        // copies from it. The lists must be empty before the first frame runs, or the game could
        // bring enemies of its own.
        enemyKind = field->enemies.front();
        field->enemies.clear();
        field->items.clear();
        Frame::Run(0.02f);
        robot = field->playerObject;
    }

    // Adds an enemy that stands still and faces the robot.
    Ref<ZODEnemy> AddEnemy(float p_distance, int p_health = 5) const {
        // With the default health of 5 an enemy falls to one shot of the first robot.
        SceneObject& object = enemyKind->object().Instantiate({0, 0, p_distance}, Quaternion::About(Vector3::UP, 180), field->object());
        const auto enemy = object.Get<ZODEnemy>();
        enemy->health = p_health;
        enemy->SetSpeed(0);
        return enemy;
    }
    void ShootFrom(float p_distance, int p_shots = 1) const {
        // The shots are not turned and fly towards greater z. They have to start nearer than their
        // target, and nothing at a negative distance can be hit by them.
        for (int i = 0; i < p_shots; ++i) robot->shotObject->object().Instantiate({0, 0, p_distance}, {}, field->object());
    }
    ZODItem& AddItem(const char* p_name, float p_distance) const {
        return *Templates::Find(std::string("Games/RobotRush/Items/") + p_name)->Instantiate({0, 0, p_distance}, {}, field->object()).Get<ZODItem>();
    }
    // Adding a half rounds to the nearest frame. Otherwise a product that falls just short of a
    // whole number, as 1.1 * 50 may, would lose a frame.
    void RunSeconds(float p_seconds) const { RunFrames(static_cast<int>(p_seconds * 50 + 0.5f), 0.02f); }
    int score() const { return field->scores->Score(); }
    bool isResultShown() const { return game->viewControl->completePanel->isActive(); }
    bool isVictoryShown() const { return game->object().FindBelow("Won")->isActive(); }

    Ref<DizavUrodGameController> game;
    Ref<ZODGameController> field;
    Ref<ZODEnemy> enemyKind;
    Ref<ZODPlayer> robot;
};

TEST_F(RobotRushTest, AShotHitsOneEnemyAndAKillPaysOnce) {
    // Two enemies share one place and the third stands behind them, so a shot that goes too far
    // shows up in its health.
    const Ref<ZODEnemy> first = AddEnemy(6), second = AddEnemy(6), strong = AddEnemy(8, 15);
    ShootFrom(5);
    RunSeconds(0.5f);
    // Counts the destroyed ones. Which of the two is hit is left open.
    EXPECT_EQ(!first + !second, 1);
    ShootFrom(5, 2);  // one shot hits the other enemy, and one misses
    RunSeconds(0.5f);
    EXPECT_TRUE(!first && !second);
    ASSERT_TRUE(strong);
    // The shot that found no target at 6 flies on to 8 and takes 5 of the 15.
    EXPECT_EQ(strong->health, 10);
    EXPECT_EQ(score(), 20);
    EXPECT_EQ(field->killCount, 2);
}

TEST_F(RobotRushTest, AnEnemyBitesOnceAndCountsAsAKill) {
    const int health = robot->health;
    const Ref<ZODEnemy> enemy = AddEnemy(4);
    // At a speed of 3 the way of 4 takes about 1.3 s, which leaves time within the 2 seconds for
    // the enemy to appear first.
    enemy->SetSpeed(3);
    RunSeconds(2);
    EXPECT_EQ(robot->health, health - 1);
    EXPECT_FALSE(enemy);
    EXPECT_EQ(field->killCount, 1);
    EXPECT_EQ(score(), 10);
}

TEST_F(RobotRushTest, AHitDoesNotStopAnEnemyThatHasAppeared) {
    // The health of 1000 lets the enemy survive ten hits.
    const Ref<ZODEnemy> enemy = AddEnemy(8, 1000);
    enemy->SetSpeed(1);
    const float spawnSeconds = enemy->clips->LengthOf(enemy->spawnAnimation);
    Frame::Run(0.02f);
    for (int hit = 0; hit < 10; ++hit) {
        enemy->ChangeHealth(-1);
        RunSeconds(0.2f);
    }
    // The hits are spread over 2 seconds. The enemy stands still while its spawn animation runs
    // and then walks 1 unit a second, so it has covered 2 - spawnSeconds. A stop at any hit would
    // leave it farther away.
    EXPECT_NEAR(enemy->object().position().z, 8 - (2 - spawnSeconds), 0.1f);
}

TEST_F(RobotRushTest, ARoundWithABossEndsWhenAllAreGone) {
    field->rounds = {{.enemyCount = 2}, {.enemyCount = 1, .enemyBoss = enemyKind, .bossDelay = 1}, {.enemyCount = 1}};
    field->ChangeKillCount(1);
    EXPECT_EQ(field->currentLevel, 0);
    field->ChangeKillCount(1);
    EXPECT_EQ(field->currentLevel, 1);

    // The boss is timed from the running round, so the round needs a real enemy to bring. The list
    // is emptied again afterwards to keep further ones out.
    field->enemies = {enemyKind};
    RunSeconds(1.5f);  // the start of the game, and the only enemy
    field->enemies.clear();
    // Five kills are more than the one this round asks for, yet the round must wait for its boss.
    field->ChangeKillCount(5);
    EXPECT_EQ(field->currentLevel, 1) << "the boss is still to come";
    RunSeconds(1);
    ASSERT_TRUE(field->currentBoss);
    // The round was short of nothing but the boss, so its death alone moves the game on.
    field->currentBoss->ChangeHealth(-1000);
    EXPECT_EQ(field->currentLevel, 2);

    field->ChangeKillCount(1);
    RunSeconds(1.1f);
    EXPECT_TRUE(isResultShown() && isVictoryShown());
}

TEST_F(RobotRushTest, TheFirstEndingIsTheOnlyOne) {
    for (const bool isVictory : {true, false}) {
        Start();
        field->rounds = {{.enemyCount = 1}};
        // With a victory the robot is lost after the game has been won. Without one the robot is
        // lost first, and the kill that would have completed the only round comes too late.
        if (isVictory) field->ChangeKillCount(1);
        robot->ChangeHealth(-100);
        field->ChangeKillCount(1);
        RunSeconds(3);
        EXPECT_TRUE(isResultShown());
        EXPECT_EQ(isVictoryShown(), isVictory);
    }
}

TEST_F(RobotRushTest, PowerupsLastAsLongAsTheLastOneTaken) {
    AddItem("Double", 4);
    ShootFrom(3, 2);
    RunSeconds(8);
    // Still active after 8 seconds. The second item is taken now and must start the time anew.
    EXPECT_EQ(field->scoreMultiplier, 2);
    AddItem("Double", 4);
    const Ref<ZODEnemy> behind = AddEnemy(6);
    ShootFrom(3);
    RunSeconds(9);
    EXPECT_FALSE(behind) << "items let shots through";
    EXPECT_EQ(score(), 20);
    // This is 17 seconds after the first item but 9 after the second. Another 1.5 seconds end the
    // effect, so it lasts between 9 and 10.5 seconds from the last item.
    EXPECT_EQ(field->scoreMultiplier, 2);
    RunSeconds(1.5f);
    EXPECT_EQ(field->scoreMultiplier, 1);
    // Numbers that belong to no powerup must be ignored.
    for (const int unknown : {-1, 99}) field->ActivatePowerup(unknown);
}

TEST_F(RobotRushTest, ItemsDoWhatTheyShow) {
    robot->ChangeHealth(-3);
    // The second enemy stands behind the robot, where the shots cannot get; it has to fall to an
    // item.
    const Ref<ZODEnemy> one = AddEnemy(20), two = AddEnemy(-20);
    for (const char* item : {"Repair", "Lightning", "Star", "Slow"}) AddItem(item, 4);
    ShootFrom(3, 3);
    RunSeconds(0.5f);
    EXPECT_EQ(robot->health, robot->healthMax);
    EXPECT_TRUE(!one && !two);
    EXPECT_EQ(score(), 50 + 10 + 10);  // each enemy counts once
    EXPECT_EQ(field->speedMultiplier, 0.4f);
    RunSeconds(8);
    EXPECT_EQ(field->speedMultiplier, 1);
}

TEST_F(RobotRushTest, KeysAlsoHitWhatStandsBetweenTheirDirections) {
    // The star stands 7 units away at 70 degrees, which is no multiple of 45.
    AddItem("Star", 0).object().SetPosition(Quaternion::About(Vector3::UP, 70) * Vector3{0, 0, 7});
    for (const bool isPressed : {true, false}) {
        // The second pass releases the keys, which would otherwise stay pressed in the shared
        // input state.
        for (const KeyCode key : {KeyCode::D, KeyCode::SPACE}) Input::PressKey(key, isPressed);
        RunSeconds(1.5f);
    }
    EXPECT_EQ(score(), 50);
}

TEST_F(RobotRushTest, HoldingThePauseButtonRepairsTheRobot) {
    auto& pause = *game->viewControl->pausePanel.As<PausePanelControl>();
    robot->ChangeHealth(-2);
    for (const float seconds : {4.9f, 5.1f}) {
        // Checked before each hold, so the second pass proves that 4.9 seconds were too short.
        EXPECT_EQ(robot->health, robot->healthMax - 2);
        pause.OnPausePress();
        RunSeconds(seconds);
        pause.OnPauseRelease();
    }
    EXPECT_EQ(robot->health, robot->healthMax);
}

// A bot that aims at the nearest enemy three times a second.
TEST_F(RobotRushTest, WhoeverAimsWellWinsWithTheFirstRobot) {
    for (std::uint64_t seed = 1; seed <= 8; ++seed) {
        Random::Seed(seed);
        // Start() would empty the lists of enemies and items, so the game is launched by hand. The
        // robot member is not renewed, which is why the bot turns field->playerObject.
        game = &Launch<DizavUrodGameController>("RobotStormGame");
        game->viewControl->OnUIClickStartGame();
        field = game->object().GetInChildren<ZODGameController>();
        Input::PressKey(KeyCode::SPACE, true);
        // Ends after 9000 frames, or 300 seconds, if the game has not come to an end by then.
        for (int frame = 0; frame < 9000 && !field->isGameOver; ++frame) {
            const auto distance = [](const Ref<ZODEnemy>& p_enemy) { return p_enemy->object().position().length(); };
            const auto enemies = SceneObject::FindAll<ZODEnemy>();
            // Gives end() when there are no enemies, which must be checked before it is used.
            const auto nearest = std::ranges::min_element(enemies, {}, distance);
            if (frame % 10 == 0 && nearest != enemies.end()) field->playerObject->SetTarget((*nearest)->object().position());
            Frame::Run(1 / 30.f);
        }
        Input::PressKey(KeyCode::SPACE, false);
        RunSeconds(2);
        EXPECT_TRUE(isVictoryShown()) << "with seed " << seed << " in round " << field->currentLevel + 1;
    }
}

TEST_F(RobotRushTest, TheShopSellsRobotsForTheNextRound) {
    ZODShop& shop = *game->shop;
    const auto priceOf = [&](int p_robot) { return shop.templates[static_cast<std::size_t>(p_robot)]->price; };
    // Enough for the first robot on sale, but one coin short of both.
    StoredSettings::Set("Money", priceOf(1) + priceOf(2) - 1);
    game->ShowShop();
    Frame::Run(0.02f);
    shop.ChangeItem(1);
    RunSeconds(1);
    // Looking at a robot must not choose it; only SelectItem does.
    EXPECT_EQ(StoredSettings::GetInt("CurrentPlayer"), 0) << "it is not the player's yet";
    shop.SelectItem();
    EXPECT_EQ(StoredSettings::GetInt("Coil(Clone)"), 1);
    EXPECT_EQ(StoredSettings::GetInt("CurrentPlayer"), 1);
    shop.ChangeItem(1);
    RunSeconds(1);
    shop.SelectItem();
    EXPECT_EQ(shop.coins->Coins(), priceOf(2) - 1) << "there is not enough for another one";
    shop.ChangeItem(1);
    // There are three robots: from 2 the first change leads to 0 and the second to 1.
    shop.ChangeItem(1);  // wraps around to the item that has been bought
    RunSeconds(1);
    shop.SelectItem();
    EXPECT_FALSE(shop.object().isActive());
    Start();
    // The new game must take the robot that was bought, whose shots do 10 damage instead of 5.
    EXPECT_EQ(robot->shotObject->shotDamage, 10);
}

TEST(RobotStagesTest, StarsOfAllStagesOpenTheNextOne) {
    struct Case {
        int scores[3];
        const char* second;
        const char* third;
    };
    // A stage gives a star for each full 1000 points, up to three. The second stage opens at 2
    // stars and the third at 5, and the text names how many are still needed: 99999 and 1999 give
    // 3 + 1, so one is missing.
    const Case cases[] = {
        {{999, 0, 0}, "GET 2 STARS", "GET 5 STARS"},
        {{2500, 0, 0}, "HAIL TOWER", "GET 3 STARS"},
        {{99999, 1999, 0}, "HAIL TOWER", "GET 1 STARS"},  // at most three stars count from each stage
        {{3000, 2000, 0}, "HAIL TOWER", "RUSTY HARBOUR"},
    };
    const DataFolder dataFolder;
    Templates::Find("Scenes/ZODMenu")->Instantiate();
    auto& selector = *SceneObject::FindFirst<ZODStageSelector>();
    Frame::Run(0.02f);
    for (const Case& stored : cases) {
        // The scores are stored before the stage is changed, so that the selector works out the
        // text from them.
        for (int i = 0; i < 3; ++i) StoredSettings::Set(selector.stages[static_cast<std::size_t>(i)].sceneName + "HighScore", stored.scores[i]);
        for (const char* shown : {stored.second, stored.third}) {
            selector.ChangeStage(1);
            EXPECT_EQ(selector.starTextObject->text, shown);
            EXPECT_EQ(selector.buttonStartGame->enabled, !std::string_view(shown).starts_with("GET"));
        }
        // Being back at the first stage also gives the next case the same starting point.
        selector.ChangeStage(1);  // wraps around to the first stage
        EXPECT_EQ(selector.starTextObject->text, "THE ROOF");
    }
}

}  // namespace game::arcade::dizavurod::test
