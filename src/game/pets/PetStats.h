#pragma once

#include <algorithm>

namespace game {

// What time changes in a pet. The server calculates it whenever it reads a pet, and the client every second in between.
struct PetStats {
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
