#pragma once

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game {

enum class InputRaycastMode { POINT, CENTER };  // the ray goes through the main touch, or through the middle of the picture

// Casts a ray into the world once a frame, through the main touch. It hits nothing until a distance and layers are set.
class InputComponentRaycast {
public:
    Ref<Camera> camera;  // the main camera, unless another is set
    InputRaycastMode raycastMode = InputRaycastMode::POINT;
    float raycastDistance = 0;
    LayerMask raycastLayerMask;
    bool isRaycastOnTrigger = false;

    // The results of the latest ray cast. Only the hit collider is cleared while there is no main touch.
    Ray currentRay;
    Hit raycastHit;  // without a hit, its point is the far end of the ray
    Ref<Collider> raycastHitCollider;

    void SetCamera(const Ref<Camera>& p_camera) { camera = p_camera; }
    void SetRaycastMode(InputRaycastMode p_mode) { raycastMode = p_mode; }
    void SetRaycastDistance(float p_distance) { raycastDistance = p_distance; }
    void SetRaycastLayerMask(LayerMask p_layers) { raycastLayerMask = p_layers; }
    void SetRaycastOnTrigger(bool p_hit) { isRaycastOnTrigger = p_hit; }

    Hit DoRaycast(const Ray& p_ray) const;  // casts another ray with the same distance and layers
    Vector3 GetRayMaxPoint() const { return FindEnd(currentRay); }

protected:
    void PointAt(const Vector2& p_pixels);

private:
    Vector3 FindEnd(const Ray& p_ray) const { return p_ray.origin + p_ray.direction * raycastDistance; }
};

}  // namespace game
