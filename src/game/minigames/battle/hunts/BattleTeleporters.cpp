/*
 * Takes the local player out of a battle when they step into the trigger. OnTriggerBegin admits
 * them once and calls OnEntered, which goes straight to TriggerAction or, in the intro, starts a
 * routine that gets there after about ten seconds. The derived versions of TriggerAction settle
 * their own affairs first and leave the teleport to the base class.
 */
#include "game/minigames/battle/hunts/BattleTeleporters.h"

#include <utility>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "game/character/CharacterBaseInput.h"
#include "game/minigames/battle/hunts/IntroBattleGameController.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/IntroState.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/net/GameSessionManager.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/ui/tweens/LTweens.h"

namespace game::battle {

REGISTER(BattleTeleporter)
REGISTER(ArcticBattleTeleporter)
REGISTER(IntroBattleTeleporter)

void BattleTeleporter::OnTriggerBegin(Collider& p_other) {
    const Ref<PlayerBaseController> player = p_other.object().Get<PlayerBaseController>();
    // The exchange comes last, so other objects and remote players do not use up the single entry.
    if (!player || !player->isMe() || std::exchange(hasEntered, true)) return;
    mainPlayer = player;
    OnEntered();
}

void BattleTeleporter::TriggerAction() { GameGateway::TeleportTo(roomID); }

void ArcticBattleTeleporter::TriggerAction() {
    if (GameGateway::gameHandler) GameGateway::gameHandler->gameController->QuitGame();  // tells of a new egg
    BattleTeleporter::TriggerAction();
}

Routine IntroBattleTeleporter::_TriggerAction() {
    constexpr float FAREWELL = 10, WARP = 0.5f;  // seconds
    mainPlayer->input()->LockControl(*this);
    const Vector3 from = mainPlayer->object().position(), middle = object().position();
    // Slides the player to the middle but keeps their height: from (4, 1, 2) to a teleporter at
    // (5, 0, 3), they end at (5, 1, 3).
    LTweenPosition::Play(&mainPlayer->object(), {.from = from, .to = {middle.x, from.y, middle.z}, .time = 0.3f});
    stepVFX->Play();
    NarrativeManager::Instance().CheckAndShowQuestExit();
    if (gameController) gameController->ShowFarewell();
    co_await Seconds(FAREWELL);
    warpVFX->Play();
    mainPlayer->object().SetActive(false);
    co_await Seconds(WARP);
    TriggerAction();
}

void IntroBattleTeleporter::TriggerAction() {
    GameSessionManager::TrackQuest("IntroBattleGame", true);
    IntroState::SetUnfinished(false);
    BattleTeleporter::TriggerAction();
}

}  // namespace game::battle
