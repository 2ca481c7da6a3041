/*
 * Turns the description of a skeleton into a flat list of bones and builds scene objects from it.
 * Read expands paired bones to both sides and lists parents before their children, an order on
 * which Build relies. Positions and rotations stay in the space of the model throughout, not
 * relative to the parent. Deformations for the rig are kept beside the bones for the surfaces that
 * are skinned to them.
 */
#include "engine/models/Rig.h"

#include "engine/models/Pull.h"
#include "engine/object/SceneObject.h"
#include "engine/resources/Described.h"

namespace engine {

namespace {

// A bone as the file describes it. Paired bones are written once, for the right side.
struct BoneText {
    EXPOSE(BoneText, void, name, on, at, turn, facing, lag, knee, elbow)
public:
    std::string name, on;
    Vector3 at;
    Quaternion turn;
    float facing = 0, lag = 0;
    std::optional<Vector3> knee, elbow;
};
REGISTER(BoneText)

struct RigText {
    EXPOSE(RigText, void, bones, pulls, when)
public:
    std::vector<BoneText> bones;
    std::vector<Pull> pulls;  // the deformations of all shapes that are skinned to the bone
    Table when;
};
REGISTER(RigText)

std::string SidedName(int p_side, const std::string& p_name) { return p_side == 0 ? p_name : Text(p_side > 0 ? "Right" : "Left", p_name); }

}  // namespace

Shared<Rig> Rig::Find(const std::string& p_name) { return FindDescribed<Rig>(p_name); }

void Rig::Read(const Table& p_content) {
    RigText text;
    ReadDescribed(p_content, text);
    // A bone with x above 0 yields a right and a left one; at 0 or below it stays single and keeps
    // its name.
    for (const BoneText& bone : text.bones)
        for (const int side : bone.at.x > 0 ? std::vector{1, -1} : std::vector{0}) {
            const float mirror = side < 0 ? -1.f : 1.f;
            // Looks for a parent on the same side first, then for a central one: a left "Hand" on
            // "Arm" finds "LeftArm", while a left "Arm" on "Chest" falls back to "Chest".
            const int sidedParent = IndexOf(SidedName(side, bone.on)), parent = sidedParent < 0 ? IndexOf(bone.on) : sidedParent;
            // Only the first bone may lack a parent, so there is a single root.
            if (parent < 0 && !allBones.empty()) throw DataError(Text(bone.name, " hangs on no bone before it"));
            // Mirroring at the plane x = 0 negates x of the position, but y and z of the
            // quaternion. The facing needs no sign, since it counts outwards.
            allBones.push_back({SidedName(side, bone.name),
                                parent,
                                side,
                                {bone.at.x * mirror, bone.at.y, bone.at.z},
                                {bone.turn.x, bone.turn.y * mirror, bone.turn.z * mirror, bone.turn.w},
                                bone.facing,
                                bone.lag,
                                bone.knee ? bone.knee : bone.elbow,
                                bone.knee.has_value()});
        }
    if (allBones.empty()) throw DataError("a rig has at least one bone");
    std::vector<BlendShapePulls> figures = BlendShapePulls::Read(text.when);
    // The empty name marks the build of the rig, which Surface::Sculpt looks up and bakes in; the
    // others become blend shapes.
    if (!text.pulls.empty()) figures.push_back({"", text.pulls});
    allFigures = std::make_shared<std::vector<BlendShapePulls>>(std::move(figures));
}

int Rig::IndexOf(std::string_view p_name) const {
    for (std::size_t i = 0; i < allBones.size(); ++i)
        if (allBones[i].name == p_name) return static_cast<int>(i);
    return -1;
}

SceneObject& Rig::Build(SceneObject& p_model) const {
    std::vector<SceneObject*> objects;
    for (const Bone& bone : allBones) {
        SceneObject& above = bone.parent < 0 ? p_model : *objects[static_cast<std::size_t>(bone.parent)];
        objects.push_back(&SceneObject::Make(ObjectName(bone.name), above));
        // Set in world space, so the place of the parent object does not add to it.
        objects.back()->SetPlace(p_model.ToWorld(bone.position), p_model.rotation() * bone.rotation);
    }
    return *objects.front();
}

std::string Rig::ObjectName(std::string_view p_bone) { return Text("Joint", p_bone); }

}  // namespace engine
