#pragma once

#include <cstdint>
#include <string>

#include "game/minigames/framework/MinigameSyncAction.h"
#include "game/net/sync/BaseDAO.h"

namespace game::restaurant {

class IReceipeSFSObject;

// The fields that an item action may carry. Each action uses a few of them, as its sender below shows; kitchen stations are counted from 1.
struct ItemActionData {
    float xpos = 0, ypos = 0, zpos = 0;  // where in the world the object is put
    std::string fname;                   // the object acted on, or the source of the new object
    std::string id;                      // the id of the new object, or a number
    int status = 0;                      // the number of a station, or whether the item is on a tray
    std::int64_t servertime = 0;         // in milliseconds
    std::string name;                    // the name of the dish
    std::string data;                    // its meaning depends on the action
};

void RequirePlace(const Vector3& p_place);  // throws a DataError if the place is not in a restaurant

struct ItemActionDAO : BaseDAO<ItemActionDAO>, ItemActionData {
    auto Fields() { return std::tie(action, xpos, ypos, zpos, fname, id, status, servertime, name, data); }
    void Validate() const { RequirePlace(position()); }
    Vector3 position() const { return {xpos, ypos, zpos}; }
};

// The channel for new kitchen objects, which have the same ids and places on every client.
class RestaurantSyncGameItem : public MinigameSyncAction<ItemActionDAO> {
    EXPOSE(RestaurantSyncGameItem, MinigameSyncAction)
public:
    using Name = const std::string&;

    static constexpr const char *ACTION_SPAWN = "spawn", *ACTION_GETFROMTRAY = "getfromtray", *ACTION_MIXERCOMPLETE = "mixercomplete",
                                *ACTION_OVEN = "cookedpizzainoven", *ACTION_GRILL = "grillfood", *ACTION_SPAWNPIZZABOX = "spawnpizzabox",
                                *ACTION_GETNOODLEFROMPOT = "getnoodlefrompot", *ACTION_SPAWNRAMENBOWL = "spawnramenbowl",
                                *ACTION_SPAWNRICE = "spawnrice", *ACTION_GETRICEFROMPOT = "getricefrompot",
                                *ACTION_SPAWNSUSHIPLATE = "spawnsushiplate";

    RestaurantSyncGameItem() { dataHead = "itm"; }

    void SpawnItem(const Vector3& p_at, Name p_dispenser, Name p_id, IReceipeSFSObject* p_record = nullptr);  // sets the id of the record
    void GetTrayItem(Name p_object, int p_trayCount, const Vector3& p_at, bool p_isOnTray) {
        Send(ACTION_GETFROMTRAY, p_at, {.fname = p_object, .id = ToText(p_trayCount), .status = p_isOnTray});
    }
    void MixerComplete(Name p_id, Name p_product, int p_slot, const Vector3& p_at) {
        Send(ACTION_MIXERCOMPLETE, p_at, {.fname = p_product, .id = p_id, .status = p_slot});
    }
    void CookPizzaInOven(const Vector3& p_at, Name p_dough, int p_oven, std::int64_t p_time, Name p_id, Name p_dish) {
        Send(ACTION_OVEN, p_at, {.fname = p_dough, .id = p_id, .status = p_oven, .servertime = p_time, .name = p_dish});
    }
    void GrillFood(const Vector3& p_at, Name p_food, int p_grill, std::int64_t p_time, Name p_id, Name p_rawFood) {
        Send(ACTION_GRILL, p_at, {.fname = p_food, .id = p_id, .status = p_grill, .servertime = p_time, .name = p_rawFood});
    }
    void SpawnPizzaBox(Name p_id, const Vector3& p_at) { Send(ACTION_SPAWNPIZZABOX, p_at, {.id = p_id}); }
    void SpawnRamenBowl(Name p_id, const Vector3& p_at) { Send(ACTION_SPAWNRAMENBOWL, p_at, {.id = p_id}); }
    void SpawnSushiPlate(Name p_id, const Vector3& p_at) { Send(ACTION_SPAWNSUSHIPLATE, p_at, {.id = p_id}); }
    void SpawnRice(Name p_id, std::int64_t p_time) { Send(ACTION_SPAWNRICE, {}, {.id = p_id, .servertime = p_time}); }  // the rice is in the pot
    void GetRiceFromPot(Name p_id, const Vector3& p_at, bool p_isBurned) { Send(ACTION_GETRICEFROMPOT, p_at, {.id = p_id, .status = p_isBurned}); }
    void GetNoodleFromPot(Name p_id, const Vector3& p_at, bool p_isBurned) {
        Send(ACTION_GETNOODLEFROMPOT, p_at, {.id = p_id, .status = p_isBurned});
    }

private:
    void Send(const char* p_action, const Vector3& p_at, ItemActionData p_data);
};

}  // namespace game::restaurant
