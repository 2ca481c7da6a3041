/*
 * Wires the panels that come before a match to the game's controller and to each other, then
 * switches between them. Init has to run first: it stores the controller and hands out the
 * callbacks by which the panels' buttons reach the controller or come back to this class. Opening
 * the carousel or the lobby follows one pattern: hide what is open, show the new panel, ask for
 * the menu music. The coins belong to the carousel screen, so they appear with it and vanish
 * whenever the panels are hidden.
 */
#include "game/minigames/framework/panels/MinigameMenus.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"
#include "game/minigames/framework/panels/MinigamePlayerCard.h"
#include "game/minigames/framework/panels/MinigamePlayerPreviewPanel.h"
#include "game/minigames/framework/panels/MinigameRoomPanel.h"
#include "game/minigames/framework/panels/MinigameRulesPanel.h"
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"
#include "game/world/ui/dialogs/WorldHUDInfoPanel.h"

namespace game {

REGISTER(MinigameMenus)

void MinigameMenus::Init(MinigameController& p_controller) {
    gameController = &p_controller;
    // A game without a carousel skips this block. The lobby, the start panel and the player card
    // are used unchecked below, so every game has to supply them.
    if (roomPanel) {
        roomPanel->SetGame(*p_controller.gameVO, p_controller.gameModeList);
        roomPanel->OnEventBack = Call<&MinigameController::RequestQuitGame>(&p_controller);
        roomPanel->OnEventGameMode = Call<&MinigameMenus::OnEventShowStartGame>(this);
        roomPanel->OnEventRules = Call<&MinigameMenus::OnEventShowRules>(this);
    }
    lobbyPanel->OnEventRules = Call<&MinigameMenus::OnEventShowRules>(this);
    startGamePanel->OnEventJoin = Call<&MinigameController::StartLobby>(&p_controller);
    lobbyPanel->OnEventBackRestart = Call<&MinigameController::RequestReplayGame>(&p_controller);
    playerCard->Init();
    HideAllPanels();
}

void MinigameMenus::HideAllPanels() {
    // The references are copied into a list of their common base type, so that one loop can test
    // and hide panels of different classes.
    for (const Ref<BasePanel>& panel : std::initializer_list<Ref<BasePanel>>{roomPanel, playerPreviewPanel, rulesPanel, startGamePanel, playerCard})
        if (panel) panel->Hide();
    if (lobbyPanel) lobbyPanel->Hide();  // games destroy it when the match starts
    HideCoins();
}

void MinigameMenus::ShowRoomPanel() {
    HideAllPanels();
    roomPanel->Show();
    // The preview and the coins have to follow HideAllPanels, which hides both of them.
    ShowPreview();
    ShowCoins();
    PlayMusic();
}

void MinigameMenus::ShowPreview() {
    playerPreviewPanel->Show();
    playerPreviewPanel->SetUser(PlayerManager::playerData());
}

void MinigameMenus::ShowCoins() {
    SetCoins(PlayerManager::playerData()->coins);
    if (containerCoins) containerCoins->SetActive(true);
}

void MinigameMenus::HideCoins() {
    if (containerCoins) containerCoins->SetActive(false);
}

void MinigameMenus::SetCoins(int p_amount) {
    // Groups the thousands, so 12500 reads as 12,500.
    if (lblCoins) lblCoins->text = FormatNumber(p_amount, "#,##0");
}

void MinigameMenus::ShowLobbyPanel() {
    HideAllPanels();
    lobbyPanel->Show(true);
    PlayMusic();
}

void MinigameMenus::ShowSquadMissed() {
    // The name comes from the invitation held by the controller, so that data must still exist
    // when this is called.
    const std::string name = WithoutMarks(gameController->invitedData()->inviter->name);
    const std::string text = Text(name, " is no longer waiting for you.", roomPanel ? " Pick a mode to play!" : "");
    SceneObject& note = WorldHUDInfoPanel::ShowInfoPanel("JUST MISSED IT", text, "OK").object();
    note.SetParent(&object());
    note.SetLocalPosition(startGamePanel->object().localPosition());  // in front of the preview's avatar
}

void MinigameMenus::PlayMusic(float p_delay) const {
    // Comparing with the current track lets the music run on when the player moves from the
    // carousel to the lobby, instead of starting again. An empty name leaves the present music
    // alone.
    if (!music.empty() && Audio::currentMusic() != music) Audio::PlayMusic(music, {.delay = p_delay});
}

void MinigameMenus::OnEventShowStartGame(const Shared<MinigameModeVO>& p_mode) { gameController->ShowStartGamePanel(p_mode, false); }
void MinigameMenus::OnEventShowRules(const Shared<MinigameModeVO>& p_mode) { rulesPanel->Show(p_mode); }

}  // namespace game
