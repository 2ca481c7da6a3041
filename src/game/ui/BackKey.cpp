#include "game/ui/BackKey.h"

#include <algorithm>
#include <utility>

#include "engine/input/Input.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/Reach.h"
#include "engine/ui/TextField.h"
#include "game/core/SceneLoader.h"
#include "game/ui/FormControls.h"

namespace game {

REGISTER(KeyMark)
REGISTER(BackKey)
REGISTER(NextKey)
REGISTER(LeaveKey)

static constexpr std::string_view BACK = "Exit", NEXT = "Next", LEAVE = "Leave";  // in assets/Input.json

static constexpr float DOUBLE_PRESS = 0.4f;  // seconds

static int lastUse = -1;  // the last frame in which Escape has closed something

void KeyMark::OnEnable() { shownAt = Clock::realTime(); }

bool KeyMark::IsShownBy(double p_lastPress) const {
    constexpr float AT_ONCE = 0.1f;  // seconds; later, something else has shown it
    return Input::earliestTime() - p_lastPress < DOUBLE_PRESS && shownAt >= p_lastPress && shownAt < p_lastPress + AT_ONCE;
}

// Returns whether the key was pressed. Keys belong to a focused text field, and are ignored while another scene is loading.
static bool IsPressed(std::string_view p_button) { return Input::IsDown(p_button) && !TextField::focused() && !SceneLoader::isLoadingScene(); }

// Returns whether the object can be tapped, which is not the case if something covers it.
static bool IsWithinReach(const SceneObject& p_object) {
    const Ref<TouchArea> area = FindTouchAreaOver(p_object);
    return area && area->isEnabled() && area->object().IsBelow(p_object);
}

template <class Mark> static Ref<SceneObject> FindTopmost() {
    std::vector<Component*> marks;
    for (const Ref<Mark>& mark : SceneObject::FindAll<Mark>())
        if (mark->isOn() && mark->isAddressed() && IsWithinReach(mark->object())) marks.push_back(mark.Get());
    if (marks.empty()) return nullptr;
    SortFromBottom(marks);
    return &marks.back()->object();
}

template <class Mark> static void Press(SceneObject& p_button) {
    const Action press = p_button.Get<Mark>()->press;
    if (press.operation.empty()) Touch(p_button);
    else press(p_button);
}

void BackKey::Read() {
    static double lastPress = -1;
    if (!IsPressed(BACK)) return;
    const double pressedBefore = std::exchange(lastPress, Clock::realTime());
    const Ref<SceneObject> topmost = FindTopmost<BackKey>();
    if (!topmost) return;
    lastUse = Clock::frame();
    if (!topmost->Get<BackKey>()->IsShownBy(pressedBefore)) Press<BackKey>(*topmost);
}

bool BackKey::isUsed() { return lastUse == Clock::frame(); }
bool BackKey::isUnused() { return IsPressed(BACK) && !isUsed(); }

bool NextKey::isAddressed() const {
    const bool isSeen = delay == 0 || Input::earliestTime() - std::max(shownAt, usedAt) >= delay;
    return isSeen && (!isForGamepads || !Input::IsDown(KeyCode::RETURN));
}

// The second press of two in a row presses no other button than the first, be it new or not.
void NextKey::Read() {
    static double lastPress = -1;
    static Ref<SceneObject> pressed;
    if (!IsPressed(NEXT)) return;
    const double pressedBefore = std::exchange(lastPress, Clock::realTime());
    const bool isDouble = Clock::realTime() - pressedBefore < DOUBLE_PRESS;
    const Ref<SceneObject> topmost = FindTopmost<NextKey>();
    if (!topmost || (isDouble && topmost != pressed) || topmost->Get<NextKey>()->IsShownBy(pressedBefore)) return;
    if (topmost->Get<NextKey>()->isForWriting && (!Input::IsDown(KeyCode::RETURN) || FormResponse::isAnyShown())) return;
    pressed = topmost;
    usedAt = Clock::realTime();
    Press<NextKey>(*topmost);
}

void LeaveKey::Read() {
    static double lastPress = -1;
    if (!IsPressed(LEAVE)) return;
    const double pressedBefore = std::exchange(lastPress, Clock::realTime());
    const Ref<SceneObject> topmost = FindTopmost<LeaveKey>();
    if (topmost && !topmost->Get<LeaveKey>()->IsShownBy(pressedBefore)) Touch(*topmost);
}

}  // namespace game
