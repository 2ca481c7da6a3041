#include "game/minigames/goalmatch/waterslide/WaterParkArcticGameController.h"

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "game/minigames/framework/GameGateway.h"

namespace game::waterslide {

REGISTER(WaterParkArcticGameController)

using SledRace = WaterParkArcticGameController;

void SledRace::SetupEquipment(WaterParkPlayerBaseController& p_player) {
    for (const Shared<AccessoriesVO>& part : equipment) p_player.character->modelController->AddPart(part);
}

void SledRace::DoGameOver(const GameActionDAO& p_action) {
    constexpr float SECONDS = 3;
    Parent::DoGameOver(p_action);
    if (GetPlayer(p_action.hitUser) == mainPlayer) CallLater(SECONDS, Call<&SledRace::RespawnAtGoal>(this));
}

void SledRace::RespawnAtGoal() { mainPlayer->Respawn(GetRandomPositionOnGoal()); }

Vector3 SledRace::GetRandomPositionOnGoal() const {
    const Ref<SceneObject> platform = levelGenerator->GetGoalArea();
    return platform ? platform->ToWorld(platform->Get<Collider>()->RandomPoint()) : Vector3();
}

void SledRace::DoEndGame(const GameActionDAO&) {
    constexpr float SECONDS = 2;
    if (isGameOver) return;
    isGameOver = true;
    gatewayHandler->SendGameComplete();
    CallLater(SECONDS, Call<&SledRace::TriggerMinigameAction>(this));
}

void SledRace::TriggerMinigameAction() {
    GameGateway::SetPlayGame(arcticGame);
    gatewayHandler->RequestReplayGame();
}

}  // namespace game::waterslide
