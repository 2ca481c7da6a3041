/*
 * Runs the choice between two realms and one featured minigame. SetQuestButtonInfo fills the
 * minigame's card from the state of the egg hunt event, and is called when the timed events are
 * loaded. A click first locks the three buttons and then reports through a callback: at once for
 * the minigame, after a pause for a realm.
 */
#include "game/world/map/WorldInitRealmTeleportPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/ui/Touches.h"
#include "game/core/LocalizationManager.h"
#include "game/minigames/framework/MinigameVO.h"
#include "game/progression/events/GameEventManager.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/ui/InstantiatePanel.h"

namespace game {

REGISTER(WorldInitRealmTeleportPanel)

WorldInitRealmTeleportPanel& WorldInitRealmTeleportPanel::GeneratePanel(const std::string& p_path) {
    return InstantiatePanel<WorldInitRealmTeleportPanel>(p_path);
}

// After a login the timed events may arrive later than the panel.
void WorldInitRealmTeleportPanel::AddEvents() {
    Listen(GameEventManager::LOAD_GAME_EVENT, Call<&WorldInitRealmTeleportPanel::SetQuestButtonInfo>(this));
}

void WorldInitRealmTeleportPanel::Show() {
    Parent::Show();
    NarrativeManager::Instance().CheckAndShowDestinationIntro();
}

void WorldInitRealmTeleportPanel::SetQuestButtonInfo() {
    const Shared<GameEventDAO> eggHunt = GameEventManager::GetEggHuntEvent();
    // A missing event counts as no hunt, so the card falls back to the orbit jump unless the hunt
    // is ongoing.
    const bool isEggHunt = eggHunt && eggHunt->status == GameEventStatus::ONGOING;
    questToTrigger = isEggHunt ? eggHuntData : orbitJumpData;
    lblQuestTitle->text = isEggHunt ? "ARACHNOID BLAST" : "ORBIT JUMP SIM";
    questIcon->spriteName = isEggHunt ? "Icon_ArachnoidBlast" : "Icon_OrbitJumpSim";
    eggHuntModel->SetActive(isEggHunt);
    orbitJumpModel->SetActive(!isEggHunt);
    btnQuest1->SetActive(bool(questToTrigger.GetGameVO()));
}

void WorldInitRealmTeleportPanel::ShowError(const std::string& p_code) {
    lblMessage->text = LocalizationManager::GetError(p_code);
    lblMessage->object().parent()->SetActive(true);
}

// The callback is taken by value because the coroutine still needs it after the wait; p_button is
// used only before the wait.
Routine WorldInitRealmTeleportPanel::SelectRealm(SceneObject& p_button, Callback<void()> p_report) {
    constexpr float DIALOGUE_SECONDS = 3;  // the guide comments on the choice
    Audio::Play("ui_positive");
    DisableButtons(p_button);
    if (&p_button == btnRealm1.Get()) NarrativeManager::Instance().CheckAndShowPlayerRealmSelection();
    else NarrativeManager::Instance().CheckAndShowCentralSelection();
    co_await Seconds(DIALOGUE_SECONDS);
    p_report();
}

void WorldInitRealmTeleportPanel::OnUIClickQuest() {
    // Without a game there is nothing to report, so the buttons are left unlocked.
    if (!questToTrigger.GetGameVO()) return;
    Audio::Play("ui_positive");
    DisableButtons(*btnQuest1);
    EventSelectQuest(questToTrigger);
}

// The chosen card shows that it is at work, and the others fade.
void WorldInitRealmTeleportPanel::DisableButtons(const SceneObject& p_chosen) {
    constexpr float FADED = 0.45f;
    for (const Ref<SceneObject>& button : {btnRealm1, btnRealm2, btnQuest1}) {
        // Buttons are compared by address, so p_chosen must be one of these three objects; with
        // any other, all of them would fade.
        const bool isChosen = &*button == &p_chosen;
        button->Get<TouchArea>()->enabled = false;
        button->Get<Widget>()->alpha = isChosen ? 1 : FADED;
        button->Find("Busy")->SetActive(isChosen);
    }
}

}  // namespace game
