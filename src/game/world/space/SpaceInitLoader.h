#pragma once

#include "game/core/EventManager.h"
#include "game/world/realm/SpawnPoint.h"

namespace game {

class CloudCoverLoader;
class SpaceBasePlayerController;
class SpaceWorldController;
class WorldRoomInfo;

// Gets the space realm ready behind the closed cloud cover: its content, the player's ship and the room on the server. Then it calls
// EventComplete, opens the clouds and destroys itself.
class SpaceInitLoader : public Component {
    EXPOSE(SpaceInitLoader, Component)
public:
    Callback<void(SpaceInitLoader&)> EventComplete;
    Ref<WorldRoomInfo> loadedWorld;
    Ref<SpaceBasePlayerController> loadedPlayer;

    void Init(SpaceWorldController& p_controller);

    void OnFrame() override { CheckAllReady(); }
    void OnDestroy() override { listeners.Clear(); }

private:
    bool InitWorldVO() const;
    void LoadWorld();
    void LoadMainPlayer();
    void JoinRoom();
    void OnJoinRoomOk(const EventObject& p_event);
    void OnJoinRoomError(const EventObject& p_event);
    void CheckAllReady();
    void CompleteLoader();

    Ref<SpaceWorldController> worldController;
    Ref<CloudCoverLoader> loader;
    EventListeners listeners;
    SpawnPoint spawnPosition;
    bool isJoinedRoom = false;
};

}  // namespace game
