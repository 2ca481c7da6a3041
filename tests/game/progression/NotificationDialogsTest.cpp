// Notification dialogs in a realm, which are shown one after the other.
#include <gmock/gmock.h>

#include "engine/ui/Label.h"
#include "game/core/ScreenBase.h"
#include "game/data/PlayerManager.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/world/ui/status/WorldPlayerLevelUI.h"
#include "support/GameLog.h"
#include "support/Make.h"

namespace game::notification_dialogs_test {

using Manager = NotificationDialogManager;

Shared<RewardItemDAO> Reward(RewardType p_type, double p_amount, const std::string& p_item = "") {
    const auto reward = RewardItemDAO::GetNewDAO();
    reward->type = p_type;
    reward->amount = p_amount;
    reward->item = p_item;
    return reward;
}

// Fixture with a bare screen. The guide's lines are marked as seen beforehand, so that they do not
// mix with the dialogs.
class NotificationDialogsTest : public testing::Test {
protected:
    NotificationDialogsTest() {
        SceneObject::Make("Screen").Add<ScreenBase>();
        NarrativeManager::MarkAllSeen();
        Manager::SetAllowNotification(true);
    }

    // Returns the text that is shown now, such as "LEVEL UP!", or an empty one.
    static std::string Shown() {
        // Takes the first label named Title in any dialog found; an empty result also covers a
        // dialog without such a label.
        for (const Ref<NotificationDialogBase>& dialog : SceneObject::FindAll<NotificationDialogBase>())
            for (const Ref<Label>& label : dialog->object().GetAllInChildren<Label>())
                if (label->object().name == "Title") return label->text;
        return "";
    }
    // Adds a half before the cast so that a product just under a whole number does not lose a
    // frame: 3.3 seconds give 33 frames.
    static void Wait(float p_seconds) { RunFrames(static_cast<int>(p_seconds * 10 + 0.5f), 0.1f); }

    const GameLog log;
};

TEST_F(NotificationDialogsTest, KindsFollowEachOtherOnceTheRealmAllowsIt) {
    const int coins = PlayerManager::playerData()->coins;
    NarrativeManager::Save("LEVELUP_AI_1", false);  // the guide also speaks of the new level, which delays nothing
    // The kinds are added in exactly the reverse of the order expected below: server message,
    // level, level rewards, daily gift. The order of adding must not matter.
    Manager::AddDailyRewards({Reward(RewardType::COIN, 50)});
    Manager::AddLevelUpItems({Reward(RewardType::EXP, 5), Reward(RewardType::COIN, 7), Reward(RewardType::ITEM, 3, "Food_Apple")});
    // Both steps are told by a single dialog, which shows the last level reached, 3.
    Manager::AddLevelUp(1, 2);
    Manager::AddLevelUp(2, 3);
    Manager::AddServerMessage("Back in ten minutes");
    Wait(1);
    EXPECT_EQ(Shown(), "");

    // The 2 is a delay in seconds: nothing is shown after 1.5, and the first dialog is there after
    // 2.5.
    Manager::SetEnableNotification(true, 2);
    Wait(1.5f);
    EXPECT_EQ(Shown(), "");
    Wait(1);
    EXPECT_EQ(Shown(), "NEWS");
    Manager::instance->notificationServerMessage->OnUIClickClose();
    Wait(0.5f);
    EXPECT_EQ(Shown(), "") << "there is time between them";
    Wait(1);
    EXPECT_EQ(Shown(), "LEVEL UP!");
    EXPECT_EQ(Manager::instance->notificationLevelUp->playerLevel->lblLevel->text, "3");

    Wait(5.2f);
    EXPECT_EQ(Shown(), "LEVEL REWARD!");
    const auto& item = *Manager::instance->notificationReward->item;
    // The experience stands first in the list but gets no card ahead of the coins, so the first
    // card reads 7.
    EXPECT_EQ(item.lblName->text + item.lblAmount->text, "7");
    EXPECT_EQ(PlayerManager::playerData()->coins, coins + 7);
    Wait(3.3f);
    EXPECT_EQ(item.lblAmount->text, "X3");

    Wait(4.2f);
    EXPECT_EQ(Shown(), "YOUR GIFT FOR TODAY");
    EXPECT_EQ(PlayerManager::playerData()->coins, coins + 7) << "nobody has taken it yet";
    Manager::instance->notificationDailyReward->OnUIClickCollect();
    EXPECT_EQ(PlayerManager::playerData()->coins, coins + 57);
    Wait(1.5f);
    EXPECT_FALSE(Manager::instance);
}

TEST_F(NotificationDialogsTest, NothingIsLostWhenThePlayerLeaves) {
    const int coins = PlayerManager::playerData()->coins;
    Manager::SetEnableNotification(true);
    Manager::AddLevelUpItems({Reward(RewardType::COIN, 5), Reward(RewardType::COIN, 6)});
    Wait(0.5f);
    Manager::AddDailyRewards({Reward(RewardType::COIN, 50)});
    const auto answer = [](NotificationDialogMessageDAO&) { return true; };
    Manager::ShowMessage("WARP", "Shall we?", "YES", "NO")->EventClickYesButton = {&SceneObject::Make("Map"), answer};  // ends with the map
    ClearScene();
    // The level rewards are credited when the scene goes, 5 + 6 = 11, while the gift that still
    // waits is kept for the next screen.
    EXPECT_EQ(PlayerManager::playerData()->coins, coins + 11);
    SceneObject::Make("Next screen").Add<ScreenBase>();
    Manager::SetEnableNotification(true, 0);
    Wait(0.5f);
    EXPECT_EQ(Shown(), "YOUR GIFT FOR TODAY");
    // Now the gift is on screen, and clearing the scene credits it without a click: 11 + 50 = 61.
    ClearScene();
    EXPECT_EQ(PlayerManager::playerData()->coins, coins + 61);
}

TEST_F(NotificationDialogsTest, FourLevelRewardsAreShownAndAllAreCredited) {
    const int coins = PlayerManager::playerData()->coins;
    Manager::Rewards rewards;
    // Six rewards of 1 to 6 coins add up to 21. The first four get a card, and the last two are
    // credited without one.
    for (int amount = 1; amount <= 6; ++amount) rewards.push_back(Reward(RewardType::COIN, amount));
    Manager::AddLevelUpItems(rewards);
    Manager::SetEnableNotification(true);
    Wait(0.2f);
    std::string shown;
    // Stops as soon as nothing is shown, because the manager may have no instance by then. The
    // bound of six leaves room to notice a fifth card.
    for (int i = 0; i < 6 && Manager::isShowing(); ++i) {
        shown += Manager::instance->notificationReward->item->lblName->text;
        Manager::instance->notificationReward->OnUIClickClose();
        Wait(0.5f);
    }
    EXPECT_EQ(shown, "1234");
    EXPECT_EQ(PlayerManager::playerData()->coins, coins + 21);
}

TEST_F(NotificationDialogsTest, AMessageStaysUntilItsAnswerIsTaken) {
    int asked = 0;
    // The handler's result decides whether the dialog may go: the first click gets false and
    // leaves the message up, the second gets true.
    Manager::ShowMessage("RIDE", "Come along?", "YES", "NO")->EventClickYesButton = [&](NotificationDialogMessageDAO&) { return ++asked == 2; };
    Manager::ShowMessage("", "[FF0000]Done", "OK");
    Manager::SetEnableNotification(true);
    Wait(0.2f);
    // One reference serves for both messages, as the same dialog object is filled again for the
    // second.
    NotificationDialogMessage& dialog = *Manager::instance->notificationMessage;
    const auto buttons = [&] { return Text(dialog.lblYes->object().isActive(), dialog.lblNo->object().isActive()); };
    EXPECT_EQ(buttons(), "TrueTrue");
    dialog.OnUIClickYes();
    EXPECT_EQ(dialog.content->text, "Come along?");
    EXPECT_TRUE(Manager::isShowing());
    dialog.OnUIClickYes();
    Wait(0.5f);
    EXPECT_EQ(buttons(), "TrueFalse");
    // All 12 characters must remain as letters; a parsed colour mark would leave 4.
    EXPECT_EQ(dialog.content->paragraph().letters.size(), std::string("[FF0000]Done").size()) << "what somebody wrote is no mark";
    dialog.OnUIClickYes();
    EXPECT_FALSE(Manager::isShowing());
}

TEST_F(NotificationDialogsTest, ACountDownEndsWithTheButton) {
    Manager::SetEnableNotification(true);
    const auto message = NotificationDialogMessageDAO::GetNewDAO();
    message->SetContent("GAME", "Game will start in", "GO!").SetContentComplete("Ready to play!");
    Manager::ShowMessage(message);
    // The format follows the time left: three parts from an hour on, two for minutes, and a bare
    // number for a few seconds. 3908.6 reads as 3909 seconds, thus 1:05:09.
    for (const auto& [seconds, text] : {std::pair(3908.6f, "1:05:09"), {269.9f, "04:30"}, {119.5f, "02:00"}, {7.6f, "8"}}) {
        message->SetCountDown(Clock::realTime() + seconds, false);
        Manager::GetCurrentDialogMessage()->SetContent(message);
        EXPECT_EQ(Manager::GetCurrentDialogMessage()->lblCountDown->text, text);
    }

    // SetContent is not called this time. The open dialog takes the changed end from the message
    // by itself, and 2.2 - 0.5 is shown as 2.
    message->SetCountDown(Clock::realTime() + 2.2f, false);
    Wait(0.5f);
    const NotificationDialogMessage& dialog = *Manager::instance->notificationMessage;
    EXPECT_EQ(dialog.lblCountDown->text, "2");
    EXPECT_FALSE(dialog.lblYes->object().isActive());
    Wait(2);
    EXPECT_EQ(dialog.content->text, "Ready to play!");
    EXPECT_TRUE(dialog.lblYes->object().isActive());
}

}  // namespace game::notification_dialogs_test
