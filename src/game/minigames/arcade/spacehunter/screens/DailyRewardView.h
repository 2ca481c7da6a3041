#pragma once

#include "engine/ui/Controls.h"
#include "game/minigames/arcade/common/ScoreManager.h"
#include "game/minigames/arcade/spacehunter/screens/ViewManager.h"

namespace game::arcade::spacehunter {

// A day of the reward calendar. The device stores whether its reward has been claimed, and since when it has been the next day to claim.
class DailyRewardItemController : public Component {
    EXPOSE(DailyRewardItemController, Component, dayItem, rewardedCoins, rewardDayTxt, rewardedCoinTxt, claimedPanel, nextMark)
public:
    int dayItem = 1;  // from 1 to 12
    int rewardedCoins = 50;
    Ref<Label> rewardDayTxt, rewardedCoinTxt;
    Ref<SceneObject> claimedPanel, nextMark;

    bool IsClaimed() const;
    void SetClaimed(bool p_isClaimed) const;
    void SetDayTimeValue() const;  // stores the present time
    double TimeRemains() const;    // seconds until a day has passed since the stored time; 0 if there is none, or if it is in the future

    void Show(bool p_isNext) const;
};

// Daily rewards in coins. Each day can be claimed a day after the last one. After the twelfth, the calendar starts again.
class DailyRewardView : public Component {
    EXPOSE(DailyRewardView, Component, days, coinManager, claimButton, waitTxt, Claim)
public:
    std::vector<Ref<DailyRewardItemController>> days;
    Ref<CoinManager> coinManager;
    Ref<SceneObject> claimButton;
    Ref<Label> waitTxt;

    bool IsRewardDue() const { return Next().TimeRemains() <= 0; }
    void Claim();

    void OnEnable() override { ShowDays(); }
    void OnFrame() override;

private:
    const DailyRewardItemController& Next() const;
    void ShowDays() const;
};

}  // namespace game::arcade::spacehunter
