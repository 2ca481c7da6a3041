#pragma once

#include <vector>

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

    // From the world to that plane, in metres; the third coordinate runs along the rays, from -1 to 1.
    static Matrix PlaneOf(const Camera& p_camera, const Vector3& p_towardsSun);

    // The nearest ones are the finest. Their size is in pixels.
    static std::vector<ShadowCascade> Fit(const Camera& p_camera, const Vector3& p_towardsSun, int p_count, int p_size);
};

}  // namespace engine
