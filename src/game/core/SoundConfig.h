#pragma once

namespace game {

// The categories of the game's sounds, and the player's switches for them. Sounds themselves are played by their ids.
class SoundConfig {
public:
    static constexpr const char *MUSIC = "Music", *SFX = "SFX", *AMBIENCE = "Ambience";

    static void CheckAudioSettings();  // makes the stored switches heard
};

}  // namespace game
