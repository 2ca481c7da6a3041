// Steps that turn the camera, and steps about the screen.

#include "engine/input/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "playthrough/client/ScriptedClient.h"
#include "playthrough/client/Visibility.h"
#include "playthrough/client/Vocabulary.h"
#include "playthrough/steps/Hands.h"

namespace playthrough {

// Returns the degrees to turn to the right and upwards. An orbiting camera moves as it turns, so the heading is measured from the player unless the
// camera is aiming at something ahead.
static Vector2 FindTurnTo(const Vector3& p_point, bool p_isAiming) {
    const SceneObject& camera = Camera::Main()->object();
    const Vector3 offset = p_point - camera.position();
    const bool isAhead = Angle(camera.forward().flat(), (p_point - Target::Me().position()).flat()) < 30;
    const Vector3 heading = p_isAiming && isAhead ? offset : p_point - Target::Me().position();
    const float up = Angle(camera.forward(), Vector3::UP) - Angle(offset, Vector3::UP);
    const float slack = p_isAiming ? 0 : Camera::Main()->fieldOfView / 3;
    return {SignedAngle(camera.forward().flat(), heading.flat(), Vector3::UP), up - std::clamp(up, -slack, slack)};
}

// Turns the camera by dragging until it faces the target. The drag is corrected by the observed movement, so it works with every camera. It stops at
// the limits of the camera.
Task TurnCameraTo(Target p_target, bool p_isAiming) {
    constexpr float PIXELS_PER_DEGREE = 1.5f, FIRST_MOVE = 80;  // on a screen 1080 high; a shorter move would be a tap
    constexpr int MAX_TICKS = 3 * TICKS_PER_SECOND;
    const float precision = p_isAiming ? 0.5f : 3, scale = static_cast<float>(Screen::height()) / 1080;
    Vector2 turn, start;
    const auto measure = [&] { turn = FindTurnTo(p_target.bounds().center(), p_isAiming); };
    co_await Retry([&] { measure(), start = FindFreePixel(); });
    if (turn.length() < precision) co_return;
    {
        Finger finger(start);
        co_await finger.SlideTo(start + Vector2{FIRST_MOVE * scale, 0}, 0);
        for (int tick = 0, steady = 0; tick < MAX_TICKS && steady < 3 && Succeeds(measure); ++tick) {
            steady = turn.length() < precision ? steady + 1 : 0;
            finger.MoveTo(finger.pixel + turn * (PIXELS_PER_DEGREE * scale));
            co_await NextTick();
        }
    }
    co_await WaitTicks(TICKS_TO_REACT);
}

static Task LookAt(Target p_target) {
    co_await TurnCameraTo(p_target, false);
    const float missed = std::abs(FindTurnTo(p_target.bounds().center(), false).x);
    if (missed > 15) throw std::runtime_error(Text("The camera does not turn: it is still ", ToWord(missed), " degrees off."));
}
STEP("look at $target", LookAt)

static Task AimAt(Target p_target) {
    Ref<SceneObject> aimedAt;
    const bool isObject = Succeeds([&] { aimedAt = &p_target.object(); });
    co_await TurnCameraTo(p_target, true);
    if (isObject && !aimedAt) co_return;  // automatic fire has destroyed it meanwhile
    const Bounds bounds = p_target.bounds();
    float distance = 0;
    if (Bounds::Around(bounds.center(), Max(bounds.halfSize(), Vector3::ONE / 2)).Intersects(Camera::Main()->ViewportToRay({0.5f, 0.5f}), distance))
        co_return;
    throw std::runtime_error("The camera does not bring it to the middle of the screen.");
}
STEP("aim at $target", AimAt)

static void TakePicture(std::string p_name) { ScriptedClient::SavePicture(p_name.ends_with(".png") ? p_name : p_name + ".png"); }
STEP("picture $name", TakePicture)

static Task ResizeScreen(const std::string& p_size, float p_dotsPerInch) {
    int width = 0, height = 0;
    ReadFields(p_size, "x", width, height);
    Window::usualDotsPerInch = p_dotsPerInch;
    Screen::SetSize(width, height);
    return WaitTicks(TICKS_TO_REACT);
}
static Task ResizeWindow(std::string p_size) { return ResizeScreen(p_size, 96); }
STEP("resize window to $size", ResizeWindow)
static Task PlayOnPhone(std::string p_size) { return ResizeScreen(p_size, 400); }
STEP("play on a phone of $size", PlayOnPhone)

}  // namespace playthrough
