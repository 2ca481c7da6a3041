#include "engine/audio/Audio.h"

namespace engine {

void Sound::Stop(float) { isPlaying = false; }
void Sound::Detach() {}

std::vector<std::unique_ptr<Sound>>& Audio::sounds() {
    static std::vector<std::unique_ptr<Sound>> all;
    return all;
}

Ref<Sound> Audio::Play(std::string_view p_id, const SoundStart&) { return sounds().emplace_back(std::make_unique<Sound>(std::string(p_id))).get(); }

void Audio::StopAll(std::string_view p_id, float p_fadeSeconds) {
    for (const auto& sound : sounds())
        if (sound->id == p_id) sound->Stop(p_fadeSeconds);
}

}  // namespace engine
