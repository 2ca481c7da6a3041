/*
 * Drives the pet hub and its panels as a player would, with a server that answers. The fixture
 * logs in, has the server hand out an egg and a pet through a command of its own, and waits until
 * they arrive in PetManager. Each test then selects an entry, opens the hub on it and presses its
 * controls. Requests take some frames to be answered, so tests wait until the pending callback in
 * PetManager is empty again before they look at the result.
 */
#include <gmock/gmock.h>

#include "engine/audio/Audio.h"
#include "engine/ui/Controls.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/pets/PetManager.h"
#include "game/pets/ui/PetActionLists.h"
#include "game/pets/ui/PetPreviewPanel.h"
#include "game/pets/ui/SetPetNamePanel.h"
#include "server/Command.h"
#include "server/Pets.h"
#include "support/GameSession.h"

namespace server {

// Gives the player an egg that hatches in an hour, and a pet.
static Table Adopt(Call& p_call) {
    Profile profile(p_call.storage, p_call.player.name);
    AddEgg(profile, "Egg_Star");
    AddNewPet(profile, "Pet_COMMON_ANIMAL", "Waffle");
    // The changes are made to this profile object, so it has to be written after the last of them.
    profile.Write();
    return {};
}
COMMAND("test.adopt", Adopt)

}  // namespace server

namespace game::pet_hub_test {

TEST(HatchTimeTest, IsWrittenInWholeUnits) {
    // Seconds are rounded before the unit is chosen: 59.7 becomes 60 and so a minute, not 60 s.
    // Minutes within hours are cut off, as 3700 seconds are 61.7 minutes and give 01:01. Days are
    // rounded up, so 25 hours are 2 d.
    for (const auto& [seconds, text] : {std::pair(42.3f, "42 s"),
                                        {59.7f, "01:00 m"},
                                        {119.7f, "02:00 m"},
                                        {125, "02:05 m"},
                                        {3599.8f, "01:00 h"},
                                        {3700, "01:01 h"},
                                        {90000, "2 d"}})
        EXPECT_EQ(FormatHatchTime(seconds), text);
}

class PetHubTest : public GameSession {
protected:
    PetHubTest() {
        ItemManager::Initialise();
        PlayerManager::Initialise();
        Login();
        SFSManager::handlerExtension().SendExtension("test.adopt");
        // The pet was added after the login, so the player data is requested once more.
        SFSManager::GetPlayerData();
        EXPECT_TRUE(RunUntil([] { return !PetManager::pets.empty(); }));
        PetPreviewPanel::currentPetType = PetType::ANIMAL;
    }
    PetPreviewPanel& OpenHub(const Shared<Record>& p_entry) {
        // The entry, an egg or a pet, is selected before the panel is generated and shown, because
        // the hub takes what it displays from the selection.
        PetManager::SelectPet(p_entry);
        PetPreviewPanel& hub = PetPreviewPanel::GeneratePanel();
        hub.Show();
        return hub;
    }
};

TEST_F(PetHubTest, ARefusedHatchingLeavesItUsable) {
    const Shared<EggData> egg = PetManager::eggs.back();
    // Only the local copy is due. For the server the egg still needs an hour, so it refuses to
    // open it.
    egg->endTime = 0;  // as if the clock of this device were wrong
    PetPreviewPanel& hub = OpenHub(egg);
    hub.Hide();
    EXPECT_TRUE(hub.isShow()) << "while an egg is being opened, the hub stays";
    // The callback is set while the request is under way and emptied by the refusal too. From then
    // on the hub can be hidden, and the egg must still be in the list.
    EXPECT_TRUE(RunUntil([&] { return !PetManager::OnOpenEgg; }));
    hub.Hide();
    EXPECT_FALSE(hub.isShow());
    EXPECT_TRUE(Contains(PetManager::eggs, egg));
}

TEST_F(PetHubTest, ARefusedNameCanBeWrittenAnew) {
    PetPreviewPanel& hub = OpenHub(PetManager::pets.at(0));
    hub.OnUIClickRename();
    SetPetNamePanel& naming = *hub.petNamingPanel;
    const auto write = [&](const std::string& p_petId, const char* p_name) {
        naming.PetID = p_petId;
        naming.inputName->SetText(p_name, true);
        naming.OnUIClickConfirmName();
        EXPECT_TRUE(RunUntil([] { return !PetManager::OnNameChange; }));
    };
    // The server knows no pet 999, so the name is refused: the panel stays open for another try
    // and the old name is kept. The second call uses the real id and must update both the record
    // and the label.
    write("999", "Toast");
    EXPECT_TRUE(naming.isShow());
    EXPECT_EQ(hub.petData->name, "Waffle");
    write(hub.petData->player_pet_id, "Toast");
    EXPECT_FALSE(naming.isShow());
    EXPECT_EQ(hub.petData->name, "Toast");
    EXPECT_EQ(hub.lblName->text, "Toast");
}

TEST_F(PetHubTest, SendsClothesOnceThePetIsDressed) {
    PetPreviewPanel& hub = OpenHub(PetManager::pets.at(0));
    const auto hat = std::make_shared<PetItemData>(PetManager::GetPetItemVO("PetItem_PartyHat"), "", 1);
    const auto putOnOrOff = [&] {
        // The tab is opened outside of Sent, so that only messages caused by choosing the hat are
        // counted.
        hub.btnCustomization->Get<Toggle>()->Set(true);
        return Sent([&] { hub.SelectPetCustomization(Shared<PetItemData>(hat)); });
    };
    // Closing the tab, quitting and closing the hub must each send the clothes. Closing comes last
    // because the hub cannot be used after it. The hat goes on, off and on again, so there is a
    // change to send in every round.
    const std::function<void()> endings[] = {[&] { hub.btnCustomization->Get<Toggle>()->Set(false); }, [&] { hub.OnQuit(); },
                                             [&] { hub.Close(true); }};
    for (const auto& end : endings) {
        EXPECT_EQ(putOnOrOff(), "");
        EXPECT_THAT(Sent(end), testing::StartsWith("player.updatePet"));
    }
}

TEST_F(PetHubTest, OnlyTheTabOfTricksClosesWithAChoice) {
    PetPreviewPanel& hub = OpenHub(PetManager::pets.at(0));
    for (const auto& [button, panel] : {std::pair(hub.btnAction, hub.actionSelectionPanel), {hub.btnTraining, hub.trainingPanel}}) {
        button->Get<Toggle>()->Set(true);
        hub.SelectPetAction(hub.petData->GetPetAction("Come"));
        // A choice closes the list of tricks, while the training panel stays open for the next
        // one.
        EXPECT_EQ(panel->isActive(), panel == hub.trainingPanel);
    }
}

TEST_F(PetHubTest, ABarShowsTheTrainingOfEveryTrick) {
    PetPreviewPanel& hub = OpenHub(PetManager::pets.at(0));
    hub.btnTraining->Get<Toggle>()->Set(true);
    const Shared<PetActionData> fetch = hub.petData->GetPetAction("Fetch");  // which every pet knows from the start
    const auto cards = hub.trainingPanel->GetAllInChildren<PetActionItem>();
    // Finds the card by the record it shows and not by its position, so the order of the cards
    // does not matter.
    const auto card = std::ranges::find(cards, Shared<Record>(fetch), [](const auto& p_card) { return p_card->dataObject; });
    ASSERT_NE(card, cards.end());
    // Five stages fill the bar, so a progress of 2.3 is 0.46 of it. The icon appears only at
    // exactly 1. The card has to follow the record without being opened again.
    for (const auto& [progress, part] : {std::pair(2.3f, 0.46f), {5, 1}}) {
        fetch->UpdateProgress(progress);
        EXPECT_FLOAT_EQ((*card)->sliderTrainingProgress->value, part);
        EXPECT_EQ((*card)->completeIcon->object().isActive(), part == 1);
    }
}

TEST_F(PetHubTest, ItsPreviewIsSilentOnceItIsHidden) {
    PetPreviewPanel& hub = OpenHub(PetManager::pets.at(0));
    for (const bool isShown : {true, false}) {
        if (!isShown) hub.Hide();
        // Silences what opening the hub or the previous round has started, so that the sound can
        // only come from the energy update. The round with the hub shown proves that the update is
        // audible at all.
        Audio::StopCategory("SFX");
        PetManager::pets[0]->UpdateEnergy(0);
        EXPECT_EQ(Audio::IsPlaying("petsystem_pet_emojiappear"), isShown);
    }
}

TEST_F(PetHubTest, NobodyCallsItOnceItHasGone) {
    PetPreviewPanel& hub = OpenHub(PetManager::pets.at(0));
    hub.Close(true);
    Frame::Run(0.02f);
    EXPECT_FALSE(PetManager::OnDoPetAction);
    // These two calls need no expectation: a handler left behind would reach into the closed hub.
    PetManager::pets[0]->UpdateEnergy(5);
    PetManager::EndPetAction();
}

}  // namespace game::pet_hub_test
