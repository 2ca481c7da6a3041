#pragma once

#include "game/world/map/WorldMapIndicator.h"

namespace game {

// A ship's marker, with an arrow that points to the planet in the middle of the map once that has left the minimap.
class SpaceMapIndicator : public WorldMapIndicator {
    EXPOSE(SpaceMapIndicator, WorldMapIndicator, wayBack, farAway)
public:
    Ref<SceneObject> wayBack;  // the arrow
    float farAway = 62;        // distance from the planet's center at which the arrow appears, in metres of the map

    void OnFrame() override;
};

}  // namespace game
