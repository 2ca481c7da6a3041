#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Skeleton.h"
#include "engine/object/Component.h"

namespace engine {

// Plays single clips by name on the objects below its own: lids, levers, claws, and simple creatures. When one has ended, everything
// stays as it left it. Unknown names change nothing.
class ClipPlayer final : public Component {
    EXPOSE(ClipPlayer, Component, clips, plays)
public:
    std::vector<Shared<Clip>> clips;  // "Kitchen/MixerAnim"
    std::string plays;                // the name of the one that it begins with

    bool HasClip(std::string_view p_name) const { return Find(p_name) != nullptr; }
    void AddClip(Shared<Clip> p_clip) { clips.push_back(std::move(p_clip)); }
    float LengthOf(std::string_view p_name) const;
    void SetSpeed(std::string_view p_name, float p_speed);  // of that clip, from now on; below 0 it is played backwards, from its end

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
    float time = 0, fade = 0, fadeLength = 0;
    bool isNew = false;  // what happens right at its start is still to come

    std::vector<ClipJoint> joints;    // of all clips that it has played
    std::vector<std::size_t> places;  // of the joints of the playing one among them
    Skeleton skeleton;
    Pose pose, former;
};

}  // namespace engine
