/*
 * Plays the space hunter through its waves, pauses, powerups and moving ground, then checks the
 * parts around it: the shop, the daily rewards, easing curves, time formats and the camera. The
 * game tests share a fixture that launches a seeded game and offers helpers to clear a wave, hand
 * the ship an item and count a volley. The saved level tells them when a wave is over. The shop
 * tests build just the home screen over a data folder, and the remaining ones need neither.
 */
#include <algorithm>
#include <cmath>

#include "engine/data/StoredSettings.h"
#include "engine/data/Time.h"
#include "engine/maths/Random.h"
#include "engine/render/Camera.h"
#include "engine/resources/Templates.h"
#include "game/minigames/arcade/spacehunter/Easing.h"
#include "game/minigames/arcade/spacehunter/GroundController.h"
#include "game/minigames/arcade/spacehunter/RurarAvovurGameController.h"
#include "game/minigames/arcade/spacehunter/SceneCameras.h"
#include "game/minigames/arcade/spacehunter/Utilities.h"
#include "game/minigames/arcade/spacehunter/screens/HomeViewController.h"
#include "support/ArcadeGame.h"

namespace game::arcade::spacehunter::test {

class SpaceHunterTest : public ArcadeGame {
protected:
    // Each reference is taken from the one before, so game, run and ship have to stay declared in
    // this order.
    SpaceHunterTest() : game(Launch<RurarAvovurGameController>("SpaceHunterGame")), run(*game.gameController), ship(*run.player) {
        Random::Seed(5);
        // Connected before the game starts, so that health follows the ship from its first report
        // on.
        ship.PlayerHealthChanged.Add({&ship, [this](int p_now, int) { health = p_now; }});
        game.viewControl->OnUIClickStartGame();
    }

    static std::vector<Ref<EnemyController>> LivingEnemies() {
        auto all = SceneObject::FindAll<EnemyController>();
        // Enemies that have been destroyed can still be in the scene for a while and must not be
        // counted.
        std::erase_if(all, [](const Ref<EnemyController>& p_enemy) { return p_enemy->isDied(); });
        return all;
    }
    static void DestroyAll() {
        for (const auto& enemy : LivingEnemies()) enemy->OnHitByBullet(1000);
    }
    // Destroys the enemies of a wave as soon as they appear.
    void ClearWave() const {
        const int wave = IngameManager::savedLevel().Get();
        // The saved level rises when a wave is cleared, which ends the loop. Enemies of a wave do
        // not all appear at once, so each frame destroys those that have come since. After 1000
        // frames, or 50 seconds, it gives up and leaves the failure to the caller's checks.
        for (int frame = 0; frame < 1000 && IngameManager::savedLevel().Get() == wave; ++frame) {
            DestroyAll();
            Frame::Run(0.05f);
        }
    }
    // Puts something to collect on the ship.
    void Collect(ItemType p_type) const {
        // The list holds the templates, so what is put on the ship is a pooled copy. The frame
        // after it lets the ship pick it up.
        for (const auto& item : run.items)
            if (item->itemType == p_type) run.pools->Spawn(item->object(), ship.object().position());
        Frame::Run(0.01f);
    }
    // Returns the number of shots in one volley of the ship.
    int CountShots() const {
        const auto count = [] { return SceneObject::FindAll<BulletController>().size(); };
        RunFrames(60, 0.05f);  // until earlier shots have left the screen
        // Every bullet in the scene is counted, whoever fired it, so what was there before the
        // volley is taken off.
        const std::size_t before = count();
        ship.FireBullets();
        RunFrames(4, 0.05f);
        return static_cast<int>(count() - before);
    }

    RurarAvovurGameController& game;
    IngameManager& run;
    PlayerController& ship;
    int health = 0;
};

TEST_F(SpaceHunterTest, WavesFollowEachOtherUntilTheShipIsLost) {
    const Label& sign = *SceneObject::FindFirst<PlayingViewController>()->levelText;
    for (int wave = 1; wave < 20; ++wave) {
        ASSERT_EQ(IngameManager::savedLevel().Get(), wave);
        ClearWave();
        RunFrames(10, 0.1f);  // in slow motion
        ASSERT_EQ(run.state(), IngameState::Ingame_CompletedLevel);
        // The saved level has already moved on, but the sign still names the wave that was just
        // cleared.
        ASSERT_EQ(sign.text, Text("wave: ", wave));
        RunFrames(10, 0.1f);
        ASSERT_EQ(run.state(), IngameState::Ingame_Playing);
    }
    ClearWave();
    ship.OnHitByBullet(1000);
    // The ship is already lost, and a second hit must not disturb the ending.
    ship.OnHitByBullet(1000);
    RunFrames(40, 0.1f);
    EXPECT_EQ(run.state(), IngameState::Ingame_GameOver);
    EXPECT_TRUE(game.viewControl->completePanel->isActive());
    // The slow motion must not outlast the round, because the scale applies to the whole clock.
    EXPECT_EQ(Clock::scale, 1);

    game.viewControl->ShowPlayPanel();
    run.SetContinueGame();  // the last wave was already cleared
    RunFrames(5, 0.1f);
    EXPECT_EQ(run.state(), IngameState::Ingame_Playing);
    // The loop left wave 20 to play and it was cleared before the ship was lost, so the game goes
    // on with 21.
    EXPECT_EQ(IngameManager::savedLevel().Get(), 21);
    EXPECT_EQ(sign.text, "wave: 21");
    EXPECT_FALSE(LivingEnemies().empty());
}

TEST_F(SpaceHunterTest, NothingHappensDuringAPauseNotEvenBetweenTwoWaves) {
    ClearWave();
    game.viewControl->pausePanel->OnPauseButton();
    const Vector3 place = ship.object().position();
    // Five seconds, while the next wave otherwise starts within two. A wait that ran on during the
    // pause would change the state.
    RunFrames(50, 0.1f);
    EXPECT_EQ(run.state(), IngameState::Ingame_Pause);
    EXPECT_EQ(ship.object().position(), place);
    game.viewControl->pausePanel->OnPauseButton();
    RunFrames(20, 0.1f);
    EXPECT_EQ(run.state(), IngameState::Ingame_Playing);
    EXPECT_FALSE(LivingEnemies().empty());
}

TEST_F(SpaceHunterTest, AnEnemyPaysOnceHoweverManyShotsHitIt) {
    // Gives the first enemies time to appear, as front() needs at least one.
    RunFrames(2, 0.1f);
    const auto enemy = LivingEnemies().front();
    for (int shot = 0; shot < 3; ++shot) enemy->OnHitByBullet(1000);
    EXPECT_EQ(game.scoreManager->Score(), 30);
    RunFrames(3, 0.1f);
    EXPECT_GE(SceneObject::FindAll<ItemController>().size(), 3u);
    Collect(ItemType::COIN);
    EXPECT_GE(game.scoreManager->Score(), 40);
    // The ship may also pick up coins that the enemy dropped, so the score is checked against the
    // number collected: 30 for the enemy and 10 for each coin.
    EXPECT_EQ(game.scoreManager->Score(), 30 + 10 * run.CollectedCoins());
}

TEST_F(SpaceHunterTest, PowerUpsWorkAndEnd) {
    run.testingLevel = 1;
    // With no layer to hit, the enemies cannot harm the ship and spoil the health values checked
    // below.
    for (const auto& type : run.enemyControls) type->playerLayer = {};
    // The guns do not add up: the last one taken decides, even when it leads from three shots back
    // to two.
    const std::pair<ItemType, int> guns[] = {{ItemType::DOUBLE_BULLET, 2}, {ItemType::TRIBBLE_BULLET, 3}, {ItemType::DOUBLE_BULLET, 2}};
    EXPECT_EQ(CountShots(), 1);
    for (const auto& [item, count] : guns) {
        Collect(item);
        EXPECT_EQ(CountShots(), count);
    }
    RunFrames(150, 0.1f);
    EXPECT_EQ(CountShots(), 1);

    ship.OnHitByBullet(12);
    // 30 - 12 = 18; the heart then brings back the full 30.
    EXPECT_EQ(health, 18);
    Collect(ItemType::HEART);
    EXPECT_EQ(health, 30);

    const auto placeCoin = [&](float p_distance) {
        return Ref<SceneObject>(&run.pools->Spawn(run.items.front()->object(), ship.object().position() + Vector3{p_distance, 0, 0}));
    };
    // One coin lies within reach of the magnet and the other beyond it.
    const Ref<SceneObject> near = placeCoin(50), far = placeCoin(90);
    const Vector3 nearPlace = near->position(), farPlace = far->position();
    Frame::Run(0.1f);
    EXPECT_EQ(near->position(), nearPlace);
    Collect(ItemType::MAGNET);
    Frame::Run(0.1f);
    // The frame in Collect adds 0.01 s to this one, and 3.3 units in 0.11 s are a pull of about 30
    // units a second.
    EXPECT_NEAR(Distance(near->position(), nearPlace), 3.3f, 0.4f);
    EXPECT_EQ(far->position(), farPlace);
}

TEST_F(SpaceHunterTest, TheGroundHasNoEndAndIsMadeOfTheSameTiles) {
    const auto ground = game.object().GetInChildren<GroundController>();
    const auto isCovered = [&](const Vector2& p_corner) {
        const Ray ray = Camera::Main()->ViewportToRay(p_corner);
        // Follows the ray through the corner down to the height of the ground. From 20 above it,
        // with a direction.y of -0.8, that is 25 along the ray. The camera must not look level, or
        // this would divide by zero.
        const Vector3 seen = ray.origin + ray.direction * ((ground->object().position().y - ray.origin.y) / ray.direction.y);
        return std::ranges::any_of(run.pools->object().children(), [&](const auto& p_tile) {
            const Vector3 way = p_tile->position() - seen;
            // A tile's position is its middle, so it covers a point up to half its size away in
            // both x and z.
            return p_tile->isActive() && std::abs(way.y) < 1 && std::max(std::abs(way.x), std::abs(way.z)) <= ground->tileSize / 2;
        });
    };
    std::size_t known = 0;
    for (int step = 0; step < 2000; ++step) {
        ship.object().SetPosition({static_cast<float>(step) * 5, 0, static_cast<float>(-step) * 2});
        Frame::Run(0.05f);
        // By now the ship has come far enough for tiles left behind to be used again. The pool
        // also keeps inactive objects as children, so a ground that made new tiles all the way
        // would go well past one and a half times this number at the end.
        if (step == 500) known = run.pools->object().children().size();
        if (step % 50 != 0) continue;
        for (const Vector2& corner : {Vector2{0, 0}, Vector2{1, 0}, Vector2{0, 1}, Vector2{1, 1}})
            ASSERT_TRUE(isCovered(corner)) << "nothing lies in the corner " << corner.x << ", " << corner.y << " after " << step;
    }
    EXPECT_LT(run.pools->object().children().size(), known * 3 / 2);
}

// ---- Saved data

class SpaceHunterShopTest : public testing::Test {
protected:
    SpaceHunterShopTest() : screen(Templates::Find("Games/SpaceHunter/Screens/Home")->Instantiate()) {}

    // Declared before the screen so that it exists when the screen is built and reads its saved
    // data. The coins are looked up in the screen and have to come after it.
    DataFolder dataFolder;
    SceneObject& screen;
    CoinManager& coins = *screen.GetInChildren<CoinManager>();
};

TEST_F(SpaceHunterShopTest, ShipsAreBoughtAndUpgradedOnceForWhatTheyCost) {
    const auto ships = screen.GetInChildren<CharacterContainer>();
    const CharacterInforController &robin = *ships->characterControls[0], &comet = *ships->characterControls[1];
    EXPECT_TRUE(robin.IsUnlocked());
    EXPECT_FALSE(comet.IsUnlocked());
    EXPECT_FALSE(comet.Unlock(coins));
    EXPECT_FALSE(comet.Upgrade(coins));
    // The refused purchases must not have taken anything from the first 100 coins.
    EXPECT_EQ(coins.Coins(), 100);

    coins.AddCoins(5000);
    EXPECT_TRUE(comet.Unlock(coins));
    // Unlocking a ship that is already owned succeeds but costs nothing, so the price is taken off
    // once.
    EXPECT_TRUE(comet.Unlock(coins));
    int left = 5100 - comet.GetCurrentData().costUpgrade;
    EXPECT_EQ(coins.Coins(), left);
    while (!comet.IsMaxLevel()) {
        // The price belongs to the current level and has to be read before the upgrade changes it.
        left -= comet.GetCostUpgrade();
        ASSERT_TRUE(comet.Upgrade(coins));
        EXPECT_EQ(coins.Coins(), left);
    }
    EXPECT_EQ(comet.GetCostUpgrade(), 0);
    EXPECT_FALSE(comet.Upgrade(coins));

    ships->SetSelectedCharacterIndex(1);
    // Reads the settings again, so that the checks below see what was stored and not what was kept
    // in memory.
    StoredSettings::Reload();
    EXPECT_EQ(&ships->Selected(), &comet);
    EXPECT_EQ(comet.CurrentLevel(), 5);
    EXPECT_EQ(coins.Coins(), left);
    // No ship has this number, and a valid one must be selected all the same.
    StoredSettings::Set("VOSTRIK_CURRENT_CHARACTER", 99);
    EXPECT_EQ(ships->Selected().characterName, "Walrus");
}

TEST_F(SpaceHunterShopTest, ThereIsOneRewardADayForEver) {
    const auto rewards = screen.GetInChildren<DailyRewardView>();
    int expected = coins.Coins();
    std::size_t next = 0;
    for (int day = 0; day < 30; ++day) {
        // Pressing more often than there are rewards due must not pay more.
        for (int press = 0; press < 3; ++press) rewards->Claim();
        do {
            expected += rewards->days[next]->rewardedCoins;
            next = (next + 1) % rewards->days.size();
        } while (next == 0);  // the first reward never waits
        ASSERT_EQ(coins.Coins(), expected) << "on day " << day;
        // The next reward is not due after 23 hours but is after 25, so each pass moves the clock
        // by 25.
        Time::SkipTimeOfDay(std::chrono::hours(23));
        EXPECT_FALSE(rewards->IsRewardDue());
        Time::SkipTimeOfDay(std::chrono::hours(2));
        EXPECT_TRUE(rewards->IsRewardDue());
    }
    rewards->Claim();
    EXPECT_FALSE(rewards->IsRewardDue());
    // The last claim now lies 375 days in the future. Waiting for it would lock the player out, so
    // the reward counts as due.
    Time::SkipTimeOfDay(-std::chrono::hours(9000));  // as if the clock had been wrong
    EXPECT_TRUE(rewards->IsRewardDue());
    for (const char* damaged : {"", "soon", "2030:1:1", "::::::"}) {
        StoredSettings::Set("TIME_DAY_10", damaged);
        EXPECT_TRUE(rewards->IsRewardDue()) << damaged;
    }
}

TEST(SpaceHunterEasingTest, CurvesLeadFromOneEndToTheOther) {
    // Values worked out by hand: EaseOutQuad gives 1 - 0.75² = 0.4375, EaseInOutQuart 8 * 0.25⁴ =
    // 0.03125 and EaseOutQuint 1 - 0.75⁵, about 0.7627.
    const std::pair<LerpType, float> atAQuarter[] = {
        {LerpType::Liner, 0.25f},
        {LerpType::EaseOutQuad, 0.4375f},
        {LerpType::EaseInOutQuart, 0.03125f},
        {LerpType::EaseOutQuint, 0.7627f},
        {LerpType::EaseInElastic, 1 - 0.12f * std::sin(6.25f)},
    };
    for (const auto& [type, value] : atAQuarter) EXPECT_NEAR(MatchedLerpType(type, 0.25f), value, 1e-4f) << NameOf(type);
    EXPECT_NEAR(MatchedLerpType(LerpType::EaseInOutElastic, 0.75f), 1 - 0.02f * std::sin(12.5f), 1e-4f);
    EXPECT_NEAR(MatchedLerpType(LerpType::EaseInOutElastic, 0.5f), 0.5f, 1e-4f);
    // Goes through the types by number, so EaseInOutElastic has to stay the last one. The wide
    // tolerance leaves room for curves that only come close to their ends.
    for (int type = 0; type <= static_cast<int>(LerpType::EaseInOutElastic); ++type) {
        EXPECT_NEAR(MatchedLerpType(static_cast<LerpType>(type), 0), 0, 0.02f) << type;
        EXPECT_NEAR(MatchedLerpType(static_cast<LerpType>(type), 1), 1, 0.02f) << type;
    }
}

TEST(SpaceHunterFormatsTest, TimesHaveNoLeadingZeros) {
    const struct {
        double seconds;
        const char *time, *minutes;
    } cases[] = {{3725, "1:2:5", "2:5"}, {59.6, "0:0:60", "0:60"}, {7199.2, "1:59:59", "59:59"}};
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds, hence "1:2:5"; the minutes format leaves
    // out the hours and gives "2:5".
    for (const auto& [seconds, time, minutes] : cases) {
        EXPECT_EQ(Utilities::SecondsToTimeFormat(seconds), time);
        EXPECT_EQ(Utilities::SecondsToMinutesFormat(seconds), minutes);
    }
}

TEST(SpaceHunterCamerasTest, TheCameraFollowsToTheSidesAndAheadButNeverBack) {
    auto& camera = Make<CameraController>(R"({
        "at": [0, 20, -10], "arcade::spacehunter::CameraController": { "player": "Ship" }, "/Ship": { "at": [0, -20, 10] },
    })");
    SceneObject& ship = *camera.player;
    // As a child of the camera the ship would be moved along by the camera that follows it.
    // Detached, it starts at the origin, with the camera 20 above and 10 behind.
    ship.SetParent(nullptr);
    const auto follow = [&](const Vector3& p_ship) {
        ship.SetPosition(p_ship);
        for (int frame = 0; frame < 60; ++frame) {
            Frame::Run(0.02f);
            camera.FollowPlayer();
        }
        return camera.object().position();
    };
    // The distance from the start is kept: {6, 0, 30} plus {0, 20, -10} is {6, 20, 20}.
    EXPECT_LT(Distance(follow({6, 0, 30}), {6, 20, 20}), 0.1f);
    // The ship is now behind, where following would mean z = 0. The camera stays, and does not
    // move sideways either.
    EXPECT_LT(Distance(follow({0, 0, 10}), {6, 20, 20}), 0.1f);
    camera.ResetOriginalPosition(0.5f);
    RunFrames(30, 0.02f);
    // The reset brings x back to 0 within its half second but keeps the way already made along z.
    EXPECT_LT(Distance(camera.object().position(), {0, 20, 20}), 0.01f);
    ClearScene();
}

}  // namespace game::arcade::spacehunter::test
