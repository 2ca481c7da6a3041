#pragma once

#include "game/core/EventManager.h"
#include "game/minigames/framework/match/MatchViewControl.h"

namespace game {
class MinigameStageVO;
class UserData;
}  // namespace game

namespace game::battle {

class BattleLosePanel;
class BattlePlayPanel;
class BattlePromptPanel;

// The screens of a battle. It shows one at a time, and passes the player's input on to the match.
class BattleViewControl : public MatchViewControl {
    EXPOSE(BattleViewControl, MatchViewControl, losePanel, promptPanel)
public:
    Signal<> EventSpectatePlayer, EventClosePrompt;
    Signal<const Shared<MinigameStageVO>&> EventSelectStage;  // raised with the stage that the host has chosen
    Signal<const Shared<UserData>&> EventLobbyPlayerEnter, EventLobbyPlayerReady;
    Signal<> EventPressFirstWeapon, EventReleaseFirstWeapon;
    Signal<> EventClickFirstWeapon, EventClickSecondWeapon, EventClickThirdWeapon;
    Signal<> EventClickReload, EventClickAim, EventClickJump, EventClickCrouch;

    Ref<BattleLosePanel> losePanel;
    Ref<BattlePromptPanel> promptPanel;  // only egg hunts have one

    BattlePlayPanel& play() const;

    void Init(MinigameController& p_controller) override;
    void CallDestroy();

    void HideAllPanels() override;
    void ShowLobbyPanel() override;
    void ShowLosePanel();

private:
    void BindControls();

    EventListeners listeners;
};

// The screens of the egg hunts, which begin directly in the lobby.
class EggHuntViewControl : public BattleViewControl {
    EXPOSE(EggHuntViewControl, BattleViewControl)
public:
    void Init(MinigameController& p_controller) override;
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
