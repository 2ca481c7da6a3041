#pragma once

#include <vector>

#include "engine/resources/Templates.h"
#include "game/minigames/restaurant/kitchen/KitchenObject.h"

namespace game::restaurant {

class RestaurantGameController;

// Shows where the thing in the local player's hand may go, by an arrow over each such place, and over each guest who has ordered it. With free
// hands they see what to touch next, or while something burns, where the extinguishers are. While all of it is off the screen, an arrow at the
// edge points there.
class KitchenHints : public Component {
    EXPOSE(KitchenHints, Component, arrow)
public:
    TemplatePath arrow;

    Ref<KitchenObject> nextPlace;  // for free hands

    bool isPointing() const;  // there is such a place

    void OnFrame() override;

private:
    std::vector<Vector3> FindPlaces(const ReceipeController& p_kitchen, const KitchenItem& p_item) const;
    std::vector<Vector3> FindExtinguishers(const RestaurantGameController& p_game) const;
    void ShowArrows(std::vector<Vector3> p_places, const Vector3& p_player, bool p_haveSigns = false);  // of their own

    std::vector<Ref<SceneObject>> arrows;
};

}  // namespace game::restaurant
