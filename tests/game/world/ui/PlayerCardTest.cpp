// The player card, and reports about other players.
#include <gmock/gmock.h>

#include "game/avatar/ModelCharacterController.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/BuddyManager.h"
#include "game/net/handlers/SFSHandlerBuddy.h"
#include "game/world/ui/buddies/ReportPlayerPanel.h"
#include "game/world/ui/buddies/WorldPlayerPreviewPanel.h"
#include "game/world/ui/status/WorldPlayerLevelUI.h"
#include "support/HUD.h"

namespace game::player_card_test {

// Drives the player card through a running HUD session: the card is opened by a tap or by Open,
// then messages or taps change the data behind it and the labels and buttons are read back. One
// card serves for all players, so a reference taken at its first opening still holds when somebody
// else is shown. Reports start from the same card, and the last test bypasses the panels to see
// what the server itself refuses.
class PlayerCardTest : public HUDSession {
protected:
    // Level 7 differs from the levels 3 and 4 that the own player is given below, so the label
    // tells whose level is on the card.
    PlayerCardTest() { PlayerManager::AddUser(PlayerManager::GenerateRandomBotUser("Bob", "bob"))->level = 7; }

    static WorldPlayerPreviewPanel& Open(const char* p_username) {
        EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PREVIEW, PanelState::SHOW, PlayerManager::GetUser(p_username));
        return *Shown<WorldPlayerPreviewPanel>();
    }
};

TEST_F(PlayerCardTest, OnlyTheOwnCardFollowsThePlayer) {
    Tap("Left/Player");
    const WorldPlayerPreviewPanel& card = *Shown<WorldPlayerPreviewPanel>();
    PlayerManager::ReloadCoin(12345);
    PlayerManager::playerData()->ReloadLevel(3);
    EXPECT_EQ(card.lblCoin->text, "12,345");
    EXPECT_EQ(card.playerLevel->lblLevel->text, "3");
    EXPECT_TRUE(card.characterModel);
    EXPECT_FALSE(card.buddyUIContainer->isActive());

    Open("bob");
    // The own level changes while Bob is on the card. If the card still followed the player, the
    // label would turn from 7 to 4.
    PlayerManager::playerData()->ReloadLevel(4);
    EXPECT_EQ(card.playerLevel->lblLevel->text, "7");
    EXPECT_FALSE(card.playerUIContainer->isActive());

    // No user is known by this name, so the card falls back to a placeholder name and level 1 and
    // leaves the avatar out.
    Open("nobody");
    EXPECT_EQ(card.lblName->text, "...");
    EXPECT_TRUE(card.playerLevel->object().isActive());
    EXPECT_EQ(card.playerLevel->lblLevel->text, "1");
    EXPECT_FALSE(card.avatarContainer->isActive());
}

TEST_F(PlayerCardTest, TheBuddyButtonFollowsTheFriendship) {
    const WorldPlayerPreviewPanel& card = Open("bob");
    const auto status = [] { return PlayerManager::GetUser("bob")->buddyStatus; };
    EXPECT_TRUE(Touch(*card.btnAddRemoveBuddy));
    EXPECT_FALSE(Touch(*card.btnAddRemoveBuddy)) << "asked already";
    // The refusal ends the pending request, which is why the button offers a new one.
    BuddyManager::ReceiveBuddyRefuse("bob");
    EXPECT_EQ(card.lblAddRemoveBuddy->text, "ADD FRIEND");

    BuddyManager::ReceiveBuddyRequest("bob", "Bob");
    EXPECT_EQ(card.lblAddRemoveBuddy->text, "ACCEPT REQUEST");
    Touch(*card.btnAddRemoveBuddy);
    EXPECT_TRUE(BuddyManager::IsBuddy("bob"));
    EXPECT_FALSE(Touch(*card.btnAddRemoveBuddy));

    // One button does both, so the order matters: the first touch blocks and the second unblocks.
    // Bob ends as NEUTRAL, since lifting the block does not bring back the friendship.
    for (const UserBuddyStatus expected : {UserBuddyStatus::BLOCKED, UserBuddyStatus::NEUTRAL}) {
        Touch(*card.btnBlockUnblockUser);
        EXPECT_EQ(status(), expected);
    }
}

TEST_F(PlayerCardTest, AReportNeedsAReasonAndIsSentOnce) {
    Open("bob").OnUIClickReportUser();
    const Ref<ReportPlayerPanel> report = Shown<ReportPlayerPanel>();
    const auto submit = [&] { return Sent([&] { report->OnClickSubmitReport(); }); };
    // The second touch takes the choice back, which leaves the form without a reason.
    Touch(At("Reasons/Hacking"));
    Touch(At("Reasons/Hacking"));
    EXPECT_EQ(submit(), "");
    EXPECT_TRUE(report->errorMessage->isOn());

    Touch(At("Reasons/Bullying"));
    Touch(At("Reasons/Details"));
    EXPECT_FALSE(At("Reasons/Bullying").Get<Toggle>()->isSet);
    EXPECT_THAT(submit(), testing::HasSubstr("player.reportUser"));
    // Submitted again before the first answer has come, so it is the sending that bars a repeat.
    EXPECT_EQ(submit(), "");
    EXPECT_FALSE(RunUntilAnswered("player.reportUser").Has("error"));
    EXPECT_EQ(report->reportReason, ReportReason::ASKING_DETAILS);
    Frame::Run(2.1f);
    EXPECT_FALSE(report->isShow());

    // The report panel is reused, and submit still refers to it. It has to come up without the
    // reason of the last report, or a single touch would send that one for the next player.
    Open("bob").OnUIClickReportUser();
    EXPECT_FALSE(At("Reasons/Details").Get<Toggle>()->isSet);
    EXPECT_EQ(submit(), "");
}

TEST_F(PlayerCardTest, TheServerRefusesReportsThatMakeNoSense) {
    for (const auto& [user, reason] : {std::pair("ann", 0), {"nobody", 0}, {"bob", 4}, {"bob", -1}}) {
        // Calls the handler directly, because the panel would not offer such a choice. Two cases
        // vary the user, ann being the player herself, and two vary the reason to either side of
        // the accepted range.
        SFSManager::handlerBuddy().ReportUser(user, reason);
        EXPECT_TRUE(RunUntilAnswered("player.reportUser").Has("error")) << user << reason;
    }
}

}  // namespace game::player_card_test
