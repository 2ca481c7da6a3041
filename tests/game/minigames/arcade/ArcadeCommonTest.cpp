// Shared parts of the arcade games.
#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "engine/data/StoredSettings.h"
#include "game/core/SoundConfig.h"
#include "game/core/StorageManager.h"
#include "game/minigames/arcade/common/ArcadeControls.h"
#include "game/minigames/arcade/common/ObjectPool.h"
#include "game/minigames/arcade/common/PausePanelControl.h"
#include "game/minigames/arcade/common/ScoreManager.h"
#include "game/minigames/arcade/common/SoundSwitch.h"
#include "support/DataFolder.h"
#include "support/Make.h"

namespace game::arcade::common_test {

class ArcadeCommonTest : public testing::Test {
protected:
    // The body of a destructor runs before the members are destroyed, so the scene is emptied
    // while dataFolder still exists.
    ~ArcadeCommonTest() override { ClearScene(); }
    DataFolder dataFolder;
};

TEST_F(ArcadeCommonTest, APauseEndsHoweverQuicklyItIsLeft) {
    auto& pause = Make<PausePanelControl>(R"({
        "arcade::PausePanelControl": { "pausePanel": "Pause", "pauseGroup": "Menu", "exitGroup": "Question" },
        "/Pause": { "active": false, "/Menu": {}, "/Question": {} },
    })");
    std::string told;
    pause.EventPause = [&](bool p_isPaused) { told += p_isPaused ? "stop " : "go "; };

    pause.OnPauseButton();
    EXPECT_EQ(Clock::scale, 0);
    // No frame runs between the two presses, so the second must count even though the pause has
    // only just begun. The 20 frames give the clock one second to start again.
    pause.OnPauseButton();
    RunFrames(20, 0.05f);
    EXPECT_EQ(Clock::scale, 1);

    pause.ShowPausePanel();
    pause.ShowExitGroup();
    EXPECT_FALSE(pause.pauseGroup->isActive());
    pause.object().SetActive(false);  // the round ends, or the game is left
    EXPECT_EQ(Clock::scale, 1);
    // Each stop is matched by exactly one go, also for the pause that ended because its object was
    // switched off with the exit question open.
    EXPECT_EQ(told, "stop go stop go ");
}

TEST_F(ArcadeCommonTest, PoolsUseTheirCopiesAgainAndNeverRunDry) {
    SceneObject& coin = SceneObject::Make("Coin", SceneObject::Templates());
    ObjectPool pool(&coin);
    pool.Preload(2);
    // GetFree does not claim the copy it returns, so asking twice without a spawn gives the same
    // one.
    EXPECT_EQ(&pool.GetFree(), &pool.GetFree());
    SceneObject& first = pool.Spawn({1, 0, 0});
    SceneObject& second = pool.Spawn({2, 0, 0});
    // Both preloaded copies are active by now, so the pool has to grow to three.
    pool.Spawn({3, 0, 0});
    EXPECT_EQ(pool.copies().size(), 3u);
    // Being inactive is all that makes a copy free; the pool needs no other notice.
    first.SetActive(false);
    EXPECT_EQ(&pool.Spawn({4, 0, 0}), &first);

    second.SetActive(false);
    second.DestroyNow();  // other code destroys it
    // The other two copies are still active, so this spawn needs a new one. The destroyed copy
    // must have left the list by then, or the count would be 4 and the pool might hand out a dead
    // object.
    EXPECT_EQ(pool.Spawn({5, 0, 0}).position(), Vector3(5, 0, 0));
    EXPECT_EQ(pool.copies().size(), 3u);
}

TEST_F(ArcadeCommonTest, WhatComesFromAPoolGoesBackThere) {
    auto& pools = Make<ObjectPools>(R"({
        "arcade::ObjectPools": { "InitData": [{ "SourcePrefab": "Coin", "StartCount": 2, "ObjectPoolID": "Money", "TargetSpawnParent": "Purse" }] },
        "/Coin": {}, "/Purse": {},
    })");
    Frame::Run(0.02f);
    const Ref<SceneObject> coin = &pools.Spawn("Money", {1, 0, 0}), other = &SceneObject::Make("Other");
    EXPECT_EQ(coin->parent()->name, "Purse");
    // The coin returns to its pool, but Other came from none and is destroyed instead; its Ref is
    // empty after the next frame.
    for (const Ref<SceneObject>& each : {coin, other}) pools.Despawn(*each);
    Frame::Run(0.02f);
    EXPECT_FALSE(other);
    EXPECT_EQ(&pools.Spawn("Money", {}), &*coin);
    // Purse holds the two copies asked for by StartCount, and the way out and back has added none.
    EXPECT_EQ(coin->parent()->children().size(), 2u);
}

TEST_F(ArcadeCommonTest, EffectsAreFreeAgainWhenTheyAreOver) {
    auto& pools = SceneObject::Make("Pools").Add<ObjectPools>();
    SceneObject& sparks = SceneObject::Make("Sparks", SceneObject::Templates());
    for (int round = 0; round < 3; ++round) {
        // Four effects overlap, so four copies are needed. Each lasts 0.5 s and the frames after
        // them take 0.6 s, so the next round finds all four free: 12 plays, 4 copies.
        for (int i = 0; i < 4; ++i) pools.PlayEffect(sparks, {}, 0.5f);
        RunFrames(6, 0.1f);
    }
    EXPECT_EQ(pools.Of(sparks).copies().size(), 4u);
}

TEST_F(ArcadeCommonTest, StoredNumbersThatCannotBeRightReadAsTheDefault) {
    const StoredNumber ship{.key = "ship", .byDefault = 1, .most = 3};
    EXPECT_EQ(ship.Get(), 1);
    // Only the 2 is accepted. -1 is too low, 4 exceeds the limit of 3, and text or a fraction is
    // no whole number, so these read as the default 1 and are not rounded or clamped.
    for (const auto& [stored, expected] : std::vector<std::pair<Value, int>>{{2, 2}, {-1, 1}, {4, 1}, {"two", 1}, {2.5, 1}}) {
        StoredSettings::Set("ship", stored);
        EXPECT_EQ(ship.Get(), expected);
    }
    // Writing clamps where reading falls back: 9 is stored as 3, whereas a stored 4 was read as 1.
    ship.Set(9);
    EXPECT_EQ(ship.Get(), 3);
    // The argument is the length of the list, so three entries allow the indices 0 to 2.
    EXPECT_EQ(ship.GetIndex(3), 2);  // the saved index is beyond the end of the list
    StorageManager::SetProfile("Somebody");
    EXPECT_EQ(ship.Get(), 3) << "all players of the device share it";
}

TEST_F(ArcadeCommonTest, NobodyLosesWhatEarlierVersionsStoredForTheirProfile) {
    const StoredNumber purse{.key = "purse", .byDefault = 100};
    struct Case {
        const char* profile;
        int stored, expected;
    };
    // The amounts of the profiles merge into one shared number that keeps the largest. Mira's 20
    // replaces the default of 100, Theo's 70 raises it, and Zoe's 50 leaves it at 70.
    for (const auto& [profile, stored, expected] : {Case{"Mira", 20, 20}, {"Theo", 70, 70}, {"Zoe", 50, 70}}) {
        StorageManager::SetProfile(profile);
        StorageManager::SetInt("purse", stored);
        EXPECT_EQ(purse.Get(), expected) << profile;
    }
    // The old amounts 20, 70 and 50 are all above 5. If a change of profile merged them a second
    // time, spent coins would return.
    purse.Set(5);
    for (const char* profile : {"Mira", "Theo", "Zoe"}) {
        StorageManager::SetProfile(profile);
        EXPECT_EQ(purse.Get(), 5) << "the coins that " << profile << " has spent are back";
    }
}

TEST_F(ArcadeCommonTest, TheBestScoreOutlastsTheRoundAndTheProgram) {
    constexpr const char* TEMPLATE = R"({ "arcade::ScoreManager": { "key": "best" } })";
    auto& first = Make<ScoreManager>(TEMPLATE);
    first.AddScore(30);
    EXPECT_TRUE(first.HasNewHighScore());
    first.Reset();
    // Equalling the best score is not beating it: Reset clears the round's score but keeps the
    // best at 30.
    first.AddScore(30);
    EXPECT_FALSE(first.HasNewHighScore());
    StoredSettings::Save();

    // The first manager is gone and the settings are read anew, so the 30 can only come from what
    // was saved.
    ClearScene();
    StoredSettings::Reload();
    auto& second = Make<ScoreManager>(TEMPLATE);
    EXPECT_EQ(second.HighScore(), 30);
    second.AddScore(31);
    EXPECT_EQ(second.HighScore(), 31);
}

TEST_F(ArcadeCommonTest, CoinsAreNeverSpentTwice) {
    auto& coins = Make<CoinManager>(R"({ "arcade::CoinManager": { "key": "coins", "initialCoins": 100 } })");
    // A refused purchase must take nothing: the full 100 can still be spent next, and the later
    // refusal leaves no debt to reduce the 5 added at the end.
    EXPECT_FALSE(coins.Spend(101));
    EXPECT_TRUE(coins.Spend(100));
    EXPECT_FALSE(coins.Spend(1));
    coins.AddCoins(5);
    EXPECT_EQ(coins.Coins(), 5);
}

TEST_F(ArcadeCommonTest, ASwitchSilencesItsGameAndNoOther) {
    struct Case {
        int stored, onValue;
        bool isAllowed;  // the player's own setting
        float volume, afterToggle;
    };
    // Sound is on when the stored number equals onValue, so a stored 1 means on in the first case
    // and off in the third. A 7 is neither 0 nor 1 and counts as on. Where the player has turned
    // sound off, the volume stays 0 whatever the switch says.
    for (const Case& each : {Case{1, 1, true, 1, 0}, {0, 1, true, 0, 1}, {1, 0, true, 0, 1}, {0, 1, false, 0, 0}, {7, 1, true, 1, 0}}) {
        StorageManager::SetSoundOn(each.isAllowed);
        StoredSettings::Set("mute", each.stored);
        auto& button = Make<SoundSwitch>(R"({ "arcade::SoundSwitch": { "key": "mute" } })");
        button.onValue = each.onValue;
        // onValue was set after Make, so OnEnable is called by hand to apply it.
        button.OnEnable();
        EXPECT_EQ(Audio::GetVolume(SoundConfig::SFX), each.volume);
        button.ToggleSound();
        EXPECT_EQ(Audio::GetVolume(SoundConfig::SFX), each.afterToggle);
        ClearScene();
        // With the switch gone, the volume follows the player's own setting again; true compares
        // as 1 and false as 0.
        EXPECT_EQ(Audio::GetVolume(SoundConfig::SFX), each.isAllowed);
    }
}

TEST_F(ArcadeCommonTest, SwitchesShowWhatTheyAreFor) {
    for (const bool isMusic : {false, true}) {
        auto& button = Make<SoundSwitch>(R"({ "use": "UI/Arcade/SoundSwitch", "key": "switch" })");
        button.isMusic = isMusic;
        std::string last;
        // Two toggles pass through both states, whichever one was stored, and each state needs a
        // known picture of its own.
        for (int i = 0; i < 2; ++i) {
            button.ToggleSound();
            const std::string shown = button.icon->spriteName;
            EXPECT_TRUE(Sprite::IsKnown(shown)) << shown;
            EXPECT_NE(shown, last);
            last = shown;
        }
    }
}

TEST_F(ArcadeCommonTest, TheStickLeansWhereItIsPushed) {
    using Direction = ArcadeGameJoystick::JOYSTICK_DIRECTION;
    // Angles run from left at 0 by way of down at 90 and right at 180 to up at 270. With eight
    // equal sectors, down ends at 112.5, so 112 just belongs to it. 350 falls into the sector
    // around 0, and -45 is the same as 315.
    const std::pair<float, Direction> cases[] = {{0, Direction::LEFT}, {45, Direction::DOWN_LEFT}, {112, Direction::DOWN},   {180, Direction::RIGHT},
                                                 {270, Direction::UP}, {350, Direction::LEFT},     {-45, Direction::UP_LEFT}};
    for (const auto& [angle, expected] : cases) EXPECT_EQ(ArcadeGameJoystick::GetDirectionOnAngle(angle), expected) << angle;
}

TEST_F(ArcadeCommonTest, TheControlsFollowKeysOfTheirOwn) {
    auto& stick = Make<ArcadeGameJoystick>(R"({
        "Sprite": {}, "arcade::ArcadeGameJoystick": { "joystickSprite": ".", "controlledBy": "KEYBOARD", "allowedJoystickMovement": ["UP_LEFT", "LEFT"] } })");
    auto& button = Make<ArcadeGameButton>(R"({ "Sprite": {}, "Button": {}, "arcade::ArcadeGameButton": { "buttonUI": ".", "button_key": "K" } })");
    // A reference, so that the checks below see the current value and not the one from before the
    // key was pressed.
    const float& shade = button.object().Get<Sprite>()->shade.a;
    // Each step builds on the one before, because a key stays held until it is released: A and
    // then W make up-left. UP is missing from allowedJoystickMovement, so letting go of A does not
    // change the picture.
    const struct {
        KeyCode key;
        bool isHeld;
        const char* picture;
    } steps[] = {{KeyCode::A, true, "Joystick_Left"},
                 {KeyCode::W, true, "Joystick_Up_Left"},
                 {KeyCode::A, false, "Joystick_Up_Left"},  // the stick points up now, but keeps its last picture
                 {KeyCode::W, false, "Joystick_Neutral"}};
    for (const auto& [key, isHeld, picture] : steps) {
        Input::PressKey(key, isHeld);
        Frame::Run(0.02f);
        EXPECT_EQ(stick.joystickSprite->spriteName, picture) << NameOf(key);
    }
    Input::PressKey(KeyCode::K, true);
    Frame::Run(0.02f);
    EXPECT_GT(shade, 0.1f);
    Input::PressKey(KeyCode::K, false);
    // The shade fades out instead of vanishing at once; 20 frames give it 0.4 s.
    RunFrames(20, 0.02f);
    EXPECT_LT(shade, 0.01f);
}

}  // namespace game::arcade::common_test
