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
    float length = 1, height = 0;  // length: the distance between two hills; height: from the mean to the top
};

// A feature of the terrain, such as a plain, a mountain, a lake or a path. It pulls the ground to a height, along a line or around a point.
struct TerrainPlace {
    EXPOSE(TerrainPlace, void, along, heights, radius, slope, waves, ledges, cover)
public:
    std::vector<Vector2> along;
    std::vector<float> heights;   // one for the whole line, or one for each point; empty: only changes the cover
    float radius = 0, slope = 1;  // full effect within the radius, which then fades over the distance slope
    float waves = 0;              // the part of the hills that remains
    float ledges = 0;             // the height of terraces; 0: none
    int cover = 0;                // replaces the material of the surface
};

// The material of the surface where all conditions are met. The first matching cover is used.
struct TerrainCover {
    EXPOSE(TerrainCover, void, material, depth, isOnRock, above, below, ragged, steeper, spots, part)
public:
    int material = 1;
    float depth = 0.4f;
    bool isOnRock = false;                          // there is no earth between cover and rock
    float above = -1000, below = 1000, ragged = 0;  // the range of heights, and the variation of its limits
    float steeper = -1;                             // the least slope, as metres up per metre forward
    float spots = 0, part = 1;                      // the size of patches, and the part of the land that they cover
};

// A procedural description of an original terrain, which replaces chunk files. It always generates an island, and the same one on every machine. All
// positions and lengths are in metres.
class VoxelTerrainRecipe : public Asset {
    EXPOSE(VoxelTerrainRecipe, Asset, height, waves, bend, sea, beach, seabed, coast, coves, places, covers, earth, earthDepth, rock)
public:
    float height = 40;
    std::vector<TerrainWave> waves;
    float bend = 0;  // the distortion of lines and circles

    float sea = 0, beach = 1;          // beach: the range of heights above and below the sea in which the ground is flatter
    float seabed = 0, coast = 1;       // the height of the seabed, and the width of the slope from there to the land
    float coves = 0;                   // the depth of coves, as a part of the terrain's size
    std::vector<TerrainPlace> places;  // later places are applied over earlier ones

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
