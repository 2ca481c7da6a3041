/*
 * Connects one player's lanes, statistics and play panel. Points and combos go into the statistics
 * first, and the panel then shows the resulting totals. InitializeController supplies that panel,
 * so it must run before scoring.
 */
#include "game/minigames/rhythm/common/RhythmPlayer.h"

#include "engine/audio/Audio.h"
#include "game/minigames/rhythm/common/DJGameSoundConfig.h"
#include "game/minigames/rhythm/common/RhythmPanels.h"

namespace game::rhythm {

void RhythmPlayer::EnableVisual(bool p_enable) {
    laneContainer->SetActive(p_enable);
    boardContainer->SetActive(p_enable);
}

void RhythmPlayer::InitializeEvents(const std::vector<MusicEvent>& p_events) {
    for (const MusicEvent& event : p_events)
        for (const Ref<RhythmLaneController>& lane : noteLanes)
            if (lane->DoesMatchPayload(event.text)) {
                lane->AddEventToLane(event);
                // Stops at the first match, so an event that two lanes accept yields one note. An
                // event that no lane accepts is dropped.
                break;
            }
}

void RhythmPlayer::InitializeController(RhythmGameController& p_game, const Ref<RhythmPlayPanel>& p_playPanel) {
    playPanel = p_playPanel;
    playerStats.ResetValues();
    for (const Ref<RhythmLaneController>& lane : noteLanes) lane->Initialize(p_game, *this);
    EnableTouchControl(true);
}

void RhythmPlayer::ClearNotes() {
    for (const Ref<RhythmLaneController>& lane : noteLanes) lane->Restart(0);
}

void RhythmPlayer::AddScore(int p_value) {
    playerStats.AddScore(p_value);
    playPanel->UpdateScore(playerStats.score);
}

// The statistics stay untouched: with 500 earned and 40 pending the panel shows 540, until
// AddScore books the points.
void RhythmPlayer::AddSpanScore(int p_value) { playPanel->UpdateScore(playerStats.score + p_value); }

void RhythmPlayer::AddCombo(int p_value) {
    playerStats.AddCombo(p_value);
    playPanel->UpdateCombo(playerStats.comboCount);
    // The sound needs an exact match: 19 + 1 plays it, 20 + 1 doesn't.
    for (const int milestone : {20, 40, 60})
        if (playerStats.comboCount == milestone) Audio::Play(DJGameSoundConfig::DJ_Combo2);
}

void RhythmPlayer::ResetCombo() {
    playerStats.ResetCombo();
    playPanel->UpdateCombo(0);
}

}  // namespace game::rhythm
