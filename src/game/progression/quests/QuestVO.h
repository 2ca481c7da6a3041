#pragma once

#include <string>
#include <vector>

#include "engine/maths/Vector.h"
#include "engine/ui/SpriteLook.h"
#include "game/data/RewardItemDAO.h"

namespace game {

class MinigameVO;
class QuestVO;
class WorldRoomVO;

enum class QuestStatus { NONE, UNLOCKED, STARTED, COMPLETED };

// The value that a task requires: an item in the inventory, a counter by its full key, or a counter of one kind (see PlayerTrackData).
enum class QuestTaskType { INVENTORY, TRACK_DATA, TRACK_COLLECT, TRACK_UNLOCK, TRACK_EVENT, TRACK_GAME, TRACK_QUEST, TRACK_REWARD };

// Texts are localisation keys, or the texts themselves.
struct QuestDisplayInfoVO {
    EXPOSE(QuestDisplayInfoVO, void, header, subHeader, shortName, content, imageSprite, image, warningMessage, isShowComplete, completeMessage)
public:
    std::string header, subHeader, shortName, content;
    SpriteName imageSprite;
    std::string image;           // the path of a picture
    std::string warningMessage;  // tells players how to unlock what this quest unlocks
    bool isShowComplete = false;
    std::string completeMessage;
};

struct QuestTaskItem {
    EXPOSE(QuestTaskItem, void, id, name, description, type, data, require)
public:
    std::string id, name, description;
    QuestTaskType type = QuestTaskType::INVENTORY;
    std::string data;  // the id of the item or counter
    double require = 1;
    const QuestVO* quest = nullptr;

    double collected() const;  // the local player's amount
    double progress() const { return isComplete() ? 1 : collected() / require; }
    bool isComplete() const { return require == 0 || collected() >= require; }
};

struct QuestTasksVO {
    EXPOSE(QuestTasksVO, void, tasks)
public:
    std::vector<QuestTaskItem> tasks;

    bool hasTasks() const { return !tasks.empty(); }
    double progress() const;  // the mean of all tasks, from 0 to 1
    bool isComplete() const;
};

struct QuestRewardItem {
    EXPOSE(QuestRewardItem, void, type, data, amount)
public:
    RewardType type = RewardType::ITEM;
    std::string data;  // the id of the item or unlock, or the key of the counter
    double amount = 1;

    Shared<ItemVO> GetItem() const { return type == RewardType::ITEM ? ItemManager::GetItem(data) : nullptr; }
    Shared<RewardItemDAO> ToRewardItemDAO() const;
};

struct QuestRewardsVO {
    EXPOSE(QuestRewardsVO, void, message, rewards)
public:
    std::string message;
    std::vector<QuestRewardItem> rewards;

    bool HasUnlock(const std::string& p_data) const;
    bool HasUnlockType() const;
};

// A quest of Data/QuestVO, with its status for the local player. The server reads the same records to verify completed quests and grant their
// rewards.
class QuestVO : public Asset {
    EXPOSE(QuestVO, Asset, isDisabled, isDefault, displayInfo, reward, requirePlayerLevel, requireTasks, tasks, nextQuests, targetWorld, targetGame,
           showInWorlds, isHideWhenComplete, isShowInMap, mapPosition)
public:
    QuestStatus status = QuestStatus::NONE;
    bool isDisabled = false;  // not added to the catalogue
    bool isDefault = false;   // unlocked without conditions
    QuestDisplayInfoVO displayInfo;
    QuestRewardsVO reward;
    int requirePlayerLevel = 0;
    QuestTasksVO requireTasks;  // conditions to unlock it
    QuestTasksVO tasks;
    std::vector<Shared<QuestVO>> nextQuests;  // can be unlocked when the server confirms this one
    Shared<WorldRoomVO> targetWorld;
    Shared<MinigameVO> targetGame;
    std::vector<Shared<WorldRoomVO>> showInWorlds;  // empty: all
    bool isHideWhenComplete = false, isShowInMap = false;
    Vector3 mapPosition;

    void Init() override;

    bool isUnlocked() const { return status != QuestStatus::NONE; }
    bool isStarted() const { return status >= QuestStatus::STARTED; }
    bool isCompleted() const { return status == QuestStatus::COMPLETED; }
    double progress() const;  // from 0 to 1
    bool isRequireTasksComplete() const { return isCompleted() || requireTasks.isComplete(); }
    bool isTasksComplete() const { return isCompleted() || tasks.isComplete(); }
    bool isHasReward() const { return !reward.rewards.empty(); }

    bool CheckUnlockConditions() const;
    bool HasRewardUnlock(const std::string& p_data) const { return !p_data.empty() && reward.HasUnlock(p_data); }
    bool HasRewardUnlockType() const { return reward.HasUnlockType(); }
    bool IsShowInWorld(const std::string& p_worldId) const;

    // The status only increases until it is reset.
    void SetUnlockQuest() { status = std::max(status, QuestStatus::UNLOCKED); }
    void SetStartQuest() { status = std::max(status, QuestStatus::STARTED); }
    void SetCompleted() { status = QuestStatus::COMPLETED; }
    void ResetStatus() { status = QuestStatus::NONE; }
};

}  // namespace game
