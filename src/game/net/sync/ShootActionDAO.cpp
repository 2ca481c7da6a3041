/*
 * Writes a shot as fields separated by bars and reads it back, with the mode deciding how many
 * fields there are.
 */
#include "game/net/sync/ShootActionDAO.h"

#include "engine/data/DataError.h"

namespace game {

std::string ShootActionDAO::ToString() {
    std::string text = JoinFields("|", action, weaponId, static_cast<int>(mode), delayMS);
    // The comparisons rely on the order of the enum: START has 4 fields, QUICK 6, TARGET and
    // DETAIL 8.
    if (mode >= Mode::QUICK) text += Text("|", aimTarget, "|", target);
    if (mode >= Mode::TARGET) text += Text("|", position, "|", direction);
    return text;
}

void ShootActionDAO::Parse(std::string_view p_text) {
    if (p_text.empty()) return;
    int number = 0;
    ReadFields(p_text, "|", action, weaponId, number, delayMS);
    // Checked before the cast, so that mode is not set to a value outside the enum.
    if (number < static_cast<int>(Mode::START) || number > static_cast<int>(Mode::DETAIL)) throw DataError(Text("there is no way to shoot ", number));
    mode = static_cast<Mode>(number);
    std::string read;  // skips the first four fields, which have been read already
    if (mode >= Mode::TARGET) ReadFields(p_text, "|", read, read, read, read, aimTarget, target, position, direction);
    else if (mode >= Mode::QUICK) ReadFields(p_text, "|", read, read, read, read, aimTarget, target);
}

}  // namespace game
