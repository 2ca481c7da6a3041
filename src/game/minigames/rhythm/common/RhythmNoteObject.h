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
    EXPOSE(RhythmNoteObject, Component, startNote, endNote, spanNote, scratchNote, arrow, tinted, arrowSprites, swipeTypes)
public:
    static constexpr int COMBO_STEP = 10000;  // samples of holding for which a combo grows by one

    Ref<SceneObject> startNote, endNote;
    Ref<SceneObject> spanNote;  // one metre long
    Ref<SceneObject> scratchNote;
    Ref<Sprite> arrow;
    std::vector<Ref<SurfaceRenderer>> tinted;  // they take the color of the lane
    std::vector<std::string> arrowSprites;     // up, left and right
    std::vector<std::string> swipeTypes;       // the texts of these directions in a song; more of them begin with up again

    int SpanSample = 0;  // how long it has to be held for the next step of the combo, in samples
    int leftScratchCount = 0, rightScratchCount = 0;
    KeyCode swipeControl = KeyCode::NONE;  // the arrow key that stands for its direction
    bool isHeld = false;                   // its head stays on the target

    void Initialize(const MusicEvent& p_event, RhythmLaneController& p_lane, RhythmGameController& p_game);
    void ReturnToPool();

    bool IsOneOff() const { return trackedEvent.start == trackedEvent.end; }
    bool IsNoteHittable() const;
    bool IsNoteMissed() const;
    bool IsSpanNoteHittable() const;
    bool IsSpanNoteMissed() const;
    bool IsSpanOver() const;
    int GetHitWindowOnHit() const;             // how far the song is from its start, in samples
    int GetSpanNotePoints(int p_value) const;  // the part of them that it has been held for
    int GetComboSpan();                        // by how much the combo grows now
    bool CheckScratchInput(KeyCode p_key);     // false from the third time in the same direction on
    void Hold();                               // from now on
    void OnSpanComplete() { spanNote->SetActive(false); }

    void OnFrame() override;

private:
    void SetNote();
    void SetSwipeType();
    void UpdatePosition();
    float DistanceOf(int p_sample) const;  // ahead of the target, in metres

    MusicEvent trackedEvent;
    Ref<RhythmLaneController> laneController;
    Ref<RhythmGameController> gameController;
};

}  // namespace game::rhythm
