#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Pose.h"
#include "engine/models/Rig.h"
#include "engine/object/ClassInfo.h"

namespace engine {

// A joint that the clips of a set can animate: an object below the animated one.
struct ClipJoint {
    std::string object;  // its name, or the path to it
    bool isBone = false;
    Vector3 position;  // the rest position of a bone, relative to its parent; other objects rest where they stand
    Quaternion rotation;
};

// An animation clip. Joints without a channel are left alone.
class Clip final : public Record {
public:
    // Calls an operation of the animated object's components at a time within the clip.
    struct Event {
        float time = 0;
        std::string operation;
        Value argument;
    };

    std::string name;
    float length = 0;
    bool isLooping = false;
    float stride = 0;                                         // metres that a walking character covers in one cycle; 0 for other clips
    std::shared_ptr<const std::vector<ClipJoint>> allJoints;  // of the clip set
    std::vector<std::size_t> joints;                          // indices of the joints that the clip moves
    std::vector<Event> events;                                // in the order of their times
    std::vector<Offset> offsets;                              // rows of offsets, one for each of those joints

    void Apply(float p_time, Pose& p_pose) const { Apply(p_time, joints, p_pose); }
    void Apply(float p_time, const std::vector<std::size_t>& p_places, Pose& p_pose) const;  // p_places: where the pose has each of the clip's joints

    // The events between two times, the second one included. Looping clips wrap around at the end.
    std::vector<const Event*> EventsBetween(double p_from, double p_to) const;
};

// All clips of a kind of creature, or of a thing with moving parts: "Human" is assets/Clips/Human.json (docs/animation.md).
class ClipSet final : public Asset {
public:
    static constexpr const char* FOLDER = "Clips";

    Shared<Rig> rig;  // whose bones are the joints; without a rig, joints are ordinary objects
    std::shared_ptr<std::vector<ClipJoint>> joints = std::make_shared<std::vector<ClipJoint>>();
    std::vector<Shared<Clip>> clips;
    Pose stance;  // the pose of the joints that a clip does not move

    static Shared<ClipSet> FindSet(const std::string& p_name);
    void Read(const Table& p_content);

    Shared<Clip> Find(std::string_view p_name) const;  // none for an unknown name
    std::size_t AddJoint(const std::string& p_name);   // returns the existing one if there is one
};

void ReadField(const Value& p_value, const Scope& p_scope, Shared<Clip>& p_field);  // "Human/Wave"

}  // namespace engine
