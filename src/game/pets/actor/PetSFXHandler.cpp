#include "game/pets/actor/PetSFXHandler.h"

#include <map>
#include <optional>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/PetController.h"

namespace game {

REGISTER(PetSFXHandler)

static constexpr const char *WALKING = "petsystem_pet_walktrail", *FLYING = "drone_movement", *HOVERING = "drone_idle";
static constexpr float WALKING_VOLUME = 0.3f;

void PetSFXHandler::PlayUnlessPlaying(std::string_view p_sound, float p_volume, float p_delay) {
    if (!Audio::IsPlaying(p_sound)) Audio::Play(p_sound, {.source = &object(), .volume = p_volume, .delay = p_delay});
}

void PetSFXHandler::StopSitSFX() { Audio::StopAll("petsystem_commands_sit"); }
void PetSFXHandler::StopSpeakSFX() { Audio::StopAll("petsystem_pet_talkative"); }
void PetSFXHandler::PlayEatSFX() { Audio::Play("petsystem_pet_eat", &object()); }
void PetSFXHandler::StopEatSFX() { Audio::StopAll("petsystem_pet_eat"); }

// ---- Walking

static std::optional<PetType> TypeOfPlayersPet() {
    const Ref<PetController> pet = PetManager::currentPlayerPet;
    if (!pet || !pet->petData || !pet->petData->Pet) return std::nullopt;
    return pet->petData->Pet->petType;
}

// Starts a movement sound again when it has ended. Each pet stops only the sound that it has started itself.
void PetSFXHandler::GoOnWith(const char* p_sound) {
    if (Audio::IsPlaying(p_sound)) return;
    if (moveSound) moveSound->Stop();
    moveSound = Audio::Play(p_sound, {.source = &object(), .volume = WALKING_VOLUME});
}

void PetSFXHandler::PlayWalkTrailSFX(bool p_isGrounded) {
    const std::optional<PetType> type = TypeOfPlayersPet();
    currentWalkSFX = type == PetType::DRONE ? FLYING : WALKING;
    if (type && (p_isGrounded || type == PetType::DRONE)) GoOnWith(currentWalkSFX);
}

void PetSFXHandler::StopWalkTrailSFX() {
    if (TypeOfPlayersPet() == PetType::DRONE) GoOnWith(HOVERING);
    else if (moveSound) moveSound->Stop();
}

// ---- Feelings and commands

void PetSFXHandler::PlayEmoteSFX(const PetEmoteVO& p_emote) {
    constexpr float REACTION_DELAY = 1.5f;
    const std::optional<bool> isHappy = IsHappy(p_emote.type);
    if (!isHappy) return;
    if (p_emote.petType == PetType::DRONE) {
        Audio::Play(*isHappy ? "drone_happy" : "drone_sad");
        return;
    }
    Audio::Play(*isHappy ? "petsystem_pet_happy" : "petsystem_pet_sad");
    PlayUnlessPlaying(*isHappy ? "petsystem_useitem_goodreaction" : "petsystem_useitem_badreaction", 1, REACTION_DELAY);
}

void PetSFXHandler::PlayActionSFX(const PetActionVO& p_action) {
    static const std::map<std::string_view, std::string_view> SOUNDS{
        {"DroneActionRollOver", "drone_roll"},       {"DroneActionGuard", "drone_onguard"},
        {"DroneActionMakeNoise", "drone_beep"},      {"DroneActionSleep", "drone_sleep"},
        {"PetActionFetch", "petsystem_pet_playful"}, {"PetActionRollOver", "petsystem_pet_playful"},
        {"PetActionGuard", "petsystem_pet_warn"},    {"PetActionMakeNoise", "petsystem_pet_talkative"},
    };
    if (const auto sound = SOUNDS.find(p_action.id); sound != SOUNDS.end()) Audio::Play(sound->second);
}

}  // namespace game
