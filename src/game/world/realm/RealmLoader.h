#pragma once

#include <string>

#include "engine/object/Component.h"
#include "game/core/EventManager.h"
#include "game/world/realm/SpawnPoint.h"

namespace game {

class CloudCoverLoader;
class WorldRoomInfo;

// The base of the loaders of realms and of space. Behind the closed cloud cover they load the realm's content, choose the place where the player
// arrives, and join the room on the server. A player who is refused goes back to the home screen, or from a closed realm to the room before it.
class RealmLoader : public Component {
    EXPOSE(RealmLoader, Component)
public:
    Ref<WorldRoomInfo> loadedWorld;

    void OnDestroy() override { listeners.Clear(); }

protected:
    void ShowLoader();
    void CompleteLoader();
    static Ref<WorldRoomInfo> TakeContent(Ref<WorldRoomInfo>& p_ofScene);
    void JoinRoom();
    virtual void OnJoined() {}
    virtual const char* logName() const { return "World"; }
    void GiveUp(const std::string& p_error);

    Ref<CloudCoverLoader> loader;
    EventListeners listeners;
    SpawnPoint spawnPosition;
    bool isJoinedRoom = false;

private:
    void OnJoinRoomOk(const ServerEvent& p_event);
    void OnJoinRoomError(const ServerEvent& p_event);
};

}  // namespace game
