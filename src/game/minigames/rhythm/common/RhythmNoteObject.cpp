/*
 * Places a pooled note from the song's clock and answers whether it can be hit, has been missed or
 * earns points. Initialize binds it to a lane and a game, and each frame then recomputes its place
 * from sample times instead of adding up movement. When its end passes the despawn line it goes
 * back to the pool and stays idle until it is bound again. The timing methods read the game's
 * clock, so they need a bound note.
 */
#include "game/minigames/rhythm/common/RhythmNoteObject.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/object/Register.h"
#include "game/minigames/rhythm/common/RhythmGameController.h"

namespace game::rhythm {

REGISTER(RhythmNoteObject)

void RhythmNoteObject::Initialize(const MusicEvent& p_event, RhythmLaneController& p_lane, RhythmGameController& p_game) {
    trackedEvent = p_event;
    laneController = &p_lane;
    gameController = &p_game;
    isHeld = false;
    for (const Ref<SurfaceRenderer>& renderer : tinted) renderer->OwnMaterial().color = p_lane.color;
    SetNote();
    UpdatePosition();
}

// The game gets the note back while it is still bound. Clearing the pointers afterwards makes a
// second call harmless and stops OnFrame.
void RhythmNoteObject::ReturnToPool() {
    if (gameController) gameController->ReturnNoteObjectToPool(*this);
    gameController = nullptr;
    laneController = nullptr;
    SpanSample = leftScratchCount = rightScratchCount = 0;
}

// ---- The look of the note

void RhythmNoteObject::SetNote() {
    const bool isArrow = laneController->isSpecialLane && IsOneOff();
    startNote->SetActive(true);
    endNote->SetActive(!IsOneOff());
    spanNote->SetActive(!IsOneOff());
    scratchNote->SetActive(laneController->isSpecialLane && !IsOneOff());
    arrow->object().SetActive(isArrow);
    if (isArrow) SetSwipeType();
}

// The place of the text in the list, modulo 3, gives the direction: index 4 becomes 1, which is
// left. An unlisted text leaves key and sprite as they were.
void RhythmNoteObject::SetSwipeType() {
    static constexpr std::array KEYS = {KeyCode::UP, KeyCode::LEFT, KeyCode::RIGHT};
    const auto type = std::ranges::find(swipeTypes, trackedEvent.text);
    if (type == swipeTypes.end()) return;
    const std::size_t direction = static_cast<std::size_t>(type - swipeTypes.begin()) % KEYS.size();
    swipeControl = KEYS[direction];
    arrow->spriteName = specialNoteSprites[direction];
}

float RhythmNoteObject::DistanceOf(int p_sample) const { return -gameController->GetVerticalUnitOffsetForSampleTime(p_sample); }

void RhythmNoteObject::UpdatePosition() {
    // A held note's start is clamped to the target while its end keeps moving. With start at -2
    // and end at 3, the note sits at 0 with a bar 3 long.
    const float end = DistanceOf(trackedEvent.end), start = isHeld ? std::max(0.f, DistanceOf(trackedEvent.start)) : DistanceOf(trackedEvent.start);
    object().SetPlace(laneController->TargetPosition() + Vector3::FORWARD * start, laneController->TargetRotation());
    endNote->SetLocalPosition({0, 0, end - start});
    // The lower bound keeps the scale above zero once the end reaches the start.
    spanNote->SetLocalScale({1, 1, std::max(end - start, 0.01f)});
}

void RhythmNoteObject::OnFrame() {
    if (!gameController) return;
    UpdatePosition();
    if (endNote->position().z <= laneController->despawnZ) ReturnToPool();
}

void RhythmNoteObject::Hold() {
    isHeld = true;
    startNote->SetActive(false);
}

// ---- Timing, in samples

int RhythmNoteObject::GetHitWindowOnHit() const { return std::abs(trackedEvent.start - gameController->DelayedSampleTime()); }
// Both edges count as hits. With a width of 6000 and a start at 50000, samples 44000 to 56000 are
// hittable, and the note is missed from 56001 on.
bool RhythmNoteObject::IsNoteHittable() const { return GetHitWindowOnHit() <= gameController->HitWindowSampleWidth(); }
bool RhythmNoteObject::IsNoteMissed() const {
    return gameController->DelayedSampleTime() - trackedEvent.start > gameController->HitWindowSampleWidth();
}
bool RhythmNoteObject::IsSpanNoteHittable() const {
    return gameController->DelayedSampleTime() >= trackedEvent.start - gameController->HitWindowSampleWidth() && !IsSpanNoteMissed();
}
bool RhythmNoteObject::IsSpanNoteMissed() const {
    return gameController->DelayedSampleTime() - trackedEvent.end > gameController->HitWindowSampleWidth();
}
bool RhythmNoteObject::IsSpanOver() const { return gameController->DelayedSampleTime() >= trackedEvent.end; }

// Needs a note with a length, since it divides by it. Holding 20000 of 50000 samples for 100
// points gives 40; a press 5000 samples early gives -10 at that moment. Only the upper end is
// capped.
int RhythmNoteObject::GetSpanNotePoints(int p_value) const {
    const auto held = static_cast<float>(gameController->DelayedSampleTime() - trackedEvent.start);
    const float part = held / static_cast<float>(trackedEvent.end - trackedEvent.start);
    return std::min(p_value, static_cast<int>(std::nearbyint(part * static_cast<float>(p_value))));
}

// Grows by at most one a call, so after a long frame the following calls catch up. With SpanSample
// at 10000, a hold of 9999 samples gives 0, and one of 10000 gives 1 and moves the mark to 20000.
int RhythmNoteObject::GetComboSpan() {
    if (gameController->DelayedSampleTime() - trackedEvent.start < SpanSample) return 0;
    SpanSample += COMBO_STEP;
    return 1;
}

// Three rights in a row give true, true, false; a left sets the right count back to 0. A key other
// than right counts as left.
bool RhythmNoteObject::CheckScratchInput(KeyCode p_key) {
    constexpr int MAX_IN_A_ROW = 2;
    const bool isRight = p_key == KeyCode::RIGHT;
    int& count = isRight ? rightScratchCount : leftScratchCount;
    (isRight ? leftScratchCount : rightScratchCount) = 0;
    return ++count <= MAX_IN_A_ROW;
}

}  // namespace game::rhythm
