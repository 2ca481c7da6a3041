// Buddy lists: requests, blocking, presence and buddy variables. Each relation is stored for both players, and both sides are always changed
// together.

#include "server/Buddies.h"

#include <algorithm>
#include <utility>

#include "server/Accounts.h"
#include "server/Command.h"
#include "server/Profile.h"
#include "server/Realms.h"
#include "server/Validation.h"

namespace server {

// The requests that a player has sent count as buddies. Those of others have a limit of their own, so that nobody can fill a list with them.
constexpr int MAX_BUDDIES = 200;
// Only BlockPlayer checks MAX_RELATIONS. A list with 200 buddies and sent requests and 100
// received ones has 300 entries, which leaves 200 places for blocks.
constexpr std::size_t MAX_REQUESTS = 100, MAX_RELATIONS = 500;

// ---- Changing relations. The other player is notified with the flag NOTIFY.

static void SetRelation(Call& p_call, const std::string& p_whose, const std::string& p_about, const std::optional<Relation>& p_relation) {
    Table relations = ReadRelations(p_call.storage, p_whose);
    if (p_relation) relations[p_about] = p_relation->ToTable();
    else relations.Remove(p_about);
    WriteRelations(p_call.storage, p_whose, relations);
    // This concerns p_about, not the owner of the list. It stands before the return below so that
    // it also happens while p_whose is offline.
    if (Player* other = p_call.zone.FindPlayer(p_about)) EndUninvitedVisits(p_call, *other);
    // The sets in memory mirror the stored list for players who are online. For the others, the
    // stored list is all there is to change.
    Player* player = p_call.zone.FindPlayer(p_whose);
    if (!player) return;
    if (p_relation && p_relation->isAccepted) {
        // This does not make the player follow the new buddy. Entries are added to the followed
        // set by "initBuddyList" and "addBuddy".
        player->buddies.insert(p_about);
    } else {
        player->buddies.erase(p_about);
        player->followed.erase(p_about);
    }
    // Blocking is independent of the friendship: a buddy who was blocked with "blockBuddy" is in
    // both sets.
    if (p_relation && p_relation->isBlocked) player->blocked.insert(p_about);
    else player->blocked.erase(p_about);
}

// Players are identified by the key of their record, while the name to show is a field in it.
// Reading it from storage also works for players who are offline.
static std::string DisplayNameOf(const Call& p_call, const std::string& p_name) {
    return p_call.storage.Read("player", p_name).Get<std::string>("name");
}

// Sends p_whom a notice about p_about, in the form of an answer to p_command. If p_whom is
// offline, nothing is sent or kept for later.
static void Notify(const Call& p_call, const std::string& p_whom, const std::string& p_about, std::string_view p_command) {
    const Table notice{{Key::STATUS, 1}, {Key::USER, p_about}, {Key::NAME, DisplayNameOf(p_call, p_about)}, {Key::NOTIFY, true}};
    if (Player* player = p_call.zone.FindPlayer(p_whom)) player->Answer(p_command, notice);
}

// Callers must have checked the limits and that the other player agrees. Both entries are written
// anew, so a block that this player had set is not carried over.
static void Befriend(Call& p_call, const std::string& p_other) {
    const std::string& name = p_call.player.name;
    SetRelation(p_call, name, p_other, Relation{.displayName = DisplayNameOf(p_call, p_other), .isAccepted = true});
    // A player who is away misses the notice below. The news flag stays in their list until
    // GetBuddy reports it.
    const bool isAway = !p_call.zone.FindPlayer(p_other);
    SetRelation(p_call, p_other, name, Relation{.displayName = DisplayNameOf(p_call, name), .isAccepted = true, .isNews = isAway});
    Notify(p_call, p_other, name, SFSCommand::BUDDY_ACCEPT_BUDDY);
}

// Ends a friendship or a request on both sides. Only blocks are kept.
static void Separate(Call& p_call, const std::string& p_other) {
    // Changes one side and returns the relation as it was before, which the notice below depends
    // on.
    const auto endSide = [&](const std::string& p_whose, const std::string& p_about) {
        const auto old = FindRelation(p_call.storage, p_whose, p_about);
        // A buddy who is also blocked becomes a plain block here: isAccepted is not copied.
        if (old && old->isBlocked) SetRelation(p_call, p_whose, p_about, Relation{.displayName = old->displayName, .isBlocked = true});
        else if (old) SetRelation(p_call, p_whose, p_about, std::nullopt);
        return old;
    };
    endSide(p_call.player.name, p_other);
    const auto theirs = endSide(p_other, p_call.player.name);
    // Without a relation on their side there is nothing to tell, and someone who has blocked this
    // player is not disturbed. Otherwise a former buddy gets the removal, and a sender or receiver
    // of a request gets the rejection.
    if (theirs && !theirs->isBlocked)
        Notify(p_call, p_other, p_call.player.name, theirs->isAccepted ? SFSCommand::BUDDY_REMOVE_BUDDY : SFSCommand::BUDDY_REJECT_BUDDY);
}

// Removes a relation completely, including a block by this player.
static void ForgetRelation(Call& p_call, const std::string& p_other) {
    Separate(p_call, p_other);
    // Separate has kept a block by this player, so it is deleted here. A block by the other player
    // stays.
    SetRelation(p_call, p_call.player.name, p_other, std::nullopt);
}

// Blocks a player. A list that is full of buddies and requests still has room for blocks.
static void BlockPlayer(Call& p_call, const std::string& p_other) {
    Separate(p_call, p_other);
    // Counted after Separate, so that a friendship or request with this same player no longer
    // takes up a place. With 499 entries the block is still added as the 500th.
    if (ReadRelations(p_call.storage, p_call.player.name).size() >= MAX_RELATIONS) throw Refusal(SFSErrorCode::BUDDY_LIST_LIMIT_REACHED);
    SetRelation(p_call, p_call.player.name, p_other, Relation{.displayName = DisplayNameOf(p_call, p_other), .isBlocked = true});
}

// ---- The game's commands

static std::string RequireOther(const Call& p_call) {
    // Callers go on with the name from the account, not with the text that the client sent. An
    // unknown name and the player's own are refused alike.
    const auto account = Account::Find(p_call.storage, p_call.params.Get<std::string>(Key::USER));
    return account && account->name != p_call.player.name ? account->name : throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
}

static Table GetBuddy(Call& p_call) {
    Value::List buddies;
    for (const auto& [name, stored] : ReadRelations(p_call.storage, p_call.player.name)) {
        Relation relation = Relation::FromTable(stored.As<Table>());
        if (relation.isNews) relation.displayName = DisplayNameOf(p_call, name);  // they may have another name by now
        // The table is made before the news flag is cleared. The client thus sees the flag once,
        // while the stored relation loses it and keeps the refreshed name.
        Table buddy = relation.ToTable();
        if (std::exchange(relation.isNews, false)) SetRelation(p_call, p_call.player.name, name, relation);
        buddy[Key::USER] = name;
        buddies.push_back(std::move(buddy));
    }
    return {{Key::BUDDIES, buddies}};
}
COMMAND(SFSCommand::BUDDY_GET_BUDDY, GetBuddy)

static bool IsFull(const Call& p_call, const std::string& p_player) {
    // Received requests and plain blocks do not count, but a blocked buddy does, since that
    // relation is still accepted.
    const auto isCounted = [](const auto& p_entry) {
        const Relation relation = Relation::FromTable(p_entry.second.template As<Table>());
        return relation.isAsked || relation.isAccepted;
    };
    return std::ranges::count_if(ReadRelations(p_call.storage, p_player), isCounted) >= MAX_BUDDIES;
}

// Makes room for another request to a player. If there are too many, the oldest one is refused.
static void LimitRequests(Call& p_call, const std::string& p_player) {
    std::vector<std::string> senders;
    for (const auto& [name, stored] : ReadRelations(p_call.storage, p_player)) {
        const Relation relation = Relation::FromTable(stored.As<Table>());
        // A received request has no flag of its own: it is the relation in which none of these
        // three is set.
        if (!relation.isAsked && !relation.isAccepted && !relation.isBlocked) senders.push_back(name);
    }
    // With 99 requests the new one becomes the 100th. With 100, the first one listed is removed,
    // so that the caller brings the number back to 100.
    if (senders.size() < MAX_REQUESTS) return;
    // The request is deleted from both lists, and both players are told if they are online.
    for (const auto& [whose, about] : {std::pair(p_player, senders.front()), std::pair(senders.front(), p_player)}) {
        SetRelation(p_call, whose, about, std::nullopt);
        Notify(p_call, whose, about, SFSCommand::BUDDY_REJECT_BUDDY);
    }
}

static Table AskForBuddy(Call& p_call) {
    const std::string other = RequireOther(p_call);
    const std::string& name = p_call.player.name;
    const auto theirs = FindRelation(p_call.storage, other, name);
    // Prepared before the check for a block, so that a blocked player gets the same answer as for
    // a real request, although nothing is stored.
    Table answer{{Key::USER, other}, {Key::NAME, DisplayNameOf(p_call, other)}, {Key::STATUS, SFSStatus::IS_ASKED}};
    if (theirs && theirs->isBlocked) return answer;  // players are not told that they are blocked
    // If the other player has already asked, asking back is as good as accepting. Their list is
    // not checked then, because their request already counts in it.
    const bool isMutual = theirs && (theirs->isAsked || theirs->isAccepted), isOwnFull = IsFull(p_call, name);
    if (isOwnFull || (!isMutual && IsFull(p_call, other))) {
        Notify(p_call, name, other, SFSCommand::BUDDY_REJECT_BUDDY);
        throw Refusal(isOwnFull ? SFSErrorCode::BUDDY_LIST_LIMIT_REACHED : SFSErrorCode::OTHER_BUDDY_LIST_FULL);
    }
    if (isMutual) {
        Befriend(p_call, other);
        answer[Key::STATUS] = SFSStatus::IS_MUTUAL;
        return answer;
    }
    // Must come before the new request is stored, or the limit would be exceeded by one.
    LimitRequests(p_call, other);
    // The sender's side is marked as asked, while the receiver's side has no flag, which is how
    // LimitRequests and MaySee recognise a received request.
    SetRelation(p_call, name, other, Relation{.displayName = DisplayNameOf(p_call, other), .isAsked = true});
    SetRelation(p_call, other, name, Relation{.displayName = DisplayNameOf(p_call, name)});
    Notify(p_call, other, name, SFSCommand::BUDDY_ADD_BUDDY);
    return answer;
}
COMMAND(SFSCommand::BUDDY_ADD_BUDDY, AskForBuddy, .perMinute = 60)

static Table AcceptBuddy(Call& p_call) {
    const std::string other = RequireOther(p_call);
    const auto theirs = FindRelation(p_call.storage, other, p_call.player.name);
    // The other player's side decides, so nobody can become a buddy of someone who has not asked.
    if (!theirs || theirs->isBlocked || (!theirs->isAsked && !theirs->isAccepted)) throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
    // Accepting a buddy again changes nothing and succeeds even with a full list.
    if (!theirs->isAccepted && IsFull(p_call, p_call.player.name)) throw Refusal(SFSErrorCode::BUDDY_LIST_LIMIT_REACHED);
    if (!theirs->isAccepted) Befriend(p_call, other);
    return {{Key::USER, other}, {Key::STATUS, 1}};
}
COMMAND(SFSCommand::BUDDY_ACCEPT_BUDDY, AcceptBuddy)

static Table EndBuddy(Call& p_call) {
    const std::string other = RequireOther(p_call);
    Separate(p_call, other);
    return {{Key::USER, other}, {Key::STATUS, 1}};
}
static Table RejectBuddy(Call& p_call) { return EndBuddy(p_call); }
COMMAND(SFSCommand::BUDDY_REMOVE_BUDDY, EndBuddy)
COMMAND(SFSCommand::BUDDY_REJECT_BUDDY, RejectBuddy)

static Table Block(Call& p_call) {
    const std::string other = RequireOther(p_call);
    BlockPlayer(p_call, other);
    return {{Key::USER, other}, {Key::STATUS, 1}};
}
COMMAND(SFSCommand::BUDDY_BLOCK_BUDDY, Block)

static Table Unblock(Call& p_call) {
    const std::string other = RequireOther(p_call);
    // Without this check, the command would end a friendship with someone who is not blocked. A
    // buddy blocked with "blockBuddy" does lose the friendship here.
    if (p_call.player.blocked.contains(other)) {
        ForgetRelation(p_call, other);
        Notify(p_call, other, p_call.player.name, SFSCommand::BUDDY_REJECT_BUDDY);  // they may ask again: their request was not kept
    }
    return {{Key::USER, other}, {Key::STATUS, 1}};
}
COMMAND(SFSCommand::BUDDY_UNBLOCK_BUDDY, Unblock)

// ---- The client library's buddy list, which carries presence and variables

// Returns whether the owner of the relation can see the other player's status, as buddies can, and players who have received a request from them.
static bool MaySee(const Relation& p_relation) { return p_relation.isAccepted || (!p_relation.isAsked && !p_relation.isBlocked); }

static Table DescribeBuddy(const Call& p_call, const std::string& p_name, const Relation& p_relation) {
    Table buddy{{"name", p_name}, {"variables", Table()}};
    if (MaySee(p_relation)) {
        // Replaces the whole table, so the two flags below must be set afterwards. The argument is
        // false if that player has blocked this one.
        if (const Player* player = p_call.zone.FindPlayer(p_name)) buddy = player->DescribeAsBuddy(!player->blocked.contains(p_call.player.name));
        else buddy["variables"] = p_call.storage.Read("buddyVariables", p_name);
    }
    buddy["isBlocked"] = p_relation.isBlocked;
    buddy["isTemporary"] = !p_relation.isAccepted;
    return buddy;
}

static Relation RequireRelation(const Call& p_call, const std::string& p_name) {
    const auto relation = FindRelation(p_call.storage, p_call.player.name, p_name);
    return relation ? *relation : throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
}

static void InitBuddyList(Call& p_call) {
    Value::List list;
    for (const auto& [name, stored] : ReadRelations(p_call.storage, p_call.player.name)) {
        const Relation relation = Relation::FromTable(stored.As<Table>());
        // Sent requests are left out of this list. Plain blocks are listed, but not followed.
        if (relation.isAsked) continue;
        list.push_back(DescribeBuddy(p_call, name, relation));
        if (MaySee(relation)) p_call.player.followed.insert(name);
    }
    p_call.player.Send(ServerEventType::BUDDY_LIST_INIT, {{"buddyList", list}});
}
COMMAND("initBuddyList", InitBuddyList)

// Subscribes to the presence of a new buddy. If the other player has ended the friendship meanwhile, the client is told to remove the buddy again.
static void AddBuddy(Call& p_call) {
    const auto& name = p_call.params.Get<std::string>("name");
    const auto relation = FindRelation(p_call.storage, p_call.player.name, name);
    if (!relation || !relation->isAccepted) {
        Notify(p_call, p_call.player.name, name, SFSCommand::BUDDY_REMOVE_BUDDY);
        throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
    }
    // Needed because SetRelation records a new buddy without following them.
    p_call.player.followed.insert(name);
    p_call.player.Send(ServerEventType::BUDDY_ADD, {{"buddy", DescribeBuddy(p_call, name, *relation)}});
}
COMMAND("addBuddy", AddBuddy, .refusal = ServerEventType::BUDDY_ERROR)

static void RemoveBuddy(Call& p_call) {
    const auto& name = p_call.params.Get<std::string>("name");
    // Described before the relation is deleted, as RequireRelation would refuse afterwards.
    const Table buddy = DescribeBuddy(p_call, name, RequireRelation(p_call, name));
    ForgetRelation(p_call, name);
    p_call.player.Send(ServerEventType::BUDDY_REMOVE, {{"buddy", buddy}});
}
COMMAND("removeBuddy", RemoveBuddy, .refusal = ServerEventType::BUDDY_ERROR)

// Changes the block flag of a buddy. Unlike "buddy.blockBuddy", this keeps the friendship.
static void BlockBuddy(Call& p_call) {
    const auto& name = p_call.params.Get<std::string>("name");
    Relation relation = RequireRelation(p_call, name);
    if (!relation.isAccepted) throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
    relation.isBlocked = p_call.params.Get<bool>("isBlocked");
    // The relation is still accepted, so SetRelation leaves both the friendship and the followed
    // set alone.
    SetRelation(p_call, p_call.player.name, name, relation);
    p_call.player.Send(ServerEventType::BUDDY_ONLINE_STATE_UPDATE, {{"buddy", DescribeBuddy(p_call, name, relation)}, {"isItMe", false}});
    Player* other = p_call.zone.FindPlayer(name);
    // The other player's client is updated only if it follows this player. A block passes false to
    // DescribeAsBuddy, just as DescribeBuddy does later.
    if (other && other->followed.contains(p_call.player.name))
        other->Send(ServerEventType::BUDDY_ONLINE_STATE_UPDATE, {{"buddy", p_call.player.DescribeAsBuddy(!relation.isBlocked)}, {"isItMe", false}});
}
COMMAND("blockBuddy", BlockBuddy, .refusal = ServerEventType::BUDDY_ERROR)

static void SetBuddyVariables(Call& p_call) {
    constexpr VariableQuota BUDDY_VARIABLES{20, 8 << 10};
    const Value& nickname = p_call.params.Find(ServerBuddy::NICKNAME);
    if (!nickname.isAbsent() && !nickname.Is<std::string>()) throw Refusal(SFSErrorCode::INVALID_DATA);
    const Table changes = WithOwnName(p_call, p_call.params, ServerBuddy::NICKNAME, Key::BUDDY_LEVEL);
    // Checked before anything is changed, so that a refusal leaves the variables as they were.
    BUDDY_VARIABLES.Check(p_call.player.buddyVariables, changes);
    ChangeVariables(p_call.player.buddyVariables, changes);
    // DescribeBuddy reads this record while the player is offline.
    p_call.storage.Write("buddyVariables", p_call.player.name, LastingVariables(p_call.player.buddyVariables));
    p_call.player.Send(ServerEventType::BUDDY_VARIABLES_UPDATE, {{"isItMe", true}, {"changedVars", changes}});
    p_call.zone.NotifyBuddiesOf(p_call.player, ServerEventType::BUDDY_VARIABLES_UPDATE, {{"changedVars", changes}});
}
COMMAND("setBuddyVariables", SetBuddyVariables)

}  // namespace server
