#pragma once

#include "game/minigames/goalmatch/soccer/SoccerPlayerBaseController.h"

namespace game::goalmatch {

// The copy of another player. It has all skills, since no message says which two the player has chosen.
class SoccerRemotePlayerController : public SoccerPlayerBaseController {
    EXPOSE(SoccerRemotePlayerController, SoccerPlayerBaseController)
public:
    void FaceAsSent();  // turns at once and not gradually, because a kick or skill goes that way now
};

}  // namespace game::goalmatch
