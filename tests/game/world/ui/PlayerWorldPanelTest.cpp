// Creating, changing and resetting realms, and the lists of other players.
#include "game/world/ui/realms/PlayerWorldPanel.h"

#include <gmock/gmock.h>

#include "game/core/BadWordFilter.h"
#include "game/core/LocalizationManager.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/PlayerInventory.h"
#include "game/net/SFSCommand.h"
#include "support/HUD.h"

namespace game::player_world_panel_test {

// Works the realm window from the list through the forms for creating, changing and resetting,
// against a server that answers within the test. The fixture opens the window and keeps it along
// with its creation form. A test fills in a form, submits it and runs until the command is
// answered, and only then reads the list. Where the form itself should object, the test checks
// that nothing was sent.
class PlayerWorldPanelTest : public HUDSession {
protected:
    PlayerWorldPanelTest() {
        Tap("Panels/Home");
        panel = Shown<PlayerWorldPanel>();
        create = panel->worldCreatePanel;
    }

    // The kind is an index into btnRealms, and the player needs the item for it or the touch does
    // nothing. Returns only once the server has answered, be it with a realm or with a refusal, so
    // callers can check the result at once.
    void Create(int p_kind, const char* p_name) {
        Touch(*panel->btnAddWorld);
        Touch(create->btnRealms[p_kind]->object());
        create->inputName->SetText(p_name);
        create->OnUIClickCreate();
        RunUntilAnswered(SFSCommand::WORLD_CREATE_WORLD);
    }
    // Looked up anew on each call, so that no test holds on to a row while the list changes. An
    // empty list makes at() throw.
    PlayerWorldItemUI& FirstRow() const { return *panel->worldListUI->listItems.at(0); }

    Ref<PlayerWorldPanel> panel;
    Ref<PlayerWorldCreatePanel> create;
};

TEST_F(PlayerWorldPanelTest, ChecksTheFormBeforeAskingTheServer) {
    Touch(*panel->btnAddWorld);
    // As this touch chooses nothing, the form is then submitted without a kind and answers with
    // i010.
    EXPECT_FALSE(Touch(create->btnRealms[1]->object())) << "the player has no such item";
    EXPECT_EQ(Sent([&] { create->OnUIClickCreate(); }), "");
    EXPECT_EQ(create->lblResponse->text, LocalizationManager::GetError("i010"));
    Touch(create->btnRealms[0]->object());
    EXPECT_EQ(create->lblResponse->text, "");
    // Length is judged without the outer spaces: three blanks and a single letter between blanks
    // are both too short. "Sixteen letters!" has 16 characters, one more than is allowed.
    for (const auto& [name, error] : {std::pair("   ", "r031"), {" a ", "r031"}, {"Sixteen letters!", "r032"}, {"bastard", "r030"}}) {
        create->inputName->SetText(name);
        EXPECT_EQ(Sent([&] { create->OnUIClickCreate(); }), "");
        EXPECT_EQ(create->lblResponse->text, LocalizationManager::GetError(error)) << name;
    }
}

TEST_F(PlayerWorldPanelTest, CreatesChangesAndResetsARealm) {
    // These are 17 characters, but 15 remain once the outer spaces are gone, the longest name that
    // passes.
    Create(0, " Fifteen letters ");
    EXPECT_EQ(FirstRow().lblName->text, "Fifteen letters");
    EXPECT_EQ(panel->lblAllowWorldCounter->text, "0");
    EXPECT_FALSE(create->isShow() || panel->btnAddWorld->isActive());
    EXPECT_TRUE(panel->btnClose->isActive());

    Touch(*FirstRow().btnConfig);
    PlayerWorldSettingPanel& setting = *panel->worldSettingPanel;
    setting.inputName->SetText("Annland");
    setting.terraformPermission->OnUIClickPermissionPublic();
    setting.OnUIClickUpdate();
    const Table stored = RunUntilAnswered("world.updateSetting");
    // Text joins the three numbers. Only tp was changed, to 3 for public, while pm and bp keep
    // their 1 and 0, so an update must send the untouched permissions along as they were.
    EXPECT_EQ(Text(stored.Get<int>("pm"), stored.Get<int>("bp"), stored.Get<int>("tp")), "103");
    EXPECT_EQ(FirstRow().lblName->text, "Annland");

    setting.Show(panel->worldListUI->listItems[0]->itemData);
    // The escape ends before the l, which is no hexadecimal digit, so the name holds one control
    // character. The form lets it through and the server does not.
    setting.inputName->SetText("Ann\x01land");
    setting.viewPermission->OnUIClickPermissionPublic();
    setting.OnUIClickUpdate();
    RunUntilAnswered("world.updateSetting");
    EXPECT_EQ(FirstRow().lblName->text, "Annland") << "the server has refused the name";
    // The permission was sent together with the bad name, and a refusal has to leave both as they
    // were.
    EXPECT_NE(FirstRow().itemData->viewPermission, WorldPermission::PUBLIC);

    Touch(*FirstRow().btnRemove);
    EXPECT_THAT(Sent([&] { panel->worldRemovePanel->OnUIClickRemove(); }), testing::HasSubstr("world.resetWorld"));
    // A reset realm stays in the list; only its contents are at stake.
    EXPECT_EQ(panel->worldListUI->listItems.size(), 1u);
}

TEST_F(PlayerWorldPanelTest, ARealmKeepsItsNameThoughNewerWordListsRefuseIt) {
    Create(0, "Annland");
    // Loaded after the realm was made, since the form would have turned the name down otherwise.
    // The update leaves the name alone, so the new list must not stand in the way of the
    // permission.
    BadWordFilter::LoadBlackData("annland");
    PlayerWorldSettingPanel& setting = *panel->worldSettingPanel;
    setting.Show(FirstRow().itemData);
    setting.viewPermission->OnUIClickPermissionPublic();
    setting.OnUIClickUpdate();
    EXPECT_EQ(RunUntilAnswered("world.updateSetting").Get<int>("pm"), static_cast<int>(WorldPermission::PUBLIC));
}

TEST_F(PlayerWorldPanelTest, ARefusedRealmCostsNothingAndUnlocksTheForm) {
    PlayerInventory::instance().AddItem("ItemCreateWorldBig", 1, true);  // the server does not know of this item
    Create(2, "Annland");
    EXPECT_TRUE(create->btnCreate->isActive());
    EXPECT_FALSE(create->lblResponse->text.empty());
    // The player starts with one realm to create, and the added item makes two. Had the refused
    // attempt been charged, the counter would show 1.
    EXPECT_EQ(panel->lblAllowWorldCounter->text, "2");
}

TEST_F(PlayerWorldPanelTest, AnotherPlayersListIsReadOnlyAndIgnoresLateAnswers) {
    // Bob's realm must exist on the server before the panel asks for his list.
    TestPlayer(server, "bob")
        .Ask("world.createWorld", {{"id", "ItemCreateWorld"}, {"n", "Bobville"}, {"pm", 3}, {"tp", 0}, {"bp", 0}, {"mp", 0}, {"cp", 0}});
    panel->Show(std::string("bob"));
    // Stops the test if no row arrives, because FirstRow needs one.
    ASSERT_TRUE(RunUntil([&] { return panel->worldListUI->isHasItem(); }));
    EXPECT_FALSE(FirstRow().btnConfig->isActive() || FirstRow().btnRemove->isActive() || panel->btnAddWorld->isActive());

    panel->Show(std::string("carl"));
    // An answer for bob while the panel waits for carl. Taking it would end the loading and show
    // an empty list under the wrong name.
    EventManager::DispatchEvent(PlayerManager::EVENT_GET_PLAYER_WORLD, "bob", "", std::vector<Shared<WorldDAO>>());
    EXPECT_TRUE(panel->loadingContainer->isActive());
}

TEST_F(PlayerWorldPanelTest, AnErrorEndsTheLoading) {
    panel->Show(std::string("bob"));
    // Hands the error straight to the answer handler, with no data beside it. The loading sign has
    // to go all the same, or the panel would seem to wait for ever.
    PlayerManager::OnGetPlayerWorld({}, "s002");
    EXPECT_FALSE(panel->loadingContainer->isActive());
    EXPECT_EQ(panel->lblError->text, LocalizationManager::GetError("s002"));
}

}  // namespace game::player_world_panel_test
