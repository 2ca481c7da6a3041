#pragma once

#include <cstdint>
#include <vector>

namespace engine {

struct SoundRecipe;

// PCM samples; stereo is interleaved.
struct Samples {
    static constexpr int RATE = 44100;  // a second

    int channels = 1;
    std::vector<std::int16_t> values;

    int count() const { return static_cast<int>(values.size()) / channels; }
    float seconds() const { return static_cast<float>(count()) / RATE; }
};

// Renders sound recipes into samples. Thread-safe.
class Synthesizer {
public:
    // Effects come out in mono, so that they can be heard from a place; music and ambiences in stereo. The end of what loops goes
    // over into its beginning without a seam.
    static Samples Render(const SoundRecipe& p_recipe, int p_variant = 0);
};

}  // namespace engine
