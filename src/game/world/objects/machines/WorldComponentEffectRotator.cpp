/*
 * Turns its object about axis each frame; a speed under IDLE_SPEED gives one last step and then
 * becomes 0.
 */
#include "game/world/objects/machines/WorldComponentEffectRotator.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldComponentEffectRotator)

void WorldComponentEffectRotator::OnFrame() {
    if (isAuto) rotateSpeed = speed;
    if (rotateSpeed <= 0) return;
    object().SetLocalRotation(object().localRotation() * Quaternion::About(axis, rotateSpeed * Clock::delta()));
    if (rotateSpeed < IDLE_SPEED) rotateSpeed = 0;
}

}  // namespace game
