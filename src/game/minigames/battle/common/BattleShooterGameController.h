#pragma once

#include "game/minigames/battle/common/BattleGameController.h"
#include "game/minigames/battle/common/BattlePlayerController.h"

namespace game::battle {

// What the five battles on foot share: armed avatars, the camera behind them, and the actions by which the others see them aim, crouch and change
// weapons.
class BattleShooterGameController : public BattleGameController {
    EXPOSE(BattleShooterGameController, BattleGameController, cameraController, cameraLookAt)
public:
    Ref<BattleCameraControl> cameraController;
    Ref<SceneObject> cameraLookAt;  // ahead of the camera: what the local player aims at

    Ref<BattleSyncGameAction> syncGameAction;
    Ref<BattleSyncGameItem> syncGameItem;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;

    Ref<BattlePlayerController> GetShooter(const std::string& p_userName) const { return GetPlayer(p_userName).As<BattlePlayerController>(); }
    Ref<BattlePlayerController> mainShooter() const { return mainPlayer.As<BattlePlayerController>(); }

protected:
    Player GeneratePlayer(const Shared<UserData>& p_user) override;
    virtual void SetUpPlayer(BattlePlayerController&) {}  // called before its weapon is equipped
    void SetSpectatePlayer(Fighter& p_player) override;
    void OpenChannels() override;
    void SendHit(const std::string& p_victim, const std::string& p_shooter, float p_damage) override;
    void SendDie(const std::string& p_victim, const std::string& p_killer) override;
    void GameReadyToStart() override;
    void UpdateHUD() override;

    virtual void OnItemCollected(Ref<Fighter> p_player, BattleItemPickupController& p_item);
    void ApplyItem(BattlePlayerController& p_player, const BattleItemPickupController& p_item) const;  // health or ammunition

private:
    void BindControls(ShooterInput& p_input);
    void ReleaseFire();

    // ---- What the local player does
    void OnActionAim(ShooterPlayerController& p_player, bool p_isAiming);
    void OnActionCrouch(ShooterPlayerController& p_player, bool p_isCrouching);
    void OnActionChangeWeapon(WeaponInventory& p_inventory, const Shared<WeaponInventorySlot>& p_slot, int p_index,
                              const Shared<AmmoInventorySlot>& p_ammo);

    // ---- Actions on the channel, one's own as well
    void DoAim(const GameActionDAO& p_action);
    void DoCrouch(const GameActionDAO& p_action);
    void DoChangeWeapon(const GameActionDAO& p_action);

    bool isAiming = false, isCrouching = false;  // as last sent
};

}  // namespace game::battle
