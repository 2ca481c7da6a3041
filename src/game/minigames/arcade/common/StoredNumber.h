#pragma once

#include <string>

#include "game/Engine.h"

namespace game::arcade {

// A whole number that the device keeps for a game: a best score, a purse, a choice. What cannot be right, such as a text or a number out of its
// range, reads as the default.
struct StoredNumber {
    std::string key;
    int byDefault = 0;
    int most = 999'999'999;
    bool isOfProfile = false;  // each player's own; without, all players of the device share it

    int Get() const;
    int GetIndex(std::size_t p_count) const;  // of one of so many things; beyond the last one it is the last
    void Set(int p_value) const;              // kept within its range; on the disk within a second
    bool Raise(int p_value) const;            // only to more than it is; whether it was
};

}  // namespace game::arcade
