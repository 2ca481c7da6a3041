#pragma once

#include "game/core/EventManager.h"
#include "game/world/map/AerialPhoto.h"

namespace game {

class WorldRoomInfo;

// The picture under the map indoors: the current sub room from straight above, cut off below its ceiling by the camera's near plane. It is enlarged,
// since a room would be a speck on a map that is made for realms. The space realm is reduced instead.
class WorldMapFloorPlan : public Component {
    EXPOSE(WorldMapFloorPlan, Component, photo, metres, pixels, magnification)
public:
    Ref<AerialPhoto> photo;
    float metres = 16;  // along each side, around the origin of the realm
    float pixels = 640;
    float magnification = 1;

    void Init(WorldRoomInfo& p_realm);

private:
    void TakePhoto();

    EventListeners listeners;
    Ref<WorldRoomInfo> realm;
};

}  // namespace game
