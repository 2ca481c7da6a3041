/*
 * Declares the small panels around a battle: the one for a player who is out, the prompt in an egg
 * hunt's lobby, and the start and rules panels. The first two turn clicks into callbacks that
 * their owner sets, so they know nothing of the match. BattleViewControl passes the spectate and
 * close callbacks on as signals. The other types add no behaviour to their base classes.
 */
#pragma once

#include "game/minigames/framework/panels/MinigameRulesPanel.h"
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"

namespace game::battle {

// Shown to a player who is out, so that they can watch the others.
class BattleLosePanel : public BasePanel {
    EXPOSE(BattleLosePanel, BasePanel, btnWatch, OnUIClickNextPlayer, OnUIClickPreviousPlayer, OnUIClickSpectatePlayer)
public:
    // Set by the owner, and emptied by RemoveEvents. A panel that is used again after that needs
    // them set anew.
    Callback<void()> OnEventNextPlayer, OnEventPreviousPlayer, OnEventSpectatePlayer;

    Ref<SceneObject> btnWatch;  // hidden when there is nobody to watch

    // The three click methods only forward. Which player is watched next is decided by whoever set
    // the callbacks.
    void OnUIClickNextPlayer() { OnEventNextPlayer(); }
    void OnUIClickPreviousPlayer() { OnEventPreviousPlayer(); }
    void OnUIClickSpectatePlayer() { OnEventSpectatePlayer(); }
    void RemoveEvents() override;
};

// Tells a player in the lobby that they have already completed this hunt. The match disables their controls until the panel is closed.
class BattlePromptPanel : public BasePanel {
    EXPOSE(BattlePromptPanel, BasePanel)
public:
    // Raised by OnUIClickClose after isActive is cleared and before the base class handles the
    // click.
    Callback<void()> OnEventClose;
    bool isActive = false;  // true until the player closes it, even while it is hidden with the other panels

    // Sets isActive, which just OnUIClickClose clears. Code that hides the panel for a while must
    // therefore not go through OnUIClickClose, or the prompt would count as closed.
    void Show() override;
    void OnUIClickClose() override;
};

// ---- Subclasses of each game

class BattleArenaLosePanel : public BattleLosePanel {
    EXPOSE(BattleArenaLosePanel, BattleLosePanel)
};
class BattleTankLosePanel : public BattleLosePanel {
    EXPOSE(BattleTankLosePanel, BattleLosePanel)
};
class DesertBattleLosePanel : public BattleLosePanel {
    EXPOSE(DesertBattleLosePanel, BattleLosePanel)
};
class ArcticBattleLosePanel : public BattleLosePanel {
    EXPOSE(ArcticBattleLosePanel, BattleLosePanel)
};
class EggHuntLosePanel : public BattleLosePanel {
    EXPOSE(EggHuntLosePanel, BattleLosePanel)
};
class IntroBattleLosePanel : public BattleLosePanel {
    EXPOSE(IntroBattleLosePanel, BattleLosePanel)
};

// The prompt has a subclass for the four games whose screens derive from EggHuntViewControl. The
// arena and the tank battle have none, and there BattleViewControl::promptPanel may be null.
class DesertBattlePromptPanel : public BattlePromptPanel {
    EXPOSE(DesertBattlePromptPanel, BattlePromptPanel)
};
class ArcticBattlePromptPanel : public BattlePromptPanel {
    EXPOSE(ArcticBattlePromptPanel, BattlePromptPanel)
};
class EggHuntPromptPanel : public BattlePromptPanel {
    EXPOSE(EggHuntPromptPanel, BattlePromptPanel)
};
class IntroBattlePromptPanel : public BattlePromptPanel {
    EXPOSE(IntroBattlePromptPanel, BattlePromptPanel)
};

class BattleArenaStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(BattleArenaStartGamePanel, MinigameStartGamePanel)
};
class BattleTankStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(BattleTankStartGamePanel, MinigameStartGamePanel)
};
class DesertBattleStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(DesertBattleStartGamePanel, MinigameStartGamePanel)
};
class ArcticBattleStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(ArcticBattleStartGamePanel, MinigameStartGamePanel)
};
class EggHuntStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(EggHuntStartGamePanel, MinigameStartGamePanel)
};
class IntroBattleStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(IntroBattleStartGamePanel, MinigameStartGamePanel)
};

class BattleArenaRulesPanel : public MinigameRulesPanel {
    EXPOSE(BattleArenaRulesPanel, MinigameRulesPanel)
};
class BattleTankRulesPanel : public MinigameRulesPanel {
    EXPOSE(BattleTankRulesPanel, MinigameRulesPanel)
};
class DesertBattleRulesPanel : public MinigameRulesPanel {
    EXPOSE(DesertBattleRulesPanel, MinigameRulesPanel)
};
class ArcticBattleRulesPanel : public MinigameRulesPanel {
    EXPOSE(ArcticBattleRulesPanel, MinigameRulesPanel)
};
class EggHuntRulesPanel : public MinigameRulesPanel {
    EXPOSE(EggHuntRulesPanel, MinigameRulesPanel)
};
class IntroBattleRulesPanel : public MinigameRulesPanel {
    EXPOSE(IntroBattleRulesPanel, MinigameRulesPanel)
};

}  // namespace game::battle
