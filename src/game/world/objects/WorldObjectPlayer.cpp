#include "game/world/objects/WorldObjectPlayer.h"

#include "engine/object/Register.h"
#include "game/character/CharacterBaseController.h"
#include "game/character/input/InputController.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/ItemKinds.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/minigames/framework/invite/Invitations.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/social/ThrownBalls.h"

namespace game {

REGISTER(WorldObjectPlayer)

// Keeps a touch on an avatar from turning the camera or moving the player. With a snowball in hand, the touch is left to aim the throw.
static void ConsumeTouch() {
    const Ref<WorldPlayerController> me = WorldController::worldPlayer();
    if (InputController::instance && (!me || me->socialGame != SOCIAL_GAME::SNOWBALL)) InputController::instance->TakePress();
}

static void EatHeldFood(WorldPlayerController& p_player) {
    const Shared<HoldItemDAO> held = p_player.character->holdItem;
    if (!held || held->isDisabled || !held->itemVO.As<FoodVO>()) return;
    EventManager::DispatchEvent(WorldEventId::TRIGGER_ACTION_ON_HOLD_ITEM, &p_player.object(), "eat", true);
}

// Invites who plays nothing, and throws the ball to everybody else.
static void PlayCatchWith(WorldPlayerController& p_other, const Ref<BaseballController>& p_ball) {
    const bool isBusy = p_other.isPlayingSocialGame(), isAsked = Invitations::StatusOf(p_other.userData) == InvitationStatus::WAITING;
    if (isBusy && p_ball) p_ball->ThrowTo(p_other);
    if (!isBusy && !isAsked) GameGateway::SendInviteSocialGame(p_other.userData, "SocialGame");
}

void WorldObjectPlayer::EventOnPress() {
    WorldObject::EventOnPress();
    ConsumeTouch();
}

void WorldObjectPlayer::EventOnSelect(int) {
    ConsumeTouch();
    const Ref<WorldPlayerController> player = object().Get<WorldPlayerController>();  // none for a ship
    const Ref<WorldPlayerController> me = WorldController::worldPlayer();
    if (!player || !player->userData || !me || WorldController::instance->isBuilding()) return;  // a card would take the builder's place
    if (player->isMe()) EatHeldFood(*player);
    else if (!me->isPlayingSocialGame()) EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PREVIEW, PanelState::SHOW, player->userData);
    else if (me->socialGame == SOCIAL_GAME::BASEBALL) PlayCatchWith(*player, me->baseballController);
}

}  // namespace game
