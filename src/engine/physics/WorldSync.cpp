// Applies changes of colliders and bodies to Bullet: they are marked when they happen, and applied together by Sync.

#include "engine/physics/World.h"

namespace engine {

void World::Mark(Collider& p_collider) {
    // The flag keeps a collider from being listed twice, however often it changes before the next
    // Sync.
    if (!std::exchange(p_collider.state->isMarked, true)) markedColliders.push_back(&p_collider);
}

void World::Mark(RigidBody& p_body) {
    if (!std::exchange(p_body.state->isMarked, true)) markedBodies.push_back(&p_body);
}

void World::MarkShape(Ref<RigidBody> p_body) {
    // An empty reference is ignored, so callers can pass an old or new body without checking.
    if (p_body && !std::exchange(p_body->state->isReshaped, true)) reshapedBodies.push_back(p_body.Get());
}

void World::Remove(Collider& p_collider) {
    auto& state = *p_collider.state;
    if (std::exchange(state.isMarked, false)) std::erase(markedColliders, &p_collider);
    if (std::exchange(state.isMoved, false)) std::erase(movedColliders, &p_collider);
    if (state.isInWorld) {
        // Must come before the removal, since it reads the box that the collider has in the
        // broadphase.
        NoteChange(p_collider);
        removeCollisionObject(&state.object);
        state.isInWorld = false;
    }
    if (state.body) {
        // The body's shape still contains this collider until it is rebuilt, so the body is marked
        // for that.
        std::erase(state.body->state->parts, &p_collider);
        MarkShape(state.body);
        state.body = nullptr;
    }
    // AddTouch stores this count in each touch, so a touch from before the removal carries another
    // number than one made after the collider is back.
    ++state.activations;
}

void World::Remove(RigidBody& p_body) {
    auto& state = *p_body.state;
    if (std::exchange(state.isMarked, false)) std::erase(markedBodies, &p_body);
    if (std::exchange(state.isReshaped, false)) std::erase(reshapedBodies, &p_body);
    if (!std::exchange(state.isInWorld, false)) return;
    // Puts the joints that hold the body among the marked ones, where the loop below finds them.
    // Their constraints must go before the body is taken out, since they refer to it.
    MarkJoints(p_body, false);
    for (Joint* joint : markedJoints)
        if (joint->state->body.Get() == &p_body || joint->state->partner.Get() == &p_body) Disconnect(*joint);
    TakeOut(p_body);
    std::erase(bodies, &p_body);
    // The colliders outlive the body. Once marked, they look for another body above them at the
    // next Sync, or become ground or triggers without one.
    for (Collider* part : state.parts) {
        part->state->body = nullptr;
        Mark(*part);
    }
    state.parts.clear();
}

void World::Sync() {
    // The order matters: updating a body marks colliders and joints, updating a collider marks
    // body shapes, and reshaping a body sets the center that Connect needs. The loops go by index,
    // so a list may grow while it is worked through.
    for (std::size_t i = 0; i < markedBodies.size(); ++i) Update(*markedBodies[i]);
    markedBodies.clear();
    for (std::size_t i = 0; i < markedColliders.size(); ++i) Update(*markedColliders[i]);
    markedColliders.clear();
    for (std::size_t i = 0; i < reshapedBodies.size(); ++i) Reshape(*reshapedBodies[i]);
    reshapedBodies.clear();
    for (std::size_t i = 0; i < markedJoints.size(); ++i) Connect(*markedJoints[i]);
    markedJoints.clear();
}

void World::Update(RigidBody& p_body) {
    auto& state = *p_body.state;
    const SceneObject& object = p_body.object();
    const Pose pose{object.position(), object.rotation()};
    const bool isNew = !std::exchange(state.isInWorld, true);
    state.isMarked = false;
    // The object is shown between two steps. If a script has only turned it, its position must not go back to the shown one; the same holds for the
    // rotation.
    if (isNew || pose.position != state.shown.position) state.now.position = pose.position;
    // With now at x = 5 and shown at 4.8, a script that only turns the object leaves its position
    // at 4.8, so now stays at 5. Writing x = 7 differs from 4.8 and is taken over.
    if (isNew || pose.rotation != state.shown.rotation) state.now.rotation = pose.rotation;
    state.before = state.now;
    state.shown = pose;
    // Writing the position of a kinematic body sets a target: the body pushes and carries others on the way there, unless it is far away.
    if (isNew || !p_body.isKinematic ||
        Distance(FromBullet(CenterOf(p_body).getOrigin()), FromBullet(state.body.getWorldTransform().getOrigin())) > FARTHEST_MOVE)
        PutBody(p_body);
    // A body already in the world has been moved by hand, so its fixed joints anchor anew; a new
    // one only has its joints connected.
    MarkJoints(p_body, !isNew);
    if (!isNew) {
        // Comes before the box is updated, so it wakes what rested against the body at its old
        // place.
        WakeAround(state.body);
        updateSingleAabb(&state.body);
        return;
    }
    bodies.push_back(&p_body);
    // The body enters Bullet only when Sync reshapes it, as Reshape ends up in PrepareMass, which
    // adds it.
    MarkShape(&p_body);
    for (const Ref<Collider>& collider : object.GetAllInChildren<Collider>())
        if (collider->isOn()) Mark(*collider);
}

btTransform World::CenterOf(const RigidBody& p_body) {
    const auto& state = *p_body.state;
    // The simulated position is that of the object's origin, while Bullet wants the center of
    // mass. At (1,0,0), with a center of (2,0,0) and a quarter turn that takes x to y, the result
    // is (1,2,0).
    return Pose{state.now.position + state.now.rotation * state.center, state.now.rotation}.ToBullet();
}

void World::PutBody(RigidBody& p_body) {
    btRigidBody& body = p_body.state->body;
    body.setWorldTransform(CenterOf(p_body));
    // Bullet derives the velocity of a kinematic body from the difference between these two
    // transforms. Setting both makes a jump without speed.
    body.setInterpolationWorldTransform(body.getWorldTransform());
}

void World::Update(Collider& p_collider) {
    auto& state = *p_collider.state;
    const SceneObject& object = p_collider.object();
    state.isMarked = false;

    Ref<RigidBody> body = object.GetInParents<RigidBody>();
    // Only the nearest body counts: if it is switched off, the search does not go on to one
    // further up.
    if (body && !body->isOn()) body = nullptr;
    // A trigger stays one even below a body. A solid collider below a body is a SENSOR, since the
    // body's own shape does the colliding; without a body it is GROUND.
    const Kind kind = p_collider.isTrigger ? TRIGGER : body ? SENSOR : GROUND;
    const Pose pose{object.position() + object.rotation() * Scale(p_collider.center, object.scale()), object.rotation()};
    Pose inBody;
    if (body) {
        const Quaternion back = body->object().rotation().inverse();
        // The pose in the body's frame: with the body at x = 10 and the collider at 12, both
        // unturned, it is 2.
        inBody = {back * (pose.position - body->object().position()), back * pose.rotation};
    }

    // Reports the old place while the collider still has its old box and kind; the call at the end
    // reports the new one.
    NoteChange(p_collider);
    const bool hasNewShape = state.isReshaped || state.scale != object.scale();
    // Kind and flags are set only by Insert, so a new kind or shape means taking the collider out
    // and inserting it again.
    const bool hasNewKind = !state.isInWorld || hasNewShape || kind != KindOf(&state.object);
    // A collider that rides along with its body keeps its pose in it, and then the body's shape
    // need not be rebuilt.
    if (hasNewKind || body != state.body || inBody.position != state.inBody.position || inBody.rotation != state.inBody.rotation) {
        MarkShape(state.body);
        MarkShape(body);
    }
    if (body != state.body) {
        if (state.body) std::erase(state.body->state->parts, &p_collider);
        if (body) body->state->parts.push_back(&p_collider);
        state.body = body;
    }
    state.inBody = inBody;

    // Comes before Reshape, so that the shape is not exchanged under an object that Bullet still
    // has in its world.
    if (hasNewKind && std::exchange(state.isInWorld, false)) removeCollisionObject(&state.object);
    if (hasNewShape) Reshape(p_collider);
    // Without a shape the collider stays out of the world. It keeps its body, whose Reshape skips
    // it.
    if (!state.shape) return;
    state.object.setWorldTransform(pose.ToBullet());
    if (state.isInWorld) NoteMove(p_collider);
    else Insert(p_collider, kind);
    NoteChange(p_collider);
}

void World::Reshape(Collider& p_collider) {
    auto& state = *p_collider.state;
    state.isReshaped = false;
    // Kept so that the next Update notices a change of scale, which needs a new shape.
    state.scale = p_collider.object().scale();
    state.shape = p_collider.MakeShape(state.scale);
    if (state.shape) state.shape->shape->setUserPointer(&p_collider);
    state.object.setCollisionShape(state.shape ? state.shape->shape.get() : nullptr);
}

void World::Insert(Collider& p_collider, Kind p_kind) {
    auto& state = *p_collider.state;
    state.isInWorld = true;
    // LookAtPair does not test a concave mesh against a collider that has not moved since this
    // point.
    state.hasMoved = false;
    state.lastPosition = FromBullet(state.object.getWorldTransform().getOrigin());
    // The step of the last change. It makes LookAtPair test the collider's pairs again rather than
    // use the cached result.
    state.object.setUserIndex2(step);
    state.object.setUserIndex(p_kind);
    state.object.setCollisionFlags(btCollisionObject::CF_STATIC_OBJECT |
                                   (p_kind == GROUND ? btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK : btCollisionObject::CF_NO_CONTACT_RESPONSE));
    state.object.forceActivationState(ISLAND_SLEEPING);
    addCollisionObject(&state.object);
}

void World::NoteMove(Collider& p_collider) {
    auto& state = *p_collider.state;
    state.object.setUserIndex2(step);
    state.hasMoved = true;
    updateSingleAabb(&state.object);
    // FindPassedTriggers works through this list and clears the flag, so several moves in between
    // count as one path from lastPosition.
    if (!std::exchange(state.isMoved, true)) movedColliders.push_back(&p_collider);
}

// Called before and after a collider is moved, reshaped, added or removed. Wakes up the bodies that rest on it, and raises EventGroundChanged.
void World::NoteChange(const Collider& p_collider) {
    const auto& state = *p_collider.state;
    if (!state.isInWorld || KindOf(&state.object) == TRIGGER) return;
    // Only ground holds bodies up by itself; a SENSOR has no contact response.
    if (KindOf(&state.object) == GROUND) WakeAround(state.object);
    if (IsStill(p_collider)) NotifyChange(p_collider);
}

void World::NotifyChange(const Collider& p_collider) {
    const btBroadphaseProxy* box = p_collider.state->object.getBroadphaseHandle();
    if (box && !p_collider.isTrigger)
        Physics::EventGroundChanged(p_collider.object().layer, {FromBullet(box->m_aabbMin), FromBullet(box->m_aabbMax)});
}

bool World::IsStill(const Collider& p_collider) {
    const Ref<RigidBody>& body = p_collider.state->body;
    // A collider on a dynamic body moves with the simulation and so is never still, while one on a
    // kinematic body counts as still.
    return !p_collider.isTrigger && (!body || body->isKinematic);
}

void World::WakeAround(const btCollisionObject& p_object) {
    struct Waker : btBroadphaseAabbCallback {
        bool process(const btBroadphaseProxy* p_proxy) override {
            if (KindOf(ObjectOf(p_proxy)) == BODY) ObjectOf(p_proxy)->activate();
            return true;
        }
    } waker;
    const btBroadphaseProxy* box = p_object.getBroadphaseHandle();
    // Reaches a little beyond the box, to find bodies that rest against it with a small gap.
    const btVector3 reach(0.05, 0.05, 0.05);
    if (box && !bodies.empty()) getBroadphase()->aabbTest(box->m_aabbMin - reach, box->m_aabbMax + reach, waker);
}

void World::TakeOut(RigidBody& p_body) {
    btRigidBody& body = p_body.state->body;
    // Having no broadphase handle means that the body is not in the world. This lets Reshape and
    // then PrepareMass both call TakeOut.
    if (!body.getBroadphaseHandle()) return;
    WakeAround(body);
    removeRigidBody(&body);
}

// Makes the body's shape from its solid colliders.
void World::Reshape(RigidBody& p_body) {
    auto& state = *p_body.state;
    state.isReshaped = false;
    TakeOut(p_body);
    while (state.compound.getNumChildShapes() > 0) state.compound.removeChildShapeByIndex(state.compound.getNumChildShapes() - 1);
    // Cleared only after the compound has let go of its children, which are these shapes.
    state.shapes.clear();

    std::vector<const Collider::State*> solids;
    Vector3 center;
    float volume = 0;
    for (const Collider* part : state.parts) {
        if (part->isTrigger || !part->state->shape) continue;
        solids.push_back(part->state.get());
        state.shapes.push_back(part->state->shape);
        // Weighs each position by volume: a part of volume 1 at x = 0 and one of volume 3 at x = 4
        // put the center at 12 / 4 = 3.
        center += part->state->inBody.position * part->state->shape->volume;
        volume += part->state->shape->volume;
    }
    // A center that was set explicitly is kept. Without any volume, the center is the object's
    // origin.
    if (!state.isCenterSet) state.center = volume > 0 ? center / volume : Vector3();

    // A single centered part needs no compound, which is faster.
    if (solids.size() == 1 && solids[0]->inBody.position == state.center && solids[0]->inBody.rotation == Quaternion()) {
        state.body.setCollisionShape(solids[0]->shape->shape.get());
    } else {
        for (const auto* solid : solids)
            state.compound.addChildShape(Pose{solid->inBody.position - state.center, solid->inBody.rotation}.ToBullet(), solid->shape->shape.get());
        state.body.setCollisionShape(&state.compound);
    }
    // The center may have shifted, so the place in Bullet is worked out again although the object
    // has not moved.
    PutBody(p_body);
    PrepareMass(p_body);

    // Continuous collision detection, for bodies that move farther than half their size in a step and would pass through thin colliders.
    btVector3 min, max;
    state.body.getCollisionShape()->getAabb(btTransform::getIdentity(), min, max);
    const btScalar smallest = btMin(btMin(max.x() - min.x(), max.y() - min.y()), max.z() - min.z());
    // For a box of 1 by 1 by 4 the smallest side is 1: the sweep starts at 0.5 per step, with a
    // sphere of radius 0.4 that still fits inside the box.
    state.body.setCcdMotionThreshold(smallest / 2);
    state.body.setCcdSweptSphereRadius(smallest * btScalar(0.4));
}

void World::PrepareMass(RigidBody& p_body) {
    auto& state = *p_body.state;
    btRigidBody& body = state.body;
    state.mass = p_body.mass;
    state.isActingKinematic = p_body.isKinematic;
    TakeOut(p_body);

    btVector3 inertia(0, 0, 0);
    // Bullet takes a mass of 0 as immovable, which suits kinematic bodies. Others get at least
    // 1e-4, so that a mass of 0 does not freeze them.
    const float mass = p_body.isKinematic ? 0 : std::max(p_body.mass, 1e-4f);
    if (mass > 0) {
        body.getCollisionShape()->calculateLocalInertia(mass, inertia);
        if (inertia.x() <= 0) inertia.setValue(mass, mass, mass);  // the body has no shape yet
    }
    body.setMassProps(mass, inertia);
    body.updateInertiaTensor();
    body.setDamping(0, 0);
    body.setSleepingThresholds(0.05, 0.1);
    body.setFlags(body.getFlags() | BT_DISABLE_WORLD_GRAVITY);
    body.setUserIndex(BODY);
    body.setUserPointer(&p_body);
    body.setCollisionFlags(p_body.isKinematic ? btCollisionObject::CF_KINEMATIC_OBJECT : 0);
    // A kinematic body never falls asleep; a dynamic one starts awake. This and the flags above
    // are set before the body is added, since Bullet sorts it by them then.
    body.forceActivationState(p_body.isKinematic ? DISABLE_DEACTIVATION : ACTIVE_TAG);
    addRigidBody(&body);
}

}  // namespace engine
