#include "game/minigames/goalmatch/waterslide/WaterParkPlayerProgress.h"

#include "engine/object/Register.h"
#include "game/minigames/goalmatch/waterslide/WaterParkPlayPanel.h"

namespace game::waterslide {

REGISTER(WaterParkSplineFollower)
REGISTER(WaterParkPlayerProgress)

void WaterParkSplineFollower::SetProgress(float p_progress) {
    progress = p_progress;
    if (progressUI) progressUI->SetProgressValue(progress);
}

void WaterParkPlayerProgress::SetPlayers(int p_count, int p_mainPlayerID) {
    maxPlayers = p_count;
    mainPlayerID = p_mainPlayerID;
}

int WaterParkPlayerProgress::GetLeadingPlayer() {
    for (int i = 0; i < maxPlayers; ++i)
        if (ProgressOf(i) > ProgressOf(playerInLead)) playerInLead = i;
    return playerInLead;
}

int WaterParkPlayerProgress::GetPlayerRank(int p_index) const {
    int rank = maxPlayers;
    for (int i = 0; i < maxPlayers; ++i)
        if (ProgressOf(i) < ProgressOf(p_index)) --rank;
    return rank;
}

}  // namespace game::waterslide
