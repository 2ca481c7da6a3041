#pragma once

#include "engine/object/Layers.h"
#include "engine/object/SceneObject.h"

namespace engine {

class CameraProtection;

// A camera's pose and lens.
struct View {
    Vector3 position;
    Quaternion rotation;
    float fieldOfView = 60;
};

// How a camera tracks its look-at target. Damping is the time in seconds to nearly catch up.
struct Aim {
    EXPOSE(Aim, void, offset, horizontalDamping, verticalDamping)
public:
    Vector3 offset;  // from the object that it looks at, in that one's own frame
    float horizontalDamping = 0.1f, verticalDamping = 0.1f;
};

// A viewpoint. The real camera's CameraBrain blends to the one that was enabled last. This base stays in place and turns to its target.
class VirtualCamera : public Component {
    EXPOSE(VirtualCamera, Component, follow, lookAt, fieldOfView, priority)
public:
    Ref<SceneObject> follow;  // none: it stays where it is
    Ref<SceneObject> lookAt;  // none: it does not turn
    float fieldOfView = 60;   // from bottom to top, in degrees
    int priority = 0;         // a lower one is shown only when no higher one is on

    virtual void ForcePlace(const Vector3& p_position, const Quaternion& p_rotation);  // goes on from there

    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual void Begin() {}  // when it has been switched on
    virtual Vector3 Move(float) { return object().position(); }
    virtual Quaternion Turn(const Vector3& p_position, float p_seconds);
    virtual Vector3 FindMotif() const;  // what has to be in sight, when it follows something or looks at it
    Quaternion TurnTo(const Vector3& p_point, const Vector3& p_position, const Aim& p_aim, float p_seconds) const;

private:
    friend class CameraBrain;
    static Ref<VirtualCamera> FindActive(LayerMask p_layers);
    View Step(float p_seconds);
    Ref<CameraProtection> protection() const;  // if it has one that is at work

    bool isNew = true;  // is right at once where it belongs
};

// The part of a way that is left behind within some seconds by what needs the damping time for nearly all of it.
float DampingPart(float p_damping, float p_seconds);

// Keeps a fixed offset in its target's space: behind a vehicle, above a player.
class FollowCamera final : public VirtualCamera {
    EXPOSE(FollowCamera, VirtualCamera, offset, damping, isLevel, aim)
public:
    Vector3 offset{0, 2, -5};
    float damping = 0.2f;
    bool isLevel = true;  // minds only the heading of what it follows
    Aim aim;

private:
    Vector3 Move(float p_seconds) override;
    Quaternion Turn(const Vector3& p_position, float p_seconds) override;
    Vector3 FindMotif() const override;
};

// Keeps something in the middle of the picture and at a distance, in the direction in which its object is turned.
class FramingCamera final : public VirtualCamera {
    EXPOSE(FramingCamera, VirtualCamera, distance, offset, damping)
public:
    float distance = 10;
    Vector3 offset;  // from what it follows, in that one's own frame
    float damping = 0.2f;

    void ForcePlace(const Vector3& p_position, const Quaternion& p_rotation) override;

private:
    void Begin() override;
    Vector3 Move(float p_seconds) override;
    Quaternion Turn(const Vector3&, float) override { return object().rotation(); }

    Vector3 middle;  // of the picture
};

}  // namespace engine
