/*
 * Extends the display for battles with a health bar, a health text that disappears some time after
 * a hit, and a team-coloured shadow on the ground. SetHealth shows the text and restarts the timer
 * that OnFrame advances.
 */
#include "game/character/CharacterUIShooterHandler.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"

namespace game {

REGISTER(CharacterUIShooterHandler)

void CharacterUIShooterHandler::OnCreate() {
    CharacterUIHandler::OnCreate();
    // Kept as the width at 100 health, because SetHealth overwrites the bar's size.
    if (healthBar) healthBarWidth = healthBar->size.x;
}

void CharacterUIShooterHandler::OnFrame() {
    if (!isHit || !healthHandler || !healthHandler->isOn()) return;
    hitTime += Clock::delta();
    if (hitTime < maxHitTime) return;
    ShowHealth(false);
    isHit = false;
}

void CharacterUIShooterHandler::OnConstraint() {
    CharacterUIHandler::OnConstraint();
    AlignShadow();  // last, since its parent has just turned
}

void CharacterUIShooterHandler::AlignShadow() {
    if (!shadow) return;
    const Hit ground = Physics::CastRay({object().position(), -Vector3::UP}, rayDistance, layerMasks);
    // With no ground within rayDistance below the display, the shadow is hidden.
    shadow->SetActive(bool(ground));
    if (ground) shadow->SetPlace(ground.point, Quaternion::Looking(-ground.normal));
}

void CharacterUIShooterHandler::SetHealth(int p_health) {
    if (p_health < 0) return;
    hitTime = 0;
    ShowHealth(true);
    CharacterUIHandler::SetHealth(p_health);
    // A full width of 80 shrinks to 20 at 25 health.
    if (healthBar) healthBar->size.x = healthBarWidth * static_cast<float>(p_health) / 100;
}

void CharacterUIShooterHandler::ShowShadow(bool p_show) {
    // Switches the parent, since AlignShadow sets the shadow's own active state again each time it
    // runs.
    if (shadow) shadow->parent()->SetActive(p_show);
}

void CharacterUIShooterHandler::SetShadow(bool p_isTeamA) {
    ShowShadow(true);
    if (shadow) shadow->GetInChildren<SurfaceRenderer>()->OwnMaterial().texture = p_isTeamA ? teamAShadow : teamBShadow;
}

}  // namespace game
