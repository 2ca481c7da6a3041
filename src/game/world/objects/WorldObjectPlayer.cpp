#include "game/world/objects/WorldObjectPlayer.h"

#include "engine/object/Register.h"
#include "game/character/CharacterBaseController.h"
#include "game/character/input/InputController.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/ItemKinds.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/social/ThrownBalls.h"

namespace game {

REGISTER(WorldObjectPlayer)

// A touch on an avatar neither turns the camera nor sends anybody walking. It may be the aim of a snowball, though.
static void ConsumeTouch() {
    const Ref<WorldPlayerController> me = WorldController::instance ? WorldController::instance->mainPlayer() : nullptr;
    if (InputController::instance && (!me || me->socialGame != SOCIAL_GAME::SNOWBALL)) InputController::instance->CleanUpInput();
}

static void EatHeldFood(WorldPlayerController& p_player) {
    const Shared<HoldItemDAO> held = p_player.character->holdItem;
    if (!held || held->isDisabled || !held->itemVO.As<FoodVO>()) return;
    EventManager::DispatchEvent(WorldEventId::TRIGGER_ACTION_ON_HOLD_ITEM, &p_player.object(), "eat", true);
}

static void SelectOtherPlayer(const WorldPlayerController& p_other) {
    const Ref<WorldPlayerController> me = WorldController::instance ? WorldController::instance->mainPlayer() : nullptr;
    if (!me || !p_other.userData) return;
    if (me->socialGame == SOCIAL_GAME::BASEBALL) {
        if (!p_other.isPlayingSocialGame()) GameGateway::SendInviteSocialGame(p_other.userData, "SocialGame");
        else if (const auto& ball = me->baseballController) ball->ThrowTo(p_other);
    }
    if (!me->isPlayingSocialGame()) EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PREVIEW, 1, p_other.userData);
}

void WorldObjectPlayer::EventOnPress() {
    WorldObject::EventOnPress();
    ConsumeTouch();
}

void WorldObjectPlayer::EventOnSelect(int) {
    ConsumeTouch();
    const Ref<WorldPlayerController> player = object().Get<WorldPlayerController>();
    if (!player) return;
    if (player->isMe()) EatHeldFood(*player);
    else SelectOtherPlayer(*player);
}

}  // namespace game
