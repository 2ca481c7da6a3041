/*
 * Declares what the player sees around a falling-block match, from the lobby to the results, and
 * the controller that holds the match screens. Values flow inwards: setters take lines, score,
 * meter or icons as parameters and write them to labels and slots, so the game rules stay with
 * BlockOutPlayerController. Input flows outwards: a click on the touch controls becomes a callback
 * that carries at most a slot number. The inline setters use their Ref members without a null
 * check, so those references have to be assigned before the first value arrives.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "game/minigames/blockout/BlockOutPowerUps.h"
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"
#include "game/minigames/framework/match/MatchViewControl.h"
#include "game/minigames/framework/panels/MinigameCountdown.h"
#include "game/minigames/framework/panels/MinigamePlayerPreviewPanel.h"
#include "game/minigames/framework/panels/MinigameRoomPanel.h"
#include "game/minigames/framework/panels/MinigameRulesPanel.h"
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"

// The screens of the falling-block game.

namespace game {
// Has to be declared in game itself. Inside game::blockout the same line would declare a different
// class, and virtual_dPad would refer to that one.
class InputComponentVirtualDPad;
}

namespace game::blockout {

// Declarations are enough for these three, because the panels only hold a Ref to them or take them
// by reference. A source file that reads members of the player controller has to include its
// header itself.
class BlockOutBoard;
class BlockOutEquipPanel;
class BlockOutPlayerController;

// This class and the next five add no members, so all of their behaviour comes from the framework
// bases. A change meant for this game alone belongs in an override here, not in the base.
class BlockOutRoomPanel : public MinigameRoomPanel {
    EXPOSE(BlockOutRoomPanel, MinigameRoomPanel)
};
class BlockOutRulesPanel : public MinigameRulesPanel {
    EXPOSE(BlockOutRulesPanel, MinigameRulesPanel)
};
class BlockOutStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(BlockOutStartGamePanel, MinigameStartGamePanel)
};
class BlockOutLobbyPlayerSlotUI : public MinigameLobbyPlayerSlotUI {
    EXPOSE(BlockOutLobbyPlayerSlotUI, MinigameLobbyPlayerSlotUI)
};
class BlockOutLobbyPanel : public MinigameLobbyPanel {
    EXPOSE(BlockOutLobbyPanel, MinigameLobbyPanel)
};
class BlockOutPlayerPreviewPanel : public MinigamePlayerPreviewPanel {
    EXPOSE(BlockOutPlayerPreviewPanel, MinigamePlayerPreviewPanel)
};

// The lines, score and meter of another player, below the copy of their board.
class BlockOutBoardUI : public Component {
    // playerUsername and isAssigned are left out of this list, unlike the references: they change
    // with the match and are not part of the layout.
    EXPOSE(BlockOutBoardUI, Component, linesText, scoreText, powerMeter, powerUpContainer, slot1, slot2)
public:
    Ref<Label> linesText, scoreText;
    Ref<BlockOutPowerMeter> powerMeter;
    Ref<SceneObject> powerUpContainer;
    Ref<BlockOutPowerUpHUDSlot> slot1, slot2;

    std::string playerUsername;  // the login name
    bool isAssigned = false;

    void AssignPlayer(const BlockOutPlayerController& p_player);
    void SetLinesText(float p_lines) { linesText->text = ToText(p_lines); }
    void SetScoreText(float p_score) { scoreText->text = FormatNumber(p_score, "0000"); }
    void SetPowerMeter(float p_value, float p_max);
    void PlayPowerGainVFX() { powerMeter->PlayPowerGainVFX(); }
    void SetPowerUpIcons(const Shared<BlockOutPowerUpVO>& p_first, const Shared<BlockOutPowerUpVO>& p_second);
    void HideAllPowerUpIcons();
    void ShowPowerUpHolder() { powerUpContainer->SetActive(true); }
    void HidePowerUpHolder() { powerUpContainer->SetActive(false); }
};

// The HUD of a match: time, lines, score and meter of the local player, and the displays of the others.
class BlockOutPlayPanel : public BasePanel {
    // A reference added to the HUD has to be added to this list as well as declared below, as the
    // existing ones are.
    EXPOSE(BlockOutPlayPanel, BasePanel, timerText, linesText, goalText, scoreText, comboText, comboVFX, attackText, powerMeter, powerMeterFullVFX,
           fillVFX, fillStartPos, fillEndPos, countDown, powerUpContainer, slot1, slot2, remoteBoardUI)
public:
    Ref<Label> timerText, linesText, goalText, scoreText;
    Ref<Label> comboText, attackText;
    Ref<ParticleSystem> comboVFX;
    Ref<BlockOutPowerMeter> powerMeter;
    Ref<SceneObject> powerMeterFullVFX;
    Ref<SceneObject> fillVFX, fillStartPos, fillEndPos;  // a spark that flies from the board to the meter
    Ref<MinigameCountdown> countDown;
    Ref<SceneObject> powerUpContainer;  // shown only when keys are used; on a touch screen the buttons have the icons
    Ref<BlockOutPowerUpHUDSlot> slot1, slot2;
    std::vector<Ref<BlockOutBoardUI>> remoteBoardUI;

    void SetTimerText(float p_seconds);
    void SetScoreText(float p_score) { scoreText->text = FormatNumber(p_score, "0000"); }
    // Applies no limit itself. The total that BlockOutPlayerController raises with its lines event
    // is already capped at the goal: 19 rows plus 3 with a goal of 20 arrives as 20.
    void SetLinesText(float p_lines) { linesText->text = ToText(p_lines); }
    void SetGoalText(float p_lines) { goalText->text = Text("ROWS OF ", p_lines); }
    void SetPowerMeter(float p_value, float p_max);
    void UpdatePowerUpIconsState(float p_value, float p_max);
    void SetPowerUpIcons(const Shared<BlockOutPowerUpVO>& p_first, const Shared<BlockOutPowerUpVO>& p_second);
    void ShowPowerUpHolder() { powerUpContainer->SetActive(true); }
    void HidePowerUpHolder() { powerUpContainer->SetActive(false); }
    void SetComboText(float p_combo);  // hides the text if p_combo is not positive
    void ShowAttack(const std::string& p_attacker, const std::string& p_powerUp);
    void PlayFillVFX();
    void PlayPowerGainVFX() { powerMeter->PlayPowerGainVFX(); }

    void AssignRemotePlayerToBoardUI(const BlockOutPlayerController& p_player);
    Ref<BlockOutBoardUI> FindRemotePlayerBoardUI(const std::string& p_userName) const;  // null for the local player
    void PlaceRemoteBoardUI(const std::string& p_userName, const Vector3& p_point);     // places the display under that point of the world

    void OnCreate() override;
    void OnFrame() override;

private:
    // Switches off the whole object and leaves the string as it is, so showing the combo again
    // takes both a new text and SetActive(true).
    void HideComboText() { comboText->object().SetActive(false); }
    void HideAttack() { attackText->object().SetActive(false); }

    bool isPlayFill = false;
};

// The touch controls: the pad, and the buttons for actions without a direction.
class BlockOutMobileControlsPanel : public BasePanel {
    // Methods are listed here as well as fields, so a click handler that is renamed below has to
    // be renamed in this list too.
    EXPOSE(BlockOutMobileControlsPanel, BasePanel, powerUpContainer, slot1, slot2, virtual_dPad, OnUIClickUsePowerUp_Slot1, OnUIClickUsePowerUp_Slot2,
           OnUIClickHardDropBlock, OnUIClickSwapBlock)
public:
    // p_slot counts from 1: the handlers below pass 1 for slot1 and 2 for slot2.
    Callback<void(int p_slot)> OnUsePowerUp_UI;
    Callback<void()> OnHardDropBlock_UI, OnSwapBlock_UI;

    Ref<SceneObject> powerUpContainer;
    Ref<BlockOutPowerUpHUDSlot> slot1, slot2;
    Ref<InputComponentVirtualDPad> virtual_dPad;

    void Init() override;
    void RemoveEvents() override;
    void SetPowerUpIcons(const Shared<BlockOutPowerUpVO>& p_first, const Shared<BlockOutPowerUpVO>& p_second);
    void UpdatePowerUpIconsState(float p_value, float p_max);

    // The click handlers take no argument, so each slot needs its own handler with the number
    // written into it. A third slot would need a third handler.
    void OnUIClickUsePowerUp_Slot1() { OnUsePowerUp_UI(1); }
    void OnUIClickUsePowerUp_Slot2() { OnUsePowerUp_UI(2); }
    void OnUIClickHardDropBlock() { OnHardDropBlock_UI(); }
    void OnUIClickSwapBlock() { OnSwapBlock_UI(); }
};

// Shows the values of the board, for debugging.
class BlockOutDebugPanel : public BasePanel {
    EXPOSE(BlockOutDebugPanel, BasePanel, currentScore, currentMeterVal, lastLinesCleared, lastComboCount, moveScore)
public:
    Ref<Label> currentScore, currentMeterVal, lastLinesCleared, lastComboCount, moveScore;

    void ShowAll(const BlockOutPlayerController& p_player);
    void SetScore(float p_score) { currentScore->text = "Current Score: " + FormatNumber(p_score, "000000"); }
    void SetMeterVal(float p_value, float p_max) { currentMeterVal->text = Text("Power Meter: ", p_value, " / ", p_max); }
    // The text says combo, but the value is a number of rows: ClearLines passes how many rows the
    // latest placement has cleared. The combo has its own label, set by SetComboCount.
    void SetLinesCleared(float p_lines) { lastLinesCleared->text = "Last Combo: " + FormatNumber(p_lines, "00"); }
    void SetComboCount(float p_combo) { lastComboCount->text = Text("Combo Count: ", p_combo); }
    // Shows the points of one placement including the combo bonus, while SetScore shows the
    // running total.
    void SetScoreWithBonus(float p_score) { moveScore->text = Text("Last Move Score: ", p_score); }
};

// The row of one player, with their level and the rows that they have cleared.
class BlockOutPlayerResultItem : public MinigamePlayerResultItem {
    EXPOSE(BlockOutPlayerResultItem, MinigamePlayerResultItem, lbllevel, lblLines)
public:
    Ref<Label> lbllevel, lblLines;

    void SetPlayerInfo(const MinigameResult& p_result) override;
    // Only exactly 1 takes the singular, so 0 gives "rows".
    void SetLines(float p_lines) { lblLines->text = FormatNumber(p_lines, "00") + (p_lines == 1 ? " row" : " rows"); }
};

// The results. Winners come first, and the others are sorted by score.
class BlockOutCompletePanel : public MinigameCompletePanel {
    EXPOSE(BlockOutCompletePanel, MinigameCompletePanel)
public:
    using Players = std::vector<Ref<BlockOutPlayerController>>;
    // The list is const, so putting it in order needs a copy; the caller's own order stays as it
    // was.
    void SetResults(const Players& p_players, bool p_isDefaultWin);
};

class BlockOutViewController : public MatchViewControl {
    EXPOSE(BlockOutViewController, MatchViewControl, equipPanel, mobileControlsPanel, debugPanel, isMobile)
public:
    Callback<void(int p_first, int p_second)> OnEventSetEquip;

    Ref<BlockOutEquipPanel> equipPanel;
    Ref<BlockOutMobileControlsPanel> mobileControlsPanel;
    Ref<BlockOutDebugPanel> debugPanel;
    // Starts as true, so a match on a keyboard device has to call SetIfMobile(false).
    bool isMobile = true;  // whether the touch controls are shown; keys work in any case

    // The cast to a reference throws std::bad_cast if playPanel is some other kind of panel, so a
    // wrong setup shows at the first use. playPanel must already be assigned, since it is
    // dereferenced first.
    BlockOutPlayPanel& hud() const { return dynamic_cast<BlockOutPlayPanel&>(*playPanel); }

    void Init(MinigameController& p_controller) override;
    // Only stores the flag. Panels that are already on the screen do not change through this call.
    void SetIfMobile(bool p_isMobile) { isMobile = p_isMobile; }
    // Overridden because the base class cannot know equipPanel, mobileControlsPanel and
    // debugPanel, which are members of this class.
    void HideAllPanels() override;
    void ShowPlayPanel() override;
    void ShowEquipmentPanel();
    void ShowCompletePanel(const BlockOutCompletePanel::Players& p_players, bool p_isDefaultWin);

    // The HUD and the touch controls each have their own slot1 and slot2, so icons set on one do
    // not appear on the other by themselves.
    void SetPowerUpIcons(const Shared<BlockOutPowerUpVO>& p_first, const Shared<BlockOutPowerUpVO>& p_second);
    void SetPowerMeter(float p_value, float p_max);

private:
    void OnEventEquip(int p_first, int p_second);
};

}  // namespace game::blockout
