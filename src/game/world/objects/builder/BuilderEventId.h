#pragma once

#include <string>
#include <variant>

#include "game/core/EventId.h"

namespace engine {
struct Color;
}

namespace game {

class ItemVO;
class MachineInventoryItem;
class PaintMaterialVO;
class WorldObject;

// What a touch on the world does while a builder is on. The numbers travel in events.
enum class WorldBuilderEditMode {
    NONE,            // selects, and picks the selected object up
    BUILD,           // places new objects of one item
    MOVE,            // places an existing object, or a single copy
    REMOVE,          // unused
    EDIT_TRANSFORM,  // drags a handle of the selection box
    PAINT_CLEAR,
    PAINT_COLOR,
    PAINT_TEXTURE,
    PAINT_DECAL,
};

using PaintChoice = std::variant<std::monostate, Shared<PaintMaterialVO>, Color>;  // nothing, a paint or a mere colour

// The events between the builders and their panel. The flags tell whether it is selected.
struct BuilderEventId {
    static constexpr EventId<WorldBuilderEditMode, bool, Shared<ItemVO>> UI_SELECT_BUILD_OBJECT{"BUILDER.BUILDER_UI_SELECT_BUILD_OBJECT"};
    static constexpr EventId<WorldBuilderEditMode, bool, Shared<MachineInventoryItem>> UI_SELECT_BUILD_MACHINE{
        "BUILDER.BUILDER_UI_SELECT_BUILD_MACHINE"};
    static constexpr EventId<WorldBuilderEditMode, bool, PaintChoice> UI_SELECT_PAINT_ACTION{"BUILDER.BUILDER_UI_SELECT_PAINT_ACTION"};
    static constexpr EventId<std::string> UI_SELECT_OBJECT_ACTION{"BUILDER.BUILDER_UI_SELECT_OBJECT_ACTION"};  // "move", "duplicate" or "delete"
    static constexpr EventId<Ref<WorldObject>, bool> CHANGE_SELECTED_OBJECT{"BUILDER.BUILDER_CHANGE_SELECTED_OBJECT"};
    static constexpr EventId<> STOP_EDIT_MODE{"BUILDER.BUILDER_STOP_EDIT_MODE"};
};

}  // namespace game
