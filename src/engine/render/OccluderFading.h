#pragma once

#include <optional>

#include "engine/maths/Bounds.h"
#include "engine/maths/Matrix.h"
#include "engine/render/Camera.h"
#include "engine/render/Shaders.h"

namespace engine {

class SurfaceRenderer;
struct Mesh;

// Keeps what a camera follows in sight behind scenery: what is nearer to the camera than to the player fades as a whole, with all its parts, and the
// rest has a soft hole around them. What its own collider fills stays whole, such as a house or a rock, since the camera comes nearer instead.
class OccluderFading {
public:
    explicit OccluderFading(const Camera& p_camera);

    // Returns what assets/Shaders/Surface.glsl needs: the x, z and radius of the trunk that the hole spares, and how far all of the thing has faded,
    // 0 to 1. Nothing for what stays whole.
    std::optional<Texel> FindOpening(const SurfaceRenderer& p_renderer, const Mesh& p_mesh, const Matrix& p_place, const Bounds& p_bounds) const;

private:
    bool IsOnTheWay(const Bounds& p_bounds, float p_part = 1) const;
    std::optional<Bounds> FindTrunk(const SurfaceRenderer& p_renderer, const Bounds& p_bounds) const;
    bool IsPartOfSolid(const SurfaceRenderer& p_renderer) const;
    bool HidesUpClose(const Mesh& p_mesh, const Matrix& p_place, const Bounds& p_trunk) const;

    const Vector3 eye;
    const Camera::Hole hole;
    const LayerMask seeThrough;
};

}  // namespace engine
