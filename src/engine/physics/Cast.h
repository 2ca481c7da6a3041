#pragma once

#include "engine/physics/World.h"

namespace engine {

// A ray cast or convex sweep. Unlike Bullet's own, it ignores colliders that it starts in.
class Cast : public btBroadphaseRayCallback {
public:
    Cast(const Ray& p_ray, float p_distance, LayerMask p_layers, Triggers p_triggers, const btConvexShape* p_shape = nullptr,
         const Quaternion& p_rotation = {});

    void Run();
    void Look(btCollisionObject* p_object);  // tests this object alone

    Hit hit;                          // the nearest hit
    std::vector<Hit>* all = nullptr;  // if set, collects every hit
    const Collider* mover = nullptr;  // the collider that is moved: the cast ignores what it may not touch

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
    std::vector<Ref<Collider>> InOrder();  // without duplicates, in the order in which the colliders were created

    const Collider* mover = nullptr;  // the collider whose shape this is: the test ignores what it may not touch
    Vector3 penetration;              // the shortest way out of the deepest overlap

private:
    bool needsCollision(btBroadphaseProxy* p_proxy) const override;
    btScalar addSingleResult(btManifoldPoint& p_point, const btCollisionObjectWrapper* p_one, int, int, const btCollisionObjectWrapper* p_other, int,
                             int) override;

    btCollisionObject probe;
    LayerMask layers;
    Triggers triggers;
    std::vector<Collider*> found;
};

// Finds all hits of a convex collider between a former position and the present one.
std::vector<Hit> FindSweptHits(const Collider& p_collider, const Vector3& p_from);

}  // namespace engine
