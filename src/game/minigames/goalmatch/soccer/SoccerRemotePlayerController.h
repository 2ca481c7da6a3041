#pragma once

#include "game/minigames/goalmatch/soccer/SoccerPlayerBaseController.h"

namespace game::goalmatch {

// Another player's copy. It can do all skills, since nobody tells which two its player has taken along.
class SoccerRemotePlayerController : public SoccerPlayerBaseController {
    EXPOSE(SoccerRemotePlayerController, SoccerPlayerBaseController)
public:
    void FaceAsSent();  // at once, instead of turning there: what is kicked or cast now goes that way
};

}  // namespace game::goalmatch
