#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/audio/LayeredMusic.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game::rhythm {

class RhythmGameController;
class RhythmLaneController;

// One note on its way along a lane, at the place that the song's clock gives it. It is a tap, or a note to hold, which has a length; on the special
// lane these are an arrow to swipe and a scratch. Notes are pooled.
class RhythmNoteObject : public Component {
    EXPOSE(RhythmNoteObject, Component, startNote, endNote, spanNote, scratchNote, arrow, tinted, specialNoteSprites, swipeTypes)
public:
    static constexpr int COMBO_STEP = 10000;  // samples of holding for which a combo grows by one

    Ref<SceneObject> startNote, endNote;
    Ref<SceneObject> spanNote;  // an object one metre long, which is scaled to the length of the note
    Ref<SceneObject> scratchNote;
    Ref<Sprite> arrow;
    std::vector<Ref<SurfaceRenderer>> tinted;     // the parts that take the color of the lane
    std::vector<std::string> specialNoteSprites;  // up, left and right
    std::vector<std::string> swipeTypes;          // the texts of these directions in a song; further texts begin with up again

    int SpanSample = COMBO_STEP;  // samples for which the note has to be held for the next step of the combo; 0 at first for a reused note
    int leftScratchCount = 0, rightScratchCount = 0;
    KeyCode swipeControl = KeyCode::NONE;  // the arrow key for the note's direction
    bool isHeld = false;                   // while it is held, its bar begins at the target

    void Initialize(const MusicEvent& p_event, RhythmLaneController& p_lane, RhythmGameController& p_game);
    void ReturnToPool();

    bool IsOneOff() const { return trackedEvent.start == trackedEvent.end; }
    bool IsNoteHittable() const;
    bool IsNoteMissed() const;
    bool IsSpanNoteHittable() const;
    bool IsSpanNoteMissed() const;
    bool IsSpanOver() const;
    int GetHitWindowOnHit() const;             // samples between the song's position and the start of the note
    int GetSpanNotePoints(int p_value) const;  // the part of p_value for which the note has been held
    int GetComboSpan();                        // the number by which the combo grows now
    bool CheckScratchInput(KeyCode p_key);     // false from the third input in the same direction on
    void Hold();                               // the note is held from now on
    void OnSpanComplete() { spanNote->SetActive(false); }

    void OnFrame() override;

private:
    void SetNote();
    void SetSwipeType();
    void UpdatePosition();
    float DistanceOf(int p_sample) const;  // metres ahead of the target

    MusicEvent trackedEvent;
    Ref<RhythmLaneController> laneController;
    Ref<RhythmGameController> gameController;
};

}  // namespace game::rhythm
