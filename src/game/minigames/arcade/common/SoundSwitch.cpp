/*
 * Switches the game's sounds or music through a stored setting and applies the result to the
 * volume and the icon. Destroying the switch hands the volumes back to SoundConfig.
 */
#include "game/minigames/arcade/common/SoundSwitch.h"

#include "engine/audio/Audio.h"
#include "engine/data/StoredSettings.h"
#include "engine/object/Register.h"
#include "game/core/SoundConfig.h"
#include "game/core/StorageManager.h"

namespace game::arcade {

REGISTER(SoundSwitch)

bool SoundSwitch::isOn() const { return StoredSettings::GetInt(key, onValue) != 1 - onValue; }

void SoundSwitch::ToggleSound() {
    // Writes the opposite of the current state: with onValue 0, sounds that are on store 1. Apply
    // then reads this value back.
    StoredSettings::Set(key, isOn() ? 1 - onValue : onValue);
    Apply();
    if (isMusic) MusicStatusChanged(isOn());
    else MuteStatusChanged(!isOn());
}

void SoundSwitch::Apply() const {
    const bool isAllowed = isMusic ? StorageManager::musicOn() : StorageManager::soundOn();
    Audio::SetVolume(isMusic ? SoundConfig::MUSIC : SoundConfig::SFX, isOn() && isAllowed);
    if (icon) icon->spriteName = isMusic ? (isOn() ? "music-note" : "music-note-off") : (isOn() ? "volume-high" : "volume-off");
}

void SoundSwitch::OnDestroy() { SoundConfig::CheckAudioSettings(); }

}  // namespace game::arcade
