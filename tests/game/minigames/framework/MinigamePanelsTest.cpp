// The shared panels of all minigames, as far as they work without a server.
#include <gmock/gmock.h>

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/resources/Assets.h"
#include "game/core/GameConfig.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/framework/panels/MinigameCompletePanel.h"
#include "game/minigames/framework/panels/MinigameCountdown.h"
#include "game/minigames/framework/panels/MinigameEquipmentPanel.h"
#include "game/minigames/framework/panels/MinigameQuitGamePanel.h"
#include "game/minigames/framework/panels/MinigameRoomPanel.h"
#include "game/minigames/framework/shooter/MinigameShooterPlayPanel.h"
#include "support/Make.h"

namespace game::minigame_panels_test {

using testing::ElementsAre;

// The frame count is rounded, not cut off, so that a product such as 2.3f * 20 still gives 46
// frames of 0.05 s if it comes out a hair below.
void RunSeconds(float p_seconds) { RunFrames(static_cast<int>(std::lround(p_seconds * 20)), 0.05f); }

// Escape goes down here and stays down until the last part of the test. Holding it for five frames
// must open the panel once, which the single sound shows, and must not open it again after N has
// closed it.
TEST(MinigamePanelsTest, QuitPanelOpensOncePerKeyPressAndConfirmsAfterASecond) {
    auto& game = Make<MinigameController>(R"({ "MinigameController": { "quitGamePanel": "Quit" }, "/Quit": { "use": "UI/Minigame/QuitPanel" } })");
    MinigameQuitGamePanel& panel = *game.quitGamePanel;
    // A key is down for two frames and up for two, so each hit takes 0.04 s and the next one
    // counts as a new press.
    const auto hit = [](KeyCode p_key) {
        for (const bool isDown : {true, false}) {
            Input::PressKey(p_key, isDown);
            RunFrames(2, 0.01f);
        }
    };
    Input::PressKey(KeyCode::ESCAPE, true);
    RunFrames(5, 0.01f);
    EXPECT_EQ(Audio::sounds().size(), 1u);
    hit(KeyCode::N);
    EXPECT_FALSE(panel.isShow()) << "although the back key is still held";

    game.ShowQuitPanel();
    int confirmed = 0;
    panel.EventConfirmQuit = [&] { ++confirmed; };
    // Two confirming keys in a row must give one confirmation. The two hits take 0.08 s, so the
    // first check comes 0.88 s after Y goes down and the second at 1.38 s, on either side of the
    // one-second delay.
    hit(KeyCode::Y);
    hit(KeyCode::RETURN);
    RunSeconds(0.8f);
    EXPECT_EQ(confirmed, 0);
    RunSeconds(0.5f);
    EXPECT_EQ(confirmed, 1);

    game.ShowQuitPanel();
    // The end of the match has to close an open question by itself within one frame.
    game.isGameOver = true;
    RunFrames(1, 0.01f);
    EXPECT_FALSE(panel.isShow()) << "the question stays over the results";
    // Escape has been held since the start of the test. Without this release, the next hit would
    // be no new press, and the panel would stay closed for the wrong reason.
    Input::PressKey(KeyCode::ESCAPE, false);
    RunFrames(1, 0.01f);
    hit(KeyCode::ESCAPE);
    EXPECT_FALSE(panel.isShow());
}

// Duel is in front when the panel opens. Teams and Locked each come to the front at their first
// touch, and the second touch on Locked chooses nothing because it is disabled. Duel and Teams
// then come forward again, and only the last touch, the second in a row on Teams, chooses a mode.
TEST(MinigamePanelsTest, FirstTouchBringsAModeToTheFrontAndSecondChoosesIt) {
    auto& panel = *Templates::Instantiate<MinigameRoomPanel>("UI/Minigame/RoomPanel");
    std::vector<Shared<MinigameModeVO>> modes;
    for (const char* id : {"Duel", "Teams", "Locked"}) modes.emplace_back(std::make_shared<MinigameModeVO>())->id = id;
    modes.back()->isDisabled = true;
    panel.SetGame({}, modes);
    panel.Show();
    std::vector<std::string> chosen;
    panel.OnEventGameMode = [&](const Shared<MinigameModeVO>& p_mode) { chosen.push_back(p_mode->id); };
    for (const char* touched : {"Teams", "Locked", "Locked", "Duel", "Teams", "Teams"}) panel.OnUIClickGameMode(panel.modeContainer->Find(touched));
    EXPECT_THAT(chosen, ElementsAre("Teams"));
    // Teams was in front when the panel closed. Play must now report Duel, so the choice does not
    // outlast Hide and Show.
    panel.Hide();
    panel.Show();
    panel.OnUIClickPlay();
    EXPECT_THAT(chosen, ElementsAre("Teams", "Duel")) << "each time it opens on its first mode";
}

// Lobbies show both side by side.
TEST(MinigamePanelsTest, ModesAndTheirStagesHaveDifferentIcons) {
    for (const auto& mode : Assets::FindAll<MinigameModeVO>("Data/MinigameModeVO")) {
        for (const std::string& icon : {mode->displayModeIcon, mode->displayStageIcon})
            EXPECT_TRUE(Sprite::IsKnown(icon)) << mode->id << ": " << icon;
        EXPECT_NE(mode->displayStageIcon, mode->displayModeIcon) << mode->id;
    }
}

TEST(MinigamePanelsTest, GearIsKeptOnceItIsConfirmed) {
    ItemManager::Initialise();
    PlayerManager::inventory().SetItem("Weapon_Popper", 1);
    // Each call makes a new panel that loads its picks afresh, so a pick found in it must have
    // been kept outside the panel that made it.
    const auto open = [](const std::string& p_savedAs) -> MinigameEquipmentPanel& {
        auto& panel = *Templates::Instantiate<MinigameEquipmentPanel>("UI/Minigame/EquipmentPanel");
        panel.pages[0].savedAs = p_savedAs;
        panel.LoadPicks();
        panel.Show();
        return panel;
    };
    for (const std::string savedAs : {"", "Gear"}) {
        MinigameEquipmentPanel& panel = open(savedAs);
        panel.itemContainer->GetAllInChildren<MinigameEquipmentItem>().front()->OnUIClickThis();
        // The click has changed only the panel it was made in. Nothing is kept before
        // OnUIClickEquip.
        EXPECT_FALSE(open(savedAs).GetPick(0)) << savedAs;
        panel.OnUIClickEquip();
        // While a mode is being replayed, confirmed gear comes back whether or not the page has a
        // name to save it under. Outside a replay, it comes back only for a page with such a name.
        GameGateway::replayedMode = "Duel";
        EXPECT_TRUE(open(savedAs).GetPick(0)) << savedAs << ", in a match that is played again";
        // Left set, this would carry over into the next round of the loop, whose first check
        // expects no pick.
        GameGateway::replayedMode.clear();
        EXPECT_EQ(open(savedAs).GetPick(0) != nullptr, !savedAs.empty());
    }
}

TEST(MinigamePanelsTest, CountdownSaysGoAfterThreeSeconds) {
    auto& countdown = *Templates::Instantiate<MinigameCountdown>("UI/Minigame/Countdown");
    std::vector<std::string> seen;
    countdown.EventGo = [&] { seen.push_back("go"); };
    countdown.EventFinished = [&] { seen.push_back("finished"); };
    countdown.Play();
    // Starting half a second in puts each reading midway between two changes of the text: "3" at
    // 0.5 s, "2" at 1.5 s, "1" at 2.5 s and "GO!" at 3.5 s. EventGo falls between the last two,
    // and EventFinished in the second after "GO!".
    RunSeconds(0.5f);
    for (int second = 0; second < 4; ++second) {
        seen.push_back(countdown.countDownText->text);
        RunSeconds(1);
    }
    EXPECT_THAT(seen, ElementsAre("3", "2", "1", "go", "GO!", "finished"));
}

// With scores 0, 8, 3 and 8, players 2 and 4 share rank 1, player 3 is third because two are
// ahead, and player 1 is last. A shared first place is a draw for the local player.
TEST(MinigamePanelsTest, EqualScoresShareARankInSlotOrder) {
    const struct {
        std::vector<double> scores;  // the local player's first
        std::string listed;
        MatchOutcome outcome;
    } cases[] = {{{5}, "1st:1 ", MatchOutcome::WIN},
                 {{5, 5}, "1st:1 1st:2 ", MatchOutcome::DRAW},
                 {{0, 8, 3, 8}, "1st:2 1st:4 3rd:3 4th:1 ", MatchOutcome::LOSS},
                 {{9, 2, 2}, "1st:1 2nd:2 2nd:3 ", MatchOutcome::WIN}};
    for (const auto& match : cases) {
        std::vector<MinigameResult> results;
        for (const double score : match.scores) {
            const auto user = std::make_shared<UserData>();
            user->isMe = results.empty();
            user->playId = static_cast<int>(results.size()) + 1;
            // Inserting at the front hands the players over in reverse slot order. A sort that
            // merely left equal scores as they were would list player 2 before player 1.
            results.insert(results.begin(), {user, score});
        }
        RankByScore(results);
        std::string listed;
        for (const MinigameResult& result : results) listed += Text(RankText(result.rank), ":", result.user->playId, " ");
        EXPECT_EQ(listed, match.listed);
        EXPECT_EQ(MinigameCompletePanel::OutcomeOf(results), match.outcome) << listed;
    }
}

TEST(MinigamePanelsTest, ResultsOfAFullRoomFitOnTheScreen) {
    constexpr float HALF_SCREEN = 540, HALF_RIM = 92;
    auto& panel = *Templates::Instantiate<MinigameCompletePanel>("UI/Minigame/Results");
    const std::vector<MinigameResult> results(8, {std::make_shared<UserData>(), 100, "100", 1});
    panel.SetResults(results);
    panel.Show();
    RunSeconds(1);
    const SceneObject& rim = *panel.container->Find("Rim");
    // The position is that of the rim's middle, so half its height, scaled with the panel, is
    // added to get the upper edge.
    EXPECT_LT(rim.position().y + HALF_RIM * panel.object().localScale().y, HALF_SCREEN);
    EXPECT_LT(panel.container->Find("Buttons")->position().y, panel.rankingSlots.back()->object().position().y) << "below all rows";

    // The second argument makes the rows slide in. After 0.4 s the fourth row is in place, while
    // the eighth is still more than 500 units to the left.
    panel.SetResults(results, true);
    RunSeconds(0.4f);
    EXPECT_EQ(panel.rankingSlots[3]->object().localPosition().x, 0);
    EXPECT_LT(panel.rankingSlots[7]->object().localPosition().x, -500) << "the lower rows slide in for longer";
}

class ShooterPanelTest : public testing::Test {
protected:
    MinigameShooterPlayPanel& panel = *Templates::Instantiate<MinigameShooterPlayPanel>("UI/HUD/WorldShooterPanel");
};

TEST_F(ShooterPanelTest, TapJumpsHoldCrouchesAndNextTapStandsUp) {
    std::vector<std::string> asked;
    panel.OnClickJump = [&] { asked.push_back("jump"); };
    panel.OnClickCrouch = [&] { asked.push_back("crouch"); };
    // The presses are a tap, a hold and two taps. The click that follows the release of the hold
    // must not add a jump, and the tap after it asks for crouch again, which stands the player up,
    // before the last tap jumps.
    for (const float seconds : {0.2f, 0.5f, 0.1f, 0.1f}) {
        panel.shooterControls->OnUIPressAction();
        RunSeconds(seconds);
        panel.shooterControls->OnUIReleaseAction();
        panel.shooterControls->OnUIClickAction();
    }
    EXPECT_THAT(asked, ElementsAre("jump", "crouch", "crouch", "jump"));
}

TEST_F(ShooterPanelTest, SelectedWeaponComesFirst) {
    // The other weapons keep their basic order: choosing 2 after 1 gives GPS, whereas moving G to
    // the front of SPG would give GSP. The index 5, beyond the three weapons, shows the same order
    // as 0.
    for (const auto& [index, order] : {std::pair(0, "PSG"), {1, "SPG"}, {2, "GPS"}, {5, "PSG"}}) {
        panel.SetWeapon(index);
        std::string initials;
        // The size of the literal includes its terminating null, so one less is the position of
        // the first letter after the common prefix.
        for (const auto& slot : panel.weaponDisplay) initials += slot->spriteName.at(std::size("LaserTag_UI_Panel_Weapon") - 1);
        EXPECT_EQ(initials, order);
    }
}

TEST_F(ShooterPanelTest, EachKillNoticeFadesInStaysAndFadesOut) {
    panel.SetKillNotice("Ann", "Bob", true);
    RunSeconds(2);
    // The first notice is still showing, yet the second must fade in from nothing. The readings
    // add up to 0.25, 0.6, 2.9 and 3.7 s after it. A frame of 0.05 s changes the alpha by about
    // 0.1 during the fade, which the tolerance covers.
    panel.SetKillNotice("Bob", "Ann", true);
    for (const auto& [seconds, alpha] : {std::pair(0.25f, 0.5f), {0.35f, 1}, {2.3f, 1}, {0.8f, 0}}) {
        RunSeconds(seconds);
        EXPECT_NEAR(panel.lblKillNotice->alpha, alpha, 0.11f) << seconds;
    }
}

}  // namespace game::minigame_panels_test
