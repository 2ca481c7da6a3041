#pragma once

#include <vector>

#include "engine/audio/Synthesizer.h"
#include "engine/maths/Vector.h"

namespace engine {

// One of the limited number of OpenAL sources. Voices exist only while the speakers are open.
class Voice {
public:
    Voice();
    ~Voice();

    static unsigned MakeBuffer(const Samples& p_samples);
    static void DeleteBuffer(unsigned p_buffer);

    void SetBuffer(unsigned p_buffer, float p_length, bool p_loops, float p_time);  // the length and the start position are in seconds
    void SetStart(float p_time) { passed = end = p_time; }                          // streaming: the position of the first sample
    void Write(const Samples& p_samples);                                           // streaming: queues samples instead of one whole buffer

    // The clarity is the gain of high frequencies. The place is relative to the listener; at zero the sound comes from all around.
    void Tune(float p_volume, float p_pitch, float p_clarity, const Vector3& p_place);

    static void Start(const std::vector<Voice*>& p_voices);  // or resume them, all on the same sample
    void Pause();
    bool Mute();  // returns whether it was still playing
    bool isStarted() const { return started; }
    float time() const;  // the position that is heard at this moment, in seconds; below 0 until the output latency has passed

private:
    bool hasStopped() const;
    void UnqueuePlayed();

    unsigned source = 0, filter = 0;
    float passed = 0;  // streaming: the position of the first sample that is still queued, in seconds
    float end = 0;     // the position at which everything has been played
    bool started = false;
};

}  // namespace engine
