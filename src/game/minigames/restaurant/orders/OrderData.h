#pragma once

#include <cstdint>
#include <string>

#include "engine/data/Table.h"
#include "engine/object/Shared.h"
#include "engine/ui/SpriteLook.h"
#include "game/Engine.h"

namespace game::restaurant {

// A dish that a guest is waiting for, as the room's variables keep it for later arrivals.
struct OrderFoodData {
    std::string id;
    std::string p_username;      // the guest
    std::string orderName;       // the dish
    std::string orderId;         // the dish, "_" and the type
    int type = 0;                // an OrderType
    std::int64_t orderTime = 0;  // when the wait ends, in server milliseconds
    int tableNo = 0;             // the number of the order that the dish belongs to
    int totalcnt = 0;            // how many dishes that order has
};

// The two forms in which orders are stored and sent.
class IOrderFoodSFSObject {
public:
    virtual ~IOrderFoodSFSObject() = default;

    virtual void SetId(const std::string& p_id) = 0;
    virtual Table ToSFSObject() const = 0;
    virtual void LoadData(const Table& p_data) = 0;        // keys that are absent leave their fields alone
    virtual void LoadData(const std::string& p_text) = 0;  // throws unless all fields are there
    virtual std::string ToString() const = 0;              // the fields, joined by ","
};

struct OrderData : OrderFoodData, IOrderFoodSFSObject {
    void SetId(const std::string& p_id) override { id = p_id; }
    Table ToSFSObject() const override;
    void LoadData(const Table& p_data) override;
    void LoadData(const std::string& p_text) override;
    std::string ToString() const override;
    void UpdateOrderData(const OrderData& p_order);  // all but the id
};

// How long guests wait, and the backgrounds of their displays.
class OrderVO : public Asset {
    EXPOSE(OrderVO, Asset, WaitingTimer, SuccessImageBG, FailedImageBG)
public:
    float WaitingTimer = 180;                  // seconds
    SpriteName SuccessImageBG, FailedImageBG;  // FailedImageBG for the last quarter of the time
};

}  // namespace game::restaurant
