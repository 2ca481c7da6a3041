#pragma once

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game {

enum class InputRaycastMode { POINT, CENTER };  // through the main touch, or the middle of what the camera sees

// Casts the main touch into the world once a frame. It hits nothing until it has a distance and layers.
class InputComponentRaycast {
public:
    Ref<Camera> camera;  // the main one, unless another is set
    InputRaycastMode raycastMode = InputRaycastMode::POINT;
    float raycastDistance = 0;
    LayerMask raycastLayerMask;
    bool isRaycastOnTrigger = false;

    // As it was when somebody last pointed; only what is hit is none while nobody does.
    Ray currentRay;
    Hit raycastHit;  // its point is the far end of the ray when there is nothing
    Ref<Collider> raycastHitCollider;

    void SetCamera(const Ref<Camera>& p_camera) { camera = p_camera; }
    void SetRaycastMode(InputRaycastMode p_mode) { raycastMode = p_mode; }
    void SetRaycastDistance(float p_distance) { raycastDistance = p_distance; }
    void SetRaycastLayerMask(LayerMask p_layers) { raycastLayerMask = p_layers; }
    void SetRaycastOnTrigger(bool p_hit) { isRaycastOnTrigger = p_hit; }

    Hit DoRaycast(const Ray& p_ray) const;  // with the same distance and layers, for others
    Vector3 GetRayMaxPoint() const { return FindEnd(currentRay); }

protected:
    void PointAt(const Vector2& p_pixels);

private:
    Vector3 FindEnd(const Ray& p_ray) const { return p_ray.origin + p_ray.direction * raycastDistance; }
};

}  // namespace game
