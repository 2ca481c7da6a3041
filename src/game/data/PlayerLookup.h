#pragma once

#include <string>
#include <vector>

#include "game/data/UserData.h"

namespace game {

inline bool IsUser(const UserData& p_user, int p_id) { return p_user.id == p_id; }
inline bool IsUser(const UserData& p_user, const std::string& p_userName) { return p_user.username == p_userName; }

// Returns the player itself, or the controller of a class that only has a player(), such as Fighter.
template <class Player> auto& ControllerOf(Player& p_player) {
    if constexpr (requires { p_player.userData; }) return p_player;
    else return p_player.player();
}

template <class Player> const Shared<UserData>& UserOf(Player& p_player) { return ControllerOf(p_player).userData; }

// Returns whether a player in a realm or game represents the user with that id or login name.
template <class Player, class Key> bool IsPlayerOf(const Ref<Player>& p_player, const Key& p_user) {
    return p_player && UserOf(*p_player) && IsUser(*UserOf(*p_player), p_user);
}

template <class Player, class Key> Ref<Player> FindPlayerOf(const std::vector<Ref<Player>>& p_players, const Key& p_user) {
    for (const Ref<Player>& player : p_players)
        if (IsPlayerOf(player, p_user)) return player;
    return nullptr;
}

}  // namespace game
