/*
 * Builds the quest list of the map screen. Each reload empties the container and makes one row for
 * each quest that shows in the current room, the active ones before the completed ones. A row
 * turns the tasks and the rewards of its quest into two lines of marked-up text. Enabling the
 * panel reloads it, and so do a completed quest and new track data.
 */
#include "game/world/ui/quests/WorldQuestListPanel.h"

#include "engine/object/Register.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Sprite.h"
#include "game/core/LocalizationManager.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/progression/quests/QuestManager.h"
#include "game/world/map/WorldMapTeleporterPanel.h"

namespace game {

REGISTER(WorldQuestItemUI)
REGISTER(WorldQuestListPanel)

static std::string DescribeQuestTask(const QuestTaskItem& p_task) {
    const std::string name = LocalizationManager::GetText(p_task.name);
    // Once the quest is completed, its tasks are all ticked, whatever their own counts say.
    if (p_task.quest->isCompleted() || p_task.isComplete()) return Text("[187F4F]<sprite=checkbox-marked-circle> ", name, "[-]");
    // A task that requires 5 with 2 collected ends in " (2 of 5)"; one that requires a single
    // thing gets no count.
    const std::string count = p_task.require > 1 ? Text(" (", p_task.collected(), " of ", p_task.require, ")") : "";
    return Text("<sprite=checkbox-blank-circle-outline> ", name, count);
}

static std::string DescribeQuestReward(const QuestRewardItem& p_reward) {
    switch (p_reward.type) {
        case RewardType::COIN: return Text("<sprite=Coin> ", p_reward.amount);
        case RewardType::EXP: return Text(p_reward.amount, " XP");
        case RewardType::ITEM: return "<sprite=gift> " + p_reward.GetItem()->displayName;
        case RewardType::UNLOCK: return "<sprite=key-variant> Atlas";
        // The empty text tells SetQuest to skip the reward, so that no separator is added for it.
        default: return "";
    }
}

void WorldQuestItemUI::SetQuest(const QuestVO& p_quest) {
    object().name = p_quest.id;
    icon->spriteName = p_quest.displayInfo.imageSprite;
    completeMark->SetActive(p_quest.isCompleted());
    lblHeader->text = LocalizationManager::GetText(p_quest.displayInfo.header);
    lblContent->text = LocalizationManager::GetText(p_quest.displayInfo.content);  // its markup counts, as it is the game's own
    std::string tasks, rewards;
    for (const QuestTaskItem& task : p_quest.tasks.tasks) tasks += (tasks.empty() ? "" : "     ") + DescribeQuestTask(task);
    for (const QuestRewardItem& reward : p_quest.reward.rewards)
        if (const std::string line = DescribeQuestReward(reward); !line.empty()) rewards += (rewards.empty() ? "" : "     ") + line;
    lblTasks->text = tasks;
    lblRewards->text = p_quest.isCompleted() ? "Done" : rewards;
}

void WorldQuestListPanel::AddEvents() { ReloadOn({QuestManager::EVENT_QUEST_COMPLETE, PlayerManager::EVENT_UPDATE_TRACK_DATA}); }

// A tap on a quest leads to the map, whose pins say where it goes on.
void WorldQuestListPanel::AddRow(const Shared<QuestVO>& p_quest) {
    WorldQuestItemUI& row = *Templates::Instantiate<WorldQuestItemUI>("UI/Quests/QuestRow", *container);
    row.SetQuest(*p_quest);
    // The handler holds its own reference to the quest, so the tap still has one to show if the
    // lists change meanwhile. Outside the map screen the tap does nothing.
    row.object().Get<TouchArea>()->EventClick.Add({this, [this, p_quest] {
                                                       if (const auto map = object().GetInParents<WorldMapTeleporterPanel>()) map->ShowQuest(p_quest);
                                                   }});
}

void WorldQuestListPanel::Reload() {
    const Shared<WorldRoomVO> room = WorldRoomManager::currentRoom;
    const QuestManager::Quests completed = QuestManager::GetQuestsHasStatus({QuestStatus::COMPLETED});
    container->DestroyChildren();
    // Without a current room the list stays empty. Completed quests that hide themselves get no
    // row either.
    for (const QuestManager::Quests& quests : {QuestManager::activeQuests, completed})
        for (const Shared<QuestVO>& quest : quests)
            if (room && quest->IsShowInWorld(room->id) && !(quest->isCompleted() && quest->isHideWhenComplete)) AddRow(quest);
    // The summary counts the quests of all rooms, hidden ones included, so "3 of 12 done" can
    // stand above fewer than three finished rows.
    lblSummary->text = Text(completed.size(), " of ", QuestManager::quests.size(), " done");
    Arrange(object());
}

}  // namespace game
