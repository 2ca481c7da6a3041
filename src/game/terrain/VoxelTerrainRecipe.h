#pragma once

#include <vector>

#include "engine/maths/Vector.h"
#include "engine/object/Shared.h"
#include "game/Engine.h"

namespace game {

class VoxelTerrainDataChunk;

// One octave of height noise.
struct TerrainWave {
    EXPOSE(TerrainWave, void, length, height)
public:
    float length = 1, height = 0;  // from one hill to the next, and from the mean to the top
};

// A plain, a mountain, a lake or a way: along a line, or at a point, the ground is pulled to a height.
struct TerrainPlace {
    EXPOSE(TerrainPlace, void, along, heights, radius, slope, waves, ledges, cover)
public:
    std::vector<Vector2> along;
    std::vector<float> heights;   // one for all of it, or one for each point; without any it only has a cover
    float radius = 0, slope = 1;  // so far all of it holds, and so much farther nothing
    float waves = 0;              // how much is left of the hills
    float ledges = 0;             // from one to the next, upwards
    int cover = 0;                // a material of its own
};

// What lies on top where all of this is so; the first that fits counts.
struct TerrainCover {
    EXPOSE(TerrainCover, void, material, depth, isOnRock, above, below, ragged, steeper, spots, part)
public:
    int material = 1;
    float depth = 0.4f;
    bool isOnRock = false;                          // without earth below it
    float above = -1000, below = 1000, ragged = 0;  // the heights between which it lies, and how far these go up and down
    float steeper = -1;                             // metres up for each metre forward
    float spots = 0, part = 1;                      // in spots of about that length, which take up this part of the land
};

// The ground of a terrain that comes with the game, in words and numbers instead of chunks. It is an island, however large the terrain, and
// the same on every machine. Places and lengths are given in metres.
class VoxelTerrainRecipe : public Asset {
    EXPOSE(VoxelTerrainRecipe, Asset, height, waves, bend, sea, beach, seabed, coast, coves, places, covers, earth, earthDepth, rock)
public:
    float height = 40;
    std::vector<TerrainWave> waves;
    float bend = 0;  // how far lines and circles leave their courses

    float sea = 0, beach = 1;          // near the water the ground is flatter, so far above and below it
    float seabed = 0, coast = 1;       // where the land begins below the sea, and how long the way up is
    float coves = 0;                   // how far the sea reaches in, as a part of the terrain's size
    std::vector<TerrainPlace> places;  // each over those before it

    std::vector<TerrainCover> covers;
    int earth = 1, rock = 1;  // materials below the cover
    float earthDepth = 3;

    void Fill(VoxelTerrainDataChunk& p_chunk, int p_terrainSize) const;

private:
    struct Spot {
        float height = 0;
        int cover = 0;
    };
    using Places = std::vector<const TerrainPlace*>;
    Places FindPlacesNear(const Vector2& p_point, float p_distance) const;
    Spot At(const Vector2& p_point, const Places& p_places, float p_terrainSize) const;
    float DistanceToCoast(const Vector2& p_point, float p_terrainSize) const;
    TerrainCover FindCover(const Vector2& p_point, const Spot& p_spot, float p_steepness) const;
};

}  // namespace game
