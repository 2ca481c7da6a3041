/*
 * Gathers the surfaces of still colliders near a box as a flat list of world-space corners, three
 * for each triangle. FindSurfaces first applies pending changes, then asks the broadphase for
 * colliders whose boxes overlap and sorts them. Concave shapes give only the triangles near the
 * box, convex ones their whole hull.
 */
#include <BulletCollision/CollisionShapes/btShapeHull.h>

#include "engine/physics/World.h"

namespace engine {

namespace {

// Collects the triangles of concave shapes from Bullet.
struct Corners : btTriangleCallback {
    btTransform place;
    std::vector<Vector3>& corners;

    Corners(const btTransform& p_place, std::vector<Vector3>& p_corners) : place(p_place), corners(p_corners) {}
    void processTriangle(btVector3* p_triangle, int, int) override {
        for (int i = 0; i < 3; ++i) corners.push_back(FromBullet(place * p_triangle[i]));
    }
};

void AddLandscape(const btCollisionObject& p_object, const Bounds& p_box, std::vector<Vector3>& p_corners) {
    const btTransform& place = p_object.getWorldTransform();
    btVector3 min, max;
    // Bullet looks for triangles in the shape's own frame, so the box is moved there. A turned box
    // grows to the upright box around it, so some triangles outside the asked box may come along.
    btTransformAabb(ToBullet(p_box.halfSize()), 0, place.inverse() * btTransform(btQuaternion::getIdentity(), ToBullet(p_box.center())), min, max);
    Corners corners(place, p_corners);
    static_cast<const btConcaveShape*>(p_object.getCollisionShape())->processAllTriangles(&corners, min, max);
}

void AddConvex(const btCollisionObject& p_object, std::vector<Vector3>& p_corners) {
    btShapeHull hull(static_cast<const btConvexShape*>(p_object.getCollisionShape()));
    hull.buildHull(0);
    const btTransform& place = p_object.getWorldTransform();
    for (int i = 0; i + 2 < hull.numIndices(); i += 3) {
        const auto corner = [&](int p_index) { return hull.getVertexPointer()[hull.getIndexPointer()[i + p_index]]; };
        const btVector3 a = corner(0), b = corner(1), c = corner(2);
        // Puts the corners in an order whose normal points outward. For a = (0,0,1), b = (1,0,1),
        // c = (0,1,1) the normal is (0,0,1) and its product with a is 1, so the order stays; with
        // b and c swapped it is -1, and they are swapped back.
        const bool isOutside = (b - a).cross(c - a).dot(a) >= 0;  // the hull contains its origin
        for (const btVector3& point : {a, isOutside ? b : c, isOutside ? c : b}) p_corners.push_back(FromBullet(place * point));
    }
}

}  // namespace

std::vector<Vector3> Physics::FindSurfaces(const Bounds& p_box, LayerMask p_layers) {
    struct Finder : btBroadphaseAabbCallback {
        LayerMask layers;
        std::vector<Collider*> found;

        bool process(const btBroadphaseProxy* p_proxy) override {
            // Returning true goes on with the search. Bodies are passed over because their
            // colliders are in the world as objects of their own.
            if (KindOf(ObjectOf(p_proxy)) == BODY) return true;
            Collider* collider = ColliderOf(ObjectOf(p_proxy));
            if (layers.Has(collider->object().layer) && World::IsStill(*collider)) found.push_back(collider);
            return true;
        }
    } finder;
    finder.layers = p_layers;
    World& world = World::Get();
    // Marked changes reach the broadphase only through Sync, so the search would otherwise see old
    // places.
    world.Sync();
    world.getBroadphase()->aabbTest(ToBullet(p_box.min), ToBullet(p_box.max), finder);
    // Makes the order of the result independent of the order in which the broadphase reports its
    // finds.
    std::ranges::sort(finder.found, [](const Collider* p_one, const Collider* p_other) { return World::IsOlder(*p_one, *p_other); });

    std::vector<Vector3> corners;
    for (const Collider* collider : finder.found) {
        const btCollisionObject& object = collider->state->object;
        if (object.getCollisionShape()->isConcave()) AddLandscape(object, p_box, corners);
        else AddConvex(object, corners);
    }
    return corners;
}

}  // namespace engine
