// What the game and its players report: how long somebody has played, what he has done, crashes, and players who misbehave. For each
// player only the latest of each kind is kept.

#include "server/Command.h"

namespace server {

static void KeepSession(Call& p_call) { p_call.storage.Write("session", p_call.player.name, p_call.params); }
COMMAND("tk.ts", KeepSession)

static void CountAnalytics(Call& p_call) {
    constexpr std::size_t MOST_NAMES = 200, LONGEST_NAME = 100;
    const auto& name = p_call.params.Get<std::string>("n");
    Table counters = p_call.storage.Read("analytics", p_call.player.name);
    if (name.size() > LONGEST_NAME || (!counters.Has(name) && counters.size() >= MOST_NAMES)) throw Refusal(SFSErrorCode::INVALID_DATA);
    counters[name] = counters.Get<std::int64_t>(name, 0) + 1;
    p_call.storage.Write("analytics", p_call.player.name, counters);
}
COMMAND("tk.an", CountAnalytics)

static void KeepCrash(Call& p_call) {
    Table report = p_call.params;
    report.Remove("ss");
    p_call.storage.Write("crash", p_call.player.name, report);
}
COMMAND("tk.cr", KeepCrash, .longest = 256 << 10)

static Table ReportUser(Call& p_call) {
    const auto& name = p_call.params.Get<std::string>("ur");
    p_call.storage.Write("report", Text(name, "/", p_call.player.name), {{"ur", name}, {"rs", p_call.params.Get<int>("rs")}});
    return {{"ur", name}};
}
COMMAND("player.reportUser", ReportUser)

static Table SummonModerator(Call& p_call) {
    const std::string message = Text(p_call.player.name, " asks for help in '", p_call.params.Get<std::string>("rm"), "' because of ",
                                     p_call.params.Get<std::string>("ur"), ".");
    bool isThere = false;
    for (const auto& [id, player] : p_call.zone.allPlayers()) {
        if (player->right < Right::MODERATOR) continue;
        player->Tell(ServerEventType::MODERATOR_MESSAGE, {{"sender", p_call.player.Describe()}, {"message", message}});
        isThere = true;
    }
    return {{"status", isThere}};
}
COMMAND("player.summonMod", SummonModerator)

}  // namespace server
