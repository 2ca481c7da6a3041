#pragma once

#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game::arcade {

// A button that turns the sounds or the music of a game off and on. The device stores the choice. After the game the player's own settings apply
// again, and sounds that those turn off stay off in any case.
class SoundSwitch : public Component {
    EXPOSE(SoundSwitch, Component, key, onValue, isMusic, icon, ToggleSound)
public:
    Signal<bool> MuteStatusChanged;   // carries whether the sounds are muted now
    Signal<bool> MusicStatusChanged;  // carries whether the music is on now

    std::string key;  // the name of the stored setting
    int onValue = 1;  // the value of the setting while the sounds are on; 0 for a setting that means silence
    bool isMusic = false;
    Ref<Sprite> icon;

    bool isOn() const;
    void ToggleSound();

    void OnEnable() override { Apply(); }
    void OnDestroy() override;

private:
    void Apply() const;
};

}  // namespace game::arcade
