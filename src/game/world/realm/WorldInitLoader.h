#pragma once

#include "game/core/EventManager.h"

namespace game {

class CloudCoverLoader;
class VoxelTerrainControl;
class WorldController;
class WorldRoomInfo;

// Gets a realm ready behind closed clouds: the place with its ground, the player's own avatar, and the room on the server, each in its own
// time. When all three are there the clouds open, and it goes. Where the player is not let in he comes home again.
class WorldInitLoader : public Component {
    EXPOSE(WorldInitLoader, Component)
public:
    Callback<void(WorldInitLoader&)> EventComplete;
    Ref<WorldController> worldController;

    void Init(WorldController& p_controller);

    void OnFrame() override { CheckAllReady(); }

private:
    void JoinRoom();
    void OnJoinRoomOk(const EventObject& p_event);
    void OnJoinRoomError(const EventObject& p_event);

    void LoadServerWorld();
    void EventOnLoadServerWorld(EventObject& p_event);
    void PrepareTerrain(EventObject& p_event);

    Routine LoadWorld();
    Routine LoadTerrain(VoxelTerrainControl& p_terrain);
    Vector3 FindGround(Vector3 p_place) const;

    void CheckAllReady();
    void OpenClouds();
    void GiveUp(const std::string& p_error);

    EventListeners listeners;
    Ref<CloudCoverLoader> loader;
    Ref<WorldRoomInfo> loadedWorld;
    bool isLoadedWorld = false, isJoinedRoom = false, isLoadedServerData = false;
};

}  // namespace game
