#pragma once

#include <string>
#include <vector>

#include "game/progression/notifications/NotificationDialogs.h"

namespace game {

// News for the player: messages, levels, rewards. Whoever has some adds them here at any time. They pop up one kind after the other, with a
// second between them, while the realm allows it; the rest waits, if need be for the next realm.
class NotificationDialogManager : public Component {
    EXPOSE(NotificationDialogManager, Component, notificationMessage, notificationServerMessage, notificationReward, notificationDailyReward,
           notificationLevelUp)
public:
    using Rewards = std::vector<Shared<RewardItemDAO>>;

    static inline Ref<NotificationDialogManager> instance;  // there while there is something to show

    static void Initialise();
    static void SetEnableNotification(bool p_enable, float p_delay = 0);  // off while scenes change
    static bool isShowing() { return instance && instance->isDialogOpen; }

    static Shared<NotificationDialogMessageDAO> ShowMessage(const std::string& p_header, const std::string& p_content, const std::string& p_btnYes,
                                                            const std::string& p_btnNo = "", bool p_lockScreen = false);
    static void AddServerMessage(const std::string& p_text);
    static void AddLevelUp(int p_level);  // of several the last one counts
    static void AddLevelUpItems(const Rewards& p_rewards);
    static void AddRewardItems(const Rewards& p_rewards);
    static void AddDailyRewards(const Rewards& p_rewards);
    static void Clear();  // another player is here

    static void DialogClosed();  // by every dialog

    Ref<NotificationDialogMessage> notificationMessage;
    Ref<NotificationDialogServerMessage> notificationServerMessage;
    Ref<NotificationDialogReward> notificationReward;
    Ref<NotificationDialogDailyReward> notificationDailyReward;
    Ref<NotificationDialogLevelUp> notificationLevelUp;

    void OnFrame() override;

private:
    static void Add(Rewards& p_queue, const Rewards& p_rewards);
    static void CheckAndShowNotifications();
    static bool HasDataToShow();
    void ShowNext();

    // What waits. It outlives the scenes.
    static inline std::vector<std::string> serverMessages;
    static inline std::vector<Shared<NotificationDialogMessageDAO>> messages;
    static inline Rewards levelUpItems, rewardItems, dailyRewards;
    static inline int levelUp = 0;  // none

    static inline bool isEnableNotification = false;
    static inline float delayTimer = 0;  // until then nothing is shown; in real time

    bool isDialogOpen = false;
};

}  // namespace game
