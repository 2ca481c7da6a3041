/*
 * Plays sounds and music after asking two stored switches, where 1 is on and 0 is off. The class
 * holds no copy of them: each call asks the stored number anew, so a change counts from the next
 * call on.
 */
#include "game/minigames/arcade/spacehunter/SoundManager.h"

#include "engine/audio/Audio.h"
#include "engine/data/EnumTable.h"
#include "game/minigames/arcade/common/StoredNumber.h"
#include "game/minigames/arcade/spacehunter/GroundController.h"

namespace game::arcade::spacehunter {

static StoredNumber soundSwitch() { return {.key = "SOUND_KEY", .byDefault = 1, .most = 1}; }
static StoredNumber musicSwitch() { return {.key = "MUSIC_KEY", .byDefault = 1, .most = 1}; }

bool SoundManager::IsSoundOff() { return soundSwitch().Get() == 0; }
bool SoundManager::IsMusicOff() { return musicSwitch().Get() == 0; }
void SoundManager::ToggleSound() { soundSwitch().Set(IsSoundOff() ? 1 : 0); }

void SoundManager::ToggleMusic() {
    musicSwitch().Set(IsMusicOff() ? 1 : 0);
    // The new value must be stored before this call, because PlayMusic reads the switch to choose
    // between stopping and starting.
    PlayMusic();
}

void SoundManager::PlayOneSound(std::string_view p_name) {
    if (!IsSoundOff()) Audio::Play(p_name);
}

void SoundManager::PlayMusic() {
    // The names are in the order of EnvironmentType.
    static constexpr EnumTable<EnvironmentType, std::string_view> MUSIC({"background_Forest", "background_Hill", "background_City"});
    const std::string_view music = MUSIC[GroundController::environmentType];
    // A track that is already playing is left alone, so screens can call this when they start
    // without restarting it.
    if (IsMusicOff()) Audio::StopMusic();
    else if (Audio::currentMusic() != music) Audio::PlayMusic(music);
}

}  // namespace game::arcade::spacehunter
