/*
 * Collects pop-ups by kind and shows them one at a time. Producers add an entry and run
 * CheckAndShowNotifications, which leaves things alone while a dialog is visible or a wait is
 * running. Otherwise it gets or creates the scene object, which shows the next entry or polls
 * until showing is possible. A closed dialog reports to DialogClosed, which runs the same check
 * after setting a pause, or closes the manager if nothing is left. The queues, flags and visible
 * type are static, so they outlast the scene object.
 */
#include "game/progression/notifications/NotificationDialogManager.h"

#include <utility>

#include "engine/object/Clock.h"
#include "engine/object/Guard.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "engine/text/Markup.h"
#include "game/core/SceneLoader.h"
#include "game/core/ScreenBase.h"
#include "game/data/PendingRewards.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerMessage.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoPlayerManager.h"

namespace game {

REGISTER(NotificationDialogManager)

void NotificationDialogManager::Initialise() {
    SFSManager::handlerMessage().EventReceiveModeratorMessage = [](const std::string& p_text) { AddServerMessage(WithoutMarks(p_text)); };
    EventManager::AddListener(SceneLoader::EVENT_LOAD_SCREEN, [](const std::string&, int) {
        // Cleared first, so that the check inside SetEnableNotification returns at once and does
        // not create a manager or start a wait on the old screen.
        SetAllowNotification(false);
        SetEnableNotification(false);
    });
}

void NotificationDialogManager::Clear() {
    serverMessages.clear();
    messages.clear();
    completeQuests.clear();
    for (Rewards* rewards : {&levelUpItems, &promoItems, &rewardItems, &dailyRewards}) rewards->clear();
    isHasLevelUp = false;
}

// ---- When dialogs may show

// Whether it asks or counts down for a scene that has gone.
static bool IsOutdated(const Shared<NotificationDialogMessageDAO>& p_message) {
    // A message with two buttons or a countdown is outdated once neither button has a handler. A
    // plain notice is kept without any.
    return (p_message->isUse2Buttons || p_message->isCountDown) && !p_message->EventClickYesButton && !p_message->EventClickNoButton;
}

void NotificationDialogManager::SetEnableNotification(bool p_enable) {
    std::erase_if(messages, IsOutdated);
    isEnableNotification = p_enable;
    CheckAndShowNotifications(true);
}

void NotificationDialogManager::SetEnableNotification(bool p_enable, float p_delay) {
    // Set first, because enabling runs the check at once.
    SetDelay(p_delay);
    SetEnableNotification(p_enable);
}

void NotificationDialogManager::SetDelay(float p_seconds) { delayTimer = Clock::realTime() + p_seconds; }

// Returns whether a dialog can be shown now. Quests, levels and rewards wait until a video has ended; messages do not, since they may need an answer.
bool NotificationDialogManager::isReadyToDisplayNotification() {
    // One waiting message is enough to pass during a video. No quest or reward slips through with
    // it, because ShowNext takes both message queues first.
    if (messages.empty() && serverMessages.empty() && VideoPlayerManager::isPlaying) return false;
    return isAllowNotification && isEnableNotification && Clock::realTime() >= delayTimer && !SceneLoader::isLoadingScene();
}

// ---- Producers

Shared<NotificationDialogMessageDAO> NotificationDialogManager::ShowMessage(const std::string& p_header, const std::string& p_content,
                                                                            const std::string& p_btnYes, const std::string& p_btnNo,
                                                                            bool p_lockScreen) {
    const auto message = NotificationDialogMessageDAO::GetNewDAO();
    message->SetContent(p_header, p_content, p_btnYes, p_btnNo).SetLockScreen(p_lockScreen);
    ShowMessage(message);
    return message;
}

void NotificationDialogManager::ShowMessage(const Shared<NotificationDialogMessageDAO>& p_message, bool p_show) {
    if (!p_message) return;
    messages.push_back(p_message);
    if (p_show) CheckAndShowNotifications(true);
}

void NotificationDialogManager::AddServerMessage(const std::string& p_text, bool p_show) {
    serverMessages.push_back(p_text);
    if (p_show) CheckAndShowNotifications(true);
}

void NotificationDialogManager::AddCompleteQuest(const Shared<QuestVO>& p_quest, bool p_show) {
    if (!p_quest) return;
    completeQuests.push_back(p_quest);
    if (p_show) CheckAndShowNotifications(true);
}

void NotificationDialogManager::AddLevelUp(int, int p_level, bool p_show) {
    levelUp = p_level;
    isHasLevelUp = true;
    if (p_show) CheckAndShowNotifications(true);
}

void NotificationDialogManager::Enqueue(Rewards& p_queue, const Rewards& p_rewards, bool p_show) {
    PendingRewards::Add(p_rewards);
    p_queue.insert(p_queue.end(), p_rewards.begin(), p_rewards.end());
    if (p_show) CheckAndShowNotifications(true);
}

// ---- The queue

bool NotificationDialogManager::HasDataToShow() {
    return !serverMessages.empty() || !messages.empty() || !completeQuests.empty() || isHasLevelUp || !levelUpItems.empty() || !promoItems.empty() ||
           !rewardItems.empty() || !dailyRewards.empty();
}

bool NotificationDialogManager::CheckAndShowNotifications(bool p_closeIfNoMore) {
    bool isShown = false;
    Guard("NotificationDialogManager", [&] { isShown = ShowOrWait(p_closeIfNoMore); });
    return isShown;
}

bool NotificationDialogManager::ShowOrWait(bool p_closeIfNoMore) {
    if (!isAllowNotification) return false;
    // Keeps a second dialog or a second wait from starting. The new entry stays in its queue until
    // DialogClosed or the end of the wait runs the check again.
    if (isBusy()) return true;
    if (!HasDataToShow()) {
        if (p_closeIfNoMore && instance) instance->Close();
        return false;
    }
    const Ref<NotificationDialogManager> manager = GetNotificationDialog(true);
    // Without an active screen the entries stay queued, and a later check tries again.
    if (!manager) return false;
    const bool isReady = isReadyToDisplayNotification();
    if (isReady) manager->ShowNext();
    else manager->CheckWaitShowNotifications();
    return isReady;
}

// Returns the current manager, or creates it. Returns null between two screens.
Ref<NotificationDialogManager> NotificationDialogManager::GetNotificationDialog(bool p_createIfNull, Ref<SceneObject> p_parent) {
    if (!p_parent && ScreenBase::current) p_parent = &ScreenBase::current->object();
    // The result is not needed, because OnCreate of the new object sets instance through Init.
    if (!instance && p_createIfNull && p_parent && p_parent->isActive())
        Templates::Instantiate<NotificationDialogManager>("UI/Notification/NotificationDialogManager", *p_parent);
    return instance;
}

void NotificationDialogManager::DialogClosed(NotificationDialogType p_type) {
    constexpr float SECONDS_BETWEEN = 1;
    // A late report from another dialog must not clear the visible type: QUEST reported while a
    // MESSAGE is open leaves type at MESSAGE.
    if (!instance || p_type == NotificationDialogType::NONE || p_type == type) type = NotificationDialogType::NONE;
    if (!instance) return;
    if (!HasDataToShow()) return instance->Close();
    // Set before the check, which therefore starts a wait instead of showing the next dialog at
    // once. A dialog closed at 100.0 is followed by the next one shortly after 101.0.
    SetDelay(SECONDS_BETWEEN);
    CheckAndShowNotifications(true);
}

template <class Dialog> Dialog& NotificationDialogManager::Present(const Ref<Dialog>& p_dialog, NotificationDialogType p_type) {
    // Both must match, since DialogClosed compares the type that the dialog reports with the
    // visible one.
    type = p_dialog->type = p_type;
    return *p_dialog;
}

void NotificationDialogManager::ShowNext() {
    using enum NotificationDialogType;
    // The order of these tests is the priority of the kinds. Each queue is emptied before Show
    // runs, so a dialog that closes within Show cannot bring the same entries back. The last
    // branch needs no test, because ShowOrWait has called HasDataToShow; a new queue must be added
    // there, in Clear and here.
    if (!serverMessages.empty()) Present(notificationServerMessage, SERVER_MESSAGE).Show(std::exchange(serverMessages, {}));
    else if (!messages.empty()) Present(notificationMessage, MESSAGE).Show(std::exchange(messages, {}));
    else if (!completeQuests.empty()) ShowNextQuest();
    else if (isHasLevelUp) ShowLevelUp();
    else if (!levelUpItems.empty()) ShowLevelUpItems();
    else if (!promoItems.empty()) ShowRewards(promoItems, NotificationDialogRewardType::PROMO);
    else if (!rewardItems.empty()) ShowRewards(rewardItems, NotificationDialogRewardType::REWARD);
    else Present(notificationDailyReward, DAILY_REWARD).Show(std::exchange(dailyRewards, {}));
}

void NotificationDialogManager::ShowNextQuest() {
    const Shared<QuestVO> quest = completeQuests.front();
    // Quests get a dialog each, so the rest stay queued until this one is closed.
    completeQuests.erase(completeQuests.begin());
    Present(notificationQuest, NotificationDialogType::QUEST).ShowComplete(quest);
}

void NotificationDialogManager::ShowLevelUp() {
    constexpr float SECONDS_SHOWN = 4;
    isHasLevelUp = false;
    Present(notificationLevelUp, NotificationDialogType::LEVEL_UP).Show(levelUp);
    notificationLevelUp->AutoClose(SECONDS_SHOWN);
    NarrativeManager::Instance().CheckAndShowFirstTimeLevelUp();
}

// Shows only the first few items, but credits all of them.
void NotificationDialogManager::ShowLevelUpItems() {
    constexpr std::size_t MAX_SHOWN = 4;
    // Takes the surplus from the end: of six items, the sixth and the fifth are credited here, and
    // the first four go to the dialog.
    for (; levelUpItems.size() > MAX_SHOWN; levelUpItems.pop_back()) PlayerManager::CollectRewardItem(levelUpItems.back());
    ShowRewards(levelUpItems, NotificationDialogRewardType::LEVEL_UP);
    NarrativeManager::Instance().CheckAndShowFirstTimeGetRewards();
}

void NotificationDialogManager::ShowRewards(Rewards& p_queue, NotificationDialogRewardType p_type) {
    constexpr float SECONDS_SHOWN = 3;
    // Level-up items, promo items and other rewards share this dialog, so the kind is set anew
    // each time, before it is shown.
    notificationReward->SetRewardType(p_type);
    Present(notificationReward, NotificationDialogType::REWARD_ITEMS).Show(std::exchange(p_queue, {}), SECONDS_SHOWN);
}

// ---- The scene object

void NotificationDialogManager::Init() {
    instance = this;
    HideAllPanels();
}

void NotificationDialogManager::HideAllPanels() {
    for (const Ref<NotificationDialogBase>& dialog : std::initializer_list<Ref<NotificationDialogBase>>{
             notificationMessage, notificationServerMessage, notificationReward, notificationDailyReward, notificationLevelUp, notificationQuest})
        if (dialog) dialog->Hide();
    // This is static, so a value left by a manager that has gone would make isBusy true for the
    // next one and block the queue.
    type = NotificationDialogType::NONE;
    // StopRoutines can end WaitUntilReady before it clears this flag itself.
    isWaitToShowNotification = false;
    StopRoutines();
}

void NotificationDialogManager::CheckWaitShowNotifications() {
    if (!isDestroyed && !isBusy() && object().isActive()) StartRoutine(WaitUntilReady());
}

Routine NotificationDialogManager::WaitUntilReady() {
    isWaitToShowNotification = true;
    while (!isReadyToDisplayNotification()) co_await Seconds(0.1f);
    // Must be cleared before the check, which would otherwise find the manager busy and show
    // nothing.
    isWaitToShowNotification = false;
    // Runs the whole check again, because Withdraw or Clear may have emptied the queues during the
    // wait. The manager then closes.
    CheckAndShowNotifications(true);
}

void NotificationDialogManager::Close() {
    if (isAutoDestroyWhenClose) CallDestroy();
    else HideAllPanels();
}

void NotificationDialogManager::CallDestroy() {
    // Destroying the object leads back here through OnDestroy. The second call must not reset
    // instance, which may belong to a new manager by then.
    if (std::exchange(isDestroyed, true)) return;
    HideAllPanels();
    // Cleared before Destroy, so that a dialog destroyed while open only resets the type in
    // DialogClosed and does not start the next one.
    instance = nullptr;
    object().Destroy();
}

}  // namespace game
