// Quests and loot with the real server, and the resulting balance.
#include <gmock/gmock.h>

#include "engine/data/Json.h"
#include "engine/resources/Assets.h"
#include "game/data/PendingRewards.h"
#include "game/data/PlayerInventory.h"
#include "game/net/SFSEventId.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/progression/loot/LootManager.h"
#include "game/progression/loot/LootTriggers.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/progression/quests/QuestManager.h"
#include "game/world/ui/status/WorldHUDBalanceInfoPanel.h"
#include "server/Quests.h"
#include "support/RealmSession.h"

namespace game::quests_test {

// Fixture that compares what the client shows with what the server has stored, after quests and
// loot have changed both.
class QuestsTest : public RealmSession {
protected:
    static std::vector<std::string> ActiveIds() {
        std::vector<std::string> ids;
        for (const Shared<QuestVO>& quest : QuestManager::activeQuests) ids.push_back(quest->id);
        return ids;
    }
    static std::string Balance() { return Text(PlayerManager::playerData()->coins, " coins, ", PlayerManager::playerData()->exp, " XP"); }
    // Asks the server for the player's data and returns the client's balance once the answer is
    // in. The answer may change that balance, so callers store Balance() before they call this.
    std::string ServerBalance() {
        SFSManager::handlerExtension().SendExtension(SFSCommand::PLAYER_GET_DATA);
        RunUntilAnswered(SFSCommand::PLAYER_GET_DATA);
        return Balance();
    }
    // Returns when the server has answered the claim, which is before the client credits the drop.
    void DropLoot() {
        LootManager::SetLootAtLocation(ann().object().position(), "spider_1");
        RunUntilAnswered(SFSCommand::PROCESS_REWARD_LOOTING);
    }
    void EnterAndCollectTheDailyGift() {
        Enter();
        // A gift that did not appear ends this helper here, before the dialog is reached through
        // the manager's instance.
        ASSERT_TRUE(RunUntil([] { return NotificationDialogManager::isShowing(); }));
        NotificationDialogManager::instance->notificationDailyReward->OnUIClickCollect();
    }
};

TEST_F(QuestsTest, OneUpdateCompletesEveryQuestThatItFinishes) {
    // "Five" has a task that requires 0 eggs and so is done from the start. "Both" hangs on "Five"
    // and can finish only through it. "Later" needs level 2 and "Off" is disabled, so neither
    // becomes active.
    Assets::Parse("Test/Quests", R"({
        "Five": { "QuestVO": { "tasks": { "tasks": [{ "data": "Food_Cake", "require": 5 }, { "data": "Food_Egg", "require": 0 }] } } },
        "Four": { "QuestVO": { "tasks": { "tasks": [{ "data": "Food_Cake", "require": 4 }] } } },
        "Both": { "QuestVO": { "tasks": { "tasks": [{ "type": "TRACK_QUEST", "data": "Five" }] },
                               "reward": { "rewards": [{ "type": "UNLOCK", "data": "Moon" }] } } },
        "Later": { "QuestVO": { "requirePlayerLevel": 2 } },
        "Off": { "QuestVO": { "isDefault": true, "isDisabled": true } } })");
    for (const auto& quest : Assets::FindAll<QuestVO>("Test/Quests")) QuestManager::AddQuest(quest);
    QuestManager::RecheckQuests();
    EXPECT_THAT(ActiveIds(), testing::ElementsAre("QuestPizza", "Five", "Four", "Both"));

    PlayerManager::inventory().SetItem("Food_Cake", 2);
    // The progress is the mean of the two tasks: 2 of 5 cakes and the finished egg task give (0.4
    // + 1) / 2 = 0.7.
    EXPECT_DOUBLE_EQ(QuestManager::GetQuestVO("Five")->progress(), 0.7);
    int completed = 0, answered = 0;
    EventListeners listeners;
    listeners.Add(QuestManager::EVENT_QUEST_COMPLETE, [&](const Shared<QuestVO>&, bool) { ++completed; });
    listeners.Add(AnswerTo(SFSCommand::PROCESS_QUEST_COMPLETE), [&](const Table&, const std::string&) { ++answered; });
    // Five cakes finish "Four" and "Five" at once, and the end of "Five" finishes "Both" within
    // the same update.
    PlayerManager::inventory().SetItem("Food_Cake", 5);
    Settle();
    EXPECT_EQ(answered, 3);
    EXPECT_EQ(completed, 3) << "the server knows none of them, and a refusal is no confirmation";
    EXPECT_THAT(ActiveIds(), testing::ElementsAre("QuestPizza"));
    EXPECT_TRUE(PlayerManager::trackData().HasUnlock("Moon", 1));
}

// The client and the server read the quest records separately, and must agree on each of them.
TEST_F(QuestsTest, TheServerConfirmsTheWholeLineAtTheLoginAfterItsTasks) {
    // Fills the task counters directly in the server's storage. Those that start with "Quest|" are
    // left out, so they have to come from the completion of the quests themselves.
    server.server->EditStorage([](server::Storage& p_storage) {
        server::Profile profile(p_storage, "ann");
        for (const auto& [id, quest] : server::Quest::All())
            for (const server::Quest::Task& task : quest.tasks)
                if (!task.counter.starts_with("Quest|")) profile.SetCounter(task.counter, task.require);
        profile.Write();
    });
    // Called for its effect: the client receives the new counters with the answer.
    ServerBalance();
    // One quest may open the next, so there are as many rounds as quests, enough for a line in
    // which each round completes just one.
    for (std::size_t round = 0; round < QuestManager::quests.size(); ++round) Settle();
    EXPECT_EQ(QuestManager::GetQuestsHasStatus({QuestStatus::COMPLETED}), QuestManager::quests);

    // Credits what still waits to be shown; without this the client's balance would lag behind the
    // server's.
    PendingRewards::CreditAll();
    const std::string shown = Balance();
    EXPECT_EQ(shown, ServerBalance());
    EXPECT_EQ(QuestManager::GetQuestsHasStatus({QuestStatus::COMPLETED}), QuestManager::quests) << "as rebuilt from the server's counters";
    for (const char* realm : {"WorldForest", "WorldDesert", "WorldArctic", "WorldOcean"}) EXPECT_TRUE(PlayerManager::trackData().HasUnlock(realm, 1));
}

// Catches a misspelt name in the data: loot entries without an item are passed over, and a
// TRACK_EVENT task has to name a room record.
TEST_F(QuestsTest, EveryPlaceAndItemThatQuestsAndLootNameExists) {
    const Table tables = ParseJson(Files::Read("assets/Loot.json")).As<Table>();
    for (const auto& [area, table] : tables)
        for (const Table& entry : tables.Get<std::vector<Table>>(area))
            EXPECT_TRUE(!entry.Has("item") || ItemManager::GetItem(entry.Get<std::string>("item"))) << area;
    for (const Shared<QuestVO>& quest : QuestManager::quests) {
        for (const QuestRewardItem& reward : quest->reward.rewards) EXPECT_TRUE(reward.type != RewardType::ITEM || reward.GetItem()) << quest->id;
        for (const QuestTaskItem& task : quest->tasks.tasks)
            EXPECT_TRUE(task.type != QuestTaskType::TRACK_EVENT || Assets::Find<WorldRoomVO>("Data/WorldRoomVO/" + task.data)) << task.data;
    }
}

TEST_F(QuestsTest, ADropIsClaimedOnceAndCreditedWhenItsFlightEnds) {
    // The gift is taken first, so that its credit cannot fall between the two balances compared
    // below.
    EnterAndCollectTheDailyGift();
    const std::string before = Balance();
    DropLoot();
    EXPECT_EQ(Balance(), before);
    // Ten seconds let the flight end, and the credit comes with it.
    RunFrames(100, 0.1f);
    EXPECT_FALSE(SceneObject::FindFirst<LootWorldTrigger>());
    EXPECT_TRUE(SceneObject::FindFirst<WorldHUDBalanceInfoPanel>()) << "the balance stays on screen";
    const std::string after = Balance();
    EXPECT_NE(after, before);
    EXPECT_EQ(after, ServerBalance());
}

TEST_F(QuestsTest, LootIsKeptWhenTheRealmIsLeftDuringItsFlight) {
    EnterAndCollectTheDailyGift();
    DropLoot();
    // No frame has run since the claim was answered, so the drop is still under way when the realm
    // goes.
    world().CallDestroy();
    const std::string shown = Balance();
    EXPECT_EQ(shown, ServerBalance());
}

TEST_F(QuestsTest, ATotalFromTheServerDoesNotCountWaitingRewardsTwice) {
    Enter();
    ASSERT_TRUE(RunUntil([] { return NotificationDialogManager::isShowing(); }));
    DropLoot();
    // Spending coins makes the server answer while the gift and the drop still wait on the client.
    // Crediting them afterwards must not add them to a total that already holds them.
    SFSManager::handlerExtension().SendExtension(SFSCommand::PLAYER_USE_COIN, {{"cn", 10}});
    RunUntilAnswered(SFSCommand::PLAYER_USE_COIN);
    NotificationDialogManager::instance->notificationDailyReward->OnUIClickCollect();
    RunFrames(100, 0.02f);
    const std::string shown = Balance();
    EXPECT_EQ(shown, ServerBalance());
}

}  // namespace game::quests_test
