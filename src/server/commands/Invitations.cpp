// Invitations to a game. They are sent to several players at once, and expire after some time.

#include <algorithm>

#include "server/Command.h"
#include "server/Profile.h"

namespace server {

// Sends invitations. A new one replaces the last one between the same two players.
static void InviteUsers(Call& p_call) {
    constexpr std::size_t MAX_COUNT = 50;
    static int lastId = 0;
    const int seconds = std::clamp(p_call.params.Get<int>("seconds"), 1, 300);
    const Table params = WithOwnName(p_call, p_call.params.Get<Table>("params"));
    const auto waiting =
        std::ranges::count_if(p_call.zone.invitations, [&](const auto& p_entry) { return p_entry.second.inviter == p_call.player.id; });
    const auto users = p_call.params.Get<std::vector<int>>("users");
    if (users.size() + static_cast<std::size_t>(waiting) > MAX_COUNT) throw Refusal(SFSErrorCode::BAD_REQUEST);

    for (const int id : users) {
        Player* invitee = p_call.zone.FindPlayer(id);
        if (!invitee) continue;
        if (!p_call.zone.invitedPlayers.TryTake(p_call.player.name)) throw Refusal(SFSErrorCode::TIME_NOT_REACH);
        p_call.zone.EndInvitations([&](const Zone::Invitation& p_last) { return p_last.inviter == p_call.player.id && p_last.invitee == id; });
        p_call.zone.invitations[++lastId] = {p_call.player.id, id, invitee->Describe(), params, Time::now() + std::chrono::seconds(seconds)};
        if (invitee->blocked.contains(p_call.player.name)) continue;  // the inviter only notices that there is no reply
        invitee->Send(ServerEventType::INVITATION,
                      {{"invitation", Table{{"id", lastId}, {"inviter", p_call.player.Describe()}, {"seconds", seconds}, {"params", params}}}});
    }
}
COMMAND("inviteUsers", InviteUsers, .longest = 8 << 10)

static void WithdrawInvitations(Call& p_call) {
    p_call.zone.EndInvitations([&](const Zone::Invitation& p_invitation) { return p_invitation.inviter == p_call.player.id; });
}
COMMAND(SFSCommand::GAME_WITHDRAW_INVITATIONS, WithdrawInvitations)

// Handles the reply to an invitation, which may have ended while the reply was on its way.
static void ReplyToInvitation(Call& p_call) {
    const int id = p_call.params.Get<int>("id");
    const auto invitation = p_call.zone.invitations.find(id);
    if (invitation == p_call.zone.invitations.end() || invitation->second.invitee != p_call.player.id)
        return p_call.player.Answer(SFSCommand::GAME_END_INVITATION, {{Key::ID, id}});
    const auto reply = p_call.params.Get<int>("reply") == 0 ? InvitationReply::ACCEPT : InvitationReply::REFUSE;
    const auto& params = p_call.params.Get<Table>("params");
    if (reply == InvitationReply::REFUSE && params.Has(Key::IS_BUSY)) p_call.player.matchmaking.lastInviter = invitation->second.inviter;
    Player* inviter = p_call.zone.FindPlayer(invitation->second.inviter);
    p_call.zone.invitations.erase(invitation);
    if (inviter)
        inviter->Send(ServerEventType::INVITATION_REPLY,
                      {{"invitee", p_call.player.Describe()}, {"reply", reply}, {"data", WithOwnName(p_call, params)}});
}
COMMAND("replyToInvitation", ReplyToInvitation)

}  // namespace server
