#pragma once

#include <string>

#include "game/Engine.h"

namespace game::arcade {

// A whole number that is stored for a game and a player: a best score, a purse, a choice. An invalid value, such as a text or a number out of range,
// is read as the default.
struct StoredNumber {
    std::string key;
    int byDefault = 0;
    int most = 999'999'999;

    int Get() const;
    int GetIndex(std::size_t p_count) const;  // an index for so many items; a greater value gives the last one
    void Set(int p_value) const;              // limited to the range; written to the disk within a second
    bool Raise(int p_value) const;            // only stores a greater value, and returns whether it did
};

}  // namespace game::arcade
