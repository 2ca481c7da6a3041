/*
 * Turns the game's quest records into tasks and rewards, and checks them against a player's
 * profile. Each task is reduced to an item to count or a counter to read, so that one comparison
 * serves all types. The quests are read once and shared, and no progress is kept in them: it is
 * worked out from the profile at each call. Visits to realms feed the counters that such tasks
 * read.
 */
#include "server/Quests.h"

#include <algorithm>

#include "engine/data/Names.h"
#include "server/JsonFiles.h"
#include "server/Keys.h"

namespace server {

static Quest::Task ReadQuestTask(const Table& p_task) {
    static const std::map<std::string, const char*> PREFIXES{{"TRACK_DATA", ""},         {"TRACK_COLLECT", "Collect|"}, {"TRACK_UNLOCK", "Unlock|"},
                                                             {"TRACK_EVENT", "Event|"},  {"TRACK_GAME", "Game|"},       {"TRACK_QUEST", "Quest|"},
                                                             {"TRACK_REWARD", "Reward|"}};
    // A task without a type counts items in the inventory.
    const std::string type = p_task.Get("type", std::string("INVENTORY")), data = p_task.Get<std::string>("data");
    const double require = p_task.Get("require", 1.0);
    // Exactly one of item and counter is filled, which IsDone relies on. A "TRACK_GAME" task with
    // the data "Race" reads the counter "Game|Race".
    return type == "INVENTORY" ? Quest::Task{data, "", require} : Quest::Task{"", FindType(PREFIXES, type) + data, require};
}

static std::vector<Quest::Task> ReadQuestTasks(const Table& p_quest, const char* p_field) {
    std::vector<Quest::Task> tasks;
    // A quest without this field gets an empty list, which AreTasksDone takes as done.
    for (const Table& task : p_quest.Get(p_field, Table()).Get("tasks", std::vector<Table>())) tasks.push_back(ReadQuestTask(task));
    return tasks;
}

static std::vector<Reward> ReadQuestRewards(const Table& p_quest) {
    std::vector<Reward> rewards;
    for (const Table& reward : p_quest.Get("reward", Table()).Get("rewards", std::vector<Table>()))
        rewards.push_back(
            {ValueOf<Reward::Type>(reward.Get("type", std::string("ITEM"))), reward.Get("amount", 1.0), reward.Get<std::string>("data")});
    return rewards;
}

static std::map<std::string, Quest> ReadQuests() {
    std::map<std::string, Quest> quests;
    ForEachRecord("assets/Records/Data/QuestVO.json", [&quests](const std::string& p_id, const Table& p_record) {
        const Table& quest = p_record.Get<Table>("QuestVO");
        // Leaves only the function for this record; the reading goes on with the next one.
        if (quest.Get("isDisabled", false)) return;
        quests[p_id] = {quest.Get("isDefault", false), quest.Get("requirePlayerLevel", 0), ReadQuestTasks(quest, "requireTasks"),
                        ReadQuestTasks(quest, "tasks"), ReadQuestRewards(quest)};
    });
    return quests;
}

const std::map<std::string, Quest>& Quest::All() {
    // Read at the first call and not changed afterwards, so references to quests stay valid.
    static const auto quests = ReadQuests();
    return quests;
}

bool Quest::Task::IsDone(const Profile& p_profile) const {
    // More than required is fine, too: with a require of 3, holding 2 is not enough, but 3 or 5
    // are.
    return (item.empty() ? p_profile.GetCounter(counter) : p_profile.CountItem(item)) >= require;
}

static bool AreTasksDone(const std::vector<Quest::Task>& p_tasks, const Profile& p_profile) {
    // True for an empty list, so a quest without required tasks depends on the level alone.
    return std::ranges::all_of(p_tasks, [&](const Quest::Task& p_task) { return p_task.IsDone(p_profile); });
}

bool Quest::IsUnlocked(const Profile& p_profile) const {
    // A default quest is unlocked whatever the player's level and the required tasks.
    return isDefault || (p_profile.gameData.Get<int>(Key::LEVEL) >= requirePlayerLevel && AreTasksDone(requireTasks, p_profile));
}

bool Quest::IsDone(const Profile& p_profile) const { return AreTasksDone(tasks, p_profile); }

// ---- Visits

std::string RealmIdOf(const Zone& p_zone, const Room& p_room) {
    // Has to come before the search by name, as the realms of players share this id and are not
    // looked up among the shipped ones.
    if (!p_room.isOpenToAll && p_room.settings.groupId == "realms") return "WorldPlayerRealm";
    for (const auto& [id, realm] : p_zone.shippedRealms)
        if (realm.Get<std::string>("room") == p_room.settings.name) return id;
    return "";
}

void CountVisit(const Call& p_call, const std::string& p_realm) {
    if (p_realm.empty()) return;
    const std::string key = "Event|" + p_realm;
    Profile profile(p_call.storage, p_call.player.name);
    // Only a counter at 0 is increased, so further visits give nothing. It goes through
    // GiveRewards as a reward, rather than directly through AddToCounter.
    if (profile.GetCounter(key) == 0) GiveRewards(p_call, profile, {Reward::Counter(key)});
}

}  // namespace server
