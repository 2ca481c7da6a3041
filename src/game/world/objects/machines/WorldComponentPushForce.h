#pragma once

#include "game/world/objects/machines/WorldComponentPowerConsumer.h"

namespace game {

// The direction in which a part pushes, relative to the machine's control block.
enum class WorldObjectForceDirection {
    NONE = 0,
    FORWARD = 1,
    BACKWARD = 2,
    UPWARD = 3,
    DOWNWARD = 4,
    LEFT = 5,
    RIGHT = 6,
    UPWARD_FORWARD = 31,
};

// A part that pushes the machine's body in one direction. The pilot activates it in each physics step in which it should push. An activation that is
// not renewed ends with the next step, so that effects do not depend on the frame rate.
class WorldComponentPushForce : public WorldComponentPowerConsumer {
    EXPOSE(WorldComponentPushForce, WorldComponentPowerConsumer, maxForce, forceDirection, forceMode)
public:
    float maxForce = 0;
    float forceSize = 1;                   // larger parts push harder
    float forceMultiplier = 1;             // the throttle
    Vector3 forceDirection = Vector3::UP;  // in the part's own frame
    ForceMode forceMode = ForceMode::FORCE;
    WorldObjectForceDirection forceDirectionFromCenter = WorldObjectForceDirection::NONE;
    bool isForceActivated = false;
    bool isUseForcePosition = false;  // the force acts at a given position instead of the body's center
    Vector3 forcePosition;
    Ref<RigidBody> rigid;  // the body of the block, or else of its group
    bool isSoundActivated = false;

    Vector3 worldForceDirection() const { return object().rotation() * forceDirection; }

    void ActivateComponent(bool p_activate) override;
    virtual void Reset() { forceMultiplier = 1; }
    virtual void ReloadForceSize();
    void SetForceActivated(bool p_activate);
    void SetForceActivated(bool p_activate, bool p_useForcePosition, const Vector3& p_position);

    virtual bool CheckActiveForceComponent() { return isForceActivated; }
    virtual void ActiveForce();
    virtual void ActiveForce(const Vector3& p_position);  // the force is bent towards the horizontal or the vertical
    virtual void ActiveForceEffect() {}
    virtual WorldObjectForceDirection CalculateForceDirectionFromCenterObject(const SceneObject& p_center);

    virtual float GetMaxForce() const;  // in newtons, at full throttle

    void OnPhysicsStep() override;

protected:
    bool isIdle() const { return !isForceActivated && !isSoundActivated; }
    float force() const { return maxForce * forceSize * forceMultiplier * powerRelease; }
    Vector3 ShapedDirection() const;

private:
    bool isRenewed = false;  // activated again since the last physics step
};

}  // namespace game
