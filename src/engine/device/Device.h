#pragma once

#include <string>

namespace engine {

// Information about this machine: model, operating system, memory.
class Device {
public:
    enum class Kind { UNKNOWN, DESKTOP, HANDHELD, CONSOLE };

    static Kind kind();
    static std::string model();   // "LENOVO 20XW"; empty when it is unknown
    static std::string system();  // "Linux 6.1.0-18-amd64, Debian GNU/Linux 12 (bookworm)"

    static float dotsPerInch();
    static void KeepAwake(bool p_isAwake);  // prevents the screen from going dark while nobody touches it

    // In megabytes; 0 when it is not known.
    static int memory();
    static int graphicsMemory();

    struct OwnMemory {
        std::size_t used, reserved;  // bytes
    };
    static OwnMemory ownMemory();  // of this program

    static bool isNetworkReachable();  // whether any network beyond this machine is
};

}  // namespace engine
