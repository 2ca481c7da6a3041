#pragma once

#include "game/world/realm/RealmLoader.h"

namespace game {

class VoxelTerrainControl;
class WorldController;
class WorldPlayerController;

// Loads a realm behind the closed cloud cover: the main player's avatar, the content with its terrain, and the room on the server,
// each in its own time. When all are there it calls EventComplete, opens the clouds and destroys itself. A player who is refused
// goes back to the home screen.
class WorldInitLoader : public RealmLoader {
    EXPOSE(WorldInitLoader, RealmLoader)
public:
    Callback<void(WorldInitLoader&)> EventComplete;
    Ref<WorldPlayerController> loadedPlayer;

    void Init(WorldController& p_controller);

    void OnFrame() override { CheckAllReady(); }

private:
    void InitCamera() const;
    void InitInputControl() const;
    void LoadMainPlayer();

    Routine LoadWorld();
    Routine LoadTerrain(VoxelTerrainControl& p_terrain);
    Vector3 SnapToGround(Vector3 p_position) const;

    void LoadWorldServerData();
    void EventOnLoadServerWorld(const Table& p_reply, const std::string& p_error);
    void PrepareTerrain(const Table& p_reply);

    void OnJoined() override;
    void CheckAllReady();

    Ref<WorldController> worldController;
    bool isLoadedWorld = false, isLoadedServerData = false;
};

}  // namespace game
