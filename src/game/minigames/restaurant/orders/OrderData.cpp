/*
 * Turns an order into a table or a line of text and back. The table form goes through one list of
 * keys for both directions, so reading and writing cannot drift apart; the text form depends on
 * the order of its fields instead.
 */
#include "game/minigames/restaurant/orders/OrderData.h"

#include "engine/data/Text.h"
#include "engine/object/Register.h"
#include "game/net/SFSVariable.h"

namespace game::restaurant {

REGISTER(OrderVO)

// Calls p_process with the key and the field of each entry in the table form.
template <class Order, class Process> static void ForEachKey(Order& p_order, const Process& p_process) {
    // orderId has no key here, so only the text form carries it, and loading a table leaves it as
    // it was.
    p_process(Key::UNIQUE_ID, p_order.id);
    p_process(Key::OWNER, p_order.p_username);
    p_process(Key::OWNER_NAME, p_order.orderName);
    p_process(Key::ORDER_TYPE, p_order.type);
    p_process(Key::ORDER_TIME, p_order.orderTime);
    p_process(Key::ORDER_TABLE, p_order.tableNo);
    p_process(Key::ORDER_TOTAL, p_order.totalcnt);
}

Table OrderData::ToSFSObject() const {
    Table data;
    ForEachKey(*this, [&](const char* p_key, const auto& p_field) { data[p_key] = p_field; });
    return data;
}

void OrderData::LoadData(const Table& p_data) {
    // The present value serves as the default, which is what keeps a field whose key is absent.
    ForEachKey(*this, [&](const char* p_key, auto& p_field) { p_field = p_data.Get(p_key, p_field); });
}

void OrderData::LoadData(const std::string& p_text) {
    // The fields must stand in the same order as in ToString. An empty text leaves the order
    // untouched instead of throwing.
    if (!p_text.empty()) ReadFields(p_text, ",", id, p_username, orderName, orderId, type, orderTime, tableNo, totalcnt);
}

std::string OrderData::ToString() const { return JoinFields(",", id, p_username, orderName, orderId, type, orderTime, tableNo, totalcnt); }

void OrderData::UpdateOrderData(const OrderData& p_order) {
    // The assignment below replaces every field, so the id is put aside first and restored
    // afterwards.
    const std::string ownId = id;
    *this = p_order;
    id = ownId;
}

}  // namespace game::restaurant
