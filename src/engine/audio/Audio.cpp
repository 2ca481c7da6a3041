#include "engine/audio/Audio.h"

#include <algorithm>
#include <map>
#include <random>
#include <set>

#include "engine/audio/AudioSource.h"
#include "engine/audio/Playback.h"
#include "engine/audio/SoundRecipe.h"
#include "engine/audio/Speakers.h"
#include "engine/render/Camera.h"

namespace engine {

namespace {

constexpr int MAX_VOICES = 32, MAX_ALIKE = 4;

struct Category {
    float volume = 1, mixerVolume = 1;
};
std::map<std::string, Category, std::less<>> categories = {{"SFX", {}}, {"Music", {}}, {"Ambience", {}}};

// Random variants and pitches. They have a generator of their own, because the game's must draw the same numbers on every device. Its seed is
// fixed: a higher sound ends sooner, and the game may wait for its end.
float Chance(float p_from, float p_to) {
    static std::minstd_rand generator;
    return std::uniform_real_distribution(p_from, p_to)(generator);
}

Ref<Playback> Start(std::string_view p_id, const SoundRecipe& p_recipe, const SoundStart& p_start) {
    const Shared<AudioClip> clip = AudioClip::Of(p_recipe, static_cast<int>(Chance(0, static_cast<float>(p_recipe.variants) - 0.001f)));
    Playback& sound = Playback::Add(std::string(p_id), p_recipe.category, clip, p_start);
    sound.volume *= p_recipe.volume;
    sound.pitch = std::exp2((p_recipe.pitch + Chance(-p_recipe.spread, p_recipe.spread)) / 12);
    return &sound;
}

}  // namespace

Ref<Sound> Audio::Play(std::string_view p_id, const SoundStart& p_start) {
    const SoundRecipe* recipe = SoundRecipe::Find(p_id);
    return recipe && recipe->pieces.empty() ? Start(p_id, *recipe, p_start) : nullptr;
}

static bool IsPlayingAs(const Sound& p_sound, std::string_view p_id) { return p_sound.isPlaying && !p_id.empty() && p_sound.id == p_id; }

void Audio::StopAll(std::string_view p_id, float p_fadeSeconds) {
    for (const auto& sound : Playback::All())
        if (IsPlayingAs(*sound, p_id)) sound->Stop(p_fadeSeconds);
}

bool Audio::IsPlaying(std::string_view p_id) {
    const auto& all = Playback::All();
    return std::ranges::any_of(all, [p_id](const auto& p_sound) { return IsPlayingAs(*p_sound, p_id); });
}

bool Audio::IsKnown(std::string_view p_id) { return SoundRecipe::Find(p_id) != nullptr; }

std::vector<Ref<Sound>> Audio::sounds() {
    std::vector<Ref<Sound>> all;
    for (const auto& sound : Playback::All()) all.push_back(sound.get());
    return all;
}

// ---- Music and ambience

namespace {

constexpr float CHANGE = 0.5f;  // seconds of the crossfade from one piece to the next

// Music or ambience: plays one sound at a time, or a list of them one after the other.
class Channel {
public:
    void Play(std::string_view p_id, const SoundStart& p_start) {
        const SoundRecipe* recipe = SoundRecipe::Find(p_id);
        if (!recipe) return;
        Stop(CHANGE);
        if (sound && sound->LoudnessAt({}) > 0) heard = sound;
        start = p_start;
        if (sound) start.fadeIn = std::max(start.fadeIn, CHANGE);  // a crossfade
        if (recipe->resumes) start.offset = positions[std::string(p_id)];
        id = p_id;
        pieces = recipe->pieces;
        if (pieces.empty()) sound = Start(id, *recipe, start);
        else PlayNext();
        if (heard && start.delay == 0) heard->successor = sound;  // a delay is meant to be silent
    }
    bool Stop(float p_fadeSeconds) {
        const bool isPlaying = !current().empty();
        if (isPlaying) {
            positions[id] = sound->time();
            sound->Stop(sound->LoudnessAt({}) > 0 ? p_fadeSeconds : 0);  // a piece that is replaced before its first note stays silent
        }
        pieces.clear();
        return isPlaying;
    }
    void Pause(bool p_isPaused, float p_fadeSeconds) {
        if (sound) sound->Pause(p_isPaused, p_fadeSeconds);
    }
    const std::string& current() const {
        static const std::string none;
        return sound && sound->isPlaying ? id : none;
    }
    // Each piece of a list is played once, and the next one comes in over its last notes.
    void Update() {
        if (pieces.empty() || (sound && sound->time() < sound->clip->length() - CHANGE)) return;
        if (sound) sound->Stop(CHANGE);
        PlayNext();
    }

private:
    void PlayNext() {
        std::rotate(pieces.begin(), pieces.begin() + 1, pieces.end());
        if (const SoundRecipe* piece = SoundRecipe::Find(pieces.back())) sound = Start(id, *piece, start);
    }

    std::string id;
    std::map<std::string, float> positions;  // by its id: the seconds at which each was stopped last
    std::vector<std::string> pieces;
    SoundStart start;
    Ref<Playback> sound;
    Ref<Playback> heard;  // the piece before; not one that was replaced before its first note
};

Channel music, ambience;

}  // namespace

void Audio::PlayMusic(std::string_view p_id, const SoundStart& p_start) { music.Play(p_id, p_start); }
bool Audio::StopMusic(float p_fadeSeconds) { return music.Stop(p_fadeSeconds); }
void Audio::PauseMusic(bool p_isPaused, float p_fadeSeconds) { music.Pause(p_isPaused, p_fadeSeconds); }
std::string Audio::currentMusic() { return music.current(); }
void Audio::PlayAmbience(std::string_view p_id, const SoundStart& p_start) { ambience.Play(p_id, p_start); }
void Audio::StopAmbience(float p_fadeSeconds) { ambience.Stop(p_fadeSeconds); }

// ---- Categories

void Audio::SetVolume(std::string_view p_category, float p_volume) {
    if (const auto category = categories.find(p_category); category != categories.end()) category->second.volume = std::clamp(p_volume, 0.f, 1.f);
}

float Audio::GetVolume(std::string_view p_category) {
    const auto category = categories.find(p_category);
    return category == categories.end() ? 0 : category->second.volume;
}

void Audio::SetMixerVolume(std::string_view p_category, float p_decibels) {
    const auto category = categories.find(p_category);
    if (category != categories.end()) category->second.mixerVolume = p_decibels <= -80 ? 0 : std::pow(10.f, p_decibels / 20);
}

// Loops go on: an engine or a fire alarm would stay silent, since whoever has started it does not start it again.
void Audio::StopCategory(std::string_view p_category) {
    for (const auto& sound : Playback::All())
        if (sound->category == p_category && !sound->loops) sound->Stop();
}

// ---- Once a frame

namespace {

ListenerPose FindEar() {
    const Ref<AudioListener> listener = AudioListener::Current();
    const Ref<Component> where = listener ? Ref<Component>(listener) : Ref<Component>(Camera::Main());
    return where ? ListenerPose{true, where->object().position(), where->object().rotation()} : ListenerPose();
}

float VolumeOf(const std::string& p_category) {
    const auto category = categories.find(p_category);
    return category == categories.end() ? 1 : category->second.volume * category->second.mixerVolume;
}

// Gives the limited voices to the loudest sounds, and only a few of them to sounds of the same clip. Of those that start together only one is
// heard, whatever their variants, unless they loop: the others would add nothing but loudness. The farther a sound has been played, the less it
// counts, so that of a quick series the latest are heard.
void GiveVoices() {
    const ListenerPose ear = FindEar();
    std::vector<std::pair<float, Playback*>> ranking;
    for (const auto& sound : Playback::All()) ranking.emplace_back(sound->isInStep ? 10 : sound->LoudnessAt(ear) * sound->partLeft(), sound.get());
    std::ranges::stable_sort(ranking, [](const auto& p_one, const auto& p_other) { return p_one.first > p_other.first; });

    int count = 0;
    std::map<const AudioClip*, int> alike;
    std::set<std::pair<const void*, double>> begun;
    std::vector<Voice*> beginning;
    for (const auto& [loudness, sound] : ranking) {
        const bool isSilent = loudness < 0.001f;
        if (!isSilent && !sound->isDouble && !sound->loops && !sound->isInStep)
            sound->isDouble = !begun.emplace(sound->clip->origin(), sound->due).second;
        if (isSilent || sound->isDouble || count >= MAX_VOICES || ++alike[sound->clip.get()] > MAX_ALIKE) {
            sound->FallSilent();
            continue;
        }
        ++count;
        if (Voice* voice = sound->Speak(ear, VolumeOf(sound->category))) beginning.push_back(voice);
    }
    if (!beginning.empty()) Voice::Start(beginning);
}

}  // namespace

void Audio::Update() {
    if (Speakers::isLost()) {
        Playback::EndAllVoices();
        Speakers::Close();
    }
    const float seconds = Clock::awakeDelta();  // sounds go on where they were when the device fell asleep
    Speakers::Run(seconds);
    for (const auto& sound : Playback::All()) sound->Advance(seconds);
    std::erase_if(Playback::All(), [](const auto& p_sound) { return p_sound->isOver(); });
    music.Update();
    ambience.Update();
    if (Speakers::isOpen()) GiveVoices();
    Playback::EndSilentVoices();
}

}  // namespace engine
