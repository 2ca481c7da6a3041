/*
 * Turns joints into Bullet constraints and keeps the two in step. A change only marks a joint;
 * when World::Sync runs, Connect picks the two bodies, has Build make the constraint, lets Anchor
 * record where the joint sits in each, and hands both frames to Bullet. Prepare then sets up a
 * connected joint before a step, while a joint that carries its partner has its constraint
 * switched off and gets its partner placed by Carry. The recorded frames start at the objects'
 * origins and are shifted to the centers of mass only for Bullet.
 */
#include "engine/physics/Joint.h"

#include "engine/physics/World.h"

namespace engine {

REGISTER(Joint)
REGISTER(FixedJoint)
REGISTER(JointMotor)
REGISTER(HingeJoint)

static btTransform PlaceOf(const SceneObject& p_object) { return Pose{p_object.position(), p_object.rotation()}.ToBullet(); }

Joint::Joint() : state(std::make_unique<State>()) {}
// Defined here because the header only declares State, and unique_ptr needs the whole type to
// delete it.
Joint::~Joint() = default;

void Joint::OnEnable() { OnChange(); }
void Joint::OnDisable() { World::Get().Remove(*this); }
void Joint::OnMove() {
    // A move made while shownBody is set leaves the joint unmarked, so it causes no new Connect.
    if (World::Get().shownBody == nullptr) World::Get().Mark(*this);
}

void Joint::OnChange() {
    // Drops the old anchor, so the next Connect joins the bodies where they stand then. OnEnable
    // comes through here too, so switching a joint off and on also re-anchors it.
    state->isAnchored = false;
    // A destroyed partner reads as empty, just like one that was never set. This flag lets Connect
    // tell the two apart: the first holds nothing, the second holds on to the world.
    state->hadPartner = bool(partner());
    if (isOn()) World::Get().Mark(*this);
}

void FixedJoint::Build() {
    // Without a partner, Bullet's shared fixed body stands in for the world. The identity frames
    // below are placeholders, which Connect replaces through setFrames after it has called Build.
    btRigidBody& partner = state->partner ? state->partner->state->body : btTypedConstraint::getFixedBody();
    state->constraint =
        std::make_unique<btFixedConstraint>(state->body->state->body, partner, btTransform::getIdentity(), btTransform::getIdentity());
}

void HingeJoint::Build() {
    btRigidBody& partner = state->partner ? state->partner->state->body : btTypedConstraint::getFixedBody();
    state->constraint =
        std::make_unique<btHingeConstraint>(state->body->state->body, partner, btTransform::getIdentity(), btTransform::getIdentity());
}

bool HingeJoint::Prepare() {
    auto& hinge = static_cast<btHingeConstraint&>(*state->constraint);
    const Vector3 worldAxis = object().rotation() * axis->normalized();
    const float target = motor.targetVelocity / DEGREES;
    const Vector3 partnerSpin = state->partner ? state->partner->angularVelocity : Vector3();
    // The spin of the body relative to its partner, about the axis; a partner that turns along
    // does not count as motion of the hinge.
    const float speed = Dot(state->body->angularVelocity - partnerSpin, worldAxis);
    // With a target of 10, a speed of 12 switches a free-spinning motor off, while 8 or -12 leaves
    // it on. A target of 0 makes the product 0, so such a motor stays on and holds the body.
    const bool isFastEnough = motor.isFreeSpinning && speed * target > 0 && std::abs(speed) > std::abs(target);
    // Bullet takes the greatest impulse, not a torque, so the force is multiplied by the time of
    // the step and divided by the precision.
    hinge.enableAngularMotor(usesMotor && !isFastEnough, target, motor.force * Clock::PHYSICS_STEP / float(Physics::precision));
    constexpr float SOFTNESS = 0.9f, BIAS = 0.3f, BOUNCE = 0;
    if (minAngle < maxAngle) hinge.setLimit(minAngle / DEGREES, maxAngle / DEGREES, SOFTNESS, BIAS, BOUNCE);
    return usesMotor && target != 0;  // a brake does not keep the body awake
}

// ---- In the world

// Wakes up bodies that a joint pulls at, since Bullet lets them sleep.
void World::Prepare(Joint& p_joint) {
    // The joint must be connected, since the constraint is used without a check.
    const auto& state = *p_joint.state;
    // Carry places the partner of a carrying joint by itself, so the constraint must not act on
    // the two as well.
    state.constraint->setEnabled(!p_joint.isCarrying());
    if (p_joint.isCarrying()) return;
    const auto isPulled = [](const Ref<RigidBody>& p_body) {
        // A kinematic body whose place in Bullet differs from its simulated one still has a way to
        // go, and will pull at the other body.
        return p_body && p_body->isKinematic && p_body->state->body.getWorldTransform() != CenterOf(*p_body);
    };
    // The joint's own Prepare must stay first: it also sets the motor and the limits, and would be
    // skipped if one of the other tests were already true.
    const bool isAwake = p_joint.Prepare() || isPulled(state.body) || isPulled(state.partner);
    for (const Ref<RigidBody>& body : {state.body, state.partner})
        if (isAwake && body) body->WakeUp();
}

void World::Carry(const Joint& p_joint) {
    const auto& state = *p_joint.state;
    // Goes from the body to the joint and from there back to the partner's origin. With the body
    // at x = 5, inBody at 1 and inPartner at -2, the partner lands at 5 + 1 + 2 = 8.
    const btTransform place = state.body->state->now.ToBullet() * state.inBody * state.inPartner.inverse();
    state.partner->state->now = {FromBullet(place.getOrigin()), FromBullet(place.getRotation())};
    Finish(*state.partner);
}

void World::Mark(Joint& p_joint) {
    if (!std::exchange(p_joint.state->isMarked, true)) markedJoints.push_back(&p_joint);
}

void World::Remove(Joint& p_joint) {
    auto& state = *p_joint.state;
    // The lists hold plain pointers, so the joint has to leave both of them. The flags spare the
    // search when it is not in a list.
    if (std::exchange(state.isMarked, false)) std::erase(markedJoints, &p_joint);
    if (std::exchange(state.isInWorld, false)) std::erase(joints, &p_joint);
    Disconnect(p_joint);
}

void World::Disconnect(Joint& p_joint) {
    auto& state = *p_joint.state;
    if (!state.constraint) return;
    // The world must let go of the constraint before it is deleted. The bodies are woken
    // afterwards, since one that slept while the joint held it may now have to fall.
    removeConstraint(state.constraint.get());
    state.constraint.reset();
    for (const Ref<RigidBody>& body : {state.body, state.partner})
        if (body) body->WakeUp();
}

// Marks all joints that hold the body, or may hold it from now on.
void World::MarkJoints(const RigidBody& p_body, bool p_isPlaced) {
    for (Joint* joint : joints) {
        auto& state = *joint->state;
        // Passes over a joint unless it holds the body now, names it as its partner, or lies below
        // it and so could find it as its nearest body.
        if (state.body.Get() != &p_body && state.partner.Get() != &p_body && joint->partner().Get() != &p_body &&
            !joint->object().IsBelow(p_body.object()))
            continue;
        // Only a fixed joint takes a newly written position as its new anchor. A hinge keeps its
        // frames and pulls the bodies together again, and a carried partner keeps its place on the
        // carrier.
        if (p_isPlaced && joint->isFixed() && !joint->isCarrying()) state.isAnchored = false;
        Mark(*joint);
    }
}

void World::Connect(Joint& p_joint) {
    auto& state = *p_joint.state;
    state.isMarked = false;
    // A body that is switched off counts as none.
    const auto working = [](const Ref<RigidBody>& p_body) { return p_body && p_body->isOn() ? p_body : nullptr; };
    const Ref<RigidBody> body = working(p_joint.object().GetInParents<RigidBody>()), partner = working(p_joint.partner());
    // Listed even if it finds no body below, so that MarkJoints can reach it once a fitting body
    // appears.
    if (!std::exchange(state.isInWorld, true)) joints.push_back(&p_joint);
    // The constraint refers to its two bodies directly, so another body on either side needs a new
    // constraint. Disconnect comes before the new bodies are stored, because it wakes the old
    // ones.
    if (body != state.body || partner != state.partner || !state.constraint) {
        Disconnect(p_joint);
        state.body = body;
        state.partner = partner;
        // Holds nothing without a body, with the same body on both ends, or when a partner was set
        // but is off or gone. With no partner set, it goes on and connects to the world.
        if (!body || body == partner || (state.hadPartner && !partner)) return;
        p_joint.Build();
        addConstraint(state.constraint.get(), true);
        state.isAnchored = false;
    }
    if (!std::exchange(state.isAnchored, true)) Anchor(p_joint);

    // Bullet measures from the center of mass, the recorded frames from the object's origin. With
    // the center at y = 1, a joint at y = 3 becomes y = 2. The center must be up to date here, so
    // Sync reshapes bodies before it connects joints.
    const auto fromCenter = [](const RigidBody& p_body, const btTransform& p_place) {
        return btTransform(btQuaternion::getIdentity(), -ToBullet(p_body.state->center)) * p_place;
    };
    const btTransform inBody = fromCenter(*body, state.inBody), inPartner = partner ? fromCenter(*partner, state.inPartner) : state.inPartner;
    if (p_joint.isFixed()) static_cast<btFixedConstraint&>(*state.constraint).setFrames(inBody, inPartner);
    else static_cast<btHingeConstraint&>(*state.constraint).setFrames(inBody, inPartner);
}

void World::Anchor(Joint& p_joint) {
    auto& state = *p_joint.state;
    const btTransform bodyPlace = PlaceOf(state.body->object());
    const btTransform partnerPlace = state.partner ? PlaceOf(state.partner->object()) : btTransform::getIdentity();
    const btTransform joint = Pose{p_joint.object().ToWorld(p_joint.pivot()), p_joint.object().rotation() * p_joint.turn()}.ToBullet();
    // Writes the joint's present place in the frame of each side. With the body at x = 2, the
    // joint at 5 and the partner at 9, inBody is 3 and inPartner is -4.
    state.inBody = bodyPlace.inverse() * joint;
    state.inPartner = partnerPlace.inverse() * joint;
    if (!state.partner || !p_joint.isFixed()) return;

    // One of the two bodies may be shown interpolated between two steps, and the other one has been placed next to that. Moves the other one to fit
    // the simulated position.
    const auto place = [](RigidBody& p_body, const btTransform& p_place) {
        p_body.state->now = {FromBullet(p_place.getOrigin()), FromBullet(p_place.getRotation())};
        World::Get().PutBody(p_body);
    };
    const auto isShifted = [](const RigidBody& p_body) { return p_body.state->now.position != p_body.object().position(); };
    // The partner's place as seen from the body: 3 + 4 = 7 in the example above. If both bodies
    // are shifted, or neither is, nothing is moved.
    const btTransform between = state.inBody * state.inPartner.inverse();
    if (isShifted(*state.body) && !isShifted(*state.partner)) place(*state.partner, state.body->state->now.ToBullet() * between);
    else if (isShifted(*state.partner) && !isShifted(*state.body)) place(*state.body, state.partner->state->now.ToBullet() * between.inverse());
}

}  // namespace engine
