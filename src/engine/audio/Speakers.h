#pragma once

#include <vector>

namespace engine {

// The audio output: the machine's device, or a buffer in memory. Without either, as in most tests, nothing is mixed but time still passes.
class Speakers {
public:
    static void Open();        // without a device the game plays in silence
    static void OpenHidden();  // renders into memory
    static bool isOpen();
    static bool isHidden();
    static bool isLost();  // the device has been unplugged; close it, and Run opens the next one that is there
    static int session();  // counts the devices that have been opened; buffers belong to one session
    static void Close();

    static void Run(float p_seconds);  // each frame: renders that much of the hidden output, and looks for a device after one was lost
    static std::vector<float> Take();  // the hidden output since the last call, as interleaved stereo samples
};

}  // namespace engine
