#pragma once

#include <string>

namespace engine {

// The window on the desktop, or the whole screen of a phone, with a surface for OpenGL ES 3. There is at most one.
class Window {
public:
    static void Open(const std::string& p_title, int p_width, int p_height);  // throws when there is no display
    static bool isOpen();
    static void Close();
    static void Show();       // what has been drawn since the last time
    static bool isClosing();  // its user wants the program to end

    static float dotsPerInch();             // of the screen that it is on
    static void KeepAwake(bool p_isAwake);  // the screen does not go dark by itself
};

}  // namespace engine
