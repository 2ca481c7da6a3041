/*
 * Chooses the sounds of a swimmer from depth, input power and, for the local player, the turning
 * axis. Each update handles turning, then depth, then strokes or treading, as the last two rely on
 * the depth just read. The sounds are held in fields, so a running one is neither started twice
 * nor left behind when the state ends.
 */
#include "game/progression/ambience/SwimBehaviour.h"

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/PlayerDataController.h"
#include "game/world/player/WorldCharacterController.h"

namespace game {

REGISTER(SwimBehaviour)
REGISTER(SwimDiveBehaviour)

namespace {

constexpr float FADE_SECONDS = 0.5f;
constexpr float STROKING_POWER = 0.5f;  // the least "inputPower" of the animator for strokes

bool IsPlaying(const Ref<Sound>& p_sound) { return p_sound && p_sound->isPlaying; }

void KeepPlaying(Ref<Sound>& p_sound, std::string_view p_id, SceneObject& p_source) {
    // Called in each update, this starts a sound again only after it has ended, which makes short
    // clips continuous.
    if (!IsPlaying(p_sound)) p_sound = Audio::Play(p_id, &p_source);
}

void StopSound(const Ref<Sound>& p_sound, float p_fadeSeconds = 0) {
    if (IsPlaying(p_sound)) p_sound->Stop(p_fadeSeconds);
}

}  // namespace

void SwimBehaviour::OnStateEnter(Animator& p_animator, const StateInfo&, int) {
    characterLocomotion = p_animator.object().GetInParents<CharacterLocomotion>();
    worldCharacterController = p_animator.object().GetInParents<WorldCharacterController>();
    // With the threshold at -0.5, entering at -0.8 is a dive, while entering at -0.2 is silent.
    if (characterLocomotion && worldCharacterController && characterLocomotion->waterDeep < threshold && worldCharacterController->isShowing())
        Audio::Play("swim_player_dive", &p_animator.object());
}

void SwimBehaviour::OnStateUpdate(Animator& p_animator, const StateInfo&, int) {
    if (!characterLocomotion || !characterLocomotion->isInWater) return;
    SceneObject& swimmer = p_animator.object();
    PlayTurnSounds(swimmer);
    UpdateDepth(swimmer);
    if (p_animator.GetFloat("inputPower") >= STROKING_POWER) PlayStrokes(swimmer);
    else PlayTreading(swimmer);
}

// Plays the sounds of turning. The input axis only belongs to the local player.
void SwimBehaviour::PlayTurnSounds(SceneObject& p_swimmer) {
    const Ref<PlayerDataController> player = p_swimmer.GetInParents<PlayerDataController>();
    // Strokes drown out turning, so no turn sound starts while either kind is playing.
    if (!player || !player->isMe() || IsPlaying(underwaterStrokes) || IsPlaying(surfaceStrokes)) return;
    const float axis = Input::Axis("Horizontal");
    if (axis != 0) KeepPlaying(turn, axis > 0 ? "swim_player_moveright" : "swim_player_moveleft", p_swimmer);
}

void SwimBehaviour::UpdateDepth(SceneObject& p_swimmer) {
    // Compares the last reading with the new one, so it must come before waterDeep is overwritten.
    // With surface at 0.1, going from 0 to 0.15 is a breach, and staying at 0.15 is not another.
    const bool isBreaching = waterDeep < surface && characterLocomotion->waterDeep >= surface;
    if (isBreaching && !IsPlaying(treading)) KeepPlaying(breach, "swim_player_breachsurface", p_swimmer);
    waterDeep = characterLocomotion->waterDeep;
    isUnderwater = characterLocomotion->isUnderWater;
    if (isUnderwater) StopSound(breach, FADE_SECONDS);
}

void SwimBehaviour::PlayStrokes(SceneObject& p_swimmer) {
    StopSound(treading);
    if (isUnderwater) KeepPlaying(underwaterStrokes, "diving_swim_underwater", p_swimmer);
    else KeepPlaying(surfaceStrokes, "diving_swim_surface", p_swimmer);
    // The other kind of stroke fades out under the new one when the swimmer crosses the surface.
    StopSound(isUnderwater ? surfaceStrokes : underwaterStrokes, FADE_SECONDS);
}

void SwimBehaviour::PlayTreading(SceneObject& p_swimmer) {
    // Treading only starts below the surface height; one already playing is left to finish.
    if (waterDeep < surface) KeepPlaying(treading, "diving_swim_treading", p_swimmer);
    StopSound(underwaterStrokes);
    StopSound(surfaceStrokes);
}

void SwimBehaviour::OnStateExit(Animator&, const StateInfo&, int) {
    // The turn sound is not in this list and plays to its end.
    for (const Ref<Sound>& sound : {surfaceStrokes, underwaterStrokes, treading, breach}) StopSound(sound, FADE_SECONDS);
}

void SwimDiveBehaviour::OnStateEnter(Animator& p_animator, const StateInfo&, int) { Audio::Play("diving_jump", &p_animator.object()); }

}  // namespace game
