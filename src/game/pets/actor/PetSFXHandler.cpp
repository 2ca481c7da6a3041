/*
 * Plays a pet's movement, mood and command sounds by name. The movement calls may come in every
 * frame, since GoOnWith leaves a running sound alone and otherwise replaces the one held in
 * moveSound. Which movement sound is used depends on the local player's pet, while moods go by the
 * pet type in the emote and commands by the action's id.
 */
#include "game/pets/actor/PetSFXHandler.h"

#include <map>
#include <optional>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/LayerHelper.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/PetController.h"

namespace game {

REGISTER(PetSFXHandler)

static constexpr const char *WALKING = "petsystem_pet_walktrail", *FLYING = "drone_movement", *HOVERING = "drone_idle";
static constexpr float WALKING_VOLUME = 0.3f;

void PetSFXHandler::PlayUnlessPlaying(std::string_view p_sound, float p_volume, float p_delay) {
    // The check goes by name alone, so the same sound started by another pet also prevents this
    // one.
    if (!Audio::IsPlaying(p_sound)) Audio::Play(p_sound, {.source = source(), .volume = p_volume, .delay = p_delay});
}

void PetSFXHandler::StopSitSFX() { Audio::StopAll("petsystem_commands_sit"); }
void PetSFXHandler::StopSpeakSFX() { Audio::StopAll("petsystem_pet_talkative"); }
void PetSFXHandler::PlayEatSFX() { Audio::Play("petsystem_pet_eat", &object()); }
void PetSFXHandler::StopEatSFX() { Audio::StopAll("petsystem_pet_eat"); }

// ---- Walking

// The local player's pet decides how all pets sound. Without one they are silent.
static std::optional<PetType> TypeOfOwnPet() {
    const Ref<PetController> pet = PetManager::currentPlayerPet;
    return pet && pet->petData && pet->petData->Pet ? std::optional(pet->petData->Pet->petType) : std::nullopt;
}

// Starts a movement sound, also again when it has ended. Only one pet at a time is heard with it.
void PetSFXHandler::GoOnWith(const char* p_sound) {
    // Comparing the id lets a drone change between hovering and flying, as a different sound does
    // not count as going on.
    if (moveSound && moveSound->isPlaying && moveSound->id == p_sound) return;
    StopMoveSound();
    // If another pet is already heard, moveSound stays empty, and a later call tries again.
    if (!Audio::IsPlaying(p_sound)) moveSound = Audio::Play(p_sound, {.source = &object(), .volume = WALKING_VOLUME});
}

void PetSFXHandler::StopMoveSound() {
    if (moveSound) moveSound->Stop();
    moveSound = nullptr;
}

void PetSFXHandler::PlayWalkTrailSFX(bool p_isGrounded) {
    const std::optional<PetType> type = TypeOfOwnPet();
    currentWalkSFX = type == PetType::DRONE ? FLYING : WALKING;
    // A walking pet off the ground reaches neither branch: a sound already playing runs on, but no
    // new one starts.
    if (!type) StopMoveSound();
    else if (type == PetType::DRONE || p_isGrounded) GoOnWith(currentWalkSFX);
}

void PetSFXHandler::StopWalkTrailSFX() {
    // A drone that stands still is not silent but changes to its hovering sound.
    if (TypeOfOwnPet() == PetType::DRONE) GoOnWith(HOVERING);
    else StopMoveSound();
}

// ---- Feelings and commands

// The pet that a panel shows is heard without a place.
Ref<SceneObject> PetSFXHandler::source() const { return object().layer == LayerHelper::LAYER_UI ? nullptr : &object(); }

void PetSFXHandler::PlayEmoteSFX(const PetEmoteVO& p_emote) {
    constexpr float REACTION_DELAY = 1.5f;
    const std::optional<bool> isHappy = IsHappy(p_emote.type);
    // Emotes that are neither happy nor sad have no sound.
    if (!isHappy) return;
    if (p_emote.petType == PetType::DRONE) {
        Audio::Play(*isHappy ? "drone_happy" : "drone_sad", source());
        return;
    }
    Audio::Play(*isHappy ? "petsystem_pet_happy" : "petsystem_pet_sad", source());
    // Follows the pet's own voice after a pause; drones have returned before this.
    PlayUnlessPlaying(*isHappy ? "petsystem_useitem_goodreaction" : "petsystem_useitem_badreaction", 1, REACTION_DELAY);
}

void PetSFXHandler::PlayActionSFX(const PetActionVO& p_action) {
    static const std::map<std::string_view, std::string_view> SOUNDS{
        {"DroneActionRollOver", "drone_roll"},       {"DroneActionGuard", "drone_onguard"},
        {"DroneActionMakeNoise", "drone_beep"},      {"DroneActionSleep", "drone_sleep"},
        {"PetActionFetch", "petsystem_pet_playful"}, {"PetActionRollOver", "petsystem_pet_playful"},
        {"PetActionGuard", "petsystem_pet_warn"},    {"PetActionMakeNoise", "petsystem_pet_talkative"},
    };
    const auto sound = SOUNDS.find(p_action.id);
    // Actions missing from the table stay silent.
    if (sound == SOUNDS.end()) return;
    const Ref<PetController> pet = object().GetInParents<PetController>();
    const bool isOthers = pet && pet->petData && !pet->isMe();  // heard only near by
    // The player's own pet, or one without a controller or data, is heard without a place.
    Audio::Play(sound->second, isOthers ? Ref<SceneObject>(&object()) : nullptr);
}

}  // namespace game
