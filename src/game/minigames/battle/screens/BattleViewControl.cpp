#include "game/minigames/battle/screens/BattleViewControl.h"

#include "engine/object/Register.h"
#include "game/minigames/battle/screens/BattlePanels.h"
#include "game/minigames/battle/screens/BattlePlayPanel.h"
#include "game/minigames/framework/GatewayEventId.h"
#include "game/minigames/framework/lobby/MinigameStageLobbyPanel.h"
#include "game/minigames/framework/panels/MinigameCompletePanel.h"
#include "game/minigames/framework/panels/MinigameRoomPanel.h"
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"

namespace game::battle {

REGISTER(BattleViewControl)
REGISTER(EggHuntViewControl)
REGISTER(BattleArenaGameViewControl)
REGISTER(BattleTankViewControl)
REGISTER(DesertBattleGameViewControl)
REGISTER(ArcticBattleGameViewControl)
REGISTER(EggHuntGameViewControl)
REGISTER(IntroBattleGameViewControl)

void BattleViewControl::Init(MinigameController& p_controller) {
    MinigameMenus::Init(p_controller);
    if (roomPanel) roomPanel->OnEventBack = {this, [this] { EventCompleteGame(); }};
    if (lobbyPanel) lobbyPanel->OnEventBackRestart = Call<&BattleViewControl::OnEventLobbyBack>(this);
    if (const auto lobby = lobbyPanel.As<MinigameStageLobbyPanel>())
        lobby->OnStageSelect = {this, [this](const Shared<MinigameStageVO>& p_stage) { EventSelectStage(p_stage); }};
    if (startGamePanel) startGamePanel->OnEventJoin = Call<&BattleViewControl::OnEventJoinLobby>(this);
    if (losePanel) losePanel->OnEventSpectatePlayer = {this, [this] { EventSpectatePlayer(); }};
    if (completePanel) completePanel->OnEventComplete = {this, [this] { EventCompleteGame(); }};
    if (completePanel) completePanel->OnEventRestart = {this, [this] { EventRestartGame(); }};
    if (promptPanel) promptPanel->OnEventClose = {this, [this] { EventClosePrompt(); }};
    if (playPanel) BindControls();
    listeners.Add(GatewayEventId::USER_ENTER_ROOM, {this, [this](const Shared<UserData>& p_user) { EventLobbyPlayerEnter(p_user); }});
    listeners.Add(GatewayEventId::USER_IS_READY, {this, [this](const Shared<UserData>& p_user) { EventLobbyPlayerReady(p_user); }});
    PlayMusic();  // an invited hunter waits without a panel that would start it
}

void BattleViewControl::BindControls() {
    using View = BattleViewControl;
    using Panel = ShooterCallbacks;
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
    for (const auto& [button, event] : CONTROLS) (*playPanel).*button = {this, [this, event = event] { (this->*event)(); }};
}

void BattleViewControl::CallDestroy() {
    listeners.Clear();
    for (Signal<>* event : {&EventCompleteGame, &EventRestartGame, &EventSpectatePlayer, &EventClosePrompt, &EventPressFirstWeapon,
                            &EventReleaseFirstWeapon, &EventClickFirstWeapon, &EventClickSecondWeapon, &EventClickThirdWeapon, &EventClickReload,
                            &EventClickAim, &EventClickJump, &EventClickCrouch})
        event->Clear();
    EventJoinLobby.Clear();
    EventSelectStage.Clear();
    EventLobbyPlayerEnter.Clear();
    EventLobbyPlayerReady.Clear();
    object().Destroy();
}

// ---- What is shown

void BattleViewControl::HideAllPanels() {
    MinigameMenus::HideAllPanels();
    for (const Ref<BasePanel>& panel : std::initializer_list<Ref<BasePanel>>{playPanel, losePanel, completePanel, promptPanel})
        if (panel) panel->Hide();
}

void BattleViewControl::ShowLobbyPanel() {
    MinigameMenus::ShowLobbyPanel();
    ShowCoins();
}

void BattleViewControl::ShowPlayPanel() {
    HideAllPanels();
    if (playPanel) playPanel->Show();
}

void BattleViewControl::ShowLosePanel() {
    HideAllPanels();
    if (losePanel) losePanel->Show();
}

void BattleViewControl::ShowCompletePanel() {
    HideAllPanels();
    if (completePanel) completePanel->Show();
    if (playerPreviewPanel) ShowPreview();
}

void BattleViewControl::OnEventJoinLobby(const Shared<MinigameModeVO>& p_mode) {
    ShowLobbyPanel();
    EventJoinLobby(p_mode);
}

}  // namespace game::battle
