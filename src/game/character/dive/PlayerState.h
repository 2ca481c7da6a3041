#pragma once

namespace game {

// The phases of a sky dive.
enum class Player_State {
    NONE,
    FREE_FALLING,
    GLIDING,  // under the parachute
    LANDING,  // near the ground, where the parachute may be opened
    LANDED,
};

// The actions of a sky diver. Their numbers are part of the network protocol.
enum class Player_MoveAction { NONE, RUN, JUMP_OFF, FREE_FALL, DIVE, STOP_DIVE, START_PARACHUTE, LAND_GOOD, LAND_BAD };

}  // namespace game
