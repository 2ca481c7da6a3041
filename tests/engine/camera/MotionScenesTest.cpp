// Whole scenes with animated objects. Their pictures are saved in build/pictures.
#include <gtest/gtest.h>

#include "engine/navigation/NavigationAgent.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "support/Pictures.h"

namespace engine::motion_scenes_test {

TEST(MotionScenesTest, CamerasStayOutOfWalls) {
    RunScene("Tests/Walls");
    const SceneObject &eye = Camera::Main()->object(), &walker = *SceneObject::FindNamed("Walker");
    int hidden = 0;
    float farthest = 0;
    for (int i = 0; i < 400; ++i) {
        Frame::Run(1 / 30.f);
        const Vector3 head = walker.position() + Vector3::UP * 1.4f;
        // Counts a frame when something is between the eye and the head, or when a collider is
        // within 0.1 of the eye.
        hidden += bool(Physics::CastLine(eye.position(), head)) || !Physics::FindInSphere(eye.position(), 0.1f).empty();
        farthest = std::max(farthest, Distance(eye.position(), head));
    }
    EXPECT_EQ(hidden, 0);
    // Otherwise a camera that stuck to the walker's head would pass as well.
    EXPECT_GT(farthest, 5);
    RunScene("Tests/Walls", 4.4f);
    TakePicture("walls", 1280, 720);
}

TEST(MotionScenesTest, AgentsFindTheirWayOverTheGround) {
    RunScene("Tests/Agents");
    const auto agents = SceneObject::FindAll<NavigationAgent>();
    float lowest = 0;
    // 900 frames are 30 seconds. The lowest height is taken over all agents and frames, so even a
    // short dip on the way is noticed.
    for (int i = 0; i < 900; ++i) {
        Frame::Run(1 / 30.f);
        for (const auto& agent : agents) lowest = std::min(lowest, agent->object().position().y);
    }
    EXPECT_GT(lowest, -0.1f) << "nobody has got wet feet";
    // With an empty list the loops would check nothing. An agent without a destination is not
    // allowed for either, as it is dereferenced below.
    EXPECT_EQ(agents.size(), 10u);
    for (const auto& agent : agents) EXPECT_LT(Distance(agent->object().position(), *agent->destination), 0.5f) << agent->object().name;
    RunScene("Tests/Agents", 11);
    TakePicture("agents", 1920, 1080);
}

}  // namespace engine::motion_scenes_test
