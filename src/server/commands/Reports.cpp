// Abuse reports, and calls for a moderator.

#include <algorithm>
#include <array>

#include "engine/data/Log.h"
#include "server/Accounts.h"
#include "server/Command.h"

namespace server {

// Sends a message to the moderators who are online, but to none whom it is about. Returns whether there is one. They see it as a message of the
// server, so it must contain no text of the player. Nobody can fill their screens by repeating it: they see an equal message once a minute.
static bool TellModerators(const Call& p_call, const std::string& p_message, std::string_view p_about = "") {
    bool isThere = false;
    for (const auto& [id, player] : p_call.zone.allPlayers()) {
        if (player->right < Right::MODERATOR || player->name == p_about) continue;
        isThere = true;
        if (p_call.zone.moderatorMessages.TryTake(Text(id, " ", p_message)))
            player->Send(ServerEventType::MODERATOR_MESSAGE, {{"sender", p_call.player.Describe()}, {"message", p_message}});
    }
    return isThere;
}

static Table ReportUser(Call& p_call) {
    const auto& name = p_call.params.Get<std::string>(Key::USER);
    const auto account = Account::Find(p_call.storage, name);
    if (!account) throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
    constexpr std::array REASONS{"bullying", "bad language", "hacking", "asking for personal details"};  // in the order of the game's form
    const auto reason = static_cast<std::size_t>(p_call.params.Get<int>(Key::REASON));
    if (account->name == p_call.player.name || reason >= REASONS.size()) throw Refusal(SFSErrorCode::INVALID_DATA);
    p_call.storage.Write("report", Text(account->name, "/", p_call.player.name), {{Key::USER, account->name}, {Key::REASON, reason}});
    const std::string message = Text(p_call.player.name, " reports ", account->name, " for ", REASONS[reason], ".");
    WriteLog(LogLevel::INFO, message);
    TellModerators(p_call, message, account->name);
    return {{Key::USER, name}};
}
COMMAND(SFSCommand::PLAYER_REPORT_USER, ReportUser, .perMinute = 5)

// Sends moderators a call for help. Only a realm is named, and only if the caller is there.
static Table SummonModerator(Call& p_call) {
    const auto& room = p_call.params.Get<std::string>(Key::ROOM);
    const bool isInRoom =
        std::ranges::any_of(p_call.player.rooms, [&](const Room* p_room) { return p_room->maker.empty() && p_room->settings.name == room; });
    return {{Key::STATUS, TellModerators(p_call, Text(p_call.player.name, " asks for help", isInRoom ? Text(" in ", room) : "", "."))}};
}
COMMAND(SFSCommand::PLAYER_SUMMON_MODERATOR, SummonModerator, .longest = 1 << 10, .perMinute = 3)

}  // namespace server
