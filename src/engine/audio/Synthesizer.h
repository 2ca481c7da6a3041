#pragma once

#include <cstdint>
#include <stop_token>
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
    // Effects are rendered in mono, so that they can have a position; music and ambience in stereo. Loops are seamless. Empty after a stop.
    static Samples Render(const SoundRecipe& p_recipe, int p_variant = 0, const std::stop_token& p_stop = {});
};

}  // namespace engine
