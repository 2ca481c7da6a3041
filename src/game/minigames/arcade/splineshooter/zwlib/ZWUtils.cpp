/*
 * Formats a color as six upper-case hexadecimal digits, keeping leading zeros: 0x00FF0A becomes
 * "00FF0A".
 */
#include "game/minigames/arcade/splineshooter/zwlib/ZWUtils.h"

#include <cstdio>

namespace game::arcade::splineshooter {

std::string ZWUtils::ColorToHex(const Color& p_color) {
    char digits[7];
    std::snprintf(digits, sizeof digits, "%06X", static_cast<unsigned>(p_color.rgb()));
    return digits;
}

}  // namespace game::arcade::splineshooter
