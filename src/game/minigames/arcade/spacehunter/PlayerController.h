#pragma once

#include "game/minigames/arcade/spacehunter/BulletController.h"
#include "game/minigames/arcade/spacehunter/CharacterContainer.h"

namespace game::arcade::spacehunter {

// Highlights a model for a moment when it is hit.
class HitFlash : public Component {
    EXPOSE(HitFlash, Component)
public:
    void Show(const Color& p_color, float p_seconds = 0.1f);
    void OnDisable() override { SetColor({}); }

private:
    void SetColor(const Color& p_color) const;
    void End() { SetColor({}); }
};

enum class IngameState;
enum class PlayerState { Player_Prepare, Player_Living, Player_Pause, Player_Died, Player_CompletedLevel };

// The player's ship, with the chosen model. It always flies ahead, and turns in the direction of the stick or the keys.
class PlayerController : public Component, public BulletTarget {
    EXPOSE(PlayerController, Component, characterContainer, body, pools, playerBulletControlPrefab, explodeParticle, healingParticle,
           completeLevelParticle, magnetModeTime, doubleBulletsModeTime, tripleBulletsModeTime, bumpedDamage)
public:
    Signal<int, int> PlayerHealthChanged;   // carries the present and the greatest health
    Signal<float> PlayerPickedMagnet;       // raised in each frame with the part of the time that is left; 0 at the end
    Signal<float, int> PlayerPickedBullet;  // the same, with the number of guns
    Signal<> PlayerDied;
    Signal<PlayerState> PlayerStateChanged;

    Ref<CharacterContainer> characterContainer;
    Ref<HitFlash> body;  // the parent of the ship's model
    Ref<ObjectPools> pools;
    Ref<SceneObject> playerBulletControlPrefab, explodeParticle, healingParticle, completeLevelParticle;  // templates
    float magnetModeTime = 20, doubleBulletsModeTime = 15, tripleBulletsModeTime = 10;                    // seconds
    int bumpedDamage = 5;

    PlayerState state() const { return playerState; }
    bool isAlive() const { return currentHealth > 0; }
    bool IsOnMagnetMode() const { return magnetLeft > 0; }
    int firingPointCount() const { return bulletLeft > 0 ? guns : 1; }

    void PlayerLiving();          // called at the start and after a revival: resets the health and the guns
    void PlayerCompletedLevel();  // plays the celebration
    void FireBullets();           // as often as the ship's guns can fire

    // These enable power-ups. They have no effect on a ship that is not in a wave.
    void EnableMagnetMode();
    void EnableMultipleBulletsMode(int p_bulletCount);
    void HealHealth();

    void OnHitByBullet(int p_damage) override;
    void OnContactByEnemy();

    void OnStart() override;
    void OnFrame() override;

private:
    void SetState(PlayerState p_state);
    void GameStateChanged(IngameState p_state);
    void CountDown();
    void Fly();
    void TakeDamage(int p_damage, const Color& p_color);

    std::vector<Ref<ShootingPointController>> shootingPointControls;
    LevelData currentLevelData;
    PlayerState playerState = PlayerState::Player_Prepare;
    int currentHealth = 0;
    int guns = 1;
    float shootingRateCounter = 0;                         // seconds since the last volley
    float magnetLeft = 0, bulletLeft = 0, bulletTime = 1;  // seconds
    float bank = 0;                                        // degrees
};

}  // namespace game::arcade::spacehunter
