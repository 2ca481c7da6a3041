/*
 * Finds the colliders that a ray, a swept convex shape or a resting one meets. Cast walks the
 * broadphase, which calls process for each candidate: IsAsked filters it, Look runs the exact test
 * and Take records the hit. Overlap applies the same filter through Bullet's contactTest and
 * gathers colliders and the deepest penetration. Both Run methods synchronise the world before
 * they query; Look called on its own does not.
 */
#include "engine/physics/Cast.h"

namespace engine {

// Queries find colliders, not the bodies that they belong to.
static bool IsAsked(const btBroadphaseProxy* p_proxy, LayerMask p_layers, Triggers p_triggers, const Collider* p_mover) {
    const btCollisionObject* object = ObjectOf(p_proxy);
    if (KindOf(object) == BODY) return false;
    const Collider& collider = *ColliderOf(object);
    if (!p_layers.Has(collider.object().layer)) return false;
    if (p_mover && !World::Get().MayMeet(*p_mover, collider)) return false;
    // Solid colliders pass whatever p_triggers says; a trigger needs HIT, or AS_SET while the
    // global setting is on.
    return !collider.isTrigger || p_triggers == Triggers::HIT || (p_triggers == Triggers::AS_SET && Physics::areTriggersHit);
}

// Whether a sphere at the point overlaps the shape. Bullet can find that out as well, but takes 50 microseconds.
static bool StartsIn(const btCollisionShape& p_shape, const btVector3& p_point, btScalar p_radius) {
    switch (p_shape.getShapeType()) {
        case SPHERE_SHAPE_PROXYTYPE: return p_point.length() <= static_cast<const btSphereShape&>(p_shape).getRadius() + p_radius;
        case CAPSULE_SHAPE_PROXYTYPE: {
            const auto& capsule = static_cast<const btCapsuleShape&>(p_shape);
            btVector3 outside = p_point;
            btScalar& along = outside.m_floats[capsule.getUpAxis()];
            // Shortens the part along the axis by the half height, which leaves the offset from
            // the capsule's inner segment. With a half height of 0.5, a point 0.8 up the axis is
            // 0.3 away from it.
            along = btMax(btScalar(0), btFabs(along) - capsule.getHalfHeight());
            return outside.length() <= capsule.getRadius() + p_radius;
        }
        case BOX_SHAPE_PROXYTYPE: {
            // Each axis tells how far the point lies beyond the box, and negative values become 0.
            // Half extents of (1, 1, 1) and the point (1.3, 0, 1.4) leave (0.3, 0, 0.4), a
            // distance of 0.5.
            btVector3 outside = p_point.absolute() - static_cast<const btBoxShape&>(p_shape).getHalfExtentsWithMargin();
            outside.setMax(btVector3(0, 0, 0));
            return outside.length() <= p_radius;
        }
        default: return false;  // Bullet handles other shapes correctly
    }
}

// Bullet's ray cast against a box sometimes fails to converge, and then reports a point that does not lie on the box.
static bool IsBesideBox(const btCollisionObject& p_object, const btVector3& p_point) {
    const btCollisionShape& shape = *p_object.getCollisionShape();
    return shape.getShapeType() == BOX_SHAPE_PROXYTYPE && !StartsIn(shape, p_object.getWorldTransform().invXform(p_point), 0.05);
}

namespace {

struct RayResult : btCollisionWorld::RayResultCallback {
    btVector3 normal;

    RayResult() { m_flags |= btTriangleRaycastCallback::kF_FilterBackfaces; }
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& p_result, bool) override {
        normal = p_result.m_hitNormalLocal;
        // The returned fraction becomes Bullet's new limit, so later triangles of the same object
        // count only if they are nearer.
        return m_closestHitFraction = p_result.m_hitFraction;
    }
};

struct SweepResult : btCollisionWorld::ConvexResultCallback {
    btVector3 normal, point;
    bool startsInside = false;

    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& p_result, bool) override {
        // Fraction 0 means contact at the very start. The flag stays set for the whole object, and
        // Look then drops its result.
        startsInside |= p_result.m_hitFraction <= 0;
        normal = p_result.m_hitNormalLocal;
        point = p_result.m_hitPointLocal;
        return m_closestHitFraction = p_result.m_hitFraction;
    }
};

}  // namespace

Cast::Cast(const Ray& p_ray, float p_distance, LayerMask p_layers, Triggers p_triggers, const btConvexShape* p_shape, const Quaternion& p_rotation)
    : shape(p_shape), layers(p_layers), triggers(p_triggers), distance(std::min(p_distance, 1e5f)) {
    from = Pose{p_ray.origin, p_rotation}.ToBullet();
    to = Pose{p_ray.At(distance), p_rotation}.ToBullet();
    const btVector3 direction = (to.getOrigin() - from.getOrigin()).normalized();
    for (int i = 0; i < 3; ++i) {
        // An axis without motion gets a huge inverse instead of a division by zero: the direction
        // (0, -1, 0) has the signs 0, 1, 0.
        m_rayDirectionInverse[i] = direction[i] == 0 ? btScalar(BT_LARGE_FLOAT) : 1 / direction[i];
        m_signs[i] = m_rayDirectionInverse[i] < 0;
    }
    m_lambda_max = distance;
}

void Cast::Run() {
    if (distance <= 0 || from.getOrigin() == to.getOrigin()) return;
    World& world = World::Get();
    world.Sync();
    btVector3 min(0, 0, 0), max(0, 0, 0);
    // The rotated extents of a swept shape widen the boxes that the broadphase tests; for a ray
    // they stay 0.
    if (shape) shape->getAabb(btTransform(from.getRotation()), min, max);
    world.getBroadphase()->rayTest(from.getOrigin(), to.getOrigin(), *this, min, max);
}

bool Cast::process(const btBroadphaseProxy* p_proxy) {
    if (IsAsked(p_proxy, layers, triggers, mover)) Look(ObjectOf(p_proxy));
    return true;
}

void Cast::Look(btCollisionObject* p_object) {
    // Unless all hits are wanted, only nearer ones count: after a hit at 3 m in a cast of 12 m,
    // the limit is 0.25.
    const btScalar limit = all || !hit ? 1 : hit.distance / distance;
    const bool isBall = shape && shape->getShapeType() == SPHERE_SHAPE_PROXYTYPE;
    // Skips an object that the ray or ball starts in. StartsIn knows only points and balls, so
    // other swept shapes rely on startsInside below. The margin of a Bullet sphere is its radius.
    if ((!shape || isBall) &&
        StartsIn(*p_object->getCollisionShape(), p_object->getWorldTransform().invXform(from.getOrigin()), isBall ? shape->getMargin() : 0))
        return;
    if (shape) {
        SweepResult result;
        result.m_closestHitFraction = limit;
        btCollisionWorld::objectQuerySingle(shape, from, to, p_object, p_object->getCollisionShape(), p_object->getWorldTransform(), result, 0);
        if (result.m_closestHitFraction < limit && !result.startsInside) Take(p_object, result.m_closestHitFraction, result.point, result.normal);
        return;
    }
    if (MeshShape* mesh = MeshShape::Of(*p_object)) mesh->SortTriangles();
    RayResult result;
    result.m_closestHitFraction = limit;
    // Bullet's default ray cast misses capsules, or reports a point that is metres away from them.
    if (p_object->getCollisionShape()->getShapeType() == CAPSULE_SHAPE_PROXYTYPE)
        result.m_flags |= btTriangleRaycastCallback::kF_UseGjkConvexCastRaytest;
    btCollisionWorld::rayTestSingle(from, to, p_object, p_object->getCollisionShape(), p_object->getWorldTransform(), result);
    if (result.m_closestHitFraction >= limit) return;
    const btVector3 point = from.getOrigin().lerp(to.getOrigin(), result.m_closestHitFraction);
    if (!IsBesideBox(*p_object, point)) Take(p_object, result.m_closestHitFraction, point, result.normal);
}

void Cast::Take(const btCollisionObject* p_object, btScalar p_fraction, const btVector3& p_point, const btVector3& p_normal) {
    // While `all` is set, `hit` is just the last one found, and the list follows the broadphase
    // walk, not the distance.
    hit = {FromBullet(p_point), FromBullet(p_normal), float(p_fraction * distance), ColliderOf(p_object)};
    if (all) all->push_back(hit);
}

std::vector<Hit> FindSweptHits(const Collider& p_collider, const Vector3& p_from) {
    const btCollisionObject& object = p_collider.state->object;
    const Vector3 offset = FromBullet(object.getWorldTransform().getOrigin()) - p_from;
    std::vector<Hit> hits;
    // The shape is cast to a convex one without a check, so callers must pass a convex collider.
    // One that has not moved gives the length 0, for which Run finds nothing.
    Cast cast({p_from, offset}, offset.length(), ALL_LAYERS, Triggers::HIT, static_cast<const btConvexShape*>(object.getCollisionShape()),
              FromBullet(object.getWorldTransform().getRotation()));
    cast.mover = &p_collider;
    cast.all = &hits;
    cast.Run();
    return hits;
}

Overlap::Overlap(btConvexShape& p_shape, const Pose& p_pose, LayerMask p_layers, Triggers p_triggers) : layers(p_layers), triggers(p_triggers) {
    probe.setCollisionShape(&p_shape);
    probe.setWorldTransform(p_pose.ToBullet());
}

void Overlap::Run() {
    World& world = World::Get();
    world.Sync();
    world.contactTest(&probe, *this);
}

bool Overlap::needsCollision(btBroadphaseProxy* p_proxy) const { return IsAsked(p_proxy, layers, triggers, mover); }

btScalar Overlap::addSingleResult(btManifoldPoint& p_point, const btCollisionObjectWrapper* p_one, int, int, const btCollisionObjectWrapper* p_other,
                                  int, int) {
    const bool isFirst = p_one->getCollisionObject() == &probe;
    const auto depth = float(-p_point.getDistance());
    // Bullet also reports points that are still slightly apart. Exact contact, at depth 0, counts
    // as found but adds no penetration.
    if (depth < 0) return 0;
    found.push_back(ColliderOf(isFirst ? p_other->getCollisionObject() : p_one->getCollisionObject()));
    // The normal points from the second object to the first, so it is reversed when the probe is
    // second. A probe that comes first and is 0.1 deep in a floor gets (0, 0.1, 0).
    if (depth > penetration.length()) penetration = FromBullet(p_point.m_normalWorldOnB) * (isFirst ? depth : -depth);
    return 0;
}

std::vector<Ref<Collider>> Overlap::InOrder() {
    // Bullet reports several points for one collider, and std::unique removes only neighbours, so
    // sorting must come first.
    std::ranges::sort(found, [](const Collider* p_one, const Collider* p_other) { return World::IsOlder(*p_one, *p_other); });
    found.erase(std::unique(found.begin(), found.end()), found.end());
    return {found.begin(), found.end()};
}

}  // namespace engine
