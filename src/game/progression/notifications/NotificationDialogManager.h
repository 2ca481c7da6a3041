#pragma once

#include <string>
#include <vector>

#include "game/progression/notifications/NotificationDialogMessage.h"
#include "game/progression/notifications/NotificationDialogs.h"

namespace game {

// The queue of pop-up dialogs: messages, completed quests, levels and rewards. Entries can be added at any time. They are shown by type, with a
// second between two dialogs, while the screen allows it; the others wait, even until the next realm. The scene object, with one dialog of each type,
// exists only while there is something to show.
class NotificationDialogManager : public Component {
    EXPOSE(NotificationDialogManager, Component, isAutoDestroyWhenClose, notificationMessage, notificationServerMessage, notificationReward,
           notificationDailyReward, notificationLevelUp, notificationQuest)
public:
    using Rewards = std::vector<Shared<RewardItemDAO>>;

    static inline Ref<NotificationDialogManager> instance;
    static inline NotificationDialogType type = NotificationDialogType::NONE;  // the type of the visible dialog

    static void Initialise();
    static void Clear();  // called at a login

    // ---- Conditions for showing dialogs. Loading a screen clears both flags, and the next screen sets them.
    static void SetAllowNotification(bool p_allow) { isAllowNotification = p_allow; }
    static void SetEnableNotification(bool p_enable);
    static void SetEnableNotification(bool p_enable, float p_delay);
    static void SetDelay(float p_seconds);
    static bool isShowing() { return type != NotificationDialogType::NONE; }
    static bool isBusy() { return isShowing() || isWaitToShowNotification; }  // also between two dialogs
    static bool isReadyToDisplayNotification();

    // ---- Producers. Rewards are credited as they are shown.
    static Shared<NotificationDialogMessageDAO> ShowMessage(const std::string& p_header, const std::string& p_content, const std::string& p_btnYes,
                                                            const std::string& p_btnNo = "", bool p_lockScreen = false);
    static void ShowMessage(const Shared<NotificationDialogMessageDAO>& p_message, bool p_show = true);
    static void Withdraw(const Shared<NotificationDialogMessageDAO>& p_message) { std::erase(messages, p_message); }  // unless it is shown already
    static void AddServerMessage(const std::string& p_text, bool p_show = true);
    static void AddCompleteQuest(const Shared<QuestVO>& p_quest, bool p_show = true);
    static void AddLevelUp(int p_previousLevel, int p_level, bool p_show = true);  // of several level-ups only the last one is shown
    static void AddLevelUpItems(const Rewards& p_rewards, bool p_show = true) { Enqueue(levelUpItems, p_rewards, p_show); }
    static void AddPromoItems(const Rewards& p_rewards, bool p_show = true) { Enqueue(promoItems, p_rewards, p_show); }
    static void AddRewardItems(const Rewards& p_rewards, bool p_show = true) { Enqueue(rewardItems, p_rewards, p_show); }
    static void AddDailyRewards(const Rewards& p_rewards, bool p_show = true) { Enqueue(dailyRewards, p_rewards, p_show); }

    static bool CheckAndShowNotifications(bool p_closeIfNoMore);  // returns whether a dialog is visible or about to be shown
    static Ref<NotificationDialogManager> GetNotificationDialog(bool p_createIfNull, Ref<SceneObject> p_parent = nullptr);
    static Ref<NotificationDialogMessage> GetCurrentDialogMessage() { return instance ? instance->notificationMessage : nullptr; }
    static void DialogClosed(NotificationDialogType p_type);

    bool isAutoDestroyWhenClose = true;
    Ref<NotificationDialogMessage> notificationMessage;
    Ref<NotificationDialogServerMessage> notificationServerMessage;
    Ref<NotificationDialogReward> notificationReward;
    Ref<NotificationDialogDailyReward> notificationDailyReward;
    Ref<NotificationDialogLevelUp> notificationLevelUp;
    Ref<NotificationDialogQuest> notificationQuest;

    void Init();
    void HideAllPanels();
    void CheckWaitShowNotifications();
    void Close();  // keeps the queues
    void CallDestroy();

    void OnCreate() override { Init(); }
    void OnDestroy() override { CallDestroy(); }

private:
    static void Enqueue(Rewards& p_queue, const Rewards& p_rewards, bool p_show);
    static bool HasDataToShow();
    static bool ShowOrWait(bool p_closeIfNoMore);
    template <class Dialog> static Dialog& Present(const Ref<Dialog>& p_dialog, NotificationDialogType p_type);
    void ShowNext();
    void ShowNextQuest();
    void ShowLevelUp();
    void ShowLevelUpItems();
    void ShowRewards(Rewards& p_queue, NotificationDialogRewardType p_type);
    Routine WaitUntilReady();

    // The queues outlive the scenes.
    static inline std::vector<std::string> serverMessages;
    static inline std::vector<Shared<NotificationDialogMessageDAO>> messages;
    static inline std::vector<Shared<QuestVO>> completeQuests;
    static inline Rewards levelUpItems, promoItems, rewardItems, dailyRewards;
    static inline bool isHasLevelUp = false;
    static inline int levelUp = 0;

    static inline bool isAllowNotification = false, isEnableNotification = false, isWaitToShowNotification = false;
    static inline double delayTimer = 0;  // nothing is shown before this Clock::realTime

    bool isDestroyed = false;
};

}  // namespace game
