#pragma once

#include <string>
#include <string_view>

#include "engine/maths/Vector.h"
#include "game/Engine.h"

namespace game::restaurant {

// The differences between the two restaurants, apart from their templates. There is one row for each.
struct RestaurantKind {
    static const RestaurantKind SUSHI, PIZZA;

    std::string_view music;
    std::string_view soundPrefix;    // the prefix of the sounds that both restaurants have
    std::string_view entranceSound;  // heard by a player who has chosen a role
    std::string_view clickSound;     // heard on an extinguisher, a line of greeting or a pop-up; none in the sushi restaurant
    std::string_view greetingSound;  // heard when a waiter's panel with the lines of greeting opens; none in the sushi restaurant
    std::string_view newOrderSound;  // heard by the waiter who has handed in an order
    std::string_view waitingSound;   // heard when a guest begins to wait for an order
    std::string_view cook;           // the position of players who work in the kitchen

    float monitorRange, handRange;  // metres from which players reach an order monitor and a raised hand
    float plateDistance;            // metres between the guest and the dish that they eat

    std::string Sound(std::string_view p_name) const { return std::string(soundPrefix).append(p_name); }
};

}  // namespace game::restaurant
