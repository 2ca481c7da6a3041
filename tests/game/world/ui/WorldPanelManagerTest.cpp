// Which panels can be open together, and pop-ups.
#include "game/world/ui/WorldPanelManager.h"

#include "game/avatar/editor/AvatarCustomizationPanel.h"
#include "game/core/WorldEventId.h"
#include "game/world/ui/buddies/ReportPlayerPanel.h"
#include "game/world/ui/buddies/WorldBuddyPanel.h"
#include "game/world/ui/buddies/WorldPlayerPreviewPanel.h"
#include "game/world/ui/crafting/WorldCraftingPanel.h"
#include "game/world/ui/dialogs/ConfirmationPanel.h"
#include "game/world/ui/dialogs/WorldHUDInfoPanel.h"
#include "support/HUD.h"

namespace game::panel_manager_test {

using WorldPanelManagerTest = HUDSession;

TEST_F(WorldPanelManagerTest, CreatesAPanelOnFirstUseAndKeepsIt) {
    EventManager::DispatchEvent(WorldUIEventId::SHOW_BUDDY_PANEL, PanelState::HIDE);
    EXPECT_FALSE(screen->GetInChildren<WorldBuddyPanel>());
    const std::pair<Payload, bool> steps[] = {{2, true}, {2, false}, {1, true}, {1, true}, {0, false}, {true, true}, {false, false}, {7, true}};
    for (const auto& [state, isShown] : steps) {
        EventManager::DispatchEvent(WorldUIEventId::SHOW_BUDDY_PANEL.text, state);
        EXPECT_EQ(Shown<WorldBuddyPanel>() != nullptr, isShown);
    }
    hud->panelManager->OnUIClickTogglePanel("WORLDUI.SHOW_BUDDY_PANEL");
    EXPECT_FALSE(Shown<WorldBuddyPanel>());
    EXPECT_EQ(screen->GetAllInChildren<WorldBuddyPanel>().size(), 1u);
}

TEST_F(WorldPanelManagerTest, ShowsOnePanelAtATimeButTheReportLiesOverTheCard) {
    EventManager::DispatchEvent(WorldUIEventId::SHOW_BUDDY_PANEL, PanelState::SHOW);
    EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PREVIEW, PanelState::SHOW, PlayerManager::playerData());
    EventManager::DispatchEvent(WorldUIEventId::SHOW_REPORT_PLAYER_PANEL, PanelState::SHOW, "bob");
    EXPECT_FALSE(Shown<WorldBuddyPanel>());
    EXPECT_TRUE(Shown<WorldPlayerPreviewPanel>() && Shown<ReportPlayerPanel>());
    EventManager::DispatchEvent(WorldUIEventId::SHOW_BUDDY_PANEL, PanelState::SHOW);
    EXPECT_FALSE(Shown<WorldPlayerPreviewPanel>() || Shown<ReportPlayerPanel>());
}

TEST_F(WorldPanelManagerTest, CraftingOnlyPutsTheBarsAway) {
    const auto status = [this] { return At("HUD/Status").isActive(); };
    EventManager::DispatchEvent(WorldUIEventId::SHOW_BUDDY_PANEL, PanelState::SHOW);
    EventManager::DispatchEvent(WorldEventId::CRAFTING_MODE_TRIGGER, true);
    EXPECT_TRUE(Shown<WorldCraftingPanel>() && Shown<WorldBuddyPanel>() && At("Controls/Walk").isActive());
    EXPECT_FALSE(bar->isShowMenu() || status());
    EventManager::DispatchEvent(WorldUIEventId::SHOW_BUDDY_PANEL, PanelState::SHOW);
    EXPECT_FALSE(Shown<WorldCraftingPanel>());
    EXPECT_TRUE(bar->isShowMenu() && status());
}

TEST_F(WorldPanelManagerTest, NoPanelLiesHalfOverTheArrowOfTheBar) {
    for (const bool isOpen : {true, false}) {
        EventManager::DispatchEvent(WorldUIEventId::SHOW_BUDDY_PANEL, isOpen ? PanelState::SHOW : PanelState::HIDE);
        Frame::Run(0.02f);
        EXPECT_EQ(bar->btnAction->isActive(), !isOpen);
    }
}

TEST_F(WorldPanelManagerTest, TheHUDComesBackHoweverTheAvatarEditorCloses) {
    const std::function<void()> ways[] = {
        [] { EventManager::DispatchEvent(WorldUIEventId::SHOW_AVATAR_MANAGER, PanelState::HIDE); },
        [] { Shown<AvatarCustomizationPanel>()->OnUIClickClose(); },
        [] { Shown<AvatarCustomizationPanel>()->weaponPanel->OnUIClickClose(); },
        [] { EventManager::DispatchEvent(WorldUIEventId::SHOW_BUDDY_PANEL, PanelState::SHOW); },
    };
    for (const auto& close : ways) {
        EventManager::DispatchEvent(WorldUIEventId::SHOW_AVATAR_MANAGER, PanelState::AVATAR_WEAPONS);
        RunFrames(3, 0.05f);
        EXPECT_TRUE(Shown<AvatarCustomizationPanel>()->weaponPanel->isShow());
        EXPECT_FALSE(bar->isShow() || At("Controls/Walk").isActive());
        close();
        Frame::Run(0.02f);
        EXPECT_FALSE(screen->GetInChildren<AvatarCustomizationPanel>());
        EXPECT_TRUE(bar->isShowMenu() && At("Controls/Walk").isActive());
        EXPECT_FALSE(At("QuickInventory").isActive());
    }
}

TEST_F(WorldPanelManagerTest, WhoOnlyChoosesWeaponsSendsNoAvatar) {
    EventManager::DispatchEvent(WorldUIEventId::SHOW_AVATAR_MANAGER, PanelState::AVATAR_WEAPONS);
    RunFrames(3, 0.05f);
    AvatarCustomizationPanel& editor = *Shown<AvatarCustomizationPanel>();
    EXPECT_TRUE(editor.avatarData->GetAddedPart(ModelPartType::WEAPON)) << "it is held to be looked at";
    EXPECT_EQ(Sent([&] { editor.weaponPanel->OnUIClickClose(); }), "");
}

using ConfirmationPanelTest = HUDSession;

TEST_F(ConfirmationPanelTest, RunsOneAnswerAndThenTheCloseAction) {
    std::string calls;
    const auto note = [&calls](const char* p_call) { return ConfirmationPanel::Answer([&calls, p_call] { calls += p_call; }); };
    EXPECT_FALSE(ConfirmationPanel::ShowConfirmation(note("yes"), note("no"), ""));
    const struct {
        const char *button, *calls;
        bool allowToClose;
    } cases[] = {{"Yes", "yes.", false}, {"No", "no.", false}, {"Close", ".", true}, {"Close", "", false}};
    for (const auto& [button, expected, allowToClose] : cases) {
        calls.clear();
        const auto panel =
            ConfirmationPanel::ShowConfirmation(note("yes"), note("no"), "Sure?", {.showBtnClose = true, .allowToClose = allowToClose});
        panel->EventOnClose = note(".");
        Touch(*panel->object().FindBelow(button));
        EXPECT_EQ(calls, expected);
        EXPECT_EQ(ConfirmationPanel::isHasPanelDisplay(), calls.empty());
    }
    ConfirmationPanel::panels.front()->CloseByTime(1);
    Frame::Run(1.1f);
    EXPECT_FALSE(ConfirmationPanel::isHasPanelDisplay());
}

TEST_F(ConfirmationPanelTest, ShowsAPriceAndStaysOnTheScreenInACorner) {
    const auto panel = ConfirmationPanel::ShowConfirmationShop(nullptr, nullptr, 25, "", {.anchor = ScreenAnchor::Side::TOP_RIGHT});
    EXPECT_FALSE(panel->dialogueText->text.empty());
    EXPECT_EQ(panel->dialoguePrice->text, "25");
    const Vector2 corner = (screenSize() - panel->container->Get<Widget>()->size) / 2;
    EXPECT_EQ(panel->container->position().x, corner.x);
    EXPECT_EQ(panel->container->position().y, corner.y);
}

TEST_F(ConfirmationPanelTest, ATipGoesWhenItIsConfirmed) {
    const Ref<WorldHUDInfoPanel> tip = &WorldHUDInfoPanel::ShowInfoPanel("RECYCLING", "Drag a block here.", "GOT IT");
    Touch(*tip->confirmationText->object().parent());
    Frame::Run(0.02f);
    EXPECT_FALSE(tip);
}

}  // namespace game::panel_manager_test
