/*
 * Builds the records that announce new kitchen objects and limits where they may appear; SpawnItem
 * and the header's inline senders all end in Send.
 */
#include "game/minigames/restaurant/RestaurantSyncGameItem.h"

#include "engine/object/Register.h"
#include "game/minigames/restaurant/kitchen/KitchenRecords.h"

namespace game::restaurant {

REGISTER(RestaurantSyncGameItem)

void RequirePlace(const Vector3& p_place) {
    for (const float coordinate : {p_place.x, p_place.y, p_place.z}) RequireInRange(coordinate, -1000.f, 1000.f);
}

void RestaurantSyncGameItem::SpawnItem(const Vector3& p_at, Name p_dispenser, Name p_id, IReceipeSFSObject* p_record) {
    // The id must be set before ToString below, or the text would lack it.
    if (p_record) p_record->SetId(p_id);
    Send(ACTION_SPAWN, p_at, {.fname = p_dispenser, .id = p_id, .data = p_record ? p_record->ToString() : ""});
}

void RestaurantSyncGameItem::Send(const char* p_action, const Vector3& p_at, ItemActionData p_data) {
    const Shared<ItemActionDAO> record = NewAction(p_action);
    // Copies all the fields, including p_data's unset coordinates, so the place must be written
    // afterwards.
    static_cast<ItemActionData&>(*record) = std::move(p_data);
    record->xpos = p_at.x;
    record->ypos = p_at.y;
    record->zpos = p_at.z;
    SendAction(*record);
}

}  // namespace game::restaurant
