#pragma once

#include <string>
#include <string_view>

#include "game/Engine.h"
#include "game/world/map/MapDestinationVO.h"

namespace game {

// A place in this realm that a map point leads to.
struct MapEntrance {
    EXPOSE(MapEntrance, void, position, yaw)
public:
    Vector3 position;
    float yaw = 0;  // degrees; the way the player faces on arrival
};

// Turns a chosen destination into a request to the realm: another room, a minigame, or an entrance nearby. It only publishes events.
class WorldTeleportController : public Component {
    EXPOSE(WorldTeleportController, Component, soccerStadiumEntrance, lazerTagEntrance, robotStadiumEntrance, waterParkEntrance,
           waterParkArcticEntrance, funParkEntrance, portalsEntrance, OnUIClickDestination)
public:
    MapEntrance soccerStadiumEntrance, lazerTagEntrance, robotStadiumEntrance, waterParkEntrance, waterParkArcticEntrance, funParkEntrance,
        portalsEntrance;

    static Shared<MapDestinationVO> FindDestination(std::string_view p_pointName);  // null for entrances and unknown names

    virtual void TriggerSwitchRoomAction(const WorldSwitchRoomData& p_data);
    static void TriggerMinigameAction(const WorldTriggerGameData& p_data);
    static void SendTeleportPosition(const MapEntrance& p_entrance);  // also closes the map

    void OnUIClickDestination(const std::string& p_id);  // for buttons: the id of a MapDestinationVO
    bool OnClickMapByName(std::string_view p_name);      // returns whether a room or a minigame was requested

private:
    void TriggerDestination(const MapDestinationVO& p_destination);
};

}  // namespace game
