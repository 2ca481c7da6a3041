// The state machines of people and animals: which parameters lead to which states.
#include <gtest/gtest.h>

#include <sstream>

#include "engine/animation/Animator.h"
#include "engine/render/Renderer.h"
#include "support/Make.h"

namespace engine::creatures_test {

// Tests the animator controllers by setting named parameters, running frames and asking which
// state each layer has reached. MakeCreature builds a model and its controller from a short JSON
// text, and Set turns a line of words into parameter values. Check joins the two for whole tables
// of cases, with a new creature and a cleared scene for each case. The later tests keep one
// creature alive instead, to see whether it comes to rest, whether its feet slide, and whether
// clothes follow its bones.
Animator& MakeCreature(const char* p_model, const char* p_controller) {
    return Make<Animator>(Text(R"({ "use": "Models/)", p_model, R"(", "Animator": { "controller": ")", p_controller, R"(" } })"));
}

// Sets parameters: in "isSit sitId=2", a name alone is a flag or a trigger.
void Set(Animator& p_animator, const std::string& p_settings) {
    std::istringstream words(p_settings);
    for (std::string word; words >> word;) {
        // Without an equals sign find returns npos, and the minimum makes that the length of the
        // word, so the whole word is the name and the value is 1. For "sitId=2" the sign is at 5,
        // the name is "sitId", and the number is read from position 6.
        const auto sign = std::min(word.find('='), word.size());
        const NameHash name = word.substr(0, sign);
        // A misspelled parameter fails here by name, instead of showing up as a puzzling wrong
        // state later.
        EXPECT_GE(p_animator.controller->get()->IndexOf(name), 0) << word;
        p_animator.SetFloat(name, sign < word.size() ? FromText<float>(word.substr(sign + 1)) : 1);
    }
}

struct Case {
    const char *settings, *state;
    int layer = 0;
};

void Check(const char* p_model, const char* p_controller, const std::vector<Case>& p_cases) {
    for (const auto& [settings, state, layer] : p_cases) {
        // A new creature for each case keeps flags and triggers of one case from deciding the
        // next.
        Animator& animator = MakeCreature(p_model, p_controller);
        Frame::Run(0.02f);
        Set(animator, settings);
        RunFrames(3, 0.02f);
        EXPECT_TRUE(animator.GetState(layer).IsName(state)) << settings;
        ClearScene();
    }
}

TEST(CreaturesTest, HumansReactToEveryAnimatorParameter) {
    constexpr int ARMS = 1, HANDS = 2, SHOTS = 3, LIFE = 4;
    // Cases with several flags fix which one wins: "isDead isSit isInWater" must give Dead. Others
    // fix thresholds, such as a water level of -0.2 for Swim and -3 for Dive. The same trigger can
    // lead to different layers: expressionId 3 is checked on layer 0, expressionId 1 on HANDS, and
    // the id 99 leaves the body in Stand.
    Check("Characters/Explorer", "Human",
          {
              {"inputPower=0.5 inputX=0 inputY=1", "Move"},
              {"isStrafe inputPower=1 inputX=1", "Move"},
              {"isCrouch", "Crouch"},
              {"isCrawl", "Crawl"},
              {"isClimb", "Climb"},
              {"Jump verticalVelocity=5 isGrounded=0", "Jump"},
              {"isGrounded=0 verticalVelocity=-3 groundDistance=2", "Fall"},
              {"isGrounded=0 verticalVelocity=-9 groundDistance=30 initFallDistance=40", "SkyFall"},
              {"isGrounded=0 initFallDistance=100", "SkyFall"},
              {"isGrounded=0 isDive verticalVelocity=5", "HeadFirst"},
              {"isInWater Swim waterLevel=-0.2", "Swim"},
              {"isInWater waterLevel=-3", "Dive"},
              {"isSit Sit sitId=2", "Sit"},
              {"isSit isSitLow", "SitLow"},
              {"isLieDown lieDownId=1", "Lie"},
              {"isSit isLieDown isSleep", "Sleep"},
              {"isDead isSit isInWater", "Dead"},
              {"SnowAngel", "SnowAngel"},
              {"Expression expressionId=3", "Cheer"},
              {"Expression expressionId=8", "Floss"},
              {"Expression expressionId=99", "Stand"},
              {"CustomizationExpression customizationId=5", "Mirror"},
              {"isMorph inputPower=1", "Move"},
              {"isMorph", "Terraform", ARMS},
              {"isHoldItem holdId=2", "Hold", ARMS},
              {"isHoldWeapon moveSetId=1 weaponId=1", "Armed", ARMS},
              {"isHoldWeapon moveSetId=1 isAiming", "Aim", ARMS},
              {"Eat eatId=2", "Drink", HANDS},
              {"Throw", "Throw", HANDS},
              {"Throw isHoldWeapon", "ThrowWeapon", HANDS},
              {"UnderThrow", "UnderThrow", HANDS},
              {"ThrowBall", "ThrowBall", HANDS},
              {"CatchBall", "CatchBall", HANDS},
              {"Clap", "Clap", HANDS},
              {"Point", "Point", HANDS},
              {"Cook isCook cookId=3", "Cook", HANDS},
              {"HandAction isHandAction handActionId=1", "HandAction", HANDS},
              {"Reload", "Reload", HANDS},
              {"Hit hitDirection=180", "Hit", HANDS},
              {"Expression expressionId=1", "Wave", HANDS},
              {"Expression expressionId=2", "Clap", HANDS},
              {"Expression expressionId=4", "Shrug", HANDS},
              {"Shoot", "Recoil", SHOTS},
              {"isDead", "None", LIFE},
          });
}

TEST(CreaturesTest, AnimalsReactToEveryAnimatorParameter) {
    Check("Animals/Fox", "Animal",
          {
              {"inputPower=1", "Move"},
              {"jump isGrounded=0 verticalVelocity=4", "Jump"},
              {"isGrounded=0 verticalVelocity=-4", "Fall"},
              {"isSleeping isSick", "Sleep"},
              {"isSick", "Sick"},
              {"isFlying", "Fly"},
              {"die", "Die"},
              {"eat", "Eat"},
              {"throw", "Throw"},
          });
}

TEST(CreaturesTest, ReturnToRest) {
    Animator& animator = MakeCreature("Characters/Explorer", "Human");
    for (const char* act :
         {"Jump", "Eat", "Expression expressionId=8", "Expression expressionId=1", "SnowAngel", "CustomizationExpression customizationId=2"}) {
        // The creature is shared by all acts, so it is put back into Stand in case the act before
        // has not ended.
        animator.Play("Stand");
        Set(animator, act);
        // 270 frames of a thirtieth of a second give an act nine seconds to end by itself.
        RunFrames(270, 1 / 30.f);
        EXPECT_TRUE(animator.GetState(0).IsName("Stand") && animator.GetState(2).IsName("Free")) << act;
    }
}

TEST(CreaturesTest, LegsMoveAsFastAsTheirOwner) {
    Animator& animator = MakeCreature("Characters/Explorer", "Human");
    SceneObject& root = animator.object();
    const SceneObject& foot = *animator.GetBone(HumanBone::RIGHT_FOOT);
    // The parameters stay the same for all three speeds, so what differs is how far the root is
    // moved in each frame.
    Set(animator, "inputPower=0.5 inputY=1");
    for (const float speed : {1.2f, 2.1f, 3.2f}) {
        float slid = 0, stood = 0;
        for (int i = 0; i < 300; ++i) {
            // Taken before the root moves, so the difference contains both the owner's step and
            // the animation's. They cancel out if the foot stands still on the ground.
            const Vector3 before = foot.position();
            root.SetPosition(root.position() + Vector3::FORWARD * speed / 60);
            Frame::Run(1 / 60.f);
            // The first 100 frames let the gait settle at the new speed. After that, frames in
            // which the foot is above 0.103 before or after the step are skipped, since a lifted
            // foot may move.
            if (i < 100 || std::max(before.y, foot.position().y) > 0.103f) continue;
            slid += Distance(before.flat(), foot.position().flat());
            stood += speed / 60;
        }
        // Guards the next check against too little evidence. At speed 1.2 a frame adds 0.02, so
        // the foot must be down for about 15 of the 200 measured frames.
        EXPECT_GT(stood, 0.3f) << speed;
        EXPECT_LT(slid, stood * 0.2f) << speed;
    }
}

TEST(CreaturesTest, ClothesAddedLaterBindToTheSameBones) {
    Animator& animator = MakeCreature("Characters/Human", "Human");
    SceneObject& clothes = Templates::Find("Models/Clothes/Hoodie")->Instantiate();
    SceneObject& hoodie = *clothes.Find("Hoodie");
    hoodie.SetParent(&animator.object(), false);
    // The old bone's name selects the bone of the body, so this must happen while the skeleton of
    // the clothes still exists. The hoodie has already changed its parent, and so outlives the
    // clothes.
    for (Ref<SceneObject>& bone : hoodie.Get<SkinnedRenderer>()->bones) bone = animator.object().FindBelow(bone->name);
    clothes.DestroyNow();
    Set(animator, "isLieDown");
    RunFrames(60, 1 / 30.f);
    EXPECT_LT(hoodie.Get<SkinnedRenderer>()->bounds().max.y, 0.6f) << "it lies down, too";
    EXPECT_EQ(animator.GetBone(HumanBone::LEFT_HAND)->name, "JointLeftHand");
}

}  // namespace engine::creatures_test
