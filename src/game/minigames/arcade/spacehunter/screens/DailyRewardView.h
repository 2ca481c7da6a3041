#pragma once

#include "engine/ui/Controls.h"
#include "game/minigames/arcade/common/ScoreManager.h"
#include "game/minigames/arcade/spacehunter/screens/ViewManager.h"

namespace game::arcade::spacehunter {

// A day of the reward calendar. The device keeps whether it has been claimed, and since when it has been the next one.
class DailyRewardItemController : public Component {
    EXPOSE(DailyRewardItemController, Component, dayItem, rewardedCoins, rewardDayTxt, rewardedCoinTxt, claimedPanel, nextMark)
public:
    int dayItem = 1;  // from 1 to 12
    int rewardedCoins = 50;
    Ref<Label> rewardDayTxt, rewardedCoinTxt;
    Ref<SceneObject> claimedPanel, nextMark;

    bool IsClaimed() const;
    void SetClaimed(bool p_isClaimed) const;
    void SetDayTimeValue() const;  // now
    double TimeRemains() const;    // seconds until a day has passed since then; 0 without a time, or with one that is still to come

    void Show(bool p_isNext) const;
};

// Coins for coming back: one day after the other, each a day after the last. After the twelfth it starts anew.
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
