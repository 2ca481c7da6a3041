#pragma once

namespace game {

// How far a sky diver has come.
enum class Player_State {
    NONE,
    FREE_FALLING,
    GLIDING,  // under the parachute
    LANDING,  // so near the ground that it may be opened
    LANDED,
};

// What a sky diver does, with the numbers by which it travels.
enum class Player_MoveAction { NONE, RUN, JUMP_OFF, FREE_FALL, DIVE, STOP_DIVE, START_PARACHUTE, LAND_GOOD, LAND_BAD };

}  // namespace game
