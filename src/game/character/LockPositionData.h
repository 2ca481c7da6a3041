#pragma once

#include <string>

#include "engine/physics/Joint.h"
#include "game/Engine.h"

namespace game {

class WorldActionLockPosition;
enum class AnimLieDownId;
enum class AnimSitId;

// How a seat holds the object that sits there.
enum class LockPositionType {
    AUTO,              // chosen by the seat and its target
    POSITION,          // sets the target's position in every frame
    TRANSFORM_PARENT,  // makes the target a child of the seat
    RIGID_DISABLE,     // like POSITION, with a kinematic body
    RIGID_PHYSIC,      // connects the target's body to that of the seat by a joint
};
enum class LockPositionAnimType { DEFAULT = 0, SIT = 1, LIE_DOWN = 2, SIT_LIE_DOWN = 3, SIT_LOW = 4, CUSTOM = 100 };
constexpr int LastValueOf(LockPositionAnimType) { return 100; }

// One place to sit or to lie, and the object that occupies it.
struct LockPositionData : Record {
    EXPOSE(LockPositionData, Record, uniqueId, type, animType, animSitId, animLieDownId, lockContainer, lockRigid)
public:
    std::string uniqueId;  // identifies the seat on the server and for other clients
    LockPositionType type = LockPositionType::AUTO;
    LockPositionAnimType animType = LockPositionAnimType::DEFAULT;
    AnimSitId animSitId{};
    AnimLieDownId animLieDownId{};
    Ref<SceneObject> lockContainer;  // where the target is held; its parent has the WorldActionLockPosition
    Ref<RigidBody> lockRigid;        // the body that moves the seat
    float walkOnLimit = 1;           // metres; whoever walks on farther before the server answers does without the seat

    bool isOccupied = false;
    LockPositionType currentLockType = LockPositionType::AUTO;
    Ref<SceneObject> target;
    Ref<RigidBody> targetRigid;  // the body of the target, while the seat holds it
    Ref<FixedJoint> physicLink;  // the joint between targetRigid and lockRigid

    bool isBed() const { return animType == LockPositionAnimType::LIE_DOWN || animType == LockPositionAnimType::SIT_LIE_DOWN; }

    Callback<void(LockPositionData&, SceneObject&)> EventLockTarget, EventUnLockTarget;
    Callback<void(LockPositionData&, SceneObject&)> EventOverlapTarget;  // called when the seat is taken, to remove the object that occupies it

    void Lock(const Ref<SceneObject>& p_target, bool p_doAnimation = true);
    void Unlock(bool p_doAnimation = true);
    void KeepInPlace();  // called in each late frame step
    void CleanUp();      // forgets the target without releasing it
    Ref<WorldActionLockPosition> GetMainActionObject() const;

    // Play the animations of sitting down and getting up, if the target is a character.
    void UpdateLockAnimation(const Ref<SceneObject>& p_target) const;
    void UpdateUnLockAnimation(const Ref<SceneObject>& p_target) const;

private:
    void MakeRoom(const SceneObject& p_next);
    LockPositionType FitType(const SceneObject& p_target) const;
    void HoldBody();
};

}  // namespace game
