#pragma once

#include <string>
#include <string_view>

#include "engine/maths/Vector.h"
#include "game/Engine.h"

namespace game::restaurant {

// What the two restaurants differ in, apart from their templates. There is one row for each.
struct RestaurantKind {
    static const RestaurantKind SUSHI, PIZZA;

    std::string_view music;
    std::string_view soundPrefix;    // of the sounds that both have
    std::string_view entranceSound;  // heard by whoever has chosen a role
    std::string_view greetingSound;  // of the lines with which a waiter may greet a guest
    std::string_view newOrderSound;  // heard in the kitchen
    std::string_view waitingSound;   // heard when a guest begins to wait for it
    std::string_view servedSound;    // heard when a guest gets what they have ordered
    std::string_view cook;           // the position of who works in the kitchen

    float monitorRange, handRange;  // in metres, how far one reaches an order monitor and a raised hand
    float plateDistance;            // how far ahead of the guest a dish stands while it is eaten

    std::string Sound(std::string_view p_name) const { return std::string(soundPrefix).append(p_name); }
};

}  // namespace game::restaurant
