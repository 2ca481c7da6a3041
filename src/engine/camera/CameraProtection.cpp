#include "engine/camera/CameraProtection.h"

#include "engine/camera/VirtualCamera.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"

namespace engine {

REGISTER(CameraProtection)

Vector3 CameraProtection::Protect(const Vector3& p_seen, const Vector3& p_position, float p_seconds) {
    const float left = 1 - DampingPart(damping, p_seconds);
    // What the way starts in hides nothing, so it starts above the ground, and well below a low ceiling.
    const Hit ceiling = Physics::CastRay({p_seen, Vector3::UP}, radius * 2 + 0.1f, layers, Triggers::IGNORE);
    ducked = std::max(ducked * left, ceiling ? radius * 2 + 0.4f - ceiling.distance : 0);
    const Vector3 start = p_seen + Vector3::UP * (radius + 0.1f - ducked);

    const Ray ray{start, p_position - start};
    const float distance = ray.direction.length();
    const Hit hit = Physics::CastSphere(ray, radius, distance, layers, Triggers::IGNORE);
    hidden = std::max(hidden * left, hit ? distance - hit.distance : 0);
    return ray.At(std::max(0.f, distance - hidden));
}

}  // namespace engine
