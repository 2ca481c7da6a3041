/*
 * Shows the cancel icon while a skill stick is held or a cancel is pending, and tints it while the
 * finger is on it.
 */
#include "game/minigames/goalmatch/soccer/SoccerTouchControls.h"

#include "engine/object/Register.h"

namespace game::goalmatch {

REGISTER(SoccerTouchControls)

void SoccerTouchControls::OnFrame() { cancel_icon->object().SetActive(skill1_joystick->isPress() || skill2_joystick->isPress() || isCancelSkill); }

void SoccerTouchControls::OnDragOverCancel() {
    // Drops a pending StopCancelling, which would otherwise clear the flag although the finger has
    // come back.
    CancelCalls();
    ShowCancelling(true);
}

void SoccerTouchControls::OnDragEndCancel() { CallLater(0.05f, Call<&SoccerTouchControls::StopCancelling>(this)); }

void SoccerTouchControls::ShowCancelling(bool p_isCancelling) {
    isCancelSkill = p_isCancelling;
    cancel_icon->shade = p_isCancelling ? Color::FromRGB(0xDE4A58) : Color{0, 0, 0, 0};
}

}  // namespace game::goalmatch
