/*
 * Turns the keyframes of a clip into evenly spaced rows of joint offsets. The constructor sorts
 * stance and poses into channels by joint and kind. Bake goes through the time twice: first to
 * find how far the hips must sink, then to place the bones and record their offsets. PlaceBones
 * fills members that OffsetOf reads, so it has to run first for the same time. BakeClip adds the
 * name, the joint list and the events.
 */
#include <set>

#include "engine/animation/ClipText.h"

namespace engine {

namespace {

// Computes every row of a clip from its keyframes. For bones it also does what nobody wants to write by hand: it mirrors poses to the other side,
// keeps the feet planted while the hips move, bends knees and elbows, and puts hands at a given place.
class ClipBaker {
public:
    ClipBaker(const ClipText& p_text, const Table& p_stance, ClipSet& p_set)
        : text(p_text), set(p_set), bones(p_set.rig ? p_set.rig->bones() : std::vector<Rig::Bone>()) {
        // The stance has one key at time 0, and so holds for the whole clip.
        for (const auto& [name, value] : p_stance)
            InPlace(name, value.line, [&, &name = name, &value = value] { ReadValue(0, name, value, stance); });
        for (const auto& [time, pose] : text.poses)
            InPlace(time, pose.line, [&, &time = time, &pose = pose] { ReadPose(FromText<float>(time), pose.As<Table>()); });
        // Channels are complete only after the last pose, since half a cycle also adds mirrored
        // keys at later times.
        for (auto* all : {&stance, &channels})
            for (auto& [key, channel] : *all) channel.Finish(text.loop, text.seconds);
        if (text.steps) ReadFeet();
    }

    Shared<Clip> Bake() {
        const auto clip = std::make_shared<Clip>();
        clip->length = text.seconds;
        clip->isLooping = text.loop;
        clip->stride = text.steps ? text.steps->length : 0;
        clip->joints = MovedJoints();
        const float rowsPerSecond = text.steps ? 60 : 30;  // a running foot is on the ground for a tenth of a second
        // Counts the intervals, not the rows: half a second at 30 gives 15 intervals and 16 rows,
        // the first and last at the very ends. At least one interval keeps the division below
        // valid.
        const int rows = std::max(static_cast<int>(std::ceil(text.seconds * rowsPerSecond)), 1);
        FindHipDrops(rows);
        for (int row = 0; row <= rows; ++row) {
            const float time = text.seconds * static_cast<float>(row) / static_cast<float>(rows);
            PlaceBones(time, hipDrops.empty() ? 0 : hipDrops[static_cast<std::size_t>(row)]);
            // The offsets follow the order of clip->joints, which is how Clip::Apply reads them.
            for (const std::size_t joint : clip->joints) clip->offsets.push_back(OffsetOf(joint, time));
        }
        return clip;
    }

private:
    enum class Kind { TURN, BY, TO, SCALE };
    using Channels = std::map<std::pair<std::size_t, Kind>, Channel>;

    // ---- Reading

    void ReadPose(float p_time, const Table& p_pose) {
        // Half a cycle is written by hand, and AddKey mirrors it into the other half.
        const float last = text.half ? text.seconds / 2 : text.seconds;
        if (p_time < 0 || p_time > last) throw DataError(Text("the poses lie between 0 and ", last));
        // In a half clip of one second, a key at 0.5 would meet the mirrored one from time 0.
        if (text.loop && p_time == last) throw DataError("a round has no pose at its end, which is its beginning");
        for (const auto& [name, value] : p_pose)
            InPlace(name, value.line, [&, &name = name, &value = value] { ReadValue(p_time, name, value, channels); });
    }

    // "Hips", "Hips.by", "Hand.to" or "Eye.scale". A bone beside the middle without its side means both.
    void ReadValue(float p_time, const std::string& p_name, const Value& p_value, Channels& p_channels) {
        static const std::map<std::string_view, Kind> KINDS{{"by", Kind::BY}, {"to", Kind::TO}, {"scale", Kind::SCALE}};
        const auto dot = p_name.rfind('.');
        const auto kind = dot == std::string::npos ? KINDS.end() : KINDS.find(std::string_view(p_name).substr(dot + 1));
        // An unknown ending stays part of the name, so "Wheel.001" is an object of that name with
        // a turn.
        const std::string name = kind == KINDS.end() ? p_name : p_name.substr(0, dot);
        const Vector3 value = ReadNumbers(p_value);
        const Kind what = kind == KINDS.end() ? Kind::TURN : kind->second;
        if (bones.empty()) return p_channels[{set.AddJoint(name), what}].Add(p_time, value);
        bool isKnown = false;
        // "Arm" finds "RightArm" and "LeftArm", while "LeftArm" finds only itself. Both sides
        // store the same numbers, because TurnOf and Sided mirror them on reading.
        for (const std::string& bone : {name, "Right" + name, "Left" + name}) {
            const int index = set.rig->IndexOf(bone);
            if (index < 0) continue;
            isKnown = true;
            AddKey(p_time, static_cast<std::size_t>(index), what, value, p_channels);
        }
        if (!isKnown) throw DataError(Text("there is no bone ", name));
    }

    static Vector3 ReadNumbers(const Value& p_value) {
        auto numbers = p_value.Is<Value::List>() ? p_value.As<std::vector<float>>() : std::vector{p_value.As<float>()};
        if (numbers.empty() || numbers.size() > 3) throw DataError("one to three numbers belong here");
        // Missing numbers are 0: a turn of 30 is a pitch of 30 without twist or sideways tilt.
        numbers.resize(3);
        return {numbers[0], numbers[1], numbers[2]};
    }

    void AddKey(float p_time, std::size_t p_bone, Kind p_kind, const Vector3& p_value, Channels& p_channels) {
        p_channels[{p_bone, p_kind}].Add(p_time, p_value);
        if (!text.half || &p_channels == &stance) return;
        const bool isMiddle = bones[p_bone].side == 0;
        // Bones at the side keep their numbers, as reading mirrors them. In the middle, twist,
        // sideways tilt and sideways movement change sign: in a clip of one second, a spine turn
        // of {10, 5, 0} at 0.1 comes back as {10, -5, 0} at 0.6.
        const Vector3 mirrored = !isMiddle || p_kind == Kind::SCALE ? p_value
                                 : p_kind == Kind::TURN             ? Vector3{p_value.x, -p_value.y, -p_value.z}
                                                                    : Vector3{-p_value.x, p_value.y, p_value.z};
        p_channels[{OtherSide(p_bone), p_kind}].Add(p_time + text.seconds / 2, mirrored);
    }

    std::size_t OtherSide(std::size_t p_bone) const {  // in a rig, the right bone comes directly before the left one
        // The side is 1 on the right, -1 on the left and 0 in the middle: right bone 5 gives 6,
        // left bone 6 gives 5, and a middle bone gives itself.
        return static_cast<std::size_t>(static_cast<int>(p_bone) + bones[p_bone].side);
    }

    void ReadFeet() {
        for (const auto& [name, start] : text.steps->feet) {
            const int bone = bones.empty() ? -1 : set.rig->IndexOf(name);
            // Only a bone with a knee direction can end a limb that Put bends.
            if (bone < 0 || !bones[static_cast<std::size_t>(bone)].knee) throw DataError(Text("there is no foot ", name));
            feetStarts[static_cast<std::size_t>(bone)] = start;
        }
    }

    // ---- Which joints it moves

    std::vector<std::size_t> MovedJoints() const {
        // A set, since a bone may qualify in several ways and must get only one column of offsets.
        std::set<std::size_t> moved;
        for (const auto& [key, channel] : channels) moved.insert(key.first);
        // Bending a limb turns all three of its bones, even if no pose names them.
        for (std::size_t bone = 0; bone < bones.size(); ++bone)
            if (IsPut(bone)) moved.insert({bone, Above(bone), Above(Above(bone))});
        for (const auto& [foot, start] : feetStarts) moved.insert(ToesOf(foot));
        return {moved.begin(), moved.end()};
    }

    // Only for bones with a parent: the -1 of a root would become a huge index.
    std::size_t Above(std::size_t p_bone) const { return static_cast<std::size_t>(bones[p_bone].parent); }
    std::size_t ToesOf(std::size_t p_foot) const {  // what hangs on the foot, or else the foot itself
        for (std::size_t bone = p_foot; bone < bones.size(); ++bone)
            if (bones[bone].parent == static_cast<int>(p_foot)) return bone;
        return p_foot;
    }
    bool Has(std::size_t p_bone, Kind p_kind) const { return channels.contains({p_bone, p_kind}); }

    // Whether inverse kinematics places the bone: a hand or foot with a target, and a foot whenever the body moves and no pose bends its leg.
    bool IsPut(std::size_t p_bone) const {
        if (!bones[p_bone].knee) return false;
        if (Has(p_bone, Kind::TO) || feetStarts.contains(p_bone)) return true;
        // Only the clip's own channels count here, not the stance. A pose that turns thigh or shin
        // wants the leg as written, unless the foot has a target or takes steps.
        const bool isBent = Has(Above(p_bone), Kind::TURN) || Has(Above(Above(p_bone)), Kind::TURN);
        if (!bones[p_bone].isFoot || isBent) return false;
        bool isCarried = Has(p_bone, Kind::BY);
        // Starts above the thigh: moving or turning the hips, for instance, is enough to keep the
        // feet planted.
        for (int bone = bones[Above(Above(p_bone))].parent; bone >= 0; bone = bones[static_cast<std::size_t>(bone)].parent)
            isCarried = isCarried || Has(static_cast<std::size_t>(bone), Kind::BY) || Has(static_cast<std::size_t>(bone), Kind::TURN);
        return isCarried;
    }

    // ---- Placing them

    Vector3 ValueOf(std::size_t p_bone, Kind p_kind, float p_time, const Vector3& p_default = {}) const {
        // A channel of the clip replaces that of the stance for the whole clip; the two are not
        // blended.
        for (const auto* all : {&channels, &stance})
            if (const auto found = all->find({p_bone, p_kind}); found != all->end()) return found->second.At(p_time);
        return p_default;
    }

    // The rotation as a clip gives it in degrees: pitch, twist about the bone's own axis, and sideways.
    Quaternion TurnOf(std::size_t p_bone, float p_time) const {
        const Rig::Bone& bone = bones[p_bone];
        // The bone trails behind by its lag. In a loop of one second, a lag of 0.3 at time 0.1
        // reads time 0.8; without a loop, the first pose holds until the lag has passed.
        float time = p_time - bone.lag;
        if (text.loop) time -= std::floor(time / text.seconds) * text.seconds;
        const Vector3 degrees = ValueOf(p_bone, Kind::TURN, std::max(time, 0.f));
        if (bone.side == 0) return Turn(degrees.x, degrees.y, degrees.z);
        const float side = static_cast<float>(bone.side);
        // Applies the turn about axes rotated by the bone's facing. The sign of the side mirrors
        // facing, twist and sideways tilt, so equal numbers move both limbs symmetrically.
        const Quaternion facing = Quaternion::About(Vector3::UP, bone.facing * side);
        return facing * Turn(-degrees.x, degrees.y * side, degrees.z * side) * facing.inverse();
    }

    // The twist comes first, then the shortest rotation to where the bone points.
    static Quaternion Turn(float p_x, float p_y, float p_z) {
        // Pitch and sideways tilt make a single rotation: 30 and 40 give 50 degrees about an axis
        // between the two.
        return Quaternion::About({p_x, 0, p_z}, std::hypot(p_x, p_z)) * Quaternion::About(Vector3::UP, p_y);
    }

    Vector3 Sided(std::size_t p_bone, const Vector3& p_value) const {
        return {bones[p_bone].side < 0 ? -p_value.x : p_value.x, p_value.y, p_value.z};
    }

    // Computes the positions and rotations of all bones in the space of the model at one time.
    void PlaceBones(float p_time, float p_hipDrop) {
        places.assign(bones.size(), {});
        turns.assign(bones.size(), {});
        ownTurns.assign(bones.size(), {});
        // Relies on parents standing before their children in the rig, since each bone builds on
        // the finished turn of its parent.
        for (std::size_t i = 0; i < bones.size(); ++i) {
            const Vector3 by = Sided(i, ValueOf(i, Kind::BY, p_time));
            // These rotations are deviations from the rig's rest pose: no turn leaves the bone as
            // the rig has it.
            turns[i] = ownTurns[i] = TurnOf(i, p_time);
            // Only the root subtracts the drop; the other bones inherit it through their parents.
            places[i] = bones[i].position + by - Vector3::UP * p_hipDrop;
            if (i == 0) continue;
            const std::size_t above = Above(i);
            places[i] = places[above] + turns[above] * (bones[i].position - bones[above].position + by);
            turns[i] = turns[above] * turns[i];
        }
        // Limbs come after the whole body, as their targets depend on it. Put corrects turns but
        // not places, so for a bent limb the places below its upper joint are not those the clip
        // shows.
        for (std::size_t i = 0; i < bones.size(); ++i)
            if (IsPut(i)) Put(i, p_time);
    }

    void Put(std::size_t p_end, float p_time) {
        const std::size_t lower = Above(p_end), upper = Above(lower), above = Above(upper);
        const Vector3 restKnee = Sided(p_end, *bones[p_end].knee);
        Quaternion endTurn = ownTurns[p_end];
        Vector3 target, knee;
        if (bones[p_end].isFoot) {
            target = FootTarget(p_end, p_time, endTurn);
            // The knee points midway between where the body and the foot face, so turning one of
            // them does not wring the leg.
            knee = (turns[above] * Vector3::FORWARD).flat().normalized() + (endTurn * Vector3::FORWARD).flat().normalized();
            knee = Quaternion::Looking(knee) * restKnee;
        } else {
            const Vector3 to = Sided(p_end, ValueOf(p_end, Kind::TO, p_time));
            const std::size_t chest = Above(above);
            // A hand's target is given in the space of the rig at rest and carried along by the
            // chest, so a leaning body keeps the hand in front of it.
            target = places[chest] + turns[chest] * (to - bones[chest].position);
            knee = turns[chest] * restKnee;
        }
        Bend(upper, lower, p_end, target, knee);
        // A foot's turn is absolute, which keeps the sole level however the shin tilts; a hand
        // turns with its forearm.
        turns[p_end] = bones[p_end].isFoot ? endTurn : turns[lower] * endTurn;
        // Bend has changed the turns in model space, so the relative ones that OffsetOf records
        // are derived again.
        for (const std::size_t bone : {upper, lower, p_end}) ownTurns[bone] = turns[Above(bone)].inverse() * turns[bone];
    }

    // Returns where the ankle has to be, and how the foot is rotated: on the ground it follows the walk cycle, however the leg is bent.
    Vector3 FootTarget(std::size_t p_foot, float p_time, Quaternion& p_turn) {
        const Rig::Bone& foot = bones[p_foot];
        // A "to" is the place itself, a "by" a movement from the rest place. With neither, the
        // foot stays where it rests, which is what plants it.
        Vector3 target = Has(p_foot, Kind::TO) ? Sided(p_foot, ValueOf(p_foot, Kind::TO, p_time))
                                               : foot.position + Sided(p_foot, ValueOf(p_foot, Kind::BY, p_time));
        p_turn = TurnOf(p_foot, p_time);
        if (const auto start = feetStarts.find(p_foot); start != feetStarts.end()) {
            const std::size_t toes = ToesOf(p_foot);
            // The phase counts from the moment the foot comes down, so it is negative before that:
            // at a quarter of the cycle, a foot that starts at 0.5 is at -0.25.
            const FootPhase step =
                PlaceFoot(*text.steps, p_time / text.seconds - start->second, bones[toes].position.z - foot.position.z, foot.position.y);
            target += step.move;
            p_turn = p_turn * Quaternion::About(Vector3::RIGHT, -step.pitch);
            if (toes != p_foot) toeBends[toes] = step.toes;
        }
        return target;
    }

    // Two-bone inverse kinematics: bends a limb so that its end reaches the target. If that is out of reach, the limb points at it.
    void Bend(std::size_t p_upper, std::size_t p_lower, std::size_t p_end, const Vector3& p_target, const Vector3& p_knee) {
        const Vector3 restUpper = bones[p_lower].position - bones[p_upper].position, restLower = bones[p_end].position - bones[p_lower].position;
        const float upper = restUpper.length(), lower = restLower.length();
        const Vector3 offset = p_target - places[p_upper];
        // Stays within what a triangle with these two sides allows, and just short of straight:
        // two bones of 0.4 reach 0.7996 towards a target 1 metre away.
        const float distance = std::clamp(offset.length(), std::abs(upper - lower) + 0.001f, (upper + lower) * 0.9995f);
        const Vector3 along = offset.normalized(), aside = ProjectOnPlane(p_knee, along).normalized();
        // The law of cosines gives how far along the line the knee lies. With bones of 0.5 and a
        // distance of 0.8 that is 0.4, and the knee stands 0.3 aside.
        const float part = (upper * upper - lower * lower + distance * distance) / (2 * distance);
        const Vector3 bend = along * part + aside * std::sqrt(std::max(upper * upper - part * part, 0.f));
        const Vector3 hinge = Cross(along, aside), restHinge = Cross(restUpper, Sided(p_end, *bones[p_end].knee));
        // Takes the rest direction to the present one with the hinge as second axis, so that the
        // bone does not also twist about itself.
        const auto turn = [&](const Vector3& p_rest, const Vector3& p_now) {
            return Quaternion::Looking(p_now, hinge) * Quaternion::Looking(p_rest, restHinge).inverse();
        };
        turns[p_upper] = turn(restUpper, bend);
        turns[p_lower] = turn(restLower, along * distance - bend);
    }

    // Lowers the hips so far that the planted feet can be reached, smoothly over time. This is what makes a walk go up and down.
    void FindHipDrops(int p_rows) {
        std::vector<float> needed;
        for (int row = 0; row <= p_rows; ++row) {
            const float time = text.seconds * static_cast<float>(row) / static_cast<float>(p_rows);
            // Placed without a drop, as this pass measures how much is lacking.
            PlaceBones(time, 0);
            float drop = 0;
            for (std::size_t i = 0; i < bones.size(); ++i)
                if (IsPut(i) && bones[i].isFoot) drop = std::max(drop, DropFor(i, time));
            needed.push_back(drop);
        }
        // A maximum filter over the neighbouring rows, then a mean: the drop is never too small, and never jumps.
        const auto near = [&](const std::vector<float>& p_rows, int p_row, int p_away) {
            // In a loop the last row is the same moment as the first, so wrapping skips it: with
            // last at 30, row -1 reads row 29 and row 31 reads row 1.
            const int last = static_cast<int>(p_rows.size()) - 1, row = p_row + p_away;
            return p_rows[static_cast<std::size_t>(text.loop ? (row + last) % last : std::clamp(row, 0, last))];
        };
        std::vector<float> most = needed;
        for (int row = 0; row <= p_rows; ++row)
            for (int away = -2; away <= 2; ++away)
                most[static_cast<std::size_t>(row)] = std::max(most[static_cast<std::size_t>(row)], near(needed, row, away));
        hipDrops.clear();
        for (int row = 0; row <= p_rows; ++row) {
            float sum = 0;
            // Each of the five maxima covers this row, so their mean is at least what it needs. A
            // lone need of 0.05 amid a long clip gives 0.05 there, then 0.04, 0.03, 0.02, 0.01 and
            // 0 to either side.
            for (int away = -2; away <= 2; ++away) sum += near(most, row, away);
            hipDrops.push_back(sum / 5);
        }
    }

    float DropFor(std::size_t p_foot, float p_time) {
        constexpr float STRETCH = 0.985f;  // a leg is never quite straight
        const std::size_t lower = Above(p_foot), upper = Above(lower);
        Quaternion turn;
        const Vector3 offset = FootTarget(p_foot, p_time, turn) - places[upper];
        const float reach =
            ((bones[lower].position - bones[upper].position).length() + (bones[p_foot].position - bones[lower].position).length()) * STRETCH;
        const float flat = offset.flat().length();
        // Pythagoras gives how far down the leg reaches: with a reach of 0.8 and 0.48 to the side,
        // 0.64. A foot 0.7 below the hip joint then needs a drop of 0.06. If the target is too far
        // to the side, no drop would help and Bend just points the leg at it.
        return flat < reach ? std::max(-offset.y - std::sqrt(reach * reach - flat * flat), 0.f) : 0;
    }

    // ---- Rows

    Offset OffsetOf(std::size_t p_joint, float p_time) const {
        const Vector3 scale = ValueOf(p_joint, Kind::SCALE, p_time, Vector3::ONE);
        // Without a rig there are no sides, stances of limbs or kinematics: the numbers are
        // movement and Euler angles as written.
        if (bones.empty()) return {ValueOf(p_joint, Kind::BY, p_time), Quaternion::FromEuler(ValueOf(p_joint, Kind::TURN, p_time)), scale};
        const Rig::Bone& bone = bones[p_joint];
        Quaternion turn = ownTurns[p_joint];
        if (const auto bend = toeBends.find(p_joint); bend != toeBends.end()) turn = turn * Quaternion::About(Vector3::RIGHT, -bend->second);
        // The root takes its computed place, which contains the hip drop.
        const Vector3 by = p_joint == 0 ? places[0] - bone.position : Sided(p_joint, ValueOf(p_joint, Kind::BY, p_time));
        const Quaternion above = bone.parent < 0 ? Quaternion() : bones[Above(p_joint)].rotation;
        const bool isPut = IsPut(p_joint);
        // Converts from the axes of the model to those of the parent and of the bone at rest,
        // which the joints of the set use. A bone placed by kinematics has no movement of its own,
        // since its "by" is already in the target.
        return {isPut ? Vector3() : above.inverse() * by, bone.rotation.inverse() * turn * bone.rotation, scale};
    }

    const ClipText& text;
    ClipSet& set;
    // Empty for a set without a rig, which is how the methods tell the two cases apart.
    const std::vector<Rig::Bone> bones;
    Channels channels, stance;
    std::map<std::size_t, float> feetStarts;  // the fraction of the walk cycle at which each foot comes down
    std::vector<float> hipDrops;

    // Valid for the time of the latest PlaceBones.
    std::vector<Vector3> places;
    std::vector<Quaternion> turns, ownTurns;  // in the space of the model, and relative to the parent bone
    // Needs no clearing, as each PlaceBones writes the same toes again.
    std::map<std::size_t, float> toeBends;
};

}  // namespace

Shared<Clip> BakeClip(const std::string& p_name, const ClipText& p_text, const Table& p_stance, ClipSet& p_set) {
    // Times are divided by the length, in baking and in playing.
    if (p_text.seconds <= 0) throw DataError("a clip takes some time");
    const Shared<Clip> clip = ClipBaker(p_text, p_stance, p_set).Bake();
    clip->name = p_name;
    // Shares the set's list instead of copying it, so joints added by later clips appear here as
    // well.
    clip->allJoints = p_set.joints;
    for (const Value& event : p_text.events) {
        const auto& parts = event.As<Value::List>();
        if (parts.size() < 2 || parts.size() > 3) throw DataError("an event is a time, an operation and perhaps its argument", event.line);
        clip->events.push_back({parts[0].As<float>(), parts[1].As<std::string>(), parts.size() > 2 ? parts[2] : Value()});
    }
    // Stable, so events at the same time are called in the order in which they are written.
    std::ranges::stable_sort(clip->events, [](const auto& p_one, const auto& p_other) { return p_one.time < p_other.time; });
    return clip;
}

}  // namespace engine
