#include "game/minigames/restaurant/RestaurantSyncGameItem.h"

#include "engine/object/Register.h"

namespace game::restaurant {

REGISTER(RestaurantSyncGameItem)

void RequirePlace(const Vector3& p_place) {
    for (const float coordinate : {p_place.x, p_place.y, p_place.z}) RequireInRange(coordinate, -1000.f, 1000.f);
}

void RestaurantSyncGameItem::Send(const char* p_action, const Vector3& p_at, ItemActionData p_data) {
    const Shared<ItemActionDAO> record = NewAction(p_action);
    static_cast<ItemActionData&>(*record) = std::move(p_data);
    record->xpos = p_at.x;
    record->ypos = p_at.y;
    record->zpos = p_at.z;
    SendAction(*record);
}

}  // namespace game::restaurant
