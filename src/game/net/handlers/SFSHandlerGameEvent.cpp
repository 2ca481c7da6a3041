/*
 * Sends requests about timed events to the server and turns the replies into changes in
 * GameEventManager. The list of events and the reply to a single start take the same path,
 * ProcessTriggerEventData, which builds a GameEventDAO and loads it. The reply to an end goes to
 * the manager directly. No request is remembered here, so a reply has to carry the id of its
 * event.
 */
#include "game/net/handlers/SFSHandlerGameEvent.h"

#include "engine/data/Names.h"
#include "engine/object/Clock.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/SFServer.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/progression/events/GameEventManager.h"

namespace game {

void SFSHandlerGameEvent::SendExtGetEvents() { sfserver.handlerExtension->SendExtension(SFSCommand::EVENT_GET_EVENTS); }

void SFSHandlerGameEvent::SendExtTriggerEvent(const std::string& p_eventId, int p_notifyTimeMs, int p_durationMs) {
    SendExtension(SFSCommand::EVENT_TRIGGER_EVENT, {{Key::ID, p_eventId}, {Key::DURATION, p_durationMs}, {Key::NOTIFY_TIME, p_notifyTimeMs}});
}

void SFSHandlerGameEvent::SendExtEndEvent(const std::string& p_eventId) { SendExtension(SFSCommand::EVENT_END_EVENT, {{Key::ID, p_eventId}}); }

void SFSHandlerGameEvent::SendExtAddEventSchedule(const std::string& p_eventId, GameEventRepeatType p_repeatType, int p_repeatCount,
                                                  int p_durationMs) {
    SendExtension(
        SFSCommand::EVENT_ADD_EVENT_SCHEDULE,
        {{Key::ID, p_eventId}, {Key::DURATION, p_durationMs}, {Key::REPEAT_TYPE, NameOf(p_repeatType)}, {Key::REPEAT_COUNT, p_repeatCount}});
}

// ---- Responses

static bool IsEventChangeDone(const Table& p_reply, const std::string& p_error) {
    // The absence of an error is not enough: the status must also report a change. A reply without
    // a status reads as 0.
    return p_error.empty() && p_reply.Get(Key::STATUS, 0) == SFSStatus::IS_EVENT_CHANGED;
}

void SFSHandlerGameEvent::OnReceiveGameEvents(const Table& p_reply, const std::string& p_error) {
    if (!p_error.empty()) return;
    for (const Value& event : p_reply.Get(Key::DATA, Value::List()))
        if (!event.isAbsent()) ProcessTriggerEventData(event.As<Table>());
}

void SFSHandlerGameEvent::OnReceiveTriggerEvent(const Table& p_reply, const std::string& p_error) {
    if (IsEventChangeDone(p_reply, p_error)) ProcessTriggerEventData(p_reply);
}

void SFSHandlerGameEvent::OnReceiveEndEvent(const Table& p_reply, const std::string& p_error) {
    if (IsEventChangeDone(p_reply, p_error)) GameEventManager::EndGameEvent(p_reply.Get<std::string>(Key::ID));
}

// Adds a run of an event that the server has announced. The server has one run of an event at a time, so a new one replaces the one that is listed.
Shared<GameEventDAO> SFSHandlerGameEvent::ProcessTriggerEventData(const Table& p_event) {
    const std::string id = p_event.Get<std::string>(Key::ID);
    if (id.empty()) return nullptr;
    // An id that the manager does not know is described by the reply itself, under Key::EVENT.
    const auto description =
        GameEventManager::HasEventVO(id) ? GameEventManager::GetEventVO(id) : GameEventManager::AddCustomEventVO(p_event.Get(Key::EVENT, Table()));
    const double start = SFSManager::ToLocalTime(p_event.Get<std::int64_t>(Key::START_TIMER)),
                 end = SFSManager::ToLocalTime(p_event.Get<std::int64_t>(Key::END_TIMER));
    // Both times are on the local clock by now. With start 100 and end 160, a run is dropped from
    // 160 on, listed and activated at 120, and listed as upcoming at 90.
    if (!description || end <= Clock::realTime()) return nullptr;

    const Shared<GameEventDAO> event = GameEventDAO::GetNewDAO();
    event->SetGameEvent(id, description);
    event->SetTimer(start, end);
    event->SetStatus(GameEventStatus::UPCOMING);
    // Comes after the checks, so that an outdated reply does not end the listed run, and before
    // the loading, since both runs have the same id.
    GameEventManager::EndGameEvent(id);
    GameEventManager::LoadGameEvent(event);
    if (start <= Clock::realTime()) GameEventManager::ActiveGameEvent(event);
    return event;
}

}  // namespace game
