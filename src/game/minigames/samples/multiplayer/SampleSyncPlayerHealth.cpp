/*
 * Sends one player's health from its owner to the other clients. On the sender, lastHealth is the
 * value sent last: OnLateFrame compares it with the real health, and SendHealth renews it before
 * sending, so a change goes out once. On a receiver it holds what arrived, and the player's own
 * health is left untouched.
 */
#include "game/minigames/samples/multiplayer/SampleSyncPlayerHealth.h"

#include <charconv>

#include "engine/object/Register.h"
#include "game/net/handlers/SFSHandlerSync.h"

namespace game::sample_multiplayer {

REGISTER(SampleSyncPlayerHealth)

SampleSyncPlayerHealth::SampleSyncPlayerHealth() { dataHead = SFSHandlerSync::DATA_HEALTH; }

Ref<SampleSyncPlayerHealth> SampleSyncPlayerHealth::Sync(SampleMinigamePlayerController& p_player, std::string_view p_id, bool p_isSender,
                                                         SFSSyncMode p_syncMode) {
    const auto channel = SFSSyncData::Sync<SampleSyncPlayerHealth>(&p_player.object(), p_id, p_isSender, !p_isSender, p_syncMode);
    // Has to be set before LoadCurrentData, which reads the health through it.
    channel->playerController = &p_player;
    channel->LoadCurrentData();
    return channel;
}

void SampleSyncPlayerHealth::LoadCurrentData() {
    lastHealth = playerController->health;
    SFSSyncData::LoadCurrentData();
}

void SampleSyncPlayerHealth::SendHealth() {
    LoadCurrentData();
    ForceSyncData();
}

void SampleSyncPlayerHealth::OnLateFrame() {
    if (isSender && playerController->health != lastHealth) SendHealth();
}

void SampleSyncPlayerHealth::ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) {
    SFSSyncData::ReceivedSyncText(p_sender, p_text);
    lastHealth = 0;  // keeps 0 if the text is not a number
    std::from_chars(p_text.data(), p_text.data() + p_text.size(), lastHealth);
}

}  // namespace game::sample_multiplayer
