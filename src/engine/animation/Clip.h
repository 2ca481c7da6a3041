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
    Vector3 position;  // of a bone at rest, on the one above; anything else rests where it stands
    Quaternion rotation;
};

// An animation clip. Joints without a channel are left alone.
class Clip final : public Record {
public:
    // At that time an operation of a component on the animated object is called.
    struct Event {
        float time = 0;
        std::string operation;
        Value argument;
    };

    std::string name;
    float length = 0;
    bool isLooping = false;
    float stride = 0;                                         // how far whoever plays it walks in one round, or 0
    std::shared_ptr<const std::vector<ClipJoint>> allJoints;  // of its set
    std::vector<std::size_t> joints;                          // those that it moves
    std::vector<Event> events;                                // in the order of their times
    std::vector<Offset> offsets;                              // of each of those joints, one row after the other

    void Apply(float p_time, Pose& p_pose) const { Apply(p_time, joints, p_pose); }
    void Apply(float p_time, const std::vector<std::size_t>& p_places, Pose& p_pose) const;  // in a pose with its joints in other places

    // Those of its events that lie between two times, the second one included; a looping clip begins anew at its end.
    std::vector<const Event*> EventsBetween(float p_from, float p_to) const;
};

// All clips of a kind of creature, or of a thing with moving parts: "Human" is assets/Clips/Human.json (docs/animation.md).
class ClipSet final : public Asset {
public:
    static constexpr const char* FOLDER = "Clips";

    Shared<Rig> rig;  // its bones are the joints; without one they are objects like any other
    std::shared_ptr<std::vector<ClipJoint>> joints = std::make_shared<std::vector<ClipJoint>>();
    std::vector<Shared<Clip>> clips;
    Pose stance;  // of whatever a clip does not move

    static Shared<ClipSet> FindSet(const std::string& p_name);
    void Read(const Table& p_content);

    Shared<Clip> Find(std::string_view p_name) const;  // none without one
    std::size_t AddJoint(const std::string& p_name);   // or finds it
};

void ReadField(const Value& p_value, const Scope& p_scope, Shared<Clip>& p_field);  // "Human/Wave"

}  // namespace engine
