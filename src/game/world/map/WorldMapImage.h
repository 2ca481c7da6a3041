#pragma once

#include "game/Engine.h"
#include "game/world/map/AerialPhoto.h"

namespace game {

class VoxelTerrainControl;

// The picture under a map's points, in two levels of detail: an overview of the whole realm, and a close-up of what the big map shows,
// which is taken whenever that has come to rest.
class WorldMapImage : public Component {
    EXPOSE(WorldMapImage, Component, overview, closeUp)
public:
    Ref<AerialPhoto> overview, closeUp;

    void Init(const Vector3& p_center, float p_metres, Ref<VoxelTerrainControl> p_terrain);
    void FollowView(const Camera& p_bigCam);  // called in each frame in which the big map is shown
    void EndView();

    // Takes the overview again when the land has changed: once its chunks are built, or at most every half a minute, since that is a long frame.
    void RenewSoon() { CallLater(2, Call<&WorldMapImage::TakeOverview>(this)); }
    void RenewInTime();

private:
    void TakeOverview();
    Routine TakeFirstOverview(Ref<VoxelTerrainControl> p_terrain);

    Vector3 center;
    float metres = 0;      // along each side of the overview
    Vector3 viewPosition;  // position of the big camera in the last frame
    Vector2 viewMetres;
    float restSeconds = 0;
    bool hasCloseUp = false;
    bool isOutdated = false;  // a new overview is due
};

}  // namespace game
