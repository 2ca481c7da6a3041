/*
 * Turns one chunk of blocks from a table into records and back. The server's reply and the stored
 * file pass through the same reader, so both need the same keys.
 */
#include "game/world/objects/builder/BlockBuilderChunkData.h"

#include "engine/data/Binary.h"
#include "engine/data/FileWriter.h"
#include "engine/data/Files.h"
#include "game/net/SFSVariable.h"

namespace game {

BlockBuilderChunkData BlockBuilderChunkData::Load(const Table& p_chunk) {
    BlockBuilderChunkData chunk{{p_chunk.Get<int>(Key::POSITION_X), p_chunk.Get<int>(Key::POSITION_Y), p_chunk.Get<int>(Key::POSITION_Z)}, {}};
    // A chunk without block data is valid and gives an empty list.
    for (const Value& entry : p_chunk.Get(Key::DATA, Value::List()))
        if (const Shared<BlockDAO> block = BlockDAO::Load(entry.As<Table>())) chunk.blocks.push_back(block);
    return chunk;
}

BlockBuilderChunkData BlockBuilderChunkData::LoadStoredData(const std::string& p_worldId, const BlockChunkPosition& p_position) {
    return Load(ParseTable(Files::Read(BlockBuilderConfig::GetChunkFile(p_worldId, p_position))));
}

// The file name comes from position, which must therefore be set before the call. The owner is
// added to each record separately from the fields of ToSFSObject.
void BlockBuilderChunkData::StoreData(const std::string& p_worldId) const {
    Value::List records;
    for (const Shared<BlockDAO>& block : blocks) {
        Table record = block->ToSFSObject();
        record[Key::OWNER] = block->user;
        records.push_back(std::move(record));
    }
    Table chunk{{Key::POSITION_X, position.x}, {Key::POSITION_Y, position.y}, {Key::POSITION_Z, position.z}};
    chunk[Key::DATA] = std::move(records);
    FileWriter::Write(BlockBuilderConfig::GetChunkFile(p_worldId, position), ToBytes(chunk));
}

}  // namespace game
