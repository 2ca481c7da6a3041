/*
 * Places a copy of a ship's hull in the interface and scales it to fit.
 */
#include "game/minigames/arcade/spacehunter/ModelIcon.h"

#include <algorithm>

#include "engine/render/Renderer.h"

namespace game::arcade::spacehunter {

void ShowModelIcon(SceneObject& p_place, SceneObject& p_ship, float p_size) {
    SceneObject& icon = p_ship.FindBelow("Hull")->Instantiate(p_place);
    icon.SetLayer(p_place.layer, SceneObject::Below::ALL);
    const Vector3 size = icon.GetInChildren<MeshRenderer>()->bounds().size();
    // The longest side becomes p_size: a hull of 3 x 1 x 4 at size 54 grows by 13.5.
    icon.SetLocalScale(icon.localScale() * (p_size / std::max({size.x, size.y, size.z})));
}

}  // namespace game::arcade::spacehunter
