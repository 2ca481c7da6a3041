#include "game/minigames/restaurant/kitchen/KitchenHints.h"

#include "engine/object/Register.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"

namespace game::restaurant {

REGISTER(KitchenHints)

void KitchenHints::OnFrame() {
    std::vector<Vector3> places;
    if (const Ref<KitchenItem> item = object().Get<ReceipeController>()->getTarget)
        for (const Ref<KitchenObject>& place : object().GetAllInChildren<KitchenObject>())
            if (place->object().isActive() && place->isHinted() && place->CanTake(*item)) places.push_back(place->hintPosition());
    ShowArrows(places);
}

void KitchenHints::ShowArrows(const std::vector<Vector3>& p_places) {
    while (arrows.size() < p_places.size()) arrows.push_back(&Templates::Find(arrow)->Instantiate(object()));
    for (std::size_t i = 0; i < arrows.size(); ++i) {
        arrows[i]->SetActive(i < p_places.size());
        if (i < p_places.size()) arrows[i]->SetPosition(p_places[i]);
    }
}

}  // namespace game::restaurant
