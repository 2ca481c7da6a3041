#pragma once

#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game::arcade {

// A button that turns the sounds or the music of a game off and on. The device remembers it; after the game the player's own settings count again,
// and what those have turned off stays off in any case.
class SoundSwitch : public Component {
    EXPOSE(SoundSwitch, Component, key, onValue, isMusic, icon, ToggleSound)
public:
    Signal<bool> MuteStatusChanged;   // of the sounds: whether they are silent now
    Signal<bool> MusicStatusChanged;  // whether it is on now

    std::string key;  // of the stored setting
    int onValue = 1;  // that it has while they are on; 0 for a setting that means silence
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
