#pragma once

#include <string_view>

namespace game {

// The events that only world objects raise. The comments list data and data2.
struct WorldObjectEventId {
    static constexpr std::string_view GLOBAL_ITEM_DRAG = "BUILDER.GLOBAL_ITEM_DRAG";          // the WorldObject whose drag starts
    static constexpr std::string_view GLOBAL_ITEM_END_DRAG = "BUILDER.GLOBAL_ITEM_END_DRAG";  // WorldObject, bool: dropped, not removed
    static constexpr std::string_view SWIM_HOOP = "UR.SWIM_HOOP";                             // float: the oxygen that a ring gives
    static constexpr std::string_view SWIM_ACQUIRE_BOLT = "UR.SWIM_ACQUIRE_BOLT";             // nothing
};

}  // namespace game
