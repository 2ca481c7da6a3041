#pragma once

#include <map>
#include <vector>

#include "engine/object/SceneObject.h"

// Dispatches contact events, in space and in the plane. A touch of two colliders knows whether it is live, which it no longer is once one
// of the two has been switched off or destroyed, and which objects to notify while it is.

namespace engine {

enum class Phase { BEGIN, STAY, END };

template <class Touch, class Call> void NotifyComponents(const SceneObject& p_object, const Touch& p_touch, const Call& p_notify) {
    const auto& components = p_object.components();
    for (std::size_t i = 0; i < components.size(); ++i)  // an earlier call may have disabled or destroyed one of the two
        if (p_touch.isLive() && !components[i]->isDestroyed()) Guard(*components[i], [&] { p_notify(*components[i]); });
}

// Calls OnContactBegin, OnContactStay and OnContactEnd: once for each pair of objects, however many colliders of the two touch.
template <class Touch> void NotifyContacts(const std::vector<Touch>& p_last, const std::vector<Touch>& p_present) {
    std::map<std::pair<SceneObject*, SceneObject*>, Phase> pending;
    const auto forEachSide = [](const std::vector<Touch>& p_touches, const auto& p_function) {
        for (const Touch& touch : p_touches)
            touch.ForEachSide([&](SceneObject& p_notified, SceneObject& p_other) { p_function(touch, std::pair(&p_notified, &p_other)); });
    };
    forEachSide(p_last, [&](const Touch&, const auto& p_side) { pending[p_side] = Phase::END; });
    forEachSide(p_present, [&](const Touch&, const auto& p_side) {
        const auto [place, isNew] = pending.try_emplace(p_side, Phase::BEGIN);
        if (place->second == Phase::END) place->second = Phase::STAY;
    });

    const auto notify = [&](const Touch& p_touch, const auto& p_side, bool p_hasEnded) {
        const auto found = pending.find(p_side);
        if (found == pending.end() || (found->second == Phase::END) != p_hasEnded) return;
        const Phase phase = found->second;
        pending.erase(found);
        NotifyComponents(*p_side.first, p_touch, [&](Component& p_component) {
            if (phase == Phase::BEGIN) p_component.OnContactBegin(*p_side.second);
            else if (phase == Phase::STAY) p_component.OnContactStay(*p_side.second);
            else p_component.OnContactEnd(*p_side.second);
        });
    };
    forEachSide(p_last, [&](const Touch& p_touch, const auto& p_side) { notify(p_touch, p_side, true); });
    forEachSide(p_present, [&](const Touch& p_touch, const auto& p_side) { notify(p_touch, p_side, false); });
}

}  // namespace engine
