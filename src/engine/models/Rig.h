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

// The bones of a kind of creature as it stands at rest, facing forward with its arms hanging down: "Human" is assets/Rigs/Human.json
// (docs/models.md). Models stand on them, and clips are written for them.
class Rig final : public Asset {
public:
    static constexpr const char* FOLDER = "Rigs";

    struct Bone {
        std::string name;     // "Chest", "RightArm"
        int parent = -1;      // it comes before this one
        int side = 0;         // 1 right, -1 left, 0 in the middle
        Vector3 position;     // in the model
        Quaternion rotation;  // of its own axes there, which are those of what hangs on it
        float facing = 0;     // where "forward" is for it, in degrees outwards from the front
        float lag = 0;        // seconds by which it follows what it hangs on

        // That of a foot or a hand: it can be put somewhere, and the knee or elbow between the two bones above it points there.
        std::optional<Vector3> knee;
        bool isFoot = false;
    };

    static Shared<Rig> Find(const std::string& p_name);
    void Read(const Table& p_content);

    const std::vector<Bone>& bones() const { return allBones; }
    int IndexOf(std::string_view p_name) const;                                  // -1 without one
    const std::vector<BlendShapePulls>& figures() const { return *allFigures; }  // how people differ who have these bones

    // The objects that stand for the bones of a model, called "Joint" and their names, below the first of them.
    SceneObject& Build(SceneObject& p_model) const;
    static std::string ObjectName(std::string_view p_bone);

private:
    std::vector<Bone> allBones;
    std::shared_ptr<const std::vector<BlendShapePulls>> allFigures;
};

}  // namespace engine
