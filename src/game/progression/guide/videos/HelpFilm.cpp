/*
 * Plays a list of scenes as one film, rendered by its own camera into a texture. The time, moved
 * on by OnFrame or set by Seek, decides which scene is active.
 */
#include "game/progression/guide/videos/HelpFilm.h"

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/render/Texture.h"

namespace game {

REGISTER(HelpScene)
REGISTER(HelpFilm)

Shared<Texture> HelpFilm::OpenCamera(const Vector2& p_size) {
    camera->target = std::make_shared<Texture>(Image(static_cast<int>(p_size.x), static_cast<int>(p_size.y)));
    camera->enabled = true;
    return camera->target;
}

float HelpFilm::length() const {
    float seconds = 0;
    for (const Ref<HelpScene>& scene : scenes) seconds += scene->seconds;
    return seconds;
}

void HelpFilm::Seek(float p_progress) {
    time = p_progress * length();
    ShowScene();
}

void HelpFilm::OnFrame() {
    if (!isPaused) time += Clock::awakeDelta();  // the film waits while the device sleeps
    ShowScene();
}

void HelpFilm::ShowScene() {
    Ref<HelpScene> due;
    float start = 0;
    for (const Ref<HelpScene>& scene : scenes) {
        // The latest scene to have started wins: with three scenes of 6 seconds, a time of 7 has
        // passed the starts 0 and 6 but not 12, so the second is due. After the end, the last one
        // stays.
        if (start <= time) due = scene;
        start += scene->seconds;
    }
    // This runs every frame, so without the check the sound would restart each time.
    if (due == shown) return;
    shown = due;
    for (const Ref<HelpScene>& scene : scenes) scene->object().SetActive(scene == shown);
    voice = Audio::Play("oru_dialogue_caption");  // without a place, as the set is far from the player's ears
}

void HelpFilm::OnDestroy() {
    if (voice) voice->Stop();
}

}  // namespace game
