// Commands for blocks, and for loading all data of a realm.

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <map>
#include <utility>

#include "server/Accounts.h"
#include "server/Command.h"
#include "server/Profile.h"
#include "server/Realms.h"

namespace server {

// ---- Chunks of blocks, counted from the middle of the realm

using ChunkIndex = std::array<int, 3>;

// Divides each coordinate by the chunk size and cuts off the fraction towards zero. With a size of
// 32, 40 gives 1 and -40 gives -1, while 10 and -10 both give 0.
static ChunkIndex ChunkOf(const Table& p_block, int p_chunkSize) {
    // At least 1, so that a size of zero cannot lead to a division by zero.
    const auto size = static_cast<float>(std::max(1, p_chunkSize));
    // Converting a float that does not fit into an int is undefined behaviour, so the quotient is
    // limited first.
    const auto index = [&](const char* p_axis) { return static_cast<int>(std::clamp(p_block.Get<float>(p_axis) / size, -1e6f, 1e6f)); };
    return {index(Key::POSITION_X), index(Key::POSITION_Y), index(Key::POSITION_Z)};
}

// Records a chunk that a block has left. Clients load a chunk from their cache if "world.loadAll" omits it, so such a chunk is always sent, even when
// it is empty.
static void NoteVacatedChunk(Call& p_call, const Realm& p_realm, const Table& p_block) {
    constexpr std::size_t MAX_VACATED = 2048;
    // Callers pass the stored block with its old position, before they overwrite or remove it.
    const ChunkIndex chunk = ChunkOf(p_block, p_call.zone.ChunkSizeOf(p_realm.id));
    const std::string name = p_realm.NameOf(Join(chunk, "_"));
    // One note for each chunk is enough, however many blocks leave it.
    if (p_call.storage.Has("vacatedChunk", name)) return;
    // A new edition makes older caches invalid, so the clients that have them load everything
    // instead of relying on a growing list of notes.
    if (p_call.storage.Measure("vacatedChunk", p_realm.NameOf("")).count >= MAX_VACATED) p_realm.StartNewEdition(p_call.storage);
    p_call.storage.Write("vacatedChunk", name, {{Key::POSITION_X, chunk[0]}, {Key::POSITION_Y, chunk[1]}, {Key::POSITION_Z, chunk[2]}});
}

// ---- Blocks. Each has a record "block" under its realm. A refusal names the block, so that the game can take it back.

static std::string_view Judge(const Call& p_call, const Realm& p_realm) {
    // Returns an empty text if the player may build. Success also means that the realm has a room,
    // which ChangeBlock and ReturnBlock rely on when they use FindRoom without a check.
    const Room* room = p_realm.FindRoom(p_call);
    if (!room || !room->Has(p_call.player)) return SFSErrorCode::BUILD_OUT_OF_RANGE;
    return p_realm.Allows(p_call, Key::BUILDER_PERMISSION) ? "" : SFSErrorCode::BUILDER_NOT_ALLOW;
}

static Table Refuse(const Call& p_call, std::string_view p_code) {
    Table answer = p_call.params;
    answer[Key::ERROR] = p_code;
    return answer;
}

constexpr std::size_t MAX_BLOCK_TEXT = 80;  // bytes

// Reads the fields of a block. Only these are stored and relayed, and their sizes are limited, so that a full realm fits into one response.
static std::optional<Table> ReadBlockFields(const Table& p_params) {
    constexpr float MAX_MAGNITUDE = 100'000, MAX_SCALE = 20;
    // Starts empty, so any other key in the request is dropped. That includes an owner, which only
    // AddBlock sets.
    Table block;
    for (const char* key : {Key::WORLD_ID, Key::ID, Key::ITEM_ID, Key::COLOR, Key::TEXTURE}) {
        if (p_params.Get<std::string>(key).size() > MAX_BLOCK_TEXT) return std::nullopt;
        // Only keys that were sent are copied. Update uses their presence to tell what should
        // change.
        if (p_params.Has(key)) block[key] = p_params.Get<std::string>(key);
    }
    for (const char* key : {Key::POSITION_X, Key::POSITION_Y, Key::POSITION_Z, Key::ROTATION_X, Key::ROTATION_Y, Key::ROTATION_Z, Key::SCALE_X,
                            Key::SCALE_Y, Key::SCALE_Z, Key::OLD_POSITION_X, Key::OLD_POSITION_Y, Key::OLD_POSITION_Z}) {
        // Exactly 100,000 still passes, in either direction. The scales are checked here as well,
        // and more strictly below.
        if (std::abs(p_params.Get(key, 0.f)) > MAX_MAGNITUDE) return std::nullopt;
        if (p_params.Has(key)) block[key] = p_params.Get<float>(key);
    }
    // A scale that was not sent counts as 1 and passes. Negative scales are allowed down to -20.
    for (const char* key : {Key::SCALE_X, Key::SCALE_Y, Key::SCALE_Z})
        if (std::abs(p_params.Get(key, 1.f)) > MAX_SCALE) return std::nullopt;
    if (p_params.Has(Key::CHUNK_X))
        for (const char* key : {Key::CHUNK_X, Key::CHUNK_Y, Key::CHUNK_Z}) block[key] = p_params.Get<int>(key);
    return block;
}

// Returns whether a block is in the realm or in the sea around it.
static bool IsWithin(const Realm& p_realm, const Table& p_block) {
    // A realm of size 512, which is also the default, takes coordinates from -1024 to 1024 on each
    // axis.
    const float reach = 2 * p_realm.record.Get(Key::SIZE, 512.f);
    // A missing coordinate counts as 0, so that a request without a position, such as one for
    // painting, passes.
    return std::ranges::all_of(std::array{Key::POSITION_X, Key::POSITION_Y, Key::POSITION_Z},
                               [&](const char* p_axis) { return std::abs(p_block.Get(p_axis, 0.f)) <= reach; });
}

// The common course of all four block commands: check the player, read the fields, let p_change
// store the change, relay it to the others in the room, and answer. p_change returns an error
// code, or an empty text on success, and may alter the block that is relayed and returned.
template <class Change> static Table ChangeBlock(Call& p_call, std::string_view p_command, Change p_change) {
    const Realm realm = Realm::Find(p_call, p_call.params.Get<std::string>(Key::WORLD_ID));
    if (const auto error = Judge(p_call, realm); !error.empty()) return Refuse(p_call, error);
    std::optional<Table> fields = ReadBlockFields(p_call.params);
    if (!fields || !IsWithin(realm, *fields)) return Refuse(p_call, SFSErrorCode::BUILD_INVALID);
    Table& block = *fields;
    // If the realm that the player has loaded is outdated, the change is neither stored nor
    // relayed, though it is answered as done. LoadAll records which generation a player has
    // loaded.
    if (!realm.IsOutdatedFor(p_call.player)) {
        const std::string_view error = p_change(realm, block);
        if (!error.empty()) return Refuse(p_call, error);
        // The same table serves both messages: the others get this status, and it is replaced for
        // the sender once the packet is out.
        block[Key::STATUS] = SFSStatus::IS_FROM_ANOTHER;
        realm.FindRoom(p_call)->BroadcastToOthers(p_call.player, ServerEventType::EXTENSION_RESPONSE, {{"cmd", p_command}, {"params", block}});
    }
    block[Key::STATUS] = SFSStatus::IS_DONE;
    return block;
}

// Updates the player's block counter, which is the number at the end of a block's id.
static void CountBlock(Call& p_call, const std::string& p_id) {
    // For a player Anna, "Anna_12" gives 12. Ids of any other form are ignored.
    const std::string beginning = p_call.player.name + "_";
    if (!p_id.starts_with(beginning)) return;
    // Reads the profile anew. UseUpBlock must have written its own copy by then, or writing this
    // one would undo the taking of the item.
    Profile profile(p_call.storage, p_call.player.name);
    const auto number = FromText<std::int64_t>(p_id.substr(beginning.size()));
    // The counter only rises: if it stands at 15, a block numbered 12 leaves it alone.
    if (number <= profile.gameData.Get<std::int64_t>(Key::BLOCK)) return;
    profile.gameData[Key::BLOCK] = number;
    profile.Write();
}

// Returns the count after adding p_more; with 0 it only reads. Keeping a count spares AddBlock
// from listing up to 20,000 blocks for each new one.
static int CountBlocks(Storage& p_storage, const std::string& p_realm, int p_more) {
    const int count = p_storage.Read("blockCount", p_realm).Get<int>(Key::COUNT, 0) + p_more;
    if (p_more != 0) p_storage.Write("blockCount", p_realm, {{Key::COUNT, count}});
    return count;
}

// Counts the items that a player's blocks in a realm consist of.
static void CountUsed(Storage& p_storage, const Realm& p_realm, const std::string& p_owner, const std::string& p_item, int p_more) {
    const std::string name = p_realm.NameOf(p_owner);
    Table items = p_storage.Read("usedItems", name);
    const int count = items.Get(p_item, 0) + p_more;
    // An item whose count falls to zero is removed from the record instead of being kept with 0.
    if (count > 0) items[p_item] = count;
    else items.Remove(p_item);
    p_storage.Write("usedItems", name, items);
}

// Takes an item from the player for a new block. The owner gets it back when anybody removes the block.
static bool UseUpBlock(Call& p_call, const std::string& p_item) {
    Profile profile(p_call.storage, p_call.player.name);
    profile.Equip();
    // Without the item nothing is written, so the profile stays as it was.
    if (profile.CountItem(p_item) < 1) return false;
    profile.TakeItem(p_item);
    profile.Write();
    return true;
}

// The owner's game counts what is removed in the realm where they are. Elsewhere it is told the new amount.
static void ReturnBlock(Call& p_call, const Realm& p_realm, const Table& p_block) {
    const std::string owner = p_block.Get(Key::OWNER, std::string());
    // A block without an owner, or whose account no longer exists, is removed without anybody
    // getting the item.
    if (owner.empty() || !Account::Find(p_call.storage, owner)) return;
    const auto& item = p_block.Get<std::string>(Key::ITEM_ID);
    Profile profile(p_call.storage, owner);
    // The new total, which is what the message below tells an owner who is elsewhere. For an owner
    // who is offline, only the stored profile changes.
    const int amount = profile.AddItem(item, 1);
    profile.Write();
    CountUsed(p_call.storage, p_realm, owner, item, -1);
    Player* player = p_call.zone.FindPlayer(owner);
    if (player && !p_realm.FindRoom(p_call)->Has(*player))
        player->Answer(SFSCommand::WORLD_RESET_WORLD,
                       {{Key::ITEM_ID, p_realm.id}, {Key::INVENTORY, Value::List{Table{{Key::ITEM_ID, item}, {Key::AMOUNT, amount}}}}});
}

static Table AddBlock(Call& p_call) {
    return ChangeBlock(p_call, SFSCommand::WORLD_BLOCK_ADD, [&](const Realm& p_realm, Table& p_block) -> std::string_view {
        constexpr int MAX_BLOCKS = 20'000;
        const std::string wanted = p_block.Get<std::string>(Key::ID);
        if (wanted.empty() || p_block.Get<std::string>(Key::ITEM_ID).empty()) return SFSErrorCode::BUILD_INVALID;
        // The numbers are read without a default and then dropped, so the reading serves only as a
        // check, made before the item is taken.
        for (const char* number : {Key::POSITION_X, Key::POSITION_Y, Key::POSITION_Z, Key::ROTATION_X, Key::ROTATION_Y, Key::ROTATION_Z, Key::SCALE_X,
                                   Key::SCALE_Y, Key::SCALE_Z})
            p_block.Get<float>(number);
        // With 19,999 blocks one more is accepted, with 20,000 none. Counted before UseUpBlock, so
        // that a full realm costs the player no item.
        if (CountBlocks(p_call.storage, p_realm.id, 0) >= MAX_BLOCKS) return SFSErrorCode::REALM_FULL;
        if (!UseUpBlock(p_call, p_block.Get<std::string>(Key::ITEM_ID))) return SFSErrorCode::NOT_ENOUGH_ITEM;
        // If the id is taken, an "x" is added until it is free: "Anna_7" becomes "Anna_7x", then
        // "Anna_7xx". An id that has reached 80 bytes is refused instead of being lengthened.
        std::string id = wanted;
        for (; p_call.storage.Has("block", p_realm.NameOf(id)); id += "x")
            if (id.size() >= MAX_BLOCK_TEXT) throw Refusal(SFSErrorCode::BUILD_INVALID);
        p_block[Key::OWNER] = p_call.player.name;
        if (id != wanted) {
            // Tells the games which block they know under the wanted id and have to rename.
            p_block[Key::OLD_ID] = wanted;
            p_block[Key::ID] = id;
        } else {
            // Only an unchanged id counts, since a lengthened one does not end in a plain number.
            CountBlock(p_call, id);
        }
        Table record = p_block;
        // The old id matters only for the answer and the relayed message, so the stored block goes
        // without it.
        record.Remove(Key::OLD_ID);
        p_call.storage.Write("block", p_realm.NameOf(id), record);
        // Both counts must change together with the record. RemoveBlock takes them back, the
        // second one through ReturnBlock.
        CountBlocks(p_call.storage, p_realm.id, 1);
        CountUsed(p_call.storage, p_realm, p_call.player.name, p_block.Get<std::string>(Key::ITEM_ID), 1);
        return "";
    });
}
COMMAND(SFSCommand::WORLD_BLOCK_ADD, AddBlock)

static Table RemoveBlock(Call& p_call) {
    return ChangeBlock(p_call, SFSCommand::WORLD_BLOCK_REMOVE, [&](const Realm& p_realm, const Table& p_block) -> std::string_view {
        const std::string name = p_realm.NameOf(p_block.Get<std::string>(Key::ID));
        // A second request for the same block ends here, so the owner does not get the item twice.
        if (!p_call.storage.Has("block", name)) return SFSErrorCode::BUILD_INVALID;
        // Only the id is taken from the request. Owner, item and position come from the storage,
        // so the right player gets back the item that was really used.
        const Table block = p_call.storage.Read("block", name);
        NoteVacatedChunk(p_call, p_realm, block);
        ReturnBlock(p_call, p_realm, block);
        p_call.storage.Remove("block", name);
        CountBlocks(p_call.storage, p_realm.id, -1);
        return "";
    });
}
COMMAND(SFSCommand::WORLD_BLOCK_REMOVE, RemoveBlock)

static std::string_view Update(Call& p_call, const Realm& p_realm, const Table& p_block, std::initializer_list<const char*> p_keys) {
    // Changes a stored block for MoveBlock and PaintBlock. Only the given keys are copied, and
    // only if they were sent, so painting cannot move a block, and neither command changes its
    // owner or item.
    const std::string name = p_realm.NameOf(p_block.Get<std::string>(Key::ID));
    Table record = p_call.storage.Read("block", name);
    // A block that does not exist is read as an empty table, and must not be created by the
    // writing below.
    if (record.size() == 0) return SFSErrorCode::BUILD_INVALID;
    // The record still has the old position here. The chunk is noted even if the block stays
    // within it, which does no harm, as ReadBlockChunks keeps the blocks of a noted chunk.
    if (p_block.Has(Key::POSITION_X)) NoteVacatedChunk(p_call, p_realm, record);
    for (const char* key : p_keys)
        if (p_block.Has(key)) record[key] = p_block.Find(key);
    p_call.storage.Write("block", name, record);
    return "";
}

static Table MoveBlock(Call& p_call) {
    return ChangeBlock(p_call, SFSCommand::WORLD_BLOCK_TRANFORM_UPDATE, [&](const Realm& p_realm, const Table& p_block) {
        // All three coordinates are read as a check, while rotation and scale may be left out.
        for (const char* number : {Key::POSITION_X, Key::POSITION_Y, Key::POSITION_Z}) p_block.Get<float>(number);
        return Update(p_call, p_realm, p_block,
                      {Key::POSITION_X, Key::POSITION_Y, Key::POSITION_Z, Key::ROTATION_X, Key::ROTATION_Y, Key::ROTATION_Z, Key::SCALE_X,
                       Key::SCALE_Y, Key::SCALE_Z});
    });
}
COMMAND(SFSCommand::WORLD_BLOCK_TRANFORM_UPDATE, MoveBlock)

static Table PaintBlock(Call& p_call) {
    return ChangeBlock(p_call, SFSCommand::WORLD_BLOCK_DATA_UPDATE, [&](const Realm& p_realm, const Table& p_block) {
        return Update(p_call, p_realm, p_block, {Key::COLOR, Key::TEXTURE});
    });
}
COMMAND(SFSCommand::WORLD_BLOCK_DATA_UPDATE, PaintBlock)

// ---- Loading a realm

static Value::List ReadBlockChunks(const StorageReader& p_storage, const Realm& p_realm, int p_chunkSize) {
    std::map<ChunkIndex, Value::List> chunks;
    for (auto& [name, block] : p_storage.List("block", p_realm.NameOf(""))) chunks[ChunkOf(block, p_chunkSize)].push_back(std::move(block));
    // Adds an empty chunk only where no block is. If a vacated chunk has been filled again,
    // try_emplace leaves its blocks alone.
    for (const auto& [name, chunk] : p_storage.List("vacatedChunk", p_realm.NameOf("")))
        chunks.try_emplace({chunk.Get<int>(Key::POSITION_X), chunk.Get<int>(Key::POSITION_Y), chunk.Get<int>(Key::POSITION_Z)});
    Value::List list;
    for (auto& [index, blocks] : chunks) {
        Table chunk{{Key::ID, Join(index, "_")},
                    {Key::ASSET_INDEX, std::int64_t{1}},
                    {Key::POSITION_X, index[0]},
                    {Key::POSITION_Y, index[1]},
                    {Key::POSITION_Z, index[2]}};
        // For a vacated chunk the list is empty, which makes the client replace the blocks that it
        // has cached there.
        chunk[Key::DATA] = std::move(blocks);
        list.push_back(std::move(chunk));
    }
    return list;
}

// Returns whether a client may keep what it has cached of a realm: not from before a reset, nor from a time that a restored backup does not know. A
// cache from before runs were recorded has the edition itself.
static bool IsCacheValid(const Call& p_call, std::int64_t p_cached, std::int64_t p_edition) {
    const auto& runs = p_call.zone.runs;
    // Needs at least one recorded run. A client without a cache sends no time, which counts as 0
    // and so normally ends here as invalid.
    if (p_cached < runs.front()) return p_cached == p_edition;
    // Counts the starts and ends up to the cached time; an odd number means that a run was going
    // on. With runs at 100, 200 and 300, a cache from 150 gives 1 and is known, 250 gives 2 and is
    // not, and 350 gives 3 and is known.
    const bool isFromKnownRun = (std::ranges::upper_bound(runs, p_cached) - runs.begin()) % 2 == 1;
    return p_cached >= p_edition && isFromKnownRun;
}

// Checks and writes what is needed at once, and leaves the reading of the whole realm to
// slowAnswer, which gets only a reader of the storage.
static void LoadAll(Call& p_call) {
    const Realm realm = Realm::Find(p_call, p_call.params.Get<std::string>(Key::ID));
    if (!realm.Allows(p_call, Key::PERMISSION)) throw Refusal(SFSErrorCode::NO_PERMISSION);
    // A realm that is loaded for the first time gets its edition here, so that the reading below
    // finds one.
    if (!p_call.storage.Has("edition", realm.id)) realm.StartNewEdition(p_call.storage);
    p_call.player.loadedRealm = {realm.id, realm.generation};
    const auto edition = p_call.storage.Read("edition", realm.id).Get<std::int64_t>(Key::EDITION);
    // The client sends this number back as the time of its cache. With an edition of 120 and a
    // last start at 300 it is 300, which lies in a known run and is not older than the edition, so
    // the cache stays valid until a new edition.
    const std::int64_t latest = std::max(edition, p_call.zone.runs.back());
    const bool isCacheValid = IsCacheValid(p_call, p_call.params.Get(Key::ASSET_INDEX, std::int64_t{0}), edition);
    const Room* room = realm.FindRoom(p_call);
    // Holds what differs between callers: two players who load the same realm, both with a valid
    // cache, get the same key.
    p_call.slowAnswerKey = Text(realm.NameOf(""), latest, isCacheValid);
    // Captures copies and nothing of p_call, since it runs later. The strokes and the chunk size
    // come from the zone and its rooms, so they are fetched now.
    p_call.slowAnswer = [realm, latest, isCacheValid, lastStrokes = realm.LatestStrokes(p_call.storage, room),
                         chunkSize = p_call.zone.ChunkSizeOf(realm.id)](const StorageReader& p_storage) {
        Value::List terrains;
        for (auto& [name, chunk] : p_storage.List("terrain", realm.NameOf(""))) terrains.push_back(std::move(chunk));
        Value::List strokes;
        for (const Room::Stroke& stroke : lastStrokes) strokes.push_back(Table{{Key::STROKE, stroke.number}, {Key::STROKE_TEXT, stroke.text}});
        Table answer{{Key::ID, realm.id}, {Key::ASSET_INDEX, latest}, {Key::IS_CACHE_VALID, isCacheValid}};
        answer[Key::CHUNKS] = ReadBlockChunks(p_storage, realm, chunkSize);
        answer[Key::TERRAINS] = std::move(terrains);
        answer["strokes"] = std::move(strokes);
        // Sent only if the realm's record has a size; the default of IsWithin is not passed on to
        // the client.
        if (realm.record.Has(Key::SIZE)) answer[Key::SIZE] = realm.record.Find(Key::SIZE);
        return answer;
    };
}
COMMAND(SFSCommand::WORLD_LOAD_ALL, LoadAll)

}  // namespace server
