// Steps for the keyboard and the gamepad.

#include "playthrough/client/Vocabulary.h"
#include "playthrough/steps/Hands.h"

namespace playthrough {

namespace {

// Sends keys, text and stick movements to the game. The key steps share HoldDuring and differ only
// in the task it waits for. Keys are down as long as a HeldKeys exists, so they are released even
// if that task throws or the step is cancelled.
struct HeldKeys {
    explicit HeldKeys(const Keys& p_keys) : keys(p_keys) { keys.Press(true); }
    ~HeldKeys() { keys.Press(false); }

    const Keys keys;
};

}  // namespace

static Task HoldDuring(Keys p_keys, Task p_wait) {
    {
        // The inner block releases the keys before the wait for the game's reaction.
        const HeldKeys held(p_keys);
        co_await p_wait;
    }
    co_await WaitTicks(TICKS_TO_REACT);
}

static Task PressKeys(Keys p_keys) { return HoldDuring(p_keys, WaitTicks(TICKS_TO_REACT)); }
STEP("press $keys", PressKeys)

static Task HoldFor(Keys p_keys, float p_seconds) { return HoldDuring(p_keys, WaitTicks(TicksOf(p_seconds))); }
STEP("hold $keys for $seconds seconds", HoldFor)

static Task HoldUntil(Keys p_keys, Check p_check) { return HoldDuring(p_keys, Retry(p_check)); }
STEP("hold $keys until $check...", HoldUntil)

static Task Type(std::string p_text) {
    Input::Type(ToCharacters(p_text));
    return WaitTicks(TICKS_TO_REACT);
}
STEP("type $text", Type)

static Task TiltStick(std::string p_side, float p_right, float p_up, float p_seconds) {
    // Checked first, because the comparison below would take any other word as the right stick.
    if (p_side != "left" && p_side != "right") throw std::invalid_argument("A stick is the left one or the right one.");
    const Stick stick(p_side == "left");
    stick.Tilt({p_right, p_up});
    co_await WaitTicks(TicksOf(p_seconds));
}
STEP("tilt $side stick by $right $up for $seconds seconds", TiltStick)

}  // namespace playthrough
