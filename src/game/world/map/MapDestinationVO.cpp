/*
 * Resolves the ids of a map destination into whether it can be offered, what it is called, and the
 * data for a room switch or a game start, asking the room manager or the game gateway on each call
 * instead of keeping the result.
 */
#include "game/world/map/MapDestinationVO.h"

#include "engine/data/Files.h"
#include "engine/object/Register.h"
#include "engine/resources/Assets.h"
#include "engine/resources/Scenes.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/GameGateway.h"

namespace game {

REGISTER(MapDestinationVO)

Shared<MapDestinationVO> MapDestinationVO::Find(std::string_view p_id) { return Assets::Find<MapDestinationVO>(Text(FOLDER, "/", p_id)); }

bool MapDestinationVO::isAvailable() const {
    if (isMinigame()) return GameGateway::HasGame(gameId);
    const Shared<WorldRoomVO> room = WorldRoomManager::GetRoom(roomId);
    if (!room) return false;
    // A scene is looked up by its path, while any other room needs a template file: a worldPath of
    // "Cave" needs assets/Templates/Cave.json.
    return room->isScene ? Scenes::Has(room->worldPath) : Files::Exists(Text("assets/Templates/", room->worldPath, ".json"));
}

std::string MapDestinationVO::displayName() const {
    if (const Shared<MinigameVO> game = GameGateway::GetGame(gameId)) return game->displayName;
    const Shared<WorldRoomVO> room = WorldRoomManager::GetRoom(roomId);
    return room ? room->worldInfoName : "";
}

WorldSwitchRoomData MapDestinationVO::roomData() const {
    WorldSwitchRoomData data;
    data.worldRoom = WorldRoomManager::GetRoom(roomId);
    return data;
}

WorldTriggerGameData MapDestinationVO::gameData() const {
    WorldTriggerGameData data;
    data.gameId = gameId;
    return data;
}

}  // namespace game
