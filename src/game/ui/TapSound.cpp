/*
 * Decides at a click whether the button needs a sound of its own. The number of effects in the
 * audio list is taken at release and compared at the click, so the release handler has to run
 * first.
 */
#include "game/ui/TapSound.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/ui/Touches.h"
#include "game/core/SoundConfig.h"
#include "game/ui/BackKey.h"

namespace game {

REGISTER(TapSound)

void TapSound::OnCreate() {
    TouchArea& area = *object().Get<TouchArea>();
    area.EventRelease.Add(Call<&TapSound::EventRelease>(this));
    area.EventClick.Add(Call<&TapSound::EventClick>(this));
}

// Music, which many panels change, does not count.
static std::ptrdiff_t CountEffects() {
    return std::ranges::count_if(Audio::sounds(), [](const Ref<Sound>& p_sound) { return p_sound->category == SoundConfig::SFX; });
}

void TapSound::EventRelease() { soundsBefore = CountEffects(); }

void TapSound::EventClick() {
    // If there were 2 effects at release and there are 3 now, this click is already heard.
    if (CountEffects() != soundsBefore) return;
    const Ref<BackKey> back = object().Get<BackKey>();
    Audio::Play(back && back->enabled ? backSound : sound);
}

}  // namespace game
