#pragma once

#include <string>

#include "game/Engine.h"

namespace game::arcade {

// A whole number that the device stores for a game: a best score, a purse, a choice. An invalid value, such as a text or a number out of range, is
// read as the default.
struct StoredNumber {
    std::string key;
    int byDefault = 0;
    int most = 999'999'999;
    bool isOfProfile = false;  // each profile has its own value; otherwise all players of the device share it

    int Get() const;
    int GetIndex(std::size_t p_count) const;  // an index for so many items; a greater value gives the last one
    void Set(int p_value) const;              // limited to the range; written to the disk within a second
    bool Raise(int p_value) const;            // only stores a greater value, and returns whether it did

private:
    int Check(int p_value) const { return p_value < 0 || p_value > most ? byDefault : p_value; }
    void TakeOverFromProfile() const;
};

}  // namespace game::arcade
