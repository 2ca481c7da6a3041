#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "engine/render/ParticleSystem.h"
#include "engine/ui/Label.h"
#include "game/minigames/rhythm/common/PlayerStats.h"
#include "game/minigames/rhythm/common/RhythmNoteObject.h"

namespace game::rhythm {

class RhythmPlayer;

// A lane of the local player's note board. It spawns its notes ahead of the song, judges presses, holds and swipes by the song's clock, and
// switches the player's music on and off. All times are in samples of the song.
class RhythmLaneController : public Component {
    EXPOSE(RhythmLaneController, Component, color, targetVisuals, ratingText, hitLook, dueLook, noteFX, spanNoteFX, keyboardButton, isSpecialLane,
           matchedPayloads, laneNumber, nextKey)
public:
    Color color{0, 0, 1, 1};
    Ref<SceneObject> targetVisuals;     // grows while it is pressed
    Ref<Label> ratingText;              // optional
    Ref<SceneObject> hitLook, dueLook;  // shown while the lane is pressed, and while a note can be hit
    Ref<ParticleSystem> noteFX, spanNoteFX;
    KeyCode keyboardButton = KeyCode::NONE;
    bool isSpecialLane = false;                // takes swipes in place of presses
    std::vector<std::string> matchedPayloads;  // the texts of its notes in a song
    int laneNumber = 0;

    std::vector<MusicEvent> laneEvents;
    std::deque<Ref<RhythmNoteObject>> trackedNotes;  // neither hit nor missed yet, the oldest first
    Ref<RhythmNoteObject> currentSpan;               // the note that is being held or scratched
    float spawnZ = 20, despawnZ = -15;
    std::string nextKey;  // the key or arrow key to press now

    void Initialize(RhythmGameController& p_game, RhythmPlayer& p_player);
    bool DoesMatchPayload(const std::string& p_text) const;
    void AddEventToLane(const MusicEvent& p_event) { laneEvents.push_back(p_event); }
    void Restart(int p_newSampleTime);  // drops all notes, and continues with the events from that time on

    Vector3 TargetPosition() const { return {object().position().x, object().position().y, 0}; }
    Vector3 SpawnPosition() const { return {object().position().x, object().position().y, spawnZ}; }
    const Quaternion& TargetRotation() const { return object().rotation(); }

    void CheckNoteStopped();                             // takes away the note in progress, without points
    virtual void DisableTrack() { SwitchStems(false); }  // called after a miss

    // ---- Touch input. It is judged in the frame step, by the same clock as keys.
    void LanePress() { isTouchBegun = isHold = true; }
    void HoldNote() { isHold = true; }  // continues a note without a press
    void LaneRelease() { isHold = false; }
    void SwipeLeft() { Swipe(KeyCode::LEFT); }
    void SwipeRight() { Swipe(KeyCode::RIGHT); }
    void SwipeUp() { Swipe(KeyCode::UP); }
    void SwipeDown() { Swipe(KeyCode::DOWN); }  // no note needs it

    void OnFrame() override;

protected:
    virtual void SwitchStems(bool /*p_on*/) {}
    virtual void UpdateStem() {}                   // at the end of each frame without a scratch
    virtual bool ScratchSwipe() { return false; }  // whether touches keep a scratch alive
    virtual void Swipe(KeyCode p_key) { touchSwipe = p_key; }

    Ref<RhythmGameController> gameController;
    Ref<RhythmPlayer> playerController;

private:
    void DropMissedNotes();
    void CheckSpawnNext();
    int GetSpawnSampleOffset() const;
    void UpdateNormalLane();
    void UpdateSpecialLane();
    void UpdateScratch();

    void CheckNoteHit();
    void CheckSpecialNoteHit(KeyCode p_key);
    void ScratchControl(KeyCode p_key);
    void HitOneOff();
    void BeginSpan();
    void CheckNoteContinued();
    void CompleteSpan();
    void CheckNoteEnd();
    int CheckHitRating(int p_distance);
    void DisplayHitRating(HIT_RATING p_rating);
    void HideRating();
    void ShowPressed(bool p_isPressed);
    void ShowDue();

    std::size_t pendingEventIdx = 0;
    int noteScore = 0;
    HitWindows windows;
    int spanScore = 0, tempSpanScore = 0;  // the points that the held note is worth, and has earned so far
    bool isScratching = false;
    float inputIntervals = 0;  // seconds until a scratch lapses
    bool isHold = false, isTouchBegun = false, wasPressed = false;
    std::optional<KeyCode> touchSwipe;
};

}  // namespace game::rhythm
