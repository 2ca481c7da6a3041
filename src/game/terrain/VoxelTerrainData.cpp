/*
 * Holds the ground of one terrain as a map of chunks, merged from the server's reply, the files on
 * this device and the game's resources. Initialise comes first, since it clears the old state and
 * sets the terrain id that a reply is compared with. The reply must be parsed before LoadTerrain,
 * which fills in the remaining chunks and then applies the strokes that they lack. Changed chunks
 * are remembered twice, once for drafts and once for the real save. isOfServer decides whether new
 * strokes are predictions and whether saved chunks are uploaded.
 */
#include "game/terrain/VoxelTerrainData.h"

#include <algorithm>
#include <cmath>

#include "engine/data/FileWriter.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Log.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/data/ActionRecords.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/UnsentFile.h"
#include "game/net/handlers/SFSHandlerConnection.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/terrain/VoxelTerrainDataVO.h"

namespace game {

REGISTER(VoxelTerrainData)

// ---- Loading

void VoxelTerrainData::Initialise(const Shared<VoxelTerrainDataVO>& p_dataVO) {
    // The id is compared as well, because the same data object may have been given another terrain
    // id since it was loaded.
    if (!p_dataVO || (p_dataVO == dataVO && p_dataVO->terrainId == terrainId)) return;
    FileWriter::Finish();  // the player may return to a terrain whose files are still being written
    SetDataVO(p_dataVO);
    // Has to follow SetDataVO, because the file name of the new global props is made from
    // terrainId.
    ClearAll();
}

void VoxelTerrainData::SetDataVO(const Shared<VoxelTerrainDataVO>& p_dataVO) {
    dataVO = p_dataVO;
    terrainId = dataVO->terrainId;
    terrainSize = dataVO->terrainSize;
    chunkSize = dataVO->chunkSize;
    waterLevel = dataVO->waterLevel;
    baseHeight = dataVO->baseHeight;
    chunkList = dataVO->chunkList;
    if (dataVO->isGenerateChunkListFromSize) SetChunkListFromTerrainSize();
}

void VoxelTerrainData::EventOnLoadServerWorld(const Table& p_reply) {
    // A reply about another realm is ignored, so terrainId must be set before the reply arrives.
    if (WorldRoomManager::RealmIdOf(p_reply) != terrainId) return;
    // The exchange lets only the first reply subscribe, so that a second one does not cause each
    // event to be handled twice. ClearAll resets the flag together with the subscriptions.
    if (!std::exchange(isOfServer, true)) {
        serverEvents.Add(AnswerTo(SFSCommand::WORLD_UPDATE_TERRAIN_CHUNK), Call<&VoxelTerrainData::EventOnUpdateTerrainChunk>(this));
        serverEvents.Add(SFSEventId::CONNECTION_LOST, Call<&VoxelTerrainData::SaveAllChangedChunksImmediately>(this));
    }
    ParseWorldData(p_reply);
}

static VoxelTerrainEditParams ReadStroke(const Table& p_stroke) {
    TerraformActionDAO stroke;
    stroke.Parse(p_stroke.Get<std::string>(Key::STROKE_TEXT));
    // The number travels beside the text of the stroke. For a stroke from the server it gives its
    // place in the order; for an unsent one it is the latest number known when it was kept.
    stroke.number = p_stroke.Get<int>(Key::STROKE);
    return VoxelTerrainEditParams::Of(stroke);
}

// The greatest size of a chunk from the server, which accepts no larger ones itself.
static constexpr std::size_t LONGEST_CHUNK = 32 << 10;  // bytes

void VoxelTerrainData::ParseWorldData(const Table& p_reply) {
    // The strokes are read before the chunks, because TakeServerChunk asks HasEarlierStroke, which
    // looks through earlierStrokes.
    for (const Value& stroke : p_reply.Get("strokes", Value::List()))
        Guard("VoxelTerrainData", [&] { earlierStrokes.push_back(ReadStroke(stroke.As<Table>())); });
    if (!p_reply.Has("terrains")) return;
    for (const Value& sent : p_reply.Get<Value::List>("terrains"))
        Guard("VoxelTerrainData", [&] {
            const Table& chunk = sent.As<Table>();
            const auto& bytes = chunk.Get<Value::Bytes>(Key::DATA);
            const ChunkPosition place{chunk.Get<int>(Key::POSITION_X), chunk.Get<int>(Key::POSITION_Z)};
            // A chunk outside the terrain or above 32768 bytes is skipped. LoadChunk then treats
            // it like one that the server has not sent.
            if (IsInside(place) && bytes.size() <= LONGEST_CHUNK)
                TakeServerChunk(place, {reinterpret_cast<const char*>(bytes.data()), bytes.size()}, chunk.Get(Key::STROKE, 0));
        });
}

// Returns whether the server's copy of the chunk lacks an earlier stroke. Then only the server knows all changes of the chunk.
bool VoxelTerrainData::HasEarlierStroke(ChunkPosition p_chunk) const {
    const auto sent = GetChunkData(p_chunk);
    return std::ranges::any_of(earlierStrokes, [&](const VoxelTerrainEditParams& p_stroke) {
        // A stroke up to lastStroke is already part of the sent chunk. Without a sent chunk there
        // is no number to compare with, so every stroke within reach counts.
        if (sent && p_stroke.number <= sent->lastStroke) return false;
        // Tests the square around the stroke. With chunks of 16 columns, a stroke of size 3 at x =
        // 17 reaches from 14 to 20 and so touches chunks 0 and 1 along x.
        const Vector3 reach = Vector3{1, 0, 1} * p_stroke.size;
        const ChunkPosition from = VoxelTerrainConfig::GetChunkPosition(p_stroke.position - reach, chunkSize);
        const ChunkPosition to = VoxelTerrainConfig::GetChunkPosition(p_stroke.position + reach, chunkSize);
        return p_chunk.x >= from.x && p_chunk.x <= to.x && p_chunk.z >= from.z && p_chunk.z <= to.z;
    });
}

// Takes over a chunk from the server, unless the local file has a higher asset index. The server increases the index with each upload, so a higher
// local index means that changes on this device have never reached it. A local file that lacks strokes of the server's copy does not count: others
// have shaped the ground since.
void VoxelTerrainData::TakeServerChunk(ChunkPosition p_chunk, std::string_view p_bytes, int p_lastStroke) {
    Chunk sent = MakeChunk(p_chunk), own = MakeChunk(p_chunk);
    if (!sent->Load(p_bytes)) return DbLog::LogWarning(Text("The server's copy of the chunk ", p_chunk, " is damaged."));
    sent->lastStroke = own->lastStroke = p_lastStroke;
    const bool hasOwn = own->LoadFromFile();
    const bool isOwnLater = hasOwn && own->assetIndex > sent->assetIndex;
    const std::string bytes = sent->Save();
    // Compared before any draft is loaded, so this tells whether the file itself differs from the
    // server's copy. An equal file is not written again.
    const bool isNew = !hasOwn || own->Save() != bytes;
    // The server's copy has to be in the map before HasEarlierStroke is called below, since that
    // method reads lastStroke from there. The reference stays valid when the local chunk replaces
    // the copy.
    Chunk& chunk = chunks[p_chunk] = std::move(sent);
    if (isOwnLater && !HasEarlierStroke(p_chunk)) {
        // With a local index of 5 against 4 from the server, and no missing stroke, the local file
        // wins. Its draft goes on top, and the chunk is marked as changed because the server lacks
        // this state.
        own->LoadDraft();
        chunk = std::move(own);
        chunk->MarkChangedData();
    } else if (isNew) {
        chunk->SaveToFile(bytes);
    }
}

void VoxelTerrainData::LoadTerrain() {
    // The order matters. LoadChunk and LoadUnsentStrokes both consult earlierStrokes, so the list
    // may be emptied only after them, and the strokes need the loaded chunks to work on. Listeners
    // hear of the terrain once all of this is done.
    ProcessAllChunks(&VoxelTerrainData::LoadChunk);
    if (isOfServer) Guard("VoxelTerrainData", [this] { LoadUnsentStrokes(); });
    for (const VoxelTerrainEditParams& stroke : std::exchange(earlierStrokes, {})) VoxelTerrainEdit::EditTerrain(*this, stroke);
    isLoadedTerrainData = true;
    EventLoadingTerrainComplete();
    WriteLog(LogLevel::INFO, "==== Load Terrain Data Complete ==== ");
}

void VoxelTerrainData::ProcessAllChunks(void (VoxelTerrainData::*p_step)(ChunkPosition)) {
    for (std::size_t i = 0; i < chunkList.size(); ++i) {
        // Counts the finished steps: with four chunks it shows 0, 0.25, 0.5 and 0.75, and the end
        // sets it to 1. An empty list goes straight to 1.
        progress = static_cast<float>(i) / static_cast<float>(chunkList.size());
        (this->*p_step)(chunkList[i]);
    }
    progress = 1;
}

std::string VoxelTerrainData::progressDisplay() const { return Text(static_cast<int>(progress * 100), "%"); }

void VoxelTerrainData::LoadChunk(ChunkPosition p_chunk) {
    bool isUnsent = false;  // the server lacks the local copy
    // When the server knows a stroke that its copy lacks, the local file and draft are both left
    // aside, since that stroke is applied later by LoadTerrain and could otherwise be made twice.
    const bool isOwnLatest = !HasEarlierStroke(p_chunk);
    const Ref<VoxelTerrainDataChunk> known = GetChunkData(p_chunk);
    // A chunk that came with the server's reply is kept, unless isOverrideLoadedChunk asks for a
    // fresh one.
    if (isOverrideLoadedChunk || !known) {
        Chunk made = MakeChunk(p_chunk);
        // The sources are tried in order: the local file, then the resource, then the chunk as
        // MakeChunk left it if default terrain is allowed. Failing that, the method returns and
        // the map is left as it was. A local file counts as unsent if the server sent no chunk
        // here, or if TakeServerChunk marked the chunk as changed.
        if (isOwnLatest && made->LoadFromFile()) isUnsent = isOfServer && (!known || known->isDataChanged());
        else if (!made->LoadFromResource() && !dataVO->isAutoGenerateDefaultTerrain)
            return DbLog::LogError("Load chunk from Resources is null: " +
                                   VoxelTerrainConfig::GetResourcePath(VoxelTerrainConfig::GetChunkFileName(terrainId, p_chunk)));
        chunks[p_chunk] = std::move(made);
    }
    VoxelTerrainDataChunk& chunk = *GetChunkData(p_chunk);
    // The draft is laid over whatever was loaded above. Either reason marks the chunk as changed,
    // so that the next save does not pass it over.
    if ((isOwnLatest && chunk.LoadDraft()) || isUnsent) chunk.MarkChangedData();
}

void VoxelTerrainData::CreateNewTerrainWithChunks(int p_terrainSize, int p_chunkSize, float p_height, int p_material) {
    ClearAll();
    terrainSize = p_terrainSize;
    // Zero or less keeps the present chunk size.
    if (p_chunkSize > 0) chunkSize = p_chunkSize;
    for (const ChunkPosition place : VoxelTerrainConfig::AllChunks(terrainSize, chunkSize)) CreateNewChunkData(place, p_height, p_material);
}

void VoxelTerrainData::ClearAll() {
    chunks.clear();
    strokes.Clear();
    earlierStrokes.clear();
    unsentStrokes.clear();
    blankChunk.reset();
    // Starts an empty set of global props under the current terrainId, so the id must be up to
    // date before this call.
    props.emplace(VoxelTerrainConfig::GetTerrainPropFileName(terrainId), VoxelTerrainProps::Kind::GLOBAL);
    isLoadedTerrainData = isOfServer = false;
    serverEvents.Clear();
}

std::set<ChunkPosition> VoxelTerrainData::EditTerrain(const VoxelTerrainEditParams& p_stroke) {
    // A stroke without a number that marks its chunks comes from this device and has no place in
    // the server's order yet, so it is only predicted. Strokes with a number, and all strokes on a
    // terrain without a server, are applied directly.
    const bool isPrediction = isOfServer && p_stroke.isMarkChangedChunk && p_stroke.number == 0;
    return isPrediction ? strokes.Predict(p_stroke) : strokes.Apply(p_stroke);
}

// ---- Saving

void VoxelTerrainData::MarkChangedChunk(const VoxelTerrainDataChunk& p_chunk) {
    // The two collections empty at different times: SaveDrafts clears staleDrafts, while a chunk
    // stays in changedChunks until SaveChangedChunk takes it out. A written draft therefore does
    // not cancel the real save. Each place is listed once.
    if (!Contains(changedChunks, p_chunk.position)) changedChunks.push_back(p_chunk.position);
    staleDrafts.insert(p_chunk.position);
}

bool VoxelTerrainData::isCutOff() const { return isOfServer && SFSManager::handlerConnection().isLineDown(); }

// Writes a draft of each changed chunk. While earlier drafts are still being written, it waits, so that a slow disk does not build up a queue.
void VoxelTerrainData::SaveDrafts() {
    if (draftsBeingWritten > 0 || staleDrafts.empty()) return;
    if (isCutOff()) KeepUnsentStrokes();
    // Takes the whole set at once, so that chunks edited while these drafts are being written are
    // collected for the next round.
    for (const ChunkPosition place : std::exchange(staleDrafts, {})) {
        const auto chunk = GetChunkData(place);
        if (!chunk || !chunk->isDataChanged()) continue;
        ++draftsBeingWritten;
        // The write may end after this object is gone, so the callback holds a reference that it
        // tests before it lowers the count.
        chunk->SaveDraft([self = Ref<VoxelTerrainData>(this)](bool) {
            if (self) --self->draftsBeingWritten;
        });
    }
}

void VoxelTerrainData::SaveAllChangedChunks() {
    // Ends a run that is still waiting between two chunks, so that two runs do not save side by
    // side. The new one starts from the current list.
    StopRoutine("SaveChangedChunks");
    StartRoutine(SaveChangedChunks());
}

Routine VoxelTerrainData::SaveChangedChunks() {
    props->SavePropsToFile();
    // Works on a copy, because SaveChangedChunk removes entries from changedChunks and new edits
    // can add some during the pauses.
    const std::vector<ChunkPosition> changed = changedChunks;
    for (const ChunkPosition place : changed) {
        if (isCutOff()) co_return;         // saved when the line is back, or when the player leaves; until then there are the drafts
        if (strokes.IsPredicted(place)) {  // saved later, when the server has ordered the strokes
            VoxelTerrainDataChunk& chunk = *GetChunkData(place);
            // The chunk is uploaded without its predicted strokes and stays in changedChunks, so a
            // later save picks it up again.
            UploadChunk(chunk);
            ++chunk.assetIndex;  // what has changed here is still later than the server's copy
        } else {
            SaveChangedChunk(place);
        }
        // The pause spreads the work: ten changed chunks take about three seconds. A place without
        // chunk data had nothing to save and needs no pause.
        if (HasChunkData(place)) co_await Seconds(0.3f);
    }
}

void VoxelTerrainData::SaveAllChangedChunksImmediately() {
    props->SavePropsToFile();
    if (!changedChunks.empty()) {
        while (!changedChunks.empty()) SaveChangedChunk(changedChunks.front());
        WriteLog(LogLevel::INFO, "====> Done save changed chunks <====");
    }
    // Must come after the saves, because it rewrites the files of the affected chunks without the
    // unsent strokes.
    if (isCutOff()) KeepUnsentStrokes();
}

// Keeps the strokes that the server has not heard for the next visit, and takes them out of the files of their chunks, or they would be made twice.
void VoxelTerrainData::KeepUnsentStrokes() {
    // All unsent strokes are stored with the highest stroke number found in the chunks.
    // LoadUnsentStrokes needs it to tell which strokes the server ordered afterwards.
    int latest = 0;
    for (const auto& [place, chunk] : chunks) latest = std::max(latest, chunk->lastStroke);
    Value::List unsent;
    for (const VoxelTerrainEditParams& stroke : strokes.predicted()) {
        TerraformActionDAO record;
        record.Set("", stroke);
        unsent.push_back(Table{{Key::STROKE, latest}, {Key::STROKE_TEXT, record.ToString()}});
    }
    if (unsent.empty()) return;
    // Writes only chunks with unconfirmed strokes, using the columns as they were confirmed. The
    // chunks in memory keep the predicted shape.
    for (const auto& [place, columns] : strokes.GetConfirmedColumns())
        FileWriter::Write(VoxelTerrainConfig::GetUpdatedPath(VoxelTerrainConfig::GetChunkFileName(terrainId, place)),
                          GetChunkData(place)->Save(columns));
    const std::string path = VoxelTerrainConfig::GetUpdatedPath(VoxelTerrainConfig::GetTerrainStrokesFileName(terrainId));
    UnsentFile::Write(path, ToJson(unsent));
}

// Loads those strokes, except for any that reached the server just before the line broke.
void VoxelTerrainData::LoadUnsentStrokes() {
    const auto text = VoxelTerrainConfig::ReadUpdatedData(VoxelTerrainConfig::GetTerrainStrokesFileName(terrainId));
    if (!text) return;
    for (const Value& stroke : ParseJson(*text).As<Value::List>()) unsentStrokes.push_back(ReadStroke(stroke.As<Table>()));
    for (const VoxelTerrainEditParams& known : earlierStrokes) {
        const auto found = std::ranges::find_if(unsentStrokes, [&](const VoxelTerrainEditParams& p_stroke) {
            // The server's stroke must be newer than the number kept with the unsent one and match
            // its mode and position. If 40 was kept, a matching stroke 41 is the one that arrived,
            // whereas a matching 38 was made earlier and does not count.
            return known.number > p_stroke.number && known.editMode == p_stroke.editMode && known.position == p_stroke.position;
        });
        // Each known stroke removes one match at most. If two equal strokes were made and one
        // arrived, the other is still sent.
        if (found != unsentStrokes.end()) unsentStrokes.erase(found);
    }
}

std::vector<VoxelTerrainEditParams> VoxelTerrainData::TakeUnsentStrokes() {
    // The file and the list are both given up here, so the strokes are handed out once and the
    // caller has to see to them from now on.
    Files::Delete(VoxelTerrainConfig::GetUpdatedPath(VoxelTerrainConfig::GetTerrainStrokesFileName(terrainId)));
    return std::exchange(unsentStrokes, {});
}

void VoxelTerrainData::Save() {
    if (isProcessing()) return;
    // Rebuilds the list from the chunks that exist, because ProcessAllChunks walks through
    // chunkList. Chunks beyond the terrain's edge are left out.
    chunkList.clear();
    for (const auto& [place, chunk] : chunks)
        if (IsInside(place)) chunkList.push_back(place);
    props->SavePropsToFile();
    ProcessAllChunks(&VoxelTerrainData::SaveChangedChunk);
    EventSavingTerrainComplete();
    WriteLog(LogLevel::INFO, "==== Save Terrain Data Complete ==== ");
}

void VoxelTerrainData::SaveChangedChunk(ChunkPosition p_chunk) {
    // The entry goes first, even if the chunk no longer exists. The loop in
    // SaveAllChangedChunksImmediately relies on this to come to an end.
    std::erase(changedChunks, p_chunk);
    const auto chunk = GetChunkData(p_chunk);
    if (!chunk) return;
    // Props are saved before the test below, because they can change while the columns stay the
    // same.
    if (const auto text = chunk->props.SavePropsToFile())
        EventSavedChunkProps(*chunk, VoxelTerrainConfig::GetChunkPropFileName(terrainId, p_chunk), *text);
    if (!chunk->isDataChanged()) return;
    // The file and the listeners get the same bytes from a single call.
    const std::string bytes = chunk->Save();
    chunk->SaveToFile(bytes);
    EventSavedChunkData(*chunk, VoxelTerrainConfig::GetChunkFileName(terrainId, p_chunk), bytes);
}

void VoxelTerrainData::OnSavedChunkData(const VoxelTerrainDataChunk& p_chunk, const std::string& /*p_fileName*/, const std::string& /*p_bytes*/) {
    // The given bytes are not used, since they may contain predicted strokes. UploadChunk makes
    // its own.
    if (isOfServer) UploadChunk(p_chunk);
}

// Uploads a chunk without the strokes that the server has not ordered yet: whoever loads the chunk gets those as well, and applies them in that
// order.
void VoxelTerrainData::UploadChunk(const VoxelTerrainDataChunk& p_chunk) const {
    const auto [x, z] = p_chunk.position;
    DbLog::Log(Text("[Upload] <color=green>Save chunk terrain (", x, ", 0, ", z, ")</color>"));
    const auto confirmed = strokes.GetConfirmedColumns();
    const auto found = confirmed.find(p_chunk.position);
    const std::string bytes = found == confirmed.end() ? p_chunk.Save() : p_chunk.Save(found->second);
    // lastStroke goes along so that whoever loads the chunk can tell which strokes it already
    // contains.
    SFSManager::handlerWorld().SendExtUpdateTerrainChunk(terrainId, {x, 0, z}, bytes, p_chunk.lastStroke);
}

// Deletes the local changes when the server refuses them. A player who has lost the permission to terraform would otherwise keep changes that nobody
// else sees.
void VoxelTerrainData::EventOnUpdateTerrainChunk(const Table&, const std::string& p_error) {
    // Only this error leads to the deletion; after any other the local files remain for another
    // attempt. The chunks in memory are not touched.
    if (p_error == SFSErrorCode::TERRAFROM_NOT_ALLOW) VoxelTerrainConfig::DeleteUpdatedChunks(terrainId);
}

// ---- Chunks

bool VoxelTerrainData::IsInside(ChunkPosition p_chunk) const {
    return std::min(p_chunk.x, p_chunk.z) >= 0 && std::max(p_chunk.x, p_chunk.z) < terrainChunkLimit();
}

// The map owns the chunk. The result is null where there is none, and a chunk that gets replaced
// at the same place is a different object.
Ref<VoxelTerrainDataChunk> VoxelTerrainData::GetChunkData(ChunkPosition p_chunk) const {
    const auto found = chunks.find(p_chunk);
    return found == chunks.end() ? nullptr : found->second.get();
}

Ref<VoxelTerrainDataChunk> VoxelTerrainData::GetNeighborChunkData(ChunkPosition p_chunk, int p_x, int p_z, bool p_loopTerrainMode) const {
    const int limit = terrainChunkLimit();
    // The remainder of a negative number is negative in C++, hence the second step: with a limit
    // of 64, index -1 becomes -1, then 63, and stays 63. The test for a positive limit prevents a
    // division by zero.
    const auto loop = [&](int p_index) { return p_loopTerrainMode && limit > 0 ? (p_index % limit + limit) % limit : p_index; };
    return GetChunkData({loop(p_chunk.x + p_x), loop(p_chunk.z + p_z)});
}

VoxelTerrainDataChunk& VoxelTerrainData::CreateNewChunkData(ChunkPosition p_chunk, float p_height, int p_material) {
    // Replaces a chunk that is already at this place, which destroys the old one along with its
    // props.
    return *(chunks[p_chunk] = std::make_unique<VoxelTerrainDataChunk>(*this, p_chunk, p_height, p_material));
}

VoxelTerrainDataChunk& VoxelTerrainData::GetBlankChunk(ChunkPosition p_chunk, float p_defaultHeight, int p_defaultMaterial) {
    // A negative height stands for the base height of the terrain.
    const float height = p_defaultHeight < 0 ? baseHeight : p_defaultHeight;
    if (!blankChunk) blankChunk = std::make_unique<VoxelTerrainDataChunk>(*this, p_chunk, height, p_defaultMaterial);
    blankChunk->isBlankChunk = true;
    // There is a single blank chunk, which moves to the place of the latest call. A caller must
    // therefore finish with the reference before asking for another place. Height and material
    // count only for the call that creates it.
    blankChunk->position = p_chunk;
    return *blankChunk;
}

// ---- The ground

const VoxelTerrainDataColumn* VoxelTerrainData::GetColumn(int p_x, int p_z) const {
    // Before the settings are known the size may be 0, which would make the division below fail.
    if (chunkSize <= 0) return nullptr;
    // With chunks of 16 columns, x = 37 lies in chunk 2, and there in column 37 - 32 = 5.
    const ChunkPosition place{p_x / chunkSize, p_z / chunkSize};
    const auto found = chunks.find(place);
    return found == chunks.end() ? nullptr : found->second->GetColumn(p_x - place.x * chunkSize, p_z - place.z * chunkSize);
}

float VoxelTerrainData::GetTerrainHeight(int p_x, int p_z) const {
    const VoxelTerrainDataColumn* column = GetColumn(p_x, p_z);
    return column ? column->maxHeight() : baseHeight;
}

int VoxelTerrainData::GetTerrainTopMaterial(int p_x, int p_z) const {
    const VoxelTerrainDataColumn* column = GetColumn(p_x, p_z);
    return column ? column->GetTopMaterial() : 0;
}

// Interpolates the height within a square of four columns, which is rendered as two triangles.
float VoxelTerrainData::GetTerrainExactHeight(float p_x, float p_z) const {
    const int x = Truncate(p_x), z = Truncate(p_z);
    const float alongX = p_x - static_cast<float>(x), alongZ = p_z - static_cast<float>(z);
    const float near = GetTerrainHeight(x, z), far = GetTerrainHeight(x + 1, z + 1);
    // The diagonal from near to far separates the triangles, and the third corner depends on the
    // side. With near 10, side 12 and far 16, a point at 0.75 along x and 0.5 along z has the
    // height 10 + 0.75 * 2 + 0.5 * 4 = 13.5. On the diagonal both formulas agree, so there is no
    // step.
    if (alongX < alongZ) {
        const float side = GetTerrainHeight(x, z + 1);
        return near + alongZ * (side - near) + alongX * (far - side);
    }
    const float side = GetTerrainHeight(x + 1, z);
    return near + alongX * (side - near) + alongZ * (far - side);
}

float VoxelTerrainData::GetTerrainLowestHeight(float p_x, float p_z) const {
    const int x = Truncate(p_x), z = Truncate(p_z);
    return std::min({GetTerrainHeight(x, z), GetTerrainHeight(x, z + 1), GetTerrainHeight(x + 1, z), GetTerrainHeight(x + 1, z + 1)});
}

bool VoxelTerrainData::IsGroundSolid(const Vector3& p_position) const {
    const VoxelTerrainDataColumn* column = GetColumn(Truncate(p_position.x), Truncate(p_position.z));
    // Where there is no chunk, the ground is solid up to the base height, which matches the flat
    // height that GetTerrainHeight gives there.
    return column ? column->IsGroundSolid(p_position.y) : p_position.y <= baseHeight;
}

// Returns the normal of the ground. At the edge there is a neighbour on one side only, so the difference is doubled.
Vector3 VoxelTerrainData::GetTerrainNormalV3(int p_x, int p_z, int p_radius) const {
    const int last = terrainSize - 1;
    const auto before = [&](int p_place) { return std::max(p_place - p_radius, 0); };
    const auto after = [&](int p_place) { return std::min(p_place + p_radius, last); };
    const auto atEdge = [&](int p_place) { return p_place < 1 || p_place >= last ? 2.f : 1.f; };
    const float alongX = GetTerrainHeight(after(p_x), p_z) - GetTerrainHeight(before(p_x), p_z);
    const float alongZ = GetTerrainHeight(p_x, after(p_z)) - GetTerrainHeight(p_x, before(p_z));
    return Vector3{alongX * atEdge(p_x), 1, alongZ * atEdge(p_z)}.normalized();
}

// The result is in radians. On flat ground the normal points straight up, its y is 1 and the slope
// is 0.
float VoxelTerrainData::GetTerrainSlope(int p_x, int p_z, int p_radius) const { return std::acos(GetTerrainNormalV3(p_x, p_z, p_radius).y); }

float VoxelTerrainData::GetTerrainMaxHeight() const {
    // Starting from 0 means that the result is not negative, and that a terrain without chunks
    // gives 0.
    float highest = 0;
    for (const auto& [place, chunk] : chunks) highest = std::max(highest, chunk->maxHeight());
    return highest;
}

void VoxelTerrainData::ReloadAllChunksMinMaxHeight() {
    for (const auto& [place, chunk] : chunks) chunk->ReloadMinMaxHeight();
}

// ---- Props

void VoxelTerrainData::AddPropToData(const Vector3& p_position, const Shared<WorldPropInfo>& p_prop, bool p_calculatePropLocalPosition,
                                     bool p_addToGlobal) {
    if (!p_prop) return;
    if (p_addToGlobal) {
        // Global props keep their position in the world, and GetChunkGlobalProps relies on that to
        // assign them to chunks.
        p_prop->position = p_position;
        return props->AddProp(p_prop);
    }
    const ChunkPosition place = VoxelTerrainConfig::GetChunkPosition(p_position, chunkSize);
    const auto chunk = GetChunkData(place);
    // Without a chunk to hold it, the prop is not stored.
    if (!chunk) return;
    // Props of a chunk are stored relative to it. A caller that passes false must have set such a
    // position already.
    if (p_calculatePropLocalPosition) p_prop->position = VoxelTerrainConfig::GetChunkDataPosition(p_position, place, chunkSize);
    chunk->props.AddProp(p_prop);
}

bool VoxelTerrainData::RemovePropInData(const Vector3& p_position, const Shared<WorldPropInfo>& p_prop) {
    if (props->RemoveProp(p_prop)) return true;
    // The chunk is found through p_position, which must therefore be the place in the world and
    // not the relative position in the prop.
    const auto chunk = GetChunkData(VoxelTerrainConfig::GetChunkPosition(p_position, chunkSize));
    return chunk && chunk->props.RemoveProp(p_prop);
}

void VoxelTerrainData::ClearAllProps(WorldPropType p_type) {
    // The global list takes precedence: while it holds any prop, the lists of the chunks are left
    // as they are.
    if (!props->list().empty()) return props->ClearAllProps(p_type);
    for (const auto& [place, chunk] : chunks) chunk->props.ClearAllProps(p_type);
}

void VoxelTerrainData::ClearAllPropsContainData(const std::string& p_text) {
    if (!props->list().empty()) return props->ClearAllPropsContainData(p_text);
    for (const auto& [place, chunk] : chunks) chunk->props.ClearAllPropsContainData(p_text);
}

VoxelTerrainProps::List VoxelTerrainData::GetChunkGlobalProps(ChunkPosition p_chunk) {
    VoxelTerrainProps::List found = props->list();
    // Filters a copy of the list, so the global props stay complete, but its entries are the same
    // shared objects.
    std::erase_if(found, [&](const auto& p_prop) { return VoxelTerrainConfig::GetChunkPosition(p_prop->position, chunkSize) != p_chunk; });
    return found;
}

}  // namespace game
