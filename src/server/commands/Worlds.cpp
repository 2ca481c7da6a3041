// Realms: blocks, terrain chunks, permissions, and creating and joining the realms of players.

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <map>
#include <utility>

#include "engine/data/Binary.h"
#include "server/Command.h"
#include "server/Goods.h"
#include "server/Minigames.h"
#include "server/Profile.h"
#include "server/Quests.h"
#include "server/Realms.h"

namespace server {

// The "status" of a block change: for the player who made it, and for the others.
constexpr int IS_DONE = 1, IS_FROM_ANOTHER = 2;

// ---- Chunks of blocks, counted from the middle of the realm

using ChunkIndex = std::array<int, 3>;

static ChunkIndex ChunkOf(const Table& p_block, int p_chunkSize) {
    const auto size = static_cast<float>(std::max(1, p_chunkSize));
    const auto index = [&](const char* p_axis) { return static_cast<int>(std::clamp(p_block.Get<float>(p_axis) / size, -1e6f, 1e6f)); };
    return {index("x"), index("y"), index("z")};
}

// Clients take a chunk that "world.loadAll" omits from their cache, so one that a block has left is always sent, even when it is empty.
static void NoteVacatedChunk(Call& p_call, const Realm& p_realm, const Table& p_block) {
    constexpr std::size_t MAX_VACATED = 2048;
    const ChunkIndex chunk = ChunkOf(p_block, p_call.zone.ChunkSizeOf(p_realm.id));
    const std::string name = p_realm.NameOf(Join(chunk, "_"));
    if (p_call.storage.Has("vacatedChunk", name)) return;
    if (p_call.storage.Measure("vacatedChunk", p_realm.NameOf("")).count >= MAX_VACATED) p_realm.StartNewEdition(p_call.storage);
    p_call.storage.Write("vacatedChunk", name, {{"x", chunk[0]}, {"y", chunk[1]}, {"z", chunk[2]}});
}

// ---- Blocks. Each has a record "block" under its realm. A refusal names the block, so that the game can take it back.

static std::string_view Judge(const Call& p_call, const Realm& p_realm) {
    const Room* room = p_realm.FindRoom(p_call);
    if (!room || !room->Has(p_call.player)) return SFSErrorCode::BUILD_OUT_OF_RANGE;
    return p_realm.Allows(p_call, "bp") ? "" : SFSErrorCode::BUILDER_NOT_ALLOW;
}

static Table Refuse(const Call& p_call, std::string_view p_code) {
    Table answer = p_call.params;
    answer["error"] = p_code;
    return answer;
}

constexpr std::size_t MAX_BLOCK_TEXT = 80;  // bytes

// Only the fields of a block are stored and relayed, and each is bounded, so that a full realm fits into one response.
static std::optional<Table> ReadBlockFields(const Table& p_params) {
    constexpr float MAX_MAGNITUDE = 100'000, MAX_SCALE = 20;
    Table block;
    for (const char* key : {"wi", "id", "i", "c", "t"}) {
        if (p_params.Get<std::string>(key).size() > MAX_BLOCK_TEXT) return std::nullopt;
        if (p_params.Has(key)) block[key] = p_params.Get<std::string>(key);
    }
    for (const char* key : {"x", "y", "z", "rx", "ry", "rz", "sx", "sy", "sz", "ox", "oy", "oz"}) {
        if (std::abs(p_params.Get(key, 0.f)) > MAX_MAGNITUDE) return std::nullopt;
        if (p_params.Has(key)) block[key] = p_params.Get<float>(key);
    }
    for (const char* key : {"sx", "sy", "sz"})
        if (std::abs(p_params.Get(key, 1.f)) > MAX_SCALE) return std::nullopt;
    if (p_params.Has("cx"))
        for (const char* key : {"cx", "cy", "cz"}) block[key] = p_params.Get<int>(key);
    return block;
}

template <class Change> static Table ChangeBlock(Call& p_call, const char* p_command, Change p_change) {
    const Realm realm = Realm::Find(p_call, p_call.params.Get<std::string>("wi"));
    if (const auto error = Judge(p_call, realm); !error.empty()) return Refuse(p_call, error);
    std::optional<Table> fields = ReadBlockFields(p_call.params);
    if (!fields) return Refuse(p_call, SFSErrorCode::BUILD_INVALID);
    Table& told = *fields;
    const std::string_view error = p_change(realm, told);
    if (!error.empty()) return Refuse(p_call, error);
    told["status"] = IS_FROM_ANOTHER;
    realm.FindRoom(p_call)->BroadcastToOthers(p_call.player, ServerEventType::EXTENSION_RESPONSE, {{"cmd", p_command}, {"params", told}});
    told["status"] = IS_DONE;
    return told;
}

// The number at the end of a block's id is the one that the player has counted up to.
static void CountBlock(Call& p_call, const std::string& p_id) {
    const std::string beginning = p_call.player.name + "_";
    if (!p_id.starts_with(beginning)) return;
    Profile profile(p_call.storage, p_call.player.name);
    const auto number = FromText<std::int64_t>(p_id.substr(beginning.size()));
    if (number <= profile.gameData.Get<std::int64_t>("bl")) return;
    profile.gameData["bl"] = number;
    profile.Write();
}

static int CountBlocks(Storage& p_storage, const std::string& p_realm, int p_more) {
    const int count = p_storage.Read("blockCount", p_realm).Get<int>("n", 0) + p_more;
    if (p_more != 0) p_storage.Write("blockCount", p_realm, {{"n", count}});
    return count;
}

// What a player's blocks in a realm are made of, amounts by item.
static void CountUsed(Storage& p_storage, const Realm& p_realm, const std::string& p_owner, const std::string& p_item, int p_more) {
    const std::string name = p_realm.NameOf(p_owner);
    Table items = p_storage.Read("usedItems", name);
    const int count = items.Get(p_item, 0) + p_more;
    if (count > 0) items[p_item] = count;
    else items.Remove(p_item);
    p_storage.Write("usedItems", name, items);
}

// A block is an item of its owner, who gets it back when it is taken away, by whomever.
static bool UseUpBlock(Call& p_call, const std::string& p_item) {
    Profile profile(p_call.storage, p_call.player.name);
    profile.Equip();
    if (profile.CountItem(p_item) < 1) return false;
    profile.TakeItem(p_item);
    profile.Write();
    return true;
}

// Returns the new amounts.
static Value::List ReturnItems(Call& p_call, const std::string& p_owner, const Table& p_items) {
    Profile profile(p_call.storage, p_owner);
    Value::List amounts;
    for (const auto& [item, amount] : p_items) amounts.push_back(Table{{"i", item}, {"a", profile.AddItem(item, amount.As<int>())}});
    profile.Write();
    return amounts;
}

static void ReturnBlock(Call& p_call, const Realm& p_realm, const Table& p_block) {
    const std::string owner = p_block.Get("ow", std::string());
    if (owner.empty()) return;
    const auto& item = p_block.Get<std::string>("i");
    ReturnItems(p_call, owner, {{item, 1}});
    CountUsed(p_call.storage, p_realm, owner, item, -1);
}

static Table AddBlock(Call& p_call) {
    return ChangeBlock(p_call, "world.ba", [&](const Realm& p_realm, Table& p_block) -> std::string_view {
        constexpr int MOST_BLOCKS = 20'000;
        const std::string wanted = p_block.Get<std::string>("id");
        if (wanted.empty() || p_block.Get<std::string>("i").empty()) return SFSErrorCode::BUILD_INVALID;
        for (const char* number : {"x", "y", "z", "rx", "ry", "rz", "sx", "sy", "sz"}) p_block.Get<float>(number);
        if (CountBlocks(p_call.storage, p_realm.id, 0) >= MOST_BLOCKS) return SFSErrorCode::ITEM_LIMIT_REACHED;
        if (!UseUpBlock(p_call, p_block.Get<std::string>("i"))) return SFSErrorCode::NOT_ENOUGH_ITEM;
        std::string id = wanted;
        for (; p_call.storage.Has("block", p_realm.NameOf(id)); id += "x")
            if (id.size() >= MAX_BLOCK_TEXT) throw Refusal(SFSErrorCode::BUILD_INVALID);
        p_block["ow"] = p_call.player.name;
        if (id != wanted) {
            p_block["oid"] = wanted;
            p_block["id"] = id;
        } else {
            CountBlock(p_call, id);
        }
        Table record = p_block;
        record.Remove("oid");
        p_call.storage.Write("block", p_realm.NameOf(id), record);
        CountBlocks(p_call.storage, p_realm.id, 1);
        CountUsed(p_call.storage, p_realm, p_call.player.name, p_block.Get<std::string>("i"), 1);
        return "";
    });
}
COMMAND("world.ba", AddBlock)

static Table RemoveBlock(Call& p_call) {
    return ChangeBlock(p_call, "world.br", [&](const Realm& p_realm, const Table& p_block) -> std::string_view {
        const std::string name = p_realm.NameOf(p_block.Get<std::string>("id"));
        if (!p_call.storage.Has("block", name)) return SFSErrorCode::BUILD_INVALID;
        const Table block = p_call.storage.Read("block", name);
        NoteVacatedChunk(p_call, p_realm, block);
        ReturnBlock(p_call, p_realm, block);
        p_call.storage.Remove("block", name);
        CountBlocks(p_call.storage, p_realm.id, -1);
        return "";
    });
}
COMMAND("world.br", RemoveBlock)

static std::string_view Update(Call& p_call, const Realm& p_realm, const Table& p_block, std::initializer_list<const char*> p_keys) {
    const std::string name = p_realm.NameOf(p_block.Get<std::string>("id"));
    Table record = p_call.storage.Read("block", name);
    if (record.size() == 0) return SFSErrorCode::BUILD_INVALID;
    if (p_block.Has("x")) NoteVacatedChunk(p_call, p_realm, record);
    for (const char* key : p_keys)
        if (p_block.Has(key)) record[key] = p_block.Find(key);
    p_call.storage.Write("block", name, record);
    return "";
}

static Table MoveBlock(Call& p_call) {
    return ChangeBlock(p_call, "world.bu", [&](const Realm& p_realm, const Table& p_block) {
        for (const char* number : {"x", "y", "z"}) p_block.Get<float>(number);
        return Update(p_call, p_realm, p_block, {"x", "y", "z", "rx", "ry", "rz", "sx", "sy", "sz"});
    });
}
COMMAND("world.bu", MoveBlock)

static Table PaintBlock(Call& p_call) {
    return ChangeBlock(p_call, "world.bd", [&](const Realm& p_realm, const Table& p_block) { return Update(p_call, p_realm, p_block, {"c", "t"}); });
}
COMMAND("world.bd", PaintBlock)

// ---- Loading a realm

static Value::List ReadBlockChunks(const StorageReader& p_storage, const Realm& p_realm, int p_chunkSize) {
    std::map<ChunkIndex, Value::List> chunks;
    for (auto& [name, block] : p_storage.List("block", p_realm.NameOf(""))) chunks[ChunkOf(block, p_chunkSize)].push_back(std::move(block));
    for (const auto& [name, chunk] : p_storage.List("vacatedChunk", p_realm.NameOf("")))
        chunks.try_emplace({chunk.Get<int>("x"), chunk.Get<int>("y"), chunk.Get<int>("z")});
    Value::List list;
    for (auto& [index, blocks] : chunks) {
        Table chunk{{"id", Join(index, "_")}, {"ai", std::int64_t{1}}, {"x", index[0]}, {"y", index[1]}, {"z", index[2]}};
        chunk["d"] = std::move(blocks);
        list.push_back(std::move(chunk));
    }
    return list;
}

static void LoadAll(Call& p_call) {
    const Realm realm = Realm::Find(p_call, p_call.params.Get<std::string>("id"));
    if (!realm.Allows(p_call, "pm")) throw Refusal(SFSErrorCode::NO_PERMISSION);
    if (!p_call.storage.Has("edition", realm.id)) realm.StartNewEdition(p_call.storage);
    p_call.player.loadedRealm = {realm.id, realm.generation};
    p_call.slowAnswer = [realm, chunkSize = p_call.zone.ChunkSizeOf(realm.id)](const StorageReader& p_storage) {
        Value::List terrains;
        for (auto& [name, chunk] : p_storage.List("terrain", realm.NameOf(""))) terrains.push_back(std::move(chunk));
        Table answer{{"id", realm.id}, {"ai", p_storage.Read("edition", realm.id).Find("n")}};
        answer["chunks"] = ReadBlockChunks(p_storage, realm, chunkSize);
        answer["terrains"] = std::move(terrains);
        if (realm.record.Has("sz")) answer["sz"] = realm.record.Find("sz");
        return answer;
    };
}
COMMAND("world.loadAll", LoadAll)

// ---- The ground comes in chunks, as the game keeps them: 20 bytes, of which the second four count the versions, and then the columns, each
// with the number of its runs. The game takes whichever version is the later one, its own or this.

constexpr std::size_t CHUNK_HEADER = 20, NUMBER = 4;
constexpr int CHUNK_SIZE = 32;  // columns along each side

static std::uint32_t NumberAt(const Value::Bytes& p_bytes, std::size_t p_place) {
    return ReadNumber<std::uint32_t>(reinterpret_cast<const char*>(p_bytes.data()) + p_place);
}

static std::uint32_t VersionOf(const Table& p_chunk) {
    const Value::Bytes bytes = p_chunk.Get("d", Value::Bytes());
    return bytes.size() < CHUNK_HEADER ? 0 : NumberAt(bytes, NUMBER);
}

static Value::Bytes SetVersion(const Value::Bytes& p_chunk, std::uint32_t p_version) {
    std::string header(NUMBER, '\0');
    AppendNumber(header, p_version);
    Value::Bytes changed = p_chunk;
    std::copy(header.begin(), header.end(), changed.begin());
    return changed;
}

// A run has its material in the lowest five bits and its height above them, less than 0 for air. Each ends above the one before.
static bool AreRuns(const Value::Bytes& p_bytes, std::size_t p_begin, std::size_t p_end) {
    int below = 0;
    for (std::size_t place = p_begin; place < p_end; place += NUMBER) {
        const int height = std::abs(static_cast<int>(NumberAt(p_bytes, place)) >> 5);
        if (height < std::exchange(below, height)) return false;
    }
    return p_begin < p_end;
}

// What the game would not load must not take the place of what it does.
static bool IsWholeChunk(const Value::Bytes& p_bytes) {
    std::size_t place = CHUNK_HEADER;
    for (int column = 0; column < CHUNK_SIZE * CHUNK_SIZE; ++column) {
        if (place + NUMBER > p_bytes.size()) return false;
        const std::size_t first = place + NUMBER;
        place = first + NumberAt(p_bytes, place) * NUMBER;
        if (place > p_bytes.size() || !AreRuns(p_bytes, first, place)) return false;
    }
    return place == p_bytes.size();
}

// What players have done last comes as they leave, so that nobody has to be there any more.
static void UpdateTerrainChunk(Call& p_call) {
    const Realm realm = Realm::Find(p_call, p_call.params.Get<std::string>("id"));
    if (!realm.Allows(p_call, "tp")) throw Refusal(SFSErrorCode::TERRAFROM_NOT_ALLOW);
    const int x = p_call.params.Get<int>("x"), y = p_call.params.Get<int>("y"), z = p_call.params.Get<int>("z");
    const int end = realm.record.Get("sz", 512) / CHUNK_SIZE;
    if (x < 0 || z < 0 || x >= end || z >= end || y != 0) throw Refusal(SFSErrorCode::CHUNK_OUT_OF_RANGE);
    const auto& bytes = p_call.params.Get<Value::Bytes>("d");
    if (!IsWholeChunk(bytes)) throw Refusal(SFSErrorCode::INVALID_DATA);
    const auto& [loadedId, loadedGeneration] = p_call.player.loadedRealm;
    if (loadedId == realm.id && loadedGeneration != realm.generation) return;  // dug before a reset that the player hasn't seen yet
    const std::string name = realm.NameOf(Text(x, "_", y, "_", z));
    constexpr std::uint32_t MAX_CLAIMED_VERSION = 1 << 30;  // no later one could follow the highest
    const std::uint32_t claimed = std::min(VersionOf(p_call.params), MAX_CLAIMED_VERSION);
    const std::uint32_t version = std::max(VersionOf(p_call.storage.Read("terrain", name)) + 1, claimed);
    p_call.storage.Write("terrain", name, {{"x", x}, {"y", y}, {"z", z}, {"d", SetVersion(bytes, version)}});
}
// Twice what a chunk of the island has. All of a realm goes out in one answer, and one that is too long would keep everybody out for ever.
COMMAND("world.updateTerrainChunk", UpdateTerrainChunk, .longest = 32 << 10)

// The others see the stroke by themselves; the ground is kept when its chunks come.
static void DoTerraform(Call& p_call) {
    if (!Realm::Find(p_call, p_call.params.Get<std::string>("i")).Allows(p_call, "tp")) throw Refusal(SFSErrorCode::TERRAFROM_NOT_ALLOW);
}
COMMAND("world.dt", DoTerraform)

// ---- Realms of players

static void ApplySettings(const Call& p_call, Table& p_realm) {
    const auto& name = p_call.params.Get<std::string>("n");
    if (LengthOf(name) < 2) throw Refusal(SFSErrorCode::NAME_SHORT);
    if (LengthOf(name) > 15) throw Refusal(SFSErrorCode::NAME_LONG);
    p_realm["n"] = name;
    for (const char* permission : {"pm", "tp", "bp", "mp", "cp"}) p_realm[permission] = std::clamp(p_call.params.Get<int>(permission), -1, 3);
}

static std::vector<Storage::Record> RealmsOf(const Storage& p_storage, const std::string& p_owner) {
    auto realms = p_storage.List("realm", Realm::BeginningFor(p_owner));
    std::erase_if(realms, [&](const auto& p_realm) { return p_realm.second.template Get<std::string>("ow") != p_owner; });
    return realms;
}

// The size of a realm comes from the item that it is made of.
static int UseUpItem(Profile& p_profile, const std::string& p_item) {
    const int size = Goods::Of(p_item).realm;
    if (size <= 0) throw Refusal(SFSErrorCode::ITEM_INVALID);
    p_profile.Equip();
    p_profile.TakeItem(p_item);
    return size;
}

// The answer names the item that the realm was to be made of, so that the game can give it back.
static Table CreateWorld(Call& p_call) {
    constexpr std::size_t MOST_REALMS = 20;
    const std::string beginning = Realm::BeginningFor(p_call.player.name);
    if (RealmsOf(p_call.storage, p_call.player.name).size() >= MOST_REALMS) return Refuse(p_call, SFSErrorCode::ITEM_LIMIT_REACHED);
    int number = 1;
    while (p_call.storage.Has("realm", Text(beginning, number))) ++number;
    const std::string id = Text(beginning, number);
    Profile profile(p_call.storage, p_call.player.name);
    Table realm{{"i", id}, {"ow", p_call.player.name}, {"on", profile.displayName}};
    try {
        ApplySettings(p_call, realm);
        realm["sz"] = UseUpItem(profile, p_call.params.Get<std::string>("id"));
    } catch (const Refusal& refusal) {
        return Refuse(p_call, refusal.what());
    }
    profile.Write();
    p_call.storage.Write("realm", id, realm);
    return realm;
}
COMMAND("world.createWorld", CreateWorld)

static Realm OwnRealm(const Call& p_call, const char* p_key) {
    const Realm realm = Realm::Find(p_call, p_call.params.Get<std::string>(p_key));
    return realm.owner() == p_call.player.name ? realm : throw Refusal(SFSErrorCode::NO_PERMISSION);
}

static void EndUninvitedVisits(const Call& p_call, const Realm& p_realm) {
    const Room* room = p_realm.FindRoom(p_call);
    for (const Room::Place& place : room ? std::vector(room->places) : std::vector<Room::Place>())
        if (place.player) EndUninvitedVisits(p_call, *place.player);
}

static Table UpdateSetting(Call& p_call) {
    Realm realm = OwnRealm(p_call, "id");
    ApplySettings(p_call, realm.record);
    p_call.storage.Write("realm", realm.id, realm.record);
    EndUninvitedVisits(p_call, realm);
    if (Room* room = realm.FindRoom(p_call))
        room->BroadcastToOthers(p_call.player, ServerEventType::EXTENSION_RESPONSE, {{"cmd", "world.updateSetting"}, {"params", realm.record}});
    return realm.record;
}
COMMAND("world.updateSetting", UpdateSetting)

// All who have built there get their items back, and learn of it when they are online.
static Table ClearRealm(Call& p_call, Realm& p_realm) {
    const std::string prefix = p_realm.NameOf("");
    Table answer{{"i", p_realm.id}};
    for (const auto& [name, items] : p_call.storage.List("usedItems", prefix)) {
        const std::string owner = name.substr(prefix.size());
        Value::List amounts = ReturnItems(p_call, owner, items);
        if (owner == p_call.player.name) answer["inventory"] = std::move(amounts);
        else if (Player* player = p_call.zone.FindPlayer(owner))
            player->Answer("world.resetWorld", {{"i", p_realm.id}, {"inventory", std::move(amounts)}});
    }
    p_realm.Clear(p_call.storage);
    return answer;
}

static Table ResetWorld(Call& p_call) {
    Realm realm = OwnRealm(p_call, "i");
    const Table answer = ClearRealm(p_call, realm);
    if (Room* room = realm.FindRoom(p_call))
        room->BroadcastToOthers(p_call.player, ServerEventType::EXTENSION_RESPONSE,
                                {{"cmd", "world.resetWorld"}, {"params", Table{{"i", realm.id}, {"status", IS_FROM_ANOTHER}}}});
    return answer;
}
COMMAND("world.resetWorld", ResetWorld, .perMinute = 10)

static Table RemoveWorld(Call& p_call) {
    Realm realm = OwnRealm(p_call, "i");
    const Table answer = ClearRealm(p_call, realm);
    p_call.storage.Remove("realm", realm.id);
    return answer;
}
COMMAND("world.removeWorld", RemoveWorld)

static Table GetPlayerWorld(Call& p_call) {
    const auto& owner = p_call.params.Get<std::string>("id");
    Value::List realms;
    for (const auto& [id, record] : RealmsOf(p_call.storage, owner))
        if (Realm{id, record}.Allows(p_call, "pm")) realms.push_back(record);
    return {{"id", owner}, {"n", Profile(p_call.storage, owner).displayName}, {"ws", realms}};
}
COMMAND("player.getPlayerWorld", GetPlayerWorld)

static Table JoinPlayerWorld(Call& p_call) {
    const Realm realm = Realm::Find(p_call, p_call.params.Get<std::string>("id"));
    if (!realm.Allows(p_call, "pm")) throw Refusal(SFSErrorCode::NO_PERMISSION);
    Room* room = realm.FindRoom(p_call);
    if (!room) {
        RoomSettings settings;
        settings.name = realm.id;
        settings.groupId = "realms";
        settings.maxUsers = 50;
        settings.maxVariables = 1000;
        room = &p_call.zone.Open(settings);
        room->isOpenToAll = false;
    }
    if (!room->HasFreePlace(false)) throw Refusal(SFSErrorCode::GAME_JOIN_ROOM_FAILED);
    SettleMinigame(p_call);
    CountVisit(p_call, *room);
    p_call.zone.Join(p_call.player, *room);
    return {{"id", realm.id}};
}
COMMAND("player.joinPlayerWorld", JoinPlayerWorld)

}  // namespace server
