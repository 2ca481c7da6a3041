// Abuse reports, and calls for a moderator.

#include <algorithm>

#include "server/Accounts.h"
#include "server/Command.h"

namespace server {

static Table ReportUser(Call& p_call) {
    const auto& name = p_call.params.Get<std::string>("ur");
    const auto account = Account::Find(p_call.storage, name);
    if (!account) throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
    constexpr int REASONS = 4;
    const int reason = p_call.params.Get<int>("rs");
    if (account->name == p_call.player.name || reason < 0 || reason >= REASONS) throw Refusal(SFSErrorCode::INVALID_DATA);
    p_call.storage.Write("report", Text(account->name, "/", p_call.player.name), {{"ur", account->name}, {"rs", reason}});
    return {{"ur", name}};
}
COMMAND("player.reportUser", ReportUser, .perMinute = 5)

// Sends moderators a call for help. They see it as a message of the server, so it contains no free text: only a realm is named, and only if the
// caller is there.
static Table SummonModerator(Call& p_call) {
    const auto& room = p_call.params.Get<std::string>("rm");
    const bool isInRoom =
        std::ranges::any_of(p_call.player.rooms, [&](const Room* p_room) { return p_room->maker.empty() && p_room->settings.name == room; });
    const std::string message = Text(p_call.player.name, " asks for help", isInRoom ? Text(" in ", room) : "", ".");
    bool isThere = false;
    for (const auto& [id, player] : p_call.zone.allPlayers()) {
        if (player->right < Right::MODERATOR) continue;
        player->Send(ServerEventType::MODERATOR_MESSAGE, {{"sender", p_call.player.Describe()}, {"message", message}});
        isThere = true;
    }
    return {{"status", isThere}};
}
COMMAND("player.summonMod", SummonModerator, .longest = 1 << 10, .perMinute = 3)

}  // namespace server
