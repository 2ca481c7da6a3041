// Steps of fingers and the mouse.

#include <memory>

#include "engine/maths/Random.h"
#include "engine/render/Screen.h"
#include "engine/ui/Scrolling.h"
#include "engine/ui/Touches.h"
#include "game/character/camera/FreeLookCam.h"
#include "playthrough/client/Visibility.h"
#include "playthrough/client/Vocabulary.h"
#include "playthrough/steps/Hands.h"

namespace playthrough {

// Turns targets into pixels and plays a finger or the mouse there. Taps, drags and hovering first
// go through Reach, which finds a pixel that can be touched and has come to rest. A Finger is down
// exactly as long as the object exists, so blocks and owners decide when it lifts. The steps that
// put, move and lift a finger share restingFinger, and need it to be put down first.
static constexpr float DRAG_SECONDS = 0.3f;

// Scripts give distances for a screen 1080 high. The height scales both axes, so directions are
// kept: on a screen 540 high, 100 to the right is 50 pixels.
static Vector2 ToPixels(float p_right, float p_up) { return Vector2{p_right, p_up} * (static_cast<float>(Screen::height()) / 1080); }

// Waits until the target can be touched and has stopped moving, like a panel that slides in. A target that never stops is touched while it moves.
static Task Reach(Target p_target, Vector2& p_pixel) {
    // If touchablePixel fails, the assignment does not happen and p_pixel keeps its last value.
    const auto find = [&] { p_pixel = p_target.touchablePixel(); };
    // The result is not used here; the call fails until the target can be found, and that is what
    // is waited for.
    co_await Retry([&] { p_target.isInWorld(); });
    const auto camera = SceneObject::FindFirst<game::FreeLookCam>();
    // The camera is turned only if the target is in the world, the game lets the camera rotate,
    // and the target cannot be touched as it is. An unneeded drag could disturb what the script
    // has set up.
    if (p_target.isInWorld() && camera && camera->isAllowRotateCamera && !Succeeds(find)) co_await TurnCameraTo(p_target, false);
    co_await Retry(find);
    // Compares the pixel from tick to tick and stops when it has moved less than half a pixel, or
    // after half a second of ticks.
    for (int tick = 0; tick < TICKS_PER_SECOND / 2; ++tick) {
        const Vector2 before = p_pixel;
        co_await NextTick();
        co_await Retry(find);
        if ((p_pixel - before).length() < 0.5f) break;
    }
}

static Task Touch(Target p_target, float p_seconds) {
    Vector2 pixel;
    co_await Reach(p_target, pixel);
    {
        const Finger finger(pixel);
        // A tap asks for 0 seconds, but the finger has to stay down for at least one tick for the
        // game to see it.
        co_await WaitTicks(std::max(1, TicksOf(p_seconds)));
    }
    co_await WaitTicks(TICKS_TO_REACT);
}
STEP("touch $target for $seconds seconds", Touch)

static Task Tap(Target p_target) { return Touch(p_target, 0); }
STEP("tap $target", Tap)

// Slides a finger over the screen, and holds it at the end for p_seconds.
static Task Slide(Vector2 p_from, Vector2 p_to, float p_seconds) {
    {
        Finger finger(p_from);
        co_await finger.SlideTo(p_to, DRAG_SECONDS);
        co_await WaitTicks(TicksOf(p_seconds));
    }
    co_await WaitTicks(TICKS_TO_REACT);
}

static Task DragAndHold(Target p_target, float p_right, float p_up, float p_seconds) {
    Vector2 from;
    co_await Reach(p_target, from);
    co_await Slide(from, from + ToPixels(p_right, p_up), p_seconds);
}
STEP("drag $target by $right $up for $seconds seconds", DragAndHold)

static Task DragBy(Target p_target, float p_right, float p_up) { return DragAndHold(p_target, p_right, p_up, 0); }
STEP("drag $target by $right $up", DragBy)

static Task DragTo(Target p_target, Target p_goal) {
    Vector2 from, to;
    co_await Reach(p_target, from);
    // Prefers a pixel where the goal itself could be touched, but a goal that is only visible will
    // do. It is looked up after the start has come to rest, and is not followed during the slide.
    co_await Retry([&] { to = Succeeds([&] { p_goal.touchablePixel(); }) ? p_goal.touchablePixel() : p_goal.seenPixel(); });
    // The 0.1 s is the hold at the end; the slide itself takes DRAG_SECONDS.
    co_await Slide(from, to, 0.1f);
}
STEP("drag $target to $goal", DragTo)

// ---- A finger that stays down over several steps

static auto& restingFinger = *new std::unique_ptr<Finger>;

static Finger& RequireRestingFinger() {
    if (!restingFinger) throw std::logic_error("No finger has been put down.");
    return *restingFinger;
}

static Task PutFinger(Target p_target) {
    Vector2 pixel;
    co_await Reach(p_target, pixel);
    // If a finger is already resting, the new one is put down before the assignment lifts the old
    // one.
    restingFinger = std::make_unique<Finger>(pixel);
    co_await WaitTicks(TICKS_TO_REACT);
}
STEP("put finger on $target", PutFinger)

static Task MoveFingerBy(float p_right, float p_up) {
    // Starts from where the finger is now, so repeated moves add up.
    return RequireRestingFinger().SlideTo(RequireRestingFinger().pixel + ToPixels(p_right, p_up), DRAG_SECONDS);
}
STEP("move finger by $right $up", MoveFingerBy)

static Task MoveFingerTo(Target p_goal) {
    Vector2 pixel;
    // A visible pixel is enough, since the finger is already down and does not have to touch the
    // goal anew.
    co_await Retry([&] { pixel = p_goal.seenPixel(); });
    co_await RequireRestingFinger().SlideTo(pixel, DRAG_SECONDS);
}
STEP("move finger to $goal", MoveFingerTo)

static Task LiftFinger() {
    // Makes lifting without a finger an error in the script; the reset alone would pass silently.
    RequireRestingFinger();
    restingFinger.reset();
    return WaitTicks(TICKS_TO_REACT);
}
STEP("lift finger", LiftFinger)

// ---- Random input, as if a child had the device

// Makes random taps, drags and key presses. Everything that opens stays open.
static Task Fidget(float p_seconds) {
    static const char* const KEYS[] = {"W", "A", "S", "D", "SPACE", "LEFT_SHIFT", "F", "DIGIT_1", "DIGIT_2", "ESCAPE", "RETURN"};
    const auto anywhere = [] {
        return Vector2{Random::Part() * static_cast<float>(Screen::width()), Random::Part() * static_cast<float>(Screen::height())};
    };
    // Each round is charged a third of a second, whatever it does, so there are about three
    // actions per second and at least one for any time of a tick or more.
    for (int left = TicksOf(p_seconds); left > 0; left -= TICKS_PER_SECOND / 3) {
        const Vector2 from = anywhere();
        if (Random::Chance(0.3f)) {
            const Keys keys({KEYS[Random::Int(0, std::size(KEYS))]});
            keys.Press(true);
            co_await WaitTicks(TICKS_PER_SECOND / 3);
            keys.Press(false);
        } else {
            Finger finger(from);
            // In about 7 of 10 cases the finger slides to its own start, which is a press in one
            // place for DRAG_SECONDS.
            co_await finger.SlideTo(Random::Chance(0.3f) ? anywhere() : from, DRAG_SECONDS);
        }
    }
    co_await WaitTicks(TICKS_TO_REACT);
}
STEP("fidget for $seconds seconds", Fidget)

// ---- The mouse

static Task Hover(Target p_target) {
    Vector2 pixel;
    co_await Reach(p_target, pixel);
    Input::MoveMouse(pixel);
    co_await WaitTicks(TICKS_TO_REACT);
}
STEP("hover over $target", Hover)

static Task TurnWheelAt(Vector2 p_pixel, float p_steps) {
    // The mouse is moved first, so that the wheel turns over the intended pixel.
    Input::MoveMouse(p_pixel);
    Input::TurnWheel({0, p_steps});
    co_await WaitTicks(TICKS_TO_REACT);
}

static Task TurnWheel(float p_steps) {
    // Waits until there is a free pixel; the next line then fetches it, as Retry hands back no
    // value.
    co_await Retry(FindFreePixel);
    co_await TurnWheelAt(FindFreePixel(), p_steps);
}
STEP("wheel $steps", TurnWheel)

static Task TurnWheelOver(float p_steps, Target p_target) {
    co_await Retry([&] { p_target.seenPixel(); });
    co_await TurnWheelAt(p_target.seenPixel(), p_steps);
}
STEP("wheel $steps over $target", TurnWheelOver)

// Returns whether the list shows the point where a finger would touch the target.
static bool IsInWindow(const ScrollView& p_view, SceneObject& p_object) {
    const Ref<TouchArea> area = p_object.GetInChildren<TouchArea>();
    // Without a touch area there is no touch point to test, so being seen is enough.
    if (!area) return true;
    const Vector2 middle = area->place().center();
    // The middle is in the area's own coordinates and the window in the panel's, so the point goes
    // through world space before they are compared.
    const Vector3 inPanel = p_view.panel->object().ToLocal(area->object().ToWorld({middle.x, middle.y, 0}));
    return p_view.panel->window().Contains({inPanel.x, inPanel.y});
}

// Scrolls the list that contains the target with the mouse wheel, until the target is visible.
static Task ScrollTo(Target p_target) {
    constexpr int MAX_TURNS = 100, TICKS_TO_GLIDE = 10;
    co_await Retry([&] { Require(bool(p_target.object().GetInParents<ScrollView>()), p_target.word + " is in no scrolling list"); });
    Vector2 overList;
    // One pixel over the list serves for all turns, since the list stays in place while its
    // content moves.
    co_await Retry([&] { overList = FindSeenPixel(p_target.object().GetInParents<ScrollView>()->object()); });
    for (int turn = 0;; ++turn) {
        const Ref<ScrollView> view = p_target.object().GetInParents<ScrollView>();
        // Both tests are needed: an entry at the edge may show a visible strip while its middle,
        // where a finger would touch, is still cut off.
        if (Succeeds([&] { p_target.seenPixel(); }) && IsInWindow(*view, p_target.object())) break;
        if (turn == MAX_TURNS) throw std::runtime_error("Scrolling does not bring it into view.");
        const Vector2 middle = view->panel->window().center();
        const Vector3 offset = view->panel->object().ToLocal(p_target.position()) - Vector3{middle.x, middle.y, 0};
        // Measured from the middle of the window. In a vertical list a target above it has a
        // positive y and needs a turn of +1; in a horizontal one, a target to the left has a
        // negative x and needs the same.
        const bool isTowardsStart = view->isHorizontal ? offset.x < 0 : offset.y > 0;
        co_await TurnWheelAt(overList, isTowardsStart ? 1 : -1);
        // Lets the list finish gliding, so the next turn is decided from its new position.
        co_await WaitTicks(TICKS_TO_GLIDE);
    }
}
STEP("scroll to $target", ScrollTo)

}  // namespace playthrough
