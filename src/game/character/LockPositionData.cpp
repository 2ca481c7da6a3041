/*
 * Puts an object on a seat, holds it there and lets it go again. Lock places the target, chooses
 * how to hold it and ties up its body; KeepInPlace then corrects its position, and Unlock undoes
 * what Lock did. currentLockType remembers the way of holding that was really used, so that
 * holding and releasing match even where type is AUTO. isOccupied guards Unlock and KeepInPlace,
 * which do nothing on an empty seat.
 */
#include "game/character/LockPositionData.h"

#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterBaseController.h"
#include "game/core/DbLog.h"
#include "game/world/objects/WorldObjectPlayer.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"

namespace game {

REGISTER(LockPositionData)

void LockPositionData::Lock(const Ref<SceneObject>& p_target, bool p_doAnimation) {
    if (!p_target) return;
    // Needs the old target, so it must run before the new one is stored.
    if (isOccupied) MakeRoom(*p_target);

    target = p_target;
    currentLockType = type == LockPositionType::AUTO ? FitType(*target) : type;
    if (currentLockType == LockPositionType::TRANSFORM_PARENT) {
        target->SetParent(lockContainer);
        target->SetLocalPlace({}, {}, target->localScale());
    } else {
        target->SetPlace(lockContainer->position(), lockContainer->rotation());
    }
    if (const Ref<RigidBody> body = target->Get<RigidBody>()) body->TurnTo(lockContainer->rotation());  // replaces a turn that is still to come
    // Comes after the placing, so that a joint connects the bodies with the target already in its
    // seat.
    if (currentLockType == LockPositionType::RIGID_DISABLE || currentLockType == LockPositionType::RIGID_PHYSIC) HoldBody();

    if (p_doAnimation) UpdateLockAnimation(target);
    // Set before the event, so that a listener finds the seat taken and can call Unlock.
    isOccupied = true;
    EventLockTarget(*this, *target);
}

void LockPositionData::MakeRoom(const SceneObject& p_next) {
    // The former occupant no longer exists, so there is nobody to release or to notify.
    if (!target) {
        CleanUp();
        return;
    }
    DbLog::LogWarning(Text("This seat/space ", uniqueId, " is occupied, but tried to add new object ", p_next.name));
    // A listener takes over the release entirely; Lock continues afterwards without checking
    // whether the old target has left.
    if (EventOverlapTarget) EventOverlapTarget(*this, *target);
    else Unlock();
}

LockPositionType LockPositionData::FitType(const SceneObject& p_target) const {
    // The joint needs a body on the seat, and only players get it by AUTO. Other objects with a
    // body become kinematic, and those without one are just positioned.
    if (lockRigid && p_target.Get<WorldObjectPlayer>()) return LockPositionType::RIGID_PHYSIC;
    return p_target.Get<RigidBody>() ? LockPositionType::RIGID_DISABLE : LockPositionType::POSITION;
}

// Makes the sitter's body kinematic. A joint to a moving seat keeps the two bodies from pushing each other.
void LockPositionData::HoldBody() {
    targetRigid = target->Get<RigidBody>();
    if (!targetRigid) return;
    targetRigid->isKinematic = true;
    // RIGID_PHYSIC on a seat without a body ends here and works like RIGID_DISABLE.
    if (currentLockType != LockPositionType::RIGID_PHYSIC || !lockRigid) return;
    physicLink = &lockRigid->object().Add<FixedJoint>();
    physicLink->carriesPartner = true;
    physicLink->connectedBody = targetRigid;
}

void LockPositionData::Unlock(bool p_doAnimation) {
    if (!isOccupied) return;
    if (physicLink) physicLink->Destroy();
    if (targetRigid) targetRigid->isKinematic = false;

    // A target destroyed in its seat gets no animation and no event, but the seat is still freed.
    const Ref<SceneObject> released = target;
    if (released) {
        if (p_doAnimation) UpdateUnLockAnimation(released);
        if (currentLockType == LockPositionType::TRANSFORM_PARENT) released->SetParent(nullptr);
        // Called before CleanUp, so listeners can still read the target and its body from the
        // seat.
        EventUnLockTarget(*this, *released);
    }
    CleanUp();
}

void LockPositionData::KeepInPlace() {
    if (!isOccupied) return;
    // A child moves along with its parent; the others are put back at the container, in position
    // only.
    if (!target) Unlock();
    else if (currentLockType != LockPositionType::TRANSFORM_PARENT) target->SetPosition(lockContainer->position());
}

void LockPositionData::CleanUp() {
    isOccupied = false;
    target = nullptr;
    targetRigid = nullptr;
    physicLink = nullptr;
}

// Null for objects that are not characters, which then sit down and get up without animation.
static Ref<ModelCharacterController> ModelOf(const Ref<SceneObject>& p_target) {
    const Ref<CharacterBaseController> character = p_target ? p_target->Get<CharacterBaseController>() : nullptr;
    return character ? character->modelController : nullptr;
}

void LockPositionData::UpdateLockAnimation(const Ref<SceneObject>& p_target) const {
    if (const auto model = ModelOf(p_target)) model->SetLockAnimation(*this);
}

void LockPositionData::UpdateUnLockAnimation(const Ref<SceneObject>& p_target) const {
    if (const auto model = ModelOf(p_target)) model->SetUnLockAnimation(*this);
}

Ref<WorldActionLockPosition> LockPositionData::GetMainActionObject() const {
    // Looks exactly one level above the container, not further up.
    const Ref<SceneObject> above = lockContainer->parent();
    return above ? above->Get<WorldActionLockPosition>() : nullptr;
}

}  // namespace game
