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

    void SetBuffer(unsigned p_buffer, float p_length, bool p_loops, float p_time);  // in seconds; where in it to begin
    void Write(const Samples& p_samples);                                           // or bit by bit

    // How much of its high tones is heard, and where the listener sees it; at zero it is all around.
    void Tune(float p_volume, float p_pitch, float p_clarity, const Vector3& p_place);

    static void Start(const std::vector<Voice*>& p_voices);  // or go on, all on the same sample
    void Pause();
    bool Mute();  // whether it was still to be heard
    bool isStarted() const { return started; }
    float time() const;  // of what is heard at this moment, in seconds; below 0 while it is on its way to the ear

private:
    bool hasStopped() const;
    void TakeBack();

    unsigned source = 0, filter = 0;
    float passed = 0;  // seconds of what was written and is over
    float end = 0;     // of all that there is to play
    bool started = false;
};

}  // namespace engine
