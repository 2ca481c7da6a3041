/*
 * Sends a pet towards a target every frame, and copies points between splines and a track record.
 */
#include "game/tools/scripts/FollowScripts.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/pets/actor/PetController.h"
#include "game/pets/actor/PetLocomotion.h"

namespace game {

REGISTER(DebugFollow)
REGISTER(SplineCopy)

void DebugFollow::OnFrame() {
    if (target && controller && controller->locomotion) controller->locomotion->SetMoveTo(target->position(), false);
}

void SplineCopy::Copy(const Spline& p_spline) {
    // Cleared first, so a copy replaces the earlier points instead of extending them.
    currentPoints.clear();
    for (std::size_t i = 0; i < p_spline.points.size(); ++i) currentPoints.push_back(p_spline.GetPoint(i));
}

void SplineCopy::OnFrame() {
    if (trackVO && Input::IsDown(KeyCode::Q)) mainSpline->SetPoints(trackVO->points);
}

}  // namespace game
