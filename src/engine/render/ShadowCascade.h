#pragma once

#include <cstdint>
#include <vector>

#include "engine/maths/Bounds.h"
#include "engine/maths/Matrix.h"

namespace engine {

class Camera;

// One cascade of the sun's shadow map: a square across the sun's rays that covers one range of distances from the camera.
struct ShadowCascade {
    static constexpr int MAX_COUNT = 3;

    Vector2 center;
    float radius = 0;
    float reach = 0;  // the distance from the camera up to which it is used
    float grain = 0;  // the size of one of its pixels, in metres
    Matrix view;      // from the world to the shadow map

    // For shadow caching: a checksum of the resting casters that the map already holds.
    std::uint64_t kept = 0;

    // The cells of the map, 8 by 8, into which a box casts its shadow, as a bit mask.
    static constexpr int CELLS = 8;
    std::uint64_t CellsOf(const Bounds& p_box) const;

    // From the world to a plane across the sun's rays, in metres. The third coordinate runs along the rays, from -1 to 1.
    static Matrix PlaneOf(const Camera& p_camera, const Vector3& p_towardsSun);

    // Returns the cascades, the nearest and finest one first. The size is in pixels. The margin is a factor for the area that each one covers.
    static std::vector<ShadowCascade> Fit(const Camera& p_camera, const Vector3& p_towardsSun, int p_count, int p_size, float p_margin = 1);
};

}  // namespace engine
