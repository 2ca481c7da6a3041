#pragma once

#include <cstdint>
#include <vector>

#include "engine/maths/Bounds.h"
#include "engine/maths/Matrix.h"

namespace engine {

class Camera;

// One cascade of the sun's shadow map: a square across the sun's rays that covers one range of distances from the camera.
struct ShadowCascade {
    static constexpr int MOST = 3;

    Vector2 center;
    float radius = 0;
    float reach = 0;  // how far from the camera it counts
    float grain = 0;  // the size of one of its pixels, in metres
    Matrix view;      // from the world to the map

    // For shadow caching: a checksum of the resting casters that the map already holds.
    std::uint64_t kept = 0;

    // Which of its 8 by 8 cells a box casts its shadow into, a bit for each.
    static constexpr int CELLS = 8;
    std::uint64_t CellsOf(const Bounds& p_box) const;

    // From the world to that plane, in metres; the third coordinate runs along the rays, from -1 to 1.
    static Matrix PlaneOf(const Camera& p_camera, const Vector3& p_towardsSun);

    // The nearest ones are the finest. Their size is in pixels. With a margin they show so many times as much as the camera sees.
    static std::vector<ShadowCascade> Fit(const Camera& p_camera, const Vector3& p_towardsSun, int p_count, int p_size, float p_margin = 1);
};

}  // namespace engine
