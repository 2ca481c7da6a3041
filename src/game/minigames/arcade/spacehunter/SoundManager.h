#pragma once

#include <string_view>

#include "game/Engine.h"

namespace game::arcade::spacehunter {

// Plays the game's sounds and music, which the game's own two switches turn off.
class SoundManager {
public:
    static bool IsSoundOff();
    static bool IsMusicOff();
    static void ToggleSound();
    static void ToggleMusic();

    static void PlayOneSound(std::string_view p_name);
    static void PlayButtonSound() { PlayOneSound("dorid_ui_select"); }
    static void PlayStartSound() { PlayOneSound("dorid_pressplay"); }
    static void PlayMusic();  // plays the music of the environment
};

}  // namespace game::arcade::spacehunter
