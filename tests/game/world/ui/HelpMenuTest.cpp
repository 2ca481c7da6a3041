// The panels that the HUD's help menu opens.
#include <cstdlib>

#include "engine/audio/Audio.h"
#include "engine/input/Window.h"
#include "engine/render/Screen.h"
#include "game/core/LocalizationManager.h"
#include "game/core/ServerConfig.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/PlayerInventory.h"
#include "game/net/SFSCommand.h"
#include "game/world/ui/help/PromoCodePanel.h"
#include "game/world/ui/help/WorldHelpPanel.h"
#include "game/world/ui/help/WorldLinkAccountPanel.h"
#include "game/world/ui/help/WorldSettingsPanel.h"
#include "support/HUD.h"

namespace game::help_menu_test {

class HelpMenuTest : public HUDSession {
protected:
    // The event opens the panel and Shown then looks for one of the given type, so the two
    // arguments must belong together.
    template <class Panel> static Panel& Open(EventId<PanelState> p_eventId) {
        EventManager::DispatchEvent(p_eventId, PanelState::SHOW);
        return *Shown<Panel>();
    }
    // Hands the reply straight to the handler, with no error and one coin reward per amount. {1,
    // 2, 4} is worth 7 coins in three boxes, and an empty list is a valid answer without rewards.
    static void GrantCoins(const std::vector<int>& p_amounts) {
        Value::List rewards;
        for (const int amount : p_amounts) rewards.push_back(Table{{"ty", 1}, {"a", amount}});
        PlayerManager::OnGetPlayerPromo({{"rw", rewards}}, "");
    }
};

TEST_F(HelpMenuTest, SettingsTakeEffectAtOnceAndAgainAtTheNextLogin) {
    auto& settings = Open<WorldSettingsPanel>(WorldUIEventId::SHOW_HELP_SETTINGS_PANEL);
    // One button silences both music and ambience. Volumes are not negative, so a sum of 0 means
    // that both are off.
    Touch(settings.btnMusic->object());
    EXPECT_EQ(Audio::GetVolume("Music") + Audio::GetVolume("Ambience"), 0);
    EXPECT_EQ(Audio::GetVolume("SFX"), 1);
    Touch(settings.btnSFX->object());
    EXPECT_EQ(Audio::GetVolume("SFX"), 0);

    Touch(At("Quality/Low"));
    // Reads the chosen quality and overwrites it with 2 in one step. The check that follows can
    // then only get 0 back from what was stored.
    EXPECT_EQ(std::exchange(Screen::quality, 2), 0);
    GameConfig::CheckAndResetQuality();
    EXPECT_EQ(Screen::quality, 0);
}

TEST_F(HelpMenuTest, WithoutABrowserWebLinksGoToTheClipboard) {
    // Copied into a string, because setenv may invalidate the pointer that getenv returned.
    const std::string programs = std::getenv("PATH");
    // With no program to be found on the path, a browser cannot be started and the link has to
    // take the other way.
    setenv("PATH", "/nowhere", true);
    Open<WorldHelpPanel>(WorldUIEventId::SHOW_HELP_HELP_PANEL);
    for (const auto& [link, page] : {std::pair("Privacy", "/privacy"), std::pair("Terms", "/terms-and-conditions")}) {
        Touch(At(link));
        EXPECT_EQ(Window::clipboard(), ServerConfig::WEB_HOST + page);
    }
    // The environment belongs to the whole process, so later tests need the path back. Failed
    // expectations above do not end the test, so this line is still reached.
    setenv("PATH", programs.c_str(), true);
}

TEST_F(HelpMenuTest, LinkFormChecksTheAddressAndExplainsRefusals) {
    auto& panel = Open<WorldLinkAccountPanel>(WorldUIEventId::SHOW_LINK_ACCOUNT_PANEL);
    // Neither address may cause a message to the server. The second has an @ but no dot after it.
    for (const auto& [address, error] : {std::pair{"", "Please type the email"}, {"mum@home", "r023"}}) {
        panel.inputEmail->SetText(address);
        EXPECT_EQ(Sent([&] { panel.OnUIClickSubmit(); }), "");
        EXPECT_EQ(panel.lblResponse->text, LocalizationManager::GetError(error));
    }
    // The answer is not always shown under its own code: r023 from the server appears as c005,
    // while the form's own check above shows r023 itself.
    for (const auto& [answer, shown] : {std::pair{"r023", "c005"}, {"i001", "c004"}, {"c004", "c004"}}) {
        // No submit comes before these answers, so the button is switched off by hand to show that
        // each answer brings it back.
        panel.btnSubmit->SetActive(false);
        EventManager::DispatchEvent(SFSCommand::PLAYER_LINK_ACCOUNT, Table(), std::string(answer));
        EXPECT_EQ(panel.lblResponse->text, LocalizationManager::GetError(shown));
        EXPECT_TRUE(panel.btnSubmit->isActive());
    }
}

TEST_F(HelpMenuTest, PromoRewardsAreCollectedOnceHoweverThePanelGoesOn) {
    const std::function<void(PromoCodePanel&)> ways[] = {
        [](PromoCodePanel& p_panel) {
            GrantCoins({1, 2, 4});
            EXPECT_FALSE(p_panel.btnClose->isActive());
            // One choice collects all three rewards, 1 + 2 + 4 = 7, and the remaining boxes no
            // longer react. Until then the panel cannot be closed with its button.
            EXPECT_TRUE(Touch(p_panel.lootbox[2]->object()));
            EXPECT_FALSE(Touch(p_panel.lootbox[0]->object()));
        },
        [](PromoCodePanel& p_panel) {
            GrantCoins({7});
            // The reward has arrived but no box was chosen, so hiding the panel must pay it out.
            p_panel.Hide();
        },
        [](PromoCodePanel& p_panel) {
            // Here the answer comes when the panel is already hidden, and the coins must still
            // arrive.
            p_panel.Hide();
            GrantCoins({7});
        },
    };
    for (const auto& way : ways) {
        const int before = PlayerManager::playerData()->coins;
        way(Open<PromoCodePanel>(WorldUIEventId::SHOW_HELP_PROMO_PANEL));
        // These 2.5 s leave time for a delayed second payment to show up as more than 7 coins.
        RunFrames(25, 0.1f);
        EXPECT_EQ(PlayerManager::playerData()->coins, before + 7);
    }
}

TEST_F(HelpMenuTest, APromoEggIsShownButArrivesSeparately) {
    auto& panel = Open<PromoCodePanel>(WorldUIEventId::SHOW_HELP_PROMO_PANEL);
    PlayerManager::OnGetPlayerPromo({{"rw", Value::List{Table{{"ty", 0}, {"a", 1}, {"i", "Egg_Speckled"}}}}}, "");
    EXPECT_TRUE(Touch(panel.lootbox[0]->object()));
    // Opening the box adds nothing to the inventory. If it did, the egg would count twice once its
    // own delivery came.
    EXPECT_EQ(PlayerManager::inventory().GetItemAmount("Egg_Speckled"), 0);
}

TEST_F(HelpMenuTest, PromoCodeReachesNoLogAndAnEmptyAnswerFreesThePanel) {
    auto& panel = Open<PromoCodePanel>(WorldUIEventId::SHOW_HELP_PROMO_PANEL);
    panel.inputCode->SetText("TOPSECRET");
    // Only the start of the message is compared. The code itself does travel to the server, but
    // must be missing from each line of the log.
    EXPECT_TRUE(Sent([&] { panel.OnUIClickSubmit(); }).starts_with("player.usePromo"));
    for (const std::string& line : GameLog::Lines()) EXPECT_EQ(line.find("TOPSECRET"), line.npos) << line;
    EXPECT_FALSE(panel.btnClose->isActive());
    // The close button is locked while an answer is awaited. No box will appear to be chosen here,
    // so the answer itself has to unlock it.
    GrantCoins({});
    EXPECT_TRUE(panel.btnClose->isActive());
    EXPECT_EQ(panel.lblResponse->text, "Your code works!");
}

}  // namespace game::help_menu_test
