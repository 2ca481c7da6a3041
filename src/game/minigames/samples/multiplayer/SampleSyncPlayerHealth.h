#pragma once

#include "game/minigames/samples/multiplayer/SampleMinigamePlayerController.h"
#include "game/net/sync/SFSSyncData.h"

namespace game::sample_multiplayer {

// A state channel for each player: the owner sends their health whenever it changes, and the others keep it in `lastHealth`.
class SampleSyncPlayerHealth : public SFSSyncData {
    EXPOSE(SampleSyncPlayerHealth, SFSSyncData)
public:
    SampleSyncPlayerHealth();

    static Ref<SampleSyncPlayerHealth> Sync(SampleMinigamePlayerController& p_player, std::string_view p_id, bool p_isSender,
                                            SFSSyncMode p_syncMode = SFSSyncMode::NONE);

    Ref<SampleMinigamePlayerController> playerController;
    int lastHealth = 0;

    void SendHealth();
    void LoadCurrentData() override;
    void ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) override;

    void OnLateFrame() override;

protected:
    void UpdateDataToSync() override { data = ToText(lastHealth); }
};

}  // namespace game::sample_multiplayer
