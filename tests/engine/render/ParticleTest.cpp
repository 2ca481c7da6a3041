// Particles, trails and lines.
#include <gtest/gtest.h>

#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Ribbons.h"
#include "support/Bodies.h"
#include "support/Pictures.h"

namespace engine {

namespace {

// Notes the source of each call, so the length of the list is the number of reports and not of
// particles.
class Pot : public Component {
    EXPOSE(Pot, Component)
public:
    void OnParticleHit(SceneObject& p_source) override { sources.push_back(p_source.name); }

    std::vector<std::string> sources;
};
REGISTER(Pot)

TEST(ParticleTest, PlaysForItsDurationAndDiesOut) {
    // With 10 particles a second that live for 0.4 s, about four are alive at any time. The burst
    // comes at half of the duration.
    auto& system = Make<ParticleSystem>(R"({
        "ParticleSystem": { "isLooping": false, "duration": 1, "rate": 10, "bursts": [{ "time": 0.5, "count": 5 }], "life": 0.4 },
        "/Below": { "ParticleSystem": { "playsAtStart": false } },
    })");
    auto& below = *system.object().Find("Below")->Get<ParticleSystem>();
    RunFrames(5, 0.1f);
    EXPECT_EQ(system.count(), 4);  // the first has gone
    EXPECT_FALSE(below.isPlaying());
    RunFrames(1, 0.1f);
    // The four from the steady rate and the five of the burst.
    EXPECT_EQ(system.count(), 9);
    RunFrames(5, 0.1f);
    // After 1.1 s nothing new appears, but the last particles are still alive. That is the state
    // between playing and being over.
    EXPECT_FALSE(system.isPlaying() || system.isOver());
    RunFrames(4, 0.1f);
    EXPECT_TRUE(system.isOver());

    // Play and Stop also reach the system below, which does not start by itself.
    system.Play();
    RunFrames(3, 0.1f);
    EXPECT_TRUE(system.isPlaying() && below.isPlaying());
    system.Stop();
    EXPECT_FALSE(system.isPlaying() || below.isPlaying() || system.isOver());
    // Unlike the plain Stop above, this also removes the living particles, so both are over at
    // once.
    system.Stop(true, true);
    EXPECT_TRUE(system.isOver() && below.isOver());
    system.object().SetActive(false);
    system.object().SetActive(true);
    // Becoming active again starts only the system that plays at its start.
    EXPECT_TRUE(system.isPlaying() && !below.isPlaying());
}

TEST(ParticleTest, FliesWhereItsObjectLooksAndStaysInItsSpace) {
    auto& system = Make<ParticleSystem>(
        R"({ "turn": [0, 90, 0], "ParticleSystem": { "rate": 0, "bursts": [{ "count": 1 }], "life": 9, "speed": 2, "size": 0 } })");
    SceneObject& ship = SceneObject::Make("Ship");
    RunFrames(11, 0.1f);
    // The first of the 11 frames creates the particle and the other ten move it: 10 * 0.1 * 2 = 2.
    // Turned by 90 degrees, forward is x, and with a size of 0 the bounds are just its position.
    EXPECT_LT(Distance(system.bounds().max, {2, 0, 0}), 0.01f);
    system.object().SetPosition({0, 5, 0});
    EXPECT_LT(system.bounds().min.y, 0.01f) << "it is on its own way";

    // Clears the old particle, which would otherwise still count in the bounds.
    system.Stop(true, true);
    system.space = &ship;
    system.object().SetPosition({});
    system.Play();
    RunFrames(1, 0.1f);
    // The ship moves after the particle has been created, so the 7 in z can only come from the
    // particle being carried along.
    ship.SetPosition({0, 0, 7});
    RunFrames(10, 0.1f);
    EXPECT_LT(Distance(system.bounds().max, {2, 0, 7}), 0.01f);
}

TEST(ParticleTest, SlowsDownAtTheRateOfItsDragAtAnyFrameRate) {
    auto& system = Make<ParticleSystem>(
        R"({ "ParticleSystem": { "rate": 0, "bursts": [{ "count": 1 }], "isLooping": false, "life": 9, "speed": 10, "drag": 2, "size": 0 } })");
    for (const float seconds : {0.01f, 0.05f}) {
        system.Play();
        RunFrames(static_cast<int>(4 / seconds), seconds);
        // With a drag of 2, the speed falls as 10 * exp(-2t), and the whole way is 10 / 2 = 5.
        // After 4 s, less than a thousandth of that is left to go.
        EXPECT_NEAR(system.bounds().max.z, 5, 0.3f) << seconds;
        system.Stop(true, true);
    }
}

TEST(ParticleTest, ReportsHitsOnceAFrame) {
    // The near side of the box is at z = 2.5, which particles with a speed of 10 reach after a
    // quarter of a second, so not within the first two frames.
    auto& pot = MakeBox("Pot", {0, 0, 3}, Vector3::ONE).object().Add<Pot>();
    auto& system = Make<ParticleSystem>(R"({
        "ParticleSystem": { "rate": 0, "bursts": [{ "count": 20 }], "isLooping": false, "life": 9, "speed": 10, "hits": ["Default"] }
    })");
    RunFrames(2, 0.1f);
    EXPECT_TRUE(pot.sources.empty());
    RunFrames(4, 0.1f);
    // All 20 arrive in the same frame, yet the pot is told once.
    EXPECT_EQ(pot.sources, std::vector<std::string>{system.object().name});
    EXPECT_EQ(system.count(), 0);
    // With a bounce the particles survive the hit and turn back, so none may get past the near
    // side of the box.
    system.bounce = 0.5f;
    system.Play();
    RunFrames(6, 0.1f);
    EXPECT_EQ(system.count(), 20);
    EXPECT_LT(system.bounds().max.z, 2.6f);
}

TEST(ParticleTest, TrailsFollowAndLinesConnect) {
    auto& camera = MakeAt("Camera", {0, 0, -10}).Add<Camera>();
    camera.isOrthographic = true;
    camera.clear = Camera::Clear::COLOR;
    auto& trail =
        Make<TrailRenderer>(R"({ "at": [-4, 2, 0], "TrailRenderer": { "seconds": 0.5, "width": 1, "endWidth": 1, "colors": ["#FF0000"] } })");
    Make<LineRenderer>(
        R"({ "LineRenderer": { "points": [[-4, -2, 0], [0, -2, 0], [0, -4, 0]], "width": 1, "endWidth": 1, "colors": ["#00FF00"] } })");
    // The trail goes from x = -4 to 4 at 0.8 a frame. It keeps half a second, or five frames, so
    // only about the last 4 units are left, from x = 0 on.
    for (int i = 0; i < 10; ++i) {
        trail.object().SetPosition(trail.object().position() + Vector3{0.8f, 0, 0});
        Frame::Run(0.1f);
    }
    const Image picture = TakePicture("trail", 100, 100);
    // Converts world units to pixels, with the origin at the center and 10 pixels to a unit, so
    // (3, 2) is pixel (80, 70).
    const auto at = [&picture](int p_x, int p_y) { return picture.At(50 + p_x * 10, 50 + p_y * 10); };
    EXPECT_GT(at(3, 2).r, 0.9f);
    EXPECT_EQ(at(-3, 2).r, 0) << "that part has gone";
    EXPECT_GT(at(-3, -2).g, 0.9f);
    EXPECT_GT(at(0, -3).g, 0.9f);
    // This point lies in the inner corner of the line, which must not be filled.
    EXPECT_EQ(at(-3, -4).g, 0);
}

}  // namespace

}  // namespace engine
