#pragma once

#include <string>

#include "engine/ui/Sprite.h"
#include "game/character/input/InputComponentJoystick.h"
#include "game/ui/BasePanel.h"

namespace game::goalmatch {

// The sticks of a soccer match. One makes the player run; the others aim while they are held, and act when they are released. Releasing a skill's
// stick over the cancel icon, which is shown meanwhile, cancels the skill.
class SoccerTouchControls : public BasePanel {
    EXPOSE(SoccerTouchControls, BasePanel, movement_joystick, shoot_joystick, tackle_joystick, skill1_joystick, skill2_joystick, skill1_icon,
           skill2_icon, cancel_icon, OnDragOverCancel, OnDragEndCancel)
public:
    Ref<InputComponentJoystick> movement_joystick, shoot_joystick, tackle_joystick, skill1_joystick, skill2_joystick;
    Ref<Sprite> skill1_icon, skill2_icon, cancel_icon;
    bool isCancelSkill = false;

    void SetIconSkill1(const std::string& p_icon) { skill1_icon->spriteName = p_icon; }
    void SetIconSkill2(const std::string& p_icon) { skill2_icon->spriteName = p_icon; }

    void OnDragOverCancel();
    void OnDragEndCancel();  // waits a moment, since the finger may be lifted there

    void OnFrame() override;

private:
    void ShowCancelling(bool p_isCancelling);
    void StopCancelling() { ShowCancelling(false); }
};

}  // namespace game::goalmatch
