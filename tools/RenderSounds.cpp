// Writes sounds to files, for looking at and listening to outside of the game:
//     ninja -C build render-sounds && build/render-sounds /tmp/sounds Forest ui_exit
// Without names, it renders all sounds. sox can analyse them: sox Forest.wav -n stat; sox Forest.wav -n spectrogram
#include <cstdio>
#include <cstring>

#include "engine/audio/SoundRecipe.h"
#include "engine/audio/Synthesizer.h"
#include "engine/data/Files.h"

using namespace engine;

// Returns a WAVE file: a header that describes the samples, and the samples.
static std::string ToWave(const Samples& p_samples) {
    const auto size = static_cast<std::uint32_t>(p_samples.values.size() * 2), channels = static_cast<std::uint32_t>(p_samples.channels);
    std::string file;
    const auto add = [&file](std::uint32_t p_number, std::size_t p_bytes) { file.append(reinterpret_cast<const char*>(&p_number), p_bytes); };
    file = "RIFF";
    add(size + 36, 4);
    file += "WAVEfmt ";
    add(16, 4);  // bytes of the format
    add(1, 2);   // PCM
    add(channels, 2);
    add(Samples::RATE, 4);
    add(Samples::RATE * channels * 2, 4);  // bytes a second
    add(channels * 2, 2);                  // bytes for all channels of a sample
    add(16, 2);                            // bits of a value
    file += "data";
    add(size, 4);
    return file.append(reinterpret_cast<const char*>(p_samples.values.data()), size);
}

int main(int p_count, char** p_words) {
    if (p_count < 2) {
        std::puts("render-sounds FOLDER [NAME ...]");
        return 1;
    }
    std::vector<std::string> names(p_words + 2, p_words + p_count);
    if (names.empty())
        for (const auto& [name, recipe] : SoundRecipe::All()) names.push_back(name);
    for (const std::string& name : names) {
        const SoundRecipe* recipe = SoundRecipe::Find(name);
        if (!recipe) {
            std::printf("there is no sound %s\n", name.c_str());
            return 1;
        }
        if (!recipe->parts.empty()) Files::Write(Text(p_words[1], "/", name, ".wav"), ToWave(Synthesizer::Render(*recipe)));
    }
    return 0;
}
