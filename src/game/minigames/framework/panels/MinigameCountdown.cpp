/*
 * Runs a countdown as a routine that shows each text, waits, and raises its two events on the way.
 * Play clears the previous display before it starts the routine.
 */
#include "game/minigames/framework/panels/MinigameCountdown.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/ui/tweens/LTweens.h"

namespace game {

REGISTER(MinigameCountdown)

void MinigameCountdown::Play(float p_first) {
    Stop();
    object().SetActive(true);
    StartRoutine(Count(p_first));
}

void MinigameCountdown::Stop() {
    Audio::StopAll(sound, 0.1f);
    object().SetActive(false);
}

Routine MinigameCountdown::Count(float p_first) {
    Audio::Play(sound);
    for (int number = 3; number > 0; --number) {
        ShowText(ToText(number));
        // Only the "3" lasts for p_first. With 0.4, "GO!" appears after 2.4 s instead of 3.
        co_await Seconds(number == 3 ? p_first : 1);
    }
    ShowText("GO!");
    EventGo();
    co_await Seconds(0.75f);
    // Hidden before the event, so that a listener can call ShowText without its text vanishing
    // again.
    object().SetActive(false);
    EventFinished();
}

void MinigameCountdown::ShowText(const std::string& p_text) {
    object().SetActive(true);
    countDownText->text = p_text;
    LTweenScale::Play(container,
                      {.from = Vector3::ONE * 0.5f, .to = Vector3::ONE, .time = 0.6f, .ease = LTweenEase::ElasticOut, .replaceCurrentTween = true});
}

}  // namespace game
