#pragma once

#include "game/core/EventId.h"

namespace game {

class WorldObject;

// The events that only world objects raise.
struct WorldObjectEventId {
    static constexpr EventId<Ref<WorldObject>> GLOBAL_ITEM_DRAG{"BUILDER.GLOBAL_ITEM_DRAG"};                // its drag starts
    static constexpr EventId<Ref<WorldObject>, bool> GLOBAL_ITEM_END_DRAG{"BUILDER.GLOBAL_ITEM_END_DRAG"};  // true: dropped, not removed
    static constexpr EventId<float> SWIM_HOOP{"UR.SWIM_HOOP"};                                              // the oxygen that a ring gives
    static constexpr EventId<> SWIM_ACQUIRE_BOLT{"UR.SWIM_ACQUIRE_BOLT"};
};

}  // namespace game
