#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Skeleton.h"
#include "engine/object/Component.h"

namespace engine {

// Plays single clips by name on the objects below its own: lids, levers, claws, and simple creatures. When a clip ends, the objects stay as it left
// them. Unknown names are ignored.
class ClipPlayer final : public Component {
    EXPOSE(ClipPlayer, Component, clips, plays)
public:
    std::vector<Shared<Clip>> clips;  // "Kitchen/MixerAnim"
    std::string plays;                // the name of the clip to start with

    bool HasClip(std::string_view p_name) const { return Find(p_name) != nullptr; }
    void AddClip(Shared<Clip> p_clip) { clips.push_back(std::move(p_clip)); }
    float LengthOf(std::string_view p_name) const;
    void SetSpeed(std::string_view p_name, float p_speed);  // below 0 the clip is played backwards, from its end

    void Play(std::string_view p_name) { CrossFade(p_name, 0); }
    void CrossFade(std::string_view p_name, float p_seconds = 0.3f);
    void Stop() { playing = nullptr; }
    bool isPlaying() const { return playing != nullptr; }
    bool IsPlaying(std::string_view p_name) const { return playing && playing->name == p_name; }

    void OnCreate() override;
    void OnAnimation() override;

private:
    struct Speed {
        std::string name;
        float speed;
    };
    Shared<Clip> Find(std::string_view p_name) const;
    float SpeedOf(std::string_view p_name) const;
    void Bind(const Clip& p_clip);

    std::vector<Speed> speeds;
    Shared<Clip> playing;
    double time = 0;
    float fade = 0, fadeLength = 0;
    bool isNew = false;  // the events at the start of the clip have not been raised yet

    std::vector<ClipJoint> joints;    // of all clips that have been played
    std::vector<std::size_t> places;  // the index in `joints` of each joint of the current clip
    Skeleton skeleton;
    Pose pose, former;
};

}  // namespace engine
