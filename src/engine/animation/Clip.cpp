/*
 * Loads clip sets and samples their baked clips. ClipSet::Read makes the rig's bones into joints
 * first, because clips refer to joints by index, and then bakes the stance and the clips.
 * Clip::Apply blends two neighbouring rows into a pose, and EventsBetween finds the events that a
 * step of time passes.
 */
#include "engine/animation/Clip.h"

#include "engine/animation/ClipText.h"
#include "engine/data/Find.h"
#include "engine/resources/Described.h"

namespace engine {

namespace {

struct ClipSetText {
    EXPOSE(ClipSetText, void, rig, stance, clips)
public:
    std::string rig;
    Table stance, clips;
};
REGISTER(ClipSetText)

}  // namespace

void Clip::Apply(float p_time, const std::vector<std::size_t>& p_places, Pose& p_pose) const {
    if (joints.empty()) return;
    const std::size_t count = joints.size(), rows = offsets.size() / count;
    // With 31 rows in one second, time 0.25 gives row 7.5, halfway between rows 7 and 8. At the
    // end both rows are the last one, so nothing is read beyond it.
    const float row = std::clamp(p_time / length, 0.f, 1.f) * static_cast<float>(rows - 1);
    const std::size_t first = std::min(static_cast<std::size_t>(row), rows - 1), second = std::min(first + 1, rows - 1);
    const float part = row - static_cast<float>(first);
    const Offset *from = &offsets[first * count], *to = &offsets[second * count];
    for (std::size_t i = 0; i < count; ++i) p_pose[p_places[i]] = Lerp(from[i], to[i], part);
}

std::vector<const Clip::Event*> Clip::EventsBetween(double p_from, double p_to) const {
    std::vector<const Event*> found;
    if (p_to < p_from) {  // played backwards, which looping clips never are
        // Going backwards, the latest event comes first. The start is excluded and the end
        // included here too, so successive steps do not find an event twice.
        for (auto event = events.rbegin(); event != events.rend(); ++event)
            if (event->time < p_from && event->time >= p_to) found.push_back(&*event);
        return found;
    }
    constexpr double ROUNDING = 1e-5;  // the times of events and the length are floats
    // Both ends shift equally, so successive steps still meet without a gap or an overlap.
    const double from = p_from + ROUNDING, to = p_to + ROUNDING;
    // With length 2 and an event at 0.5, a step from 3.9 to 4.6 covers rounds 1 and 2. The event's
    // times are 2.5 and 4.5, and only the second lies within the step.
    const double first = isLooping ? std::floor(from / length) : 0, last = isLooping ? std::floor(to / length) : 0;
    for (double round = first; round <= last; ++round)
        for (const Event& event : events)
            if (const double time = event.time + round * length; time > from && time <= to) found.push_back(&event);
    return found;
}

Shared<ClipSet> ClipSet::FindSet(const std::string& p_name) { return FindDescribed<ClipSet>(p_name); }

void ClipSet::Read(const Table& p_content) {
    ClipSetText text;
    ReadDescribed(p_content, text);
    if (!text.rig.empty()) rig = Rig::Find(text.rig);
    if (rig)
        for (const Rig::Bone& bone : rig->bones()) {
            const Rig::Bone above = bone.parent < 0 ? Rig::Bone() : rig->bones()[static_cast<std::size_t>(bone.parent)];
            // The rig gives bones in the space of the model, whereas a joint rests relative to its
            // parent.
            const Quaternion back = above.rotation.inverse();
            joints->push_back({Rig::ObjectName(bone.name), true, back * (bone.position - above.position), back * bone.rotation});
        }

    ClipText standing;
    // The stance is baked like a clip with a single pose, so it follows the same rules for names
    // and sides.
    standing.poses = {{"0", text.stance}};
    const Shared<Clip> still = InPlace("stance", 0, [&] { return BakeClip("", standing, {}, *this); });

    for (auto& [name, content] : text.clips)
        InPlace(name, content.line, [&, &name = name, &content = content] {
            Table whole = content.As<Table>();
            if (const std::string& used = whole.Get<std::string>("use"); !used.empty()) {
                // Works on a copy of the used clip, whose entries this clip's own ones replace.
                // What the used clip itself uses is not merged in.
                Table changed = text.clips.Get<Table>(used);
                for (const auto& [key, value] : whole)
                    if (key != "use") changed[key] = value;
                whole = std::move(changed);
            }
            ClipText clip;
            ReadDescribed(whole, clip);
            clips.push_back(BakeClip(name, clip, text.stance, *this));
        });
    // Only now is the number of joints settled, since baking adds joints to a set without a rig.
    stance.resize(joints->size());
    still->Apply(0, stance);
}

Shared<Clip> ClipSet::Find(std::string_view p_name) const {
    return FindWhere(clips, [p_name](const Shared<Clip>& p_clip) { return p_clip->name == p_name; });
}

std::size_t ClipSet::AddJoint(const std::string& p_name) {
    const auto found = std::ranges::find_if(*joints, [&](const ClipJoint& p_joint) { return p_joint.object == p_name; });
    if (found != joints->end()) return static_cast<std::size_t>(found - joints->begin());
    // Joints are only ever appended, so the indices in clips already baked stay valid.
    joints->push_back({p_name});
    return joints->size() - 1;
}

void ReadField(const Value& p_value, const Scope&, Shared<Clip>& p_field) {
    p_field = nullptr;
    if (p_value.isAbsent()) return;
    const std::string& path = p_value.As<std::string>();
    // The last slash separates the clip, so "A/B/Wave" is the clip "Wave" of the set "A/B". A path
    // without a slash finds nothing and throws.
    const auto slash = std::min(path.rfind('/'), path.size());
    if (slash < path.size()) p_field = ClipSet::FindSet(path.substr(0, slash))->Find(path.substr(slash + 1));
    if (!p_field) throw DataError(Text("there is no clip ", path));
}

}  // namespace engine
