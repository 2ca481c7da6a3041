/*
 * Takes the marker's negated local position as the way to the planet at the map's origin, and
 * shows and turns the arrow by it.
 */
#include "game/world/map/SpaceMapIndicator.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(SpaceMapIndicator)

void SpaceMapIndicator::OnFrame() {
    Parent::OnFrame();
    const Vector3 toPlanet = object().localPosition() * -1;
    wayBack->SetActive(toPlanet.length() > farAway);
    wayBack->SetLocalRotation(Quaternion::About(Vector3::FORWARD, SignedAngle(Vector3::UP, toPlanet, Vector3::FORWARD)));
}

}  // namespace game
