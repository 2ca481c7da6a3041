/*
 * Plays a video by running a VideoDecoder in a background task and using up its output frame by
 * frame. PlayFrom opens a new decoder and sound stream, OnFrame moves decoded sound into that
 * stream, takes the playback time from it and shows the picture due then, and Stop drops the
 * decoder and resets the state. The pointer film also identifies the current playback, so that a
 * failure arriving late can tell that it is outdated.
 */
#include "engine/video/VideoPlayer.h"

#include "engine/object/Background.h"
#include "engine/object/Register.h"
#include "engine/video/VideoDecoder.h"

namespace engine {

REGISTER(VideoPlayer)

void VideoPlayer::OnCreate() {
    source = &object().Add<AudioSource>();
    source->isEverywhere = true;
    source->isInStep = true;  // in a pause, other sounds would lose their voice, and with it what is streamed ahead
}

void VideoPlayer::OnEnable() {
    if (playsAtStart) Play();
}

void VideoPlayer::PlayFrom(float p_seconds) {
    Stop();
    start = p_seconds;
    film = std::make_shared<VideoDecoder>();
    source->clip = sound = std::make_shared<AudioStream>();
    // The task shares ownership of the decoder and has its own copies of the address and token, so
    // Stop can clear film while Read is still returning.
    const auto decode = [opened = film, from = address, token = bearerToken, p_seconds,
                         self = Ref<VideoPlayer>(this)](const std::stop_token& p_stop) -> Background::Result {
        const std::stop_callback end(p_stop, [&opened] { opened->Stop(); });
        try {
            opened->Read(from, token, p_seconds);
            return nullptr;
        } catch (const DataError& error) {
            return [opened, self, message = Text(from, ": ", error.what())] {
                if (!self || self->film != opened) return;  // after Stop, opening fails as well
                self->Stop();
                throw std::runtime_error(message);
            };
        }
    };
    Background::Run(decode, Background::Kind::STREAM);
}

void VideoPlayer::Pause(bool p_isPaused) {
    if (!texture || isPaused == p_isPaused) return;
    isPaused = p_isPaused;
    source->Pause(isPaused);
}

// A fraction of 0.25 in a video of 200 seconds opens it again at 50. The length is read before
// PlayFrom drops the decoder that knows it.
void VideoPlayer::Seek(float p_progress) {
    if (film && film->length() > 0) PlayFrom(p_progress * film->length());
}

void VideoPlayer::Stop() {
    if (film) film->Stop();
    film = nullptr;
    if (source) source->Stop();
    texture = nullptr;
    start = time = 0;
    isPaused = false;
}

float VideoPlayer::progress() const {
    const float length = film ? film->length() : 0;
    return length > 0 ? std::min((start + time) / length, 1.f) : 0;
}

void VideoPlayer::OnFrame() {
    if (!film || isPaused) return;
    source->volume = volume;
    constexpr float AHEAD = 10;  // seconds of sound to write ahead
    // With playback at 20 seconds, no more sound is taken once 30 seconds have been written.
    if (sound->written() < source->time() + AHEAD)
        for (Samples& samples : film->TakeSound()) sound->Write(std::move(samples));
    // Pictures are synchronised with the sound as long as there is any, and wait while the video is buffering.
    if (source->time() < sound->written()) time = source->time();
    else if (texture && film->isReady()) time += Clock::awakeDelta();

    if (const std::optional<Image> picture = film->TakePicture(time)) Show(*picture);
    // Show may have raised EventStarted, and a listener may have called Stop, so film is checked
    // again. The last picture stays until the length is reached.
    if (film && film->isOver() && (!texture || start + time >= film->length())) Stop();
}

void VideoPlayer::Show(const Image& p_picture) {
    if (texture) return texture->Write(0, 0, p_picture);
    texture = std::make_shared<Texture>(p_picture);
    // The sound starts only with the first picture, so that neither runs ahead of the other while
    // the video opens.
    source->Play();
    EventStarted();
}

}  // namespace engine
