#pragma once

#include <string>
#include <string_view>

namespace engine {

// The main loop, in a window or headless.
class Application {
public:
    static constexpr int DEFAULT_FRAME_RATE = 30;
    static int targetFrameRate;  // frames per second at most; each scene starts with the default

    // At the pace of the clock, until somebody quits or closes the window.
    static void Run();
    // The same frames without a display and as fast as they go, for so many seconds of the game's time. Only the last one is drawn.
    static void RunFor(float p_seconds);

    // For a main loop elsewhere: one frame after which the settings are saved now and then, and all that follows the last.
    static void RunFrame(float p_seconds);
    static void End();

    static void Quit();  // at the end of this frame, after every component's OnQuit
    static bool isRunning();

    static bool OpenWebPage(const std::string& p_address);  // in the player's browser, or a letter in the mail program; false without one
    static bool CanOpen(std::string_view p_address);        // only http, https and mailto
};

}  // namespace engine
