#include "game/minigames/restaurant/kitchen/KitchenHints.h"

#include <algorithm>
#include <cmath>
#include <numbers>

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

void KitchenHints::OnFrame() {
    const ReceipeController& kitchen = *object().Get<ReceipeController>();
    if (!kitchen.gameController) return;
    if (kitchen.getTarget) ShowArrows(FindPlaces(kitchen, *kitchen.getTarget));
    else if (nextPlace) ShowArrows({nextPlace->hintPosition()}, nextPlace->hasSign());
    else ShowArrows(FindExtinguishers(*kitchen.gameController));
}

std::vector<Vector3> KitchenHints::FindExtinguishers(const RestaurantGameController& p_game) const {
    constexpr float SIGN_HEIGHT = 0.6f;  // over an extinguisher on its stand
    const auto stations = object().GetAllInChildren<HeatingSlot>();
    const bool isBurning = std::ranges::any_of(stations, [](const Ref<HeatingSlot>& p_station) { return p_station->isBurning; });
    if (!isBurning || !p_game.professionController->isPlayerStaff(p_game.userName()) || p_game.CheckIfHoldingItem(p_game.userName())) return {};
    std::vector<Vector3> places;
    for (const FireExtinguisher& extinguisher : LiveList(p_game.fireExtinguishers))
        if (extinguisher.carrier().empty()) places.push_back(extinguisher.object().position() + Vector3::UP * SIGN_HEIGHT);
    return places;
}

std::vector<Vector3> KitchenHints::FindPlaces(const ReceipeController& p_kitchen, const KitchenItem& p_item) const {
    constexpr float HEAD_HEIGHT = 1.25f;  // of a guest on a chair, below the sign of what they wait for
    std::vector<Vector3> places, trays;   // which take back what is good for nothing else
    for (const Ref<KitchenObject>& place : object().GetAllInChildren<KitchenObject>())
        if (place->object().isActive() && place->IsHinted(p_item) && place->CanTake(p_item))
            (place.As<TraySlot>() ? trays : places).push_back(place->hintPosition());
    for (const RestaurantGameController::Player& player : p_kitchen.gameController->allPlayers())
        if (p_kitchen.gameController->orderSystemController->IsThisYourFood(p_item.dishName(), player->userName()))
            places.push_back(player->object().position() + Vector3::UP * HEAD_HEIGHT);
    return places.empty() ? trays : places;
}

constexpr Vector3 HEIGHT{0, 0.56f, 0};  // of an arrow over its object

static bool IsInView(const Camera& p_eye, const Vector3& p_place) {
    constexpr float MARGIN = 0.02f;
    const Vector3 seen = p_eye.WorldToViewport(p_place + HEIGHT);
    const auto isInside = [](float p_part) { return p_part > MARGIN && p_part < 1 - MARGIN; };
    return seen.z > 0 && isInside(seen.x) && isInside(seen.y);
}

void KitchenHints::ShowArrows(const std::vector<Vector3>& p_places, bool p_haveSigns) {
    while (arrows.size() < p_places.size()) arrows.push_back(&Templates::Find(arrow)->Instantiate(object()));
    for (std::size_t i = 0; i < arrows.size(); ++i) {
        arrows[i]->SetActive(i < p_places.size() && !p_haveSigns);
        if (i < p_places.size()) PlaceArrow(*arrows[i], p_places[i], 0);
    }
    const Ref<Camera> eye = Camera::Main();
    const auto isInView = [&eye](const Vector3& p_place) { return IsInView(*eye, p_place); };
    if (eye && !p_places.empty() && std::ranges::none_of(p_places, isInView)) PointOffScreen(*eye, p_places);
}

void KitchenHints::PlaceArrow(SceneObject& p_arrow, const Vector3& p_place, float p_angle) {
    p_arrow.SetPosition(p_place);
    p_arrow.FindBelow("Icon")->SetLocalRotation(Quaternion::FromEuler({0, 0, p_angle}));
}

// The first arrow stands at the edge of the screen, clear of the controls there, and points to the nearest place.
void KitchenHints::PointOffScreen(const Camera& p_eye, const std::vector<Vector3>& p_places) {
    constexpr float LEFT = 0.05f, RIGHT = 0.95f, BOTTOM = 0.58f, TOP = 0.8f;  // of the viewport
    constexpr float DISTANCE = 3.6f;                                          // metres from the camera
    const Vector3& eye = p_eye.object().position();
    const Vector3 place = *std::ranges::min_element(p_places, {}, [&eye](const Vector3& p_place) { return Distance(p_place, eye); });
    Vector3 seen = p_eye.WorldToViewport(place);
    if (seen.z <= 0) seen = {p_eye.object().ToLocal(place).x < 0 ? -1.0f : 2.0f, BOTTOM, 0};  // behind the camera
    const Vector3 edge{std::clamp(seen.x, LEFT, RIGHT), std::clamp(seen.y, BOTTOM, TOP), DISTANCE};
    const float angle = std::atan2((seen.x - edge.x) * p_eye.aspect(), edge.y - seen.y) * 180 / std::numbers::pi_v<float>;
    arrows.front()->SetActive(true);
    PlaceArrow(*arrows.front(), p_eye.ViewportToWorld(edge) - HEIGHT, angle);
}

}  // namespace game::restaurant
