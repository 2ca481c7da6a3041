/*
 * Plays one lane, frame by frame. Events become notes when the song's clock comes near them and
 * wait in trackedNotes, from where a note is either missed, hit at once, or moved to currentSpan
 * while it is held or scratched. Touch methods only leave flags behind, which the frame step reads
 * together with the keys. Points of a span gather in tempSpanScore and are added to the score when
 * it ends. Initialize must run before the first frame counts, and laneEvents must be in order of
 * time.
 */
#include "game/minigames/rhythm/common/RhythmLaneController.h"

#include <algorithm>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/data/Contains.h"
#include "engine/data/EnumTable.h"
#include "engine/input/PlayKeys.h"
#include "engine/object/Register.h"
#include "game/minigames/rhythm/common/DJGameSoundConfig.h"
#include "game/minigames/rhythm/common/RhythmGameController.h"
#include "game/ui/tweens/LTweens.h"

namespace game::rhythm {

REGISTER(RhythmLaneController)

void RhythmLaneController::Initialize(RhythmGameController& p_game, RhythmPlayer& p_player) {
    gameController = &p_game;
    playerController = &p_player;
    // Score and windows are copied, so the game must have worked them out by now; later changes
    // there do not reach the lane.
    noteScore = p_game.getScorePerNote();
    windows = p_game.hitWindows;
    ShowPressed(false);
    HideRating();
}

bool RhythmLaneController::DoesMatchPayload(const std::string& p_text) const { return Contains(matchedPayloads, p_text); }

void RhythmLaneController::Restart(int p_newSampleTime) {
    // Finds the first event at or after the new time. With events at 100, 200 and 300, a time of
    // 150 continues at index 1.
    const auto next = std::ranges::find_if(laneEvents, [&](const MusicEvent& p_event) { return p_event.start >= p_newSampleTime; });
    if (next != laneEvents.end()) pendingEventIdx = static_cast<std::size_t>(next - laneEvents.begin());
    // The list is emptied before the notes go back, so the lane tracks none of them by the time
    // they are in the pool.
    for (const Ref<RhythmNoteObject>& note : std::exchange(trackedNotes, {}))
        if (note) note->ReturnToPool();
    CheckNoteStopped();
}

// Unlike CheckNoteEnd, this gives no points and puts the note back into the pool at once. What
// tempSpanScore still holds is cleared when the next span begins.
void RhythmLaneController::CheckNoteStopped() {
    if (const auto span = std::exchange(currentSpan, nullptr)) span->ReturnToPool();
    isScratching = false;
    if (spanNoteFX) spanNoteFX->Stop();
}

void RhythmLaneController::OnFrame() {
    if (!gameController || !gameController->hasStarted) return;
    CheckSpawnNext();  // first, since notes may be past already after a stall
    DropMissedNotes();
    // If this was a scratch, UpdateScratch finds no span later in the same frame and ends the
    // scratch.
    if (currentSpan && currentSpan->IsSpanNoteMissed()) currentSpan = nullptr;
    if (isSpecialLane) UpdateSpecialLane();
    else UpdateNormalLane();
    if (!isScratching) UpdateStem();
    ShowDue();
}

// ---- Notes on their way

void RhythmLaneController::DropMissedNotes() {
    // Looking at the front is enough, as the oldest note comes first. The loop matters after a
    // stall, when several notes may have passed in one frame, and each counts as its own miss.
    while (!trackedNotes.empty() && trackedNotes.front()->IsNoteMissed()) {
        trackedNotes.pop_front();  // the note goes on behind the target, and returns itself to the pool
        playerController->ResetCombo();
        playerController->IncrementHitRating(HIT_RATING::MISS);
        DisplayHitRating(HIT_RATING::MISS);
        DisableTrack();
        Audio::Play(DJGameSoundConfig::DJ_MISS);
    }
}

// The time a note needs from its spawn point to the lane, in samples. From 20 metres away at 10
// metres a second it is 2 s, so notes spawn two seconds' worth of samples early.
int RhythmLaneController::GetSpawnSampleOffset() const {
    const double seconds = static_cast<double>(spawnZ - object().position().z) / static_cast<double>(gameController->noteSpeed);
    return static_cast<int>(seconds * gameController->SampleRate());
}

void RhythmLaneController::CheckSpawnNext() {
    const int limit = gameController->DelayedSampleTime() + GetSpawnSampleOffset();
    // Stops at the first event that is still too far off, hence the need for sorted events. The
    // index only moves forward here, so no event spawns twice.
    for (; pendingEventIdx < laneEvents.size() && laneEvents[pendingEventIdx].start < limit; ++pendingEventIdx) {
        RhythmNoteObject& note = gameController->GetFreshNoteObject();
        note.Initialize(laneEvents[pendingEventIdx], *this, *gameController);
        trackedNotes.push_back(&note);
    }
}

// ---- Presses

void RhythmLaneController::UpdateNormalLane() {
    // The flag is taken and cleared, so a tap that began and ended between two frames still counts
    // as one press, although isHold is false again.
    const bool isBegun = std::exchange(isTouchBegun, false) || PlayKeys::IsDown(keyboardButton);
    const bool isPressed = isHold || isBegun || PlayKeys::IsHeld(keyboardButton);
    if (isBegun) {
        // Closes a span still in progress and adds its points, since BeginSpan would overwrite it.
        CheckNoteEnd();
        CheckNoteHit();
        Audio::Play(DJGameSoundConfig::DJ_NOTES_PRESS);
    }
    // A span begun by this very press already earns points in this frame. On release, CheckNoteEnd
    // runs once, in the first frame without a press.
    if (isPressed) CheckNoteContinued();
    else if (wasPressed) CheckNoteEnd();
    if (isPressed != wasPressed) ShowPressed(isPressed);
    wasPressed = isPressed;
}

// Only the oldest note can be hit. While it is out of reach, a press does nothing, even if a later
// note is closer to the player's intent.
void RhythmLaneController::CheckNoteHit() {
    if (trackedNotes.empty() || !trackedNotes.front()->IsNoteHittable()) return;
    if (trackedNotes.front()->IsOneOff()) HitOneOff();
    else BeginSpan();
}

void RhythmLaneController::HitOneOff() {
    // A copy, not a reference to the front, which would dangle after the pop.
    const Ref<RhythmNoteObject> note = trackedNotes.front();
    trackedNotes.pop_front();
    playerController->AddScore(CheckHitRating(note->GetHitWindowOnHit()));
    playerController->AddCombo(1);
    note->ReturnToPool();
    noteFX->Play();
    SwitchStems(true);
}

// The rating of the first press sets what the whole span is worth. Score and combo come later, as
// the note is held.
void RhythmLaneController::BeginSpan() {
    currentSpan = trackedNotes.front();
    trackedNotes.pop_front();
    spanScore = CheckHitRating(currentSpan->GetHitWindowOnHit());
    tempSpanScore = 0;
    currentSpan->Hold();
    SwitchStems(true);
}

void RhythmLaneController::CheckNoteContinued() {
    if (!currentSpan) return;
    // The points so far are worked out anew each frame, not summed up. If a span worth 200 has
    // earned 120 when the player lets go, CheckNoteEnd adds 120; held to the end, it adds 200.
    tempSpanScore = currentSpan->GetSpanNotePoints(spanScore);
    if (const int steps = currentSpan->GetComboSpan()) playerController->AddCombo(steps);
    playerController->AddSpanScore(tempSpanScore);
    if (!spanNoteFX->isPlaying()) spanNoteFX->Play();
    if (currentSpan->IsSpanOver()) CompleteSpan();
}

void RhythmLaneController::CompleteSpan() {
    // Gives the full worth, whatever the last frame had worked out.
    tempSpanScore = spanScore;
    noteFX->Play();
    std::exchange(currentSpan, nullptr)->ReturnToPool();
    spanNoteFX->Stop();
    playerController->AddScore(std::exchange(tempSpanScore, 0));
    // A finished scratch ends here and not in UpdateScratch, so the music is switched off without
    // a loss of combo.
    if (std::exchange(isScratching, false)) SwitchStems(false);
}

// A player who releases early gets the points for the part that was held.
void RhythmLaneController::CheckNoteEnd() {
    if (!currentSpan) return;
    currentSpan->isHeld = false;
    currentSpan = nullptr;
    spanNoteFX->Stop();
    playerController->AddScore(std::exchange(tempSpanScore, 0));
}

// ---- Swipes

void RhythmLaneController::UpdateSpecialLane() {
    std::optional<KeyCode> swipe = std::exchange(touchSwipe, std::nullopt);
    bool isPressed = isHold;
    // A key replaces a touch swipe of the same frame, and of several keys the last in this list
    // wins.
    for (const KeyCode key : {KeyCode::UP, KeyCode::LEFT, KeyCode::RIGHT}) {
        if (PlayKeys::IsDown(key)) swipe = key;
        isPressed = isPressed || PlayKeys::IsHeld(key);
    }
    if (swipe) {
        // The hit comes first, so that the swipe that begins a scratch can also feed it.
        // UpdateScratch would otherwise find no time left and end it in the same frame.
        CheckSpecialNoteHit(*swipe);
        ScratchControl(*swipe);
        Audio::Play(DJGameSoundConfig::DJ_NOTES_PRESS);
    }
    if (isScratching) UpdateScratch();
    // Read after UpdateScratch, which may just have ended the scratch.
    isPressed = isPressed || isScratching;
    if (isPressed != wasPressed) ShowPressed(isPressed);
    wasPressed = isPressed;
}

static bool IsSideways(KeyCode p_key) { return p_key == KeyCode::LEFT || p_key == KeyCode::RIGHT; }

void RhythmLaneController::CheckSpecialNoteHit(KeyCode p_key) {
    if (trackedNotes.empty() || !trackedNotes.front()->IsNoteHittable()) return;
    RhythmNoteObject& note = *trackedNotes.front();
    // A single note needs its own direction, and a wrong swipe leaves it in place for another try.
    // A span starts with left or right alike.
    if (note.IsOneOff()) {
        if (note.swipeControl == p_key) HitOneOff();
    } else if (IsSideways(p_key)) {
        BeginSpan();
        isScratching = true;
    }
}

// A scratch lasts as long as its direction keeps changing.
void RhythmLaneController::ScratchControl(KeyCode p_key) {
    constexpr float LAPSE = 0.5f;  // seconds
    if (!currentSpan || !IsSideways(p_key)) return;
    // Sets the time to half a second again and does not add to it, so quick swipes can't save up
    // time.
    if (currentSpan->CheckScratchInput(p_key) && currentSpan->IsSpanNoteHittable()) inputIntervals = LAPSE;
}

void RhythmLaneController::UpdateScratch() {
    if (ScratchSwipe()) inputIntervals = 0.3f;
    inputIntervals -= Clock::delta();
    // Ends the scratch when its time is up or its span is gone. The part that was played keeps its
    // points, but the combo is lost.
    if (currentSpan && inputIntervals > 0) return CheckNoteContinued();
    isScratching = false;
    CheckNoteEnd();
    playerController->ResetCombo();
    SwitchStems(false);
}

// ---- Ratings and their effects

int RhythmLaneController::CheckHitRating(int p_distance) {
    // Rates, counts and shows the hit in one go, so it must run once for each note.
    const HIT_RATING rating = RateHit(p_distance, windows);
    playerController->IncrementHitRating(rating);
    DisplayHitRating(rating);
    return GetPoints(rating, noteScore);
}

void RhythmLaneController::DisplayHitRating(HIT_RATING p_rating) {
    // The looks stand in the order of HIT_RATING.
    static const EnumTable<HIT_RATING, std::pair<const char*, Color>> LOOKS(
        {{"PERFECT!", Color(0, 1, 0)}, {"GREAT!", Color(1, 0.92f, 0.016f)}, {"GOOD!", Color(0, 1, 1)}, {"MISS!", Color(1, 0, 0)}});
    if (!ratingText) return;
    const auto& [text, textColor] = LOOKS[p_rating];
    ratingText->text = text;
    ratingText->color = textColor;
    ratingText->object().SetActive(true);
    LTweenScale::Play(&ratingText->object(), {.from = Vector3::ONE * 0.5f, .to = Vector3::ONE, .time = 0.15f, .replaceCurrentTween = true});
    constexpr float SHOWN = 0.7f;  // seconds
    // Drops the timer of the rating before. Without this, a rating shown 0.5 s after another would
    // vanish after 0.2 s.
    CancelCall(Call<&RhythmLaneController::HideRating>(this));
    CallLater(SHOWN, Call<&RhythmLaneController::HideRating>(this));
}

void RhythmLaneController::HideRating() {
    if (ratingText) ratingText->object().SetActive(false);
}

void RhythmLaneController::ShowPressed(bool p_isPressed) {
    constexpr float PRESSED_HEIGHT = 3;
    targetVisuals->SetLocalScale({1, p_isPressed ? PRESSED_HEIGHT : 1, 1});
    hitLook->SetActive(p_isPressed);
    if (!p_isPressed) spanNoteFX->Stop();
}

void RhythmLaneController::ShowDue() {
    // The cue is narrower than what can be hit: it lights up only where a press would be great or
    // better. It is worked out last in the frame, so a note that was just hit no longer counts.
    const bool isDue = !trackedNotes.empty() && trackedNotes.front()->GetHitWindowOnHit() <= windows.great;
    dueLook->SetActive(isDue);
    nextKey = !isDue ? ""
                     : NameOf(!isSpecialLane                     ? keyboardButton
                              : trackedNotes.front()->IsOneOff() ? trackedNotes.front()->swipeControl
                                                                 : KeyCode::LEFT);
}

}  // namespace game::rhythm
