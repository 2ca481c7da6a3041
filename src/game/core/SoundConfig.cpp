#include "game/core/SoundConfig.h"

#include "engine/audio/Audio.h"
#include "game/core/StorageManager.h"

namespace game {

void SoundConfig::CheckAudioSettings() {
    const bool isMusicOn = StorageManager::musicOn(), isSoundOn = StorageManager::soundOn();
    constexpr float FULL = 0, SILENT = -80;  // in decibels; games that raise the volume of a category do not change these values
    Audio::SetMixerVolume(MUSIC, isMusicOn ? FULL : SILENT);
    Audio::SetMixerVolume(SFX, isSoundOn ? FULL : SILENT);
    Audio::SetVolume(MUSIC, isMusicOn);
    Audio::SetVolume(AMBIENCE, isMusicOn);
    Audio::SetVolume(SFX, isSoundOn);
}

}  // namespace game
