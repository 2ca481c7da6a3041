// The named axes and buttons of assets/Input.json.
#include <array>
#include <map>
#include <optional>

#include "engine/data/JsonFile.h"
#include "engine/data/Names.h"
#include "engine/input/Input.h"
#include "engine/input/PlayKeys.h"
#include "engine/object/Clock.h"
#include "engine/render/Screen.h"

namespace engine {

namespace {

constexpr float SPEED = 6;  // of a smoothed axis, per second

// Last answer given to SetMouseOverInterface. It is sampled only at the moment a button goes down,
// so moving on or off the interface during a press changes nothing.
bool isMouseOverInterface = false;
std::array<bool, 3> isForInterface{};  // for each button of the mouse, whether it went down over the interface

// A key, a button of a gamepad or one of the mouse.
struct Source {
    KeyCode key = KeyCode::NONE;
    std::optional<PadButton> padButton;
    int mouseButton = -1;

    // "pad A" yields a gamepad button, "mouse 1" the right mouse button, and a text without either
    // prefix the name of a key. One of the three fields is set, and isHeld tests them in the same
    // order.
    explicit Source(std::string_view p_name) {
        if (p_name.starts_with("pad ")) padButton = ValueOf<PadButton>(p_name.substr(4));
        else if (p_name.starts_with("mouse ")) mouseButton = FromText<int>(p_name.substr(6));
        else key = ValueOf<KeyCode>(p_name);
    }
    bool isHeld() const {
        if (padButton) return Input::IsHeld(*padButton);
        if (mouseButton >= 0) return Input::IsMouseHeld(mouseButton) && !isForInterface.at(static_cast<std::size_t>(mouseButton));
        return Input::IsHeld(key) && !Input::IsTaken(key);
    }
};

// One entry of the file. A button is an axis without a negative side: it is read through isHeld
// and wasHeld, while raw and value serve the axis calls.
struct Axis {
    std::vector<Source> positive, negative;
    std::optional<PadAxis> tilt;
    Vector2 movement;  // the change of the value per pixel of mouse movement
    float wheel = 0;
    bool isForPanels = false;

    float raw = 0, value = 0;
    bool isHeld = false, wasHeld = false;
    bool isSilent = false;  // reads as 0 until all of its keys have been released

    explicit Axis(const Table& p_table) {
        const auto read = [&p_table](const char* p_side) {
            std::vector<Source> sources;
            if (p_table.Has(p_side))
                for (const std::string& name : p_table.Get<std::vector<std::string>>(p_side)) sources.emplace_back(name);
            return sources;
        };
        positive = read("positive");
        negative = read("negative");
        if (p_table.Has("tilt")) tilt = ValueOf<PadAxis>(p_table.Get<std::string>("tilt"));
        if (p_table.Has("movement")) {
            const auto parts = p_table.Get<std::vector<float>>("movement");
            movement = {parts.at(0), parts.at(1)};
        }
        wheel = p_table.Get<float>("wheel", 0);
        isForPanels = p_table.Get<bool>("isForPanels", false);
    }

    // Clears wasHeld too, so that a reset is not reported as a release by IsUp.
    void Reset() {
        isSilent = true;
        raw = value = 0;
        isHeld = wasHeld = false;
    }
    void Update() {
        raw = ReadAll();
        // The reading of 0 has to lift the silence before the silence is applied. The other way
        // round, the forced 0 would end it while a key is still held.
        if (raw == 0) isSilent = false;
        if (isSilent) raw = 0;
        // Buttons and suspended axes change at once. An axis with two directions is smoothed, but reverses without delay.
        if (negative.empty() || isSuspended()) value = raw;
        else value = MoveTowards(value * raw < 0 ? 0 : value, raw, SPEED * Clock::realDelta());
        // The old isHeld moves into wasHeld, so this may run only once a frame or the edges for
        // IsDown and IsUp are lost. A negative reading never counts as held.
        wasHeld = std::exchange(isHeld, raw > 0.5f);
    }

private:
    bool isSuspended() const { return !isForPanels && PlayKeys::areSuspended(); }
    // Keys win over the stick, and the stick over the mouse. Opposite keys held together cancel to
    // 0 and let the next source decide. Suspension leaves out keys and sticks, but not mouse
    // movement and wheel.
    float ReadAll() const {
        const auto isAnyHeld = [](const std::vector<Source>& p_sources) {
            return std::ranges::any_of(p_sources, [](const Source& p_source) { return p_source.isHeld(); });
        };
        if (!isSuspended()) {
            const float keys = static_cast<float>(isAnyHeld(positive)) - static_cast<float>(isAnyHeld(negative));
            if (keys != 0) return keys;
            if (const float tilted = tilt ? ReadTilt(Input::Tilt(*tilt)) : 0; tilted != 0) return tilted;
        }
        // Scales movement to a picture 1080 pixels high: on one of 2160, 10 pixels count as 5, so
        // the same share of the screen has the same effect.
        const Vector2 moved = Input::mouseMovement() * (1080.f / static_cast<float>(Screen::height()));
        return moved.x * movement.x + moved.y * movement.y + Input::mouseWheel().y * wheel;
    }
    static float ReadTilt(float p_tilt) {
        // A tilt of -0.55 becomes (0.55 - 0.15) / 0.8 = 0.5, and then -0.5 with its sign back.
        return std::copysign(std::clamp((std::abs(p_tilt) - Input::STICK_REST) / (Input::STICK_FULL - Input::STICK_REST), 0.f, 1.f), p_tilt);
    }
};

constexpr const char* FILE_NAME = "assets/Input.json";

using Axes = std::map<std::string, Axis, std::less<>>;
Axes* axes = nullptr;  // read when the first one is asked for

// The pointer is set only after the whole file has been read, so an exception leaves it null and
// the next call reads again. Each new axis is updated at once, since this frame's UpdateAxes may
// already have passed.
Axes& Load() {
    if (axes) return *axes;
    Axes all;
    const auto content = ReadJson<Table>(FILE_NAME);
    InFile(FILE_NAME, [&] {
        for (const auto& [name, axis] : content)
            InPlace(name, axis.line, [&, &name = name, &axis = axis] { all.emplace(name, axis.As<Table>()).first->second.Update(); });
    });
    return *(axes = new Axes(std::move(all)));
}

Axis& Find(std::string_view p_name) {
    const auto found = Load().find(p_name);
    return found == axes->end() ? throw DataError(Text(FILE_NAME, " has no ", p_name)) : found->second;
}

}  // namespace

static int suspendedFrame = -1;

// Called in frame 10, this covers frames 10 and 11, so a panel that calls it in each frame leaves
// no gap, whatever the order of updates within a frame.
void PlayKeys::Suspend() { suspendedFrame = Clock::frame() + 1; }
void PlayKeys::SuspendForText() {
    Suspend();
    Input::TakeKeys();
}
void PlayKeys::SetMouseOverInterface(bool p_isOver) { isMouseOverInterface = p_isOver; }
bool PlayKeys::areSuspended() { return suspendedFrame >= Clock::frame(); }
bool PlayKeys::IsDown(KeyCode p_key) { return Input::IsDown(NameOf(p_key)); }
bool PlayKeys::IsHeld(KeyCode p_key) { return Input::IsHeld(NameOf(p_key)); }
bool PlayKeys::IsUp(KeyCode p_key) { return Input::IsUp(NameOf(p_key)); }

// Mouse presses are assigned to the interface or the game first, because Source::isHeld reads that
// while the axes update.
void Input::UpdateAxes() {
    if (!axes) return;
    for (std::size_t button = 0; button < isForInterface.size(); ++button)
        if (IsMouseDown(static_cast<int>(button))) isForInterface[button] = isMouseOverInterface;
    for (auto& [name, axis] : *axes) axis.Update();
}

// Leaves raw and the held state alone, so a held key makes the value climb from 0 again.
void Input::SettleAxes() {
    for (auto& [name, axis] : Load())
        if (!axis.negative.empty()) axis.value = 0;
}

void Input::ResetAxes() {
    for (auto& [name, axis] : Load()) axis.Reset();
}
void Input::ResetAxis(std::string_view p_axis) { Find(p_axis).Reset(); }

float Input::Axis(std::string_view p_axis) { return Find(p_axis).value; }
float Input::RawAxis(std::string_view p_axis) { return Find(p_axis).raw; }
bool Input::IsHeld(std::string_view p_button) { return Find(p_button).isHeld; }
bool Input::IsDown(std::string_view p_button) { return Find(p_button).isHeld && !Find(p_button).wasHeld; }
bool Input::IsUp(std::string_view p_button) { return !Find(p_button).isHeld && Find(p_button).wasHeld; }

}  // namespace engine
