/*
 * Checks battle actions and carries each player's health and score from the host to the other
 * clients. Both channels compare values once a frame in OnLateFrame and send only what has
 * changed, and only on the host. Receivers ignore senders who are not the host and check ranges
 * before they store anything.
 */
#include "game/minigames/battle/common/BattleChannels.h"

#include "engine/object/Register.h"

namespace game::battle {

REGISTER(BattleSyncGameAction)
REGISTER(BattleSyncGameItem)
REGISTER(BattleSyncPlayerHealth)
REGISTER(BattleSyncPlayerScore)

void BattleAction::Validate() const {
    constexpr float MAX_DAMAGE = 1000, LONGEST_MATCH = 24 * 3600;
    // Both limits are inclusive: damage from 0 to 1000, time up to 86400 seconds.
    RequireInRange(damage, 0.f, MAX_DAMAGE);
    RequireInRange(playTime, 0.f, LONGEST_MATCH);
}

void BattleSyncPlayerHealth::LoadCurrentData() {
    lastHealth = playerController->currentHealth;
    SFSSyncData::LoadCurrentData();
}

void BattleSyncPlayerHealth::OnLateFrame() {
    if (playerController->currentHealth == lastHealth) return;
    // Clients other than the host follow the value too, so one that becomes host does not start
    // from an outdated one.
    LoadCurrentData();
    if (gatewayHandler->isHost()) ForceSyncData();
}

void BattleSyncPlayerHealth::ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) {
    if (p_text.empty() || p_sender->isItMe || !IsHost(p_sender)) return;
    const auto health = FromText<float>(p_text);
    RequireInRange(health, 0.f, playerController->maxHealth);
    // Stored first, so that OnLateFrame does not take the received value for a change of its own.
    lastHealth = health;
    playerController->SetHealth(lastHealth, true);
}

std::string BattleSyncPlayerScore::CurrentScore() const {
    const Fighter& player = *playerController;
    return JoinFields("|", player.currentScore, player.currentKillCount, player.currentDeathCount);
}

void BattleSyncPlayerScore::OnLateFrame() {
    if (gatewayHandler->isHost() && data != CurrentScore()) ForceSyncData();
}

void BattleSyncPlayerScore::ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) {
    constexpr int MOST = 1'000'000;
    if (!IsHost(p_sender)) return;
    int score = 0, kills = 0, deaths = 0;
    ReadFields(p_text, "|", score, kills, deaths);
    // All three are checked before the first is stored, so a bad count cannot leave a half-updated
    // score.
    for (const int count : {score, kills, deaths}) RequireInRange(count, 0, MOST);
    playerController->currentScore = score;
    playerController->currentKillCount = kills;
    playerController->currentDeathCount = deaths;
}

}  // namespace game::battle
