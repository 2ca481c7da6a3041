/*
 * Animates a pay amount from the stored value to a new one, until banking resets it.
 */
#include "game/minigames/restaurant/staff/EarnedPanel.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"

namespace game::restaurant {

REGISTER(EarnedPanel)

void EarnedPanel::SetValue(int p_payCheck) {
    // Must come before the assignment, because the count starts from the old value.
    UpdateText(p_payCheck);
    value = p_payCheck;
}

void EarnedPanel::UpdateText(int p_newValue) {
    StopRoutines();
    StartRoutine(CountText(value, p_newValue));
}

void EarnedPanel::BankItBtn() {
    StopRoutines();
    value = 0;
    object().SetActive(false);
    EventBanked();
}

Routine EarnedPanel::CountText(int p_from, int p_to) {
    const float part = static_cast<float>(p_to - p_from) / (Duration * static_cast<float>(CountFPS));
    // Rounding away from zero keeps small differences from giving a step of 0. From 0 to 100 in 30
    // parts, 3.33 becomes 4, so 25 steps suffice.
    const int step = static_cast<int>(part >= 0 ? std::ceil(part) : std::floor(part));
    for (int shown = p_from; shown != p_to;) {
        shown = step > 0 ? std::min(shown + step, p_to) : std::max(shown + step, p_to);
        paycheck->text = FormatNumber(shown, NumberFormat);
        co_await Seconds(1.f / static_cast<float>(CountFPS));
    }
}

}  // namespace game::restaurant
