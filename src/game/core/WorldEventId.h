#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "game/core/EventId.h"

namespace engine {
class SceneObject;
struct Quaternion;
struct Vector3;
}  // namespace engine

namespace game {

class CharacterActionDAO;
class HoldItemDAO;
class PetActionDAO;
class SocialGameActionDAO;
class TerraformActionDAO;
class WorldDAO;
class WorldObject;
class WorldPlayerController;
class WorldRoomVO;
enum class PanelState;
enum class VoxelTerrainEditMode;
struct LockPositionData;
struct WorldSubRoomInfo;
struct WorldSwitchRoomData;
struct WorldTriggerGameData;

// The events of a realm, which many modules raise and receive.
struct WorldEventId {
    static constexpr EventId<Shared<WorldRoomVO>> WORLD_READY{"WORLD.WORLD_READY"};  // once, when the realm is live
    static constexpr EventId<bool> ALLOW_USE_PET{"WORLD.ALLOW_USE_PET"};
    static constexpr EventId<bool> ALLOW_SHOOTER_MODE{"WORLD.ALLOW_SHOOTER_MODE"};
    static constexpr EventId<bool> ALLOW_TERRAFORM_MODE{"WORLD.ALLOW_TERRAFORM_MODE"};
    static constexpr EventId<bool> ALLOW_GLOBAL_BUILDER_MODE{"WORLD.ALLOW_GLOBAL_BUILDER_MODE"};
    static constexpr EventId<bool> ALLOW_MACHINE_BUILDER_MODE{"WORLD.ALLOW_MACHINE_BUILDER_MODE"};
    static constexpr EventId<bool> SKYDIVE{"GE.SKYDIVE"};  // the dive starts or ends
    static constexpr EventId<bool> SHOOTER{"GE.SHOOTER"};  // shooter mode on or off

    static constexpr EventId<WorldSwitchRoomData> TRIGGER_SWITCH_ROOM{"WORLD.TRIGGER_SWITCH_ROOM"};
    static constexpr EventId<Shared<WorldDAO>> TRIGGER_PLAYER_REALM{"WORLD.TRIGGER_PLAYER_REALM"};
    static constexpr EventId<WorldTriggerGameData> TRIGGER_MINIGAME{"WORLD.TRIGGER_MINIGAME"};
    static constexpr EventId<Shared<WorldRoomVO>> PREPARE_SWITCH_WORLD_ROOM{"WORLD.PREPARE_SWITCH_WORLD_ROOM"};  // the next one
    static constexpr EventId<Shared<WorldRoomVO>> SWITCH_WORLD_ROOM{"WORLD.SWITCH_WORLD_ROOM"};                  // the next one
    static constexpr EventId<Shared<WorldSubRoomInfo>> SWITCH_SUB_ROOM{"WORLD.SWITCH_SUB_ROOM"};                 // the new one

    static constexpr EventId<bool> SOCIAL_CATCH{"SG.CATCH"};                // the local player is in a game of catch
    static constexpr EventId<bool> SOCIAL_ANGEL{"SG.ANGEL"};                // true: the room is ready for snow angels
    static constexpr EventId<int> VEHICLE_ACTION{"PLAYER.VEHICLE_ACTION"};  // 1 entered a vehicle, 0 left it
    static constexpr EventId<> TRIGGER_PLAYER_LEAVE_VEHICLE{"PLAYER.TRIGGER_PLAYER_LEAVE_VEHICLE"};
    static constexpr EventId<PanelState> CHECK_BUILDER_GLOBAL_MODE_TRIGGER{"BUILDER.CHECK_BUILDER_GLOBAL_MODE_TRIGGER"};
    static constexpr EventId<PanelState> CHECK_BUILDER_MACHINE_MODE_TRIGGER{"BUILDER.CHECK_BUILDER_MACHINE_MODE_TRIGGER"};

    static constexpr EventId<Vector3, std::optional<Quaternion>> MAP_TELEPORT_PLAYER{"WORLD.MAP_TELEPORT_PLAYER"};
    // The zoom from 0 to 1, a MapAction text, or a number above 0, which shows the tool tips.
    static constexpr EventId<std::variant<int, float, std::string>> TRIGGER_MINIMAP_ACTION{"WORLD.TRIGGER_MINIMAP_ACTION"};

    // A remote player has got ready. They have missed all actions, so each handler repeats its lasting state of the local player.
    static constexpr EventId<> REMOTE_PLAYER_READY{"WORLD.REMOTE_PLAYER_READY"};
    static constexpr EventId<std::vector<Ref<WorldPlayerController>>> UPDATE_REMOTE_PLAYER_LIST{"WORLD.UPDATE_REMOTE_PLAYER_LIST"};
    static constexpr EventId<int, bool> TEST_SPAWN_PLAYER{"WORLD.TEST_SPAWN_PLAYER"};                         // how many; near the player
    static constexpr EventId<Ref<WorldObject>, bool> CHANGE_SELECTED_OBJECT{"WORLD.CHANGE_SELECTED_OBJECT"};  // true: selected
    static constexpr EventId<Shared<LockPositionData>> LOAD_LOCK_POSITION{"WORLD.LOAD_LOCK_POSITION"};

    // The avatar (none: the local one), and true for a request to the server.
    static constexpr EventId<Ref<SceneObject>, Shared<LockPositionData>, bool> TRIGGER_LOCK_POSITION{"WORLD.TRIGGER_LOCK_POSITION"};
    static constexpr EventId<Ref<SceneObject>, Shared<LockPositionData>, bool> TRIGGER_UNLOCK_POSITION{"WORLD.TRIGGER_UNLOCK_POSITION"};
    static constexpr EventId<Ref<SceneObject>, Shared<HoldItemDAO>, bool> TRIGGER_HOLD_ITEM{"WORLD.TRIGGER_HOLD_ITEM"};
    static constexpr EventId<Ref<SceneObject>, Shared<HoldItemDAO>, bool> TRIGGER_UNHOLD_ITEM{"WORLD.TRIGGER_UNHOLD_ITEM"};
    static constexpr EventId<Ref<SceneObject>, std::string, bool> TRIGGER_ACTION_ON_HOLD_ITEM{"WORLD.TRIGGER_ACTION_ON_HOLD_ITEM"};

    static constexpr EventId<bool> SWIM_OXYGEN_LIMITED{"UR.SWIM_OXYGEN_LIMITED"};  // the local player enters or leaves the water

    static constexpr EventId<bool> BUILDER_GLOBAL_MODE_TRIGGER{"BUILDER.BUILDER_GLOBAL_MODE_TRIGGER"};
    static constexpr EventId<bool> BUILDER_MACHINE_MODE_TRIGGER{"BUILDER.BUILDER_MACHINE_MODE_TRIGGER"};
    static constexpr EventId<bool> CRAFTING_MODE_TRIGGER{"CRAFTING.CRAFTING_MODE_TRIGGER"};
    static constexpr EventId<VoxelTerrainEditMode> CHECK_TERRAFORM_MODE_TRIGGER{"TERRA.CHECK_TERRAFORM_MODE_TRIGGER"};  // the mode asked for
    static constexpr EventId<VoxelTerrainEditMode, bool> TERRAFORM_MODE_TRIGGER{"TERRA.TERRAFORM_MODE_TRIGGER"};        // the new mode

    static constexpr EventId<Shared<TerraformActionDAO>> REMOTE_TERRAFORM_ACTION{"TERRANET.REMOTE_TERRAFORM_ACTION"};
    static constexpr EventId<Shared<CharacterActionDAO>> COMMAND_CHARACTER_ACTION{"CHARNET.COMMAND_CHARACTER_ACTION"};
    static constexpr EventId<Shared<PetActionDAO>> COMMAND_PET_ACTION{"CHARNET.COMMAND_PET_ACTION"};
    static constexpr EventId<Shared<SocialGameActionDAO>> SOCIAL_GAME_ACTION{"GAMENET.SOCIAL_GAME_ACTION"};
};

}  // namespace game
