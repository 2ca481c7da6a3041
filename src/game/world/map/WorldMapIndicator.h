#pragma once

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// A player's marker on the map.
class WorldMapIndicator : public Component {
    EXPOSE(WorldMapIndicator, Component, miniTrans)
public:
    Ref<SceneObject> playerControllerT;  // the player that the marker follows
    Ref<SceneObject> miniTrans;          // the arrow
    bool isMain = false;                 // only the local player's marker shows a direction
    float magnification = 1;             // magnification of the map

    void Init(SceneObject& p_player, bool p_isMain);

    void OnFrame() override;
};

}  // namespace game
