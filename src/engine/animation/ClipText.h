#pragma once

#include <map>
#include <optional>

#include "engine/animation/Clip.h"
#include "engine/maths/Curve.h"
#include "engine/object/Register.h"

// The text form of clips (docs/animation.md). Shared by the source files that turn it into rows of offsets.

namespace engine {

// A procedural walk cycle: at a steady speed, each foot stays planted while it carries the body.
struct FootSteps {
    EXPOSE(FootSteps, void, length, ground, lift, toward, roll, feet)
public:
    float length = 0;                                // the stride in metres, from one footfall to the next one of the same foot
    float ground = 0.5f;                             // the fraction of the cycle in which a foot is on the ground
    float lift = 0.1f;                               // how high a foot is lifted, in metres
    float toward = 0;                                // the walking direction in degrees: 0 forward, 90 to the right, 180 backwards
    float roll = 1;                                  // how much a foot comes down on the heel and leaves on the toes
    std::map<std::string, float, std::less<>> feet;  // each foot, and the fraction of the cycle at which it comes down
};

struct ClipText {
    EXPOSE(ClipText, void, seconds, loop, half, steps, poses, events)
public:
    float seconds = 1;
    bool loop = false;
    bool half = false;  // the poses describe half the cycle; the other half repeats them with left and right swapped
    std::optional<FootSteps> steps;
    Table poses;         // by their times in seconds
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
