#pragma once

#include <vector>

#include "game/character/PlayerDataController.h"
#include "game/minigames/rhythm/common/RhythmLaneController.h"

namespace game::rhythm {

class RhythmPlayPanel;

// The state of each player in a rhythm game. The local one has a note board; the statistics of the others arrive when they finish.
class RhythmPlayer {
public:
    virtual ~RhythmPlayer() = default;

    Ref<SceneObject> laneContainer, boardContainer;
    Ref<SceneObject> touchControls;                    // the buttons over the lanes
    std::vector<Ref<RhythmLaneController>> noteLanes;  // from left to right

    Ref<RhythmPlayPanel> playPanel;
    PlayerStats playerStats;
    int playerRanking = 0;  // from 1 on, after the song
    bool hasFinished = false;

    virtual PlayerDataController& player() = 0;
    const Shared<UserData>& user() { return player().userData; }

    void EnableVisual(bool p_enable);
    void EnableTouchControl(bool p_enable) { touchControls->SetActive(p_enable); }
    void InitializeEvents(const std::vector<MusicEvent>& p_events);  // gives each event to the first lane that accepts it
    virtual void InitializeController(RhythmGameController& p_game, const Ref<RhythmPlayPanel>& p_playPanel);
    void ClearNotes();

    void AddScore(int p_value);
    void AddSpanScore(int p_value);  // shown, but not earned yet
    void AddCombo(int p_value);
    void ResetCombo();
    void IncrementHitRating(HIT_RATING p_rating) { playerStats.IncrementHitRating(p_rating); }
};

}  // namespace game::rhythm
