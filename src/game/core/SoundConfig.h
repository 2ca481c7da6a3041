#pragma once

namespace game {

// The mixer categories of the game's sounds, and the player's settings for them. Sounds are played by their ids.
class SoundConfig {
public:
    static constexpr const char *MUSIC = "Music", *SFX = "SFX", *AMBIENCE = "Ambience";

    static void CheckAudioSettings();  // applies the stored settings
};

}  // namespace game
