/*
 * Moves a player's marker over the map in each frame and turns its arrow with the player.
 */
#include "game/world/map/WorldMapIndicator.h"

#include "engine/object/Register.h"
#include "game/world/map/MapPlane.h"

namespace game {

REGISTER(WorldMapIndicator)

void WorldMapIndicator::Init(SceneObject& p_player, bool p_isMain) {
    playerControllerT = &p_player;
    isMain = p_isMain;
    if (!isMain) object().Find("Direction")->SetActive(false);
}

void WorldMapIndicator::OnFrame() {
    if (!playerControllerT) return;
    object().SetLocalPosition(ToMapPlane(playerControllerT->position() * magnification));
    // The yaw becomes a turn about z with the opposite sign, so 90 gives -90.
    miniTrans->SetLocalRotation(Quaternion::FromEuler({0, 0, -playerControllerT->rotation().euler().y}));
}

}  // namespace game
