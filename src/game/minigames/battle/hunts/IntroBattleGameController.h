#pragma once

#include "game/combat/agents/robots/AIDroneController.h"
#include "game/core/ColliderTriggers.h"
#include "game/minigames/battle/hunts/HuntGameController.h"

namespace game::battle {

class IntroBattleCameraControl : public BattleCameraControl {
    EXPOSE(IntroBattleCameraControl, BattleCameraControl)
};

// Every new player's first game. They wake in an escape pod, and the guide leads them to a teleporter in the wreck of their ship, past spiders and an
// egg. Its parts follow the guide's dialogues.
class IntroBattleGameController : public HuntGameController {
    EXPOSE(IntroBattleGameController, HuntGameController, dronePlayerTemplate, arrow, walkControls, shelter)
public:
    TemplatePath dronePlayerTemplate;
    Ref<SceneObject> arrow;         // shows the way
    Ref<SceneObject> walkControls;  // shown until the HUD of the match appears
    Ref<ColliderTriggers> shelter;  // a player who gets there is safe from the spiders

    Ref<AIAttackDrone> playerDrone;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override;
    void StopAllEnemies() { enemyHandler().StopAllEnemies(); }
    void ShowFarewell();  // called when the player has entered the teleporter
    void QuitGame() override;

protected:
    void EventUserReady(const Shared<UserData>&) override {}  // the story adds the player instead
    void GameReadyToInit() override;
    void GameReadyToStart() override;
    void OnPlayerOut(Fighter& p_player) override;
    void AnnounceProgress(const HuntPlayerController& p_player) override;
    void ShowOutcome() override {}
    void OnCountdown() override {}  // the player stands still already
    Routine _GameStart() override;

private:
    void StopAiming();  // lets the player look ahead, whatever the direction of the camera
    void Wave();
    void ShowPodNarrative();
    void ShowWorldNarrative();
    Routine EnterWorld();
    void ShowArachnoidNarrative();
    void CompleteInitialNarrative();
    AIAttackDrone& GeneratePlayerDrone();
    void OnActionDroneHitTarget(PlayerBaseController& p_drone, Ref<PlayerBaseController> p_target, BulletController& p_bullet, float p_damage);
};

}  // namespace game::battle
