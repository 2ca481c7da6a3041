/*
 * Finds the scene object of each clip joint along with its rest pose, and moves those objects by
 * the offsets of a pose. Parts and offsets are matched by index, so Show needs at least one offset
 * for each joint of the last Bind.
 */
#include "engine/animation/Skeleton.h"

namespace engine {

void Skeleton::Bind(SceneObject& p_root, const std::vector<ClipJoint>& p_joints) {
    std::vector<Part> bound;
    bound.reserve(p_joints.size());
    for (const ClipJoint& joint : p_joints) bound.push_back(Find(p_root, joint));
    // Replaced only after the loop, because Find looks in the old parts for rest poses kept from
    // earlier bindings.
    parts = std::move(bound);
}

Skeleton::Part Skeleton::Find(SceneObject& p_root, const ClipJoint& p_joint) const {
    if (p_joint.isBone) return {p_root.FindBelow(p_joint.object), p_joint.position, p_joint.rotation};
    const Ref<SceneObject> object = p_root.Find(p_joint.object);
    if (!object) return {};
    for (const Part& part : parts)
        if (part.object == object) return part;
    return {object, object->localPosition(), object->localRotation(), object->localScale()};
}

void Skeleton::Show(const Pose& p_pose) const {
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const Part& part = parts[i];
        const Offset& offset = p_pose[i];
        if (SceneObject* object = part.object.Get())
            object->SetLocalPlace(part.position + offset.move, part.rotation * offset.turn, Scale(part.scale, offset.scale));
    }
}

}  // namespace engine
