/*
 * Plays a help video from a stream or from the built-in film, behind one set of controls. Play
 * opens the stream if there is an address and otherwise the film; OnFrame changes to the film if
 * the stream is no longer playing while it is still being opened. Once a film exists, pausing,
 * seeking and progress go to it instead of the stream.
 */
#include "game/progression/guide/videos/HelpVideoSource.h"

#include "engine/data/Pattern.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/progression/guide/videos/VideoConfig.h"

namespace game {

REGISTER(HelpVideoSource)

void HelpVideoSource::Play(const std::string& p_videoID) {
    videoID = p_videoID;
    if (VideoConfig::streamAddress.empty()) return PlayFilm();
    isOpening = true;
    stream->address = Pattern("\\{id\\}").Replace(VideoConfig::streamAddress, videoID);
    stream->bearerToken = token.value_or("");
    stream->EventStarted.Add(Call<&HelpVideoSource::OnStreamStarted>(this));
    stream->Play();
}

void HelpVideoSource::OnStreamStarted() {
    isOpening = false;
    screen->texture = stream->texture;
    // Applies a pause that was requested while the stream was still opening.
    stream->Pause(paused);
    EventVideoStarted();
}

void HelpVideoSource::OnFrame() {
    if (isOpening && !stream->isPlaying()) PlayFilm();
}

void HelpVideoSource::PlayFilm() {
    isOpening = false;
    const std::string path = VideoConfig::GetFilmPath(videoID);
    // Without a film nothing is left to play: isPlaying() turns false, which makes VideoPlayerItem
    // close itself.
    if (path.empty()) return;
    film = Templates::Instantiate<HelpFilm>(path, screen->object());
    film->isPaused = paused;
    screen->texture = film->OpenCamera(screen->size);
    EventVideoStarted();
}

void HelpVideoSource::Pause(bool p_isPaused) {
    paused = p_isPaused;
    if (film) film->isPaused = paused;
    else stream->Pause(paused);
}

void HelpVideoSource::Seek(float p_progress) {
    Pause(false);
    if (film) film->Seek(p_progress);
    else stream->Seek(p_progress);
}

void HelpVideoSource::Stop() {
    isOpening = false;
    stream->Stop();
    if (film) film->object().Destroy();
}

}  // namespace game
