#pragma once

#include <string>

#include "game/net/handlers/SFSHandler.h"

namespace game {

class GameEventDAO;

enum class GameEventRepeatType;

// Timed events: requests them, and lets moderators start and end them. Times are in milliseconds.
class SFSHandlerGameEvent : public SFSHandler {
public:
    using SFSHandler::SFSHandler;

    void SendExtGetEvents();
    void SendExtTriggerEvent(const std::string& p_eventId, int p_notifyTimeMs, int p_durationMs);
    void SendExtEndEvent(const std::string& p_eventId);
    void SendExtAddEventSchedule(const std::string& p_eventId, GameEventRepeatType p_repeatType, int p_repeatCount, int p_durationMs);

    void OnReceiveGameEvents(const Table& p_reply, const std::string& p_error);
    void OnReceiveTriggerEvent(const Table& p_reply, const std::string& p_error);
    void OnReceiveEndEvent(const Table& p_reply, const std::string& p_error);
    Shared<GameEventDAO> ProcessTriggerEventData(const Table& p_event);  // null if the event is unknown or over
};

}  // namespace game
