#include "game/progression/ambience/WorldAmbienceController.h"

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"
#include "game/data/WorldRoomManager.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(AmbienceAudioData)
REGISTER(WorldAmbienceController)

static constexpr std::string_view ABOVE_WATER_LOOP = "swim_ambience_abovewater", UNDER_WATER_LOOP = "swim_ambience_underwater";

void WorldAmbienceController::PlayAudio() {
    if (isInRestaurantGame()) return PlayRestaurantSounds();
    const AudioData* config = WorldRoomManager::currentRoom ? FindConfig(*WorldRoomManager::currentRoom) : nullptr;
    if (!config) return;
    audioData = *config;
    if (audioData.ambienceId == ABOVE_WATER_LOOP || audioData.ambienceId == UNDER_WATER_LOOP) return;  // OnFrame picks between them
    Audio::PlayAmbience(audioData.ambienceId);
    StartRoutine(PlayIncidentalSounds());
}

// The restaurant games have scenes of their own, whose first entry names the restaurant. Players may come to them from any realm.
bool WorldAmbienceController::isInRestaurantGame() const {
    return !configList.empty() && (configList.front().roomId == "InteriorPizzaPlace" || configList.front().roomId == "InteriorSushiPlace");
}

// Starts the incidental sounds of a restaurant game, which starts its ambience loops itself.
void WorldAmbienceController::PlayRestaurantSounds() {
    audioData = configList.front();
    StartRoutine(PlayIncidentalSounds());
}

// Plays random incidental sounds. At most one is chosen per frame, so that a list of sounds that cannot play does not hang the game.
Routine WorldAmbienceController::PlayIncidentalSounds() {
    while (!audioData.sfxId.empty()) {
        if (!incidental || !incidental->isPlaying) {
            const std::string& id = Random::Of(audioData.sfxId);
            incidental = Audio::Play(id, {.volume = Random::Float(VOL_MIN, VOL_MAX), .delay = Random::Float(WAIT_MIN, WAIT_MAX)});
        }
        co_await NextFrame();
    }
}

// Switches between the loops above and under water. At a depth of 0 the swimmer floats, with the head above the water.
void WorldAmbienceController::OnFrame() {
    const Ref<WorldController> world = WorldController::instance;
    if (!world || !world->isReady || !oceanRealm || WorldRoomManager::currentRoom != oceanRealm) return;
    const Ref<WorldPlayerController> player = world->mainPlayer();
    if (!player || !player->isShowing()) return;
    const std::string_view wanted = player->locomotion()->waterDeep >= 0 ? ABOVE_WATER_LOOP : UNDER_WATER_LOOP;
    if (!Audio::IsPlaying(wanted)) Audio::PlayAmbience(wanted);
}

// Stops the sounds, which would outlive the scene.
void WorldAmbienceController::OnDestroy() {
    WorldSfxController::OnDestroy();
    StopRoutines();
    if (incidental) incidental->Stop(0.5f);
    if (Audio::IsPlaying(audioData.ambienceId) || Audio::IsPlaying(UNDER_WATER_LOOP)) Audio::StopAmbience();
}

}  // namespace game
