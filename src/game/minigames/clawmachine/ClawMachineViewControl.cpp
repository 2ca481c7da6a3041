/*
 * Words the texts of the claw crane's panels and switches between the panels, so that at most one
 * is active.
 */
#include "game/minigames/clawmachine/ClawMachineViewControl.h"

#include "engine/object/Register.h"

namespace game::claw_machine {

REGISTER(ClawMachineStartPanel)
REGISTER(ClawMachinePlayPanel)
REGISTER(ClawMachineCompletePanel)
REGISTER(ClawMachineViewControl)

void ClawMachineStartPanel::SetPlaysLeft(int p_plays) {
    lblPlays->text = p_plays == 0 ? "That was your last try." : p_plays == 1 ? "1 try left" : Text(p_plays, " tries left");
}

void ClawMachinePlayPanel::Reset() {
    // ShowWinMessage and ShowFailMessage only switch a message on, so the last result has to be
    // hidden here.
    successMessage->SetActive(false);
    failMessage->SetActive(false);
}

void ClawMachineCompletePanel::SetWins(int p_wins, bool p_hasPlayed) {
    // Whether a play took place is tested first, since the number of wins is also 0 for somebody
    // who has not played.
    lblPrizes->text = !p_hasPlayed  ? "The toys are still waiting for you!"
                      : p_wins == 0 ? "No prize this time. Have another go!"
                      : p_wins == 1 ? "You caught a toy!"
                                    : Text("You caught ", p_wins, " toys!");
}

void ClawMachineViewControl::Init() {
    // Null matches no panel, so this hides all three until ScreenReady shows the start panel.
    ShowOnly(nullptr);
    startPanel->OnStartGame = Call<&ClawMachineViewControl::OnUIClickStartGame>(this);
}

void ClawMachineViewControl::ShowOnly(const Ref<BasePanel>& p_panel) {
    for (const Ref<BasePanel>& panel : std::initializer_list<Ref<BasePanel>>{startPanel, playPanel, completePanel})
        panel->object().SetActive(panel == p_panel);
}

}  // namespace game::claw_machine
