/*
 * Holds the blocks of one realm and keeps them in step with the server and with files on the
 * device. Loading takes the server's chunks first, fills the rest from the cache, and then applies
 * the events that came in meanwhile. The player's own changes take effect at once and are noted
 * twice: unanswered lists the changes that wait for an answer, and unconfirmed keeps a block's
 * state before them, or null for a new block. A refusal is undone with these notes. Changes by
 * others are applied on arrival, followed by the player's unanswered ones.
 */
#include "game/world/objects/builder/BlockBuilderData.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/data/FileWriter.h"
#include "engine/data/Files.h"
#include "engine/data/Find.h"
#include "engine/data/Json.h"
#include "engine/object/Guard.h"
#include "game/core/DbLog.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSVariable.h"
#include "game/net/UnsentFile.h"
#include "game/world/objects/builder/BlockBuilderChunkData.h"

namespace game {

static constexpr std::size_t MAX_BLOCKS = 25'000;  // our server takes 20,000 for a realm, but another may send more than this device can hold

BlockBuilderData::BlockBuilderData(const Shared<WorldRoomVO>& p_world) : world(p_world) {
    // One handler serves all four commands and tells them apart by the event id.
    for (const std::string_view command :
         {SFSCommand::WORLD_BLOCK_ADD, SFSCommand::WORLD_BLOCK_REMOVE, SFSCommand::WORLD_BLOCK_TRANFORM_UPDATE, SFSCommand::WORLD_BLOCK_DATA_UPDATE})
        listeners.Add(command, Call<&BlockBuilderData::EventBlock>(this));
    listeners.Add(SFSEventId::CONNECTION_RETRY, Call<&BlockBuilderData::KeepUnsentBlocks>(this));
    listeners.Add(SFSEventId::CONNECTION_LOST, Call<&BlockBuilderData::KeepUnsentBlocks>(this));
    listeners.Add(AnswerTo(SFSCommand::WORLD_RESET_WORLD), Call<&BlockBuilderData::EventReset>(this));
}

// ---- Loading

void BlockBuilderData::EventOnLoadServerWorld(const Table& p_reply) {
    // Only the first reply for this realm counts; a later one would overwrite changes made since.
    if (isLoadedData || WorldRoomManager::RealmIdOf(p_reply) != world->worldId()) return;
    assetIndex = p_reply.Get<std::int64_t>(Key::ASSET_INDEX);
    std::set<BlockChunkPosition> received;
    for (const Value& entry : p_reply.Get("chunks", Value::List())) {
        const auto chunk = BlockBuilderChunkData::Load(entry.As<Table>());
        received.insert(chunk.position);
        TakeChunk(chunk);
    }
    // Needs assetIndex to judge the cache. It runs after the server's chunks are taken, so these
    // have the first claim on the room up to MAX_BLOCKS.
    LoadStoredChunkData(received);
    // Writes the joined blocks, so cached chunks that the server did not send again stay in the
    // list.
    StoreData(received);
    isLoadedData = true;
    ProcessWaitingActions();
}

// A block with a known id replaces the earlier one. Once the limit is reached, the remaining
// blocks are left out without an error.
void BlockBuilderData::TakeChunk(const BlockBuilderChunkData& p_chunk) {
    for (const Shared<BlockDAO>& block : p_chunk.blocks)
        if (blocks.size() < MAX_BLOCKS) blocks[block->nId] = block;
}

// ---- The cache. Its list begins with the edition; each further line is the place of a chunk, "3,0,-4". A damaged file counts as none.

static void TryCache(const std::string& p_worldId, const Callback<void()>& p_read) {
    // Catches DataError and nothing else. What p_read has taken before the error stays.
    try {
        p_read();
    } catch (const DataError& error) {
        DbLog::LogWarning(Text("Left out a part of the cache of ", p_worldId, ": ", error.what()));
    }
}

void BlockBuilderData::LoadStoredChunkData(const std::set<BlockChunkPosition>& p_received) {
    // Chunks and lists are written in the background, so writing has to be completed before the
    // files are read.
    FileWriter::Finish();
    const std::string list = BlockBuilderConfig::GetMainFile(world->worldId());
    if (!Files::Exists(list)) return;
    TryCache(world->worldId(), [&] {
        const std::string text = Files::Read(list);
        const auto lines = Split(text, "\n");
        if (FromText<std::int64_t>(lines.front()) != assetIndex) return;  // the realm has been reset
        for (auto line = lines.begin() + 1; line != lines.end(); ++line) {
            const auto place = Split(*line, ",");
            // A bad line ends the reading of the list, but the chunks before it are kept.
            if (place.size() != 3) throw DataError("a place has three numbers");
            const BlockChunkPosition chunk{FromText<int>(place[0]), FromText<int>(place[1]), FromText<int>(place[2])};
            // The server's chunk wins over the cached one, also when it is blank, or removed
            // blocks would come back. The inner TryCache confines a damaged chunk file to its own
            // chunk.
            if (!p_received.contains(chunk))
                TryCache(world->worldId(), [&] { TakeChunk(BlockBuilderChunkData::LoadStoredData(world->worldId(), chunk)); });
        }
    });
}

// A chunk that the server reports as blank has an empty file, and is not in the list.
void BlockBuilderData::StoreData(const std::set<BlockChunkPosition>& p_received) const {
    // Chunks are worked out anew from the positions of the blocks, whatever chunk they arrived in.
    std::map<BlockChunkPosition, BlockBuilderChunkData> chunks;
    for (const auto& [id, block] : blocks) chunks[GetChunkPosition(block->pos)].blocks.push_back(block);
    std::string list = ToText(assetIndex);
    for (auto& [place, chunk] : chunks) {
        // Edition 7 with a single chunk at 3, 0, -4 gives two lines: 7 and 3,0,-4.
        list += Text("\n", place.x, ",", place.y, ",", place.z);
        // StoreData derives the file name from the position, which the map entry does not have
        // yet.
        chunk.position = place;
        chunk.StoreData(world->worldId());
    }
    for (const BlockChunkPosition& place : p_received)
        if (!chunks.contains(place)) FileWriter::Write(BlockBuilderConfig::GetChunkFile(world->worldId(), place), "");
    FileWriter::Write(BlockBuilderConfig::GetMainFile(world->worldId()), list);
}

// The player may be on the way to another realm, whose id the record of the world has already.
void BlockBuilderData::KeepUnsentBlocks() {
    const std::vector<std::string> ids = FindUnconfirmedNew();
    // The path comes from the block and is remembered. If two new blocks are written at the first
    // break and confirmed later, the next call finds no ids, but still replaces the file with an
    // empty list. Without a remembered path there is nothing to replace.
    if (!ids.empty()) unsentFile = BlockBuilderConfig::GetUnsentFile(FindBlock(ids.front())->wId);
    if (unsentFile.empty()) return;
    Value::List unsent;
    for (const std::string& id : ids) unsent.push_back(FindBlock(id)->ToSFSObject());
    UnsentFile::Write(unsentFile, ToJson(unsent));
}

// Leaves out the blocks that reached the server just before the line broke. Others may have their ids since the player built on another device.
std::vector<Shared<BlockDAO>> BlockBuilderData::TakeUnsentBlocks() const {
    const auto isKnown = [this](const BlockDAO& p_block) {
        const Shared<BlockDAO> known = FindBlock(p_block.nId);
        return known && known->data == p_block.data && known->pos == p_block.pos;
    };
    std::vector<Shared<BlockDAO>> unsent;
    const std::string path = BlockBuilderConfig::GetUnsentFile(world->worldId());
    FileWriter::Finish();
    if (!Files::Exists(path)) return unsent;
    TryCache(world->worldId(), [&] {
        for (const Value& record : ParseJson(Files::Read(path)).As<Value::List>())
            if (const auto block = BlockDAO::Load(record.As<Table>()); block && !isKnown(*block)) unsent.push_back(block);
    });
    // Deleted even when reading failed halfway. The blocks are handed out once, so the caller has
    // to keep them.
    Files::Delete(path);
    return unsent;
}

// ---- Changes

Shared<BlockDAO> BlockBuilderData::FindBlock(const std::string& p_id) const { return FindAt(blocks, p_id); }

std::vector<std::string> BlockBuilderData::FindUnconfirmedNew() const {
    std::vector<std::string> found;
    // A null state marks a block that is new to the server. The entry stays when the player
    // removes that block again, so the block itself must be looked for too.
    for (const auto& [id, before] : unconfirmed)
        if (!before && blocks.contains(id)) found.push_back(id);
    return found;
}

// Nets the player's unanswered changes for an item: three blocks placed and one removed give 2,
// and a single removal gives -1.
int BlockBuilderData::CountUnansweredUse(const std::string& p_item) const {
    int count = 0;
    for (const auto& [command, block] : unanswered) {
        if (block.data != p_item || block.user != PlayerManager::userName()) continue;
        if (command == SFSCommand::WORLD_BLOCK_ADD) ++count;
        if (command == SFSCommand::WORLD_BLOCK_REMOVE) --count;
    }
    return count;
}

void BlockBuilderData::AddBlock(const Shared<BlockDAO>& p_block, bool p_remoteAction) {
    // A full realm or a known id ends the call without an event, and the existing block stays as
    // it is.
    if (blocks.size() >= MAX_BLOCKS || !blocks.try_emplace(p_block->nId, p_block).second) return;
    if (!p_remoteAction) {
        unconfirmed[p_block->nId] = nullptr;
        // Stores a copy, since later updates alter the block in place.
        unanswered.push_back({SFSCommand::WORLD_BLOCK_ADD, *p_block});
    }
    EventAddBlock(p_block, p_remoteAction);
}

void BlockBuilderData::RemoveBlock(const std::string& p_id, bool p_remoteAction) {
    const auto removed = blocks.extract(p_id);
    // Done before the check for a missing block: the player may have removed it already, while the
    // notes about it are still there.
    if (p_remoteAction) {
        unconfirmed.erase(p_id);
        std::erase_if(unanswered, [&](const Change& p_change) { return p_change.block.nId == p_id; });
    }
    if (!removed) return;
    if (!p_remoteAction) {
        RememberBlock(*removed.mapped());
        unanswered.push_back({SFSCommand::WORLD_BLOCK_REMOVE, *removed.mapped()});
    }
    EventRemoveBlock(removed.mapped(), p_remoteAction);
}

void BlockBuilderData::UpdateBlockTransform(const BlockDAO& p_change, bool p_remoteAction) {
    const Shared<BlockDAO> block = FindBlock(p_change.nId);
    if (!block) return;
    if (!p_remoteAction) {
        // Must come before the fields are written, or the new state would be remembered as the old
        // one.
        RememberBlock(*block);
        unanswered.push_back({SFSCommand::WORLD_BLOCK_TRANFORM_UPDATE, p_change});
    }
    block->pos = p_change.pos;
    block->rot = p_change.rot;
    block->scale = p_change.scale;
    EventUpdateBlockTransform(block, p_remoteAction);
}

void BlockBuilderData::UpdateBlockData(const BlockDAO& p_change, bool p_remoteAction) {
    const Shared<BlockDAO> block = FindBlock(p_change.nId);
    if (!block) return;
    if (!p_remoteAction) {
        RememberBlock(*block);
        unanswered.push_back({SFSCommand::WORLD_BLOCK_DATA_UPDATE, p_change});
    }
    // Only flagged fields are taken over, so a change of colour leaves the material alone. The
    // flags add up: after a change of colour and one of material, the block has both.
    if (p_change.isChangeColor) block->color = p_change.color;
    if (p_change.isChangeMaterial) block->material = p_change.material;
    block->isChangeColor |= p_change.isChangeColor;
    block->isChangeMaterial |= p_change.isChangeMaterial;
    EventUpdateBlockData(block, p_remoteAction);
}

void BlockBuilderData::UpdateBlockId(const std::string& p_oldId, const std::string& p_newId) {
    DbLog::LogWarning(Text("Add block different id, force update id. using: ", p_oldId, " / newId: ", p_newId));
    unconfirmed.erase(p_oldId);
    auto entry = blocks.extract(p_oldId);
    if (!entry) return;
    // The node is taken out and given a new key, as a key cannot change inside the map. Key and
    // nId must stay equal. The record itself is the same one, so whoever shares it sees the new
    // id.
    entry.key() = entry.mapped()->nId = p_newId;
    blocks.insert(std::move(entry));
    EventUpdateBlockId(p_oldId, p_newId);
}

// ---- Changes from the server

void BlockBuilderData::EventBlock(EventObject& p_event) {
    if (p_event.data.As<Table>().Get<std::string>(Key::WORLD_ID) != world->worldId()) return;
    // Until the realm is loaded, the block that an event refers to may not be here yet, so events
    // wait in their order of arrival.
    if (isLoadedData) ApplyChange(p_event);
    else listWaitingActions.push_back(p_event.Keep());
}

void BlockBuilderData::ApplyChange(const EventObject& p_event) {
    const Table& change = p_event.data.As<Table>();
    const auto& error = p_event.data2.As<std::string>();
    const bool isRefused = !error.empty();
    const auto& id = change.Get<std::string>(isRefused && change.Has(Key::OLD_ID) ? Key::OLD_ID : Key::ID);  // a refused block keeps its local id
    // The change was noted under the local id. If a block added as a1 is confirmed as b7 with a1
    // as its old id, the note for a1 is dropped here, and UpdateBlockId then renames the block.
    if (isRefused || change.Get(Key::STATUS, 0) == SFSStatus::IS_DONE) ForgetChange(p_event.eventId, change.Get(Key::OLD_ID, id));
    if (isRefused) return OnBlockRefused(p_event.eventId, id, error);
    const int status = change.Get<int>(Key::STATUS);
    if (status == SFSStatus::IS_DONE) unconfirmed.erase(id);
    if (status == SFSStatus::IS_DONE && change.Has(Key::OLD_ID)) return UpdateBlockId(change.Get<std::string>(Key::OLD_ID), id);
    // The player's own changes were applied when they were made, so only those of others go
    // further.
    if (status != SFSStatus::IS_FROM_ANOTHER) return;
    const Shared<BlockDAO> block = BlockDAO::Load(change);
    if (p_event.eventId == SFSCommand::WORLD_BLOCK_ADD) AddBlock(block, true);
    else if (p_event.eventId == SFSCommand::WORLD_BLOCK_REMOVE) RemoveBlock(id, true);
    else if (p_event.eventId == SFSCommand::WORLD_BLOCK_TRANFORM_UPDATE) UpdateBlockTransform(*block, true);
    else UpdateBlockData(*block, true);
    RepeatChanges(id);
}

void BlockBuilderData::RememberBlock(const BlockDAO& p_block) {
    // Keeps the first state only: a block moved from 1 to 2 and then to 3 without an answer is
    // remembered at 1. For a new block the null entry stays. It has to be a copy, because updates
    // write into the block itself.
    if (!unconfirmed.contains(p_block.nId)) unconfirmed[p_block.nId] = std::make_shared<BlockDAO>(p_block);
}

void BlockBuilderData::ForgetChange(std::string_view p_command, const std::string& p_id) {
    const auto isMeant = [&](const Change& p_change) { return p_change.command == p_command && p_change.block.nId == p_id; };
    // Drops the oldest matching change only. With two moves under way, the first answer leaves the
    // second one noted, and RepeatChanges can still apply it.
    const auto found = std::ranges::find_if(unanswered, isMeant);
    if (found != unanswered.end()) unanswered.erase(found);
}

// When two players change a block at once, the change that reaches the server last wins. Ours is still unanswered when somebody else's arrives, so
// the server gets it later, and it is applied again.
void BlockBuilderData::RepeatChanges(const std::string& p_id) {
    // Goes from the oldest change to the newest, so the newest has the last word. The updates run
    // as remote ones because a local one would append to this list during the loop and note the
    // change a second time.
    for (const auto& [command, block] : unanswered) {
        if (block.nId != p_id) continue;
        if (command == SFSCommand::WORLD_BLOCK_TRANFORM_UPDATE) UpdateBlockTransform(block, true);
        if (command == SFSCommand::WORLD_BLOCK_DATA_UPDATE) UpdateBlockData(block, true);
    }
}

static std::string_view DescribeRefusal(std::string_view p_command) {
    if (p_command == SFSCommand::WORLD_BLOCK_ADD) return "Add block but received error on server, remove block: ";
    if (p_command == SFSCommand::WORLD_BLOCK_REMOVE) return "Remove block but received error on server, block: ";
    if (p_command == SFSCommand::WORLD_BLOCK_TRANFORM_UPDATE) return "Update block transform but received error on server, block: ";
    return "Update block data but received error on server, block: ";
}

// A new block is removed, and its item returns to the inventory. An existing block gets its previous state back.
void BlockBuilderData::OnBlockRefused(const std::string& p_command, const std::string& p_id, const std::string& p_error) {
    DbLog::LogWarning(Text(DescribeRefusal(p_command), p_id, "\n", p_error));
    // A removal by somebody else clears both maps. A block that the player has removed is missing
    // from blocks only, so it is not taken for gone and can be put back.
    const bool isGone = p_command != SFSCommand::WORLD_BLOCK_ADD && !blocks.contains(p_id) && !unconfirmed.contains(p_id);
    if (isGone) return;  // somebody else has removed it at the same time
    // Running this as a remote removal also drops the other unanswered changes of the block and
    // notes no new one. In the other case a null state means that the block is new, and there is
    // nothing to restore.
    if (p_command == SFSCommand::WORLD_BLOCK_ADD) RemoveBlock(p_id, true);
    else if (const auto before = unconfirmed.extract(p_id); before && before.mapped()) RestoreBlock(before.mapped());
    EventRefused(p_error);
}

void BlockBuilderData::RestoreBlock(const Shared<BlockDAO>& p_before) {
    // A block that is still here is updated in place. One that the player had removed is added
    // again, which costs its owner the item in the inventory.
    if (blocks.contains(p_before->nId)) {
        UpdateBlockTransform(*p_before, true);
        UpdateBlockData(*p_before, true);
    } else {
        if (p_before->user == PlayerManager::userName()) PlayerInventory::instance().RemoveItem(p_before->data, 1, false);
        AddBlock(p_before, true);
    }
}

// Another player has reset the realm. What the server has not confirmed by then has no effect, so new blocks use up no items.
void BlockBuilderData::EventReset(const Table& p_reset, const std::string&) {
    if (p_reset.Get(Key::STATUS, 0) != SFSStatus::IS_FROM_ANOTHER || p_reset.Get<std::string>(Key::USER_WORLD_ID) != world->worldId()) return;
    // Works on a list of ids made beforehand, because RemoveBlock erases from the maps that the
    // search goes through.
    for (const std::string& id : FindUnconfirmedNew()) RemoveBlock(id, true);
    // From here on CountUnansweredUse gives 0, and RepeatChanges has nothing to apply.
    unanswered.clear();
}

void BlockBuilderData::ProcessWaitingActions() {
    // The list is emptied before the first event is applied. Each event goes to the pool only
    // after its use, in the order of arrival.
    for (const Shared<EventObject>& event : std::exchange(listWaitingActions, {})) {
        Guard(event->eventId, [&] { ApplyChange(*event); });
        EventManager::AddPooling(event);
    }
}

}  // namespace game
