#include "game/progression/notifications/NotificationDialogManager.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/core/SceneLoader.h"
#include "game/core/ScreenBase.h"
#include "game/net/SFSManager.h"

namespace game {

REGISTER(NotificationDialogManager)

void NotificationDialogManager::Initialise() {
    SFSManager::handlerMessage().EventReceiveModeratorMessage = Call<&NotificationDialogManager::AddServerMessage>();
    EventManager::AddListener(SceneLoader::EVENT_LOAD_SCREEN, [](EventObject&) { SetEnableNotification(false); });
}

void NotificationDialogManager::SetEnableNotification(bool p_enable, float p_delay) {
    isEnableNotification = p_enable;
    delayTimer = Clock::realTime() + p_delay;
    CheckAndShowNotifications();
}

// ---- What there is to tell

Shared<NotificationDialogMessageDAO> NotificationDialogManager::ShowMessage(const std::string& p_header, const std::string& p_content,
                                                                            const std::string& p_btnYes, const std::string& p_btnNo,
                                                                            bool p_lockScreen) {
    const auto message = std::make_shared<NotificationDialogMessageDAO>();
    message->header = p_header;
    message->content = p_content;
    message->btnYesName = p_btnYes;
    message->btnNoName = p_btnNo;
    message->isLockScreen = p_lockScreen;
    messages.push_back(message);
    CheckAndShowNotifications();
    return message;
}

void NotificationDialogManager::AddServerMessage(const std::string& p_text) {
    if (p_text.empty()) return;
    serverMessages.push_back(p_text);
    CheckAndShowNotifications();
}

void NotificationDialogManager::AddLevelUp(int p_level) {
    levelUp = p_level;
    CheckAndShowNotifications();
}

void NotificationDialogManager::AddLevelUpItems(const Rewards& p_rewards) { Add(levelUpItems, p_rewards); }
void NotificationDialogManager::AddRewardItems(const Rewards& p_rewards) { Add(rewardItems, p_rewards); }
void NotificationDialogManager::AddDailyRewards(const Rewards& p_rewards) { Add(dailyRewards, p_rewards); }

// Only items and coins can be had; the server counts the rest by itself.
void NotificationDialogManager::Add(Rewards& p_queue, const Rewards& p_rewards) {
    std::copy_if(p_rewards.begin(), p_rewards.end(), std::back_inserter(p_queue), [](const Shared<RewardItemDAO>& p_reward) {
        return p_reward->type == RewardType::COIN || (p_reward->type == RewardType::ITEM && p_reward->itemVO());
    });
    CheckAndShowNotifications();
}

void NotificationDialogManager::Clear() {
    serverMessages.clear();
    messages.clear();
    for (Rewards* rewards : {&levelUpItems, &rewardItems, &dailyRewards}) rewards->clear();
    levelUp = 0;
}

// ---- Showing it

bool NotificationDialogManager::HasDataToShow() {
    return !serverMessages.empty() || !messages.empty() || levelUp || !levelUpItems.empty() || !rewardItems.empty() || !dailyRewards.empty();
}

void NotificationDialogManager::CheckAndShowNotifications() {
    if (instance || !isEnableNotification || !HasDataToShow() || !ScreenBase::current) return;
    instance = Templates::Instantiate<NotificationDialogManager>("UI/Notification/NotificationDialogManager");
    instance->object().SetParent(&ScreenBase::current->object(), false);
}

void NotificationDialogManager::OnFrame() {
    if (isDialogOpen || !isEnableNotification || Clock::realTime() < delayTimer || SceneLoader::isLoadingScene()) return;
    if (HasDataToShow()) return ShowNext();
    instance = nullptr;
    object().Destroy();
}

void NotificationDialogManager::ShowNext() {
    isDialogOpen = true;
    if (!serverMessages.empty()) return notificationServerMessage->Show(std::exchange(serverMessages, {}));
    if (!messages.empty()) return notificationMessage->Show(std::exchange(messages, {}));
    if (levelUp) return notificationLevelUp->Show(std::exchange(levelUp, 0));
    if (!levelUpItems.empty()) {
        notificationReward->SetRewardType(NotificationDialogRewardType::LEVEL_UP);
        return notificationReward->Show(std::exchange(levelUpItems, {}));
    }
    if (!rewardItems.empty()) {
        notificationReward->SetRewardType(NotificationDialogRewardType::REWARD);
        return notificationReward->Show(std::exchange(rewardItems, {}));
    }
    notificationDailyReward->Show(std::exchange(dailyRewards, {}));
}

void NotificationDialogManager::DialogClosed() {
    constexpr float BETWEEN = 1;
    if (instance) instance->isDialogOpen = false;
    delayTimer = Clock::realTime() + BETWEEN;
}

}  // namespace game
