#pragma once

#include <vector>

#include "game/avatar/AvatarItems.h"

namespace game {

// A part of a machine, such as a tank's or a racing drone's: a place for its model, and what stands there until one is chosen.
struct ModelPartHolder {
    EXPOSE(ModelPartHolder, void, type, holder, defaultPart)
public:
    ModelPartType type = ModelPartType::NONE;
    Ref<SceneObject> holder, defaultPart;

    // Puts the item's model into each place that it fits. No item changes nothing.
    static void Show(const std::vector<ModelPartHolder>& p_parts, const Shared<AccessoriesVO>& p_item);
    // Shows the default parts there again.
    static void Remove(const std::vector<ModelPartHolder>& p_parts, const AccessoriesVO& p_item);

private:
    void Show(SceneObject& p_template) const;
};

}  // namespace game
