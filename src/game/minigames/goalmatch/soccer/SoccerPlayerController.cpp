/*
 * Turns touch sticks, keys and mouse buttons into aims, kicks, slides and casts of the local
 * player. SoccerCharacterInput finds the aim that is wanted and calls StartAim, Aim, Release or
 * CancelAim; the controller tests it with MayAim, moves character_state and reports through
 * callbacks. The order of the states matters, since comparisons with DRIBBLING and KICKING split
 * them into free, aiming and busy. AimId and AimDisplay read the state too, so an aim has to be
 * ended before the state changes. BindControls has to run before the first OnFrame, which uses
 * viewControl.
 */
#include "game/minigames/goalmatch/soccer/SoccerPlayerController.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/input/InputController.h"
#include "game/minigames/goalmatch/soccer/HUDPanel.h"
#include "game/minigames/goalmatch/soccer/SoccerSkills.h"
#include "game/minigames/goalmatch/soccer/SoccerTouchControls.h"
#include "game/minigames/goalmatch/soccer/SoccerViewControl.h"

namespace game::goalmatch {

REGISTER(SoccerPlayerController)
REGISTER(SoccerCharacterInput)

using enum CHARACTER_STATE;

// Gives 0 for a kick, a tackle and the states without an aim; callers take 0 as "not a skill".
static int SlotOf(CHARACTER_STATE p_aim) { return p_aim == AIMINIG_SKILL_1 ? 1 : p_aim == AIMINIG_SKILL_2 ? 2 : 0; }

void SoccerPlayerController::BindControls(SoccerViewControl& p_view) {
    viewControl = &p_view;
    auto& input = AddCharacterInput<SoccerCharacterInput>();
    input.controller = this;
    input.touchControl = viewControl->touchControl;
}

void SoccerPlayerController::SetSkills(const SoccerSkillsVO& p_skill1, const SoccerSkillsVO& p_skill2) {
    skill1 = &AddSkill(p_skill1);
    skill2 = &AddSkill(p_skill2);
}

// ---- States

void SoccerPlayerController::EnableMovement(bool p_enable) {
    SoccerPlayerBaseController::EnableMovement(p_enable);
    if (isAiming()) CancelAim();
    Settle();
}

void SoccerPlayerController::Reset() {
    SoccerPlayerBaseController::Reset();
    HideSkillAim();
    Settle();
}

// Sends no OnEndAim, so an aim in progress has to be ended first.
void SoccerPlayerController::Settle() { character_state = HasTheBall() ? DRIBBLING : NONE; }

// The player may have begun to aim again during the slide.
void SoccerPlayerController::OnSlid() {
    if (character_state == AIMING_TACKLE) CancelAim();
    else if (character_state == SLIDING) Settle();
}

void SoccerPlayerController::StopMovement(float p_seconds) {
    // Ends both skill aims and the kick aim whatever the state was, as STUNNED hides which one was
    // open.
    HideSkillAim();
    OnEndAim(KICK_AIM);
    character_state = STUNNED;
    SoccerPlayerBaseController::StopMovement(p_seconds);
}

void SoccerPlayerController::OnFrame() {
    SoccerPlayerBaseController::OnFrame();
    // The ball may have changed hands since the aim began. The busy states are left alone here;
    // they end through OnKicked, OnSlid or OnRecovered.
    if (isAiming() && !MayAim(character_state)) CancelAim();
    if (character_state <= DRIBBLING) Settle();
    ShowControls();
}

void SoccerPlayerController::ShowControls() const {
    HUDPanel& hud = *viewControl->hudPanel;
    // True for a control that cannot be used now. In DRIBBLING, with movement enabled, the kick
    // gets false and the tackle true; in KICKING all four get true.
    const auto isCovered = [this](CHARACTER_STATE p_aim) { return character_state != p_aim && (character_state > DRIBBLING || !MayAim(p_aim)); };
    hud.EnableKick(isCovered(AIMING_KICK));
    hud.EnableTackle(isCovered(AIMING_TACKLE));
    hud.EnableSkill1(isCovered(AIMINIG_SKILL_1));
    hud.EnableSkill2(isCovered(AIMINIG_SKILL_2));
}

// ---- Aiming

bool SoccerPlayerController::CanUseSkill(int p_slot) const {
    // SkillIn gives skill2 for every number but 1, so slot 0, which MayAim passes for a state that
    // is no skill, has to be caught here.
    const Ref<BaseCharacterSkills> skill = p_slot == 1 || p_slot == 2 ? SkillIn(p_slot) : nullptr;
    return skill && !skill->onCooldown && (HasTheBall() ? skill->usableWithBall : skill->usableWithoutBall);
}

bool SoccerPlayerController::MayAim(CHARACTER_STATE p_aim) const {
    if (!canMove) return false;
    if (p_aim == AIMING_KICK) return HasTheBall();
    if (p_aim == AIMING_TACKLE) return !HasTheBall();
    return CanUseSkill(SlotOf(p_aim));
}

int SoccerPlayerController::AimId() const {
    const int slot = SlotOf(character_state);
    return slot == 0 ? KICK_AIM : SkillIn(slot)->skillID;
}

SceneObject& SoccerPlayerController::AimDisplay() const {
    const int slot = SlotOf(character_state);
    return slot == 0 ? *rootAimMeter : SkillIn(slot)->aimDisplay->object();
}

void SoccerPlayerController::StartAim(CHARACTER_STATE p_aim) {
    if (!MayAim(p_aim)) return;
    // CancelAim needs the old state and leaves a free one, so BreakOff is reached only from
    // KICKING, SLIDING or STUNNED.
    if (isAiming()) CancelAim();
    if (character_state > DRIBBLING) BreakOff();
    character_state = p_aim;
    currentKickForce = minKickForce;
    AimDisplay().SetRotation(object().rotation());
    OnStartAim(AimId());
}

void SoccerPlayerController::Aim(const Vector3& p_direction) {
    constexpr float FULL_LENGTH = 3, TACKLE_LENGTH = 2;
    if (!isAiming()) return;
    if (p_direction.flat().length() > 0) AimDisplay().SetForward(p_direction.flat());
    // With the default values the force grows from 8 to 24 at 22 a second, so a full kick takes
    // about 0.73 seconds. The bar grows with it from 8 / 24 * 3 = 1 to 3, while that of a tackle
    // stays at 2.
    if (character_state == AIMING_KICK && currentKickForce < maxKickForce) currentKickForce += Clock::delta() * forceMultiplier;
    const float length = character_state == AIMING_TACKLE ? TACKLE_LENGTH : currentKickForce / maxKickForce * FULL_LENGTH;
    if (SlotOf(character_state) == 0) aimMeter->SetLocalScale({1, 1, length});
}

void SoccerPlayerController::CancelAim() {
    OnEndAim(AimId());
    Settle();
}

void SoccerPlayerController::HideSkillAim() {
    for (const Ref<BaseCharacterSkills>& skill : {skill1, skill2})
        if (skill) OnEndAim(skill->skillID);
}

void SoccerPlayerController::Release() {
    if (!isAiming()) return;
    if (!MayAim(character_state)) return CancelAim();  // the player has got or lost the ball in this frame
    // CancelAim below overwrites the state, so the aim is kept here. The turn has to come before
    // it, or AimDisplay would give the kick's arrow even for a skill. currentKickForce lasts until
    // the next StartAim.
    const CHARACTER_STATE aim = character_state;
    if (aim == AIMING_TACKLE && isTackling()) return;  // the next slide has to wait for the end of this one
    locomotion()->StopMovement(true);
    Face(Quaternion::Looking(AimDisplay().forward()));
    syncTransformPosition->ForceSyncData();  // the other clients see it go the same way
    CancelAim();
    if (SlotOf(aim) > 0) return Cast(SlotOf(aim));
    if (aim == AIMING_KICK) {
        // Set before the report, because OnKicked settles only from KICKING; if the kick came back
        // within the call, setting it afterwards would leave the player in that state.
        character_state = KICKING;
        OnPlayerKick(currentKickForce);
    } else {
        character_state = SLIDING;
        OnPlayerTackle();
    }
}

void SoccerPlayerController::Cast(int p_slot) {
    const Ref<BaseCharacterSkills> skill = SkillIn(p_slot);
    skill->onCooldown = true;
    viewControl->hudPanel->SkillCooldown(p_slot, skill->cooldown, Call<&BaseCharacterSkills::OnCooldownFinishAction>(skill.Get()));
    // After any other skill the player stays in the free state that CancelAim has set, and can run
    // or aim at once.
    if (skill->skillID == SKILL_SUPER_KICK) character_state = KICKING;
    OnSkillCast(skill->skillID);
}

// ---- Input

static constexpr int RIGHT_BUTTON = 1;

void SoccerCharacterInput::OnFrame() {
    LockControl(*controller, !controller->canMove || controller->character_state >= KICKING);
    CharacterBaseInput::OnFrame();
    // Noted even while input is not allowed, so that a press that began over the UI does not
    // become a slide later.
    if (Input::IsMouseDown(RIGHT_BUTTON)) isRightPressOnWorld = !InputController::instance->isUICameraOverUI();
    if (!controller->canMove || !InputController::instance->isAllowInput) return;
    const CHARACTER_STATE pressed = FindPressed();
    // A stick may interrupt another aim or a kick or slide, as FindTouched has already left out
    // the cases where it must not. Keys and the mouse start an aim only from a free state.
    const bool isSwitched = controls == CONTROLS::TOUCH && pressed != NONE;
    if (controller->isAiming() && pressed == controller->character_state) {
        controller->Aim(FindAim());
    } else if (!controller->isAiming() || isSwitched) {
        if (pressed != NONE && (isSwitched || controller->character_state <= DRIBBLING)) controller->StartAim(pressed);
    } else if (controls == CONTROLS::TOUCH && touchControl->isCancelSkill) {
        controller->CancelAim();
        touchControl->OnDragEndCancel();
    } else {
        controller->Release();
    }
}

CHARACTER_STATE SoccerCharacterInput::FindPressed() {
    const CHARACTER_STATE touched = FindTouched();
    if (touched != NONE) controls = CONTROLS::TOUCH;
    // While a stick's aim is open, NONE means that the finger has lifted. The mouse is not asked
    // then, so that OnFrame gets to release or cancel the aim.
    if (touched != NONE || (controls == CONTROLS::TOUCH && controller->isAiming())) return touched;
    const CHARACTER_STATE clicked = FindClicked();
    if (clicked != NONE) controls = CONTROLS::KEYBOARD;
    return clicked;
}

// A shot or a slide takes the place of whatever else the player is doing, unless they are stunned. A skill has to wait until they are free.
CHARACTER_STATE SoccerCharacterInput::FindTouched() const {
    const CHARACTER_STATE state = controller->character_state;
    const auto isHeld = [state](const Ref<InputComponentJoystick>& p_stick, CHARACTER_STATE p_skill) {
        return p_stick->isPress() && (state <= DRIBBLING || state == p_skill);
    };
    const bool mayShoot = state != KICKING && state != STUNNED && controller->MayAim(AIMING_KICK);
    if (mayShoot && touchControl->shoot_joystick->isPress()) return AIMING_KICK;
    if (state != STUNNED && controller->MayAim(AIMING_TACKLE) && touchControl->tackle_joystick->isPress()) return AIMING_TACKLE;
    if (isHeld(touchControl->skill1_joystick, AIMINIG_SKILL_1)) return AIMINIG_SKILL_1;
    if (isHeld(touchControl->skill2_joystick, AIMINIG_SKILL_2)) return AIMINIG_SKILL_2;
    return NONE;
}

// A press kicks or slides when it ends; whoever gets the ball while a button is held has to press it again. Q and E aim a skill, and cancel it the
// second time; a click casts it. Fingers do all this with the sticks alone, since they also touch the field beside them.
CHARACTER_STATE SoccerCharacterInput::FindClicked() {
    const InputController& input = *InputController::instance;
    const bool isHeld = Input::isMouseHovering() && input.isWorldPress();
    // This also drops a key press that StartAim refused in the frame before, for example during a
    // cooldown.
    if (keyAim != controller->character_state) keyAim = NONE;  // a goal, a stun or the ball has ended the aiming
    for (const auto& [key, skill] : {std::pair{"Skill1", AIMINIG_SKILL_1}, std::pair{"Skill2", AIMINIG_SKILL_2}}) {
        if (!Input::IsDown(key)) continue;
        if (keyAim == skill) {
            controller->CancelAim();
            keyAim = NONE;
        } else if (!controller->isAiming()) {
            keyAim = skill;
        }
    }
    const bool isClicked = input.isMainTouchBegin && isHeld;
    if (keyAim != NONE && !isClicked) return keyAim;
    if (std::exchange(keyAim, NONE) != NONE) return NONE;  // or the press would kick the ball as well
    // A button still held after the click that cast a skill is neither a new click nor part of a
    // kick's aim, so it does nothing.
    const bool isShooting = isHeld && (isClicked || controller->character_state == AIMING_KICK);
    const bool isSliding =
        isRightPressOnWorld && Input::IsMouseHeld(RIGHT_BUTTON) && (Input::IsMouseDown(RIGHT_BUTTON) || controller->character_state == AIMING_TACKLE);
    // With both buttons held the ball decides: a kick with it, a slide without it. A left press
    // alone is returned even without the ball, and StartAim refuses it.
    if (isShooting && (controller->MayAim(AIMING_KICK) || !isSliding)) return AIMING_KICK;
    return isSliding ? AIMING_TACKLE : NONE;
}

Vector3 SoccerCharacterInput::FindAim() const {
    if (controls == CONTROLS::KEYBOARD) {
        const Ray ray = camera->ScreenToRay(InputController::instance->position);
        // Finds where the mouse ray meets the level plane at the player's height. With the camera
        // 10 above the player and a ray direction of y = -0.5, the factor is -10 / -0.5 = 20.
        const float height = controller->object().position().y - ray.origin.y;
        return ray.origin + ray.direction * (height / ray.direction.y) - controller->object().position();
    }
    constexpr float LEAST = 0.2f;  // of the stick's radius; a smaller deflection keeps the last direction
    using Stick = Ref<InputComponentJoystick>;
    const std::pair<CHARACTER_STATE, Stick> sticks[] = {{AIMING_KICK, touchControl->shoot_joystick},
                                                        {AIMING_TACKLE, touchControl->tackle_joystick},
                                                        {AIMINIG_SKILL_1, touchControl->skill1_joystick},
                                                        {AIMINIG_SKILL_2, touchControl->skill2_joystick}};
    // One axis is enough: (0.1, 0.25) counts, (0.15, 0.15) does not. The zero vector at the end
    // makes Aim keep its direction.
    for (const auto& [aim, stick] : sticks)
        if (aim == controller->character_state && std::max(std::abs(stick->rawX), std::abs(stick->rawY)) > LEAST)
            return InputController::FindDirection(*mainCam, stick->rawX, stick->rawY);
    return {};
}

}  // namespace game::goalmatch
