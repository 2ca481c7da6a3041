#pragma once

#include "game/data/RewardItemDAO.h"
#include "game/progression/notifications/NotificationDialogBase.h"
#include "game/ui/BaseButtonUI.h"

namespace game {

class QuestVO;
class WorldPlayerLevelUI;

// Congratulates on a completed quest, and shows an icon and a text for what it has unlocked.
class NotificationDialogQuest : public NotificationDialogBase {
    EXPOSE(NotificationDialogQuest, NotificationDialogBase, lblContentWithIcon, contentIcon)
public:
    Ref<Label> lblContentWithIcon;
    Ref<Sprite> contentIcon;
    Shared<QuestVO> questVO;

    void ShowComplete(const Shared<QuestVO>& p_quest);
    void CallDestroy() override;
    virtual void SetContentUnlock(const std::string& p_key);
};

class NotificationDialogLevelUp : public NotificationDialogBase {
    EXPOSE(NotificationDialogLevelUp, NotificationDialogBase, playerLevel, vfx)
public:
    Ref<WorldPlayerLevelUI> playerLevel;
    Ref<SceneObject> vfx;  // optional

    using NotificationDialogBase::Show;
    void Show(int p_level);
    void Hide() override;
};

// Shows an item with picture, name and amount, or a number of coins. The labels and the effect are optional.
class NotificationDialogRewardItem : public BaseButtonUI {
    EXPOSE(NotificationDialogRewardItem, BaseButtonUI, container, lblName, lblAmount, vfx)
public:
    Ref<SceneObject> container;
    Ref<Label> lblName, lblAmount;
    Ref<SceneObject> vfx;

    void Show(bool p_show) override;
    void Show(const RewardItemDAO& p_reward);
    void Hide() { Show(false); }

    void SetReward(const RewardItemDAO& p_reward);
    void SetCoin(int p_coins);
    void SetItem(const Shared<ItemVO>& p_item, int p_amount);
    void SetBadge() { SetNone(); }
    void SetNone();
    void SetIcon(const std::string& p_spriteName) override;
    void SetName(const std::string& p_name);
    void SetAmount(int p_amount);
};

enum class NotificationDialogRewardType { REWARD, COLLECT, LEVEL_UP, PROMO };

// Shows items and coins one by one, and credits each when it is shown. The rest is credited when the dialog is destroyed.
class NotificationDialogReward : public NotificationDialogList<Shared<RewardItemDAO>> {
    EXPOSE(NotificationDialogReward, NotificationDialogList, item, isAutoClose, autoCloseTime)
public:
    NotificationDialogRewardType rewardType = NotificationDialogRewardType::REWARD;
    Ref<NotificationDialogRewardItem> item;
    Shared<RewardItemDAO> currentRewardItem;
    bool isAutoClose = true;
    float autoCloseTime = 2;  // seconds

    void SetRewardType(NotificationDialogRewardType p_type);
    using NotificationDialogList::Show;
    void Show(const std::vector<Shared<RewardItemDAO>>& p_rewards, float p_autoCloseTime);  // 0: waits for the player
    void Hide() override;
    void OnDestroy() override;

private:
    bool CanShow(const Shared<RewardItemDAO>& p_reward) const override;
    void ShowItem(const Shared<RewardItemDAO>& p_reward) override;
};

// Shows the daily reward. The coins are credited when the player collects them, or when the dialog is destroyed.
class NotificationDialogDailyReward : public NotificationDialogBase {
    EXPOSE(NotificationDialogDailyReward, NotificationDialogBase, lblCoin, vfx, OnUIClickCollect)
public:
    Ref<Label> lblCoin;
    Ref<SceneObject> vfx;  // optional

    using NotificationDialogBase::Show;
    void Show(const std::vector<Shared<RewardItemDAO>>& p_rewards);
    void SetCoinAmount(int p_coins);
    void OnUIClickCollect();
    void Hide() override;
    void OnDestroy() override;

private:
    std::vector<Shared<RewardItemDAO>> rewardItems;
};

}  // namespace game
