// State machines, and the events of their clips.
#include "engine/animation/Animator.h"

#include <gtest/gtest.h>

#include "engine/data/Json.h"
#include "engine/object/Register.h"
#include "support/Make.h"

namespace engine {

namespace {

// Everything that clips and states report is added to this text. Told() hands it over and empties
// it, so each expectation sees only what came since the last one. A test that leaves something
// unread would pass it on to the next test in the same process.
std::string told;
std::string Told() { return std::exchange(told, ""); }

// Records the events of clips.
class ClipListener : public Component {
    EXPOSE(ClipListener, Component, OnCrack, OnCount, OnLeave)
public:
    void OnCrack() { told += "crack "; }
    void OnCount(int p_number) { told += Text(p_number, " "); }
    // Destroys the object, and with it the Animator that is just telling this event.
    void OnLeave() { object().DestroyNow(); }
};
REGISTER(ClipListener)

class StateDiary : public StateBehaviour {
    EXPOSE(StateDiary, StateBehaviour, word)
public:
    std::string word;
    // Belongs to the instance, so a count that goes on from one visit to the next shows that the
    // state keeps its behaviour.
    int visits = 0;

    void OnStateEnter(Animator&, const StateInfo& p_state, int p_layer) override {
        // The first visit to "Open" on layer 0 with the word "hello" gives "hello1 open 0 ".
        told += Text(word, ++visits, p_state.IsName("Open") ? " open " : " ", p_layer, " ");
    }
    void OnStateUpdate(Animator&, const StateInfo&, int) override { told += "u"; }
    // Tells the height of the lid, which reveals whether the pose of this frame has already been
    // applied.
    void OnStateIK(Animator& p_animator, const StateInfo&, int) override { told += Text(p_animator.object().Find("Lid")->localPosition().y, " "); }
    void OnStateExit(Animator&, const StateInfo&, int) override { told += "bye "; }
};
REGISTER(StateDiary)

Shared<StateMachine> ReadMachine(const std::string& p_text) {
    // Low, High and Far each hold the lid in one place: at rest, 1 up, and 1 along z. A mixed
    // position therefore shows the share of each clip directly. An event consists of its time in
    // seconds, the operation and, where needed, its argument.
    const auto clips = std::make_shared<ClipSet>();
    clips->Read(ParseJson(R"({ "clips": {
        "Low":  { "seconds": 1, "loop": true, "poses": { "0": { "Lid.by": [0, 0, 0] } } },
        "High": { "seconds": 1, "loop": true, "poses": { "0": { "Lid.by": [0, 1, 0] } } },
        "Far":  { "seconds": 1, "loop": true, "poses": { "0": { "Lid.by": [0, 0, 1] } } },
        "Rise": { "seconds": 1, "poses": { "0": { "Lid.by": [0, 0, 0] }, "1": { "Lid.by": [0, 1, 0] } }, "events": [[0, "OnCount", 1], [0.5, "OnCrack"], [1, "OnCount", 7]] },
        "Beat": { "seconds": 0.2, "loop": true, "poses": { "0": { "Lid": [0, 0, 0] } }, "events": [[0.1, "OnCrack"]] },
        "Gone": { "seconds": 1, "poses": { "0": { "Lid": 0 } }, "events": [[0.1, "OnLeave"], [0.2, "OnCrack"]] },
    } })")
                    .As<Table>());
    const auto machine = std::make_shared<StateMachine>();
    // The clips must be there before Read, which looks up the names after "plays" and throws if
    // one is unknown.
    machine->clips = clips;
    machine->Read(ParseJson(p_text).As<Table>());
    return machine;
}

// Creates a box whose lid is animated.
Animator& MakeBox(const std::string& p_machine) {
    SceneObject& box = SceneObject::Make("Box");
    // The lid rests at the origin, so its local position equals the move that the clips give it.
    MakeAt("Lid", {0, 0, 0}, box);
    box.Add<ClipListener>();
    auto& animator = box.Add<Animator>();
    animator.controller = ReadMachine(p_machine);
    return animator;
}

Vector3 LidOf(const Animator& p_animator) { return p_animator.object().Find("Lid")->localPosition(); }

TEST(AnimatorTest, ChangesStatesWhenTheirConditionsHold) {
    // "&" binds more tightly than "|": Crack alone opens the box, while without it both isOpen and
    // a power above 2 are needed.
    Animator& animator = MakeBox(R"({
        "parameters": { "power": 0, "isOpen": false, "Crack": "trigger", "Never": "trigger" },
        "layers": { "All": { "states": {
            "Closed": { "plays": "Low", "to": { "Open": "isOpen & power > 2 | Crack", "Far": "power < -1" } },
            "Open": { "plays": "High", "fade": 0.4, "to": { "Closed": "!isOpen & seconds > 0.5" } },
            "Far": { "plays": "Far", "fade": 0, "to": { "Closed": "played > 2" } },
        } } },
    })");
    const auto state = [&] { return animator.GetState().IsName("Closed") ? "closed" : animator.GetState().IsName("Open") ? "open" : "far"; };
    animator.SetBool("isOpen", true);
    animator.SetFloat("power", 2);
    Frame::Run(0.1f);
    EXPECT_STREQ(state(), "closed") << "both conditions must hold";
    animator.SetFloat("power", 2.5f);
    // The change and the beginning of the fade fall into the same frame: 0.2 s of a fade of 0.4 s
    // put the lid at half its height.
    Frame::Run(0.2f);
    EXPECT_STREQ(state(), "open");
    EXPECT_NEAR(LidOf(animator).y, 0.5f, 0.01f) << "half of the fade";
    RunFrames(4, 0.1f);
    EXPECT_EQ(LidOf(animator).y, 1);
    // Open has lasted longer than 0.5 s by now, so clearing isOpen closes the box. That change
    // does not ask for Crack, so the trigger waits and opens the box again one frame later.
    animator.SetTrigger("Crack");
    animator.SetBool("isOpen", false);
    Frame::Run(0.1f);
    EXPECT_STREQ(state(), "closed");
    EXPECT_TRUE(animator.GetBool("Crack")) << "it stays set until a change uses it";
    Frame::Run(0.1f);
    EXPECT_STREQ(state(), "open");
    EXPECT_FALSE(animator.GetBool("Crack"));
    // Since isOpen is still false, Open ends by itself after 0.5 s, and Closed can then react to
    // the negative power.
    RunFrames(6, 0.1f);
    animator.SetInt("power", -2);
    RunFrames(2, 0.1f);
    EXPECT_STREQ(state(), "far");
    // With power back at 0 the condition for Far no longer holds, so the state cannot return there
    // once it has closed. The clip lasts 1 s, and 20 frames of 0.1 s on top of the time already
    // spent in Far exceed two rounds.
    animator.SetInt("power", 0);
    RunFrames(20, 0.1f);
    EXPECT_STREQ(state(), "closed") << "after its clip has been played twice";
}

TEST(AnimatorTest, SeveralFadesMayEndAtOnce) {
    Animator& animator = MakeBox(R"({ "parameters": { "height": 0 }, "layers": { "All": { "states": {
        "Low": { "plays": "Low" }, "High": { "plays": "High", "fade": 0.3 }, "Far": { "plays": "Far", "fade": 0.3 },
    }, "any": { "High": "height = 1", "Far": "height = 2" } } } })");
    // Each height lasts one frame of 0.1 s, so the fade to Far begins while the one to High, which
    // takes 0.3 s, is still running. The long frame afterwards outlasts both.
    for (const int height : {0, 1, 2}) {
        animator.SetInt("height", height);
        Frame::Run(0.1f);
    }
    Frame::Run(1);
    EXPECT_TRUE(animator.GetState().IsName("Far"));
    EXPECT_EQ(LidOf(animator), Vector3(0, 0, 1));
}

TEST(AnimatorTest, IgnoresUnknownNames) {
    Animator& animator = MakeBox(R"({ "parameters": { "power": 3 }, "layers": { "All": { "states": { "Closed": { "plays": "Low" } } } } })");
    // Setters, triggers and Play pass over names that the machine does not have, and a layer
    // number beyond the last is passed over too. Reading an unknown parameter gives 0.
    animator.SetFloat("pwer", 1);
    animator.SetTrigger("Jump");
    animator.Play("Open");
    animator.SetLayerWeight(5, 1);
    Frame::Run(0.1f);
    EXPECT_EQ(animator.GetFloat("power"), 3);
    EXPECT_EQ(animator.GetFloat("pwer"), 0);
    EXPECT_TRUE(animator.GetState().IsName("Closed"));

    // An Animator without a controller takes the same calls and has no layers.
    Animator& empty = SceneObject::Make("Empty").Add<Animator>();
    empty.SetFloat("power", 1);
    empty.Play("Open");
    Frame::Run(0.1f);
    EXPECT_EQ(empty.layerCount(), 0);
}

TEST(AnimatorTest, MixesClipsByParameters) {
    Animator& animator = MakeBox(R"({
        "parameters": { "x": 0, "y": 0, "power": 0, "slow": 0 }, "soft": { "slow": 0.2 },
        "layers": { "All": { "states": {
            "One": { "plays": { "by": "power", "0": "Low", "2": { "by": "slow", "0": "High", "1": "Far" } } },
            "Two": { "plays": { "by": ["x", "y"], "0,0": "Low", "0,1": "High", "1,0": "Far" } },
        } } },
    })");
    const auto lid = [&] {
        Frame::Run(0.02f);
        return LidOf(animator);
    };
    animator.SetFloat("power", 0.5f);
    // Power 0.5 lies a quarter of the way from 0 to 2, so High gets a weight of 0.25.
    EXPECT_EQ(lid(), (Vector3{0, 0.25f, 0}));
    // Beyond the last entry the value counts as that entry. This one is itself a mixture, and with
    // slow at 0 it consists of High alone.
    animator.SetFloat("power", 9);
    EXPECT_EQ(lid(), (Vector3{0, 1, 0}));
    animator.SetFloat("slow", 1);
    // The parameter is listed under "soft" with 0.2 and so approaches its new value over several
    // frames. As z is the share of Far, it shows how far slow has come after one frame of 0.02 s.
    const float begun = lid().z;
    EXPECT_TRUE(begun > 0.05f && begun < 0.2f) << "it follows softly: " << begun;
    RunFrames(80, 0.02f);
    EXPECT_NEAR(lid().z, 1, 0.01f);

    animator.Play("Two");
    // Each point on the plane is paired with the expected place of the lid. Halfway between two
    // clips they share equally, and (3, 0), which lies outside, gives Far alone like (1, 0).
    const std::pair<Vector2, Vector3> cases[] = {
        {{0, 0}, {0, 0, 0}}, {{1, 0}, {0, 0, 1}}, {{0, 1}, {0, 1, 0}}, {{0, 0.5f}, {0, 0.5f, 0}}, {{3, 0}, {0, 0, 1}}};
    for (const auto& [point, expected] : cases) {
        animator.SetFloat("x", point.x);
        animator.SetFloat("y", point.y);
        EXPECT_EQ(lid(), expected) << point.x << "," << point.y;
    }
}

TEST(AnimatorTest, LayersLieOverEachOther) {
    Animator& animator = MakeBox(R"({
        "parameters": { "isOver": false },
        "layers": {
            "Body": { "states": { "Up": { "plays": "High" } } },
            "Over": { "states": { "None": {}, "Far": { "plays": "Far", "fade": 0 } }, "any": { "Far": "isOver", "None": "!isOver" } },
            "Added": { "adds": true, "weight": 0.5, "states": { "Up": { "plays": "High" } } },
        },
    })");
    Frame::Run(0.1f);
    // Body lifts the lid by 1, and Added puts half of its own 1 on top. Over is in a state without
    // a clip and covers nothing.
    EXPECT_EQ(LidOf(animator), (Vector3{0, 1.5f, 0}));
    animator.SetBool("isOver", true);
    // Layers are numbered in the order of the text: 0 is Body, 1 is Over and 2 is Added. With
    // Added at 0 and Over at full weight, only Far is left.
    animator.SetLayerWeight(2, 0);
    Frame::Run(0.1f);
    EXPECT_EQ(LidOf(animator), (Vector3{0, 0, 1}));
    animator.SetLayerWeight(1, 0.25f);
    Frame::Run(0.1f);
    // Over now counts for a quarter, so three quarters of Body's height remain.
    EXPECT_EQ(LidOf(animator), (Vector3{0, 0.75f, 0.25f}));
    EXPECT_EQ(animator.layerCount(), 3);
}

TEST(AnimatorTest, ClipsCallOperationsOfTheirObject) {
    Animator& animator = MakeBox(R"({ "layers": { "All": { "states": {
        "Still": {}, "Rise": { "plays": "Rise" }, "Beat": { "plays": "Beat" }, "Gone": { "plays": "Gone" } } } } })");
    animator.Play("Rise");
    Frame::Run(0.2f);
    EXPECT_EQ(Told(), "1 ") << "what stands at the very start counts";
    // These frames lead from 0.2 s to 0.8 s and pass the event at 0.5 s once.
    RunFrames(3, 0.2f);
    EXPECT_EQ(Told(), "crack ");
    // The frame goes far beyond the end of the clip, yet the event that stands exactly at its end
    // is told, and only once because the clip does not loop.
    Frame::Run(5);
    EXPECT_EQ(Told(), "7 ");
    Frame::Run(5);
    EXPECT_EQ(Told(), "") << "it has ended";
    animator.Play("Beat");
    // A round takes 0.2 s with its event at 0.1 s, so half a second meets it at 0.1, 0.3 and 0.5
    // s.
    Frame::Run(0.5f);
    EXPECT_EQ(Told(), "crack crack crack ") << "none is lost in a long frame";
    animator.speed = 0;
    Frame::Run(0.5f);
    EXPECT_EQ(Told(), "");

    animator.speed = 1;
    animator.Play("Gone");
    // The reference turns false when its target is destroyed, so the test can ask about the
    // Animator without touching it.
    const Ref<Animator> reference = &animator;
    Frame::Run(0.5f);
    EXPECT_FALSE(reference) << "an event may end everything";
    EXPECT_EQ(Told(), "") << "and those after it are not told";
}

TEST(AnimatorTest, BehavioursBelongToStates) {
    Animator& animator = MakeBox(R"({ "layers": { "All": { "states": {
        "Closed": { "plays": "Low" }, "Open": { "plays": "High", "behaviours": { "StateDiary": { "word": "hello" } } } } } } })");
    Frame::Run(0.1f);
    EXPECT_EQ(Told(), "");
    animator.Play("Open");
    // Play enters the state at once, before any frame has run.
    EXPECT_EQ(Told(), "hello1 open 0 ");
    RunFrames(2, 0.1f);
    // In each frame "u" comes from the update and "1 " from the later call, which already finds
    // the lid at the height of High.
    EXPECT_EQ(Told(), "u1 u1 ") << "the lid has been moved when the last one is told";
    animator.Play("Closed");
    // Open begins in the middle of its clip here. The "bye" comes from the change to Closed, which
    // has no behaviour and tells nothing itself.
    animator.Play("Open", 0, 0.5f);
    EXPECT_EQ(Told(), "bye hello2 open 0 ") << "it remembers";
    EXPECT_NEAR(animator.GetState().played, 0.5f, 0.001f);
    animator.Rebind();
    EXPECT_EQ(Told(), "bye ") << "what a state has started must end";
}

TEST(AnimatorTest, AnotherControllerKeepsTheParameters) {
    const std::string text = R"({ "parameters": { "power": 0, "isOpen": false }, "layers": { "All": { "states": {
        "Closed": { "plays": "Low", "to": { "Open": "isOpen" } }, "Open": { "plays": "High", "fade": 0 } } } } })";
    Animator& animator = MakeBox(text);
    animator.SetFloat("power", 4);
    animator.SetBool("isOpen", true);
    RunFrames(2, 0.1f);

    // Takes over the machine named Human and replaces one clip: the first state plays Stretch
    // instead of Idle, and the second keeps LookAround.
    const auto tired = ReadMachine(R"({ "use": "Human", "swap": { "Idle": "Stretch" } })");
    EXPECT_EQ(tired->layers[0].states[0].motion.clip->name, "Stretch");
    EXPECT_EQ(tired->layers[0].states[1].motion.clip->name, "LookAround");

    const Shared<StateMachine> first = animator.controller, sad = ReadMachine(text);
    first->id = "Box";
    // The base names the id of the first machine, which marks both as the same one, so state and
    // parameters survive the exchange.
    sad->base = "Box";
    animator.controller = sad;
    EXPECT_TRUE(animator.GetState().IsName("Open")) << "it is the same machine with other clips";
    EXPECT_EQ(animator.GetFloat("power"), 4);

    // This machine has no such base, so it starts in its own first state. Power exists in both and
    // keeps its 4; the 1 given here applies only after Rebind.
    animator.controller = ReadMachine(R"({ "parameters": { "power": 1 }, "layers": { "All": { "states": { "Far": { "plays": "Far" } } } } })");
    Frame::Run(0.1f);
    EXPECT_TRUE(animator.GetState().IsName("Far"));
    EXPECT_EQ(animator.GetFloat("power"), 4);
    // If the raised lid had been taken as its place of rest, y would be 1 here.
    EXPECT_EQ(LidOf(animator), (Vector3{0, 0, 1})) << "the lid rests where it did at first";
    animator.Rebind();
    EXPECT_EQ(animator.GetFloat("power"), 1);

    animator.controller = Shared<StateMachine>();
    Frame::Run(0.1f);
    EXPECT_EQ(animator.layerCount(), 0);
}

TEST(AnimatorTest, InvalidStateMachinesReportFileAndLine) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "layers": { "All": { "states": { "A": { "plays": "Hgh" } } } } })", "layers/All/A/plays: there is no clip Hgh"},
        {R"({ "layers": { "All": { "states": { "A": { "to": { "B": "played > 1" } } } } } })",
         "layers/All/A/to/B: there is no such state in this layer"},
        {R"({ "layers": { "All": { "states": { "A": { "to": { "A": "isOpn" } } } } } })", "layers/All/A/to/A: there is no parameter isOpn"},
        {R"({ "parameters": { "a": "triger" } })", "parameters/a: a number, true, false or \"trigger\" belongs here"},
        {R"({ "layers": { "All": {} } })", "layers/All: a layer has at least one state"},
    };
    // The failure is reached only if the text was read without an error. An exception of another
    // type is not caught here and lets the test fail as well.
    for (const auto& [text, expected] : cases) try {
            ReadMachine(text);
            ADD_FAILURE() << text;
        } catch (const DataError& error) {
            EXPECT_EQ(error.place + ": " + error.message, expected);
        }
}

}  // namespace

}  // namespace engine
