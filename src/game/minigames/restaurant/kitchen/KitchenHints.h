#pragma once

#include <vector>

#include "engine/resources/Templates.h"
#include "game/minigames/restaurant/kitchen/KitchenObject.h"

namespace game::restaurant {

// Shows where the thing in the local player's hand may go, by an arrow over each such place.
class KitchenHints : public Component {
    EXPOSE(KitchenHints, Component, arrow)
public:
    TemplatePath arrow;

    void OnFrame() override;

private:
    void ShowArrows(const std::vector<Vector3>& p_places);

    std::vector<Ref<SceneObject>> arrows;
};

}  // namespace game::restaurant
