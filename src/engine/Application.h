#pragma once

#include <string>
#include <string_view>

namespace engine {

// The main loop, in a window or headless.
class Application {
public:
    static constexpr int DEFAULT_FRAME_RATE = 30;
    static int targetFrameRate;  // frames per second at most; each scene starts with the default

    // Runs frames in real time, until the player quits or closes the window.
    static void Run();
    // Runs frames without a display and as fast as possible, for that many seconds of game time. Only the last one is drawn.
    static void RunFor(float p_seconds);

    // For programs with a main loop of their own: call RunFrame for each frame, which also saves the settings regularly, and End after the last one.
    static void RunFrame(float p_seconds);
    static void End();

    static void Quit();  // at the end of this frame, after every component's OnQuit
    static bool isRunning();

    static bool OpenWebPage(const std::string& p_address);  // opens the browser, or the mail program for mailto; false without one
    static bool CanOpen(std::string_view p_address);        // only http, https and mailto
};

}  // namespace engine
