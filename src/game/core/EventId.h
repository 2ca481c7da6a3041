#pragma once

#include <string_view>

#include "engine/object/Payload.h"
#include "game/Engine.h"

namespace game {

// The id of an event, with the types of up to three values that it carries.
//     static constexpr EventId<Shared<ItemVO>, int> EVENT_INVENTORY_ITEM_UPDATE{"Player.InventoryItemUpdate"};  // the item, its new amount
// Each is an EventId<>, too, for listeners that need no values.
template <class... Values> struct EventId;
template <> struct EventId<> { std::string_view text; };
template <class... Values> struct EventId : EventId<> { static_assert(sizeof...(Values) <= 3); };

// Whether an event can carry a value as one of its type without loss: no number as a flag, and no fraction as a whole number. Braces refuse to
// narrow.
template <class Value, class Given>
concept CanCarry = requires(void (*p_take)(Value), Given&& p_given) {
    p_take({std::forward<Given>(p_given)});
};

// A value of an event, as a listener gets it. It is read only if the listener takes it. Numbers and flags convert to no other kind.
template <class Value> struct EventValue {
    const Payload& payload;
    operator Value() const { return payload.As<std::remove_cvref_t<Value>>(); }
    template <class Other>
    requires std::is_arithmetic_v<Other>
    operator Other() const = delete;
};

}  // namespace game
