/*
 * Plays one clip at a time by name. CrossFade picks the clip, sets the clock and has Bind map the
 * clip's joints onto a list that grows with each new joint. OnAnimation then advances the clock,
 * blends away the former pose, shows the result and raises the events that were passed.
 */
#include "engine/animation/ClipPlayer.h"

#include "engine/data/Find.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER(ClipPlayer)

Shared<Clip> ClipPlayer::Find(std::string_view p_name) const {
    return FindWhere(clips, [p_name](const Shared<Clip>& p_clip) { return p_clip && p_clip->name == p_name; });
}

float ClipPlayer::LengthOf(std::string_view p_name) const {
    const Shared<Clip> clip = Find(p_name);
    return clip ? clip->length : 0;
}

float ClipPlayer::SpeedOf(std::string_view p_name) const {
    const auto found = std::ranges::find_if(speeds, [p_name](const Speed& p_speed) { return p_speed.name == p_name; });
    return found == speeds.end() ? 1 : found->speed;
}

void ClipPlayer::SetSpeed(std::string_view p_name, float p_speed) {
    std::erase_if(speeds, [p_name](const Speed& p_old) { return p_old.name == p_name; });
    speeds.push_back({std::string(p_name), p_speed});
}

void ClipPlayer::OnCreate() {
    if (!plays.empty()) Play(plays);
}

void ClipPlayer::CrossFade(std::string_view p_name, float p_seconds) {
    const Shared<Clip> clip = Find(p_name);
    if (!clip) return;
    playing = clip;
    time = SpeedOf(p_name) < 0 ? clip->length : 0;
    isNew = true;
    fade = fadeLength = p_seconds;
    Bind(*clip);
    // Taken after Bind has resized the pose, so that both have an entry for each joint the fade
    // reads.
    former = pose;
}

void ClipPlayer::Bind(const Clip& p_clip) {
    places.clear();
    for (const std::size_t moved : p_clip.joints) {
        const ClipJoint& joint = (*p_clip.allJoints)[moved];
        const auto known = std::ranges::find_if(joints, [&](const ClipJoint& p_known) { return p_known.object == joint.object; });
        // For an unknown joint this is the size of the list, the very index that push_back gives
        // it next.
        places.push_back(static_cast<std::size_t>(known - joints.begin()));
        if (known == joints.end()) joints.push_back(joint);
    }
    pose.resize(joints.size());
    skeleton.Bind(object(), joints);
}

void ClipPlayer::OnAnimation() {
    if (!playing) return;
    const Shared<Clip> clip = playing;
    const float speed = SpeedOf(clip->name);
    // The first interval begins just before the start, at -0.0001 when playing forwards, so that
    // events there are found.
    const double before = time + (std::exchange(isNew, false) ? std::copysign(1e-4f, -speed) : 0);
    time += Clock::delta() * speed;
    fade = std::max(fade - Clock::delta(), 0.f);
    // Rounding down also wraps negative times: -0.5 in a clip of length 2 becomes 1.5.
    clip->Apply(clip->isLooping ? time - std::floor(time / clip->length) * clip->length : time, places, pose);
    if (fade > 0)
        for (std::size_t i = 0; i < pose.size(); ++i) pose[i] = Lerp(pose[i], former[i], fade / fadeLength);
    skeleton.Show(pose);
    // Stopping comes before the events, so that a clip started by an event is not stopped again.
    if (!clip->isLooping && (speed < 0 ? time <= 0 : time >= clip->length)) Stop();
    for (const Clip::Event* event : clip->EventsBetween(before, time))
        if (isOn()) object().CallOperation(event->operation, event->argument);  // an earlier event may have disabled the player
}

}  // namespace engine
