#pragma once

#include <string_view>

#include "game/pets/PetItems.h"

namespace engine {
class Sound;
}

namespace game {

// Plays the sounds of a pet, on its model.
class PetSFXHandler : public Component {
    EXPOSE(PetSFXHandler, Component, PlaySitSFX, StopSitSFX, PlaySpeakSFX, StopSpeakSFX, PlayEatSFX, StopEatSFX)
public:
    const char* currentWalkSFX = "petsystem_pet_walktrail";

    void PlayWalkTrailSFX(bool p_isGrounded);
    void StopWalkTrailSFX();
    void PlayEmoteSFX(const PetEmoteVO& p_emote);
    void PlayActionSFX(const PetActionVO& p_action);

    // For the events of animation clips, which call them by name.
    void PlaySitSFX() { PlayUnlessPlaying("petsystem_commands_sit"); }
    void StopSitSFX();
    void PlaySpeakSFX() { PlayUnlessPlaying("petsystem_pet_talkative"); }
    void StopSpeakSFX();
    void PlayEatSFX();
    void StopEatSFX();

private:
    Ref<SceneObject> source() const;
    void GoOnWith(const char* p_sound);
    void StopMoveSound();
    void PlayUnlessPlaying(std::string_view p_sound, float p_volume = 1, float p_delay = 0);

    Ref<Sound> moveSound;
};

}  // namespace game
