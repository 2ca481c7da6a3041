#pragma once

#include <string>

#include "game/minigames/framework/MinigameResult.h"

namespace game {

// What a race's results tell the local player: "You came in 1st! Your time: 58.3 s". Without a time they have not finished.
inline std::string PlacementText(int p_rank, float p_seconds) {
    return Text("You came in ", RankText(p_rank), "!", p_seconds > 0 ? Text(" Your time: ", FormatNumber(p_seconds, "0.0"), " s") : "");
}

}  // namespace game
