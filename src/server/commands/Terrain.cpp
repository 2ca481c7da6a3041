// The terrain of realms, which players can change. It is stored in chunks, in the client's format: a header of 20 bytes, of which bytes 4 to 7 are
// the version, and then the columns, each with the number of its runs. The client uses the later version, its own or the server's,
// but not its own if that lacks strokes of the server's.

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "engine/data/Binary.h"
#include "server/Command.h"
#include "server/Realms.h"

namespace server {

constexpr std::size_t CHUNK_HEADER = 20, NUMBER = 4;

static std::uint32_t NumberAt(const Value::Bytes& p_bytes, std::size_t p_place) {
    return ReadNumber<std::uint32_t>(reinterpret_cast<const char*>(p_bytes.data()) + p_place);
}

static std::uint32_t VersionOf(const Table& p_chunk) {
    const Value::Bytes bytes = p_chunk.Get(Key::DATA, Value::Bytes());
    return bytes.size() < CHUNK_HEADER ? 0 : NumberAt(bytes, NUMBER);
}

static Value::Bytes SetVersion(const Value::Bytes& p_chunk, std::uint32_t p_version) {
    std::string header(NUMBER, '\0');
    AppendNumber(header, p_version);
    Value::Bytes changed = p_chunk;
    std::copy(header.begin(), header.end(), changed.begin());
    return changed;
}

// Checks the runs of a column. A run has its material in the lowest five bits and its height in the others, which is below 0 for air. Each run ends
// above the one before.
static bool AreRuns(const Value::Bytes& p_bytes, std::size_t p_begin, std::size_t p_end) {
    constexpr int HIGHEST = 1000 * 100;  // hundredths of a metre; the game's tools reach 150 m
    int below = 0;
    for (std::size_t place = p_begin; place < p_end; place += NUMBER) {
        const int height = std::abs(static_cast<int>(NumberAt(p_bytes, place)) >> 5);
        if (height < std::exchange(below, height) || height > HIGHEST) return false;
    }
    return p_begin < p_end;
}

// Checks that a chunk is complete. One that clients cannot load must not replace a valid one.
static bool IsWholeChunk(const Value::Bytes& p_bytes) {
    std::size_t place = CHUNK_HEADER;
    for (int column = 0; column < Realm::CHUNK_SIZE * Realm::CHUNK_SIZE; ++column) {
        if (place + NUMBER > p_bytes.size()) return false;
        const std::size_t first = place + NUMBER;
        place = first + NumberAt(p_bytes, place) * NUMBER;
        if (place > p_bytes.size() || !AreRuns(p_bytes, first, place)) return false;
    }
    return place == p_bytes.size();
}

// Returns the version that an uploaded chunk gets, which is later than the stored one's.
static std::uint32_t NextVersion(const Table& p_stored, const Table& p_uploaded) {
    constexpr std::uint32_t MAX_CLAIMED_VERSION = 1 << 30;  // a higher version would leave no room for later ones
    return std::max(VersionOf(p_stored) + 1, std::min(VersionOf(p_uploaded), MAX_CLAIMED_VERSION));
}

// Stores a chunk. The sender need not be in the realm, since clients upload their last changes when they leave.
static void UpdateTerrainChunk(Call& p_call) {
    const Realm realm = Realm::Find(p_call, p_call.params.Get<std::string>(Key::ID));
    if (!realm.Allows(p_call, Key::TERRAFROM_PERMISSION)) throw Refusal(SFSErrorCode::TERRAFROM_NOT_ALLOW);
    const int x = p_call.params.Get<int>(Key::POSITION_X), y = p_call.params.Get<int>(Key::POSITION_Y), z = p_call.params.Get<int>(Key::POSITION_Z);
    const int end = realm.terrainSize() / Realm::CHUNK_SIZE;
    if (x < 0 || z < 0 || x >= end || z >= end || y != 0) throw Refusal(SFSErrorCode::CHUNK_OUT_OF_RANGE);
    const auto& bytes = p_call.params.Get<Value::Bytes>(Key::DATA);
    if (!IsWholeChunk(bytes)) throw Refusal(SFSErrorCode::INVALID_DATA);
    if (realm.IsOutdatedFor(p_call.player)) return;
    const std::string name = realm.NameOf(Text(x, "_", y, "_", z));
    const Table stored = p_call.storage.Read("terrain", name);
    // If two players upload a chunk at the same time, one of them may not have received the other's last stroke yet.
    const int lastStroke = realm.LastStroke(p_call.storage, realm.FindRoom(p_call));
    const int stroke = std::min(p_call.params.Get(Key::STROKE, 0), lastStroke), storedStroke = stored.Get(Key::STROKE, 0);
    const Value::Bytes& latest = stroke < storedStroke ? stored.Get<Value::Bytes>(Key::DATA) : bytes;
    const Value::Bytes content = SetVersion(latest, NextVersion(stored, p_call.params));
    p_call.storage.Write(
        "terrain", name,
        {{Key::POSITION_X, x}, {Key::POSITION_Y, y}, {Key::POSITION_Z, z}, {Key::DATA, content}, {Key::STROKE, std::max(stroke, storedStroke)}});
}
// The limit is twice the size of a chunk of the island. All chunks of a realm are sent in one response, and if that became too long, nobody could
// enter the realm any more.
COMMAND(SFSCommand::WORLD_UPDATE_TERRAIN_CHUNK, UpdateTerrainChunk, .longest = 32 << 10)

// Only checks the permission: strokes reach other clients as messages, and the terrain is stored when its chunks are uploaded.
static void DoTerraform(Call& p_call) {
    if (!Realm::Find(p_call, p_call.params.Get<std::string>(Key::USER_WORLD_ID)).Allows(p_call, Key::TERRAFROM_PERMISSION))
        throw Refusal(SFSErrorCode::TERRAFROM_NOT_ALLOW);
}
COMMAND(SFSCommand::WORLD_DO_TERRAFROM, DoTerraform)

}  // namespace server
