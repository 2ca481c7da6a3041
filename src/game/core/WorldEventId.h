#pragma once

#include <string_view>

#include "game/core/EventId.h"

namespace game {

// The events of a realm, which many modules raise and receive. The comments list data, data2 and data3.
struct WorldEventId {
    static constexpr std::string_view WORLD_READY = "WORLD.WORLD_READY";  // WorldRoomVO; once, when the realm is live
    static constexpr EventId<bool> ALLOW_USE_PET{"WORLD.ALLOW_USE_PET"};
    static constexpr EventId<bool> ALLOW_SHOOTER_MODE{"WORLD.ALLOW_SHOOTER_MODE"};
    static constexpr EventId<bool> ALLOW_TERRAFORM_MODE{"WORLD.ALLOW_TERRAFORM_MODE"};
    static constexpr EventId<bool> ALLOW_GLOBAL_BUILDER_MODE{"WORLD.ALLOW_GLOBAL_BUILDER_MODE"};
    static constexpr EventId<bool> ALLOW_MACHINE_BUILDER_MODE{"WORLD.ALLOW_MACHINE_BUILDER_MODE"};
    static constexpr EventId<bool> SKYDIVE{"GE.SKYDIVE"};  // the dive starts or ends
    static constexpr EventId<bool> SHOOTER{"GE.SHOOTER"};  // shooter mode on or off

    static constexpr std::string_view TRIGGER_SWITCH_ROOM = "WORLD.TRIGGER_SWITCH_ROOM";              // WorldSwitchRoomData
    static constexpr std::string_view TRIGGER_PLAYER_REALM = "WORLD.TRIGGER_PLAYER_REALM";            // WorldDAO
    static constexpr std::string_view TRIGGER_MINIGAME = "WORLD.TRIGGER_MINIGAME";                    // WorldTriggerGameData
    static constexpr std::string_view PREPARE_SWITCH_WORLD_ROOM = "WORLD.PREPARE_SWITCH_WORLD_ROOM";  // the next WorldRoomVO
    static constexpr std::string_view SWITCH_WORLD_ROOM = "WORLD.SWITCH_WORLD_ROOM";                  // the next WorldRoomVO
    static constexpr std::string_view SWITCH_SUB_ROOM = "WORLD.SWITCH_SUB_ROOM";                      // the new WorldSubRoomInfo

    static constexpr EventId<bool> SOCIAL_CATCH{"SG.CATCH"};                // the local player is in a game of catch
    static constexpr EventId<bool> SOCIAL_ANGEL{"SG.ANGEL"};                // true: the room is ready for snow angels
    static constexpr EventId<int> VEHICLE_ACTION{"PLAYER.VEHICLE_ACTION"};  // 1 entered a vehicle, 0 left it
    static constexpr EventId<> TRIGGER_PLAYER_LEAVE_VEHICLE{"PLAYER.TRIGGER_PLAYER_LEAVE_VEHICLE"};
    static constexpr std::string_view CHECK_BUILDER_GLOBAL_MODE_TRIGGER = "BUILDER.CHECK_BUILDER_GLOBAL_MODE_TRIGGER";    // the PanelState asked for
    static constexpr std::string_view CHECK_BUILDER_MACHINE_MODE_TRIGGER = "BUILDER.CHECK_BUILDER_MACHINE_MODE_TRIGGER";  // the same

    static constexpr std::string_view MAP_TELEPORT_PLAYER = "WORLD.MAP_TELEPORT_PLAYER";        // Vector3, and optionally a Quaternion
    static constexpr std::string_view TRIGGER_MINIMAP_ACTION = "WORLD.TRIGGER_MINIMAP_ACTION";  // float: zoom from 0 to 1; or a MapAction text

    // Nothing; a remote player has got ready. They have missed all actions, so each handler repeats its lasting state of the local player.
    static constexpr std::string_view REMOTE_PLAYER_READY = "WORLD.REMOTE_PLAYER_READY";
    static constexpr std::string_view UPDATE_REMOTE_PLAYER_LIST = "WORLD.UPDATE_REMOTE_PLAYER_LIST";  // the list of remote players
    static constexpr std::string_view TEST_SPAWN_PLAYER = "WORLD.TEST_SPAWN_PLAYER";                  // int count, bool
    static constexpr std::string_view CHANGE_SELECTED_OBJECT = "WORLD.CHANGE_SELECTED_OBJECT";        // WorldObject, bool: selected
    static constexpr std::string_view LOAD_LOCK_POSITION = "WORLD.LOAD_LOCK_POSITION";                // LockPositionData
    static constexpr std::string_view TRIGGER_LOCK_POSITION =
        "WORLD.TRIGGER_LOCK_POSITION";  // avatar (none: the local one), LockPositionData, bool: request
    static constexpr std::string_view TRIGGER_UNLOCK_POSITION = "WORLD.TRIGGER_UNLOCK_POSITION";  // the same
    static constexpr std::string_view TRIGGER_HOLD_ITEM = "WORLD.TRIGGER_HOLD_ITEM";      // avatar (none: the local one), HoldItemDAO, bool: request
    static constexpr std::string_view TRIGGER_UNHOLD_ITEM = "WORLD.TRIGGER_UNHOLD_ITEM";  // the same
    static constexpr std::string_view TRIGGER_ACTION_ON_HOLD_ITEM = "WORLD.TRIGGER_ACTION_ON_HOLD_ITEM";  // avatar, action code, bool: request

    static constexpr std::string_view SWIM_OXYGEN_LIMITED = "UR.SWIM_OXYGEN_LIMITED";  // bool: the local player enters or leaves the water

    static constexpr std::string_view BUILDER_GLOBAL_MODE_TRIGGER = "BUILDER.BUILDER_GLOBAL_MODE_TRIGGER";    // bool: on or off
    static constexpr std::string_view BUILDER_MACHINE_MODE_TRIGGER = "BUILDER.BUILDER_MACHINE_MODE_TRIGGER";  // the same
    static constexpr std::string_view CRAFTING_MODE_TRIGGER = "CRAFTING.CRAFTING_MODE_TRIGGER";               // the same
    static constexpr std::string_view CHECK_TERRAFORM_MODE_TRIGGER = "TERRA.CHECK_TERRAFORM_MODE_TRIGGER";    // the VoxelTerrainEditMode asked for
    static constexpr std::string_view TERRAFORM_MODE_TRIGGER = "TERRA.TERRAFORM_MODE_TRIGGER";                // the new VoxelTerrainEditMode, bool

    static constexpr std::string_view REMOTE_TERRAFORM_ACTION = "TERRANET.REMOTE_TERRAFORM_ACTION";   // TerraformActionDAO
    static constexpr std::string_view COMMAND_CHARACTER_ACTION = "CHARNET.COMMAND_CHARACTER_ACTION";  // CharacterActionDAO
    static constexpr std::string_view COMMAND_PET_ACTION = "CHARNET.COMMAND_PET_ACTION";              // PetActionDAO
    static constexpr std::string_view SOCIAL_GAME_ACTION = "GAMENET.SOCIAL_GAME_ACTION";              // SocialGameActionDAO
};

}  // namespace game
