/*
 * Moves quests from unlocked through started to completed, and keeps activeQuests in step.
 * Initialise() loads the catalogue and subscribes to PlayerManager, whose counter and inventory
 * events recheck the active quests. Completion has two halves: SetQuestComplete() acts locally and
 * notifies the server, while ReceiveQuestComplete() handles the confirmation by announcing items
 * and coins and unlocking the quests that follow. RecheckQuests() instead rebuilds the statuses
 * from the player's counters, so it needs both the catalogue and the player's data to be loaded.
 */
#include "game/progression/quests/QuestManager.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/data/Find.h"
#include "engine/resources/Assets.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/GameSessionManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/progression/notifications/NotificationDialogManager.h"

namespace game {

void QuestManager::Initialise() {
    // A second call does nothing, since it would register the listeners twice.
    if (std::exchange(isInited, true)) return;
    DbLog::Log("===== INITIALISE QuestManager =====");
    const Quests records = Assets::FindAll<QuestVO>("Data/QuestVO");
    for (const Shared<QuestVO>& quest : records) AddQuest(quest);
    DbLog::Log(Text("Num Quests: ", records.size()));
    EventManager::AddListener(PlayerManager::EVENT_UPDATE_TRACK_DATA, Call<&RecheckAllActiveQuests>());
    EventManager::AddListener(PlayerManager::EVENT_INVENTORY_ITEM_UPDATE, Call<&RecheckAllActiveQuests>());
}

void QuestManager::AddQuest(const Shared<QuestVO>& p_quest) {
    // The first quest with an id wins, and later duplicates are ignored. The emplace has to stay
    // the last condition, because it already adds to the map: a disabled quest must not become
    // findable by its id.
    if (p_quest && !p_quest->isDisabled && questsById.emplace(p_quest->id, p_quest).second) quests.push_back(p_quest);
}

void QuestManager::Clear() {
    // The catalogue itself stays. The list of active quests and the statuses are reset together,
    // as they describe the same progress.
    activeQuests.clear();
    for (const Shared<QuestVO>& quest : quests) quest->ResetStatus();
}

void QuestManager::RecheckQuests() {
    Clear();
    // The first pass restores what the counters already know, even if a quest no longer meets its
    // unlock conditions. The second pass adds the quests whose conditions are met now.
    for (const Shared<QuestVO>& quest : quests) {
        if (PlayerManager::trackData().CompleteQuest(quest->id)) quest->SetCompleted();
        else if (PlayerManager::trackData().HasQuest(quest->id)) SetQuestUnlock(quest, true, false);
    }
    for (const Shared<QuestVO>& quest : quests)
        if (quest->CheckUnlockConditions()) SetQuestUnlock(quest, true, false);
}

// ---- Lookup

Shared<QuestVO> QuestManager::GetQuestVO(const std::string& p_id) { return FindAt(questsById, p_id); }

QuestManager::Quests QuestManager::GetQuestsHasStatus(const std::vector<QuestStatus>& p_statuses) {
    Quests found;
    std::ranges::copy_if(quests, std::back_inserter(found), [&](const auto& p_quest) { return Contains(p_statuses, p_quest->status); });
    return found;
}

Shared<QuestVO> QuestManager::GetQuestUnlockData(const std::string& p_data) {
    return FindWhere(quests, [&](const auto& p_quest) { return p_quest->HasRewardUnlock(p_data); });
}

// ---- Quest states

void QuestManager::SetQuestUnlock(Shared<QuestVO> p_quest, bool p_autoStart, bool p_throwEventUnlock) {
    if (!p_quest || p_quest->isUnlocked()) return;
    DbLog::Log("Unlock quest: " + p_quest->id);
    // The status changes before the event, so listeners already see the quest as unlocked.
    p_quest->SetUnlockQuest();
    if (p_throwEventUnlock) EventManager::DispatchEvent(EVENT_QUEST_UNLOCK, p_quest);
    // The event flag also decides whether a finished quest may complete at once. RecheckQuests()
    // passes false, so restoring a player neither dispatches unlock events nor completes quests.
    if (p_autoStart) SetQuestStart(p_quest, p_throwEventUnlock);
}

void QuestManager::SetQuestStart(Shared<QuestVO> p_quest, bool p_checkComplete) {
    if (!p_quest || p_quest->isCompleted()) return;
    DbLog::Log("Start quest: " + p_quest->id);
    // Removing the quest before adding it avoids a duplicate and moves a quest that is started
    // again to the end, as the newest. For a quest that has already started, nothing else happens.
    std::erase(activeQuests, p_quest);
    activeQuests.push_back(p_quest);
    if (p_quest->isStarted()) return;
    p_quest->SetStartQuest();
    // The tasks may be done before the quest starts, for instance when the items are already in
    // the inventory. Without this check, the quest would wait for the next counter or inventory
    // event.
    if (p_checkComplete) CheckCompleteQuest(p_quest, true);
    GameSessionManager::TrackQuest(p_quest->id, false);
}

// Checks all active quests. It iterates over a copy, since completed quests are removed from the list, and their counters trigger this check again.
void QuestManager::RecheckAllActiveQuests() {
    for (const Shared<QuestVO>& quest : Quests(activeQuests)) CheckCompleteQuest(quest, true);
}

bool QuestManager::CheckCompleteQuest(Shared<QuestVO> p_quest, bool p_triggerComplete) {
    if (!p_quest || !p_quest->isTasksComplete()) return false;
    // The result tells whether the tasks are done, not whether this call has completed the quest.
    // With p_triggerComplete false, it is a mere query.
    if (p_triggerComplete) SetQuestComplete(p_quest, true);
    return true;
}

// Completes a quest. The server is notified before the counters are increased, since these may complete another quest, which the server only accepts
// after this one.
void QuestManager::SetQuestComplete(Shared<QuestVO> p_quest, bool p_notifyServer) {
    // The copy in RecheckAllActiveQuests() can still hold a quest that a nested check has
    // completed. This guard keeps it from being reported and counted a second time.
    if (p_quest->isCompleted()) return;
    DbLog::Log("Complete quest: " + p_quest->id);
    // Marked before the counters change, so the recheck that they trigger no longer finds this
    // quest in activeQuests.
    MarkCompleted(p_quest);
    if (p_notifyServer) SFSManager::handlerExtension().SendExtension(SFSCommand::PROCESS_QUEST_COMPLETE, {{Key::ID, p_quest->id}});
    // Requested before the counters too, so a quest completed by them asks for its dialog after
    // this one.
    if (p_quest->displayInfo.isShowComplete) NotificationDialogManager::AddCompleteQuest(p_quest);
    AddCounters(*p_quest);
    // Here false means that the server has not confirmed yet. If the counters have completed
    // another quest, its event comes before this one.
    EventManager::DispatchEvent(EVENT_QUEST_COMPLETE, p_quest, false);
}

void QuestManager::MarkCompleted(const Shared<QuestVO>& p_quest) {
    p_quest->SetCompleted();
    std::erase(activeQuests, p_quest);
}

void QuestManager::AddCounters(const QuestVO& p_quest) {
    PlayerTrackData& counters = PlayerManager::trackData();
    // This counter is what RecheckQuests() and tasks that depend on other quests read later. Of
    // the rewards, just counters and unlocks are applied here; items and coins wait for the
    // server's confirmation.
    counters.AddQuest(p_quest.id, 1);
    for (const QuestRewardItem& reward : p_quest.reward.rewards) {
        if (reward.type == RewardType::TRACK) counters.Add(reward.data, reward.amount);
        if (reward.type == RewardType::UNLOCK) counters.AddUnlock(reward.data, reward.amount);
    }
}

void QuestManager::OnGetQuestComplete(const Table& p_reply, const std::string& p_error) {
    // After an error the quest keeps its local status, but its items, its coins and the next
    // quests are not released by this reply.
    if (!p_error.empty()) return;
    if (const Shared<QuestVO> quest = GetQuestVO(p_reply.Get<std::string>(Key::ID))) ReceiveQuestComplete(quest);
}

void QuestManager::ReceiveQuestComplete(Shared<QuestVO> p_quest) {
    DbLog::Log("Receive completed quest: " + p_quest->id);
    // Usually a repetition of the local completion. It matters when the confirmation arrives for a
    // quest that is still active here.
    MarkCompleted(p_quest);
    NotificationDialogManager::Rewards shown;
    for (const QuestRewardItem& reward : p_quest->reward.rewards)
        if (reward.type == RewardType::ITEM || reward.type == RewardType::COIN) shown.push_back(reward.ToRewardItemDAO());
    if (!shown.empty()) NotificationDialogManager::AddRewardItems(shown);
    // These unlocks dispatch events and check for completion, so a next quest whose tasks are
    // already done completes and is reported within this loop.
    for (const Shared<QuestVO>& next : p_quest->nextQuests)
        if (next && !next->isDisabled && next->CheckUnlockConditions()) SetQuestUnlock(next, true, true);
    EventManager::DispatchEvent(EVENT_QUEST_COMPLETE, p_quest, true);
    GameSessionManager::TrackQuest(p_quest->id, true);
}

}  // namespace game
