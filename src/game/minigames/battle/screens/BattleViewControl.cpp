/*
 * Connects the screens of a battle to the match. Init binds the callbacks of the lobby, lose,
 * prompt and play panels, along with two gateway events, to the signals of this class, and the
 * match subscribes to those. Input thus flows from panel to callback to signal. CallDestroy takes
 * the listeners and subscriptions apart before it destroys the object. The Show methods hide the
 * other panels first, and egg hunts change where the lobby's back button leads.
 */
#include "game/minigames/battle/screens/BattleViewControl.h"

#include "engine/object/Register.h"
#include "game/minigames/battle/screens/BattlePanels.h"
#include "game/minigames/battle/screens/BattlePlayPanel.h"
#include "game/minigames/framework/GatewayEventId.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/framework/lobby/MinigameStageLobbyPanel.h"

namespace game::battle {

REGISTER(BattleViewControl)
REGISTER(EggHuntViewControl)
REGISTER(BattleArenaGameViewControl)
REGISTER(BattleTankViewControl)
REGISTER(DesertBattleGameViewControl)
REGISTER(ArcticBattleGameViewControl)
REGISTER(EggHuntGameViewControl)
REGISTER(IntroBattleGameViewControl)

BattlePlayPanel& BattleViewControl::play() const { return dynamic_cast<BattlePlayPanel&>(*playPanel); }

void BattleViewControl::Init(MinigameController& p_controller) {
    MatchViewControl::Init(p_controller);
    // Other kinds of lobby have no choice of a stage; for them the cast gives null and
    // EventSelectStage is never raised from here.
    if (const auto lobby = lobbyPanel.As<MinigameStageLobbyPanel>())
        lobby->OnStageSelect = {this, [this](const Shared<MinigameStageVO>& p_stage) { EventSelectStage(p_stage); }};
    losePanel->OnEventSpectatePlayer = {this, [this] { EventSpectatePlayer(); }};
    if (promptPanel) promptPanel->OnEventClose = {this, [this] { EventClosePrompt(); }};
    BindControls();
    listeners.Add(GatewayEventId::USER_ENTER_ROOM, {this, [this](const Shared<UserData>& p_user) { EventLobbyPlayerEnter(p_user); }});
    listeners.Add(GatewayEventId::USER_IS_READY, {this, [this](const Shared<UserData>& p_user) { EventLobbyPlayerReady(p_user); }});
    PlayMusic();  // an invited hunter waits without a panel that would start it
}

void BattleViewControl::BindControls() {
    using View = BattleViewControl;
    using Panel = ShooterCallbacks;
    // Pairs each button callback of the play panel with the signal it raises. A new control needs
    // a line here and its signal in the list in CallDestroy.
    static constexpr std::pair<Callback<void()> Panel::*, Signal<> View::*> CONTROLS[] = {
        {&Panel::OnPressFirstWeapon, &View::EventPressFirstWeapon},
        {&Panel::OnReleaseFirstWeapon, &View::EventReleaseFirstWeapon},
        {&Panel::OnClickFirstWeapon, &View::EventClickFirstWeapon},
        {&Panel::OnClickSecondWeapon, &View::EventClickSecondWeapon},
        {&Panel::OnClickThirdWeapon, &View::EventClickThirdWeapon},
        {&Panel::OnClickReload, &View::EventClickReload},
        {&Panel::OnClickAim, &View::EventClickAim},
        {&Panel::OnClickJump, &View::EventClickJump},
        {&Panel::OnClickCrouch, &View::EventClickCrouch},
    };
    // The init capture copies the member pointer, so the callback does not depend on the loop
    // variable. play() casts by reference and throws std::bad_cast if the panel is not a
    // BattlePlayPanel.
    for (const auto& [button, event] : CONTROLS) play().*button = {this, [this, event = event] { (this->*event)(); }};
}

void BattleViewControl::CallDestroy() {
    // Goes first, so that no gateway event can raise a signal while the signals are being cleared.
    listeners.Clear();
    for (Signal<>* event : {&EventSpectatePlayer, &EventClosePrompt, &EventPressFirstWeapon, &EventReleaseFirstWeapon, &EventClickFirstWeapon,
                            &EventClickSecondWeapon, &EventClickThirdWeapon, &EventClickReload, &EventClickAim, &EventClickJump, &EventClickCrouch})
        event->Clear();
    // These three carry an argument, so their types do not fit the array of Signal<> pointers
    // above.
    EventSelectStage.Clear();
    EventLobbyPlayerEnter.Clear();
    EventLobbyPlayerReady.Clear();
    object().Destroy();
}

// ---- What is shown

void BattleViewControl::HideAllPanels() {
    MatchViewControl::HideAllPanels();
    losePanel->Hide();
    // Hiding does not count as closing: EventClosePrompt is raised only through the panel's close
    // callback.
    if (promptPanel) promptPanel->Hide();
}

void BattleViewControl::ShowLobbyPanel() {
    MatchViewControl::ShowLobbyPanel();
    ShowCoins();
}

void BattleViewControl::ShowLosePanel() {
    // Must come before Show, because it hides the lose panel as well.
    HideAllPanels();
    losePanel->Show();
}

// ---- Egg hunts. There is no choice of a mode to go back to.

void EggHuntViewControl::Init(MinigameController& p_controller) {
    BattleViewControl::Init(p_controller);
    // Set after the base Init, so that this handler is the one in place when Init ends. Going back
    // from the lobby asks the controller to quit the game.
    lobbyPanel->OnEventBackRestart = Call<&MinigameController::RequestQuitGame>(&p_controller);
}

}  // namespace game::battle
