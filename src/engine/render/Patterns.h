#pragma once

#include "engine/render/Image.h"

namespace engine {

// A noise texture that tiles without a seam, for clouds, waves and the colors of the ground. Red has large and small forms, green only small ones,
// and blue and alpha are the slopes of a rippled surface along x and y. All are 0.5 on average.
Image MakeNoise();

// Textures of ground materials, in shades of white, which the color of the surface tints. All of them tile without a seam.
enum class GroundPattern { BLADES, GRAINS, STONES, CLODS, ROCK, DRIFTS };
Image MakePattern(GroundPattern p_pattern);

}  // namespace engine
