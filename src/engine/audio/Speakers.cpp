/*
 * Keeps one OpenAL device in variables shared by the whole file: either the machine's output or a
 * loopback that renders into memory. Both ways of opening go through MakeContext. Run, called each
 * frame, then either retries a missing device or renders into the buffer that Take empties. A null
 * device means closed.
 */
#include "engine/audio/Speakers.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>
#include <utility>

#include "engine/audio/Synthesizer.h"
#include "engine/data/Log.h"

namespace engine {

static ALCdevice* device = nullptr;
static std::vector<float> heard;
static bool hidden = false;
static int sessions = 0;
static bool isWanted = false;

// Closes the device and returns false if it cannot be used: some that can be opened cannot play.
static bool MakeContext(std::vector<ALCint> p_wishes = {}) {
    // The closing 0 ends the attribute list, so callers pass only pairs of key and value.
    p_wishes.insert(p_wishes.end(), {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0});  // many sounds at once are turned down, not cut off
    ALCcontext* context = alcCreateContext(device, p_wishes.data());
    ++sessions;
    if (context && alcMakeContextCurrent(context)) return true;
    alcCloseDevice(std::exchange(device, nullptr));
    return false;
}

void Speakers::Open() {
    setenv("ALSOFT_CONF", "assets/Sounds/OpenAL.conf", false);  // overrides the player's files, but not their own ALSOFT_CONF
    device = alcOpenDevice(nullptr);
    // Stays true even when opening fails, which lets Run try again; only the first call can warn,
    // so retries add no log lines.
    const bool isFirst = !std::exchange(isWanted, true);
    if ((!device || !MakeContext()) && isFirst) WriteLog(LogLevel::WARNING, "there is no sound device, and the game plays in silence");
}

void Speakers::OpenHidden() {
    device = alcLoopbackOpenDeviceSOFT(nullptr);
    if (!device || !MakeContext({ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, Samples::RATE,
                                 ALC_HRTF_SOFT, ALC_FALSE}))
        throw std::runtime_error("the sound library cannot render into memory");
    hidden = true;
}

bool Speakers::isOpen() { return device != nullptr; }
bool Speakers::isHidden() { return hidden; }
int Speakers::session() { return sessions; }

bool Speakers::isLost() {
    ALCint isConnected = 1;
    // Without a device the initial 1 stands, so nothing counts as lost.
    if (device && !hidden) alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
    return !isConnected;
}

// The context has to go before its device, which cannot be closed while it still has one.
void Speakers::Close() {
    if (!isOpen()) return;
    ALCcontext* context = alcGetCurrentContext();
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(std::exchange(device, nullptr));
}

// Each failure doubles the pause, because the sound library reports it in the terminal.
static void LookForNext(float p_seconds) {
    constexpr float SHORTEST_PAUSE = 3, LONGEST_PAUSE = 60;  // seconds
    static float pause = SHORTEST_PAUSE, passed = 0;
    if (device) pause = SHORTEST_PAUSE;
    // Time adds up only while a wanted device is missing: the tries come after 3 seconds, then 6,
    // 12, 24, 48 and from there 60.
    if (device || !isWanted || (passed += p_seconds) < pause) return;
    passed = 0;
    pause = std::min(pause * 2, LONGEST_PAUSE);
    Speakers::Open();
}

void Speakers::Run(float p_seconds) {
    if (!hidden) return LookForNext(p_seconds);
    static double due = 0;
    // Carries the fraction of a sample over: at 144 frames a second, 306.25 are due, so about
    // every fourth frame renders 307 instead of 306.
    due += static_cast<double>(p_seconds) * Samples::RATE;
    const auto count = static_cast<std::size_t>(due);
    due -= static_cast<double>(count);
    heard.resize(heard.size() + 2 * count);
    if (count > 0) alcRenderSamplesSOFT(device, &*(heard.end() - static_cast<std::ptrdiff_t>(2 * count)), static_cast<ALCsizei>(count));
}

std::vector<float> Speakers::Take() { return std::exchange(heard, {}); }

}  // namespace engine
