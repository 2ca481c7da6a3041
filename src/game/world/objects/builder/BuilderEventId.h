#pragma once

#include <string_view>

namespace game {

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

// The events between the builders and their panel. The comments list data, data2 and data3.
struct BuilderEventId {
    static constexpr std::string_view UI_SELECT_BUILD_OBJECT = "BUILDER.BUILDER_UI_SELECT_BUILD_OBJECT";    // edit mode, bool: selected, ItemVO
    static constexpr std::string_view UI_SELECT_BUILD_MACHINE = "BUILDER.BUILDER_UI_SELECT_BUILD_MACHINE";  // the same with a MachineInventoryItem
    static constexpr std::string_view UI_SELECT_PAINT_ACTION =
        "BUILDER.BUILDER_UI_SELECT_PAINT_ACTION";  // edit mode, bool: selected, PaintMaterialVO or Color or nothing
    static constexpr std::string_view UI_SELECT_OBJECT_ACTION = "BUILDER.BUILDER_UI_SELECT_OBJECT_ACTION";  // "move", "duplicate" or "delete"
    static constexpr std::string_view CHANGE_SELECTED_OBJECT = "BUILDER.BUILDER_CHANGE_SELECTED_OBJECT";    // WorldObject or none, bool: selected
    static constexpr std::string_view STOP_EDIT_MODE = "BUILDER.BUILDER_STOP_EDIT_MODE";                    // nothing
};

}  // namespace game
