/*
 * Drives the rounds from OnFrame: it counts power-ups and the shown score, reads keys, aims and
 * fires, then places items and enemies around the robot as children of its own object. A dying
 * enemy calls back into HitBonus and ChangeKillCount, which leads to the next round or to victory.
 * Finish sets isGameOver, which stops firing and spawning, and after a delay End stores the result
 * and raises EventGameOver for the result screen.
 */
#include "game/minigames/arcade/dizavurod/ZODGameController.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/input/InputController.h"
#include "game/core/DbLog.h"
#include "game/ui/BackKey.h"

namespace game::arcade::dizavurod {

REGISTER(Round)
REGISTER(Powerup)
REGISTER(ZODGameController)

void ZODGameController::OnStart() {
    if (rounds.empty()) DbLog::LogWarning("You must assign at least one round in the gamecontroller");
    EventGameOver.Add(Call<&GameViewControl::ShowCompletePanel>(&*viewControl));
    // The label's first text is the pattern for FormatNumber, so it must be saved before
    // CountScoreUp overwrites it.
    scoreTextPadding = scoreText->text;
    for (const Powerup& powerup : powerups)
        if (powerup.icon) powerup.icon->object().parent()->SetActive(false);
    UpdateLevel();
    readyGoEffect->SetActive(true);
    // The robot is a copy of the one chosen in the shop. Aiming, firing and spawning wait until it
    // exists.
    playerObject = shop->currentPlayer()->object().Instantiate(object()).Get<ZODPlayer>();
    InputController::instance->SetAllowInput(true);
    InputController::instance->isLatestTouchMain = true;
}

void ZODGameController::OnFrame() {
    CountPowerups();
    CountScoreUp();
    ReadKeys();
    // Keys are read before this test, so the menus still respond while the time stands still.
    if (Clock::scale == 0 || !playerObject) return;
    Aim();
    if (isGameOver) return;
    Fire();
    // Fire runs before this wait, so the main action can already shoot during the delay, while
    // IsPointerFiring refuses. Items and enemies come only afterwards.
    if (startDelay > 0) {
        startDelay -= Clock::delta();
        return;
    }
    SpawnItems();
    SpawnEnemies();
}

void ZODGameController::Pause(bool p_showMenu) {
    if (p_showMenu) viewControl->pausePanel->ShowPausePanel();
    else Clock::scale = 0;
}

// ---- Rounds

void ZODGameController::UpdateLevel() {
    if (rounds.empty()) return;
    labelWave->text = ToText(currentLevel + 1);
    // enemyCount falls as enemies appear, while killCount rises as they die. The boss flags must
    // be cleared too, or the next round would have no boss of its own.
    enemyCount = round().enemyCount;
    killCount = 0;
    isBossComing = bossSpawned = false;
    sliderProgress->value = 0;
}

void ZODGameController::ChangeKillCount(int p_kills) {
    killCount += p_kills;
    UpdateKillCount();
}

void ZODGameController::UpdateKillCount() {
    if (rounds.empty() || isGameOver) return;
    // With 20 enemies, 15 kills fill the bar to 0.75. Whether the round ends depends on isCleared,
    // not on a full bar.
    sliderProgress->value = static_cast<float>(killCount) / static_cast<float>(round().enemyCount);
    if (!isCleared()) return;
    if (isLastRound()) Victory(1);
    else LevelUp();
}

bool ZODGameController::isCleared() const {
    // An empty currentBoss can mean "not here yet" as well as "destroyed", so bossSpawned tells
    // these apart. isDead is needed because Die counts the kill before it destroys the object.
    const bool isBossGone = !round().enemyBoss || (bossSpawned && (!currentBoss || currentBoss->isDead));
    return isBossGone && killCount >= round().killsToClear();
}

void ZODGameController::LevelUp() {
    if (isLastRound()) return;
    // Raised first, since UpdateLevel and the label below read the new round.
    ++currentLevel;
    UpdateLevel();
    levelUpCanvas->FindBelow("Label")->Get<Label>()->text = round().roundName;
    levelUpCanvas->SetActive(true);
    levelUpCanvas->Get<ClipPlayer>()->Play("Show");
    Audio::Play("LevelUp");
}

// ---- Aiming and firing

// The pause key closes the shop, and leads back to the menu from the results.
void ZODGameController::ReadKeys() {
    const bool isPausePressed = Input::IsDown(pauseButton) && !BackKey::isUsed();
    if (shop && shop->object().isActive()) {
        if (isPausePressed) shop->Hide();
    } else if (viewControl->completePanel->isActive()) {
        if (Input::IsDown(confirmButton) && Clock::isPast(restartTime)) Restart();
        else if (isPausePressed) MainMenu();
    } else if (isPausePressed && !isGameOver) {
        viewControl->pausePanel->OnPauseButton();
    }
}

// The player aims in the direction of a stick or the keys. Without these, the robot aims at a finger on the field or at a moving mouse, from the
// first enemy to the end.
void ZODGameController::Aim() {
    const InputController& input = *InputController::instance;
    const Vector3 push{input.GetInputHorizontal(), 0, input.GetInputVertical()};
    const bool isPadUsed = std::max(std::abs(Input::Tilt(PadAxis::LEFT_X)), std::abs(Input::Tilt(PadAxis::LEFT_Y))) > Input::STICK_REST;
    // A stick gives the exact direction, but keys go through FindTarget. This returns before the
    // test of isGameOver, so the robot can still be turned after the end.
    if (push.length() > 0)
        return playerObject->SetTarget(isPadUsed || input.GetInputLeftJoystickPress() ? playerObject->object().position() + push : FindTarget(push));
    if (startDelay > 0 || isGameOver) return;
    const bool isMouseMoving = Input::isMouseHovering() && Input::mouseMovement().length() > 0;
    const bool isPointing = input.isHasMainTouch() ? input.isWorldPress() : isMouseMoving && !Touches::isOverInterface();
    const Ray ray = Camera::Main()->ScreenToRay(input.position);
    // Follows the ray to height 0: from (0, 10, 0) along (0.6, -0.8, 0), the quotient is -12.5 and
    // the target (7.5, 0, 0). A ray that does not point down is left out, which also avoids a
    // division by zero.
    if (isPointing && ray.direction.y < 0) playerObject->SetTarget(ray.origin - ray.direction * (ray.origin.y / ray.direction.y));
}

// Finds the target for the direction of the keys. These have only eight directions, so the robot aims at the enemy or item that is closest to the
// given one.
Vector3 ZODGameController::FindTarget(const Vector3& p_direction) const {
    const Vector3 robot = playerObject->object().position();
    Vector3 target = robot + p_direction;
    // Shrinks with each better match, so of things at 20 and 5 degrees the second wins, whatever
    // their distance. If nothing lies within the limit, the plain direction remains the target.
    float least = 22.5f;  // degrees: half of the angle between two directions
    for (const auto& thing : object().children()) {
        const float angle = Angle((thing->position() - robot).flat(), p_direction);
        if (angle >= least || !thing->isActive() || (!thing->Get<ZODEnemy>() && !thing->Get<ZODItem>())) continue;
        least = angle;
        target = thing->position();
    }
    return target;
}

void ZODGameController::Fire() {
    // Only the main action waits for this timer here. Pointer shots go straight to the robot.
    currFireTime -= Clock::delta();
    if (IsPointerFiring()) {
        if (rotateBeforeShooting) playerObject->ShootWhenTurned();
        else playerObject->Shoot();
    } else if (currFireTime <= 0 && InputController::instance->GetInputMainActionPress()) {
        currFireTime = FireDelay;
        playerObject->Shoot();
    }
}

bool ZODGameController::IsPointerFiring() const {
    if (startDelay > 0) return false;
    const InputController& input = *InputController::instance;
    // With autoShoot, holding the button or finger keeps firing. Otherwise each shot needs a new
    // press, and one on the interface does not count.
    if (autoShoot) return Input::IsHeld(shootButton) || input.isWorldPress();
    return Input::IsDown(shootButton) || (input.isMainTouchBegin && !input.isOverUI);
}

// ---- Objects that appear around the robot

void ZODGameController::SpawnItems() {
    itemDelayCount -= Clock::delta();
    if (itemDelayCount > 0 || items.empty()) return;
    itemDelayCount = itemDelay;
    Spawn(Random::Of(items)->object());
}

void ZODGameController::SpawnEnemies() {
    if (rounds.empty()) return;
    if (enemyCount > 0) {
        spawnDelayCount -= Clock::delta();
        if (spawnDelayCount > 0 || enemies.empty()) return;
        spawnDelayCount = round().spawnDelay;
        --enemyCount;
        Spawn(Random::Of(enemies)->object()).Get<ZODEnemy>()->SetSpeed(round().enemySpeed);
    } else if (round().enemyBoss && !std::exchange(isBossComing, true)) {
        // Reached once a round, after the last ordinary enemy has appeared, as isBossComing is set
        // by then.
        StartRoutine(SpawnBoss());
    }
}

Routine ZODGameController::SpawnBoss() {
    // UpdateKillCount cannot move on to another round during the wait, because isCleared needs
    // bossSpawned. The game can end, though, hence the test after it.
    const Round& own = round();
    co_await Seconds(own.bossDelay);
    if (isGameOver) co_return;
    currentBoss = Spawn(own.enemyBoss->object()).Get<ZODEnemy>();
    currentBoss->SetSpeed(own.enemySpeed);
    bossSpawned = true;
}

// Creates a copy somewhere around the robot, which faces it.
SceneObject& ZODGameController::Spawn(const SceneObject& p_template) {
    const Quaternion heading = Quaternion::About(Vector3::UP, static_cast<float>(Random::Int(0, 360)));
    // The two parts of spawnDistance limit the distance. With the robot at (2, 0, 0) and offset
    // (8, 0, 0), the copy stands at (10, 0, 0) and looks along (-8, 0, 0).
    const Vector3 offset = heading * Vector3::FORWARD * Random::Float(spawnDistance.x, spawnDistance.y);
    return p_template.Instantiate(playerObject->object().position() + offset, Quaternion::Looking(-offset), object());
}

void ZODGameController::KillAll() {
    // Goes through Die, so these kills also bring points and count for the round.
    for (const Ref<ZODEnemy>& enemy : object().GetAllInChildren<ZODEnemy>())
        if (enemy->object().isActive()) enemy->Die();
}

void ZODGameController::SetSpeedMultiplier(float p_factor) {
    speedMultiplier = p_factor;
    // Keeps each enemy's own speed. The call is needed for the walking clip, whose speed is only
    // worked out in SetSpeed, while movement reads the multiplier each frame.
    for (const Ref<ZODEnemy>& enemy : object().GetAllInChildren<ZODEnemy>()) enemy->SetSpeed(enemy->moveSpeed);
}

// ---- Power-ups

void ZODGameController::ActivatePowerup(int p_index) {
    if (isGameOver || p_index < 0 || p_index >= std::ssize(powerups)) return;
    Powerup& powerup = powerups[static_cast<std::size_t>(p_index)];
    // Taking a running power-up again only restarts its time: with 2 of 5 seconds left it goes
    // back to 5, not 7. The start function is not called twice, so it stays paired with one end
    // function.
    const bool isOnAlready = powerup.left > 0;
    powerup.left = powerup.duration;
    if (isOnAlready) return;
    if (powerup.icon) powerup.icon->object().parent()->SetActive(true);
    object().CallOperation(powerup.startFunction, powerup.startParamater);
}

void ZODGameController::CountPowerups() {
    for (Powerup& powerup : powerups) {
        if (powerup.left <= 0) continue;
        powerup.left -= Clock::delta();
        if (powerup.icon) powerup.icon->value = powerup.left / powerup.duration;
        if (powerup.left <= 0) EndPowerup(powerup);
    }
}

void ZODGameController::EndPowerup(Powerup& p_powerup) {
    // Marks it as ended, so that neither CountPowerups nor Finish ends it again.
    p_powerup.left = 0;
    if (p_powerup.icon) p_powerup.icon->object().parent()->SetActive(false);
    object().CallOperation(p_powerup.endFunction, p_powerup.endParamater);
}

// ---- The score, and the end

void ZODGameController::ChangeScore(int p_points) { scores->AddPoints(p_points); }

void ZODGameController::HitBonus(const ZODEnemy& p_enemy) {
    const float bonus = scoreMultiplier * static_cast<float>(p_enemy.bonus);
    SceneObject& popup = bonusEffect->Instantiate(p_enemy.object().position(), {}, object());
    popup.SetActive(true);
    popup.FindBelow("Text")->Get<Label>()->text = Text("+", bonus);
    popup.SetRotation(popup.rotation() * Quaternion::About(Vector3::FORWARD, static_cast<float>(Random::Int(-10, 10))));
    // The popup shows the exact product, but the score gets a whole number: 1.25 * 11 = 13.75 adds
    // 14 points.
    ChangeScore(static_cast<int>(engine::Round(bonus)));
}

void ZODGameController::CountScoreUp() {
    // Moves part of the way each frame: from 0 towards 100, frames of 0.02 seconds give 20, then
    // 36. The limit of 1 keeps a long frame from overshooting, and rounding up below lets the last
    // point appear.
    score = Lerp(score, static_cast<float>(scores->Score()), std::min(1.f, Clock::delta() * 10));
    scoreText->text = FormatNumber(std::ceil(score), scoreTextPadding);
}

// Ends the game. Only the first call decides whether it is won.
void ZODGameController::Finish(bool p_isVictory, float p_delay) {
    constexpr float READING = 1;  // seconds for which the results stay, as the key that confirms also fires
    if (std::exchange(isGameOver, true)) return;
    restartTime = Clock::timeIn(p_delay + READING);
    viewControl->pausePanel->isRoundOver = true;
    // Running power-ups still get their end functions called. isGameOver is already set, so
    // ActivatePowerup cannot start another.
    for (Powerup& powerup : powerups)
        if (powerup.left > 0) EndPowerup(powerup);
    CallLater(p_delay, {this, [this, p_isVictory] { End(p_isVictory); }});
}

void ZODGameController::End(bool p_isVictory) {
    const int result = static_cast<int>(engine::Round(score));
    // Stored before the event, because ShowCompletePanel reads the best score. The result is the
    // counted-up score, which CountScoreUp goes on raising during the delay.
    scores->UpdateHighScore(result);
    EventGameOver(p_isVictory, result);
}

}  // namespace game::arcade::dizavurod
