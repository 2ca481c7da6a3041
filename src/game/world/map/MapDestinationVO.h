#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Sprite.h"
#include "game/Engine.h"
#include "game/world/objects/actions/WorldTriggerData.h"

namespace game {

// A realm, an interior or a minigame that the map can send the player to, in assets/Records/Data/MapDestinationVO.json. It names its room or
// game by id, and is offered only while the game has that content.
class MapDestinationVO : public Asset {
    EXPOSE(MapDestinationVO, Asset, roomId, gameId, icon, color)
public:
    static constexpr const char* FOLDER = "Data/MapDestinationVO";

    std::string roomId, gameId;  // only one of the two is set
    SpriteName icon;
    Color color;

    static Shared<MapDestinationVO> Find(std::string_view p_id);

    bool isMinigame() const { return !gameId.empty(); }
    bool isAvailable() const;
    bool LeadsTo(std::string_view p_id) const { return p_id == (isMinigame() ? gameId : roomId); }
    std::string displayName() const;  // empty when the game has no such room or minigame
    WorldSwitchRoomData roomData() const;
    WorldTriggerGameData gameData() const;
};

}  // namespace game
