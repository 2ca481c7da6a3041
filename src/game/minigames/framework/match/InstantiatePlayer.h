#pragma once

#include "engine/data/Text.h"
#include "engine/resources/Templates.h"
#include "game/data/UserData.h"

namespace game {

// Creates the object of a match's player. The local one has another template than the rest.
template <class Player, class Game>
Ref<Player> InstantiatePlayer(const Game& p_game, const Shared<UserData>& p_user, SceneObject& p_parent = SceneObject::Scene()) {
    const bool isMe = p_user->isMe;
    const Ref<Player> player = Templates::Instantiate<Player>(isMe ? p_game.mainPlayerTemplate : p_game.remotePlayerTemplate, p_parent);
    player->object().name = Text(isMe ? "MainPlayer_" : "RemotePlayer_", p_user->username);
    player->SetUserData(p_user);
    return player;
}

}  // namespace game
