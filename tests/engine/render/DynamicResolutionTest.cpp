// The resolution of the world on fast and slow devices.
#include "engine/render/DynamicResolution.h"

#include <gtest/gtest.h>

#include <random>
#include <set>

namespace engine::dynamic_resolution_test {

// The longest time a frame should take, which is 40 frames a second.
constexpr float MAX_SECONDS = 0.025f;

// A device with a fixed time for each frame, and a time that depends on the pixels, in seconds. Some frames take longer, as when other programs run.
struct Device {
    float always, pixels;
    // Has a fixed seed, so every run of the test sees the same times.
    std::minstd_rand chance{};

    // The resolution applies to width and height, so the cost of pixels grows with its square.
    // Noise varies from 0.95 to just under 1.05, and about one frame in 12 takes 0.2 s longer. The
    // device that is "just fast enough" needs 0.022 s at full resolution, or 0.0231 s with the
    // most noise, still below the limit of 0.025 s.
    float Draw(const DynamicResolution& p_pace) {
        const float noise = 0.95f + 0.1f * static_cast<float>(chance() % 100) / 100;
        const float hiccup = chance() % 12 == 0 ? 0.2f : 0.f;
        return (always + pixels * p_pace.resolution() * p_pace.resolution()) * noise + hiccup;
    }
};

TEST(DynamicResolutionTest, HoldsTheFrameRateWithoutOscillating) {
    // The last device needs 0.035 s before it draws any pixel. No resolution can reach the limit
    // there, so the picture must not become as coarse as on the device that is far too slow.
    const struct {
        const char* name;
        Device device;
        float from, to;  // the resolution
    } cases[] = {
        {"fast", {0.002f, 0.01f}, 1, 1},
        {"just fast enough", {0.002f, 0.02f}, 1, 1},
        {"slow", {0.005f, 0.09f}, 0.4f, 0.5f},
        {"far too slow", {0.01f, 0.5f}, 0.35f, 0.35f},
        {"slow, but not for its pixels", {0.035f, 0.01f}, 0.7f, 0.7f},
    };
    for (const auto& test : cases) {
        DynamicResolution pace;
        // A copy, as drawing advances the random numbers and the cases are constant.
        Device device = test.device;
        // Leaves time to settle. After that, a single change within 3000 frames is a failure, in
        // spite of the hiccups.
        for (int i = 0; i < 600; ++i) pace.Take(device.Draw(pace), MAX_SECONDS);
        std::set<float> resolutions;
        for (int i = 0; i < 3000; ++i) {
            pace.Take(device.Draw(pace), MAX_SECONDS);
            resolutions.insert(pace.resolution());
        }
        EXPECT_EQ(resolutions.size(), 1) << test.name;
        EXPECT_GE(pace.resolution(), test.from) << test.name;
        EXPECT_LE(pace.resolution(), test.to) << test.name;
    }
}

TEST(DynamicResolutionTest, AdaptsToTheScenesCost) {
    DynamicResolution pace;
    for (int i = 0; i < 4; ++i) pace.Take(1, MAX_SECONDS);
    EXPECT_LT(pace.resolution(), 0.5f) << "nobody waits for long when pictures take a second";
    // The way back up may take longer than the way down, but it has to reach full resolution.
    for (int i = 0; i < 300; ++i) pace.Take(0.003f, MAX_SECONDS);
    EXPECT_EQ(pace.resolution(), 1);
}

TEST(DynamicResolutionTest, StaysSharpBesideOtherWork) {
    DynamicResolution pace;
    Device device{0.015f, 0.008f};
    // Slowness multiplies the whole time, as when another program takes its share of the device.
    // With 2.5, the fixed part alone is 0.0375 s and over the limit; with 1, the whole frame takes
    // 0.023 s and fits.
    const auto run = [&](int p_pictures, float p_slowness) {
        for (int i = 0; i < p_pictures; ++i) pace.Take(device.Draw(pace) * p_slowness, MAX_SECONDS);
    };
    for (int time = 0; time < 5; ++time) {
        run(100, 2.5f);
        EXPECT_GE(pace.resolution(), 0.7f) << "fewer pixels would hardly make it faster";
        run(100, 1);
        EXPECT_EQ(pace.resolution(), 1);
    }
}

}  // namespace engine::dynamic_resolution_test
