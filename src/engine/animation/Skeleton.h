#pragma once

#include <vector>

#include "engine/animation/Clip.h"
#include "engine/object/SceneObject.h"

namespace engine {

// Binds the joints of a clip set to the objects below one scene object, and keeps their rest poses.
class Skeleton {
public:
    // Bones take their rest pose from the rig. Other objects keep the rest pose of their first binding, even if they have been moved since.
    void Bind(SceneObject& p_root, const std::vector<ClipJoint>& p_joints);
    void Show(const Pose& p_pose) const;

private:
    struct Part {
        Ref<SceneObject> object;  // none when the model lacks the joint
        Vector3 position;
        Quaternion rotation;
        Vector3 scale = Vector3::ONE;
    };
    Part Find(SceneObject& p_root, const ClipJoint& p_joint) const;

    std::vector<Part> parts;
};

}  // namespace engine
