#pragma once

#include "engine/physics/World.h"

namespace engine {

// A ray cast or convex sweep. Bullet's own would stop at a collider that the path starts in.
class Cast : public btBroadphaseRayCallback {
public:
    Cast(const Ray& p_ray, float p_distance, LayerMask p_layers, Triggers p_triggers, const btConvexShape* p_shape = nullptr,
         const Quaternion& p_rotation = {});

    void Run();
    void Look(btCollisionObject* p_object);  // at this one alone

    Hit hit;                          // the nearest
    std::vector<Hit>* all = nullptr;  // or each that is met
    const Collider* mover = nullptr;  // whose way it is: those that it may not touch are left out

private:
    bool process(const btBroadphaseProxy* p_proxy) override;
    void Take(const btCollisionObject* p_object, btScalar p_fraction, const btVector3& p_point, const btVector3& p_normal);

    btTransform from, to;
    const btConvexShape* shape;
    LayerMask layers;
    Triggers triggers;
    float distance;
};

// Collects the colliders that a convex shape overlaps.
struct Overlap : btCollisionWorld::ContactResultCallback {
    Overlap(btConvexShape& p_shape, const Pose& p_pose, LayerMask p_layers, Triggers p_triggers);

    void Run();
    std::vector<Ref<Collider>> InOrder();  // each once, in the order in which they were made

    const Collider* mover = nullptr;  // whose shape it is: those that it may not touch are left out
    Vector3 penetration;              // out of the deepest one, to its surface

private:
    bool needsCollision(btBroadphaseProxy* p_proxy) const override;
    btScalar addSingleResult(btManifoldPoint& p_point, const btCollisionObjectWrapper* p_one, int, int, const btCollisionObjectWrapper* p_other, int,
                             int) override;

    btCollisionObject probe;
    LayerMask layers;
    Triggers triggers;
    std::vector<Collider*> found;
};

// All that a convex collider has met between a former position and the present one.
std::vector<Hit> FindSweptHits(const Collider& p_collider, const Vector3& p_from);

}  // namespace engine
