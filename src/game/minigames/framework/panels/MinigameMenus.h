#pragma once

#include "engine/ui/Label.h"
#include "game/minigames/framework/MinigameVO.h"
#include "game/ui/BasePanel.h"

namespace game {

class MinigameController;
class MinigameLobbyPanel;
class MinigamePlayerCard;
class MinigamePlayerPreviewPanel;
class MinigameRoomPanel;
class MinigameRulesPanel;
class MinigameStartGamePanel;

// The screens before a match, wired to each other and to the game's controller (template "UI/Minigame/Menus"): the mode carousel with the
// player's preview and coins, the rules, the start panel and the lobby. A game may lack the carousel with what belongs to it.
class MinigameMenus : public Component {
    EXPOSE(MinigameMenus, Component, roomPanel, playerPreviewPanel, rulesPanel, startGamePanel, lobbyPanel, playerCard, containerCoins, lblCoins,
           music)
public:
    Ref<MinigameRoomPanel> roomPanel;
    Ref<MinigamePlayerPreviewPanel> playerPreviewPanel;
    Ref<MinigameRulesPanel> rulesPanel;
    Ref<MinigameStartGamePanel> startGamePanel;
    Ref<MinigameLobbyPanel> lobbyPanel;
    Ref<MinigamePlayerCard> playerCard;
    Ref<SceneObject> containerCoins;
    Ref<Label> lblCoins;
    std::string music = "music_gamemodeselect";

    virtual void Init(MinigameController& p_controller);
    virtual void HideAllPanels();
    void ShowRoomPanel();
    void ShowPreview();  // shows the player as they are now, beside the open panel
    virtual void ShowLobbyPanel();
    void ShowCoins();  // shows the player's present number of coins
    void HideCoins();
    void SetCoins(int p_amount);
    void ShowSquadMissed();  // tells an invitee why the start panel has closed

protected:
    void PlayMusic(float p_delay = 0) const;  // does nothing if it is already playing
    virtual void OnEventShowStartGame(const Shared<MinigameModeVO>& p_mode);

private:
    void OnEventShowRules(const Shared<MinigameModeVO>& p_mode);

    Ref<MinigameController> gameController;
};

}  // namespace game
