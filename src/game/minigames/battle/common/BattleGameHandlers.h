#pragma once

#include "game/minigames/framework/gateway/GameGatewayHandler.h"

namespace game::battle {

// The six games' links to the server. They differ in the arguments that are used to try out a host application.
class BattleGameHandler : public GameGatewayHandler {
    EXPOSE(BattleGameHandler, GameGatewayHandler)
public:
    Names GetTestHostArguments(const Names& p_arguments) override;

protected:
    struct TestHost {
        std::string game, modeData;
        bool hasOwnNames = true;  // draws new room and user names each time, so that several hosts can run
    };
    virtual TestHost testHost() const { return {}; }
};

class BattleArenaGameHandler : public BattleGameHandler {
    EXPOSE(BattleArenaGameHandler, BattleGameHandler)
public:
    static constexpr std::string_view STAGE_ID = "stageID";  // room variable: the chosen BattleArenaStageVO

protected:
    TestHost testHost() const override { return {"BattleArena", "BattleMode_VSAI", false}; }
    Table& InitCreateRoomVariables() override;
};

class BattleTankGameHandler : public BattleGameHandler {
    EXPOSE(BattleTankGameHandler, BattleGameHandler)
protected:
    TestHost testHost() const override { return {"BattleTank", "TankMode_TeamVS", false}; }
};

class DesertBattleGameHandler : public BattleGameHandler {
    EXPOSE(DesertBattleGameHandler, BattleGameHandler)
protected:
    TestHost testHost() const override { return {"DesertBattle", "DesertBattleMode"}; }
};

class EggHuntGameHandler : public BattleGameHandler {
    EXPOSE(EggHuntGameHandler, BattleGameHandler)
protected:
    TestHost testHost() const override { return {"EggHunt", "EggHuntMode"}; }
};

class IntroBattleGameHandler : public BattleGameHandler {
    EXPOSE(IntroBattleGameHandler, BattleGameHandler)
protected:
    TestHost testHost() const override { return {"IntroBattle", "IntroBattleMode"}; }
};

class ArcticBattleGameHandler : public BattleGameHandler {
    EXPOSE(ArcticBattleGameHandler, BattleGameHandler)
protected:
    TestHost testHost() const override { return {"ArcticBattle", "ArcticBattleMode"}; }
};

}  // namespace game::battle
