// Timed game events.

#include "server/Command.h"

namespace server {

// The records "event" have the id, the times "st" and "et" in milliseconds since 1970 and, if the game does not know it, what it is.
static Table GetEvents(Call& p_call) {
    const std::int64_t now = Now();
    Value::List events;
    for (auto& [id, event] : p_call.storage.List("event"))
        if (event.Get<std::int64_t>("et") > now) events.push_back(std::move(event));
    return {{"d", events}};
}
COMMAND("event.getEvents", GetEvents)

}  // namespace server
