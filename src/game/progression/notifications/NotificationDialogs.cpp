#include "game/progression/notifications/NotificationDialogs.h"

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/core/LocalizationManager.h"
#include "game/data/PlayerManager.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/ui/BaseItemUI.h"
#include "game/ui/tweens/LTweens.h"
#include "game/world/ui/status/WorldPlayerLevelUI.h"

namespace game {

REGISTER(NotificationDialogBase)
REGISTER(NotificationDialogMessage)
REGISTER(NotificationDialogServerMessage)
REGISTER(NotificationDialogLevelUp)
REGISTER(NotificationDialogRewardItem)
REGISTER(NotificationDialogReward)
REGISTER(NotificationDialogDailyReward)

// ---- What all have in common

void NotificationDialogBase::Show() {
    object().SetActive(true);
    LTweenScale::Play(container, {.from = Vector3::ONE * 0.8f, .to = Vector3::ONE, .time = 0.25f, .ease = LTweenEase::EaseOut});
}

void NotificationDialogBase::Close() {
    CancelCalls();
    object().SetActive(false);
    NotificationDialogManager::DialogClosed();
}

void NotificationDialogBase::AutoClose(float p_delay) {
    CancelCalls();
    CallLater(p_delay, Call<&NotificationDialogBase::Close>(this));
}

void NotificationDialogBase::SetHeader(const std::string& p_key) { LocalizationManager::SetMessageText(*header, p_key); }
void NotificationDialogBase::SetContent(const std::string& p_key) { LocalizationManager::SetText(*content, p_key); }

// ---- Messages

static void ShowButton(Label& p_name, const std::string& p_key) {
    LocalizationManager::SetText(p_name, p_key);
    p_name.object().parent()->SetActive(!p_key.empty());
}

void NotificationDialogMessage::ShowItem(const Shared<NotificationDialogMessageDAO>& p_message) {
    currentMessage = p_message;
    SetHeader(p_message->header);
    SetContent(p_message->content);
    isCountingDown = p_message->targetCountDownTime > 0;
    lblCountDown->object().SetActive(isCountingDown);
    ShowButton(*lblYes, isCountingDown ? "" : p_message->btnYesName);
    ShowButton(*lblNo, isCountingDown ? "" : p_message->btnNoName);
    lockScreen->SetActive(p_message->isLockScreen);
}

void NotificationDialogMessage::OnFrame() {
    if (!isCountingDown) return;
    const float remaining = std::max(0.f, currentMessage->targetCountDownTime - Clock::realTime());
    const auto& inOtherWords = currentMessage->EventOnCountDown;
    lblCountDown->text = inOtherWords ? inOtherWords(remaining) : FormatCountDown(remaining);
    if (remaining == 0) CompleteCountDown();
}

std::string NotificationDialogMessage::FormatCountDown(float p_seconds) {
    const int seconds = static_cast<int>(std::ceil(p_seconds)), minutes = seconds / 60, hours = minutes / 60;
    const auto twoDigits = [](int p_number) { return FormatNumber(p_number, "00"); };
    if (hours > 0) return Text(hours, ":", twoDigits(minutes % 60), ":", twoDigits(seconds % 60));
    return minutes > 0 ? Text(twoDigits(minutes), ":", twoDigits(seconds % 60)) : ToText(seconds);
}

void NotificationDialogMessage::CompleteCountDown() {
    isCountingDown = false;
    lblCountDown->object().SetActive(false);
    SetContent(currentMessage->contentComplete);
    ShowButton(*lblYes, currentMessage->btnYesName);
    if (currentMessage->isAutoDoneCountDown) OnUIClickYes();
}

void NotificationDialogMessage::Answer(const NotificationDialogMessageDAO::Answer& p_answer) {
    Audio::Play("ui_positive");
    if (!p_answer || p_answer(*currentMessage)) Close();
}

// ---- Levels and rewards

void NotificationDialogLevelUp::Show(int p_level) {
    constexpr float SECONDS_SHOWN = 4;
    Show();
    playerLevel->SetLevel(p_level);
    playerLevel->SetLevelProgress(1);
    Audio::Play("oru_rewards");
    AutoClose(SECONDS_SHOWN);
}

void NotificationDialogRewardItem::SetReward(const RewardItemDAO& p_reward) {
    const auto amount = static_cast<int>(p_reward.amount);
    const Shared<ItemVO> item = p_reward.type == RewardType::ITEM ? p_reward.itemVO() : nullptr;
    lblAmount->text = item && amount > 1 ? Text("X", amount) : "";
    lblName->text = item ? item->displayName : FormatNumber(amount, "#,##0");
    if (item) return ShowCatalogueItem(*this, *item);
    ShowTexture(nullptr);
    SetIcon("Coin");
}

void NotificationDialogReward::SetRewardType(NotificationDialogRewardType p_type) {
    static constexpr const char* HEADERS[] = {"REWARD!", "FOUND!", "LEVEL REWARD!", "COLLECT!"};
    SetHeader(HEADERS[static_cast<int>(p_type)]);
}

void NotificationDialogReward::ShowItem(const Shared<RewardItemDAO>& p_reward) {
    PlayerManager::CollectRewardItem(p_reward);
    item->SetReward(*p_reward);
    Audio::Play("oru_rewards");
    AutoClose(SECONDS_SHOWN);
}

void NotificationDialogReward::OnDestroy() {
    for (const Shared<RewardItemDAO>& reward : entries) PlayerManager::CollectRewardItem(reward);
}

void NotificationDialogDailyReward::Show(const std::vector<Shared<RewardItemDAO>>& p_rewards) {
    rewardItems.insert(rewardItems.end(), p_rewards.begin(), p_rewards.end());
    double coins = 0;
    for (const Shared<RewardItemDAO>& reward : rewardItems)
        if (reward->type == RewardType::COIN) coins += reward->amount;
    lblCoin->text = FormatNumber(coins, "#,##0");
    Audio::Play("oru_rewards");
    Show();
}

void NotificationDialogDailyReward::OnUIClickCollect() {
    Audio::Play("ui_positive");
    Collect();
    Close();
}

void NotificationDialogDailyReward::Collect() {
    for (const Shared<RewardItemDAO>& reward : std::exchange(rewardItems, {})) PlayerManager::CollectRewardItem(reward);
}

}  // namespace game
