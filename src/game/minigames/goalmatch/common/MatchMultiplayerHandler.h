#pragma once

#include "game/minigames/framework/gateway/GameGatewayHandler.h"

namespace game::goalmatch {

// Connect soccer, hockey and the water slide to their game rooms. When a host application is tested, it is started with the mode that testMode names.
class MatchMultiplayerHandler : public GameGatewayHandler {
    EXPOSE(MatchMultiplayerHandler, GameGatewayHandler)
public:
    Names GetTestHostArguments(const Names& p_arguments) override;

protected:
    virtual const char* testMode() const { return ""; }
};

class SoccerMultiplayerHandler : public MatchMultiplayerHandler {
    EXPOSE(SoccerMultiplayerHandler, MatchMultiplayerHandler)
    const char* testMode() const override { return "3v3"; }
};

class HockeyMultiplayerHandler : public MatchMultiplayerHandler {
    EXPOSE(HockeyMultiplayerHandler, MatchMultiplayerHandler)
    const char* testMode() const override { return "1v1"; }
};

}  // namespace game::goalmatch
