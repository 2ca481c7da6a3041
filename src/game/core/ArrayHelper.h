/*
 * Adding puts a copy at the end of the list and also returns the element; removing closes the gap,
 * so later elements move down by one index.
 */
#pragma once

#include <vector>

#include "engine/data/Log.h"
#include "engine/data/Text.h"
#include "game/Engine.h"

namespace game {

// Adds elements to lists, and removes them by their index.
class ArrayHelper {
public:
    template <class T> static T AddArrayElement(std::vector<T>& p_array, T p_element = {}) {
        p_array.push_back(p_element);
        return p_element;
    }
    template <class T> static void DeleteArrayElement(std::vector<T>& p_array, int p_index) {
        // In a list of three, 0 to 2 are accepted; -1 or 3 changes nothing and is logged.
        if (p_index >= 0 && p_index < std::ssize(p_array)) p_array.erase(p_array.begin() + p_index);
        else WriteLog(LogLevel::WARNING, Text("invalid index in DeleteArrayElement: ", p_index));
    }
};

}  // namespace game
