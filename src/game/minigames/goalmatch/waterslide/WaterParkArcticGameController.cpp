/*
 * Changes how the water park race treats a fall and how it ends. After a fall, the local racer is
 * moved to the goal area with the camera; after the end, the next game is requested instead of a
 * ranking being shown. Both steps are delayed calls, set off by the handlers of the messages.
 */
#include "game/minigames/goalmatch/waterslide/WaterParkArcticGameController.h"

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/minigames/framework/GameGateway.h"

namespace game::waterslide {

REGISTER(WaterParkArcticGameController)

void WaterParkArcticGameController::SetupEquipment(WaterParkPlayerBaseController& p_player) {
    for (const Shared<AccessoriesVO>& part : equipment) p_player.character->modelController->AddPart(part);
}

void WaterParkArcticGameController::DoGameOver(const GameActionDAO& p_action) {
    constexpr float SECONDS = 3;
    Parent::DoGameOver(p_action);
    // Each client moves its own racer only, although it handles the falls of all.
    if (GetPlayer(p_action.hitUser) == mainPlayer) CallLater(SECONDS, Call<&WaterParkArcticGameController::RespawnAtGoal>(this));
}

void WaterParkArcticGameController::RespawnAtGoal() {
    // Taken before the respawn, so that the camera sees the racer from the same side and distance
    // afterwards.
    const Vector3 offset = flyCam->object().position() - mainPlayer->object().position();
    mainPlayer->Respawn(GetRandomPositionOnGoal());
    flyCam->ForcePlace(mainPlayer->object().position() + offset, flyCam->object().rotation());
}

Vector3 WaterParkArcticGameController::GetRandomPositionOnGoal() const {
    const Ref<SceneObject> platform = levelGenerator->GetGoalArea();
    return platform ? platform->ToWorld(platform->Get<Collider>()->RandomPoint()) : Vector3();
}

void WaterParkArcticGameController::DoEndGame(const GameActionDAO&) {
    constexpr float SECONDS = 2;
    // A repeated message must not report the game or request the replay twice.
    if (isGameOver) return;
    isGameOver = true;
    gatewayHandler->SendGameComplete();
    CallLater(SECONDS, Call<&WaterParkArcticGameController::TriggerMinigameAction>(this));
}

void WaterParkArcticGameController::TriggerMinigameAction() {
    // Set first, so that the replay is requested with the arctic game chosen.
    GameGateway::SetPlayGame(arcticGame);
    gatewayHandler->RequestReplayGame();
}

}  // namespace game::waterslide
