#include "game/ui/TapSound.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/ui/Touches.h"
#include "game/ui/BackKey.h"

namespace game {

REGISTER(TapSound)

void TapSound::OnCreate() {
    TouchArea& area = *object().Get<TouchArea>();
    area.EventRelease.Add(Call<&TapSound::EventRelease>(this));
    area.EventClick.Add(Call<&TapSound::EventClick>(this));
}

void TapSound::EventRelease() { soundsBefore = Audio::sounds().size(); }

void TapSound::EventClick() {
    if (Audio::sounds().size() == soundsBefore) Audio::Play(object().Get<BackKey>() ? "ui_exit" : sound);
}

}  // namespace game
