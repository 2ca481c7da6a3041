#pragma once

#include <string>

#include "game/world/realm/RealmPlayers.h"
#include "game/world/space/SpaceHandlers.h"

namespace game {

// The ships of all players in space. A remote one gets its model from the variable "sh", and is shown once "rd" says that its pilot is ready.
class SpaceHandlerPlayer : public RealmPlayers<SpaceHandlerBase, SpaceBasePlayerController> {
    EXPOSE(SpaceHandlerPlayer, RealmPlayers)
public:
    Ref<SpaceRoomProcess> roomProcess() const;
    void InitMainPlayerReady();  // others see the ship from now on
    SpaceBasePlayerController& GenerateMainPlayer();

    void OnWorldReady() override;

private:
    SpaceBasePlayerController& GeneratePlayer(const Ref<SceneObject>& p_template, const std::string& p_prefix, const Shared<UserData>& p_user);
    void AddRemotePlayer(const Shared<UserData>& p_user) override;
    void RemoveRemotePlayer(const Player& p_player) override;
    void UpdatePlayer(SpaceBasePlayerController& p_player, const ServerUser& p_user, const Names& p_changed) override;
    static void UpdatePlayerShip(SpaceBasePlayerController& p_player);
    void UpdatePlayerReady(SpaceBasePlayerController& p_player) const;
};

}  // namespace game
