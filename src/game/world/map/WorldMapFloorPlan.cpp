/*
 * Photographs the current sub room from above, once when the realm is handed over and again at
 * each SWITCH_SUB_ROOM event.
 */
#include "game/world/map/WorldMapFloorPlan.h"

#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/world/realm/WorldRoomInfo.h"

namespace game {

REGISTER(WorldMapFloorPlan)

void WorldMapFloorPlan::Init(WorldRoomInfo& p_realm) {
    realm = &p_realm;
    photo->picture->object().SetLocalScale(Vector3::ONE * magnification);
    listeners.Add(WorldEventId::SWITCH_SUB_ROOM, Call<&WorldMapFloorPlan::TakePhoto>(this));
    TakePhoto();
}

void WorldMapFloorPlan::TakePhoto() {
    // Without a current room the photo keeps the ground height it had.
    if (realm->currentSubRoom && realm->currentSubRoom->room) photo->groundHeight = realm->currentSubRoom->room->position().y;
    photo->Take({}, {metres, metres}, {pixels, pixels});
}

}  // namespace game
