#pragma once

#include <cstdint>

#include "engine/ui/Label.h"
#include "game/minigames/arcade/common/ScoreManager.h"

namespace game::arcade::templerunner {

// A reward in coins every few hours. The device stores the time of the next one.
class DailyRewardController : public Component {
    EXPOSE(DailyRewardController, Component, disable, rewardIntervalHours, rewardIntervalMinutes, rewardIntervalSeconds, minRewardValue,
           maxRewardValue)
public:
    bool disable = false;
    int rewardIntervalHours = 6, rewardIntervalMinutes = 0, rewardIntervalSeconds = 0;
    int minRewardValue = 20, maxRewardValue = 50;

    std::int64_t TimeUntilReward() const;  // milliseconds, at most the interval; 0 if the reward is due
    bool CanRewardNow() const { return TimeUntilReward() == 0; }
    int GetRandomReward() const;  // a multiple of 5
    void ResetNextRewardTime() const;

private:
    std::int64_t interval() const { return (rewardIntervalHours * 60LL + rewardIntervalMinutes) * 60'000 + rewardIntervalSeconds * 1000LL; }
};

// Shows a reward: a gift box that shakes and bursts, and the coins that were in it.
class RewardUIController : public Component {
    EXPOSE(RewardUIController, Component, animatedGiftBox, congratsText, sunburst, reward, rewardText)
public:
    Ref<SceneObject> animatedGiftBox, congratsText, sunburst, reward;
    Ref<Label> rewardText;

    bool isRewarding() const { return animation.isRunning(); }
    void Reward(int p_value);

private:
    Routine Unpack(int p_value);

    Routine animation;
};

}  // namespace game::arcade::templerunner
