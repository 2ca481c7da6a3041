#pragma once

#include <string>
#include <vector>

#include "game/minigames/courserace/skydive/SkyDiveLevelCourse.h"
#include "game/minigames/courserace/skydive/SkyDivePlayerController.h"
#include "game/minigames/courserace/skydive/SkyDiveSyncGameAction.h"
#include "game/minigames/framework/match/MatchGameController.h"

namespace game::skydive {

class SkyDiveCameraController;
class SkyDiveViewController;

class SkyDiveGameHandler : public GameGatewayHandler {
    EXPOSE(SkyDiveGameHandler, GameGatewayHandler)
public:
    Names GetTestHostArguments(const Names& p_arguments) override;
};

enum class Platform_SlotID { NONE, SLOT_1, SLOT_2, SLOT_3, SLOT_4, SLOT_5, SLOT_6, SLOT_7, SLOT_8 };

// The place where the player of that number stands before the start, and the edge to which they run.
class SkyDivePlatformSlot : public Component {
    EXPOSE(SkyDivePlatformSlot, Component, slotID, platform_StartPos, platform_EndPos)
public:
    Platform_SlotID slotID = Platform_SlotID::NONE;
    Ref<SceneObject> platform_StartPos, platform_EndPos;

    std::string assigned_player;  // the login name of the player who stands there
};

// Turns the dark sky of space into a blue one during the dive.
class SkyDiveAtmosphere : public Component {
    EXPOSE(SkyDiveAtmosphere, Component, highTop, highHorizon, lowTop, lowHorizon)
public:
    Color highTop, highHorizon, lowTop, lowHorizon;

    void SetProgress(float p_progress);
    void OnStart() override { SetProgress(0); }
};

// A race down to the landing pads. The actions of divers go over the channel and come back to every client, including their own, so that all copies
// do the same. Each client counts the points of its own diver. The match ends once all divers have landed, or when only one of several is left.
class SkyDiveGameController : public MatchGameController<SkyDivePlayerController> {
    EXPOSE(SkyDiveGameController, MatchGameController, powerups, platformSlots, player_camera, currentCourse, atmosphere)
public:
    using Diver = Ref<SkyDivePlayerController>;

    std::vector<Shared<SkyDivePowerUpVO>> powerups;
    std::vector<Ref<SkyDivePlatformSlot>> platformSlots;
    Ref<SkyDiveCameraController> player_camera;
    Ref<SkyDiveLevelCourse> currentCourse;
    Ref<SkyDiveAtmosphere> atmosphere;

    Ref<SkyDiveSyncGameAction> syncGameAction;

    void ScreenReady() override;
    void StartLobby(const Shared<MinigameModeVO>& p_mode) override;

    bool CheckIfAllGameOver() const;
    void CompleteGame();

protected:
    void OpenChannels() override;
    Diver GeneratePlayer(const Shared<UserData>& p_user) override;
    void StartGame() override;
    bool KeepsPlace(const SkyDivePlayerController& p_player) const override { return isGameOver || p_player.isGameOver; }
    void OnPlayerLeft(SkyDivePlayerController& p_player) override;
    void OnBecomeHost() override;

private:
    SkyDiveViewController& viewControl() const;
    void ShowModeNarrative();
    void SetPlayerToPlatformSlot(SkyDivePlayerController& p_player);
    void BindMainPlayer(SkyDivePlayerController& p_player);
    void LoadMainPlayerEquipment();

    Routine StartSequence();
    void StartGameCountDown();
    void MainPlayerStartGame();
    void DelayedCompleteGame();

    void OnUpdatePlayerProgress(float p_progress);
    void OnParachuteAlert();
    void OnGameOver(float p_score);

    void DoPlayerActionMove(const GameActionDAO& p_action);
    void DoActivatePowerUp(const GameActionDAO& p_action);
    void DoActivateHazardEffect(const GameActionDAO& p_action);
    void DoSetGameOver(const GameActionDAO& p_action);
    void DoCopyCoursePart(const GameActionDAO& p_action);
    void DoAddEquipItem(const GameActionDAO& p_action);
    void DoSetupPlayerEquipment(const GameActionDAO& p_action);

    bool isStarted = false;
};

}  // namespace game::skydive
