/*
 * Drives the frames, either in real time until the game quits or its window closes, or for a given
 * span of game time without waiting. Both loops finish with End, which shuts things down in order.
 * Quit only sets a flag that the loops read between frames, so the current frame is always
 * completed. Web and mail addresses are handed to the desktop's own program.
 */
#include "engine/Application.h"

#include <spawn.h>

#include <chrono>
#include <ctime>
#include <thread>

#include "engine/Frame.h"
#include "engine/audio/Speakers.h"
#include "engine/data/StoredSettings.h"
#include "engine/input/Window.h"
#include "engine/object/Background.h"
#include "engine/object/Scheduler.h"
#include "engine/render/Screen.h"

extern char** environ;

namespace engine {

int Application::targetFrameRate = DEFAULT_FRAME_RATE;
static bool isQuitting = false;

void Application::End() {
    // Comes first, so that settings changed by these steps are still saved below.
    Scheduler::RunSteps(Step::QUIT);
    Guard("StoredSettings", [] { StoredSettings::Save(); });
    Background::End();
    Speakers::Close();
}

// Returns the seconds since the machine was started. They include the time that it has slept, which steady_clock leaves out: gifts, eggs and events
// go on meanwhile.
static double FindUptime() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

void Application::Run() {
    double last = FindUptime();
    while (!isQuitting && !Window::isClosing()) {
        // Waits for what is left of the frame: at 50 frames a second, 15 ms of work leave 5 ms.
        // After a frame that took too long the time is negative, and the sleep returns at once.
        std::this_thread::sleep_for(std::chrono::duration<double>(last + 1.0 / targetFrameRate - FindUptime()));
        const double now = FindUptime();
        RunFrame(static_cast<float>(now - last));
        last = now;
    }
    End();
}

void Application::RunFrame(float p_seconds) {
    static float sinceSaved = 0;  // seconds
    Clock::longestFrame = 0.3f;
    Frame::Run(p_seconds);
    if ((sinceSaved += p_seconds) < 1) return;
    StoredSettings::SaveInBackground();
    sinceSaved = 0;
}

void Application::RunFor(float p_seconds) {
    const float frame = 1.f / static_cast<float>(targetFrameRate);
    for (float passed = 0; passed < p_seconds && !isQuitting; passed += frame) {
        // True for all frames but the last. With frames of 0.02 seconds, 0.05 seconds take three
        // frames, and the third is not held.
        Screen::isHeld = passed + frame < p_seconds;
        Frame::Run(frame);
    }
    End();
}

void Application::Quit() { isQuitting = true; }
bool Application::isRunning() { return !isQuitting; }

bool Application::CanOpen(std::string_view p_address) {
    return p_address.starts_with("https://") || p_address.starts_with("http://") || p_address.starts_with("mailto:");
}

bool Application::OpenWebPage(const std::string& p_address) {
    if (!CanOpen(p_address)) throw std::invalid_argument(p_address + " is no web page");
    // Copies, because the argument list wants writable characters. The address is a single
    // argument and no shell reads it, so an & in it stays as it is.
    std::string program = "xdg-open", address = p_address;
    char* words[] = {program.data(), address.data(), nullptr};
    pid_t child = 0;
    // True means that the program was started, not that a page has opened.
    return posix_spawnp(&child, words[0], nullptr, nullptr, words, environ) == 0;
}

}  // namespace engine
