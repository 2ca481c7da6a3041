/*
 * Plays sound through one OpenAL source, either from a whole buffer set once or from a queue that
 * Write extends. A whole buffer stays with whoever made it, while queued ones belong to the voice,
 * which deletes them once played. For a queue, passed and end follow the stream, so that time can
 * give a position although played buffers are gone.
 */
#include "engine/audio/Voice.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alext.h>
#include <AL/efx.h>

#include <algorithm>

#include "engine/audio/Speakers.h"

namespace engine {

Voice::Voice() {
    alGenSources(1, &source);
    alGenFilters(1, &filter);
    alFilteri(filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(source, AL_ROLLOFF_FACTOR, 0);  // Playback computes the attenuation by distance
    alSourcef(source, AL_SOURCE_RADIUS, 3);   // a close sound is not heard from one side alone
    alSourcei(source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
}

Voice::~Voice() {
    if (!Speakers::isOpen()) return;
    // Stopping marks all queued buffers as played, so that the next call can delete every one of
    // them.
    alSourceStop(source);
    UnqueuePlayed();
    alDeleteSources(1, &source);
    alDeleteFilters(1, &filter);
}

unsigned Voice::MakeBuffer(const Samples& p_samples) {
    unsigned buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, p_samples.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, p_samples.values.data(),
                 static_cast<ALsizei>(p_samples.values.size() * sizeof(p_samples.values[0])), Samples::RATE);
    return buffer;
}

void Voice::DeleteBuffer(unsigned p_buffer) {
    if (Speakers::isOpen()) alDeleteBuffers(1, &p_buffer);
}

void Voice::SetBuffer(unsigned p_buffer, float p_length, bool p_loops, float p_time) {
    end = p_length;
    alSourcei(source, AL_BUFFER, static_cast<ALint>(p_buffer));
    alSourcei(source, AL_LOOPING, p_loops);
    const int start = static_cast<int>(p_time * Samples::RATE);
    alSourcei(source, AL_SAMPLE_OFFSET, p_loops ? std::max(start, 1) : start);  // a loop would click: OpenAL fades in only from sample 1 on
}

void Voice::Write(const Samples& p_samples) {
    // A source that ran out of samples stays stopped when more are queued, so it has to be started
    // again below.
    const bool hasRunDry = started && hasStopped();
    // Has to come before queueing: on a stopped source the new buffer would count as played too
    // and be deleted unheard.
    UnqueuePlayed();
    const unsigned buffer = MakeBuffer(p_samples);
    alSourceQueueBuffers(source, 1, &buffer);
    end += p_samples.seconds();
    if (hasRunDry) alSourcePlay(source);
}

bool Voice::hasStopped() const {
    ALint state = AL_PLAYING;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    return state == AL_STOPPED;
}

void Voice::UnqueuePlayed() {
    ALint count = 0, type = 0;
    alGetSourcei(source, AL_SOURCE_TYPE, &type);
    // A whole buffer is not queued and may not be deleted here.
    if (type != AL_STREAMING) return;
    for (alGetSourcei(source, AL_BUFFERS_PROCESSED, &count); count > 0; --count) {
        unsigned buffer = 0;
        ALint size = 0, channels = 1;
        alSourceUnqueueBuffers(source, 1, &buffer);
        alGetBufferi(buffer, AL_SIZE, &size);
        alGetBufferi(buffer, AL_CHANNELS, &channels);
        alDeleteBuffers(1, &buffer);
        // Samples have two bytes: 176400 bytes in stereo are 44100 per channel, so passed grows by
        // 1 second. This makes up for the source's offset, which counts from the first buffer
        // still queued.
        passed += static_cast<float>(size / channels / 2) / Samples::RATE;
    }
}

void Voice::Tune(float p_volume, float p_pitch, float p_clarity, const Vector3& p_place) {
    alSourcef(source, AL_GAIN, p_volume);
    alSourcef(source, AL_PITCH, std::max(p_pitch, 0.01f));
    // OpenAL's z axis points backwards, hence the sign.
    alSource3f(source, AL_POSITION, p_place.x, p_place.y, -p_place.z);
    alFilterf(filter, AL_LOWPASS_GAINHF, p_clarity);
    // The source copies the filter's settings when it is attached, so each change needs attaching
    // again.
    alSourcei(source, AL_DIRECT_FILTER, static_cast<ALint>(filter));
}

bool Voice::Mute() {
    // Pause clears started, so a paused voice returns false as well.
    if (!Speakers::isOpen() || !started || hasStopped()) return false;
    alSourcef(source, AL_GAIN, 0);
    return true;
}

void Voice::Start(const std::vector<Voice*>& p_voices) {
    std::vector<unsigned> sources;
    for (Voice* voice : p_voices) {
        sources.push_back(voice->source);
        voice->started = true;
    }
    alSourcePlayv(static_cast<ALsizei>(sources.size()), sources.data());
}

void Voice::Pause() {
    alSourcePause(source);
    started = false;
}

float Voice::time() const {
    // A stopped source reports offset 0, which would throw the position back to the beginning.
    if (hasStopped()) return end;
    ALdouble offsetAndLatency[2] = {0, 0};
    alGetSourcedvSOFT(source, AL_SEC_OFFSET_LATENCY_SOFT, offsetAndLatency);
    // With 2 seconds passed, an offset of 0.5 and a latency of 0.05, the listener hears 2.45.
    return passed + static_cast<float>(offsetAndLatency[0] - offsetAndLatency[1]);
}

}  // namespace engine
