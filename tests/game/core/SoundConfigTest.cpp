/*
 * Checks that switching the music off silences the ambience as well, while the sound effects stay
 * at volume 1; the stored switch is applied by CheckAudioSettings.
 */
#include "game/core/SoundConfig.h"

#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "game/core/StorageManager.h"
#include "support/DataFolder.h"

namespace game::sound_config_test {

TEST(SoundConfigTest, TheSwitchForMusicIsForTheSurroundingsToo) {
    const DataFolder folder;
    StorageManager::SetMusicOn(false);
    SoundConfig::CheckAudioSettings();
    EXPECT_EQ(Audio::GetVolume(SoundConfig::MUSIC) + Audio::GetVolume(SoundConfig::AMBIENCE), 0);
    EXPECT_EQ(Audio::GetVolume(SoundConfig::SFX), 1);
}

}  // namespace game::sound_config_test
