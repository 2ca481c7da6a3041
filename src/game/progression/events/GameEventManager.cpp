/*
 * Keeps the descriptions of events by id and a list of the live events, and moves the latter
 * through their states. LoadGameEvent puts an event in the list, CheckGameEvents activates and
 * ends it by the clock, and PlayGameEvent and CompleteGameEvent are the steps in between. These
 * steps ignore an event that is not in the state they start from, and dispatch after the change,
 * so that listeners see the new state. Experience events also add a boost to ProgressionManager
 * when loaded and remove it when ended.
 */
#include "game/progression/events/GameEventManager.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "engine/data/Find.h"
#include "engine/data/Names.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/resources/Assets.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/net/SFSVariable.h"
#include "game/progression/ProgressionManager.h"

namespace game {

REGISTER(GameEventManagerProcess)

void GameEventManager::Initialise() {
    if (std::exchange(isInited, true)) return;
    DbLog::Log("===== INITIALISE GameEventManager =====");
    for (const Shared<GameEventVO>& description : Assets::FindAll<GameEventVO>("Data/GameEventVO")) AddEventVO(description);
    SceneObject& driver = SceneObject::Make("GameEventManager");
    driver.isKept = true;
    driver.Add<GameEventManagerProcess>();
}

// Each pass shortens the list, because EndGameEvent erases the event it is given. Listeners get
// END_GAME_EVENT for each of them.
void GameEventManager::Clear() {
    while (hasGameEvent()) EndGameEvent(gameEvents.back());
}

// ---- Descriptions

void GameEventManager::AddEventVO(const Shared<GameEventVO>& p_description) {
    // A later description with the same id replaces the earlier one, so a custom event can take
    // the place of one from the assets.
    if (p_description) gameEventVOs[p_description->id] = p_description;
}

static GameEventType ParseGameEventType(const std::string& p_name) {
    using enum GameEventType;
    // The comparison is exact: "QUEST" gives QUEST, but "quest" or an unknown name gives NONE.
    for (const auto& [name, type] : {std::pair("MINIGAME", MINIGAME), {"QUEST", QUEST}, {"EXP", EXP}})
        if (p_name == name) return type;
    return NONE;
}

Shared<GameEventVO> GameEventManager::AddCustomEventVO(const Table& p_description) {
    // The id is the key under which the description is stored, so a table without one is refused.
    if (!p_description.Has(Key::ID)) return nullptr;
    const auto description = std::make_shared<GameEventVO>();
    description->id = p_description.Get<std::string>(Key::ID);
    description->displayName = p_description.Get<std::string>(Key::NAME);
    description->type = ParseGameEventType(p_description.Get<std::string>(Key::EVENT_TYPE));
    description->shortDescription = p_description.Get<std::string>(Key::SHORT_DESCRIPTION);
    description->fullDescription = p_description.Get<std::string>(Key::DESCRIPTION);
    description->eventScript = p_description.Get<std::string>(Key::SCRIPT);
    AddEventVO(description);
    return description;
}

// Asks first, since the square brackets would insert an empty entry for an unknown id.
Shared<GameEventVO> GameEventManager::GetEventVO(const std::string& p_id) { return HasEventVO(p_id) ? gameEventVOs[p_id] : nullptr; }

// ---- Live events

Shared<GameEventDAO> GameEventManager::GetGameEvent(const std::string& p_id) {
    return FindWhere(gameEvents, [&](const auto& p_event) { return p_event->gameEventId == p_id; });
}

bool GameEventManager::HasGameEvent(const Shared<GameEventDAO>& p_event) { return Contains(gameEvents, p_event); }

Shared<GameEventDAO> GameEventManager::GetRunningEvent(const Shared<MinigameVO>& p_game) {
    // The description can be used unchecked, because LoadGameEvent lets no event without one into
    // the list. A null game matches a running event that has no minigame.
    for (const Shared<GameEventDAO>& event : gameEvents)
        if (event->isRunning() && event->gameEventVO->minigameVO == p_game) return event;
    return nullptr;
}

Shared<GameEventDAO> GameEventManager::GetPriorityEvent() {
    // Reorders the list itself, by keys compared from left to right. False sorts before true, so
    // ended events and then experience events go back; the negated status puts higher values
    // first. Among equals the earlier end wins, then the earlier start: of two quests with the
    // same status that end at 300 and 500, the first is returned. Events equal in all keys keep
    // their order.
    std::ranges::stable_sort(gameEvents, {}, [](const Shared<GameEventDAO>& p_event) {
        return std::tuple(p_event->status == GameEventStatus::END, p_event->isExpEvent(), -static_cast<int>(p_event->status), p_event->localEndTime,
                          p_event->localStartTime);
    });
    return hasGameEvent() ? gameEvents.front() : nullptr;
}

static std::string DescribeGameEvent(const char* p_step, const GameEventDAO& p_event) {
    return Text(p_step, " Game Event: ", p_event.user, " / eventVO: ", p_event.gameEventId);
}

void GameEventManager::LoadGameEvent(const Shared<GameEventDAO>& p_event) {
    // Compares the objects and not their ids, so another object with the same id would be added as
    // a second event.
    if (!p_event || HasGameEvent(p_event)) return;
    const double start = p_event->localStartTime, end = p_event->localEndTime;
    DbLog::Log(Text(DescribeGameEvent("Load", *p_event), " / startTime: ", start, " / endTime: ", end, " / duration: ", end - start,
                    " / status: ", NameOf(p_event->status)));
    const Shared<GameEventVO>& description = p_event->gameEventVO;
    // Leaves before the boost and the list are touched, as both they and the other methods read
    // the description.
    if (!description) return DbLog::LogError("Load null event: " + p_event->gameEventId);
    if (p_event->isExpEvent())
        ProgressionManager::AddBoostExp(description->id, description->expMultiplier, start, end, description->shortDescription);
    // The event is in the list before the dispatch, so that listeners can already find it.
    gameEvents.push_back(p_event);
    EventManager::DispatchEvent(LOAD_GAME_EVENT, p_event);
}

void GameEventManager::ActiveGameEvent(const Shared<GameEventDAO>& p_event) {
    // CheckGameEvents calls this at every check once the start time has passed; the test makes the
    // repeated calls do nothing.
    if (!p_event || p_event->status != GameEventStatus::UPCOMING) return;
    DbLog::Log(DescribeGameEvent("Active", *p_event));
    if (p_event->isExpEvent()) ProgressionManager::ReloadBoostExp(true);
    p_event->SetStatus(GameEventStatus::ONGOING);
    EventManager::DispatchEvent(ACTIVE_GAME_EVENT, p_event);
}

void GameEventManager::PlayGameEvent(const Shared<GameEventDAO>& p_event) {
    if (!p_event || p_event->status != GameEventStatus::ONGOING) return;
    DbLog::Log(DescribeGameEvent("Play", *p_event));
    p_event->SetStatus(GameEventStatus::PLAYING);
    EventManager::DispatchEvent(PLAY_GAME_EVENT, p_event);
}

void GameEventManager::CompleteGameEvent(const Shared<GameEventDAO>& p_event) {
    if (!p_event || p_event->status != GameEventStatus::PLAYING) return;
    DbLog::Log(DescribeGameEvent("Complete", *p_event));
    // The event remains in the list after this, until EndGameEvent removes it.
    p_event->SetCompleted();
    EventManager::DispatchEvent(COMPLETE_GAME_EVENT, p_event);
}

// Takes its pointer by value: Clear passes an element of the list, and a reference to it would no
// longer be valid after the erase.
void GameEventManager::EndGameEvent(Shared<GameEventDAO> p_event) {
    constexpr float CLOCK_ERROR = 1;  // seconds
    if (!p_event) return;
    DbLog::Log(DescribeGameEvent("End", *p_event));
    // Erased before the dispatch, so a listener that asks for the priority event does not get this
    // one again.
    std::erase(gameEvents, p_event);
    p_event->SetStatus(GameEventStatus::END);
    EventManager::DispatchEvent(END_GAME_EVENT, p_event);
    if (p_event->isExpEvent()) ProgressionManager::RemoveBoostExp(p_event->gameEventVO->id, CLOCK_ERROR);
}

// Updates the status of all events. It iterates over a copy, since ended events are removed from the list, and listeners may sort it.
void GameEventManager::CheckGameEvents() {
    for (const Shared<GameEventDAO>& event : std::vector(gameEvents)) {
        // The end time itself counts as over. A running event from 100 to 200 reaches the second
        // test at 199, where ActiveGameEvent ignores it unless it is still upcoming, and is ended
        // at 200.
        if (event->isRunning() && Clock::realTime() >= event->localEndTime) EndGameEvent(event);
        else if (Clock::realTime() >= event->localStartTime) ActiveGameEvent(event);
    }
}

}  // namespace game
