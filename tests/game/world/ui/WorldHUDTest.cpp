// The HUD's menus, notifications and status panels.
#include <gmock/gmock.h>

#include "engine/audio/Audio.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Reach.h"
#include "game/core/WorldEventId.h"
#include "game/data/BuddyManager.h"
#include "game/data/PlayerInventory.h"
#include "game/pets/PetManager.h"
#include "game/pets/ui/PetActionLists.h"
#include "game/ui/ItemPictures.h"
#include "game/world/objects/ui/DragItemUIControl.h"
#include "game/world/ui/buddies/WorldBuddyPanel.h"
#include "game/world/ui/buddies/WorldPlayerPreviewPanel.h"
#include "game/world/ui/hud/WorldHUDNotificationMessagePanel.h"
#include "game/world/ui/menus/WorldHUDCharacterActionPanel.h"
#include "game/world/ui/menus/WorldHUDPetPanel.h"
#include "game/world/ui/menus/WorldHUDTerraformActionPanel.h"
#include "game/world/ui/menus/WorldQuickInventoryPanel.h"
#include "game/world/ui/photo/PolaroidPanel.h"
#include "game/world/ui/status/WorldHUDBalanceInfoPanel.h"
#include "game/world/ui/status/WorldHUDOxygenPanel.h"
#include "game/world/ui/status/WorldHUDPlayerInfoPanel.h"
#include "game/world/ui/status/WorldHUDXPGainPanel.h"
#include "support/HUD.h"

namespace game::hud_test {

using testing::ElementsAre;
using WorldHUDTest = HUDSession;

// Plays the whole HUD in a session with a server: menus and trays first, then the notification
// card, then the status displays. Tests act by tapping named buttons, by dispatching the events
// that the world would send or by changing the player's data, and then read the panels. Many of
// them run a few frames in between, since trays, windows and cards move into place over time. The
// bar is shared by menus and notifications, so several tests check which of them gives way to the
// other.
TEST_F(WorldHUDTest, OneMenuIsOpenAtATimeUntilTheNextTouch) {
    Tap("Menus/Gestures");
    EXPECT_TRUE(bar->characterActionPanel->isShowMenu());
    Tap("Menus/Emoticons");
    EXPECT_FALSE(bar->characterActionPanel->isShowMenu());
    EXPECT_TRUE(bar->emoticonPanel->isShowMenu() && bar->emoticonPanel->actionButton()->isSelected);
    // The corner holds no button, so this touch can only close the menu. The bar itself has to
    // stay unfolded.
    TapAt({0, 0});
    EXPECT_FALSE(bar->emoticonPanel->isShowMenu() || bar->emoticonPanel->actionButton()->isSelected);
    EXPECT_TRUE(bar->isShowMenu());
}

TEST_F(WorldHUDTest, TraysStayOnTheScreenAndClearOfTheAvatar) {
    // With a height of 1080 these are a 4:3 and a 20:9 screen, a narrow and a wide extreme for the
    // layout.
    for (const float width : {1440.f, 2400.f}) {
        SetScreenSize({width, 1080});
        for (const auto& menu : screen->Find("HUD/Bar/Docks")->GetAllInChildren<WorldBaseMenuPanel>()) {
            menu->ShowMenu(true);
            RunFrames(2, 0.02f);
            const Rectangle tray = BoundsOf(*menu->menuContainer);
            // Holds for each menu in the docks, at either width. The name in the message tells
            // which tray has failed.
            EXPECT_GT(tray.left, 130) << menu->object().name;
            EXPECT_LT(tray.top, 400) << menu->object().name;
        }
    }
}

TEST_F(WorldHUDTest, AnOpenTrayTakesTheMinimapsPlaceAndLiesOverWindows) {
    SetScreenSize({1440, 1080});
    Tap("Panels/Buddies");
    Tap("Menus/Gestures");
    // Twenty frames make 0.4 seconds, enough for the tray to open and for the map to give way.
    RunFrames(20, 0.02f);
    EXPECT_FALSE(At("Status/Map").isActive());
    // The friends window is still open here, so the button can be reached only if the tray lies
    // above it.
    Tap("Together/Camera");
    ASSERT_TRUE(Shown<PolaroidPanel>());
    Shown<PolaroidPanel>()->Close(false);
    // The map returns in the next frame, not within the call that closes the camera.
    RunFrames(1, 0.02f);
    EXPECT_TRUE(At("Status/Map").isActive());
}

TEST_F(WorldHUDTest, ALockClosesMenusAndEndsWithoutEnablingWhatIsForbidden) {
    // Terraforming is forbidden before the lock begins, so that its end can be seen to respect
    // this. The vehicle action gives the exit button something to do.
    EventManager::DispatchEvent(WorldEventId::ALLOW_TERRAFORM_MODE, false);
    EventManager::DispatchEvent(WorldEventId::VEHICLE_ACTION, 1);
    Tap("Menus/Gestures");
    EventManager::DispatchEvent(WorldUIEventId::PANEL_OVERLAY, true);
    EXPECT_FALSE(bar->characterActionPanel->isShowMenu());
    for (const char* button : {"Menus/Gestures", "Panels/Home", "ExitMachine"}) EXPECT_FALSE(Touch(At(button))) << button;
    // The lock came with the overlay event and is lifted by another one, so both must act on the
    // same lock.
    EventManager::DispatchEvent(WorldUIEventId::LOCK_MAINHUD, false);
    for (const char* button : {"Menus/Gestures", "Panels/Home", "ExitMachine"}) EXPECT_TRUE(Touch(At(button))) << button;
    // Still refused: the end of a lock must not simply enable every button.
    EXPECT_FALSE(Touch(At("Menus/Tools")));
}

TEST_F(WorldHUDTest, ASkyDivePutsTheBarAwayWhetherItWasOpenOrNot) {
    // The bar unfolds after the dive in both rounds, so it does not go back to how it was before.
    for (const bool wasOpen : {true, false}) {
        bar->ShowMenu(wasOpen);
        EventManager::DispatchEvent(WorldEventId::SKYDIVE, true);
        // Neither the bar's own button nor the player's picture may do anything during the dive.
        Touch(*bar->btnAction);
        Touch(At("Left/Player"));
        EXPECT_FALSE(bar->isShowMenu() || Shown<WorldPlayerPreviewPanel>());
        EventManager::DispatchEvent(WorldEventId::SKYDIVE, false);
        EXPECT_TRUE(bar->isShowMenu());
    }
}

TEST_F(WorldHUDTest, TheMoonwalkReachesTheRoomWithAFlashDance) {
    // Bob stands in the same room as a second client, because what counts is what others receive
    // and not what the player sends.
    TestPlayer bob(server, "bob");
    bob.OpenMeadow();
    SFSManager::sfs().JoinRoom(TestPlayer::MEADOW);
    // Dancing before the player has entered the room would leave Bob nothing to hear.
    ASSERT_TRUE(RunUntilTold("SFS.USER_ENTER_ROOM ann"));
    Tap("Menus/Gestures");
    Tap("Dances/Moonwalk");
    std::vector<std::string> heard;
    // The result is not checked here. If the messages fail to come, the comparison below shows
    // which were heard.
    RunUntil([&] {
        bob.Settle();
        // Takes the events out of Bob's list, so that none is counted twice in a later round.
        for (const ServerEvent& event : std::exchange(bob.events, {}))
            if (event.type == ServerEventType::PUBLIC_MESSAGE) heard.push_back(Get<std::string>(event, "message"));
        return heard.size() == 2;
    });
    // The order counts as well: the gesture comes first and the flash dance follows it.
    EXPECT_THAT(heard, ElementsAre("cact::doexpression|5", "sact::flashdance|"));
}

TEST_F(WorldHUDTest, AGestureEndsTheSoundOfTheLastOneButNoLoop) {
    Audio::Play("dari_avatardance_electro");
    // A running engine is not part of any gesture, so it has to outlast the dance music that the
    // new gesture cuts off.
    Audio::Play("dari_machine_engine");
    Tap("Menus/Gestures");
    Tap("Greetings/Shrug");
    EXPECT_FALSE(Audio::IsPlaying("dari_avatardance_electro"));
    EXPECT_TRUE(Audio::IsPlaying("dari_machine_engine"));
}

TEST_F(WorldHUDTest, AGameOfCatchUnfoldsTheBarWithTheButtonThatEndsIt) {
    // The bar starts folded, which would hide the cancel button and leave no way to end the game
    // from here.
    bar->ShowMenu(false);
    EventManager::DispatchEvent(WorldEventId::SOCIAL_CATCH, true);
    EXPECT_TRUE(bar->characterActionPanel->playCatchCancelBtn->isActive());
}

TEST_F(WorldHUDTest, WithoutAPetItsMenuShowsEveryTrick) {
    const WorldHUDPetPanel& menu = *bar->petPanel.As<WorldHUDPetPanel>();
    ASSERT_TRUE(PetManager::pets.empty());
    Tap("Panels/Pets");
    RunFrames(2, 0.02f);
    Touch(menu.petActionToggle->object());
    const auto isOfAnimal = [](const Shared<PetActionVO>& p_action) { return p_action->petType == PetType::ANIMAL; };
    // The page needs these frames to fill after the toggle, before its items are counted.
    RunFrames(2, 0.02f);
    // Compares with the list of actions itself, so a new trick for animals does not break the
    // test.
    EXPECT_EQ(menu.petActionPage->itemCount(), std::ranges::count_if(PetManager::petActionList, isOfAnimal));
    Touch(menu.petActionPage->pageItems.at(0)->object());
    EXPECT_FALSE(menu.isShowMenu());
}

TEST_F(WorldHUDTest, TheToolsMenuOffersWhatTheRealmAllows) {
    WorldHUDTerraformActionPanel& tools = *bar->terraformActionPanel;
    std::vector<VoxelTerrainEditMode> asked;
    EventListeners listeners;
    // Stands in for the realm: it notes each mode asked for and grants it at once. Without the
    // answer the tools would never learn that they may change mode.
    listeners.Add(WorldEventId::CHECK_TERRAFORM_MODE_TRIGGER, [&asked](VoxelTerrainEditMode p_mode) {
        asked.push_back(p_mode);
        EventManager::DispatchEvent(WorldEventId::TERRAFORM_MODE_TRIGGER, p_mode, true);
    });
    tools.btnBuilderMode->object().SetActive(true);
    // Only building machines is allowed, which is why digging and the block builder refuse their
    // touches below while the machine builder takes its own.
    EventManager::DispatchEvent(WorldEventId::ALLOW_MACHINE_BUILDER_MODE, true);
    Tap("Menus/Tools");
    EXPECT_FALSE(Touch(At("Ground/Dig")));
    RunFrames(2, 0.02f);  // the tray grows for its new button
    Tap("Ground/Build");
    EXPECT_TRUE(tools.builderPage->isActive());
    EXPECT_FALSE(Touch(At("Builders/Blocks")));
    EXPECT_TRUE(Touch(At("Builders/Machines")));

    asked.clear();
    // Called directly, because the button refuses touches in this realm. The second call asks for
    // NONE: choosing the tool in hand puts it away.
    tools.OnUIClickTerraformDig();
    tools.OnUIClickTerraformDig();
    EXPECT_THAT(asked, ElementsAre(VoxelTerrainEditMode::DIG, VoxelTerrainEditMode::NONE));
}

TEST_F(WorldHUDTest, TheToolsButtonShowsTheToolInHandWhileAnotherMenuIsOpen) {
    EventManager::DispatchEvent(WorldEventId::TERRAFORM_MODE_TRIGGER, VoxelTerrainEditMode::DIG, true);
    Tap("Menus/Emoticons");
    EXPECT_TRUE(bar->emoticonPanel->isShowMenu());
    // A menu's button is normally marked only while its menu is open. The tools button also stands
    // for the tool in hand, so it stays marked beside the open emoticons.
    EXPECT_TRUE(bar->terraformActionPanel->actionButton()->isSelected);
}

TEST_F(WorldHUDTest, TheQuickInventoryListsTheFoodThatIsHeld) {
    WorldQuickInventoryPanel& inventory = *hud->quickInventoryPanel;
    // Clears out food and pet toys from the start, so that the cake is the only row that can
    // appear.
    for (const auto& item : PlayerInventory::instance().GetListItem({ItemType::FOOD, ItemType::PET_TOY}, false))
        PlayerInventory::instance().RemoveItem(item, PlayerInventory::instance().GetItemAmount(item), false);
    PlayerInventory::instance().AddItem("Food_Cake", 2, true);
    inventory.object().SetActive(true);
    inventory.ShowMenu(true);
    Touch(*inventory.object().FindBelow("Food"));
    // Must hold before front() is used, which is undefined on an empty list.
    ASSERT_EQ(inventory.inventoryListUI->listItems.size(), 1u);
    WorldQuickInventoryItemUI& cake = *inventory.inventoryListUI->listItems.front();
    PlayerInventory::instance().AddItem("Food_Cake", 1, true);
    // Two cakes and one more. The row was fetched before the third arrived, so this also shows
    // that the row is updated in place.
    EXPECT_EQ(cake.itemCounter->text, "3");
    // What is dragged out of the list has to be the same item that the row shows.
    EXPECT_EQ(cake.object().Get<DragItemUIControl>()->itemData->itemVO, cake.itemData);
    cake.OnUISelectThis();
    EXPECT_FALSE(inventory.isShowMenu());
}

TEST_F(WorldHUDTest, ASnackThatArrivesIsListedAtOnce) {
    PlayerInventory& inventory = PlayerInventory::instance();
    const Shared<ItemVO> cake = ItemManager::GetItem("Food_Cake");
    // Takes away however many cakes the player starts with, or the list would show one before any
    // arrives.
    inventory.RemoveItem(cake, inventory.GetItemAmount(cake), false);
    Tap("Menus/Gestures");
    bar->characterActionPanel->OnUIClickSnacks();
    EXPECT_FALSE(bar->characterActionPanel->snackList->GetItem(cake));
    inventory.AddItem("Food_Cake", 1, true);
    EXPECT_TRUE(bar->characterActionPanel->snackList->GetItem(cake));
}

// ---- Notifications

TEST_F(WorldHUDTest, GiftsAreShownOneAfterAnotherAndCanWait) {
    WorldHUDNotificationMessagePanel& popUp = *bar->notificationPanel;
    // The name has 11 characters, 8 for the colour code and 3 for Bob. All of them must be shown
    // as text, or a player could colour the card through his name.
    NotificationMessageManager::AddReceiveGiftNotification("Food_Cake", "bob", "[FF0000]Bob", true);
    // No item and no display name: the card has to show the user name instead and hide the
    // picture.
    NotificationMessageManager::AddReceiveGiftNotification("", "carl", "", false);
    EXPECT_EQ(ReadMarks(popUp.lblName->text).size(), 11u) << "a name is no markup";
    Tap("HUD/Bar/Notification/Card/Buttons/Cancel");
    EXPECT_FALSE(popUp.isShow());
    // Cancel answers nothing. It puts the whole queue off, so both gifts are counted.
    EXPECT_EQ(bar->lblNotificationCounter->text, "2");

    // The friends button brings back what is waiting first, and the window stays closed.
    Tap("Panels/Buddies");
    EXPECT_TRUE(popUp.itemPicture->isOn());
    EXPECT_FALSE(Shown<WorldBuddyPanel>());
    popUp.OnUIClickAccept();
    EXPECT_EQ(popUp.lblName->text, "carl");
    EXPECT_FALSE(popUp.itemPicture->isOn());
    // The second answer empties the queue, so the card and the counter go together.
    popUp.OnUIClickAccept();
    EXPECT_FALSE(popUp.isShow() || bar->lblNotificationCounter->isOn());
}

TEST_F(WorldHUDTest, WhatIsLeftForLaterComesBackBeforeTheFriendsWindowAndMakesRoomForIt) {
    const WorldHUDNotificationMessagePanel& popUp = *bar->notificationPanel;
    // Waits because a card takes no answer just after it has appeared or changed, so an immediate
    // tap could be ignored.
    const auto tapAfterAWhile = [this](const char* p_button) {
        Frame::Run(0.6f);
        Tap(p_button);
    };
    BuddyManager::ReceiveBuddyRequest("bob", "Bob");
    for (const char* kind : {"request", "gift"}) {
        tapAfterAWhile("HUD/Bar/Notification/Card/Close");
        // Three taps on one button do three things: the first brings back the card, the second
        // puts it away and opens the window, the third closes the window for the next round.
        tapAfterAWhile("Panels/Buddies");
        EXPECT_TRUE(popUp.isShow() && !Shown<WorldBuddyPanel>()) << kind;
        tapAfterAWhile("Panels/Buddies");
        EXPECT_TRUE(!popUp.isShow() && Shown<WorldBuddyPanel>()) << kind;
        tapAfterAWhile("Panels/Buddies");
        NotificationMessageManager::Clear();
        // Sets up the second round, in which a gift replaces the request. After that round it is
        // simply left over.
        NotificationMessageManager::AddReceiveGiftNotification("Food_Cake", "bob", "Bob", true);
    }
}

TEST_F(WorldHUDTest, AnAnswerSettlesOnlyTheRequestOfThatUser) {
    WorldHUDNotificationMessagePanel& popUp = *bar->notificationPanel;
    BuddyManager::ReceiveBuddyRequest("bob", "Bob");
    BuddyManager::ReceiveBuddyRequest("carl", "Carl");
    // Carl's request came last and has just replaced Bob's on the card. An answer this early is
    // ignored, as it may have been meant for the one before.
    popUp.OnUIClickAccept();
    EXPECT_FALSE(BuddyManager::IsBuddy("carl")) << "the finger was on its way to Bob's request";
    Frame::Run(0.6f);
    popUp.OnUIClickAccept();
    EXPECT_TRUE(BuddyManager::IsBuddy("carl"));
    // Once Carl is settled the older request returns, so the latest is shown first and none is
    // lost.
    EXPECT_EQ(popUp.lblName->text, "Bob");
    NotificationMessageManager::AddReceiveGiftNotification("Food_Cake", "bob", "Bob", false);
    // Bob has both a request and a gift waiting, and blocking him must remove the two of them.
    BuddyManager::BlockUser("bob", true);
    EXPECT_FALSE(popUp.isShow()) << "nothing of his is left";
}

TEST_F(WorldHUDTest, AnAnswerInTheFriendsWindowBringsUpTheNextQuestion) {
    const WorldHUDNotificationMessagePanel& popUp = *bar->notificationPanel;
    BuddyManager::ReceiveBuddyRequest("bob", "Bob");
    NotificationMessageManager::AddReceiveGiftNotification("Food_Cake", "carl", "Carl", false);
    Tap("HUD/Bar/Notification/Card/Close");
    // Answers past the card, which had been put away. The request must vanish from the queue, and
    // the gift behind it brings the card up again.
    BuddyManager::AcceptBuddyRequest("bob");
    EXPECT_TRUE(popUp.isShow());
    EXPECT_EQ(popUp.lblName->text, "Carl");
}

TEST_F(WorldHUDTest, OnlyAnInvitationLiesOverMenus) {
    BuddyManager::ReceiveBuddyRequest("bob", "Bob");
    Tap("Panels/More");
    RunFrames(20, 0.02f);
    // An ordinary request stays beneath the open menu, so its button is covered.
    EXPECT_TRUE(IsCovered(At("HUD/Bar/Notification/Card/Buttons/Accept")));
    const auto invitation = std::make_shared<ServerInvitation>();
    // An empty user is enough here, as only the layer of the card is tested and not what it says.
    invitation->inviter = std::make_shared<ServerUser>();
    NotificationMessageManager::AddInviteGameNotification(invitation, true);
    RunFrames(20, 0.02f);
    EXPECT_FALSE(IsCovered(At("HUD/Bar/Notification/Card/Buttons/Accept")));
}

// ---- Status

TEST_F(WorldHUDTest, FollowsLevelHealthAndCoins) {
    const WorldHUDPlayerInfoPanel& info = *Shown<WorldHUDPlayerInfoPanel>();
    PlayerData& player = *PlayerManager::playerData();
    // Badges go in steps of ten, so 10 is the last level of the first and 11 begins the second.
    // Level 400 lies beyond them all and keeps the highest badge.
    for (const auto& [level, badge] : {std::pair(10, "Badge 1-10"), {11, "Badge 11-20"}, {400, "Badge 291-300"}}) {
        player.ReloadLevel(level);
        EXPECT_EQ(info.playerLevel->iconLevelBackground->spriteName, badge);
        // Equal names prove little if no such picture exists, hence the look into the known
        // sprites.
        EXPECT_TRUE(Sprite::IsKnown(badge));
    }
    player.ReloadHealth(25);
    // A quarter has an exact binary form, so the plain comparison is enough.
    EXPECT_EQ(info.playerHealth->healthProgress->value, 0.25f);

    const Ref<WorldHUDBalanceInfoPanel> balance = Shown<WorldHUDBalanceInfoPanel>();
    player.ReloadCoin(12345);
    // Written without a separator, whereas the player card shows the same amount as 12,345.
    EXPECT_EQ(balance->lblBalance->text, "12345");
    EventManager::DispatchEvent(WorldUIEventId::SHOW_COIN_BALANCE, PanelState::SHOW, 3.f);
    // Shown for 3 seconds: still there after 2.9 and gone after 3.1.
    Frame::Run(2.9f);
    EXPECT_TRUE(balance->isShow());
    Frame::Run(0.2f);
    EXPECT_FALSE(balance->isShow());
}

TEST_F(WorldHUDTest, TheNextBoostFollowsWhenOneEnds) {
    // Both boosts began a second ago, so they are running as soon as they are added.
    const double start = Clock::realTime() - 1;
    ProgressionManager::AddBoostExp("long", 2.5, start, start + 20, "Weekend");
    ProgressionManager::AddBoostExp("short", 3, start, start + 10, "Party");
    const Ref<WorldHUDXPGainPanel> banner = Shown<WorldHUDXPGainPanel>();
    ASSERT_TRUE(banner);
    EXPECT_EQ(banner->lblContent->text, "TRIPLE XP");
    // The short boost has now run for 11 of its 10 seconds and is over, so the banner must pass to
    // the long one without closing.
    Frame::Run(10);
    EXPECT_TRUE(banner->isShow());
    // A factor of 2.5 is still called double, so the fraction is not rounded up.
    EXPECT_EQ(banner->lblContent->text, "DOUBLE XP");
    // The bar shows the time gone by: 1 second before the test and 10 in it are 11 of 20, or 0.55.
    // The tolerance allows for the length of a frame.
    EXPECT_NEAR(banner->progress->value, 0.55f, 0.01f);
    Frame::Run(10);
    EXPECT_FALSE(banner->isShow());
}

TEST_F(WorldHUDTest, TheOxygenGaugeShowsWhileAirIsShort) {
    const WorldHUDOxygenPanel& gauge = *Shown<WorldHUDOxygenPanel>();
    const struct {
        bool isInWater;
        float part;
        bool isShown, isDanger;
    } cases[] = {{true, 1, false, false}, {true, 0.3f, true, false}, {true, 0.25f, true, true}, {false, 0.25f, false, true}};
    for (const auto& [isInWater, part, isShown, isDanger] : cases) {
        // Oxygen is set before the event, and as a share of the maximum, so the cases hold for any
        // capacity.
        PlayerManager::playerData()->oxygen = part * PlayerManager::playerData()->maxOxygen;
        EventManager::DispatchEvent(WorldEventId::SWIM_OXYGEN_LIMITED, isInWater);
        Frame::Run(0.02f);
        EXPECT_EQ(gauge.container->isActive(), isShown) << part;
        EXPECT_EQ(gauge.progressSprite->color == gauge.dangerColor, isDanger) << part;
    }
}

}  // namespace game::hud_test
