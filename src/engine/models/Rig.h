#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/Quaternion.h"
#include "engine/object/Shared.h"

namespace engine {

class SceneObject;
class Table;
struct BlendShapePulls;

// The skeleton of a kind of creature in its rest pose, facing forward with its arms hanging down: "Human" is assets/Rigs/Human.json (docs/models.md).
// Models and clips are written for a rig.
class Rig final : public Asset {
public:
    static constexpr const char* FOLDER = "Rigs";

    struct Bone {
        std::string name;     // "Chest", "RightArm"
        int parent = -1;      // the index of the parent bone, which comes first; -1 for the root
        int side = 0;         // 1 right, -1 left, 0 center
        Vector3 position;     // in the space of the model
        Quaternion rotation;  // of the bone's axes, in the space of the model
        float facing = 0;     // the direction of the bone's "forward", in degrees outwards from the front
        float lag = 0;        // seconds by which the bone follows its parent

        // Set for feet and hands, which inverse kinematics can place: the direction in which the knee or elbow above them bends.
        std::optional<Vector3> knee;
        bool isFoot = false;
    };

    static Shared<Rig> Find(const std::string& p_name);
    void Read(const Table& p_content);

    const std::vector<Bone>& bones() const { return allBones; }
    int IndexOf(std::string_view p_name) const;                                  // -1 for an unknown one
    const std::vector<BlendShapePulls>& figures() const { return *allFigures; }  // the blend shapes by which people with these bones differ

    // Creates an object for each bone, named "Joint" and the bone's name, below the model. Returns the root.
    SceneObject& Build(SceneObject& p_model) const;
    static std::string ObjectName(std::string_view p_bone);

private:
    std::vector<Bone> allBones;
    std::shared_ptr<const std::vector<BlendShapePulls>> allFigures;
};

}  // namespace engine
