/*
 * Makes the copy of another player face the last rotation that its syncTransformPosition holds.
 */
#include "game/minigames/goalmatch/soccer/SoccerRemotePlayerController.h"

#include "engine/object/Register.h"

namespace game::goalmatch {

REGISTER(SoccerRemotePlayerController)

void SoccerRemotePlayerController::FaceAsSent() { Face(syncTransformPosition->lastRot); }

}  // namespace game::goalmatch
