/*
 * Gives objects of the course a random turn when they are created and starts their effect on
 * request; what a touch leads to is decided by the diver.
 */
#include "game/minigames/courserace/skydive/SkyDiveObjects.h"

#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace game::skydive {

REGISTER(SkyDivePowerUpVO)
REGISTER(SkyDiveInteractiveObjectBase)
REGISTER(SkyDiveObject_Hazard)
REGISTER(SkyDiveObject_LandPad)
REGISTER(SkyDiveObject_Pickup)

void SkyDiveInteractiveObjectBase::OnCreate() {
    if (isRandomRotation) RotateRandom(Random::Float(rotRangeMin, rotRangeMax));
}

void SkyDiveInteractiveObjectBase::RotateRandom(float p_angle) {
    // Only the y angle is replaced, so p_angle is absolute and the tilt stays.
    const Vector3 angles = object().localRotation().euler();
    object().SetLocalRotation(Quaternion::FromEuler({angles.x, p_angle, angles.z}));
}

void SkyDiveInteractiveObjectBase::PlayObjectVFX() {
    if (!objectVFX) return;
    objectVFX->object().SetActive(true);
    objectVFX->Play();
}

}  // namespace game::skydive
