#pragma once

#include <vector>

#include "engine/maths/Matrix.h"

namespace engine {

class Camera;

// What the sun sees of the world that a camera looks at: the shadows for one range of distances. It is a square of the plane across
// the sun's rays.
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
