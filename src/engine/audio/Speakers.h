#pragma once

#include <vector>

namespace engine {

// Where the game is heard: the device of this machine, or samples in memory that are the same. Without either, as in most tests,
// nothing is rendered, and time runs on all the same.
class Speakers {
public:
    static void Open();  // without a device the game plays in silence
    static void OpenHidden();
    static bool isOpen();
    static bool isHidden();
    static void Close();  // at the end of the program

    static void Run(float p_seconds);  // hidden ones have no clock of their own
    static std::vector<float> Take();  // and keep what has been heard since the last time: left and right in turn
};

}  // namespace engine
