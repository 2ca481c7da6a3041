#include "game/world/objects/builder/BlockBuilderChunkData.h"

#include "engine/data/Binary.h"
#include "engine/data/FileWriter.h"
#include "engine/data/Files.h"

namespace game {

BlockBuilderChunkData BlockBuilderChunkData::Load(const Table& p_chunk) {
    BlockBuilderChunkData chunk{{p_chunk.Get<int>("x"), p_chunk.Get<int>("y"), p_chunk.Get<int>("z")}, {}};
    for (const Value& entry : p_chunk.Get("d", Value::List()))
        if (const Shared<BlockDAO> block = BlockDAO::Load(entry.As<Table>())) chunk.blocks.push_back(block);
    return chunk;
}

BlockBuilderChunkData BlockBuilderChunkData::LoadStoredData(const std::string& p_worldId, const BlockChunkPosition& p_position) {
    return Load(ParseTable(Files::Read(BlockBuilderConfig::GetChunkFile(p_worldId, p_position))));
}

void BlockBuilderChunkData::StoreData(const std::string& p_worldId) const {
    Value::List records;
    for (const Shared<BlockDAO>& block : blocks) {
        Table record = block->ToSFSObject();
        record["ow"] = block->user;
        records.push_back(std::move(record));
    }
    Table chunk{{"x", position.x}, {"y", position.y}, {"z", position.z}};
    chunk["d"] = std::move(records);
    FileWriter::Write(BlockBuilderConfig::GetChunkFile(p_worldId, position), ToBytes(chunk));
}

}  // namespace game
