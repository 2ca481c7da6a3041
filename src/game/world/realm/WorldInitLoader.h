#pragma once

#include "game/core/EventManager.h"
#include "game/world/realm/SpawnPoint.h"

namespace game {

class CloudCoverLoader;
class VoxelTerrainControl;
class WorldController;
class WorldPlayerController;
class WorldRoomInfo;

// Loads a realm behind the closed cloud cover: the main player's avatar, the content with its terrain, and the room on the server,
// each in its own time. When all are there it calls EventComplete, opens the clouds and destroys itself. A player who is refused
// goes back to the home screen.
class WorldInitLoader : public Component {
    EXPOSE(WorldInitLoader, Component)
public:
    Callback<void(WorldInitLoader&)> EventComplete;
    Ref<WorldRoomInfo> loadedWorld;
    Ref<WorldPlayerController> loadedPlayer;

    void Init(WorldController& p_controller);

    void OnFrame() override { CheckAllReady(); }
    void OnDestroy() override { listeners.Clear(); }

private:
    void InitCamera() const;
    void InitInputControl() const;
    void ShowLoader();
    void LoadMainPlayer();

    Routine LoadWorld();
    Ref<WorldRoomInfo> TakeContent() const;
    SpawnPoint ChooseSpawnPoint() const;
    Routine LoadTerrain(VoxelTerrainControl& p_terrain);
    Vector3 SnapToGround(Vector3 p_position) const;

    void LoadWorldServerData();
    void EventOnLoadServerWorld(EventObject& p_event);
    void PrepareTerrain(EventObject& p_event);

    void JoinRoom();
    void OnJoinRoomOk(const EventObject& p_event);
    void OnJoinRoomError(const EventObject& p_event);

    void CheckAllReady();
    void CompleteLoader();
    void GiveUp(const std::string& p_error);

    Ref<WorldController> worldController;
    Ref<CloudCoverLoader> loader;
    EventListeners listeners;
    SpawnPoint spawnPosition;
    bool isLoadedWorld = false, isJoinedRoom = false, isLoadedServerData = false;
};

}  // namespace game
