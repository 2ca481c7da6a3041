#pragma once

#include <map>
#include <optional>

#include "engine/animation/Clip.h"
#include "engine/maths/Curve.h"
#include "engine/object/Register.h"

// How clips are written (docs/animation.md). Shared by the source files that turn them into rows of offsets.

namespace engine {

// A procedural walk cycle: at a steady speed, each foot stays planted while it carries the body.
struct FootSteps {
    EXPOSE(FootSteps, void, length, ground, lift, toward, roll, feet)
public:
    float length = 0;                                // from where a foot is put down to where it is next, in metres
    float ground = 0.5f;                             // the part of the round in which a foot is on the ground
    float lift = 0.1f;                               // how high it is carried
    float toward = 0;                                // 0 forward, 90 to the right, 180 backwards
    float roll = 1;                                  // how much it comes down on the heel and leaves on the toes
    std::map<std::string, float, std::less<>> feet;  // each foot, and the part of the round at which it comes down
};

struct ClipText {
    EXPOSE(ClipText, void, seconds, loop, half, steps, poses, events)
public:
    float seconds = 1;
    bool loop = false;
    bool half = false;  // the poses are those of the first half; in the second, left and right change places
    std::optional<FootSteps> steps;
    Table poses;         // by their times
    Value::List events;  // [time, operation] or [time, operation, argument]
};

// Where a foot is in its walk cycle.
struct FootPhase {
    Vector3 move;     // of the ankle, from where it stands
    float pitch = 0;  // toes up, in degrees
    float toes = 0;   // how far they bend up against the foot
};
FootPhase PlaceFoot(const FootSteps& p_steps, float p_round, float p_ankleToToes, float p_ankleHeight);

// The keyframes of one joint, with monotone interpolation: the curve never overshoots its keys.
class Channel {
public:
    void Add(float p_time, const Vector3& p_value);
    void Finish(bool p_isLooping, float p_length);
    Vector3 At(float p_time) const;

private:
    std::map<float, Vector3> keys;
    std::array<Curve, 3> curves;
};

Shared<Clip> BakeClip(const std::string& p_name, const ClipText& p_text, const Table& p_stance, ClipSet& p_set);

}  // namespace engine
