// The text form of clips, and ClipPlayer.
#include "engine/animation/Clip.h"

#include <gtest/gtest.h>

#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Constraints.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/object/Register.h"
#include "support/Make.h"

namespace engine {

namespace {

// Collects what the clip's events have called. It is not emptied between tests, so a second test
// that uses it would have to clear it first.
std::string clipEvents;

class ClipStopper : public Component {
    EXPOSE(ClipStopper, Component, StopAnim)
public:
    // Runs while the player is still telling the events of a frame, so Stop must work from inside
    // that loop.
    void StopAnim() {
        clipEvents += "stop ";
        object().Get<ClipPlayer>()->Stop();
    }
};
REGISTER(ClipStopper)

Shared<ClipSet> ReadClips(const std::string& p_text) {
    const auto clips = std::make_shared<ClipSet>();
    clips->Read(ParseJson(p_text).As<Table>());
    return clips;
}

// Creates a box on a table 1 m high, with clips for its lid.
ClipPlayer& MakeBox() {
    SceneObject& box = SceneObject::Make("Box");
    // The lid rests at a height of 1, and the moves of the clips are added to that: "Open" ends at
    // 3.
    MakeAt("Lid", {0, 1, 0}, box);
    box.Add<ClipStopper>();
    auto& player = box.Add<ClipPlayer>();
    const auto clips = ReadClips(R"({ "clips": {
        "Open": { "seconds": 1, "poses": { "0": { "Lid.by": [0, 0, 0] }, "1": { "Lid.by": [0, 2, 0], "Lid": [-90, 0, 0] } } },
        "Shake": { "seconds": 0.4, "loop": true, "poses": { "0": { "Lid.by": [1, 0, 0] } } },
        "Pour": { "seconds": 1, "poses": { "0": { "Lid.scale": [1, 1, 1] }, "1": { "Lid.scale": [1, 3, 1] } }, "events": [[0.5, "StopAnim"], [0.55, "StopAnim"]] },
    } })");
    for (const auto& clip : clips->clips) player.AddClip(clip);
    return player;
}

TEST(ClipPlayerTest, PlaysByName) {
    ClipPlayer& player = MakeBox();
    const SceneObject& lid = *player.object().Find("Lid");
    // Names are compared with regard to capital letters.
    EXPECT_TRUE(player.HasClip("Open") && !player.HasClip("open"));
    EXPECT_EQ(player.LengthOf("Shake"), 0.4f);
    player.Play("Nothing");
    EXPECT_FALSE(player.isPlaying());

    player.Play("Open");
    // Half of the clip raises the lid by 1 of its 2, from 1 to 2.
    Frame::Run(0.5f);
    EXPECT_TRUE(player.IsPlaying("Open"));
    EXPECT_NEAR(lid.localPosition().y, 2, 0.001f) << "as seen from where it stood";
    Frame::Run(0.6f);
    EXPECT_FALSE(player.isPlaying());
    EXPECT_EQ(lid.localPosition(), (Vector3{0, 3, 0})) << "it stays open";

    // Played backwards, the clip begins at its end. At double speed 0.25 s take it back by 0.5 s,
    // to the height of 2, and the next 0.25 s bring it to its beginning, where it stops.
    player.SetSpeed("Open", -2);
    player.CrossFade("Open", 0.1f);
    Frame::Run(0.25f);
    EXPECT_NEAR(lid.localPosition().y, 2, 0.001f) << "backwards, and twice as fast";
    Frame::Run(0.25f);
    EXPECT_FALSE(player.isPlaying());
    EXPECT_EQ(lid.localPosition(), (Vector3{0, 1, 0}));

    player.CrossFade("Shake", 0.4f);
    // Half of the fade gives half of the move of 1 along x.
    Frame::Run(0.2f);
    EXPECT_NEAR(lid.localPosition().x, 0.5f, 0.001f);
    // These 3 s are many rounds of 0.4 s, so only a looping clip is still playing afterwards.
    RunFrames(10, 0.3f);
    EXPECT_TRUE(player.isPlaying());
    EXPECT_EQ(lid.localPosition(), (Vector3{1, 1, 0}));
    player.Stop();
    EXPECT_FALSE(player.isPlaying());
}

TEST(ClipPlayerTest, AnEventMayStopTheClipThatRaisedIt) {
    ClipPlayer& player = MakeBox();
    player.Play("Pour");
    // The second frame leads from 0.3 s to 0.6 s and passes both events, so the second one is told
    // although the first has already stopped the clip. The last two frames change nothing more.
    RunFrames(4, 0.3f);
    EXPECT_EQ(clipEvents, "stop stop ") << "both lie in one frame; the clip goes no further";
    EXPECT_FALSE(player.isPlaying());
    // The value belongs to 0.6 s. Poses are joined by a smooth curve: 0.6 becomes 0.36 * (3 - 1.2)
    // = 0.648, and 1 + 2 * 0.648 = 2.296.
    EXPECT_NEAR(player.object().Find("Lid")->localScale().y, 2.296f, 0.01f);
}

// Returns the positions of a rig's bones at a time of a clip, in the space of the model.
std::vector<Vector3> PlacesIn(const ClipSet& p_set, const Clip& p_clip, float p_time) {
    // Joints that the clip does not move keep the offsets of the stance.
    Pose pose = p_set.stance;
    p_clip.Apply(p_time, pose);
    std::vector<Vector3> places;
    std::vector<Quaternion> turns;
    // Each bone builds on the finished place and turn of its parent, so parents must stand before
    // their children in the rig.
    for (std::size_t i = 0; i < pose.size(); ++i) {
        const ClipJoint& joint = (*p_set.joints)[i];
        const int parent = p_set.rig->bones()[i].parent;
        // A root has a negative parent, which must not become an index. The 0 put in its place is
        // not used, since both expressions below check the parent again.
        const auto above = static_cast<std::size_t>(std::max(parent, 0));
        const Quaternion turn = parent < 0 ? Quaternion() : turns[above];
        places.push_back((parent < 0 ? Vector3() : places[above]) + turn * (joint.position + pose[i].move));
        turns.push_back(turn * joint.rotation * pose[i].turn);
    }
    return places;
}

TEST(ClipTest, FeetStandStillWhileTheirOwnerWalks) {
    for (const char* name : {"Human", "Animal"}) {
        const Shared<ClipSet> set = ClipSet::FindSet(name);
        int walks = 0;
        for (const Shared<Clip>& clip : set->clips) {
            // Clips without a stride do not carry their owner along, and the named ones are left
            // out of the comparison.
            if (clip->stride <= 0 || clip->name == "Moonwalk" || clip->name.starts_with("Step") || clip->name == "WalkBack") continue;
            ++walks;
            constexpr float STEP = 0.01f;
            const float speed = clip->stride / clip->length;
            for (std::size_t bone = 0; bone < set->rig->bones().size(); ++bone) {
                if (!set->rig->bones()[bone].isFoot) continue;
                // The time may lie just outside the clip and is wrapped around: in a clip of 1 s,
                // -0.01 becomes 0.99.
                const auto place = [&](float p_time) { return PlacesIn(*set, *clip, std::fmod(p_time + clip->length, clip->length))[bone]; };
                const auto isDown = [&](float p_time) { return place(p_time).y < set->rig->bones()[bone].position.y + 0.001f; };
                int stands = 0;  // frames in which a foot is planted; its ankle moves a few millimetres when the foot rolls over the toes
                for (float time = 0; time < clip->length; time += STEP) {
                    // The foot must be down from one step before until two steps after, so that
                    // neither landing nor lifting is measured.
                    if (!isDown(time - STEP) || !isDown(time) || !isDown(time + STEP) || !isDown(time + 2 * STEP)) continue;
                    ++stands;
                    // The clip itself stays in place, so a planted foot has to slide back as fast
                    // as its owner walks. With a stride of 1.2 in 1 s that is 0.012 per step.
                    EXPECT_NEAR(place(time + STEP).z - place(time).z, -speed * STEP, 0.008f) << name << "/" << clip->name << " at " << time;
                }
                // Without this check a clip whose feet never touch the ground would pass, as
                // nothing would have been compared.
                EXPECT_GT(stands, 0) << name << "/" << clip->name << ": it hardly touches the ground";
            }
        }
        EXPECT_GE(walks, 3);
    }
}

TEST(ClipTest, RoundsBeginWhereTheyEnd) {
    for (const char* name : {"Human", "Animal"})
        for (const Shared<Clip>& clip : ClipSet::FindSet(name)->clips) {
            // The offsets lie pose after pose, one for each joint of the clip. With 40 offsets and
            // 4 joints the last pose begins at 36.
            const std::size_t last = clip->offsets.size() - clip->joints.size();
            // The condition also asks whether the clip loops, so others are skipped without a
            // single comparison.
            for (std::size_t i = 0; clip->isLooping && i < clip->joints.size(); ++i) {
                const Offset &from = clip->offsets[i], &to = clip->offsets[last + i];
                EXPECT_TRUE(Angle(from.turn, to.turn) < 0.5f && Distance(from.move, to.move) < 0.002f && Distance(from.scale, to.scale) < 0.01f)
                    << name << "/" << clip->name << ": " << (*clip->allJoints)[clip->joints[i]].object;
            }
        }
}

TEST(ClipTest, InverseKinematicsReachesHandAndFootTargets) {
    const auto set = ReadClips(R"({ "rig": "Human", "clips": {
        "Reach": { "seconds": 1, "poses": { "0": { "RightHand.to": [0.1, 1.4, 0.25], "Hips.by": [0, -0.2, 0], "LeftFoot.by": [0.1, 0.05, 0] } } },
        "Kneel": { "seconds": 1, "poses": { "0": { "Thigh": 90, "Shin": -90, "Hips.by": [0, -0.2, 0] } } } } })");
    const auto place = [&](const char* p_clip, const char* p_bone) {
        // Both clips have only one pose, so the moment chosen does not matter.
        return PlacesIn(*set, *set->Find(p_clip), 0.5f)[static_cast<std::size_t>(set->rig->IndexOf(p_bone))];
    };
    const auto rest = [&](const char* p_bone) { return set->rig->bones()[static_cast<std::size_t>(set->rig->IndexOf(p_bone))].position; };
    // The target is given as 1.4 high, and the hips sink by 0.2, which leaves 1.2.
    EXPECT_LT(Distance(place("Reach", "RightHand"), {0.1f, 1.2f, 0.25f}), 0.001f) << "the chest carries it down with the hips";
    // The pose does not mention this foot. It stays at its place of rest although the hips sink,
    // so the leg must have been bent for it.
    EXPECT_LT(Distance(place("Reach", "RightFoot"), rest("RightFoot")), 0.001f) << "it stands";
    EXPECT_LT(Distance(place("Reach", "LeftFoot"), rest("LeftFoot") + Vector3{-0.1f, 0.05f, 0}), 0.001f) << "aside is to the left for the left one";
    // The thigh is turned forward by 90 degrees, which brings the beginning of the shin, the knee,
    // well to the front. Holding the foot on the ground would undo that.
    EXPECT_GT(place("Kneel", "RightShin").z, 0.25f) << "a leg that a pose bends is left alone";
}

TEST(ClipTest, InvalidFilesReportTheErrorsLocation) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "rig": "Human", "clips": { "A": { "poses": { "0": { "Elbow": 3 } } } } })", "A/0/Elbow: there is no bone Elbow"},
        {R"({ "rig": "Human", "clips": { "A": { "poses": { "0": { "Arm": [1, 2, 3, 4] } } } } })", "A/0/Arm: one to three numbers belong here"},
        {R"({ "rig": "Human", "clips": { "A": { "seconds": 2, "poses": { "3": {} } } } })", "A/3: the poses lie between 0 and 2"},
        {R"({ "clips": { "A": { "seconds": 2, "loop": true, "poses": { "2": {} } } } })",
         "A/2: a round has no pose at its end, which is its beginning"},
        {R"({ "clips": { "A": { "seconds": 0 } } })", "A: a clip takes some time"},
        {R"({ "clips": { "A": { "sconds": 2 } } })", "A/sconds: there is no such field; there are seconds, loop, half, steps, poses, events"},
    };
    // Every text has to throw a DataError, whose place and message together form the expected
    // line.
    for (const auto& [text, expected] : cases) try {
            ReadClips(text);
            ADD_FAILURE() << text;
        } catch (const DataError& error) {
            EXPECT_EQ(error.place + ": " + error.message, expected);
        }
}

TEST(ConstraintsTest, AimAtWhatHasMoved) {
    SceneObject& target = MakeAt("Target", {10, 1, 0});
    SceneObject& head = MakeAt("Head", {0, 1, 0});
    auto& aim = head.Add<AimConstraint>();
    Frame::Run(0.1f);
    EXPECT_EQ(head.forward(), Vector3::FORWARD) << "without a source";
    aim.sources = {{&target, 1}};
    Frame::Run(0.1f);
    EXPECT_EQ(head.forward(), Vector3::RIGHT);
    // The offset is added to the aim: a quarter turn back leads from right to forward.
    aim.rotationOffset = {0, -90, 0};
    Frame::Run(0.1f);
    EXPECT_EQ(head.forward(), Vector3::FORWARD);
    aim.rotationOffset = {};

    SceneObject& other = MakeAt("Other", {0, 1, 10});
    // The weights 1 and 3 put the average at a quarter of 10 along x and three quarters of 10
    // along z, which is the direction (1, 0, 3).
    aim.sources.push_back({&other, 3});
    Frame::Run(0.1f);
    EXPECT_LT(Angle(head.forward(), Vector3(1, 0, 3)), 0.1f) << "the weighted average";
    // The entry stays in the list of sources, but a destroyed object no longer counts, so the
    // first target alone decides again.
    other.DestroyNow();
    Frame::Run(0.1f);
    EXPECT_EQ(head.forward(), Vector3::RIGHT);
}

}  // namespace

}  // namespace engine
