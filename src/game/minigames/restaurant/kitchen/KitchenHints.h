#pragma once

#include <vector>

#include "engine/resources/Templates.h"
#include "game/minigames/restaurant/kitchen/KitchenObject.h"

namespace game::restaurant {

class RestaurantGameController;

// Shows where the local player can put the item in their hand, by an arrow over each such place, and over each guest who has ordered it. With free
// hands, the player sees what to touch next, or where the extinguishers are while something burns. If all of these places are off the screen, an
// arrow at the edge points to the nearest.
class KitchenHints : public Component {
    EXPOSE(KitchenHints, Component, arrow)
public:
    TemplatePath arrow;

    Ref<KitchenObject> nextPlace;  // what to touch next with free hands

    bool isPointing() const;  // whether an arrow shows a place for the item

    void OnFrame() override;

private:
    std::vector<Vector3> FindPlaces(const ReceipeController& p_kitchen, const KitchenItem& p_item) const;
    std::vector<Vector3> FindExtinguishers(const RestaurantGameController& p_game) const;
    void ShowArrows(std::vector<Vector3> p_places, const Vector3& p_player, bool p_haveSigns = false);  // whether the places have own signs

    std::vector<Ref<SceneObject>> arrows;
};

}  // namespace game::restaurant
