#include "engine/camera/CameraProtection.h"

#include "engine/camera/VirtualCamera.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"

namespace engine {

REGISTER(CameraProtection)

Vector3 CameraProtection::Protect(const Vector3& p_seen, const Vector3& p_position, float p_seconds) {
    const Vector3 start = p_seen + Vector3::UP * (radius + 0.1f);  // above the ground, which hides nothing that the way starts in
    const Ray ray{start, p_position - start};
    const float distance = ray.direction.length();
    const Hit hit = Physics::CastSphere(ray, radius, distance, layers, Triggers::IGNORE);
    hidden = std::max(hidden * (1 - DampingPart(damping, p_seconds)), hit ? distance - hit.distance : 0);
    return ray.At(std::max(0.f, distance - hidden));
}

}  // namespace engine
