#pragma once

#include <string>

#include "engine/physics/Joint.h"
#include "game/Engine.h"

namespace game {

class WorldActionLockPosition;
enum class AnimLieDownId;
enum class AnimSitId;

// How a seat holds whoever sits there.
enum class LockPositionType {
    AUTO,              // as it suits the two
    POSITION,          // puts the sitter there in every frame
    TRANSFORM_PARENT,  // makes the sitter a part of it
    RIGID_DISABLE,     // as POSITION, and the body no longer falls
    RIGID_PHYSIC,      // the body is tied to that of the seat
};
enum class LockPositionAnimType { DEFAULT = 0, SIT = 1, LIE_DOWN = 2, SIT_LIE_DOWN = 3, SIT_LOW = 4, CUSTOM = 100 };
constexpr int LastValueOf(LockPositionAnimType) { return 100; }

// One place to sit or to lie, and who has it.
struct LockPositionData : Record {
    EXPOSE(LockPositionData, Record, uniqueId, type, animType, animSitId, animLieDownId, lockContainer, lockRigid)
public:
    std::string uniqueId;  // what the server and the other players know it by
    LockPositionType type = LockPositionType::AUTO;
    LockPositionAnimType animType = LockPositionAnimType::DEFAULT;
    AnimSitId animSitId{};
    AnimLieDownId animLieDownId{};
    Ref<SceneObject> lockContainer;  // where the sitter is held; the object above it has the WorldActionLockPosition
    Ref<RigidBody> lockRigid;        // what moves with whoever sits there

    bool isOccupied = false;
    LockPositionType currentLockType = LockPositionType::AUTO;
    Ref<SceneObject> target;
    Ref<RigidBody> targetRigid;  // the sitter's, while the seat holds it
    Ref<FixedJoint> physicLink;  // between it and the body that moves the seat

    Callback<void(LockPositionData&, SceneObject&)> EventLockTarget, EventUnLockTarget;
    Callback<void(LockPositionData&, SceneObject&)> EventOverlapTarget;  // sees to the one who has to make room

    void Lock(const Ref<SceneObject>& p_target, bool p_doAnimation = true);
    void Unlock(bool p_doAnimation = true);
    void KeepInPlace();  // in each late frame step
    void CleanUp();      // forgets who sits there, without releasing them
    Ref<WorldActionLockPosition> GetMainActionObject() const;

    // Sitting down and getting up, for a target that is a character.
    void UpdateLockAnimation(const Ref<SceneObject>& p_target) const;
    void UpdateUnLockAnimation(const Ref<SceneObject>& p_target) const;

private:
    void MakeRoom(const SceneObject& p_next);
    LockPositionType FitType(const SceneObject& p_target) const;
    void HoldBody();
};

}  // namespace game
