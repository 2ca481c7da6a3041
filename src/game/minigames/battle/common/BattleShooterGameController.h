#pragma once

#include "game/minigames/battle/common/BattleGameController.h"
#include "game/minigames/battle/common/BattlePlayerController.h"

namespace game::battle {

// The shared part of the five battles on foot: armed avatars, the camera behind them, and the actions by which other clients see them aim, crouch and
// change weapons.
class BattleShooterGameController : public BattleGameController {
    EXPOSE(BattleShooterGameController, BattleGameController, cameraController, cameraLookAt)
public:
    Ref<BattleCameraControl> cameraController;
    Ref<SceneObject> cameraLookAt;  // the point ahead of the camera at which the local player aims

    Ref<BattleSyncGameAction> syncGameAction;
    Ref<BattleSyncGameItem> syncGameItem;

    Ref<BattlePlayerController> GetShooter(const std::string& p_userName) const { return GetPlayer(p_userName).As<BattlePlayerController>(); }
    Ref<BattlePlayerController> mainShooter() const { return mainPlayer.As<BattlePlayerController>(); }

protected:
    Player GenerateFighter(const Shared<UserData>& p_user) override;
    virtual void SetUpPlayer(BattlePlayerController&) {}  // called before its weapon is equipped
    void SetSpectatePlayer(Fighter& p_player) override;
    void OpenChannels() override;
    void SendHit(const std::string& p_victim, const std::string& p_shooter, float p_damage) override;
    void SendDie(const std::string& p_victim, const std::string& p_killer) override;
    void StartGame() override;
    void UpdateHUD() override;

    virtual void OnPlayerCollectedItem(Ref<Fighter> p_player, BattleItemPickupController& p_item);
    void ApplyItem(BattlePlayerController& p_player, const BattleItemPickupController& p_item) const;  // health or ammunition

private:
    void LetPlayersPass(const BattlePlayerController& p_player) const;
    void BindControls(ShooterInput& p_input);

    // ---- Actions of the local player
    void OnActionAim(ShooterPlayerController& p_player, bool p_isAiming);
    void OnActionCrouch(ShooterPlayerController& p_player, bool p_isCrouching);
    void OnActionReload(ShooterPlayerController& p_player);
    void OnActionChangeWeapon(WeaponInventory& p_inventory, const Shared<WeaponInventorySlot>& p_slot, int p_index,
                              const Shared<AmmoInventorySlot>& p_ammo);

    // ---- Handlers of the channel's actions, which also receive the local player's own
    void DoAim(const GameActionDAO& p_action);
    void DoCrouch(const GameActionDAO& p_action);
    void DoReload(const GameActionDAO& p_action);
    void DoChangeWeapon(const GameActionDAO& p_action);

    bool isAiming = false, isCrouching = false;  // the states that were last sent
};

}  // namespace game::battle
