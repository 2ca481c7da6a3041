/*
 * Builds a formation of enemies row by row and sways it between two limits. The rows must exist
 * before InitContainerValues counts them, because that count is the divisor for the speed, and
 * ActivateEnemies then starts their logic. The children of the container are the measure of what
 * is left: the fewer there are, the faster it moves. The places of the remaining enemies in the
 * formation decide how far it can go.
 */
#include "game/minigames/arcade/splineshooter/EnemyContainerLogic.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"
#include "game/minigames/arcade/splineshooter/GamePlayLogic.h"

namespace game::arcade::splineshooter {

REGISTER(EnemyContainerLogic)
REGISTER(EnemyLayouts)

// ---- The formation

void EnemyContainerLogic::Reset() {
    constexpr float ABOVE = 7;
    object().SetPosition({0, ABOVE, 0});
}

void EnemyContainerLogic::InitContainerValues() {
    startChildCount = object().children().size();
    UpdateContainerValues(false);
    // Replaces the 0.475 that the formula gives for a full formation.
    horizontalSpeed = 0.5f;  // until the first loss
}

void EnemyContainerLogic::UpdateContainerValues(bool p_speedOnly) {
    const float left = static_cast<float>(object().children().size()) / static_cast<float>(startChildCount);
    // With 26 of 52 enemies left, this gives (0.95 - 0.5) * 0.5 + 0.5 = 0.725. The speed
    // approaches 0.975 as the last ones go.
    horizontalSpeed = (0.95f - left) * 0.5f + 0.5f;
    if (p_speedOnly) return;
    float leftmost = 0, rightmost = 0;
    for (const Ref<EnemyLogicController>& enemy : object().GetAllInChildren<EnemyLogicController>()) {
        // Uses the place in the formation, not the current one, so an enemy in flight does not
        // distort the limits. A row of 12 reaches from -5.5 to 5.5, which leaves the container -2
        // to 2.
        leftmost = std::min(leftmost, enemy->startLocalPosition.x);
        rightmost = std::max(rightmost, enemy->startLocalPosition.x);
    }
    horizontalMinX = -EnemyLogicController::FIELD_EDGE - leftmost;
    horizontalMaxX = EnemyLogicController::FIELD_EDGE - rightmost;
}

void EnemyContainerLogic::ActivateEnemies(int p_wave) {
    for (const Ref<EnemyLogicController>& enemy : object().GetAllInChildren<EnemyLogicController>()) enemy->BeginLogic(p_wave);
}

void EnemyContainerLogic::UpdateXPosition() {
    if (!GamePlayLogic::instance->IsWaveActive()) return;
    Vector3 place = object().position();
    place.x = std::clamp(place.x + horizontalSpeed * Clock::delta() * horizontalSpeedMult, horizontalMinX, horizontalMaxX);
    object().SetPosition(place);
    // The clamp puts the place exactly on a limit when it would pass it, so these comparisons
    // notice the turn.
    if (place.x > horizontalMinX && place.x < horizontalMaxX) return;
    horizontalSpeedMult = place.x <= horizontalMinX ? 1 : -1;
    // Measures again at each turn, so that the room freed by lost outer enemies is used on the way
    // back.
    UpdateContainerValues(false);
}

// ---- Layouts

void EnemyLayouts::Level1Layout() const {
    LayoutRow(*EnemyC, 8, 6, MoveDelayC);
    LayoutRow(*EnemyB, 10, 5, MoveDelayB);
    LayoutRow(*EnemyB, 10, 4, MoveDelayB);
    LayoutRow(*EnemyA, 12, 3, MoveDelayA);
    LayoutRow(*EnemyA, 12, 2, MoveDelayA);
}

void EnemyLayouts::LayoutRow(const SceneObject& p_enemy, int p_count, float p_y, MoveDelayFunc p_delay) const {
    for (int i = 0; i < p_count; ++i) {
        SceneObject& copy = p_enemy.Instantiate(*EnemyContainer);
        const auto enemy = copy.Get<EnemyLogicController>();
        // Centers the row on 0 with a spacing of 1: eight enemies stand from -3.5 to 3.5.
        enemy->startLocalPosition = {static_cast<float>(i) - static_cast<float>(p_count - 1) / 2, p_y, 0};
        copy.SetLocalPosition(enemy->startLocalPosition);
        copy.SetActive(true);
        // Comes last, since the delay is worked out from the world position, which depends on the
        // parent and the local position.
        p_delay(*enemy);
    }
}

// These functions read world positions, at a time when the formation is above the field.

static float EvenPart(float p_x) { return std::floor(std::abs(p_x) / 2) * 2; }

void EnemyLayouts::MoveDelayA(EnemyLogicController& p_enemy) {
    const Vector3 place = p_enemy.object().position();
    p_enemy.MirrorX = place.x > 0;
    // The outermost leave first: at 5.5 from the center the delay is floor(1.5) * 3 = 3 seconds,
    // at 0.5 it is 18.
    p_enemy.MoveDelay = std::floor(7 - std::abs(place.x)) * 3;
}

void EnemyLayouts::MoveDelayB(EnemyLogicController& p_enemy) {
    const Vector3 place = p_enemy.object().position();
    p_enemy.MirrorX = place.x < 0;
    // Here the inner enemies leave first. With the container at height 7, the row at 4 has a y of
    // 11, so the delay is 11 seconds at 0.5 from the center and 15 at 4.5.
    p_enemy.MoveDelay = std::abs(place.y) + EvenPart(place.x);
}

void EnemyLayouts::MoveDelayC(EnemyLogicController& p_enemy) {
    const Vector3 place = p_enemy.object().position();
    p_enemy.MirrorX = place.x < 0;
    // The factor 3 sends this row much later: at a y of 13 the delays begin at 39 seconds.
    p_enemy.MoveDelay = std::abs(place.y) * 3 + EvenPart(place.x);
}

}  // namespace game::arcade::splineshooter
