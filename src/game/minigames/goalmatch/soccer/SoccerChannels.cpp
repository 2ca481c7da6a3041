/*
 * Fills and checks the messages of a match and links the synced values to the controller. An
 * outgoing action goes through Send, which copies its content into a new record; Validate holds
 * the ranges of an action and CheckReceived the rule about its sender. Countdown and clock have no
 * storage of their own: value() returns a reference into SoccerGameController, whose fields the
 * HUD shows.
 */
#include "game/minigames/goalmatch/soccer/SoccerChannels.h"

#include <array>

#include "engine/data/Contains.h"
#include "engine/object/Register.h"
#include "engine/text/Markup.h"
#include "game/minigames/goalmatch/soccer/SoccerGameController.h"

namespace game::goalmatch {

REGISTER(SoccerSyncGameAction)
REGISTER(SoccerSyncCountdown)
REGISTER(SoccerSyncMatchTime)
REGISTER(SoccerSyncPlayerTransform)
REGISTER(SoccerPlayerUVTransform)
REGISTER(SoccerSyncTransform)

void GameActionDAO::Validate() const {
    constexpr int MAX_GOALS = 999;
    // What force means depends on the action, so its range does too: strength for a kick, seconds
    // for a stun.
    if (action == SoccerSyncGameAction::ACTION_KICK || action == SoccerSyncGameAction::ACTION_SKILL_SUPERKICK)
        RequireInRange(force, 0.f, SoccerPlayerBaseController::MAX_KICK_FORCE);
    if (action == SoccerSyncGameAction::ACTION_SKILL_STUNDISC) RequireInRange(force, 0.f, SoccerPlayerBaseController::LONGEST_STUN);
    // Scores are checked for each action, which works because they stay 0 where they are not used.
    RequireInRange(redScore, 0, MAX_GOALS);
    RequireInRange(blueScore, 0, MAX_GOALS);
}

void SoccerSyncGameAction::Send(std::string_view p_action, const SoccerContent& p_content) {
    const Shared<GameActionDAO> record = NewAction(p_action);
    record->hitUser = p_content.hitUser;
    record->target = p_content.target;
    record->force = p_content.force;
    record->skill = p_content.skill;
    record->redScore = p_content.redScore;
    record->blueScore = p_content.blueScore;
    SendAction(*record);
    ++ACTION_COUNT;
}

void SoccerSyncGameAction::CheckReceived(const ServerUser& p_sender, const GameActionDAO& p_action) const {
    static constexpr std::array OWN{ACTION_SKILL, ACTION_SKILL_SUPERKICK, ACTION_SKILL_SWAP, ACTION_SKILL_STUNDISC, ACTION_SKILL_TELEPORT};
    MinigameSyncAction::CheckReceived(p_sender, p_action);
    // A stun that ann sends with hitUser bob ends here. Kicks, tackles and aims are not in the
    // list, as they leave hitUser empty.
    if (Contains(OWN, p_action.action) && p_action.hitUser != p_sender.name)
        throw DataError(Text(p_sender.name, " may not send ", p_action.action, " of ", p_action.hitUser));
}

// ---- Values that the host decides

static SoccerGameController& SoccerOf(const Ref<MinigameController>& p_controller) { return dynamic_cast<SoccerGameController&>(*p_controller); }

std::string& SoccerSyncCountdown::value() { return SoccerOf(gameController).countdownTxt; }
std::string SoccerSyncCountdown::Read(std::string_view p_text) const { return WithoutMarks(std::string(p_text)); }

int& SoccerSyncMatchTime::value() { return SoccerOf(gameController).currentTimeRemaining; }
int SoccerSyncMatchTime::Read(std::string_view p_text) const {
    const int seconds = FromText<int>(p_text);
    // The full length of the match is the upper limit, because the clock only counts down from
    // there.
    RequireInRange(seconds, 0, SoccerOf(gameController).TotalTimer);
    return seconds;
}

// ---- Transforms that belong to one player

void SoccerSyncPlayerTransform::ReceivedSyncPosition(Vector3 p_position) {
    SFSSyncPlayerTransform::ReceivedSyncPosition(p_position);
    EventReceiveSyncPosition(p_position);
}

SoccerSyncTransform& SoccerSyncTransform::Sync(SceneObject& p_object, const UserData& p_owner, std::string_view p_suffix) {
    // The id joins owner and suffix, such as "ann_disc", which keeps the objects of different
    // players apart. The two flags are opposites: one is set on the owner's client, the other
    // everywhere else.
    const Ref<SoccerSyncTransform> added = SFSSyncData::Sync<SoccerSyncTransform>(&p_object, Text(p_owner.username, "_", p_suffix), p_owner.isMe,
                                                                                  !p_owner.isMe, SFSSyncMode::EXTRAPOLATION);
    added->owner = p_owner.username;
    return *added;
}

void SoccerSyncTransform::ReceivedSyncTable(const Shared<ServerUser>& p_sender, const Table& p_table) {
    // A record without a sender is dropped too, as it cannot be matched with the owner.
    if (p_sender && p_sender->name == owner) SFSSyncTransform::ReceivedSyncTable(p_sender, p_table);
}

}  // namespace game::goalmatch
