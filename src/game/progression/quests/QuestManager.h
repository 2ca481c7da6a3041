#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/core/EventId.h"
#include "game/progression/quests/QuestVO.h"

namespace game {

// The quest catalogue and the local player's progress. It watches the inventory and the counters, completes a quest as soon as its tasks are done,
// and reports it to the server. The server's confirmation brings the rewards and unlocks the next quests.
class QuestManager {
public:
    using Quests = std::vector<Shared<QuestVO>>;

    static constexpr EventId<Shared<QuestVO>> EVENT_QUEST_UNLOCK{"Quest.EVENT_QUEST_UNLOCK"};
    static constexpr EventId<Shared<QuestVO>, bool> EVENT_QUEST_COMPLETE{"Quest.EVENT_QUEST_COMPLETE"};  // whether the server has confirmed it

    static inline Quests quests;        // in load order
    static inline Quests activeQuests;  // started and not completed, newest last

    static void Initialise();
    static void AddQuest(const Shared<QuestVO>& p_quest);
    static void Clear();          // forgets the last player's statuses
    static void RecheckQuests();  // derives all statuses from the player's counters, without events

    static Shared<QuestVO> GetQuestVO(const std::string& p_id);
    static Quests GetQuestsHasStatus(const std::vector<QuestStatus>& p_statuses);
    static Shared<QuestVO> GetQuestUnlockData(const std::string& p_data);  // the first quest that unlocks p_data
    static Shared<QuestVO> GetQuestUnlockWorld(const std::string& p_worldId) { return GetQuestUnlockData(p_worldId); }

    // These functions take the quest by value, since they change the lists that it may come from.
    static void SetQuestUnlock(Shared<QuestVO> p_quest, bool p_autoStart, bool p_throwEventUnlock);
    static void SetQuestStart(Shared<QuestVO> p_quest, bool p_checkComplete);
    static bool CheckCompleteQuest(Shared<QuestVO> p_quest, bool p_triggerComplete);
    static void SetQuestComplete(Shared<QuestVO> p_quest, bool p_notifyServer);
    static void ReceiveQuestComplete(Shared<QuestVO> p_quest);
    static void RecheckAllActiveQuests();

    static void OnGetQuestComplete(const Table& p_reply, const std::string& p_error);

private:
    static void MarkCompleted(const Shared<QuestVO>& p_quest);
    static void AddCounters(const QuestVO& p_quest);

    static inline std::map<std::string, Shared<QuestVO>> questsById;
    static inline bool isInited = false;
};

}  // namespace game
