/*
 * Advances a time in each frame, turns it into a progress from 0 to 1, eases that and hands it to
 * UpdateFixTime, where derived classes apply it. Reaching the duration ends a cycle, which leads
 * to the next one or completes the tween. isStarted marks an unfinished run and isPlaying one that
 * moves its value, so a pause clears only the latter.
 */
#include "game/ui/tweens/LTweenBase.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/ui/Controls.h"

namespace game {

REGISTER(LTweenBase)
REGISTER(LTweenBaseViewer)

void LTweenBase::OnStart() {
    if (std::exchange(isAutoPlay, false)) Play();
}

void LTweenBase::Play() {
    isPlaying = true;
    // During a run, a second call only lifts a pause. The time starts over only after completion
    // or a stop.
    if (std::exchange(isStarted, true)) return;
    enabled = true;
    isReversePingPong = false;
    loopCount = 0;
    playTime = -delay;
    UpdatePercentTime(0);
    if (duration < 0) CompleteTween();
    for (LTweenBase& tween : LiveList(subTweens)) tween.Play();
}

void LTweenBase::OnFrame() { UpdateByDeltaTime(ignoresTimeScale ? Clock::awakeDelta() : Clock::delta()); }

void LTweenBase::UpdateByDeltaTime(float p_seconds) {
    if (!isStarted) return;
    // Time is added during a pause too: after 0.3 seconds of pause at 0.4, the value jumps to that
    // of 0.7.
    playTime += p_seconds;
    if (!isPlaying || playTime <= 0) return;
    UpdateRawTime(std::min(playTime, duration));
    // A handler of OnUpdateEvent may have stopped the tween, and then the cycle must not end as
    // well.
    if (playTime >= duration && isStarted) EndCycle();
}

void LTweenBase::UpdateRawTime(float p_seconds) {
    // The comparison gives exactly 1 at the end, and avoids 0 / 0 when the duration is 0.
    UpdatePercentTime(p_seconds == duration ? 1 : p_seconds / duration);
    OnUpdateEvent(*this);
}

void LTweenBase::UpdatePercentTime(float p_part) {
    currentTime = p_part;
    const float part = isReversePingPong ? 1 - p_part : p_part;
    UpdateFixTime(ease == LTweenEase::UseCurve ? animationCurve.At(part) : Ease(ease, part));
}

void LTweenBase::EndCycle() {
    ++loopCount;
    // With loop at 2, the counts 1 and 2 lead to another cycle and 3 completes the tween, so three
    // cycles run.
    if (loop >= 0 && loopCount > loop) return CompleteTween();
    playTime = -delayLoop;
    if (isPingPong) isReversePingPong = !isReversePingPong;
    OnLoopCompleted(loopCount, *this);
}

void LTweenBase::CompleteTween() {
    // Cleared before the event, so that Play in a handler begins a new run instead of continuing
    // this one.
    isPlaying = isStarted = isReversePingPong = false;
    OnCompleted(*this);
    if (isResetWhenComplete) UpdatePercentTime(0);
    if (!isAutoDestroyWhenComplete) return;
    if (const auto pressScale = object().Get<PressScale>()) pressScale->enabled = true;
    CallDestroy();
}

void LTweenBase::Pause() {
    isPlaying = false;
    for (LTweenBase& tween : LiveList(subTweens)) tween.Pause();
}

void LTweenBase::Resume() {
    isPlaying = true;
    for (LTweenBase& tween : LiveList(subTweens)) tween.Resume();
}

void LTweenBase::Stop(bool p_toEnd) {
    isPlaying = isStarted = isReversePingPong = false;
    enabled = false;
    // The backward flag is already cleared, so this shows the end value even if a backward cycle
    // was running.
    if (p_toEnd) UpdatePercentTime(1);
    for (LTweenBase& tween : LiveList(subTweens)) tween.Stop(p_toEnd);
}

void LTweenBase::ResetTween() {
    Stop(false);
    UpdatePercentTime(0);
    for (LTweenBase& tween : LiveList(subTweens)) tween.ResetTween();
}

void LTweenBase::Reverse() {
    // This only notes the direction. LTweenOf overrides the method to swap its two values as well.
    isReverseMode = !isReverseMode;
    for (LTweenBase& tween : LiveList(subTweens)) tween.Reverse();
}

void LTweenBase::SetReverseMode(bool p_isReverse) {
    if (isReverseMode != p_isReverse) Reverse();
}

void LTweenBase::CallDestroy() {
    OnCompleted = OnUpdateEvent = nullptr;
    OnLoopCompleted = nullptr;
    Destroy();
}

std::vector<Ref<LTweenBase>> LTweenBaseViewer::ActiveTweens() const {
    std::vector<Ref<LTweenBase>> tweens;
    for (const auto& [tween, isActive] : {std::pair(tween1, tween1Active), {tween2, tween2Active}, {tween3, tween3Active}, {tween4, tween4Active}})
        if (isActive) tweens.push_back(tween);
    return tweens;
}

void LTweenBaseViewer::Play() {
    lastTime = Clock::realTime();
    const auto tweens = ActiveTweens();
    for (LTweenBase& tween : LiveList(tweens)) tween.Play();
}

void LTweenBaseViewer::ResetTween() {
    const auto tweens = ActiveTweens();
    for (LTweenBase& tween : LiveList(tweens)) tween.ResetTween();
}

}  // namespace game
