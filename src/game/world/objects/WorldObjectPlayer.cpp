#include "game/world/objects/WorldObjectPlayer.h"

#include "engine/object/Register.h"
#include "game/character/CharacterBaseController.h"
#include "game/character/PlayerDataController.h"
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

// Invites players who have a game of their own as well. Otherwise two who each wait for a partner could not get together.
static void PlayCatchWith(const WorldPlayerController& p_other, const Ref<BaseballController>& p_ball) {
    const bool isAsked = Invitations::StatusOf(p_other.userData) == InvitationStatus::WAITING;
    if (p_ball && p_other.baseballController == p_ball) p_ball->ThrowTo(p_other);
    else if (!isAsked) GameGateway::SendInviteSocialGame(p_other.userData, "SocialGame");
}

void WorldObjectPlayer::EventOnPress() {
    WorldObject::EventOnPress();
    ConsumeTouch();
}

void WorldObjectPlayer::EventOnSelect(int) {
    ConsumeTouch();
    const Ref<PlayerDataController> player = object().Get<PlayerDataController>();
    if (!player || !player->userData) return;
    const Ref<WorldPlayerController> avatar = player.As<WorldPlayerController>();  // null for a ship
    const Ref<WorldPlayerController> me = WorldController::worldPlayer();
    if (player->isMe()) {
        if (avatar) EatHeldFood(*avatar);
    } else if (!me || !me->isPlayingSocialGame()) {
        EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PREVIEW, 1, player->userData);
    } else if (avatar && me->socialGame == SOCIAL_GAME::BASEBALL) {
        PlayCatchWith(*avatar, me->baseballController);
    }
}

}  // namespace game
