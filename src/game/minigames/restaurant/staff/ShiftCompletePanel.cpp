/*
 * Shows the stars of a finished shift one by one each time the panel is enabled, and calls the
 * stored callback when the player leaves.
 */
#include "game/minigames/restaurant/staff/ShiftCompletePanel.h"

#include "engine/object/Register.h"

namespace game::restaurant {

REGISTER(ShiftCompletePanel)

void ShiftCompletePanel::ShowShiftComplete(const Callback<void()>& p_callback) {
    if (p_callback) callback = p_callback;
}

void ShiftCompletePanel::ShowGetPaid() {
    // Hiding comes first, so a callback that shows the panel again is not undone.
    object().SetActive(false);
    callback();
}

void ShiftCompletePanel::AnimateStars() {
    for (const Ref<SceneObject>& star : stars) star->SetActive(false);
    StartRoutine(ShowStars());
}

Routine ShiftCompletePanel::ShowStars() {
    for (int i = 0; i < starsEarned; ++i) {
        // Two stars appear after about 0.1 and 0.2 seconds.
        co_await Seconds(0.1f);
        stars.at(i)->SetActive(true);
    }
}

}  // namespace game::restaurant
