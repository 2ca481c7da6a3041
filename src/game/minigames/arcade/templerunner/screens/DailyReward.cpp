/*
 * Decides when a coin reward is due, picks its size and plays its presentation. The due time is
 * kept in the stored settings, so the wait goes on while the game is closed. RewardUIController
 * only animates the amount it is given: adding the coins and restarting the wait are up to the
 * caller.
 */
#include "game/minigames/arcade/templerunner/screens/DailyReward.h"

#include <algorithm>
#include <charconv>

#include "engine/audio/Audio.h"
#include "engine/data/StoredSettings.h"
#include "engine/data/Time.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace game::arcade::templerunner {

REGISTER(DailyRewardController)
REGISTER(RewardUIController)

// ---- The time and the amount

static constexpr const char* NEXT_REWARD = "KOVRA_NEXT_DAILY_REWARD_TIME";  // Unix milliseconds, as text

std::int64_t DailyRewardController::TimeUntilReward() const {
    // Stays 0 if the stored text is not a number, which makes the reward due at once.
    std::int64_t next = 0;
    const std::string text = StoredSettings::GetText(NEXT_REWARD, "0");
    std::from_chars(text.data(), text.data() + text.size(), next);
    const std::int64_t left = std::max<std::int64_t>(next, 0) - Time::unixMilliseconds();
    return left > interval() ? 0 : std::max<std::int64_t>(left, 0);  // a later time was stored while the clock was wrong
}

int DailyRewardController::GetRandomReward() const {
    constexpr int STEP = 5;
    // The integer division rounds down to a multiple of STEP: 37 / 5 * 5 gives 35.
    return Random::Int(minRewardValue, maxRewardValue + 1) / STEP * STEP;
}

void DailyRewardController::ResetNextRewardTime() const {
    // Counts from the moment of the call, not from the old due time, so missed rewards do not pile
    // up.
    StoredSettings::Set(NEXT_REWARD, ToText(Time::unixMilliseconds() + interval()));
    StoredSettings::SaveInBackground();
}

// ---- Showing the reward

void RewardUIController::Reward(int p_value) {
    if (!isRewarding()) animation = StartRoutine(Unpack(p_value));
}

Routine RewardUIController::Unpack(int p_value) {
    for (const Ref<SceneObject>& part : {congratsText, sunburst, reward}) part->SetActive(false);
    animatedGiftBox->SetActive(true);
    for (float passed = 0; passed < 2; passed += 0.07f) {
        const Vector3 scale{Random::Float(0.9f, 1.3f), Random::Float(0.9f, 1.3f), 1};
        animatedGiftBox->SetLocalPlace(animatedGiftBox->localPosition(), Quaternion::FromEuler({0, 0, Random::Float(-10, 10)}), scale);
        co_await Seconds(0.07f);
    }
    // The burst grows from the last random scale of the shaking, so the box does not jump in size.
    const Vector3 start = animatedGiftBox->localScale();
    for (float passed = 0; passed < 0.15f; passed += Clock::realDelta()) {
        animatedGiftBox->SetLocalScale(Lerp(start, start * 20, passed / 0.2f));
        co_await NextFrame();
    }
    animatedGiftBox->SetActive(false);
    reward->SetActive(true);
    for (int shown = 1; shown <= p_value; ++shown) {
        rewardText->text = ToText(shown);
        Audio::Play("tick");
        co_await Seconds(0.03f);
    }
    co_await Seconds(0.2f);
    Audio::Play("rewarded");
    congratsText->SetActive(true);
    sunburst->SetActive(true);
    // The routine keeps running while the result is on view, so isRewarding stays true and
    // UIManager::HideRewardUI cannot close the screen yet.
    co_await Seconds(3);
}

}  // namespace game::arcade::templerunner
