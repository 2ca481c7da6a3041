/*
 * Each frame, collects the places that matter to the local player and lays a pool of arrows over
 * them. The item in hand decides first, then nextPlace, and burning stations only when neither is
 * set. The places found go through one routine, which drops those off the screen, or keeps the
 * nearest if none is in view. Arrows are created on demand and reused, so their number only grows.
 */
#include "game/minigames/restaurant/kitchen/KitchenHints.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/FireExtinguisher.h"
#include "game/minigames/restaurant/kitchen/HeatingSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/kitchen/TraySlot.h"
#include "game/minigames/restaurant/orders/OrderSystemController.h"
#include "game/minigames/restaurant/staff/ProfessionController.h"

namespace game::restaurant {

REGISTER(KitchenHints)

bool KitchenHints::isPointing() const { return !arrows.empty() && arrows.front()->isActiveSelf(); }

// Returning early leaves the arrows as they were in the last frame. An empty list of places, by
// contrast, hides them all.
void KitchenHints::OnFrame() {
    const ReceipeController& kitchen = *object().Get<ReceipeController>();
    if (!kitchen.gameController) return;
    const Ref<RestaurantPlayerController> player = kitchen.gameController->mainPlayer();
    if (!player) return;
    const Vector3& place = player->object().position();
    if (kitchen.getTarget) ShowArrows(FindPlaces(kitchen, *kitchen.getTarget), place);
    else if (nextPlace) ShowArrows({nextPlace->hintPosition()}, place, nextPlace->hasSign());
    else ShowArrows(FindExtinguishers(*kitchen.gameController), place);
}

std::vector<Vector3> KitchenHints::FindExtinguishers(const RestaurantGameController& p_game) const {
    constexpr float SIGN_HEIGHT = 0.6f;  // metres above an extinguisher on its stand
    // Only staff with free hands are sent to an extinguisher.
    if (!p_game.professionController->isPlayerStaff(p_game.userName()) || p_game.CheckIfHoldingItem(p_game.userName())) return {};
    const auto stations = object().GetAllInChildren<HeatingSlot>();
    if (std::ranges::none_of(stations, [](const Ref<HeatingSlot>& p_station) { return p_station->isBurning; })) return {};
    std::vector<Vector3> places;
    for (const FireExtinguisher& extinguisher : LiveList(p_game.fireExtinguishers))
        if (extinguisher.isFree()) places.push_back(extinguisher.object().position() + Vector3::UP * SIGN_HEIGHT);
    return places;
}

std::vector<Vector3> KitchenHints::FindPlaces(const ReceipeController& p_kitchen, const KitchenItem& p_item) const {
    constexpr float HEAD_HEIGHT = 1.25f;  // metres: above the feet of a seated guest, and below the sign of their order
    std::vector<Vector3> places, trays;   // trays are only shown if the item can go nowhere else
    for (const Ref<KitchenObject>& place : object().GetAllInChildren<KitchenObject>())
        if (place->object().isActive() && place->IsHinted(p_item) && place->CanTake(p_item))
            (place.As<TraySlot>() ? trays : places).push_back(place->hintPosition());
    // Guests count as places, so a single guest who ordered the item is enough to suppress the
    // arrows over trays.
    for (const RestaurantGameController::Player& player : p_kitchen.gameController->allPlayers())
        if (p_kitchen.gameController->orderSystemController->IsThisYourFood(p_item.dishName(), player->userName()))
            places.push_back(player->object().position() + Vector3::UP * HEAD_HEIGHT);
    return places.empty() ? trays : places;
}

static bool IsInView(const Vector3& p_place) {
    constexpr float HEIGHT = 0.5f, MARGIN = 0.02f;  // of an arrow over its place, in metres; of the viewport
    const Ref<Camera> eye = Camera::Main();
    // Without a camera, the middle of the viewport stands in, so each place counts as visible.
    // Otherwise x and y must lie between 0.02 and 0.98.
    const Vector3 seen = eye ? eye->WorldToViewport(p_place + Vector3::UP * HEIGHT) : Vector3(0.5f, 0.5f, 1);
    const auto isInside = [](float p_part) { return p_part > MARGIN && p_part < 1 - MARGIN; };
    return seen.z > 0 && isInside(seen.x) && isInside(seen.y);
}

// If all places are off the screen, only the nearest one gets an arrow, which is kept at the edge (SignInSight).
void KitchenHints::ShowArrows(std::vector<Vector3> p_places, const Vector3& p_player, bool p_haveSigns) {
    // Points into p_places, so it is valid only as long as nothing is erased. The branch that uses
    // it erases nothing, and copies the place before the list is replaced.
    const auto nearest = std::ranges::min_element(p_places, {}, [&p_player](const Vector3& p_place) { return Distance(p_place, p_player); });
    // With three places of which one is in view, one arrow remains. Places with their own signs
    // get none while any of them is in view, but still get the arrow at the edge otherwise.
    if (std::ranges::any_of(p_places, IsInView)) std::erase_if(p_places, [=](const Vector3& p_place) { return p_haveSigns || !IsInView(p_place); });
    else if (nearest != p_places.end()) p_places = {Vector3(*nearest)};
    while (arrows.size() < p_places.size()) arrows.push_back(&Templates::Find(arrow)->Instantiate(object()));
    // Arrows are filled from the front, which lets isPointing look at the first one alone. With
    // three arrows and one place, the last two are hidden.
    for (std::size_t i = 0; i < arrows.size(); ++i) {
        arrows[i]->SetActive(i < p_places.size());
        if (i < p_places.size()) arrows[i]->SetPosition(p_places[i]);
    }
}

}  // namespace game::restaurant
