/*
 * Turns off touch on all buttons below its object when it is enabled, and turns it on again after
 * the given seconds.
 */
#include "game/minigames/framework/panels/TapGuard.h"

#include "engine/object/Register.h"
#include "engine/ui/Controls.h"

namespace game {

REGISTER(TapGuard)

void TapGuard::OnEnable() {
    AllowTouches(false);
    CallLater(seconds, {this, [this] { AllowTouches(true); }});
}

void TapGuard::AllowTouches(bool p_allow) const {
    // The button's own enabled flag is left alone, so a button disabled elsewhere is not enabled
    // by this.
    for (const Ref<Button>& button : object().GetAllInChildren<Button>()) button->object().Get<TouchArea>()->enabled = p_allow;
}

}  // namespace game
