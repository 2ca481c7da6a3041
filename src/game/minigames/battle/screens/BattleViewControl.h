#pragma once

#include "game/core/EventManager.h"
#include "game/minigames/framework/panels/MinigameMenus.h"

namespace game {
class MinigameCompletePanel;
class MinigameStageVO;
class UserData;
}  // namespace game

namespace game::battle {

class BattleLosePanel;
class BattlePlayPanel;
class BattlePromptPanel;

// The screens of a battle: the menus that all minigames share, and those of the match. It shows one at a time, and passes the player's input on to
// the match. A game may lack any of them.
class BattleViewControl : public MinigameMenus {
    EXPOSE(BattleViewControl, MinigameMenus, playPanel, losePanel, completePanel, promptPanel)
public:
    Signal<> EventCompleteGame, EventRestartGame, EventSpectatePlayer, EventClosePrompt;
    Signal<const Shared<MinigameModeVO>&> EventJoinLobby;     // raised when the lobby is already shown
    Signal<const Shared<MinigameStageVO>&> EventSelectStage;  // raised with the stage that the host has chosen
    Signal<const Shared<UserData>&> EventLobbyPlayerEnter, EventLobbyPlayerReady;
    Signal<> EventPressFirstWeapon, EventReleaseFirstWeapon;
    Signal<> EventClickFirstWeapon, EventClickSecondWeapon, EventClickThirdWeapon;
    Signal<> EventClickReload, EventClickAim, EventClickJump, EventClickCrouch;

    Ref<BattlePlayPanel> playPanel;
    Ref<BattleLosePanel> losePanel;
    Ref<MinigameCompletePanel> completePanel;
    Ref<BattlePromptPanel> promptPanel;

    void Init(MinigameController& p_controller) override;  // called by the controller whose `menus` these are
    virtual void ScreenReady() { ShowRoomPanel(); }
    void CallDestroy();

    void HideAllPanels() override;
    void ShowLobbyPanel() override;
    void ShowPlayPanel();
    void ShowLosePanel();
    void ShowCompletePanel();  // the match fills it in

protected:
    virtual void OnEventLobbyBack() { EventRestartGame(); }
    void OnEventJoinLobby(const Shared<MinigameModeVO>& p_mode);

private:
    void BindControls();

    EventListeners listeners;
};

// The screens of the egg hunts, which begin directly in the lobby.
class EggHuntViewControl : public BattleViewControl {
    EXPOSE(EggHuntViewControl, BattleViewControl)
public:
    void ScreenReady() override {}

protected:
    void OnEventLobbyBack() override { EventCompleteGame(); }
};

// ---- Subclasses of each game

class BattleArenaGameViewControl : public BattleViewControl {
    EXPOSE(BattleArenaGameViewControl, BattleViewControl)
};

class BattleTankViewControl : public BattleViewControl {
    EXPOSE(BattleTankViewControl, BattleViewControl)
};

class DesertBattleGameViewControl : public EggHuntViewControl {
    EXPOSE(DesertBattleGameViewControl, EggHuntViewControl)
};

class ArcticBattleGameViewControl : public EggHuntViewControl {
    EXPOSE(ArcticBattleGameViewControl, EggHuntViewControl)
};

class EggHuntGameViewControl : public EggHuntViewControl {
    EXPOSE(EggHuntGameViewControl, EggHuntViewControl)
};

class IntroBattleGameViewControl : public EggHuntViewControl {
    EXPOSE(IntroBattleGameViewControl, EggHuntViewControl)
};

}  // namespace game::battle
