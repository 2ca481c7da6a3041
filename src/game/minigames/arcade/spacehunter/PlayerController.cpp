/*
 * Steers the player's ship, fires its guns and keeps its health and timed power-ups. The frame
 * update counts down the power-ups, moves the ship and then fires if asked to, as long as the ship
 * is alive and the game is running. The player's state mostly follows that of the game through a
 * signal, while death is decided here and reported to the game. OnStart has to run before
 * PlayerLiving, which takes the full health from the level data loaded there.
 */
#include "game/minigames/arcade/spacehunter/PlayerController.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "game/character/input/InputController.h"
#include "game/minigames/arcade/spacehunter/IngameManager.h"
#include "game/minigames/arcade/spacehunter/SoundManager.h"

namespace game::arcade::spacehunter {

REGISTER(HitFlash)
REGISTER(PlayerController)

void HitFlash::Show(const Color& p_color, float p_seconds) {
    SetColor(p_color);
    // Drops the pending end of an earlier flash, which would otherwise cut this one short.
    CancelCalls();
    CallLater(p_seconds, Call<&HitFlash::End>(this));
}

void HitFlash::SetColor(const Color& p_color) const {
    // The parts are looked up on each call, since the model is added below the body only when the
    // player starts.
    for (const Ref<MeshRenderer>& part : object().GetAllInChildren<MeshRenderer>()) part->OwnMaterial().color = p_color;
}

void PlayerController::OnStart() {
    SceneObject& ship = characterContainer->Selected().object().Instantiate(body->object());
    ship.SetActive(true);
    // The guns are taken from the new copy, so that shots start at the ship that flies and not at
    // its template.
    shootingPointControls = ship.GetAllInChildren<ShootingPointController>();
    currentLevelData = characterContainer->Selected().GetCurrentData();
    IngameManager::instance->GameStateChanged.Add(Call<&PlayerController::GameStateChanged>(this));
}

void PlayerController::SetState(PlayerState p_state) {
    if (playerState == p_state) return;
    playerState = p_state;
    PlayerStateChanged(p_state);
}

void PlayerController::GameStateChanged(IngameState p_state) {
    switch (p_state) {
        case IngameState::Ingame_Playing: SetState(PlayerState::Player_Living); break;
        case IngameState::Ingame_Pause: SetState(PlayerState::Player_Pause); break;
        case IngameState::Ingame_CompletedLevel: SetState(PlayerState::Player_CompletedLevel); break;
        case IngameState::Ingame_GameOver: break;  // does nothing, since the ship may not have been destroyed
    }
}

void PlayerController::PlayerLiving() {
    currentHealth = currentLevelData.health;
    // Undoes what TakeDamage switched off at death. The player's state is not set here; it follows
    // when the game changes to playing.
    body->object().SetActive(true);
    object().Get<Collider>()->enabled = true;
    PlayerHealthChanged(currentHealth, currentLevelData.health);
}

void PlayerController::PlayerCompletedLevel() { pools->PlayEffect(*completeLevelParticle, object().position()); }

void PlayerController::OnFrame() {
    if (!isAlive() || !IngameManager::instance->isRunning()) return;
    CountDown();
    Fly();
    shootingRateCounter += Clock::delta();
    // The button may be missing; then the axis alone fires.
    const auto button = InputController::instance->GetInputComponent("_btn");
    if (Input::RawAxis("Jump") > 0 || (button && button->isPress())) FireBullets();
}

void PlayerController::CountDown() {
    const auto run = [](float& p_left) {
        // Remembers whether the timer ran before this step, so that the frame in which it reaches
        // 0 is still reported. With 0.01 seconds left and a step of 0.02, listeners get a last 0
        // and then nothing more.
        const bool wasOn = p_left > 0;
        p_left = std::max(0.f, p_left - Clock::delta());
        return wasOn;
    };
    if (run(magnetLeft)) PlayerPickedMagnet(magnetLeft / magnetModeTime);
    if (run(bulletLeft)) PlayerPickedBullet(bulletLeft / bulletTime, firingPointCount());
}

void PlayerController::Fly() {
    constexpr float MAX_BANK = 38, BANK_PER_DEGREE = 0.5f, BANK_SPEED = 6, NEARLY_BACK = -0.95f;
    const InputController& input = *InputController::instance;
    const Vector3 forward = object().forward();
    Vector3 aim = Vector3{input.GetInputHorizontal(), 0, input.GetInputVertical()}.normalized();
    const float side = aim == Vector3() ? 0 : SignedAngle(forward, aim, Vector3::UP);
    // Beyond about 162 degrees the ship first turns towards its left or right, on the side where
    // the aim lies.
    if (Dot(forward, aim) < NEARLY_BACK) aim = object().right() * (side < 0 ? -1.f : 1.f);  // there is no direction halfway between two opposite ones
    // Moves the direction by a part of the way in each frame: a turningSpeed of 50 and a step of
    // 0.02 seconds give a tenth.
    if (aim != Vector3()) object().SetForward(Lerp(forward, aim, Clock::delta() * static_cast<float>(currentLevelData.turningSpeed) / 10));
    object().SetPosition(object().position() + object().forward() * (static_cast<float>(currentLevelData.flyingSpeed) / 10 * Clock::delta()));
    // The angle to the aim sets the bank: 40 degrees give 20, and from 76 on the limit of 38
    // holds. Without input it eases back to level.
    bank = Lerp(bank, std::clamp(-side * BANK_PER_DEGREE, -MAX_BANK, MAX_BANK), Clock::delta() * BANK_SPEED);
    // Only the model is tilted, so the direction in which the ship flies is not affected.
    body->object().SetLocalRotation(Quaternion::About(Vector3::FORWARD, bank));
}

void PlayerController::FireBullets() {
    // The counter also grows while nothing is fired, so the first shot after a break comes at
    // once.
    if (shootingRateCounter <= SecondsBetweenShots(currentLevelData.shootingSpeed)) return;
    shootingRateCounter = 0;
    SoundManager::PlayOneSound("spacehunter_shoot");
    Fire(shootingPointControls, {.bullet = *playerBulletControlPrefab,
                                 .pools = *pools,
                                 .damage = currentLevelData.damage,
                                 .speed = currentLevelData.bulletSpeed,
                                 .guns = firingPointCount()});
}

void PlayerController::EnableMagnetMode() {
    if (playerState != PlayerState::Player_Living) return;
    SoundManager::PlayOneSound("dorid_collect_magnet");
    // A second magnet restarts the time and does not add to it.
    magnetLeft = magnetModeTime;
}

void PlayerController::EnableMultipleBulletsMode(int p_bulletCount) {
    if (playerState != PlayerState::Player_Living) return;
    SoundManager::PlayOneSound("dorid_collect_bullets");
    guns = p_bulletCount;
    // bulletTime keeps the full length, from which CountDown works out the part that is left. A
    // new pickup replaces the old one: 3 guns taken with 12 seconds of 2 guns left last 10
    // seconds.
    bulletLeft = bulletTime = p_bulletCount == 2 ? doubleBulletsModeTime : tripleBulletsModeTime;
}

void PlayerController::HealHealth() {
    if (playerState != PlayerState::Player_Living || currentHealth >= currentLevelData.health) return;
    // The gain is capped: with 70 of 100 and a healing amount of 50, the health becomes 100.
    currentHealth = std::min(currentHealth + IngameManager::instance->HealingAmount(), currentLevelData.health);
    PlayerHealthChanged(currentHealth, currentLevelData.health);
    pools->PlayEffect(*healingParticle, object().position());
}

void PlayerController::OnHitByBullet(int p_damage) {
    constexpr Color WHITE{2.4f, 2.4f, 2.4f};
    SoundManager::PlayOneSound("dorid_healthdecrease");
    TakeDamage(p_damage, WHITE);
}

void PlayerController::OnContactByEnemy() {
    constexpr Color RED{2.6f, 0.5f, 0.5f};
    SoundManager::PlayOneSound("dorid_shiphit");
    TakeDamage(bumpedDamage, RED);
}

void PlayerController::TakeDamage(int p_damage, const Color& p_color) {
    // Further hits after the deadly one end here, so PlayerDied is raised once for each life.
    if (!isAlive()) return;
    currentHealth = std::max(0, currentHealth - p_damage);
    PlayerHealthChanged(currentHealth, currentLevelData.health);
    if (isAlive()) return body->Show(p_color);
    // The timers are cleared before the signals, so that firingPointCount is back to 1 and the
    // bars disappear.
    magnetLeft = bulletLeft = 0;
    PlayerPickedMagnet(0);
    PlayerPickedBullet(0, firingPointCount());
    body->object().SetActive(false);
    object().Get<Collider>()->enabled = false;
    pools->PlayEffect(*explodeParticle, object().position());
    SoundManager::PlayOneSound("Explode");
    SoundManager::PlayOneSound("dorid_player_destroy");
    // The state changes before PlayerDied is raised, so its listeners find the ship already marked
    // as destroyed.
    SetState(PlayerState::Player_Died);
    PlayerDied();
}

}  // namespace game::arcade::spacehunter
