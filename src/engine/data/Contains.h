#pragma once

#include <algorithm>
#include <functional>

namespace engine {

// Whether a value is in a list: Contains(players, user), or in a field of its elements: Contains(rewards, RewardType::UNLOCK,
// &QuestRewardItem::type).
template <std::ranges::input_range List, class T, class Projection = std::identity>
bool Contains(const List& p_list, const T& p_value, Projection p_projection = {}) {
    return std::ranges::find(p_list, p_value, p_projection) != std::ranges::end(p_list);
}

}  // namespace engine
