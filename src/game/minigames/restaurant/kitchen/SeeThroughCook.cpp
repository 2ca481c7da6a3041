/*
 * Makes a player transparent who blocks the camera's view of a station near the main player,
 * provided the main player is staff. Each frame first puts the stored alphas back, then tests
 * every player against the sight lines to those stations and fades whoever is not fully solid.
 * Between frames it keeps each user's current opacity and the alphas to put back.
 */
#include "game/minigames/restaurant/kitchen/SeeThroughCook.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/staff/ProfessionController.h"

namespace game::restaurant {

REGISTER(SeeThroughCook)

static bool IsHiding(const Vector3& p_player, const Vector3& p_station, const Vector3& p_eye) {
    constexpr float HEIGHT = 2.3f, HALF_WIDTH = 0.35f;
    const Vector3 toPlayer = p_player - p_eye, offset = p_station - p_eye;
    // Seen from above, 0 is at the eye and 1 at the station. With the eye at (0, 4, 0), the
    // station at (0, 1, 4) and the player at (0, 0, 3), this is 12 / 16 = 0.75, where the line is
    // 1.75 high: below HEIGHT, so the station is hidden.
    const float part = (toPlayer.x * offset.x + toPlayer.z * offset.z) / (offset.x * offset.x + offset.z * offset.z);
    const Vector3 passing = p_eye + offset * part - p_player;
    return part > 0 && part < 1 && passing.y < HEIGHT && passing.x * passing.x + passing.z * passing.z < HALF_WIDTH * HALF_WIDTH;
}

std::vector<Vector3> SeeThroughCook::FindStationsNear(const Vector3& p_place) const {
    constexpr float NEAR = 2;
    std::vector<Vector3> stations;
    for (const Ref<KitchenObject>& station : object().GetAllInChildren<KitchenObject>())
        if (const Vector3 place = station->hintPosition(); Distance(place, p_place) < NEAR) stations.push_back(place);
    return stations;
}

// Multiplies the alpha of each surface, since glass and shadows are transparent themselves.
void SeeThroughCook::Fade(const SceneObject& p_player, float p_opacity) {
    for (const Ref<SurfaceRenderer>& surface : p_player.GetAllInChildren<SurfaceRenderer>()) {
        float& alpha = surface->OwnMaterial().color.a;
        // Stored before the multiplication, since Restore() writes this value back.
        faded.emplace_back(surface, alpha);
        alpha *= p_opacity;
    }
}

void SeeThroughCook::Restore() {
    for (const auto& [surface, alpha] : std::exchange(faded, {}))
        if (surface) surface->OwnMaterial().color.a = alpha;
}

// All surfaces are faded anew in each frame, since players take things up and put them down.
void SeeThroughCook::OnFrame() {
    constexpr float SPEED = 4;  // from solid to invisible, in a second
    const Ref<RestaurantGameController> game = object().Get<ReceipeController>()->gameController;
    if (!game || !game->mainPlayer()) return;
    // Without this the factors would pile up: 0.5 in one frame, 0.25 in the next.
    Restore();
    const Vector3& eye = game->mainCam->object().position();
    std::vector<Vector3> stations;  // none for guests, who only walk past
    if (game->professionController->isPlayerStaff(game->userName())) stations = FindStationsNear(game->mainPlayer()->object().position());
    for (const RestaurantGameController::Player& player : game->allPlayers()) {
        const auto isHidden = [&](const Vector3& p_station) { return IsHiding(player->object().position(), p_station, eye); };
        const float wanted = std::ranges::any_of(stations, isHidden) ? opacity : 1;
        float& alpha = shown.try_emplace(player->userName(), 1.f).first->second;
        // Writes through the reference into the map, so the next frame continues from here. Going
        // from 1 to 0.5 takes 0.125 s, and so does the way back.
        alpha = MoveTowards(alpha, wanted, SPEED * Clock::delta());
        if (alpha < 1) Fade(player->object(), alpha);
    }
}

}  // namespace game::restaurant
