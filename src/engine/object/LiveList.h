#pragma once

#include <vector>

#include "engine/object/Object.h"

namespace engine {

// Iterates over those references of a list that are still alive:
//     for (WorldComponentEngine& engine : LiveList(listEngines)) ...
// The list may grow meanwhile.
template <class T> class LiveList {
public:
    explicit LiveList(const std::vector<Ref<T>>& p_list) : list(p_list) {}
    explicit LiveList(std::vector<Ref<T>>&&) = delete;  // a temporary list would be destroyed before the loop begins

    struct End {};
    class Iterator {
    public:
        explicit Iterator(const std::vector<Ref<T>>& p_list) : list(p_list) { Find(); }
        T& operator*() const { return *found; }
        Iterator& operator++() {
            ++index;
            Find();
            return *this;
        }
        bool operator!=(End) const { return found != nullptr; }

    private:
        void Find() {
            for (found = nullptr; index < list.size(); ++index)
                if ((found = list[index].Get())) return;
        }
        const std::vector<Ref<T>>& list;
        std::size_t index = 0;
        T* found = nullptr;
    };

    Iterator begin() const { return Iterator(list); }
    End end() const { return {}; }

private:
    const std::vector<Ref<T>>& list;
};

}  // namespace engine
