/*
 * Small components for scenes that do not depend on one another. The engine's callbacks drive
 * them, and the sound, the link and the end of the program can also be started by a direct call.
 */
#include "game/minigames/arcade/common/SceneScripts.h"

#include "engine/Application.h"
#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/input/Window.h"
#include "engine/object/Register.h"
#include "engine/object/SceneObject.h"
#include "game/core/DbLog.h"
#include "game/core/GameConfig.h"

namespace game::arcade {

REGISTER(OldschoolColorRotator)
REGISTER(AutoRotator)
REGISTER(AudioControl)
REGISTER(WebLink)
REGISTER(MouseCursorHider)
REGISTER(ApplicationQuitter)

void OldschoolColorRotator::OnFrame() {
    static constexpr int COLORS[] = {0xFFFFFF, 0x808080, 0xFF0000, 0x00FF00, 0x0000FF, 0x800000, 0x008000,
                                     0x000080, 0xFF00FF, 0x00FFFF, 0xFFFF00, 0x800080, 0x008080, 0x808000};
    nextTime -= Clock::delta();
    if (!ColorLabel || nextTime > 0) return;
    // The delay starts anew instead of being added, so a long frame still changes the color only
    // once. As nextTime begins at 0, the first color is set without a wait.
    nextTime = RotateTimeDelay;
    ColorLabel->color = Color::FromRGB(COLORS[currentColorIndex]);
    currentColorIndex = (currentColorIndex + 1) % std::size(COLORS);
}

// The time between frames plays no part, so the speed follows the frame rate: 1 degree is 60
// degrees a second at 60 frames.
void AutoRotator::OnFrame() { object().SetLocalRotation(object().localRotation() * Quaternion::FromEuler({XRotation, YRotation, ZRotation})); }

void AudioControl::Play() {
    SoundStart start{.volume = volume};
    if (!object().Get<Widget>()) start.position = object().position();
    Audio::Play(audioID, start);
}

void AudioControl::OnEnable() {
    if (isPlayOnAwake) Play();
}

void WebLink::Open() {
    std::string page = address;
    // Only spaces are encoded, so "My Game" becomes "My%20Game". The name must not contain other
    // characters with a meaning in an address, such as "&" or "#".
    if (!appName.empty())
        for (const char letter : Text("?subject=", appName, " [", GameConfig::VERSION, "] Support"))
            page += letter == ' ' ? "%20" : std::string(1, letter);
    Application::OpenWebPage(page);
}

void WebLink::OnCreate() { object().SetActive(Application::CanOpen(address)); }

void MouseCursorHider::OnCreate() { Window::SetCursorVisible(false); }
void MouseCursorHider::OnDestroy() { Window::SetCursorVisible(true); }

void ApplicationQuitter::OnStart() {
    try {
        // This read is only a test: an axis that is not defined throws a DataError. The result is
        // kept, so that OnFrame does not run into the same error in each frame.
        Input::RawAxis(QuitAxisName);
        axisIsDefined = true;
    } catch (const DataError& error) {
        DbLog::LogWarning(error.what());
        if (!AllowEscapeToQuit)
            DbLog::LogWarning(Text("ApplicationQuitter Warning: The ", QuitAxisName,
                                   " input axis is not defined and AllowEscapeToExit is also false. \n"
                                   "Players will not be able to exit the application using ApplicationQuitter"));
    }
}

void ApplicationQuitter::OnFrame() {
    if ((AllowEscapeToQuit && Input::IsDown(KeyCode::ESCAPE)) || (axisIsDefined && Input::RawAxis(QuitAxisName) != 0)) DoQuit();
}

void ApplicationQuitter::DoQuit() {
    // The pointer may still be hidden by a MouseCursorHider, so it is shown before the program
    // ends.
    Window::SetCursorVisible(true);
    Application::Quit();
}

}  // namespace game::arcade
