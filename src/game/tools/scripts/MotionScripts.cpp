/*
 * Small independent components that move, turn or push their object. Those without a rigid body
 * write the transform directly, while RandomTorque and ToonWaterDuck add forces and leave the
 * motion to physics. TransformMover instead offers helpers that adjust a parent, mainly so that a
 * target below it ends up in a wanted pose.
 */
#include "game/tools/scripts/MotionScripts.h"

#include <cmath>

#include "engine/animation/Animator.h"
#include "engine/input/Input.h"
#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"

namespace game {

REGISTER(SphereHover)
REGISTER(PositionBobbing)
REGISTER(PlaneRotation)
REGISTER(Movement)
REGISTER(RandomTorque)
REGISTER(RagDoll)
REGISTER(ToonWaterDuck)
REGISTER(TransformMover)
REGISTER(UIDirectionControl)

void SphereHover::OnFrame() { object().SetPosition(object().position() + Vector3::UP * (std::sin(Clock::time() + Offset) * Speed)); }

void PositionBobbing::OnStart() { m_StartPosition = object().position(); }

void PositionBobbing::OnFrame() {
    // Maps the sine from -1..1 to 0..1, so the object swings between its start and start plus
    // bobbingAmount, never to the other side. Working from m_StartPosition avoids drift.
    const float swing = std::sin(Clock::time() * verticalBobFrequency) * 0.5f + 0.5f;
    object().SetPosition(m_StartPosition + bobbingDirection * (bobbingAmount * swing));
}

void PlaneRotation::OnFrame() {
    object().SetLocalRotation(object().localRotation() * Quaternion::FromEuler({0, Clock::delta() * degreesPerSecond, 0}));
}

void Movement::OnFrame() { object().SetPosition(object().position() + movementVector * Clock::delta()); }

void RandomTorque::OnStart() {
    const auto draw = [] { return Random::Float(-20, 20); };
    RigidBody& body = *object().Get<RigidBody>();
    // The push is horizontal, with up to 40 either way on x and z.
    body.AddForce(Vector3{draw(), 0, draw()} * 2);
    body.AddTorque({draw(), draw(), draw()});
}

void RagDoll::OnStart() { time = Random::Float(1, 4); }

void RagDoll::OnFrame() {
    counter += Clock::delta();
    // Chosen once per object, the delay of 1 to 4 seconds keeps several objects from going limp
    // together.
    if (counter > time) object().Get<Animator>()->enabled = false;
}

void ToonWaterDuck::OnPhysicsStep() {
    // An arrow and its letter held together count once, and opposite directions cancel to 0.
    const auto held = [](KeyCode p_arrow, KeyCode p_letter) { return Input::IsHeld(p_arrow) || Input::IsHeld(p_letter) ? 1.f : 0.f; };
    const float drive = held(KeyCode::UP, KeyCode::W) - held(KeyCode::DOWN, KeyCode::S);
    const float turn = held(KeyCode::RIGHT, KeyCode::D) - held(KeyCode::LEFT, KeyCode::A);
    RigidBody& body = *object().Get<RigidBody>();
    body.AddOwnForce(Vector3::FORWARD * (drive * Clock::delta() * 1000));
    body.AddOwnTorque(Vector3::UP * (turn * Clock::delta() * 550));
}

void TransformMover::MoveParent(SceneObject& p_parent, const SceneObject& p_target, const Vector3& p_targetPos) {
    // With the parent at 2, the target at 5 and a goal of 7, the parent moves to 4 and carries the
    // target to 7.
    p_parent.SetPosition(p_parent.position() + p_targetPos - p_target.position());
}

void TransformMover::MoveChildren(SceneObject& p_parent, const Vector3& p_targetPos) {
    // Measured before the parent moves. Subtracting it afterwards leaves the children at their old
    // world positions.
    const Vector3 shift = p_targetPos - p_parent.position();
    p_parent.SetPosition(p_targetPos);
    for (const auto& child : p_parent.children()) child->SetPosition(child->position() - shift);
}

void TransformMover::RotateParent(SceneObject& p_parent, const SceneObject& p_target, const Quaternion& p_rot) {
    // The first two factors form the world turn from the target's rotation to p_rot; applied to
    // the parent, it brings a child target exactly there. The parent's position stays as it is.
    p_parent.SetRotation(p_rot * p_target.rotation().inverse() * p_parent.rotation());
}

void TransformMover::ScaleParent(SceneObject& p_parent, const SceneObject& p_target, const Vector3& p_scale) {
    // Works per component: a target of world scale 2 that should be 6 multiplies the parent's
    // scale by 3.
    p_parent.SetLocalScale(Scale(p_parent.localScale(), Divide(p_scale, p_target.scale())));
}

void UIDirectionControl::OnStart() {
    if (const Ref<Camera> camera = Camera::Main()) cam = &camera->object();
    if (const Ref<SceneObject> parent = object().parent()) m_RelativeRotation = parent->localRotation();
}

void UIDirectionControl::OnLateFrame() {
    // The parent's starting rotation is written as a world rotation every frame, which cancels any
    // later turning of the parent.
    if (m_UseRelativeRotation) object().SetRotation(m_RelativeRotation);
    else if (cam) object().LookAt(cam->position());
}

}  // namespace game
