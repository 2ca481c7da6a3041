/*
 * Presents quest completions, level-ups and rewards, and credits the rewards to the player. The
 * quest and level dialogs just display what they are given. NotificationDialogReward shows its
 * entries through one NotificationDialogRewardItem and credits each as it appears, whereas the
 * daily dialog gathers its rewards in rewardItems until the player collects them. Both reward
 * dialogs pass what is left to CreditAndClear() on destruction, so closing a scene early does not
 * lose it.
 */
#include "game/progression/notifications/NotificationDialogs.h"

#include <utility>

#include "engine/audio/Audio.h"
#include "engine/data/EnumTable.h"
#include "engine/object/Register.h"
#include "game/core/LocalizationManager.h"
#include "game/data/PlayerManager.h"
#include "game/progression/quests/QuestVO.h"
#include "game/ui/BaseItemUI.h"
#include "game/world/ui/status/WorldPlayerLevelUI.h"

namespace game {

REGISTER(NotificationDialogQuest)
REGISTER(NotificationDialogLevelUp)
REGISTER(NotificationDialogRewardItem)
REGISTER(NotificationDialogReward)
REGISTER(NotificationDialogDailyReward)

static void ShowDialogEffect(const Ref<SceneObject>& p_effect, bool p_show) {
    // The effects are optional references, so a dialog without one passes through here unharmed.
    if (p_effect) p_effect->SetActive(p_show);
}

static void CreditAndClear(std::vector<Shared<RewardItemDAO>>& p_rewards) {
    // The vector is emptied before the first reward is credited. A later call, such as OnDestroy()
    // after the player has collected, therefore finds nothing and credits nothing twice.
    for (const Shared<RewardItemDAO>& reward : std::exchange(p_rewards, {})) PlayerManager::CollectRewardItem(reward);
}

// ---- Quests and levels

void NotificationDialogQuest::ShowComplete(const Shared<QuestVO>& p_quest) {
    questVO = p_quest;
    // The message goes to one of two labels, depending on whether the quest unlocks something. The
    // other label is hidden, since it may still hold its earlier text.
    const bool hasUnlock = p_quest->HasRewardUnlockType();
    SetHeader(p_quest->displayInfo.header);
    if (hasUnlock) SetContentUnlock(p_quest->displayInfo.completeMessage);
    else SetContent(p_quest->displayInfo.completeMessage);
    content->object().SetActive(!hasUnlock);
    lblContentWithIcon->object().SetActive(hasUnlock);
    Show();
}

void NotificationDialogQuest::CallDestroy() {
    questVO = nullptr;
    NotificationDialogBase::CallDestroy();
}

void NotificationDialogQuest::SetContentUnlock(const std::string& p_key) { LocalizationManager::SetMessageText(*lblContentWithIcon, p_key); }

void NotificationDialogLevelUp::Show(int p_level) {
    // This is the inherited Show() without arguments. The using declaration in the class keeps it
    // visible next to the overload with a level.
    Show();
    ShowDialogEffect(vfx, true);
    playerLevel->SetLevel(p_level);
    playerLevel->SetLevelProgress(1);
}

void NotificationDialogLevelUp::Hide() {
    NotificationDialogBase::Hide();
    ShowDialogEffect(vfx, false);
}

// ---- A single reward

void NotificationDialogRewardItem::Show(bool p_show) {
    BaseButtonUI::Show(p_show);
    // Hide() also comes through here with false, so the effect disappears together with the item.
    ShowDialogEffect(vfx, p_show);
}

void NotificationDialogRewardItem::Show(const RewardItemDAO& p_reward) {
    Show(true);
    SetReward(p_reward);
}

void NotificationDialogRewardItem::SetReward(const RewardItemDAO& p_reward) {
    // The cast drops fractions, so an amount of 2.9 is shown as 2.
    const auto amount = static_cast<int>(p_reward.amount);
    if (p_reward.type == RewardType::COIN) SetCoin(amount);
    else if (p_reward.type == RewardType::ITEM && p_reward.itemVO()) SetItem(p_reward.itemVO(), amount);
    else SetNone();
}

void NotificationDialogRewardItem::SetCoin(int p_coins) {
    SetIcon("Coin");
    // Coins have no name, so the number takes that label: 12500 becomes "12,500". The separate
    // amount label is emptied below.
    SetName(FormatNumber(p_coins, "#,##0"));
    SetAmount(0);
}

void NotificationDialogRewardItem::SetItem(const Shared<ItemVO>& p_item, int p_amount) {
    ShowCatalogueItem(*this, p_item);
    SetName(p_item->displayName);
    SetAmount(p_amount);
}

void NotificationDialogRewardItem::SetNone() {
    SetIcon("none");
    SetName("...");
    SetAmount(0);
}

void NotificationDialogRewardItem::SetIcon(const std::string& p_spriteName) {
    // A texture from an earlier item is removed first, so that it does not stay visible along with
    // the sprite.
    if (texture) ShowTexture(nullptr);
    BaseButtonUI::SetIcon(p_spriteName);
}

void NotificationDialogRewardItem::SetName(const std::string& p_name) {
    if (lblName) lblName->text = p_name;
}

void NotificationDialogRewardItem::SetAmount(int p_amount) {
    // Single items get no amount: 1 gives an empty text, 3 gives "X3".
    if (lblAmount) lblAmount->text = p_amount > 1 ? Text("X", p_amount) : "";
}

// ---- Several rewards

void NotificationDialogReward::SetRewardType(NotificationDialogRewardType p_type) {
    // The texts are in the order of the enumerators, so LEVEL_UP, the third one, gets "LEVEL
    // REWARD!". A new enumerator needs its text at the same position.
    static constexpr EnumTable<NotificationDialogRewardType, const char*> HEADERS({"REWARD!", "FOUND!", "LEVEL REWARD!", "COLLECT!"});
    rewardType = p_type;
    SetHeader(HEADERS[p_type]);
}

void NotificationDialogReward::Show(const std::vector<Shared<RewardItemDAO>>& p_rewards, float p_autoCloseTime) {
    // Set before the rewards are passed on, because ShowItem() reads both fields. They belong to
    // the dialog and not to the entry, so they also apply to rewards that are still waiting from
    // an earlier call.
    isAutoClose = p_autoCloseTime > 0;
    autoCloseTime = p_autoCloseTime;
    Show(p_rewards);
}

bool NotificationDialogReward::CanShow(const Shared<RewardItemDAO>& p_reward) const {
    // Accepts the same two cases that SetReward() can draw, which keeps its "..." placeholder out
    // of this dialog.
    return p_reward->type == RewardType::COIN || (p_reward->type == RewardType::ITEM && p_reward->itemVO());
}

void NotificationDialogReward::ShowItem(const Shared<RewardItemDAO>& p_reward) {
    currentRewardItem = p_reward;
    // Credited before it is drawn, so the player has the reward even if the dialog is closed at
    // once.
    PlayerManager::CollectRewardItem(p_reward);
    item->Show(*p_reward);
    if (isAutoClose) AutoClose(autoCloseTime);
}

void NotificationDialogReward::Hide() {
    NotificationDialogBase::Hide();
    item->Hide();
    currentRewardItem = nullptr;
}

void NotificationDialogReward::OnDestroy() {
    CreditAndClear(entries);
    NotificationDialogBase::OnDestroy();
}

// ---- The daily reward

void NotificationDialogDailyReward::Show(const std::vector<Shared<RewardItemDAO>>& p_rewards) {
    // Appended rather than assigned, so rewards from an earlier call that are not collected yet
    // stay in the list and are credited together with the new ones.
    rewardItems.insert(rewardItems.end(), p_rewards.begin(), p_rewards.end());
    // The label shows the first reward of this call, though all of them are credited. The list
    // must not be empty, since at(0) throws then.
    SetCoinAmount(static_cast<int>(p_rewards.at(0)->amount));
    ShowDialogEffect(vfx, true);
    Audio::Play("oru_rewards");
    Show();
}

void NotificationDialogDailyReward::SetCoinAmount(int p_coins) { lblCoin->text = ToText(p_coins); }

void NotificationDialogDailyReward::OnUIClickCollect() {
    Audio::Play("ui_positive");
    // Leaves rewardItems empty, so the OnDestroy() that follows has nothing more to credit.
    CreditAndClear(rewardItems);
    Close();
}

void NotificationDialogDailyReward::Hide() {
    NotificationDialogBase::Hide();
    ShowDialogEffect(vfx, false);
}

void NotificationDialogDailyReward::OnDestroy() {
    CreditAndClear(rewardItems);
    NotificationDialogBase::OnDestroy();
}

}  // namespace game
