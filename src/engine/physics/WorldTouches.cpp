/*
 * Finds out which colliders touch in a step and tells their components. LookAtPair tests pairs
 * without a solid body while Bullet goes through its overlapping pairs, and caches the result in
 * the pair. FindTouches joins these results with triggers passed at speed and with Bullet's
 * contact points into one sorted list without duplicates. NotifyTouches compares that list with
 * the last one to tell beginnings, stays and ends, first for each pair of colliders and then for
 * each pair of objects.
 */
#include "engine/physics/Cast.h"
#include "engine/physics/Contacts.h"

namespace engine {

namespace {

struct IsTouching : btCollisionWorld::ContactResultCallback {
    bool found = false;

    btScalar addSingleResult(btManifoldPoint& p_point, const btCollisionObjectWrapper*, int, int, const btCollisionObjectWrapper*, int,
                             int) override {
        // Bullet also reports points that are still a small gap apart; only those with no gap
        // count. One such point is enough.
        found |= p_point.getDistance() <= 0;
        return 0;
    }
};

}  // namespace

// The cached result for a pair with a trigger. It is valid until one of the two moves.
enum { UNKNOWN, APART, TOUCHING };

void World::LookAtPair(btBroadphasePair& p_pair, btCollisionDispatcher& p_dispatcher, const btDispatcherInfo& p_info) {
    btCollisionObject *one = ObjectOf(p_pair.m_pProxy0), *other = ObjectOf(p_pair.m_pProxy1);
    // Solid bodies take Bullet's usual way, which gives the pair an algorithm and contact points.
    // The other pairs get none, and FindTouches tells them apart by that.
    if (KindOf(one) == BODY || KindOf(other) == BODY) return btCollisionDispatcher::defaultNearCallback(p_pair, p_dispatcher, p_info);
    World& world = Get();
    if (world.ignoredLayers[ColliderOf(one)->object().layer][ColliderOf(other)->object().layer]) {
        p_pair.m_internalTmpValue = UNKNOWN;  // a layer may change without a move
        return;
    }
    // A collider changed in step 7 is tested while step is 7, since 7 < 7 is false. From step 8 on
    // the cached result serves, until one of the two changes again.
    if (p_pair.m_internalTmpValue != UNKNOWN && one->getUserIndex2() < world.step && other->getUserIndex2() < world.step) return;

    // Concave meshes cost the most, so they are tested only against what has moved since it was created.
    const auto isOldNews = [](const btCollisionObject* p_landscape, const btCollisionObject* p_other) {
        return p_landscape->getCollisionShape()->isConcave() && !ColliderOf(p_other)->state->hasMoved;
    };
    IsTouching callback;
    // The exact test comes last because it costs the most. A pair ruled out before it is cached as
    // APART.
    if (!isOldNews(one, other) && !isOldNews(other, one) && world.MayMeet(*ColliderOf(one), *ColliderOf(other)))
        world.contactPairTest(one, other, callback);
    p_pair.m_internalTmpValue = callback.found ? TOUCHING : APART;
}

void World::FindTouches() {
    const auto& pairs = getPairCache()->getOverlappingPairArray();
    for (int i = 0; i < pairs.size(); ++i)
        if (pairs[i].m_algorithm == nullptr && pairs[i].m_internalTmpValue == TOUCHING)
            AddTouch(ColliderOf(ObjectOf(pairs[i].m_pProxy0)), ColliderOf(ObjectOf(pairs[i].m_pProxy1)), true, {}, {});
    FindPassedTriggers();
    FindContacts();
    // NotifyTouches searches the lists by halves, so they must be sorted. Sorting also puts equal
    // touches side by side, so that several contact points of the same two colliders shrink to one
    // touch.
    std::sort(touches.begin(), touches.end());
    touches.erase(std::unique(touches.begin(), touches.end(), [](const Touch& p_one, const Touch& p_other) { return (p_one <=> p_other) == 0; }),
                  touches.end());
}

void World::FindContacts() {
    for (int i = 0; i < getDispatcher()->getNumManifolds(); ++i) {
        const btPersistentManifold* manifold = getDispatcher()->getManifoldByIndexInternal(i);
        for (int j = 0; j < manifold->getNumContacts(); ++j) {
            const btManifoldPoint& point = manifold->getContactPoint(j);
            // A point 0.02 away counts only if it passed on an impulse; one 0.004 away counts in
            // any case.
            if (point.getDistance() < 0.005 || point.getAppliedImpulse() > 0)  // a fast ball bounces off before it touches
                AddTouch(PartAt(manifold->getBody0(), point.m_index0), PartAt(manifold->getBody1(), point.m_index1), false,
                         FromBullet(point.getPositionWorldOnB()), FromBullet(point.m_normalWorldOnB));
        }
    }
}

// Finds the triggers that fast colliders have passed through within this step.
void World::FindPassedTriggers() {
    // Takes the list away first, so the loop runs on a list of its own and movedColliders starts
    // empty for the next moves.
    for (Collider* collider : std::exchange(movedColliders, {})) {
        auto& state = *collider->state;
        state.isMoved = false;
        if (!state.isInWorld) continue;  // its mesh has been emptied
        // Stored even if the move is skipped below, so that each path starts where the last one
        // ended.
        const Vector3 to = FromBullet(state.object.getWorldTransform().getOrigin()), from = std::exchange(state.lastPosition, to);
        const btBroadphaseProxy& box = *state.object.getBroadphaseHandle();
        const btVector3 size = box.m_aabbMax - box.m_aabbMin;
        const float distance = Distance(from, to);
        // A collider with sides 1, 2 and 3 that moves 0.4 still overlaps its old place well, since
        // 0.4 is less than half of 1, and the usual test finds its triggers. A move beyond
        // FARTHEST_MOVE counts as a jump, which passes through nothing.
        if (distance < size[size.minAxis()] / 2 || distance > FARTHEST_MOVE || state.object.getCollisionShape()->isConcave()) continue;
        for (const Hit& hit : FindSweptHits(*collider, from))
            if (collider->isTrigger || hit.collider->isTrigger) AddTouch(collider, hit.collider.Get(), true, {}, {});
    }
}

void World::AddTouch(Collider* p_one, Collider* p_other, bool p_isTrigger, const Vector3& p_point, const Vector3& p_normal) {
    // The collider with the lower id goes first, so a pair gives the same touch whichever way
    // round it is reported. For ids 9 and 4 the call is repeated once as 4 and 9, with the normal
    // reversed to fit.
    if (p_one->state->id > p_other->state->id) return AddTouch(p_other, p_one, p_isTrigger, p_point, -p_normal);
    touches.push_back({p_one,
                       p_other,
                       {p_one->state->id, p_other->state->id, p_one->state->activations, p_other->state->activations},
                       p_isTrigger,
                       p_point,
                       p_normal});
}

void World::NotifyTouches() {
    const auto isIn = [](const Touch& p_touch, const std::vector<Touch>& p_touches) {
        // Needs sorted lists: touches comes sorted from FindTouches, and lastTouches must have
        // kept that order.
        return std::binary_search(p_touches.begin(), p_touches.end(), p_touch);
    };
    // Ends are told before any beginning or stay of this step.
    for (const Touch& touch : lastTouches)
        if (!isIn(touch, touches)) Notify(touch, Phase::END);
    for (const Touch& touch : touches) Notify(touch, isIn(touch, lastTouches) ? Phase::STAY : Phase::BEGIN);
    NotifyContacts(lastTouches, touches);
}

void World::Notify(const Touch& p_touch, Phase p_phase) {
    const auto tellSide = [&](Collider& p_own, Collider& p_other, const Vector3& p_normal) {
        const Collision collision{p_own, p_other, p_other.bodyObject(), p_touch.point, p_normal};
        const auto tell = [&](Component& p_component) {
            if (p_touch.isTrigger) {
                if (p_phase == Phase::BEGIN) p_component.OnTriggerBegin(p_other);
                else if (p_phase == Phase::STAY) p_component.OnTriggerStay(p_other);
                else p_component.OnTriggerEnd(p_other);
            } else {
                if (p_phase == Phase::BEGIN) p_component.OnCollisionBegin(collision);
                else if (p_phase == Phase::STAY) p_component.OnCollisionStay(collision);
                else p_component.OnCollisionEnd(collision);
            }
        };
        const SceneObject& bodyObject = p_own.bodyObject();
        NotifyComponents(p_own.object(), p_touch, tell);
        // The object that carries the body is told as well, but not twice if the collider sits on
        // that same object.
        if (&bodyObject != &p_own.object()) NotifyComponents(bodyObject, p_touch, tell);
    };
    if (p_touch.isLive()) tellSide(*p_touch.one, *p_touch.other, p_touch.normal);
    // Asks again, because a component told by the line above may have switched off or destroyed
    // one of the two.
    if (p_touch.isLive()) tellSide(*p_touch.other, *p_touch.one, -p_touch.normal);
}

template <class Function> void World::Touch::ForEachSide(const Function& p_function) const {
    const auto forSide = [&](const Ref<Collider>& p_own, const Ref<Collider>& p_other) {
        // Passes the object of the body, then the collider's own if that is another one; the other
        // side is given by its bodyObject. A wheel's collider on a car that touches a plain floor
        // gives car and floor, wheel and floor, then floor and car. Each call may end the touch,
        // so isLive is asked before each.
        if (isLive()) p_function(p_own->bodyObject(), p_other->bodyObject());
        if (isLive() && &p_own->bodyObject() != &p_own->object()) p_function(p_own->object(), p_other->bodyObject());
    };
    forSide(one, other);
    forSide(other, one);
}

}  // namespace engine
