// Timed events, from the server's announcement to their panels.
#include <gmock/gmock.h>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/net/handlers/SFSHandlerGameEvent.h"
#include "game/progression/ProgressionManager.h"
#include "game/progression/events/GameEventManager.h"
#include "game/world/ui/quests/WorldHUDGameEventPanel.h"
#include "game/world/ui/quests/WorldQuestsPanel.h"
#include "server/Command.h"
#include "support/GameSession.h"
#include "support/Make.h"

namespace game::game_events_test {

using Manager = GameEventManager;

// Fixture that notes the manager's announcements in heard, one text per call, so that a test can
// compare their order as well as their number.
class GameEventsTest : public GameSession {
protected:
    GameEventsTest() {
        Manager::Initialise();
        // Cuts the id's text down to one word: the part before its first underscore, less the
        // first four characters, which leaves LOAD, ACTIVE or END.
        for (const auto& id : {Manager::LOAD_GAME_EVENT, Manager::ACTIVE_GAME_EVENT, Manager::END_GAME_EVENT})
            listeners.Add(id, [this, id](const Shared<GameEventDAO>& p_event) {
                heard.push_back(Text(Split(id.text, "_").front().substr(4), " ", p_event->gameEventId));
            });
    }

    // Loads an event with the given start and end, in seconds from now.
    static Shared<GameEventDAO> Load(const std::string& p_id, float p_start, float p_end) {
        const auto event = GameEventDAO::GetNewDAO();
        event->SetGameEvent(p_id);
        event->SetTimer(Clock::realTime() + p_start, Clock::realTime() + p_end);
        event->SetStatus(GameEventStatus::NONE);
        Manager::LoadGameEvent(event);
        return event;
    }
    // Moves the clock in half-second frames, so whatever falls between two frames is noticed at
    // the later one.
    static void Wait(int p_seconds) { RunFrames(p_seconds * 2, 0.5f); }

    std::vector<std::string> heard;
    // Declared after heard and so destroyed before it, because the callbacks write to heard.
    EventListeners listeners;
};

TEST_F(GameEventsTest, OnlyKnownEventsThatAreNotOverAreListedEachOnce) {
    Login();
    const std::int64_t now = server::Now();
    const auto run = [&](const char* p_id, int p_start, int p_end) {
        // The message counts in milliseconds, hence the factor: -500 becomes 500,000 ms before
        // now.
        return Table{{"id", p_id}, {"st", now + p_start * 1000}, {"et", now + p_end * 1000}};
    };
    Table custom = run("Party", 500, 900);
    custom["ev"] = Table{{"id", "Party"}, {"n", "Big party"}, {"t", "QUEST"}};
    SFSHandlerGameEvent& handler = SFSManager::handlerGameEvent();
    // One event runs, one ended 500 seconds ago, one has an id without any record, and Party
    // starts later. This yields LOAD and ACTIVE for the first, LOAD alone for Party and nothing
    // for the other two.
    handler.OnReceiveGameEvents(
        {{"d", Value::List{run("EventLuckyFinds", -500, 500), run("EventDoubleExp", -900, -500), run("Unknown", 0, 500), custom}}}, "");
    custom["status"] = 1;
    // Party is already listed by now. The two triggers together add one END and one LOAD, so the
    // old entry goes before the new one comes.
    handler.OnReceiveTriggerEvent(custom, "");
    custom["status"] = 2;
    handler.OnReceiveTriggerEvent(custom, "");
    handler.OnReceiveEndEvent({{"id", "EventLuckyFinds"}, {"status", 2}}, "");

    EXPECT_THAT(heard, testing::ElementsAre("LOAD EventLuckyFinds", "ACTIVE EventLuckyFinds", "LOAD Party", "END Party", "LOAD Party",
                                            "END EventLuckyFinds"));
    EXPECT_EQ(Manager::GetPriorityEvent()->gameEventVO->displayName, "Big party");
}

TEST_F(GameEventsTest, TheClockStartsAndEndsSeveralInOneFrameWithTheirBoosts) {
    // With frames at 0.5 and 1.0 seconds, a start at 0.9 falls due for both events in the second
    // frame, and the end at 2.9 in the frame at 3.0.
    Load("EventDoubleExp", 0.9f, 2.9f);
    Load("EventLuckyFinds", 0.9f, 2.9f);
    EXPECT_FALSE(ProgressionManager::boostExpData());
    Wait(1);
    EXPECT_EQ(ProgressionManager::boostExpData()->expMultiplier, 2);
    Wait(2);
    EXPECT_THAT(heard, testing::ElementsAre("LOAD EventDoubleExp", "LOAD EventLuckyFinds", "ACTIVE EventDoubleExp", "ACTIVE EventLuckyFinds",
                                            "END EventDoubleExp", "END EventLuckyFinds"));
    EXPECT_FALSE(Manager::hasGameEvent());
}

TEST_F(GameEventsTest, ThePanelCountsDownTheMostImportantEventAndThenTheNext) {
    auto& panel = Make<WorldQuestsPanel>(R"({ "use": "UI/Quests/EventCard", "WorldQuestsPanel": { "handleSpecificEvent": false } })");
    const auto shown = [&] {
        return panel.container->isActive() ? Text(panel.eventName->text, " ", panel.eventTimer->text, " ", panel.bgPanel->spriteName) : "";
    };
    Wait(1);
    EXPECT_EQ(shown(), "");
    Load("EventDoubleExp", -5, 3735.2f);
    // Before the start the panel counts down to the start, so 2.2 reads as 2 seconds; afterwards
    // it counts to the end, and 9.2 - 3 reads as 6.
    Load("EventLuckyFinds", 2.2f, 9.2f);
    EXPECT_EQ(shown(), "Lucky Finds 0:00:02 Panel_Time") << "experience events come last";
    Wait(3);
    EXPECT_EQ(shown(), "Lucky Finds 0:00:06 Panel_Time_Green");
    Wait(7);
    // Ten seconds after loading, 3735.2 - 10 leaves 3725 whole seconds, which is 1 hour, 2 minutes
    // and 5 seconds.
    EXPECT_EQ(shown(), "Double XP 1:02:05 Panel_Time_Green");
}

TEST_F(GameEventsTest, AnEventCanBeJoinedOnlyWhileItRuns) {
    auto& panel = Make<WorldQuestsPanelSelect>(R"({
        "WorldQuestsPanelSelect": { "container": "Card", "bgPanel": "Card", "button": "Card", "eventName": "Name", "eventTimer": "Timer" },
        "/Card": { "use": "UI/Common/Row", "/Name": { "Label": {} }, "/Timer": { "Label": {} } } })");
    const auto state = [&] { return Text(panel.eventName->text, " ", panel.container->Get<TouchArea>()->enabled ? "on" : "off"); };
    Wait(1);
    // The three checks fall at 0, 1 and 2 seconds: before the start at 0.2, between it and the end
    // at 1.2, and after that.
    Load("EventLuckyFinds", 0.2f, 1.2f);
    EXPECT_EQ(state(), "Starts In... off");
    Wait(1);
    EXPECT_EQ(state(), "Join Now... on");
    Wait(1);
    EXPECT_EQ(state(), "Closed off");
}

TEST_F(GameEventsTest, TheHUDTellsOfRunningEventsAndIgnoresClicksWhileLocked) {
    auto& panel = Make<WorldHUDGameEventPanel>(R"({ "use": "UI/HUD/GameEventPanel" })");
    panel.Init();
    const auto event = Load("EventLuckyFinds", 0.2f, 5);
    EXPECT_FALSE(panel.isShow());
    Wait(1);
    auto& item = *panel.eventNotificationPanel->GetAllInChildren<WorldHUDGameEventNotificationItem>().at(0);
    EXPECT_EQ(item.description->text, "Lucky Finds has started");
    auto& nextRealm = Make<WorldHUDGameEventPanel>(R"({ "use": "UI/HUD/GameEventPanel" })");
    nextRealm.Init();
    EXPECT_TRUE(nextRealm.eventNotificationPanel->GetAllInChildren<WorldHUDGameEventNotificationItem>().empty()) << "it has been told";
    // The locked pass comes first; after a click that opened the entry panel, the locked case
    // could no longer be told apart.
    for (const bool isLocked : {true, false}) {
        panel.LockControl(isLocked);
        item.OnUIClickThis();
        EXPECT_EQ(panel.eventEntryPanel->isActive(), !isLocked);
    }
    Manager::CompleteGameEvent(event);
    EXPECT_FALSE(panel.eventSuccessPanel->isActive()) << "it is not being played";
    Manager::PlayGameEvent(event);
    Manager::CompleteGameEvent(event);
    EXPECT_TRUE(panel.eventSuccessPanel->isActive());
    panel.Init();
    EXPECT_FALSE(panel.eventSuccessPanel->isActive()) << "it has been told";
    Wait(5);
    EXPECT_FALSE(panel.isShow());
}

TEST_F(GameEventsTest, TheHUDTellsOfACompletedEventUntilThePlayerHasReadIt) {
    auto& panel = Make<WorldHUDGameEventPanel>(R"({ "use": "UI/HUD/GameEventPanel" })");
    panel.Init();
    const auto event = Load("EventEggHunt", 0, 3);
    Wait(1);
    Manager::PlayGameEvent(event);
    Manager::CompleteGameEvent(event);
    // The event is over at 3 seconds and leaves the manager, yet the success panel has to outlast
    // it until the player closes it.
    Wait(5);
    EXPECT_FALSE(Manager::hasGameEvent());
    EXPECT_TRUE(panel.eventSuccessPanel->isActive());
    panel.OnUIClickCloseSuccessPanel();
    EXPECT_FALSE(panel.eventSuccessPanel->isActive());
}

}  // namespace game::game_events_test
