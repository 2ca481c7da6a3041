/*
 * Declares the controller of the tank battle along with its level and item types. The shared match
 * flow lives in BattleGameController, and the overrides here add what is special to tanks, such as
 * their channels, teams, counts and sounds. The level supplies the blocks handler, which gets its
 * channel from the controller when the channels open. Outgoing hits, deaths, shots and parts leave
 * through the two action channels, and incoming ones are matched to a tank by user name.
 */
#pragma once

#include <string>
#include <vector>

#include "game/minigames/battle/common/BattleGameController.h"
#include "game/minigames/battle/tank/BattleTankBlocks.h"
#include "game/minigames/battle/tank/BattleTankPlayerController.h"

namespace game {
// Held by Ref alone in this header, so a declaration is enough here.
class MinigameEquipmentPanel;
}

namespace game::battle {

// Used in this header just as the return type of tankPanel, by reference.
class BattleTankPlayPanel;

class BattleTankItemPickupController : public BattleItemPickupController {
    EXPOSE(BattleTankItemPickupController, BattleItemPickupController)
};

class BattleTankItemsHandler : public BattleItemsHandler {
    EXPOSE(BattleTankItemsHandler, BattleItemsHandler)
protected:
    // Ignores the kind of pickup, so the answer is the same for each of them.
    bool IsHeardEverywhere(PICKUP) const override { return true; }
};

// The field of the tanks. The first start point is the yellow team's, the second one the green team's.
class BattleTankLevelController : public BattleLevelController {
    EXPOSE(BattleTankLevelController, BattleLevelController, blocksHandler)
public:
    // Must be set in the level, as the controller uses it without a check when it opens the
    // channels and when it becomes the host.
    Ref<BattleTankBlocksHandler> blocksHandler;
};

// The controller of the tank battle: two teams, and walls that shells destroy. Players choose the parts of their tank before the match.
class BattleTankGameController : public BattleGameController {
    EXPOSE(BattleTankGameController, BattleGameController, teamVSLevel, cameraController, equipmentPanel)
public:
    // The one level of this game; Init makes it the current level.
    Ref<BattleTankLevelController> teamVSLevel;
    // Follows a single tank at a time, the one last given to SetSpectatePlayer.
    Ref<BattleTankCameraControl> cameraController;
    Ref<MinigameEquipmentPanel> equipmentPanel;  // has a page for each part of the tank

    // The three channels are set in OpenChannels, so nothing can be sent through them before that.
    Ref<BattleTankSyncGameAction> syncGameAction;
    Ref<BattleTankSyncGameItem> syncGameItem;
    Ref<BattleTankSyncGameBlocks> syncGameBlock;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override;
    void StartLobby(const Shared<MinigameModeVO>& p_mode) override;

protected:
    Player GenerateFighter(const Shared<UserData>& p_user) override;
    void SetTeamByID(Fighter& p_player) override;
    void OpenChannels() override;
    void SetSpectatePlayer(Fighter& p_player) override;
    void SendHit(const std::string& p_victim, const std::string& p_shooter, float p_damage) override;
    void SendDie(const std::string& p_victim, const std::string& p_killer) override;
    void GameReadyToStart() override;
    void OnStartShown() override;
    void OnBecomeHost() override;
    void ShowPlayPanel() override;
    int HitScore(const Fighter& p_victim) const override;
    void PlayHitSound(const SceneObject& p_victim, const SceneObject& p_shooter) const override;
    void DoHit(const BattleAction& p_action) override;
    void DoDie(const BattleAction& p_action) override;
    void OnPlayerOut(Fighter& p_player) override;
    std::string music() const override { return "tank_music"; }
    void ShowOutcome() override;
    void ShowResults() override;

private:
    // Callers have to expect null, because a message can name a player who is no longer in the
    // match.
    Ref<BattleTankPlayerController> GetTank(const std::string& p_userName) const { return GetPlayer(p_userName).As<BattleTankPlayerController>(); }
    // Throws std::bad_cast if the play panel is of another type.
    BattleTankPlayPanel& tankPanel() const;
    void ShowTankGameIntro();
    void ShowRemaining(TEAM_TYPE p_team);
    void SendActionEquip();
    void SyncActionEquip(const TankItemActionDAO& p_action);
    void DoApplyShootForce(const TankActionDAO& p_action);
    void OnPlayerCollectedItem(Ref<Fighter> p_player, BattleItemPickupController& p_item);
};

}  // namespace game::battle
