/*
 * Sends and checks the messages of the race, and shares the countdown's text and the progress of
 * the racers. An action starts as a new record, gets the fields it needs and goes out through
 * SendAction. Progress goes from OnLateFrame on the racer's own client to ReceivedSyncText on the
 * others, which moves their marker.
 */
#include "game/minigames/goalmatch/waterslide/WaterParkChannels.h"

#include <array>

#include "engine/data/Contains.h"
#include "engine/object/Register.h"
#include "engine/text/Markup.h"
#include "game/minigames/goalmatch/waterslide/WaterParkGameController.h"

namespace game::waterslide {

REGISTER(WaterParkSyncGameAction)
REGISTER(WaterParkSyncCountdown)
REGISTER(WaterParkSyncTrackProgress)

void GameActionDAO::Validate() const {
    // A roll of -42.5 passes, one of 120 doesn't.
    RequireInRange(collisionForce, -90.f, 90.f);
    RequireInRange(onWater, 0, 1);
}

void WaterParkSyncGameAction::CheckReceived(const ServerUser& p_sender, const GameActionDAO& p_action) const {
    // Racers may report these about themselves only: if anna sends a gameover with ben as hitUser,
    // a DataError is thrown.
    static constexpr std::array<std::string_view, 3> OWN{ACTION_GOAL_REACH, ACTION_PLAYER_COLLISION, ACTION_GAMEOVER};
    MinigameSyncAction::CheckReceived(p_sender, p_action);
    if (Contains(OWN, p_action.action) && p_action.hitUser != p_sender.name)
        throw DataError(Text(p_sender.name, " may not send ", p_action.action, " of ", p_action.hitUser));
}

void WaterParkSyncGameAction::Send(std::string_view p_action, const std::string& p_user) {
    const Shared<GameActionDAO> record = NewAction(p_action);
    record->hitUser = p_user;
    SendAction(*record);
}

void WaterParkSyncGameAction::SendLevelSeed(int p_seed) {
    const Shared<GameActionDAO> record = NewAction(ACTION_GENERATE_LEVEL);
    record->levelSeed = p_seed;
    SendAction(*record);
}

void WaterParkSyncGameAction::SendGameOver(const std::string& p_user, int p_onWater) {
    const Shared<GameActionDAO> record = NewAction(ACTION_GAMEOVER);
    record->hitUser = p_user;
    record->onWater = p_onWater;
    SendAction(*record);
}

void WaterParkSyncGameAction::SendPlayerCollision(const std::string& p_owner, const std::string& p_target, float p_force) {
    const Shared<GameActionDAO> record = NewAction(ACTION_PLAYER_COLLISION);
    record->hitUser = p_owner;
    record->target = p_target;
    record->collisionForce = p_force;
    SendAction(*record);
}

// The text lives in the controller, whose OnFrame puts it on the panel. The cast throws
// std::bad_cast for the controller of another game.
std::string& WaterParkSyncCountdown::value() { return dynamic_cast<WaterParkGameController&>(*gameController).countdownTxt; }
std::string WaterParkSyncCountdown::Read(std::string_view p_text) const { return WithoutMarks(std::string(p_text)); }

// ---- Progress

Ref<WaterParkSyncTrackProgress> WaterParkSyncTrackProgress::Sync(WaterParkSplineFollower& p_marker, const UserData& p_owner) {
    // The login name tells the racers' channels apart, as in "anna_progress". The local racer's
    // channel sends, and the others receive.
    const auto channel = SFSSyncData::Sync<WaterParkSyncTrackProgress>(&p_marker.object(), p_owner.username + "_progress", p_owner.isMe,
                                                                       !p_owner.isMe, SFSSyncMode::NONE);
    channel->playerProgress = &p_marker;
    channel->value = p_marker.progress;
    channel->owner = p_owner.username;
    return channel;
}

void WaterParkSyncTrackProgress::OnLateFrame() {
    constexpr float SECONDS = 0.1f;  // between two records
    // A change that comes too early isn't lost: value still differs from the progress, so a later
    // frame sends it.
    if (!isSender || value == playerProgress->progress || Clock::time() - lastSyncTime < SECONDS) return;
    // Set before the sync, since UpdateDataToSync writes value into the record.
    value = playerProgress->progress;
    ForceSyncData();
}

void WaterParkSyncTrackProgress::ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) {
    // Records from anyone but the racer are ignored. The range is checked before value changes, so
    // a progress of 1.2 doesn't reach the marker.
    if (p_text.empty() || !p_sender || p_sender->name != owner) return;
    const auto progress = FromText<float>(p_text);
    RequireInRange(progress, 0.f, 1.f);
    value = progress;
    playerProgress->SetProgress(value);
}

}  // namespace game::waterslide
