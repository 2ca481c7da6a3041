/*
 * Writes a number of seconds as text; the longer format puts the hours in front of the shorter
 * one.
 */
#include "game/minigames/arcade/spacehunter/Utilities.h"

#include <cmath>

#include "engine/data/Text.h"
#include "game/Engine.h"

namespace game::arcade::spacehunter {

std::string Utilities::SecondsToTimeFormat(double p_seconds) {
    return Text(static_cast<int>(p_seconds) / 3600, ":", SecondsToMinutesFormat(p_seconds));
}

std::string Utilities::SecondsToMinutesFormat(double p_seconds) {
    // The remainder drops full hours: 3725 seconds are 62 minutes, which leaves 2, and 5 seconds
    // remain.
    return Text(static_cast<int>(p_seconds) / 60 % 60, ":", static_cast<int>(std::nearbyint(std::fmod(p_seconds, 60))));
}

}  // namespace game::arcade::spacehunter
