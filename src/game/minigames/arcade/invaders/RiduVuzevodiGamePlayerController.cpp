/*
 * Flies the missiles of both sides, fades their trails and moves the cannon, by hand or by itself.
 * PlayerFired and EnemyFired both end in Launch, which places and activates a missile; OnFrame
 * then carries it until a contact or the edge of the field deactivates it. The cannon reuses a
 * single missile, so it may fire whenever that one is inactive. autoMode decides whether OnFrame
 * or OnPhysicsStep drives the cannon.
 */
#include "game/minigames/arcade/invaders/RiduVuzevodiGamePlayerController.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/physics2d/Collider2D.h"
#include "game/minigames/arcade/invaders/RiduVuzevodiGamePlayManager.h"

namespace game::arcade::invaders {

REGISTER(RiduVuzevodiGameMissileController)
REGISTER(RiduVuzevodiGameTrailSpriteController)
REGISTER(RiduVuzevodiGamePlayerController)
REGISTER(RiduVuzevodiGameInputHelper)

using Globals = RiduVuzevodiGameGlobals;
using Sounds = RiduVuzevodiGameSoundConfig;

// ---- Missiles

void RiduVuzevodiGameMissileController::PlayerFired(const Vector3& p_from, bool p_isAuto) {
    constexpr float ABOVE = 0.1f;
    // The same missile serves both modes, so each shot sets the collider again; otherwise one
    // automatic shot would leave later shots without contacts.
    object().Get<Collider2D>()->enabled = !p_isAuto;
    Launch(p_from + Vector3{0, ABOVE, 0}, 1, Sounds::LASER_SHOOT2);
}

void RiduVuzevodiGameMissileController::EnemyFired(const SceneObject& p_enemy) {
    constexpr float BELOW = 0.1f;
    Launch(p_enemy.position() - Vector3{0, BELOW, 0}, -1, Sounds::LASER_SHOOT);
}

void RiduVuzevodiGameMissileController::Launch(const Vector3& p_from, float p_direction, const char* p_sound) {
    // Only the sign is replaced, so a reused missile keeps its speed: -4 launched downwards again
    // stays -4.
    yvel = std::abs(yvel) * p_direction;
    dropTime = 0;
    object().SetPosition(p_from);
    object().SetActive(true);
    Sounds::PlayOnce(p_sound);
}

void RiduVuzevodiGameMissileController::OnFrame() {
    const Vector3 place = object().position() + Vector3{0, yvel * Clock::delta(), 0};
    object().SetPosition(place);
    if (dropTime <= 0) {
        pools->Spawn(*trail, place);
        dropTime = TracerSpawnDelay;
    }
    dropTime -= Clock::delta();
    if (std::abs(place.y) > Globals::MISSILE_CONSTRAINT_Y) killMissile();
}

void RiduVuzevodiGameMissileController::OnContactBegin(SceneObject& p_other) {
    const auto enemy = p_other.Get<RiduVuzevodiGameEnemyController>();
    const auto cannon = p_other.Get<RiduVuzevodiGamePlayerController>();
    const bool isBlock = p_other.tag == "BLOCK";
    // The sign of yvel tells whose missile this is: rising ones hit invaders, falling ones hit the
    // cannon, and blocks stop both. It flies on past anything else.
    if (!isBlock && !(yvel > 0 ? bool(enemy) : bool(cannon))) return;
    killMissile();
    if (isBlock) p_other.SetActive(false);
    else if (enemy) enemy->missileHit();
    else cannon->missileHit();
}

// Pieces come from a pool and return shrunk and transparent, so each activation has to restore
// both.
void RiduVuzevodiGameTrailSpriteController::OnEnable() {
    object().SetLocalScale(Vector3::ONE);
    sprite->alpha = 1;
}

void RiduVuzevodiGameTrailSpriteController::OnFrame() {
    constexpr float GONE = 0.01f;
    object().SetLocalScale(object().localScale() - Vector3{1, 1, 0} * (ScaleDownSpeed * Clock::delta()));
    sprite->alpha -= FadeSpeed * Clock::delta();
    if (sprite->alpha < GONE) object().SetActive(false);
}

// ---- The cannon

void RiduVuzevodiGamePlayerController::restart() {
    // Frees the missile in case an automatic shot is still flying, which would block the player's
    // first one.
    missile->killMissile();
    autoMode = false;
    GoToMiddle();
    object().SetActive(true);
}

void RiduVuzevodiGamePlayerController::OnEnable() {
    if (autoMode) GoToMiddle();
}

void RiduVuzevodiGamePlayerController::fireMissile(bool p_isAuto) {
    if (!missile->object().isActiveSelf()) missile->PlayerFired(object().position(), p_isAuto);
}

void RiduVuzevodiGamePlayerController::MovementIvader(float p_offset) {
    Vector3 place = object().position();
    // The stick and the two axes could add up to more than 1, so the sum is limited to full speed.
    // The automatic mode may have left PlayerMoveSpeed negative, hence std::abs.
    place.x += std::abs(PlayerMoveSpeed) * std::clamp(p_offset, -1.f, 1.f) * Clock::delta();
    place.x = std::clamp(place.x, -Globals::SCREEN_CONSTRAINT_X, Globals::SCREEN_CONSTRAINT_X);
    object().SetPosition(place);
}

void RiduVuzevodiGamePlayerController::missileHit() {
    constexpr float EFFECT_SECONDS = 2;
    SceneObject& explosion = ExplosionFX->Instantiate(object().position(), {}, *object().parent());
    explosion.SetActive(true);
    explosion.Destroy(EFFECT_SECONDS);
    Sounds::PlayOnce(Sounds::TARGET_EXPLOSION);
    gameLogicManager->DoGameOver();
}

void RiduVuzevodiGamePlayerController::OnFrame() {
    if (autoMode || !gameLogicManager->isPlaying()) return;
    MovementIvader(joystick->x + Input::RawAxis("Horizontal") + Input::RawAxis("AltHorizontal"));
    if (Input::IsHeld("Jump") || fireButton->isPress()) fireMissile(false);
}

void RiduVuzevodiGamePlayerController::OnPhysicsStep() {
    constexpr float TURN = 4.5f;
    if (!autoMode) return;
    Vector3 place = object().position();
    // Sets the direction towards the middle instead of flipping it. From 4.6 a step of 0.0625 only
    // reaches 4.5375, still past the turn, where a flip would send the cannon out again.
    if (std::abs(place.x) > TURN) PlayerMoveSpeed = place.x > 0 ? -std::abs(PlayerMoveSpeed) : std::abs(PlayerMoveSpeed);
    place.x += PlayerMoveSpeed * 0.025f;
    object().SetPosition(place);
    if (Random::Int(0, 100) < 10) fireMissile(true);
}

void RiduVuzevodiGameInputHelper::OnFrame() {
    if (!whichInput.empty()) return;
    // If both are released in one frame, Jump wins because it is tested first.
    for (const char* button : {"Jump", "Fire2"}) {
        if (!Input::IsUp(button)) continue;
        FIREBUTTON = button;
        whichInput = std::string_view(button) == "Jump" ? "1" : "2";
        return;
    }
}

}  // namespace game::arcade::invaders
