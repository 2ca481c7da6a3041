#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Layers.h"
#include "game/combat/weapons/WeaponVO.h"
#include "game/core/EventManager.h"

namespace game {

class AIEnemyController;
class AIEnemyHandler;
class BulletController;
class MinigameShooterPlayPanel;
class PlayerBaseController;
class SFSSyncShooterAction;
class ShooterInput;
class ShooterPlayerController;
class SocialGameActionDAO;
class WeaponInventory;
class WorldController;
class WorldPlayerController;
struct AmmoInventorySlot;
struct GameActionDAO;
struct WeaponInventorySlot;

// A realm's shooter mode. It arms the local avatar, turns the HUD's buttons into input, reports to the room who aims with what, and
// judges the hits seen on this client. Each client keeps its own player's health, which only enemies reduce.
class WorldShooterController : public Component {
    EXPOSE(WorldShooterController, Component, raycastDistance, raycastLayer)
public:
    float raycastDistance = 200;  // length of the aim ray
    LayerMask raycastLayer;       // what the aim ray and the local player's projectiles hit

    Ref<WorldController> worldController;
    Ref<WorldPlayerController> mainPlayer;
    std::vector<Ref<WorldPlayerController>> remotePlayers;
    Ref<AIEnemyHandler> enemyHandler;
    Ref<MinigameShooterPlayPanel> playPanel;
    Ref<SFSSyncShooterAction> syncGameAction;
    Shared<WeaponVO> primaryWeapon, secondaryWeapon, projectileWeapon;  // null leaves the avatar's own in that slot
    bool isShooterMode = false;

    virtual void Init(WorldController& p_controller);
    virtual void SetShooterPlayPanel(const Ref<MinigameShooterPlayPanel>& p_panel);
    void ShowPlayPanel(bool p_show) const;                    // full-screen panels hide the panel with the rest of the HUD
    virtual void SetEnemyHandler(AIEnemyHandler& p_handler);  // its enemies attack all players, and their hits are judged here

    // The loadout takes effect when the mode is next enabled.
    virtual void SetPrimaryWeapon(const Shared<WeaponVO>& p_weapon) { primaryWeapon = p_weapon; }
    virtual void SetSecondaryWeapon(const Shared<WeaponVO>& p_weapon) { secondaryWeapon = p_weapon; }
    virtual void SetProjectileWeapon(const Shared<WeaponVO>& p_weapon) { projectileWeapon = p_weapon; }

    void EnableShooterMode();
    void DisableShooterMode();
    void DoChangeWeapon(const Ref<WorldPlayerController>& p_player, const std::string& p_weaponId) const;

    Ref<WorldPlayerController> GetPlayer(const std::string& p_userName) const;
    Ref<PlayerBaseController> GetPlayerBase(const std::string& p_id) const;  // an enemy or a player
    static std::string GetPlayerID(const PlayerBaseController& p_player);

    void OnFrame() override;

private:
    void AddEvents();
    void EventUpdateRemotePlayerList(const std::vector<Ref<WorldPlayerController>>& p_players);
    void ReloadEnemyTargets() const;
    void RepeatState() const;  // for a player who has just arrived
    void EventSocialGameAction(const Shared<SocialGameActionDAO>& p_action) const;
    void SetShoulderView(bool p_isOn);

    Ref<ShooterInput> activeInput() const;  // null outside the mode
    void EventPressFirstWeapon() const;
    void EventReleaseFirstWeapon() const;
    void EventClickSecondWeapon() const;
    void EventClickThirdWeapon() const;
    void EventClickReload() const;
    void EventClickAim() const;
    void EventClickJump() const;
    void EventClickCrouch() const;

    void OnActionAim(ShooterPlayerController&, bool p_isAiming);
    void OnActionCrouch(ShooterPlayerController&, bool p_isCrouching);
    void OnActionChangeWeapon(WeaponInventory&, const Shared<WeaponInventorySlot>& p_slot, int p_index, const Shared<AmmoInventorySlot>&);
    void ShowWeapon(const WeaponVO& p_weapon, int p_index) const;

    void SyncActionAim(GameActionDAO& p_action) const;
    void SyncActionCrouch(GameActionDAO& p_action) const;
    void SyncActionReload(GameActionDAO& p_action) const;
    void SyncActionChangeWeapon(GameActionDAO& p_action) const;
    void SyncActionHit(GameActionDAO& p_action) const;
    void SyncActionDie(GameActionDAO& p_action) const;

    void OnActionHitTarget(PlayerBaseController& p_shooter, Ref<PlayerBaseController> p_target, BulletController&, float p_damage);
    void DoHit(PlayerBaseController& p_shooter, PlayerBaseController& p_target, float p_damage);
    void HitEnemy(PlayerBaseController& p_shooter, AIEnemyController& p_enemy, float p_damage) const;
    void Defeat();

    bool isAiming = false, isCrouching = false;  // the state that was last sent
    bool isDefeated = false;
    float walkingZoom = 0, walkingDamping = 0;  // camera settings from before the mode began
    EventListeners listeners;
};

}  // namespace game
