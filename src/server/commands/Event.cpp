// Timed game events.

#include "server/Command.h"

namespace server {

// The runs are listed anew for each request. Without any, the answer contains an empty list.
static Table GetEvents(Call& p_call) {
    Value::List events;
    for (const EventRun& run : p_call.zone.events.ListRuns(p_call.storage)) events.push_back(run.ToTable());
    return {{Key::DATA, events}};
}
COMMAND(SFSCommand::EVENT_GET_EVENTS, GetEvents)

}  // namespace server
