/*
 * Collects what the player does in one static session and sends it to the server as a single
 * table. The Track and Complete methods start and stop timers, the Update methods count single
 * events, and OnFrame advances the timers and sends a record at intervals. Nothing is cleared
 * after sending, so each record holds the whole totals and replaces the one before. Since the
 * session lives outside the component, the totals outlast it; only a login to another server
 * resets them.
 */
#include "game/net/GameSessionManager.h"

#include <map>
#include <vector>

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/core/StorageManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerExtension.h"

namespace game {

REGISTER(GameSessionManager)

namespace {

// The count and duration of one activity of a kind: one room, one minigame, one emoticon.
struct Entry {
    std::string id;
    int count = 0;
    int seconds = -1;  // below 0: not measured
};

struct Timer {
    float seconds = 0;
    bool isRunning = false;

    // Also discards the seconds of the previous activity, so that one has to be completed first if
    // its time is to count.
    void Start() { *this = {0, true}; }
};

struct Room {
    std::string id;
    bool isPlayerRealm = false, isInterior = false, isSpace = false;
};

// The totals since the first login, by the keys of the record.
struct Session {
    std::string server, token;  // empty before the first login; nothing is measured until then
    double timerUpdateSession = -1;

    std::map<std::string, std::vector<Entry>, std::less<>> groups;
    std::map<std::string, int, std::less<>> counters;
    std::map<std::string, double, std::less<>> times{{"st", 0}};
    std::map<std::string, std::vector<std::string>, std::less<>> quests;
    std::string lastTeleport;

    // Only the room timer is emptied into the totals at every record. The other three get there
    // when their activity is completed.
    Timer roomTimer, minigameTimer, buildTimer, terraformTimer;
    Room currentRoom;
    std::string currentMiniGame;
};

Session session;

enum class Counting { NO, YES };

// Finds the entry of this id in the group, or appends one, so the entries stay in the order of
// their first use. An empty id is ignored.
void UpdateGroup(const char* p_key, const std::string& p_id, Counting p_counting = Counting::YES, float p_seconds = 0) {
    if (p_id.empty()) return;
    std::vector<Entry>& group = session.groups[p_key];
    auto entry = std::ranges::find_if(group, [&](const Entry& p_entry) { return p_entry.id == p_id; });
    if (entry == group.end()) entry = group.insert(group.end(), {p_id});
    if (p_counting == Counting::YES) ++entry->count;
    // The maximum turns the -1 of an unmeasured entry into 0 before adding: 12.7 seconds on a new
    // entry give 12. A time of 0 leaves the entry unmeasured.
    if (p_seconds > 0) entry->seconds = static_cast<int>(static_cast<float>(std::max(0, entry->seconds)) + p_seconds);
}

void UpdateRoom(Counting p_counting) {
    const Room& room = session.currentRoom;
    // The first match decides: an interior inside a player's realm is filed under "ro" and "it",
    // not under the realm.
    const auto [group, total] = room.isInterior      ? std::pair("ro", "it")
                                : room.isSpace       ? std::pair("rs", "sp")
                                : room.isPlayerRealm ? std::pair("rp", "pt")
                                                     : std::pair("re", "rt");
    UpdateGroup(group, room.id, p_counting, session.roomTimer.seconds);
    session.times[total] += session.roomTimer.seconds;
    if (room.isInterior) ++session.counters["eb"];
    // These seconds are now in the totals; left in the timer, they would be added again at the
    // next record.
    session.roomTimer.seconds = 0;
}

// Ends an activity. Returns false if it was too short to count.
bool Complete(Timer& p_timer, float p_leastSeconds, const char* p_counter, const char* p_total) {
    // The seconds stay in the timer, because CompleteMinigameSession still reads them afterwards.
    // Complete an activity once per start, or its time is added twice.
    p_timer.isRunning = false;
    // The limit itself counts: with a limit of 10, a game of 9.9 seconds leaves no trace and one
    // of 10 is recorded.
    if (p_timer.seconds < p_leastSeconds) return false;
    ++session.counters[p_counter];
    session.times[p_total] += p_timer.seconds;
    return true;
}

Value ToValue(const std::vector<Entry>& p_entries) {
    Value::List list;
    for (const Entry& entry : p_entries) {
        Table table{{"i", entry.id}};
        // Left out when there is nothing to tell: no count, or a time that was never measured.
        if (entry.count > 0) table["c"] = entry.count;
        if (entry.seconds >= 0) table["t"] = entry.seconds;
        list.push_back(std::move(table));
    }
    return list;
}

}  // namespace

void GameSessionManager::Initialise() {
    // A second manager would advance the same timers twice in every frame.
    if (SceneObject::FindFirst<GameSessionManager>()) return;
    DbLog::Log("===== INITIALISE GameSessionManager =====");
    SceneObject& object = SceneObject::Make("Game Session Manager");
    object.isKept = true;
    object.Add<GameSessionManager>();
}

void GameSessionManager::OnCreate() { EventManager::AddListener(SFSEventId::LOGIN, Call<&GameSessionManager::EventLogin>(this)); }

void GameSessionManager::EventLogin() {
    // Without a token there has been no real login yet, so events counted before it are kept. The
    // reset also empties the token, and measuring pauses until a valid one arrives.
    if (!session.token.empty() && session.server != StorageManager::server) session = {};  // the totals belong to another server
    session.server = StorageManager::server;
    const std::string& token = SFSManager::token();
    if (!token.empty() && token != SFServer::NO_TOKEN) session.token = token;  // the temporary login of a registration has none
}

void GameSessionManager::OnFrame() {
    if (session.token.empty()) return;
    session.times["st"] += Clock::delta();
    // The last update starts at -1, so the first record is due once the clock passes 119 seconds,
    // or in the first frame after a login later than that.
    if (Clock::realTime() - session.timerUpdateSession > RECORD_TIME) {
        session.timerUpdateSession = Clock::realTime();
        // Moves the time of the current room into the totals before they are sent, without
        // counting another visit.
        UpdateRoom(Counting::NO);
        SaveSession();
    }
    for (Timer* timer : {&session.roomTimer, &session.minigameTimer, &session.buildTimer, &session.terraformTimer})
        if (timer->isRunning) timer->seconds += Clock::delta();
}

void GameSessionManager::CallDestroy() {
    if (!isOn()) return;  // it has been called already
    DbLog::Log("Game Session Manager call Destroy!");
    if (!session.token.empty()) {
        // Has to come before the last record, or the time of activities still running would be
        // missing from it.
        CompleteAllSessions();
        SaveSession();
    }
    object().Destroy();
}

void GameSessionManager::CompleteAllSessions() {
    if (session.roomTimer.isRunning) CompleteRoomSession();
    if (session.minigameTimer.isRunning) CompleteMinigameSession();
    if (session.buildTimer.isRunning) CompleteBuilderSession();
    if (session.terraformTimer.isRunning) CompleteTerraformingSession();
}

Table GameSessionManager::record() {
    // Times, counters, groups and quests share one flat table, so a new key must differ from those
    // in all the other maps, or one value would overwrite the other.
    Table record{{"s", session.token}};
    for (const auto& [key, seconds] : session.times) record[key] = static_cast<float>(seconds);
    for (const auto& [key, count] : session.counters) record[key] = count;
    for (const auto& [key, entries] : session.groups) record[key] = ToValue(entries);
    for (const auto& [key, ids] : session.quests) record[key] = Value::List(ids.begin(), ids.end());
    if (!session.lastTeleport.empty()) record["tl"] = session.lastTeleport;
    return record;
}

void GameSessionManager::SaveSession() {
    // Without a connection the record is skipped, but its totals remain and go out with the next
    // one.
    if (SFSManager::sfserver) SFSManager::handlerExtension().SendExtension(SFSCommand::TRACK_SESSION, record());
}

void GameSessionManager::TrackRoomSession(const std::string& p_roomId, bool p_isPlayerRealm, std::string_view p_roomType) {
    if (p_roomId.empty() || p_roomType.empty()) return;
    session.currentRoom = {p_roomId, p_isPlayerRealm, p_roomType == "INTERIOR", p_roomType == "SPACE"};
    session.roomTimer.Start();
    // Counts the visit at once. The timer has just been set to 0, so the time follows with later
    // records or with CompleteRoomSession.
    UpdateRoom(Counting::YES);
}

void GameSessionManager::CompleteRoomSession() {
    session.roomTimer.isRunning = false;
    // The visit was counted on entry, so only the remaining seconds are added.
    UpdateRoom(Counting::NO);
}

void GameSessionManager::TrackMinigameSession(const std::string& p_gameId) {
    if (p_gameId.empty()) return;
    session.currentMiniGame = p_gameId;
    session.minigameTimer.Start();
}

void GameSessionManager::CompleteMinigameSession() {
    // A game that was too short is left out of both the totals and its own entry.
    if (Complete(session.minigameTimer, 10, "mc", "mt")) UpdateGroup("mg", session.currentMiniGame, Counting::YES, session.minigameTimer.seconds);
}

void GameSessionManager::TrackBuilderSession() { session.buildTimer.Start(); }
void GameSessionManager::CompleteBuilderSession() { Complete(session.buildTimer, 10, "bc", "bt"); }
void GameSessionManager::TrackTerraformingSession() { session.terraformTimer.Start(); }
void GameSessionManager::CompleteTerraformingSession() { Complete(session.terraformTimer, 5, "tc", "tt"); }

void GameSessionManager::TrackQuest(const std::string& p_questId, bool p_isCompleted) {
    // Every call adds the id again, so a quest started twice is listed twice.
    session.quests[p_isCompleted ? "qc" : "qs"].push_back(p_questId);
}

void GameSessionManager::TrackPetActions(const std::string& p_actionId, const std::string& p_petName, bool p_isDrone) {
    UpdateGroup(p_isDrone ? "da" : "pa", p_actionId);
    // Only pets are also counted by name; a drone leaves just its action.
    if (!p_isDrone) UpdateGroup("ds", p_petName);
}

// These counts do not wait for a login: what happens before the first one is sent with the first
// record after it.
void GameSessionManager::UpdateActionsData(const std::string& p_id) { UpdateGroup("ac", p_id); }
void GameSessionManager::UpdateGesturesData(const std::string& p_id) { UpdateGroup("ge", p_id); }
void GameSessionManager::UpdateEmoticonsData(const std::string& p_id) { UpdateGroup("em", p_id); }
void GameSessionManager::UpdateThumbsUpData(const std::string& p_id) { UpdateGroup("tu", p_id); }
void GameSessionManager::UpdateThumbsDownData(const std::string& p_id) { UpdateGroup("td", p_id); }
void GameSessionManager::UpdateChatData() { ++session.counters["cc"]; }
void GameSessionManager::UpdateHelpScreenData() { ++session.counters["hs"]; }
void GameSessionManager::UpdateHelpVideoData() { ++session.counters["hv"]; }

void GameSessionManager::UpdateTeleportData(const std::string& p_destination) {
    // Only the latest destination is kept, and an empty one does not erase it.
    if (!p_destination.empty()) session.lastTeleport = p_destination;
}

}  // namespace game
