// Telemetry: session times, analytics counters and crash reports.

#include "server/Command.h"

namespace server {

// Stores the telemetry of a session. Each record includes the earlier ones of the same session, so only the latest is kept. The session token is
// removed.
static void TrackSession(Call& p_call) {
    Table session = p_call.params;
    session.Remove("s");
    p_call.storage.Write("session", p_call.player.name, session);
}
COMMAND(SFSCommand::TRACK_SESSION, TrackSession)

static void CountAnalytics(Call& p_call) {
    constexpr std::size_t MAX_NAMES = 200, LONGEST_NAME = 100;
    const auto& name = p_call.params.Get<std::string>(Key::NAME);
    Table counters = p_call.storage.Read("analytics", p_call.player.name);
    if (name.size() > LONGEST_NAME || (!counters.Has(name) && counters.size() >= MAX_NAMES)) throw Refusal(SFSErrorCode::INVALID_DATA);
    counters[name] = counters.Get<std::int64_t>(name, 0) + 1;
    p_call.storage.Write("analytics", p_call.player.name, counters);
}
COMMAND(SFSCommand::TRACK_ANALYTICS, CountAnalytics)

static void KeepCrash(Call& p_call) {
    Table report = p_call.params;
    report.Remove(Key::SESSION);
    p_call.storage.Write("crash", p_call.player.name, report);
}
COMMAND(SFSCommand::TRACK_CRASH, KeepCrash, .longest = 256 << 10)

}  // namespace server
