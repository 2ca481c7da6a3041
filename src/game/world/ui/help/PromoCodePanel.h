#pragma once

#include <vector>

#include "engine/object/Routine.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextField.h"
#include "game/data/RewardItemDAO.h"
#include "game/ui/BasePanel.h"

namespace game {

class NotificationDialogRewardItem;

// Redeems a promo code: once the server has accepted it, the player opens one of several boxes, which all hold the same rewards.
// The panel cannot be closed from sending until a box is open.
class PromoCodePanel : public BasePanel {
    EXPOSE(PromoCodePanel, BasePanel, inputCode, lblResponse, lootbox, rewardItem, btnSubmit, lblSelect, OnUIClickSubmit, OnClickLootBox)
public:
    static constexpr const char *LOOTBOX_OPEN = "Lootbox_Open", *LOOTBOX_CLOSE = "Lootbox_Close";

    static PromoCodePanel& GeneratePanel(const std::string& p_path = "UI/Help/PromoCodePanel");

    Ref<TextField> inputCode;
    Ref<Label> lblResponse;
    std::vector<Ref<Sprite>> lootbox;  // their objects are named by their indexes
    Ref<NotificationDialogRewardItem> rewardItem;
    Ref<SceneObject> btnSubmit;
    Ref<SceneObject> lblSelect;  // asks the player to pick a box

    void AddEvents() override;
    void Show() override;
    void OnUIClickSubmit();
    void OnClickLootBox(Ref<SceneObject> p_box);

    // The server has booked the rewards already, so they are collected even if another panel takes this one's place.
    void OnDisable() override { CollectRewards(); }

private:
    void Reset();
    void AllowSubmit(bool p_allow);
    void EnableLootBox(bool p_enable);
    void EventGetPromoReward(const std::vector<Shared<RewardItemDAO>>& p_rewards, const std::string& p_error);
    void ShowReward(Sprite& p_box);
    Routine ShowInTurn(std::vector<Shared<RewardItemDAO>> p_rewards);
    void CollectRewards();

    std::vector<Shared<RewardItemDAO>> rewards;
};

}  // namespace game
