#pragma once

#include <string>
#include <vector>

#include "game/character/input/InputComponentJoystick.h"
#include "game/minigames/courserace/common/RaceResultsPanel.h"
#include "game/minigames/courserace/skydive/SkyDiveObjects.h"
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"
#include "game/minigames/framework/match/MatchViewControl.h"
#include "game/minigames/framework/panels/MinigameCountdown.h"
#include "game/minigames/framework/panels/MinigameEquipmentPanel.h"
#include "game/minigames/framework/panels/MinigamePlayerPreviewPanel.h"
#include "game/minigames/framework/panels/MinigameRoomPanel.h"
#include "game/minigames/framework/panels/MinigameRulesPanel.h"
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"

namespace game::skydive {

// The HUD of a dive: the score, the progress, and a note on the last event.
class SkyDivePlayPanel : public BasePanel {
    EXPOSE(SkyDivePlayPanel, BasePanel, scoreText, meterFill, meterIcon, meterPosStart, meterPosEnd, parachuteAlert, powerUpNote, waitingNote,
           lblPowerUp, lblPowerUpHint)
public:
    Ref<Label> scoreText;
    Ref<Sprite> meterFill;
    Ref<SceneObject> meterIcon, meterPosStart, meterPosEnd;
    Ref<SceneObject> parachuteAlert;  // hidden when the parachute opens, or after a few seconds
    Ref<SceneObject> powerUpNote;
    Ref<SceneObject> waitingNote;  // shown to a player who has landed before the others
    Ref<Label> lblPowerUp, lblPowerUpHint;

    static std::string FormatScore(float p_score) { return FormatNumber(std::round(p_score), "000000"); }
    void SetScoreText(float p_score);
    void SetMeterValue(float p_value);  // from 0 to 1; the meter eases towards it
    void ShowParachuteAlert();
    void HideParachuteAlert() { parachuteAlert->SetActive(false); }
    void ShowPowerUp(const std::vector<Shared<SkyDivePowerUpVO>>& p_powerUps, PowerUp_Name p_name);

private:
    void HidePowerUp() { powerUpNote->SetActive(false); }
};

// The touch controls: the stick, and the buttons to dive and to open the parachute.
class SkyDiveMobileControlsPanel : public BasePanel {
    EXPOSE(SkyDiveMobileControlsPanel, BasePanel, btn_Dive, btn_Parachute, virtual_joystick, DoDive, StopDive, StartParachute)
public:
    Callback<void()> EventPressDoDive_UI, EventReleaseDoDive_UI, EventPressUseParachute_UI;

    Ref<SceneObject> btn_Dive, btn_Parachute;
    Ref<InputComponentJoystick> virtual_joystick;

    void Show() override;
    void ShowBtn_Parachute() { btn_Parachute->SetActive(true); }
    void HideBtn_Dive() { btn_Dive->SetActive(false); }
    void HideButtons();
    void RemoveEvents() override;

    void DoDive() { EventPressDoDive_UI(); }
    void StopDive() { EventReleaseDoDive_UI(); }
    void StartParachute() { EventPressUseParachute_UI(); }
};

// The choice of gear for a dive: one piece of each kind, which is stored on this device.
class SkyDiveEquipmentPanel : public MinigameEquipmentPanel {
    EXPOSE(SkyDiveEquipmentPanel, MinigameEquipmentPanel)
public:
    static constexpr const char *SavedEquipAvailable = "SDGeqpBool", *SavedEquipList = "SDGeqpList";

    std::vector<Shared<AccessoriesVO>> equippedItems;  // in the order in which they were chosen

    void TakePicks();  // called when a choice has changed
    void LoadPicks() override;
    static void RemoveMainPlayerSavedEquipment();  // the next dive begins without gear

protected:
    std::vector<Shared<AccessoriesVO>> ListItems() const override;
    void SavePicks() override;
};

// Shows the player with the chosen gear.
class SkyDivePlayerPreviewPanel : public MinigamePlayerPreviewPanel {
    EXPOSE(SkyDivePlayerPreviewPanel, MinigamePlayerPreviewPanel, equipmentPanel)
public:
    Ref<SkyDiveEquipmentPanel> equipmentPanel;

protected:
    void LoadCharacter(const Shared<AvatarData>& p_avatar) override;
};

class SkyDiveViewController : public MatchViewControl {
    EXPOSE(SkyDiveViewController, MatchViewControl, mobileControlsPanel, equipmentPanel, countdown)
public:
    Ref<SkyDiveMobileControlsPanel> mobileControlsPanel;
    Ref<SkyDiveEquipmentPanel> equipmentPanel;
    Ref<MinigameCountdown> countdown;

    SkyDivePlayPanel& play() const { return dynamic_cast<SkyDivePlayPanel&>(*playPanel); }

    void Init(MinigameController& p_controller) override;
    void HideAllPanels() override;
};

// ---- Screens like those of other games

class SkyDiveRoomPanel : public MinigameRoomPanel {
    EXPOSE(SkyDiveRoomPanel, MinigameRoomPanel)
};
class SkyDiveRulesPanel : public MinigameRulesPanel {
    EXPOSE(SkyDiveRulesPanel, MinigameRulesPanel)
};
class SkyDiveStartGamePanel : public MinigameStartGamePanel {
    EXPOSE(SkyDiveStartGamePanel, MinigameStartGamePanel)
};
class SkyDiveLobbyPanel : public MinigameLobbyPanel {
    EXPOSE(SkyDiveLobbyPanel, MinigameLobbyPanel)
};
class SkyDiveEquipmentItem : public MinigameEquipmentItem {
    EXPOSE(SkyDiveEquipmentItem, MinigameEquipmentItem)
};
class SkyDivePlayerResultItem : public MinigamePlayerResultItem {
    EXPOSE(SkyDivePlayerResultItem, MinigamePlayerResultItem)
};
class SkyDiveCompletePanel : public courserace::RaceResultsPanel {
    EXPOSE(SkyDiveCompletePanel, RaceResultsPanel)
};

}  // namespace game::skydive
