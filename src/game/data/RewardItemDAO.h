#pragma once

#include <string>
#include <vector>

#include "game/data/ItemManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/sync/BaseDAO.h"

namespace game {

enum class RewardType { ITEM, COIN, BADGE, EXP, UNLOCK, TRACK };

// A reward from the server. The client adds it to the player's coins or inventory when it is collected (PlayerManager::CollectRewardItem).
class RewardItemDAO : public BaseDAO<RewardItemDAO> {
public:
    RewardType type = RewardType::ITEM;
    double amount = 0;
    std::string item;

    Shared<ItemVO> itemVO() const { return ItemManager::GetItem(item); }

    static Shared<RewardItemDAO> Generate(const Table& p_reward) {
        const Shared<RewardItemDAO> reward = GetNewDAO();
        reward->type = p_reward.Get<RewardType>(Key::TYPE);
        reward->amount = p_reward.Get<double>(Key::AMOUNT);
        reward->item = p_reward.Get<std::string>(Key::ITEM_ID);
        return reward;
    }
    static std::vector<Shared<RewardItemDAO>> Generate(const Value& p_list) {  // empty if p_list is not a list
        std::vector<Shared<RewardItemDAO>> rewards;
        if (!p_list.isAbsent())
            for (const Value& reward : p_list.As<Value::List>()) rewards.push_back(Generate(reward.As<Table>()));
        return rewards;
    }
};

}  // namespace game
