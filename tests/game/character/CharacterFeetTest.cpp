// Foot placement on uneven ground.
#include <gtest/gtest.h>

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "game/data/ItemManager.h"
#include "game/sandbox/PlayerFigure.h"
#include "support/Characters.h"

namespace game::character_feet_test {

// Lets a player come to rest on level ground and on slopes of 20 and 35 degrees, then reads the
// animated bones: both ankles must end up equally high over the ground below them, and the head
// must come down just as far as the lower foot needs.
TEST(CharacterFeetTest, StandWhereTheGroundIs) {
    ItemManager::Initialise();
    for (const float degrees : {0.f, 20.f, 35.f}) {
        Make<Camera>(R"({ "tag": "MainCamera", "Camera": {} })");
        MakeBox("Floor", {-50, -0.5f, 0}, {100, 1, 100});
        MakeSlope(degrees);
        SceneObject& player = Templates::Parse("Player", R"({ "use": "Player/Player", "PlayerFigure": { "name": "Mira" } })").Instantiate();
        const float steepness = std::tan(degrees / DEGREES);
        player.SetPosition({4, 4 * steepness, 0});  // one foot is higher than the other
        RunFrames(60, 1 / 30.f);

        const Animator& animator = *player.Get<CharacterLocomotion>()->modelController->animator;
        float heights[2];
        for (const bool isLeft : {true, false}) {
            const Vector3 ankle = animator.GetBone(isLeft ? HumanBone::LEFT_FOOT : HumanBone::RIGHT_FOOT)->position();
            // Takes off the height of the slope below this ankle: at 20 degrees the ground at x =
            // 4 is 4 * 0.364 = 1.46 high.
            heights[isLeft] = ankle.y - ankle.x * steepness;
        }
        EXPECT_NEAR(heights[0], 0.1, 0.03) << degrees;
        EXPECT_NEAR(heights[1], 0.1, 0.03) << degrees;
        // At 35 degrees this is 0.2 * 0.7 = 0.14, which puts the head 1.17 above the player's
        // position.
        const float sinking = 0.2f * steepness;  // the hips follow the lower foot
        EXPECT_NEAR(animator.GetBone(HumanBone::HEAD)->position().y - player.position().y, 1.31 - sinking, 0.05) << "the rest stays upright";
        ClearScene();
    }
}

}  // namespace game::character_feet_test
