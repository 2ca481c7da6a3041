#include "game/net/handlers/SFSHandlerGameEvent.h"

#include "game/net/SFSCommand.h"
#include "game/net/SFServer.h"

namespace game {

void SFSHandlerGameEvent::SendExtGetEvents() { sfserver.handlerExtension.SendExtension(SFSCommand::EVENT_GET_EVENTS); }

void SFSHandlerGameEvent::SendExtTriggerEvent(const std::string& p_eventId, int p_notifyTimeMs, int p_durationMs) {
    SendExtension(SFSCommand::EVENT_TRIGGER_EVENT, {{"id", p_eventId}, {"d", p_durationMs}, {"nt", p_notifyTimeMs}});
}

void SFSHandlerGameEvent::SendExtEndEvent(const std::string& p_eventId) { SendExtension(SFSCommand::EVENT_END_EVENT, {{"id", p_eventId}}); }

void SFSHandlerGameEvent::SendExtAddEventSchedule(const std::string& p_eventId, GameEventRepeatType p_repeatType, int p_repeatCount,
                                                  int p_durationMs) {
    static constexpr const char* NAMES[] = {"NONE", "TIMER", "HOURLY", "DAILY", "WEEKLY", "MONTHLY", "YEARLY"};
    SendExtension(SFSCommand::EVENT_ADD_EVENT_SCHEDULE,
                  {{"id", p_eventId}, {"d", p_durationMs}, {"rt", NAMES[static_cast<int>(p_repeatType)]}, {"rc", p_repeatCount}});
}

}  // namespace game
