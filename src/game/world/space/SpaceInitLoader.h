#pragma once

#include "game/world/realm/RealmLoader.h"

namespace game {

class SpaceBasePlayerController;
class SpaceWorldController;

// Gets the space realm ready behind the closed cloud cover: its content, the player's ship and the room on the server. Then it calls
// EventComplete, opens the clouds and destroys itself.
class SpaceInitLoader : public RealmLoader {
    EXPOSE(SpaceInitLoader, RealmLoader)
public:
    Callback<void(SpaceInitLoader&)> EventComplete;
    Ref<SpaceBasePlayerController> loadedPlayer;

    void Init(SpaceWorldController& p_controller);

    void OnFrame() override { CheckAllReady(); }

protected:
    const char* logName() const override { return "Space world"; }

private:
    bool InitWorldVO() const;
    void LoadWorld();
    void LoadMainPlayer();
    void CheckAllReady();

    Ref<SpaceWorldController> worldController;
};

}  // namespace game
