#pragma once

#include <vector>

#include "engine/ui/Controls.h"
#include "engine/ui/Label.h"
#include "game/character/input/InputComponentJoystick.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpVO.h"
#include "game/minigames/framework/panels/MinigameCountdown.h"
#include "game/ui/BasePanel.h"

namespace game::dronerace {

class DroneRacePlayerController;

// Shows how many batteries the drone has.
class DroneRaceBatteryMeter : public Component {
    EXPOSE(DroneRaceBatteryMeter, Component, batteryBar, icon)
public:
    Ref<ProgressBar> batteryBar;
    Ref<SceneObject> icon;  // pops with each new battery

    void SetBatteryMeterBars(float p_count);
    void PlayBatteryGainVFX();

    void OnFrame() override;

private:
    float batteryBarFill = 0;  // the fill that the bar moves to
};

// The icon of a racer on the bar at the top.
class DroneRaceProgressMeterItem : public Component {
    EXPOSE(DroneRaceProgressMeterItem, Component, playerIcon, leadIcon)
public:
    Ref<SceneObject> playerIcon, leadIcon;
    Ref<DroneRacePlayerController> racer;

    void ShowLeadIcon(bool p_isLeading);  // replaces the normal icon
};

// Shows the progress of all racers, and who leads.
class DroneRaceProgressMeter : public Component {
    EXPOSE(DroneRaceProgressMeter, Component, mainPlayerIcon, remotePlayerIcons, iconsMoveLength)
public:
    Ref<DroneRaceProgressMeterItem> mainPlayerIcon;
    std::vector<Ref<DroneRaceProgressMeterItem>> remotePlayerIcons;  // one for each other racer that a race can have
    float iconsMoveLength = 800;                                     // the width of the bar

    bool isUpdateMainPlayerMeter = true, isUpdateRemoteMeters = true;  // whether the icons move
    bool isFirstRankFinished = false;                                  // the racer who is marked as the leader then stays so

    void SetUpProgressMeter(const std::vector<Ref<DroneRacePlayerController>>& p_racers, float p_maxDistance);
    void DeactivateAllRemoteIcons();
    void HideAllRemoteLeadIcons();

    void OnLateFrame() override;

private:
    void Update(DroneRaceProgressMeterItem& p_item) const;

    float computedMaxDistance = 1;  // metres from the start to the finish
};

// The touch controls: the stick, and the buttons.
class DroneRaceMobileControlsPanel : public BasePanel {
    EXPOSE(DroneRaceMobileControlsPanel, BasePanel, movement_joystick, btnPowerUp, btnDrift, iconPowerUp, OnUIClickPowerUp, OnUIPressDrift,
           OnUIReleaseDrift)
public:
    Callback<void()> OnUsePowerUp_UI;
    Callback<void(bool p_isHeld)> OnUseDrift_UI;

    Ref<InputComponentJoystick> movement_joystick;
    Ref<SceneObject> btnPowerUp;  // shown while the player has a power-up
    Ref<SceneObject> btnDrift;
    Ref<Sprite> iconPowerUp;

    void SetPowerUpIcon(const Shared<DroneRacePowerUpVO>& p_powerUp);
    void HideAllButtons();
    void OnUIClickPowerUp() { OnUsePowerUp_UI(); }
    void OnUIPressDrift() { OnUseDrift_UI(true); }
    void OnUIReleaseDrift() { OnUseDrift_UI(false); }
    void RemoveEvents() override;
};

// The HUD of a race.
class DroneRacePlayPanel : public BasePanel {
    EXPOSE(DroneRacePlayPanel, BasePanel, standingText, lapText, batteryMeter, progressMeter, mobilePanel, countdown, raceWaitMsg, raceFinishedMsg,
           lblWrongWay)
public:
    Ref<Label> standingText, lapText;
    Ref<DroneRaceBatteryMeter> batteryMeter;
    Ref<DroneRaceProgressMeter> progressMeter;
    Ref<DroneRaceMobileControlsPanel> mobilePanel;
    Ref<MinigameCountdown> countdown;
    Ref<SceneObject> raceWaitMsg, raceFinishedMsg, lblWrongWay;

    void SetStandingText(int p_rank);
    void SetLapText(int p_lap, int p_laps);
    void SetBattery(float p_count, bool p_isGained);
    void ShowWrongWayMsg(bool p_show) { lblWrongWay->SetActive(p_show); }
    void ShowRaceFinishMessage();
    void ShowRaceWaitMessage() { raceWaitMsg->SetActive(true); }  // below the finish message
};

}  // namespace game::dronerace
