#include "game/minigames/battle/common/BattleChannels.h"

#include "engine/object/Register.h"

namespace game::battle {

REGISTER(BattleSyncGameAction)
REGISTER(BattleSyncGameItem)
REGISTER(BattleSyncPlayerHealth)

void BattleAction::Validate() const {
    constexpr float MAX_DAMAGE = 1000, LONGEST_MATCH = 24 * 3600;
    RequireInRange(damage, 0.f, MAX_DAMAGE);
    RequireInRange(playTime, 0.f, LONGEST_MATCH);
}

Ref<BattleSyncPlayerHealth> BattleSyncPlayerHealth::Sync(Fighter& p_player, GameGatewayHandler& p_gateway) {
    const PlayerDataController& player = p_player.player();
    const auto channel = SFSSyncData::Sync<BattleSyncPlayerHealth>(&player.object(), player.userData->username, true, true, SFSSyncMode::NONE);
    channel->playerController = &p_player;
    channel->gatewayHandler = &p_gateway;
    channel->LoadCurrentData();
    return channel;
}

void BattleSyncPlayerHealth::LoadCurrentData() {
    lastHealth = playerController->currentHealth;
    SFSSyncData::LoadCurrentData();
}

void BattleSyncPlayerHealth::OnLateFrame() {
    if (playerController->currentHealth == lastHealth) return;
    LoadCurrentData();
    if (gatewayHandler->isHost()) ForceSyncData();
}

void BattleSyncPlayerHealth::ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) {
    if (p_text.empty() || p_sender->isItMe || !IsHost(p_sender)) return;
    const auto health = FromText<float>(p_text);
    RequireInRange(health, 0.f, playerController->maxHealth);
    lastHealth = health;
    playerController->SetHealth(lastHealth, true);
}

}  // namespace game::battle
