/*
 * Runs a reward calendar whose state lives in the device's settings, under one claimed flag and
 * one time for each day. The view finds the first unclaimed day and asks it how long it still has
 * to wait. Claim marks that day, starts the wait of the following one, adds the coins and redraws
 * the days. OnFrame keeps the button and the waiting text up to date.
 */
#include "game/minigames/arcade/spacehunter/screens/DailyRewardView.h"

#include <algorithm>
#include <cmath>
#include <ctime>

#include "engine/data/StoredSettings.h"
#include "engine/data/Time.h"
#include "engine/object/Register.h"
#include "game/minigames/arcade/common/StoredNumber.h"
#include "game/minigames/arcade/spacehunter/SoundManager.h"

namespace game::arcade::spacehunter {

REGISTER(DailyRewardItemController)
REGISTER(DailyRewardView)

static std::time_t now() { return static_cast<std::time_t>(Time::unixMilliseconds() / 1000); }

// ---- A day

static std::string KeyOf(const char* p_prefix, int p_day) { return Text(p_prefix, "_DAY_", p_day); }

// The day number is part of the key, such as "CLAIMED_DAY_3", so two items with the same dayItem
// would share their state.
bool DailyRewardItemController::IsClaimed() const { return StoredSettings::GetInt(KeyOf("CLAIMED", dayItem)) == 1; }

void DailyRewardItemController::SetClaimed(bool p_isClaimed) const { StoredSettings::Set(KeyOf("CLAIMED", dayItem), p_isClaimed ? 1 : 0); }

// The local time as "2026:3:9:18:5:0".
void DailyRewardItemController::SetDayTimeValue() const {
    const std::time_t time = now();
    std::tm day{};
    localtime_r(&time, &day);
    // std::tm counts years from 1900 and months from 0; TimeRemains undoes both shifts when it
    // reads the text.
    StoredSettings::Set(KeyOf("TIME", dayItem),
                        Text(day.tm_year + 1900, ":", day.tm_mon + 1, ":", day.tm_mday, ":", day.tm_hour, ":", day.tm_min, ":", day.tm_sec));
}

double DailyRewardItemController::TimeRemains() const {
    constexpr double DAY = 24 * 3600;
    if (dayItem == 1) return 0;  // the first reward never waits
    std::tm day{};
    // A negative value lets mktime work out whether daylight saving time applied at the stored
    // local time.
    day.tm_isdst = -1;
    const std::string text = StoredSettings::GetText(KeyOf("TIME", dayItem));
    const int read =
        std::sscanf(text.c_str(), "%5d:%5d:%5d:%5d:%5d:%5d", &day.tm_year, &day.tm_mon, &day.tm_mday, &day.tm_hour, &day.tm_min, &day.tm_sec);
    // Without all six numbers there is no usable time, so the day does not wait.
    if (read != 6) return 0;
    day.tm_year -= 1900;
    --day.tm_mon;
    const double passed = std::difftime(now(), std::mktime(&day));
    // A time stored 10 hours ago leaves 86400 - 36000 = 50400 seconds.
    return passed < 0 ? 0 : std::max(0., DAY - passed);
}

void DailyRewardItemController::Show(bool p_isNext) const {
    if (dayItem == 1 && !StoredSettings::Has(KeyOf("TIME", dayItem))) SetDayTimeValue();
    rewardDayTxt->text = Text("DAY ", dayItem);
    rewardedCoinTxt->text = ToText(rewardedCoins);
    claimedPanel->SetActive(IsClaimed());
    nextMark->SetActive(p_isNext);
}

// ---- The calendar

const DailyRewardItemController& DailyRewardView::Next() const {
    // Takes the first unclaimed day in list order. If all are claimed, the first day comes back
    // although it is claimed, which is how Claim recognises a finished calendar. The list must not
    // be empty.
    const auto next = std::ranges::find_if(days, [](const Ref<DailyRewardItemController>& p_day) { return !p_day->IsClaimed(); });
    return next == days.end() ? *days.front() : **next;
}

void DailyRewardView::Claim() {
    const DailyRewardItemController& day = Next();
    if (day.TimeRemains() > 0) return;
    // A claimed day here means that the calendar is full. The flags are cleared before the new one
    // is set, or this claim would be wiped as well.
    if (day.IsClaimed())
        for (const Ref<DailyRewardItemController>& each : days) each->SetClaimed(false);
    day.SetClaimed(true);
    // Since the day has just been marked, Next now gives the following one, whose wait starts
    // here.
    Next().SetDayTimeValue();
    coinManager->AddCoins(day.rewardedCoins);
    StoredSettings::SaveInBackground();
    SoundManager::PlayOneSound("rewarded");
    ShowDays();
}

void DailyRewardView::ShowDays() const {
    // Next returns the item itself and not a copy, so comparing addresses finds it.
    for (const Ref<DailyRewardItemController>& day : days) day->Show(&*day == &Next());
}

void DailyRewardView::OnFrame() {
    const double left = Next().TimeRemains();
    claimButton->SetActive(left <= 0);
    waitTxt->object().SetActive(left > 0);
    // Minutes are rounded up, so the text does not show 0 while there is still time left. Above
    // 60, hours are rounded up too: 5400 seconds are 90 minutes, and (90 + 59) / 60 gives 2 hours.
    const int minutes = static_cast<int>(std::ceil(left / 60));
    waitTxt->text = minutes > 60 ? Text("Come back in ", (minutes + 59) / 60, " hours") : Text("Come back in ", minutes, " min");
}

}  // namespace game::arcade::spacehunter
