/*
 * Answers how far a quest is, whether it may be unlocked and what it rewards. Task amounts are
 * read from the player's inventory and counters on each call and are not stored, so results can go
 * down as well as up. QuestTasksVO combines its tasks into one result, and QuestVO keeps two such
 * lists: one for unlocking and one for completing.
 */
#include "game/progression/quests/QuestVO.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomVO.h"
#include "game/minigames/framework/MinigameVO.h"
#include "game/net/SFSVariable.h"

namespace game {

REGISTER(QuestDisplayInfoVO)
REGISTER(QuestTaskItem)
REGISTER(QuestTasksVO)
REGISTER(QuestRewardItem)
REGISTER(QuestRewardsVO)
REGISTER(QuestVO)

// ---- Tasks

double QuestTaskItem::collected() const {
    const PlayerTrackData& counters = PlayerManager::trackData();
    switch (type) {
        case QuestTaskType::INVENTORY: return PlayerManager::inventory().GetItemAmount(data);
        case QuestTaskType::TRACK_DATA: return counters.GetAmount(data);
        case QuestTaskType::TRACK_COLLECT: return counters.GetCollectAmount(data);
        case QuestTaskType::TRACK_UNLOCK: return counters.GetUnlockAmount(data);
        case QuestTaskType::TRACK_EVENT: return counters.GetEventAmount(data);
        case QuestTaskType::TRACK_GAME: return counters.GetGameAmount(data);
        // A completed quest counts as 1, so the task can be treated like one with an amount.
        case QuestTaskType::TRACK_QUEST: return counters.CompleteQuest(data) ? 1 : 0;
        case QuestTaskType::TRACK_REWARD: return counters.GetRewardAmount(data);
    }
    return 0;
}

double QuestTasksVO::progress() const {
    double sum = 0;
    for (const QuestTaskItem& task : tasks) sum += task.progress();
    // The mean gives each task the same weight: tasks at 1 and 0.5 yield 0.75. An empty list
    // counts as done, which also avoids dividing by zero and agrees with isComplete().
    return hasTasks() ? sum / static_cast<double>(tasks.size()) : 1;
}

bool QuestTasksVO::isComplete() const { return std::ranges::all_of(tasks, &QuestTaskItem::isComplete); }

// ---- Rewards

Shared<RewardItemDAO> QuestRewardItem::ToRewardItemDAO() const {
    return RewardItemDAO::Generate(Table{{Key::TYPE, type}, {Key::AMOUNT, amount}, {Key::ITEM_ID, data}});
}

bool QuestRewardsVO::HasUnlock(const std::string& p_data) const {
    return std::ranges::any_of(rewards, [&](const auto& p_reward) { return p_reward.type == RewardType::UNLOCK && p_reward.data == p_data; });
}

bool QuestRewardsVO::HasUnlockType() const { return Contains(rewards, RewardType::UNLOCK, &QuestRewardItem::type); }

// ---- The quest

void QuestVO::Init() {
    // Gives the tasks of both lists their way back to the quest. A task added later lacks it until
    // Init() runs again.
    for (QuestTasksVO* list : {&requireTasks, &tasks})
        for (QuestTaskItem& task : list->tasks) task.quest = this;
}

double QuestVO::progress() const {
    // Checked first, because the live amounts may have dropped since completion, for example when
    // collected items were used up.
    if (isCompleted()) return 1;
    // A quest without tasks shows 0 until it is completed, unlike QuestTasksVO::progress(), which
    // returns 1 for an empty list.
    return tasks.hasTasks() ? tasks.progress() : 0;
}

bool QuestVO::CheckUnlockConditions() const {
    // A default quest skips both conditions. Otherwise, reaching the level exactly is enough:
    // level 5 satisfies a requirement of 5.
    return isDefault || (PlayerManager::playerData()->level >= requirePlayerLevel && isRequireTasksComplete());
}

bool QuestVO::IsShowInWorld(const std::string& p_worldId) const {
    if (p_worldId.empty()) return false;
    // An empty list means every world, while an empty id is rejected above even then. Null entries
    // in the list are skipped.
    return showInWorlds.empty() || std::ranges::any_of(showInWorlds, [&](const auto& p_world) { return p_world && p_world->id == p_worldId; });
}

}  // namespace game
