#pragma once

#include <algorithm>

namespace game {

// The stats of a pet, and limits that the server and the client share. The server calculates what time changes whenever it reads a pet, and the
// client every second in between.
struct PetStats {
    static constexpr double EMPTY = 1;           // a pet with less energy is exhausted, since a little always comes back while it is used up
    static constexpr double RECOVERED = 0.65;    // the part of its maximum energy above which it wakes up
    static constexpr std::size_t MAX_WORN = 20;  // items

    double energy, affection, satisfaction;

    // Rest brings back a part of the energy, satisfaction falls, and affection falls while the pet is hungry.
    PetStats After(double p_seconds, double p_maxEnergy, double p_hungerValue) const {
        constexpr double DAY = 86400, RESTED = 0.6, SECONDS_PER_SATISFACTION = 360, HUNGRY_SECONDS_PER_AFFECTION = 2592;
        PetStats after = *this;
        const double rested = RESTED * p_maxEnergy;
        if (energy < rested) after.energy = std::min(rested, energy + p_seconds / DAY * rested);
        after.satisfaction = std::max(0.0, satisfaction - p_seconds / SECONDS_PER_SATISFACTION);
        if (after.satisfaction > p_hungerValue) return after;
        const double hungrySeconds = p_seconds - std::max(0.0, satisfaction - p_hungerValue) * SECONDS_PER_SATISFACTION;
        after.affection = std::max(0.0, affection - hungrySeconds / HUNGRY_SECONDS_PER_AFFECTION);
        return after;
    }
};

}  // namespace game
