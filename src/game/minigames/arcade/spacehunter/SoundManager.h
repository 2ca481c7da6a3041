#pragma once

#include <string_view>

#include "game/Engine.h"

namespace game::arcade::spacehunter {

// The game's sounds and music, which follow its own two switches.
class SoundManager {
public:
    static bool IsSoundOff();
    static bool IsMusicOff();
    static void ToggleSound();
    static void ToggleMusic();

    static void PlayOneSound(std::string_view p_name);
    static void PlayButtonSound() { PlayOneSound("dorid_ui_select"); }
    static void PlayStartSound() { PlayOneSound("dorid_pressplay"); }
    static void PlayMusic();  // that of the environment
};

}  // namespace game::arcade::spacehunter
