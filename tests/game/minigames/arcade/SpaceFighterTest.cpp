/*
 * Checks damage, scores and the end of a round in the space fighter by putting enemies and shots
 * exactly where they should meet. The fixture starts a round and switches the game controller off,
 * so that enemies come only from AddEnemy, which also connects them to the score. Enemies need
 * time to grow before anything can hit them, so AddEnemy runs the game until they have. Only the
 * last test switches the controller back on to see it bring enemies of its own.
 */
#include "game/core/StorageManager.h"
#include "game/minigames/arcade/spacefighter/SpaceFighterEnemyController.h"
#include "game/minigames/arcade/spacefighter/SpaceFighterGameController.h"
#include "support/ArcadeGame.h"

namespace game::arcade::spacefighter::test {

class SpaceFighterTest : public ArcadeGame {
protected:
    SpaceFighterTest() : game(Launch<SpaceFighterGameController>("SpaceFighterGame")) {
        game.viewControl->OnUIClickReplayGame();  // at once, without the title
        game.enabled = false;                     // and without other enemies
    }

    // Adds a fully grown enemy that stands still.
    Ref<SpaceFighterEnemyController> AddEnemy(const Vector3& p_at, float p_health, int p_level = 1) {
        SceneObject& object = game.enemyPrefab.front()->Instantiate(p_at, {}, game.object());
        const auto enemy = object.Get<SpaceFighterEnemyController>();
        // Movement, health and level are set while the enemy is not yet active, so that it starts
        // with them.
        enemy->enemyMovement = MOVEMENT::NONE;
        enemy->myHealth = p_health;
        enemy->SetEnemyLevel(p_level);
        // The controller does not bring this enemy itself, so the link to the score has to be made
        // here; without it a kill would pay nothing.
        enemy->OnUpdateScore = Call<&SpaceFighterGameController::UpdateScore>(&game);
        object.SetActive(true);
        // These 3.4 seconds cover the growing, during which shots have no effect.
        RunFrames(170, 0.02f);
        return enemy;
    }
    void ShootAt(const Vector3& p_at) const {
        SceneObject& shot = game.player->bulletPrefab->Instantiate(p_at, {}, game.object());
        shot.SetActive(true);
    }

    SpaceFighterGameController& game;
};

TEST_F(SpaceFighterTest, AKillPaysTheStartingHealthOnceHoweverManyShotsHit) {
    // Shots without speed stay where they are put, on top of the enemy.
    game.player->bulletSpeed = 0;
    const Vector3 place{8, 5, 0};
    const Ref<SpaceFighterEnemyController> enemy = AddEnemy(place, 25, 2);
    ShootAt(place);
    RunFrames(2, 0.02f);
    EXPECT_EQ(game.currentScore, 0);
    EXPECT_TRUE(enemy);
    ShootAt(place);
    ShootAt(place);
    RunFrames(2, 0.02f);
    // The starting health of 25 times level 2 gives 50. The damage of the first shot does not
    // lower the pay, and the two shots that strike together do not double it.
    EXPECT_EQ(game.currentScore, 50);
    EXPECT_FALSE(enemy);
}

TEST_F(SpaceFighterTest, NobodyIsHitByTheirOwnSide) {
    game.player->enabled = false;
    const auto enemy = AddEnemy({8, 5, 0}, 20);
    for (const Vector3& place : {enemy->object().position(), game.player->object().position()}) {
        // The enemy stands at x = 8 and the player at 0, so each place gets a shot from its own
        // side.
        const bool isOwn = place.x == 0;
        SceneObject& shot = game.object().FindBelow(isOwn ? "PlayerShot" : "EnemyShot")->Instantiate(place, {}, game.object());
        shot.SetActive(true);
    }
    RunFrames(3, 0.02f);
    EXPECT_EQ(game.player->currentHealth, 100);
    ASSERT_TRUE(enemy);
    EXPECT_EQ(enemy->myHealth, 20);
}

TEST_F(SpaceFighterTest, EnemiesAreOutOfReachUntilTheyHaveGrown) {
    SceneObject& enemy = game.enemyPrefab.front()->Instantiate({8, 5, 0}, {}, game.object());
    enemy.SetActive(true);
    // Only 0.2 seconds, far less than the growing takes.
    RunFrames(10, 0.02f);
    ShootAt({8, 5, 0});
    RunFrames(2, 0.02f);
    EXPECT_EQ(enemy.Get<SpaceFighterEnemyController>()->myHealth, game.enemyPrefab.front()->Get<SpaceFighterEnemyController>()->myHealth);
}

TEST_F(SpaceFighterTest, RammingCostsTheEnemysHealthAndTheRoundEndsAtNone) {
    game.player->bulletSpeed = 0;
    game.player->enabled = false;
    AddEnemy({}, 40);
    RunFrames(2, 0.02f);
    // The enemy grows on top of the player and costs its health of 40, so 60 are left; ramming
    // pays no points.
    EXPECT_EQ(game.player->currentHealth, 60);
    EXPECT_EQ(game.currentScore, 0);
    EXPECT_FALSE(game.isGameOver);

    game.UpdateScore(70);
    EXPECT_EQ(StorageManager::GetInt("SF_Highscore"), 0) << "only a round that has ended counts";
    // Takes exactly the remaining 60, so the round must end at zero and not just below it.
    AddEnemy({}, 60);
    RunFrames(2, 0.02f);
    EXPECT_TRUE(game.isGameOver);
    EXPECT_TRUE(game.viewControl->completePanel->isActive());

    game.viewControl->OnUIClickReplayGame();
    EXPECT_EQ(game.player->currentHealth, 100);
    EXPECT_EQ(game.currentScore, 0);
    // A newly launched game can know the 70 points only from storage.
    auto& again = Launch<SpaceFighterGameController>("SpaceFighterGame");
    EXPECT_EQ(again.viewControl->startPanel->Get<SpaceFighterMenuPanel>()->highScoreLbl->text, "BEST SCORE: 70");
}

TEST_F(SpaceFighterTest, EnemiesBecomeStrongerEveryTenSeconds) {
    game.player->OnGameOver = nullptr;
    // Keeps the player alive for the whole run, since a lost round would stop the levels from
    // rising.
    game.player->playerHealth = game.player->currentHealth = 1e9f;
    game.enabled = true;
    RunFrames(25 * 30, 1 / 30.f);
    // The 750 frames make 25 seconds: level 1 rises after 10 and after 20 seconds.
    EXPECT_EQ(game.currentLevel, 3);
    EXPECT_GT(SceneObject::FindAllTagged("Enemy").size(), 3u);
}

}  // namespace game::arcade::spacefighter::test
