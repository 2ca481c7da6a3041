/*
 * Keeps two photos of the land up to date. The overview is taken at the start, again once the
 * terrain is built, and whenever a renewal falls due. FollowView, called in each frame, watches
 * the big camera and takes the close-up when that has stood still.
 */
#include "game/world/map/WorldMapImage.h"

#include <utility>

#include "engine/object/Register.h"
#include "game/terrain/VoxelTerrainControl.h"

namespace game {

REGISTER(WorldMapImage)

void WorldMapImage::Init(const Vector3& p_center, float p_metres, Ref<VoxelTerrainControl> p_terrain) {
    center = p_center;
    metres = p_metres;
    StartRoutine(TakeFirstOverview(p_terrain));
}

// Far chunks and their trees are still being built when the player arrives.
Routine WorldMapImage::TakeFirstOverview(Ref<VoxelTerrainControl> p_terrain) {
    constexpr float GROWTH_SECONDS = 3;
    TakeOverview();
    if (!p_terrain) co_return;
    while (p_terrain && p_terrain->buildProgress() < 1) co_await NextFrame();
    co_await Seconds(GROWTH_SECONDS);
    TakeOverview();
}

void WorldMapImage::TakeOverview() {
    constexpr float PIXELS = 1024;
    isOutdated = false;
    overview->Take(center, {metres, metres}, {PIXELS, PIXELS});
}

void WorldMapImage::RenewInTime() {
    constexpr float INTERVAL = 30;  // seconds
    // The first call sets the flag and starts the timer. Later calls find it set and add no timer,
    // until TakeOverview clears it.
    if (!std::exchange(isOutdated, true)) CallLater(INTERVAL, Call<&WorldMapImage::TakeOverview>(this));
}

void WorldMapImage::FollowView(const Camera& p_bigCam) {
    constexpr float SECONDS_TO_REST = 0.1f;
    const Vector3 position = p_bigCam.object().position();
    // With a half height of 50 and an aspect of 1.5, the view is 150 by 100 metres.
    const Vector2 size = Vector2{p_bigCam.aspect(), 1} * (2 * p_bigCam.halfHeight);
    if (position != viewPosition || size != viewMetres) {
        viewPosition = position;
        viewMetres = size;
        restSeconds = 0;
        hasCloseUp = false;
    }
    restSeconds += Clock::delta();
    if (hasCloseUp || restSeconds < SECONDS_TO_REST) return;
    hasCloseUp = true;
    closeUp->Take(position, size, {static_cast<float>(p_bigCam.target->width()), static_cast<float>(p_bigCam.target->height())});
}

void WorldMapImage::EndView() {
    closeUp->Hide();
    hasCloseUp = false;
}

}  // namespace game
