/*
 * Turns the name of a map point, or the id of a destination, into an event that sends the player
 * there. A name is looked up among the destinations first, which lead to a room or a minigame, and
 * then among the entrances, which are positions held by this controller. It only dispatches the
 * events and leaves the trip itself to their listeners.
 */
#include "game/world/map/WorldTeleportController.h"

#include <map>

#include "engine/object/Register.h"
#include "game/core/EventManager.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"

namespace game {

REGISTER(MapEntrance)
REGISTER(WorldTeleportController)

// The keys of both tables are the object names of map points.
static const std::map<std::string_view, std::string_view> POINT_DESTINATIONS{
    {"CommunityPoint", "community"},
    {"PetshopPoint", "petStore"},
    {"ArcadePoint", "arcade"},
    {"NightclubPoint", "nightClub"},
    {"StarliteLounge", "comedyClub"},
    {"ClothingStorePoint", "clothingStore"},
    {"MatrixCafe", "matrixCafe"},
    {"Realmsrus", "realmEstate"},
    {"BassOverload", "musicStore"},
    {"OruTrainingCenter", "trainingCenter"},
    {"loadoutStore", "loadoutStore"},
    {"MilkshakePoint", "milkshakeDiner"},
    {"PizzaPoint", "pizzaGame"},
    {"MisoHungry", "sushiGame"},
    {"BalloonPopPoint", "balloonPop"},
    {"SplashTagPoint", "splashTag"},
    {"SpaceFighterPoint", "spaceFighterGame"},
    {"SpaceHunterPoint", "spaceHunter"},
    {"EggHuntPoint", "eggHunt"},
    {"DesertBattlePoint", "desertbattle"},
    {"DroneRacePoint", "drone"},
    {"ArcticBattlePoint", "arcticBattle"},
    {"ArcticSledPoint", "arcticSled"},
};

// The values are pointers to members, so one table serves every controller, and the position is
// read at the click from the one that handles it.
static const std::map<std::string_view, MapEntrance WorldTeleportController::*> POINT_ENTRANCES{
    {"SoccerStadiumPoint", &WorldTeleportController::soccerStadiumEntrance},
    {"LazerTagPoint", &WorldTeleportController::lazerTagEntrance},
    {"RobotStadiumPoint", &WorldTeleportController::robotStadiumEntrance},
    {"WaterparkPoint", &WorldTeleportController::waterParkEntrance},
    {"ArcticWaterParkPoint", &WorldTeleportController::waterParkArcticEntrance},
    {"FunPark", &WorldTeleportController::funParkEntrance},
    {"PortalsPoint", &WorldTeleportController::portalsEntrance},
};

// Gives null for a name that is not in the table, which is how pins and clicks tell that a point
// has no destination.
Shared<MapDestinationVO> WorldTeleportController::FindDestination(std::string_view p_pointName) {
    const auto found = POINT_DESTINATIONS.find(p_pointName);
    return found == POINT_DESTINATIONS.end() ? nullptr : MapDestinationVO::Find(found->second);
}

// Returns true only for a destination. An entrance sends the player off as well but gives false,
// just as an unknown name does.
bool WorldTeleportController::OnClickMapByName(std::string_view p_name) {
    if (const Shared<MapDestinationVO> destination = FindDestination(p_name)) {
        TriggerDestination(*destination);
        return true;
    }
    if (const auto entrance = POINT_ENTRANCES.find(p_name); entrance != POINT_ENTRANCES.end()) SendTeleportPosition(this->*entrance->second);
    return false;
}

// The id has to belong to an existing destination, since the result is used without a check.
void WorldTeleportController::OnUIClickDestination(const std::string& p_id) { TriggerDestination(*MapDestinationVO::Find(p_id)); }

void WorldTeleportController::TriggerDestination(const MapDestinationVO& p_destination) {
    if (p_destination.isMinigame()) TriggerMinigameAction(p_destination.gameData());
    else TriggerSwitchRoomAction(p_destination.roomData());
}

void WorldTeleportController::TriggerSwitchRoomAction(const WorldSwitchRoomData& p_data) {
    EventManager::DispatchEvent(WorldEventId::TRIGGER_SWITCH_ROOM, p_data);
}

void WorldTeleportController::TriggerMinigameAction(const WorldTriggerGameData& p_data) {
    EventManager::DispatchEvent(WorldEventId::TRIGGER_MINIGAME, p_data);
}

void WorldTeleportController::SendTeleportPosition(const MapEntrance& p_entrance) {
    // Only the yaw is given, as a turn about the vertical axis, so the player arrives upright.
    EventManager::DispatchEvent(WorldEventId::MAP_TELEPORT_PLAYER, p_entrance.position, Quaternion::About(Vector3::UP, p_entrance.yaw));
    // Of the three kinds of trip, this is the only one that asks here for the map to be hidden.
    EventManager::DispatchEvent(WorldUIEventId::SHOW_MAP_TELEPORTER, PanelState::HIDE);
}

}  // namespace game
