#include "game/minigames/restaurant/kitchen/SeeThroughCook.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"

namespace game::restaurant {

REGISTER(SeeThroughCook)

void SeeThroughCook::OnFrame() {
    constexpr float SPEED = 4;  // from solid to invisible, in a second
    const Ref<RestaurantGameController> game = object().Get<ReceipeController>()->gameController;
    const auto cook = game ? game->mainPlayer() : nullptr;
    if (!cook) return;
    const float wanted = IsHidingStation(cook->object(), game->mainCam->object().position()) ? opacity : 1;
    if (shown == wanted) return;
    shown = MoveTowards(shown, wanted, SPEED * Clock::delta());
    for (const Ref<SurfaceRenderer>& surface : cook->object().GetAllInChildren<SurfaceRenderer>()) surface->OwnMaterial().color.a = shown;
}

bool SeeThroughCook::IsHidingStation(const SceneObject& p_cook, const Vector3& p_eye) const {
    constexpr float NEAR = 2, HEIGHT = 1.9f, HALF_WIDTH = 0.35f;
    for (const Ref<KitchenObject>& station : object().GetAllInChildren<KitchenObject>()) {
        const Vector3 spot = station->hintPosition(), toCook = p_cook.position() - p_eye, offset = spot - p_eye;
        if (Distance(spot, p_cook.position()) > NEAR) continue;
        const float part = (toCook.x * offset.x + toCook.z * offset.z) / (offset.x * offset.x + offset.z * offset.z);
        const Vector3 passing = p_eye + offset * part - p_cook.position();
        if (part > 0 && part < 1 && passing.y < HEIGHT && passing.x * passing.x + passing.z * passing.z < HALF_WIDTH * HALF_WIDTH) return true;
    }
    return false;
}

}  // namespace game::restaurant
