/*
 * Keeps a grid of square tiles under a moving target, and lets the camera glide after the ship. In
 * each late frame, tiles outside the view are switched off and forgotten, then empty cells are
 * filled from the pools.
 */
#include "game/minigames/arcade/spacehunter/GroundController.h"

#include <algorithm>
#include <cmath>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace game::arcade::spacehunter {

REGISTER(EnvironmentSelectionData)
REGISTER(GroundController)
REGISTER(CameraRootController)

void GroundController::OnLateFrame() {
    const Vector3 middle = target->position() / tileSize;
    const auto cellAt = [](float p_number) { return static_cast<int>(std::lround(p_number)); };
    // Tiles are centered on multiples of tileSize, so rounding finds the tile under each edge of
    // the view. With the target at x = 0, 60 / 24 = 2.5 rounds to 3, which gives columns -3 to 3.
    const Cell first{cellAt(middle.x - view.x / tileSize), cellAt(middle.z - view.y / tileSize)};
    const Cell last{cellAt(middle.x + view.x / tileSize), cellAt(middle.z + view.y / tileSize)};
    std::erase_if(tiles, [&](const auto& p_each) {
        const auto& [cell, tile] = p_each;
        const bool isSeen = cell.first >= first.first && cell.first <= last.first && cell.second >= first.second && cell.second <= last.second;
        if (!isSeen) tile->SetActive(false);
        return !isSeen;
    });
    for (int x = first.first; x <= last.first; ++x)
        for (int z = first.second; z <= last.second; ++z)
            if (!tiles.contains({x, z})) tiles[{x, z}] = &CreateGround({x, z});
}

SceneObject& GroundController::CreateGround(Cell p_cell) {
    // The list needs an entry for the chosen environment, with at least one prefab in it.
    const auto chosen = std::ranges::find(environmentSelectionDatas, environmentType, &EnvironmentSelectionData::environmentType);
    const Vector3 place{static_cast<float>(p_cell.first) * tileSize, object().position().y, static_cast<float>(p_cell.second) * tileSize};
    const Quaternion turn = Quaternion::About(Vector3::UP, static_cast<float>(Random::Int(0, 4)) * 90);
    return pools->Spawn(*Random::Of(chosen->listGroundControlPrefab), place, turn);
}

void CameraRootController::OnLateFrame() {
    const Vector3 place = object().position(), ship = characterTrans->position();
    object().SetPosition(SmoothDamp(place, {ship.x, place.y, ship.z}, velocity, smoothTime, 1e6f, Clock::delta()));
}

}  // namespace game::arcade::spacehunter
