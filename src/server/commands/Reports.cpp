// What players report of each other.

#include "server/Command.h"

namespace server {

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
