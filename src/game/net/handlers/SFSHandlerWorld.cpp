/*
 * Turns calls about realms into extension requests: each request gathers its fields in a Table and
 * passes it to SendExtension with a command. A block's table is sent as the caller made it, while
 * chunks and realm settings are packed here by the two Describe functions, which the compiler
 * tells apart by their second parameter. The code keeps nothing between calls, so one request
 * doesn't depend on an earlier one here.
 */
#include "game/net/handlers/SFSHandlerWorld.h"

#include "game/net/SFSCommand.h"
#include "game/net/SFSVariable.h"

namespace game {

// ---- Blocks

void SFSHandlerWorld::SendBuilderBlockData(std::string_view p_action, const Table& p_block) {
    // The name must match exactly. For any other text no branch is taken and nothing is sent,
    // without a message to the caller.
    if (p_action == "add") SendExtBlockAdd(p_block);
    else if (p_action == "remove") SendExtBlockRemove(p_block);
    else if (p_action == "transform") SendExtBlockTransformUpdate(p_block);
    else if (p_action == "uData") SendExtBlockDataUpdate(p_block);
}

void SFSHandlerWorld::SendExtBlockAdd(const Table& p_block) { SendExtension(SFSCommand::WORLD_BLOCK_ADD, p_block); }
void SFSHandlerWorld::SendExtBlockRemove(const Table& p_block) { SendExtension(SFSCommand::WORLD_BLOCK_REMOVE, p_block); }
void SFSHandlerWorld::SendExtBlockTransformUpdate(const Table& p_block) { SendExtension(SFSCommand::WORLD_BLOCK_TRANFORM_UPDATE, p_block); }
void SFSHandlerWorld::SendExtBlockDataUpdate(const Table& p_block) { SendExtension(SFSCommand::WORLD_BLOCK_DATA_UPDATE, p_block); }

// ---- Blocks and terrain of a realm

static Table Describe(const std::string& p_worldId, SFSHandlerWorld::Chunk p_chunk) {
    // The fields that the chunk requests share. The callers add their own to the returned table
    // before they send it.
    return {{Key::ID, p_worldId}, {Key::POSITION_X, p_chunk.x}, {Key::POSITION_Y, p_chunk.y}, {Key::POSITION_Z, p_chunk.z}};
}

void SFSHandlerWorld::SendExtLoadWorldData(const std::string& p_worldId, std::int64_t p_assetIndex) {
    SendExtension(SFSCommand::WORLD_LOAD_ALL, {{Key::ID, p_worldId}, {Key::ASSET_INDEX, p_assetIndex}});
}

void SFSHandlerWorld::SendExtLoadChunk(const std::string& p_worldId, Chunk p_chunk, std::int64_t p_assetIndex) {
    Table request = Describe(p_worldId, p_chunk);
    request[Key::ASSET_INDEX] = p_assetIndex;
    SendExtension(SFSCommand::WORLD_LOAD_CHUNK, request);
}

void SFSHandlerWorld::SendExtLoadTerrainChunk(const std::string& p_worldId, Chunk p_chunk, std::int64_t p_assetIndex) {
    Table request = Describe(p_worldId, p_chunk);
    request[Key::ASSET_INDEX] = p_assetIndex;
    SendExtension(SFSCommand::WORLD_LOAD_TERRAIN_CHUNK, request);
}

void SFSHandlerWorld::SendExtUpdateTerrainChunk(const std::string& p_worldId, Chunk p_chunk, const Value::Bytes& p_data, int p_lastStroke) {
    Table request = Describe(p_worldId, p_chunk);
    request[Key::DATA] = p_data;
    // A stroke of 0, the default, or less is left out of the request, so the server sees no such
    // key instead of a zero. For example, 3 is sent as 3, but 0 adds nothing.
    if (p_lastStroke > 0) request[Key::STROKE] = p_lastStroke;
    SendExtension(SFSCommand::WORLD_UPDATE_TERRAIN_CHUNK, request);
}

void SFSHandlerWorld::SendExtDoTerraform(const std::string& p_worldId, double p_seconds) {
    if (!p_worldId.empty()) SendExtension(SFSCommand::WORLD_DO_TERRAFROM, {{Key::USER_WORLD_ID, p_worldId}, {Key::TIME, p_seconds}});
}

// ---- Realms of the player

// The permission to build includes machines ("mp"). Only the owner may collect things ("cp").
static Table Describe(const std::string& p_id, const SFSHandlerWorld::Settings& p_settings) {
    // One builder setting fills two fields. With view 0, builder 2 and terraform 1, the builder
    // and machine permissions are both 2, the terraform permission is 1 and the collect permission
    // is still 0.
    return {{Key::ID, p_id},
            {Key::USER_WORLD_NAME, p_settings.name},
            {Key::PERMISSION, p_settings.view},
            {Key::TERRAFROM_PERMISSION, p_settings.terraform},
            {Key::BUILDER_PERMISSION, p_settings.builder},
            {Key::MACHINE_PERMISSION, p_settings.builder},
            {Key::COLLECT_PERMISSION, 0}};
}

void SFSHandlerWorld::SendExtCreateWorld(const std::string& p_realmItemId, const Settings& p_settings) {
    // The ID field holds the realm item here, but the world in an update of the settings. Both
    // requests share Describe, so a change to its fields affects both.
    if (!p_realmItemId.empty()) SendExtension(SFSCommand::WORLD_CREATE_WORLD, Describe(p_realmItemId, p_settings));
}
void SFSHandlerWorld::SendExtUpdateWorldSetting(const std::string& p_worldId, const Settings& p_settings) {
    if (!p_worldId.empty()) SendExtension(SFSCommand::WORLD_UPDATE_SETTING, Describe(p_worldId, p_settings));
}
void SFSHandlerWorld::SendExtRemoveWorld(const std::string& p_worldId) {
    // Removing and resetting name the world under USER_WORLD_ID, not under ID as the settings do.
    if (!p_worldId.empty()) SendExtension(SFSCommand::WORLD_REMOVE_WORLD, {{Key::USER_WORLD_ID, p_worldId}});
}
void SFSHandlerWorld::SendExtResetWorld(const std::string& p_worldId) {
    if (!p_worldId.empty()) SendExtension(SFSCommand::WORLD_RESET_WORLD, {{Key::USER_WORLD_ID, p_worldId}});
}

}  // namespace game
