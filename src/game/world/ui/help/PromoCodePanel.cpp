/*
 * Sends a promo code to the server and turns the answer into boxes to open. Submitting locks the
 * form; an error unlocks it, while rewards are stored and the boxes enabled. Opening a box plays
 * the rewards one after another, and Reset then brings the form back. The rewards field holds what
 * has arrived but is not yet collected, and CollectRewards empties it.
 */
#include "game/world/ui/help/PromoCodePanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/progression/notifications/NotificationDialogs.h"
#include "game/ui/FormControls.h"
#include "game/ui/InstantiatePanel.h"

namespace game {

REGISTER(PromoCodePanel)

PromoCodePanel& PromoCodePanel::GeneratePanel(const std::string& p_path) { return InstantiatePanel<PromoCodePanel>(p_path); }

void PromoCodePanel::AddEvents() { Listen(PlayerManager::EVENT_GET_PROMO_REWARD, Call<&PromoCodePanel::EventGetPromoReward>(this)); }

void PromoCodePanel::Show() {
    Parent::Show();
    Reset();
}

void PromoCodePanel::Reset() {
    // Comes first so that rewards from a box that was never opened still reach the player.
    CollectRewards();
    EnableLootBox(false);
    rewardItem->object().SetActive(false);
    for (const Ref<Sprite>& box : lootbox) box->spriteName = LOOTBOX_CLOSE;
    AllowSubmit(true);
    lblResponse->text = "";
    inputCode->SetText("");
}

void PromoCodePanel::AllowSubmit(bool p_allow) { Allow(p_allow, {btnSubmit, btnClose}, {inputCode}); }

void PromoCodePanel::EnableLootBox(bool p_enable) {
    for (const Ref<Sprite>& box : lootbox) box->object().Get<TouchArea>()->enabled = p_enable;
    lblSelect->SetActive(p_enable);
}

void PromoCodePanel::OnUIClickSubmit() {
    if (inputCode->text().empty()) return;
    AllowSubmit(false);
    ShowMessage(*lblResponse, "promo_wait");
    Audio::Play("ui_positive");
    SFSManager::handlerExtension().SendUsePromo(inputCode->text());
}

void PromoCodePanel::EventGetPromoReward(const std::vector<Shared<RewardItemDAO>>& p_rewards, const std::string& p_error) {
    if (!p_error.empty()) {
        ShowError(*lblResponse, p_error);
        return AllowSubmit(true);
    }
    // Rewards left from an earlier answer are collected before the new ones overwrite them.
    CollectRewards();
    rewards = p_rewards;
    // No box can be picked on a hidden panel, so Reset collects the rewards right away.
    if (!isShow()) return Reset();
    if (rewards.empty()) {  // experience, which the game announces by itself
        // Reset clears the response label, so the message has to follow it.
        Reset();
        return ShowMessage(*lblResponse, "promo_activate");
    }
    EnableLootBox(true);
    // Needed although submitting has locked the form: if the panel was reopened before the answer
    // came, Reset has unlocked it.
    AllowSubmit(false);
    ShowMessage(*lblResponse, "promo_activate");
}

void PromoCodePanel::OnClickLootBox(Ref<SceneObject> p_box) { ShowReward(*lootbox.at(FromText<int>(p_box->name))); }

void PromoCodePanel::ShowReward(Sprite& p_box) {
    // Disables all boxes first, so that a second one cannot be opened during the show.
    EnableLootBox(false);
    p_box.spriteName = LOOTBOX_OPEN;
    rewardItem->object().SetParent(&p_box.object(), false);
    rewardItem->object().SetActive(true);
    StartRoutine(ShowInTurn(rewards));
    CollectRewards();
}

// Takes the list by value because ShowReward empties the field while the routine is still running.
// Three rewards take 6 seconds before the form returns.
Routine PromoCodePanel::ShowInTurn(std::vector<Shared<RewardItemDAO>> p_rewards) {
    constexpr float SECONDS_SHOWN = 2;
    for (const Shared<RewardItemDAO>& reward : p_rewards) {
        rewardItem->SetReward(*reward);
        co_await Seconds(SECONDS_SHOWN);
    }
    Reset();
}

void PromoCodePanel::CollectRewards() {
    // The field is emptied before the loop starts, so a repeated call finds nothing and no reward
    // is collected twice.
    for (const Shared<RewardItemDAO>& reward : std::exchange(rewards, {})) PlayerManager::CollectRewardItem(reward);
}

}  // namespace game
