#pragma once

#include "game/data/RewardItemDAO.h"
#include "game/progression/notifications/NotificationDialogBase.h"
#include "game/ui/BaseButtonUI.h"

namespace game {

class WorldPlayerLevelUI;

// A message with one or two buttons. It may count down first: the button comes at the end.
class NotificationDialogMessageDAO : public Record {
public:
    using Answer = Callback<bool(NotificationDialogMessageDAO&)>;  // false keeps the dialog open

    std::string header, content;        // keys of texts, or the texts themselves
    std::string btnYesName, btnNoName;  // a button without a name is not there
    bool isLockScreen = false;          // nothing else can be touched meanwhile
    Answer EventClickYesButton, EventClickNoButton;

    float targetCountDownTime = 0;                  // when that ends, in real time; 0 without one
    std::string contentComplete;                    // takes the place of the content then
    bool isAutoDoneCountDown = false;               // and the button is pressed at once
    Callback<std::string(float)> EventOnCountDown;  // says the remaining seconds in other words
};

class NotificationDialogMessage : public NotificationDialogList<Shared<NotificationDialogMessageDAO>> {
    EXPOSE(NotificationDialogMessage, NotificationDialogList, lblYes, lblNo, lblCountDown, lockScreen, OnUIClickYes, OnUIClickNo)
public:
    Ref<Label> lblYes, lblNo;  // on their buttons
    Ref<Label> lblCountDown;
    Ref<SceneObject> lockScreen;
    Shared<NotificationDialogMessageDAO> currentMessage;

    void OnUIClickYes() { Answer(currentMessage->EventClickYesButton); }
    void OnUIClickNo() { Answer(currentMessage->EventClickNoButton); }
    static std::string FormatCountDown(float p_seconds);  // "1:05:09", "04:30", "8"

    void OnFrame() override;

private:
    void ShowItem(const Shared<NotificationDialogMessageDAO>& p_message) override;
    void CompleteCountDown();
    void Answer(const NotificationDialogMessageDAO::Answer& p_answer);

    bool isCountingDown = false;
};

// What moderators and the server say to everybody.
class NotificationDialogServerMessage : public NotificationDialogList<std::string> {
    EXPOSE(NotificationDialogServerMessage, NotificationDialogList)
    void ShowItem(const std::string& p_text) override { SetContent(p_text); }
};

class NotificationDialogLevelUp : public NotificationDialogBase {
    EXPOSE(NotificationDialogLevelUp, NotificationDialogBase, playerLevel)
public:
    Ref<WorldPlayerLevelUI> playerLevel;

    using NotificationDialogBase::Show;
    void Show(int p_level);
};

// An item with its picture, its name and how many there are of it, or some coins.
class NotificationDialogRewardItem : public BaseButtonUI {
    EXPOSE(NotificationDialogRewardItem, BaseButtonUI, lblName, lblAmount)
public:
    Ref<Label> lblName, lblAmount;

    void SetReward(const RewardItemDAO& p_reward);
};

enum class NotificationDialogRewardType { REWARD, COLLECT, LEVEL_UP, PROMO };

// What the player gets is his as soon as he sees it, or leaves before that.
class NotificationDialogReward : public NotificationDialogList<Shared<RewardItemDAO>> {
    EXPOSE(NotificationDialogReward, NotificationDialogList, item)
public:
    static constexpr float SECONDS_SHOWN = 3;

    Ref<NotificationDialogRewardItem> item;

    void SetRewardType(NotificationDialogRewardType p_type);

    void OnDestroy() override;

private:
    void ShowItem(const Shared<RewardItemDAO>& p_reward) override;
};

// Coins for coming back, which wait to be collected while the player stays.
class NotificationDialogDailyReward : public NotificationDialogBase {
    EXPOSE(NotificationDialogDailyReward, NotificationDialogBase, lblCoin, OnUIClickCollect)
public:
    Ref<Label> lblCoin;

    using NotificationDialogBase::Show;
    void Show(const std::vector<Shared<RewardItemDAO>>& p_rewards);
    void OnUIClickCollect();

    void OnDestroy() override { Collect(); }

private:
    void Collect();

    std::vector<Shared<RewardItemDAO>> rewardItems;
};

}  // namespace game
