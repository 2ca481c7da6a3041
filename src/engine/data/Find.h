#pragma once

#include <algorithm>
#include <utility>

namespace engine {

// Returns the first element that meets a condition, or null if none does. The elements are pointers of any kind, such as Ref and Shared.
template <std::ranges::input_range List, class Condition> std::ranges::range_value_t<List> FindWhere(const List& p_list, Condition p_condition) {
    const auto found = std::ranges::find_if(p_list, std::move(p_condition));
    return found == std::ranges::end(p_list) ? nullptr : *found;
}

// Returns the pointer that a map holds under a key, or null if the key is not there.
template <class Map, class Key> typename Map::mapped_type FindAt(const Map& p_map, const Key& p_key) {
    const auto found = p_map.find(p_key);
    return found == p_map.end() ? nullptr : found->second;
}

}  // namespace engine
