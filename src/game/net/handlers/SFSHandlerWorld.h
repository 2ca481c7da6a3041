/*
 * Declares the requests that a client sends about realms, with small value types for a chunk's
 * place and a realm's settings. Block changes can be sent directly or through one method that
 * chooses the request by an action name. Chunk requests combine a world id with a Chunk, and the
 * requests to create or update a realm combine an id with Settings.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/net/handlers/SFSHandler.h"

namespace game {

// Requests about realms: blocks, terrain chunks, and creating and managing the player's own. Without the id that a request needs, nothing is sent.
class SFSHandlerWorld : public SFSHandler {
public:
    using SFSHandler::SFSHandler;

    struct Chunk {
        int x = 0, y = 0, z = 0;
    };
    struct Settings {
        std::string name;
        // The builder value is also sent as the permission for machines, so the two can't be set
        // apart through this struct.
        int view = 0, builder = 0, terraform = 0;  // WorldPermission values
    };

    void SendBuilderBlockData(std::string_view p_action, const Table& p_block);  // "add", "remove", "transform" or "uData"
    void SendExtBlockAdd(const Table& p_block);
    void SendExtBlockRemove(const Table& p_block);
    void SendExtBlockTransformUpdate(const Table& p_block);
    void SendExtBlockDataUpdate(const Table& p_block);

    void SendExtLoadWorldData(const std::string& p_worldId, std::int64_t p_assetIndex);
    void SendExtLoadChunk(const std::string& p_worldId, Chunk p_chunk, std::int64_t p_assetIndex);
    void SendExtLoadTerrainChunk(const std::string& p_worldId, Chunk p_chunk, std::int64_t p_assetIndex);
    void SendExtUpdateTerrainChunk(const std::string& p_worldId, Chunk p_chunk, const Value::Bytes& p_data, int p_lastStroke = 0);
    // Takes the data as text and copies its bytes unchanged. The length comes from the view, so
    // zero bytes inside the data don't cut it short.
    void SendExtUpdateTerrainChunk(const std::string& p_worldId, Chunk p_chunk, std::string_view p_data, int p_lastStroke = 0) {
        SendExtUpdateTerrainChunk(p_worldId, p_chunk, Value::Bytes(p_data.begin(), p_data.end()), p_lastStroke);
    }
    void SendExtDoTerraform(const std::string& p_worldId, double p_seconds);

    void SendExtCreateWorld(const std::string& p_realmItemId, const Settings& p_settings);
    void SendExtUpdateWorldSetting(const std::string& p_worldId, const Settings& p_settings);
    void SendExtRemoveWorld(const std::string& p_worldId);
    void SendExtResetWorld(const std::string& p_worldId);
};

}  // namespace game
