/*
 * Loads realms from the shipped set or from storage, decides who may see and change them, and
 * carries their terraforming strokes from visit to visit. Blocks, chunks and used items are stored
 * under names that contain the generation, so a reset moves on to fresh names. Clear also queues
 * the used items as "returnedItems", which ReturnNextItems works off one entry at a time. Strokes
 * live in the open room; KeepStrokes stores those that a chunk still lacks, and LatestStrokes
 * reads them back while there is no room.
 */
#include "server/Realms.h"

#include <algorithm>
#include <map>
#include <set>

#include "server/Buddies.h"
#include "server/Keys.h"
#include "server/Profile.h"

namespace server {

namespace {
// CUSTOM has no branch of its own in Realm::Allows, so it admits the same players as PRIVATE: the
// owner, and moderators who only want to see the realm.
enum class Permission { NONE = -1, PRIVATE, FRIENDS, CUSTOM, PUBLIC };

int GenerationOf(const Storage& p_storage, const std::string& p_realm) { return p_storage.Read("edition", p_realm).Get("generation", 0); }
}  // namespace

Realm Realm::Find(const Call& p_call, const std::string& p_id) {
    const auto shipped = p_call.zone.shippedRealms.find(p_id);
    // A shipped realm wins over a stored record with the same id. Its generation still comes from
    // storage, and an empty record counts as a missing realm.
    Realm realm{p_id, shipped == p_call.zone.shippedRealms.end() ? p_call.storage.Read("realm", p_id) : shipped->second};
    realm.generation = GenerationOf(p_call.storage, p_id);
    return realm.record.size() > 0 ? realm : throw Refusal(SFSErrorCode::WORLD_INVALID);
}

std::vector<Storage::Record> Realm::ListOf(const Storage& p_storage, const std::string& p_owner) {
    auto realms = p_storage.List("realm", BeginningFor(p_owner));
    // The beginning of an id is ambiguous: "PW_A_" for player A also fits "PW_A_B_1" of player
    // A_B. Only the owner in the record decides.
    std::erase_if(realms, [&](const auto& p_realm) { return p_realm.second.template Get<std::string>(Key::OWNER) != p_owner; });
    return realms;
}

// The order of the checks matters. NONE shuts out even the owner, while the owner passes before
// any check of visibility or relations.
bool Realm::Allows(const Call& p_call, const Player& p_visitor, std::string_view p_permission) const {
    const auto permission = record.Get<Permission>(p_permission, Permission::PRIVATE);
    const std::string owner = record.Get(Key::OWNER, std::string());
    if (permission == Permission::NONE) return false;
    if (owner == p_visitor.name) return true;
    if (p_permission == Key::PERMISSION && p_visitor.right >= Right::MODERATOR) return true;  // they are called for help
    // The inner call asks for PERMISSION itself, so the recursion ends after one level. With
    // PERMISSION at FRIENDS and building at PUBLIC, a stranger still cannot build.
    if (p_permission != Key::PERMISSION && !Allows(p_call, p_visitor, Key::PERMISSION))
        return false;  // a player who cannot see a realm cannot change it
    const auto relation = FindRelation(p_call.storage, owner, p_visitor.name);
    // This comes before the test for PUBLIC, so that a block also holds in a public realm.
    if (relation && relation->isBlocked) return false;
    return permission == Permission::PUBLIC || (permission == Permission::FRIENDS && relation && relation->isAccepted);
}

Room* Realm::FindRoom(const Call& p_call) const { return p_call.zone.FindRoom(record.Get<std::string>("room", std::string(id))); }

void Realm::Clear(Storage& p_storage) {
    // The prefix belongs to the generation that is being cleared. An entry "PW_A_1/Bob" is queued
    // as "Bob/PW_A_1/", and after a later reset as "Bob/PW_A_1#1/", so two resets do not overwrite
    // each other's items.
    const std::string prefix = NameOf("");
    for (const auto& [name, items] : p_storage.List("usedItems", prefix))
        p_storage.Write("returnedItems", Text(name.substr(prefix.size()), "/", prefix), {{"realm", id}, {"items", items}});
    // This must follow the loop above, which still reads "usedItems", and precede the new
    // generation, which changes what NameOf returns. The "strokes" record stays, so stroke numbers
    // go on rising after a reset.
    for (const char* kind : {"block", "terrain", "unsavedStrokes", "vacatedChunk", "usedItems"}) p_storage.Discard(kind, NameOf(""));
    p_storage.Remove("blockCount", id);
    ++generation;
    StartNewEdition(p_storage);
}

// Editions strictly increase even if the clock goes back: with a last edition of 1000, a latest
// run at 1200 and a present time of 900, the next one is 1201. The generation is written along
// with it, which is how the one raised by Clear reaches storage.
void Realm::StartNewEdition(Storage& p_storage) const {
    const std::int64_t last = p_storage.Read("edition", id).Get<std::int64_t>(Key::EDITION, 0);
    const auto runs = p_storage.Read("server", "runs").Get("times", std::vector<std::int64_t>{0});  // later than now if the clock was put back
    p_storage.Write("edition", id, {{Key::EDITION, std::max({Now(), last + 1, runs.back() + 1})}, {"generation", generation}});
    p_storage.RemoveAll("vacatedChunk", NameOf(""));
}

// Adds a terraforming stroke and returns its number. The numbers continue from visit to visit, since the chunks store them. They are reserved in
// blocks of a thousand, so that only every thousandth stroke has to be written.
int Realm::AddStroke(Storage& p_storage, Room& p_room, const std::string& p_text) const {
    constexpr int RESERVED = 1000;
    constexpr std::size_t MAX_COUNT = 5000, LONGEST = 100;
    if (p_text.size() > LONGEST) throw Refusal(SFSErrorCode::INVALID_DATA);
    const int last = LastStroke(p_storage, &p_room);
    // Stroke 1 reserves up to 1000, and stroke 1001 up to 2000. If the room closes after stroke 5,
    // the next one continues from the stored 1000 with 1001; the numbers between are skipped, but
    // none is used twice.
    if (last % RESERVED == 0) p_storage.Write("strokes", id, {{Key::STROKE, last + RESERVED}});
    p_room.strokes.push_back({last + 1, p_text});
    // The check reads stored chunks, so it should be rare. Cutting down to 4000, oldest first,
    // leaves space for a thousand more strokes before it runs again.
    if (p_room.strokes.size() > MAX_COUNT) {
        p_room.strokes = FindUnsavedStrokes(p_storage, p_room);
        while (p_room.strokes.size() > MAX_COUNT - RESERVED) p_room.strokes.pop_front();
    }
    return p_room.lastStroke = last + 1;
}

int Realm::LastStroke(const Storage& p_storage, const Room* p_room) const {
    // A room that has not counted a stroke yet has 0 here. The stored number is the end of the
    // reserved block, so it can be higher than that of the last real stroke.
    return p_room && p_room->lastStroke > 0 ? p_room->lastStroke : p_storage.Read("strokes", id).Get(Key::STROKE, 0);
}

std::deque<Room::Stroke> Realm::LatestStrokes(const Storage& p_storage, const Room* p_room) const {
    if (p_room) return p_room->strokes;
    std::deque<Room::Stroke> strokes;
    for (const Value& stored : p_storage.Read("unsavedStrokes", NameOf("")).Get("strokes", Value::List())) {
        const Table& stroke = stored.As<Table>();
        strokes.push_back({stroke.Get<int>(Key::STROKE), stroke.Get<std::string>(Key::STROKE_TEXT)});
    }
    return strokes;
}

// Returns the names of the chunks below the brush of a stroke.
static std::set<std::string> FindChunks(const Room::Stroke& p_stroke, int p_terrainSize) try {
    std::string form;
    int mode = 0;
    float size = 0, strength = 0, x = 0, y = 0, z = 0;
    ReadFields(p_stroke.text, "|", form, mode, size, strength, x, y, z);
    // Positions beyond the edge count as the outermost column. With 512 columns, the chunk indexes
    // run from 0 to 15.
    const auto chunkAt = [last = static_cast<float>(p_terrainSize - 1)](float p_position) {
        return static_cast<int>(std::clamp(p_position, 0.f, last)) / Realm::CHUNK_SIZE;
    };
    std::set<std::string> names;
    // Takes the chunks under the four corners of the brush. For x = 30, z = 10 and size = 4, they
    // are "0_0_0" and "1_0_0"; the set drops the duplicates.
    for (const float sideX : {x - size, x + size})
        for (const float sideZ : {z - size, z + size}) names.insert(Text(chunkAt(sideX), "_0_", chunkAt(sideZ)));
    return names;
} catch (const DataError&) {
    // Without chunks, FindUnsavedStrokes leaves the stroke out, so it is not stored for the next
    // room either.
    return {};  // clients ignore it, too
}

// Returns the strokes that a stored chunk lacks.
std::deque<Room::Stroke> Realm::FindUnsavedStrokes(const Storage& p_storage, const Room& p_room) const {
    std::map<std::string, int> storedStrokes;  // the last stroke that each stored chunk contains
    const auto isUnsavedIn = [&](const std::string& p_chunk, int p_stroke) {
        const auto [stored, isNew] = storedStrokes.try_emplace(p_chunk);
        // Each chunk is read just once per call. One that was never stored counts as 0, so it
        // lacks every stroke; one stored with 40 contains stroke 40 but lacks 41.
        if (isNew) stored->second = p_storage.Read("terrain", NameOf(p_chunk)).Get(Key::STROKE, 0);
        return stored->second < p_stroke;
    };
    std::deque<Room::Stroke> unsaved;
    for (const Room::Stroke& stroke : p_room.strokes)
        if (std::ranges::any_of(FindChunks(stroke, terrainSize()), [&](const std::string& p_chunk) { return isUnsavedIn(p_chunk, stroke.number); }))
            unsaved.push_back(stroke);
    return unsaved;
}

void Realm::KeepStrokes(Storage& p_storage, const Room& p_room) {
    if (p_room.strokes.empty()) return;
    const std::string& id = p_room.settings.name;
    const Realm realm{id, p_storage.Read("realm", id), GenerationOf(p_storage, id)};
    Value::List unsaved;
    for (const Room::Stroke& stroke : realm.FindUnsavedStrokes(p_storage, p_room))
        unsaved.push_back(Table{{Key::STROKE, stroke.number}, {Key::STROKE_TEXT, stroke.text}});
    // A leftover record would hand out strokes again that the chunks already contain.
    if (unsaved.empty()) p_storage.Remove("unsavedStrokes", realm.NameOf(""));
    else p_storage.Write("unsavedStrokes", realm.NameOf(""), {{"strokes", std::move(unsaved)}});
}

Value::List ReturnItems(Storage& p_storage, const std::string& p_owner, const Table& p_items) {
    Profile profile(p_storage, p_owner);
    Value::List amounts;
    for (const auto& [item, amount] : p_items) amounts.push_back(Table{{Key::ITEM_ID, item}, {Key::AMOUNT, profile.AddItem(item, amount.As<int>())}});
    profile.Write();
    return amounts;
}

bool ReturnNextItems(Storage& p_storage, const Zone& p_zone, const std::string& p_owner) {
    // The slash keeps the entries of "Bobby" out of a search for "Bob".
    const auto waiting = p_storage.List("returnedItems", p_owner.empty() ? "" : p_owner + "/");
    if (waiting.empty()) return false;
    const auto& [name, returned] = waiting.front();
    const std::string owner = name.substr(0, name.find('/'));
    const Value::List amounts = ReturnItems(p_storage, owner, returned.Get<Table>("items"));
    // The entry goes only after the items are in the profile. If returning them throws, it stays
    // in the queue for another attempt.
    p_storage.Remove("returnedItems", name);
    // Only the search for anybody sends a message. A caller who names the owner has to tell the
    // player itself.
    Player* player = p_owner.empty() ? p_zone.FindPlayer(owner) : nullptr;
    if (player) player->Answer(SFSCommand::WORLD_RESET_WORLD, {{Key::USER_WORLD_ID, returned.Get<std::string>("realm")}, {Key::INVENTORY, amounts}});
    return true;
}

void EndUninvitedVisits(const Call& p_call, Player& p_visitor) {
    std::vector<Room*> closed;
    for (const auto& [id, room] : p_call.zone.allRooms()) {
        const std::string& name = room->settings.name;
        // Find throws for a missing realm, which would end the loop halfway, so Has is asked
        // first.
        if (!Zone::IsSeenIn(p_visitor, *room) || !name.starts_with(Realm::ID_PREFIX) || !p_call.storage.Has("realm", name)) continue;
        if (!Realm::Find(p_call, name).Allows(p_call, p_visitor, Key::PERMISSION)) closed.push_back(room.get());
    }
    // Leaving waits until the loop over allRooms is done, since it can change the rooms.
    for (Room* room : closed) {
        p_call.zone.HideIdle(p_visitor, *room);
        p_call.zone.Leave(p_visitor, *room);
    }
}

}  // namespace server
