#pragma once

#include "game/character/CharacterBaseInput.h"
#include "game/minigames/goalmatch/soccer/SoccerPlayerBaseController.h"

namespace game::goalmatch {

class HUDPanel;
class SoccerTouchControls;
class SoccerViewControl;

// In the states up to AIMINIG_SKILL_2 the player can run.
enum class CHARACTER_STATE { NONE, DRIBBLING, AIMING_KICK, AIMING_TACKLE, AIMINIG_SKILL_1, AIMINIG_SKILL_2, KICKING, SLIDING, STUNNED };

// The local player: a state machine between running, aiming and acting. It reports the player's actions to the match. The match then calls BallKick,
// Tackle or CastSkill, here as for the copies on the other clients.
class SoccerPlayerController : public SoccerPlayerBaseController {
    EXPOSE(SoccerPlayerController, SoccerPlayerBaseController, rootAimMeter, aimMeter, minKickForce, maxKickForce, forceMultiplier)
public:
    Callback<void(float p_force)> OnPlayerKick;
    Callback<void()> OnPlayerTackle;
    Callback<void(int p_aim)> OnStartAim, OnEndAim;
    Callback<void(int p_skill)> OnSkillCast;

    Ref<SoccerViewControl> viewControl;
    Ref<SceneObject> rootAimMeter, aimMeter;                          // the arrow, and its bar
    float minKickForce = 8, maxKickForce = 24, forceMultiplier = 22;  // forceMultiplier is the increase in a second
    Ref<BaseCharacterSkills> skill1, skill2;
    CHARACTER_STATE character_state = CHARACTER_STATE::NONE;
    float currentKickForce = 0;

    void BindControls(SoccerViewControl& p_view);
    void SetSkills(const SoccerSkillsVO& p_skill1, const SoccerSkillsVO& p_skill2);
    void EnableMovement(bool p_enable) override;
    void Reset() override;
    void StopMovement(float p_seconds) override;

    // ---- Aiming, in a state from AIMING_KICK to AIMINIG_SKILL_2
    bool isAiming() const { return character_state >= CHARACTER_STATE::AIMING_KICK && character_state <= CHARACTER_STATE::AIMINIG_SKILL_2; }
    bool MayAim(CHARACTER_STATE p_aim) const;
    bool CanUseSkill(int p_slot) const;  // 1 or 2
    void StartAim(CHARACTER_STATE p_aim);
    void Aim(const Vector3& p_direction);  // a zero vector keeps the last direction
    void Release();                        // kicks, slides or casts
    void CancelAim();
    void HideSkillAim();

    void OnFrame() override;

protected:
    void OnKicked() override {
        if (character_state == CHARACTER_STATE::KICKING) Settle();  // the player may have been stunned meanwhile
    }
    void OnSlid() override;
    void OnRecovered() override { Settle(); }

private:
    Ref<BaseCharacterSkills> SkillIn(int p_slot) const { return p_slot == 1 ? skill1 : skill2; }
    SceneObject& AimDisplay() const;
    int AimId() const;
    void Cast(int p_slot);
    void Settle();
    void ShowControls() const;
};

// Reads the sticks on the screen, or keys and the mouse: whichever the player used last.
class SoccerCharacterInput : public CharacterBaseInput {
    EXPOSE(SoccerCharacterInput, CharacterBaseInput)
public:
    enum class CONTROLS { TOUCH, KEYBOARD };

    Ref<SoccerTouchControls> touchControl;
    Ref<SoccerPlayerController> controller;
    CONTROLS controls = CONTROLS::TOUCH;

    bool CheckActiveJump() override { return false; }
    bool CheckCrouching() override { return false; }
    void OnFrame() override;

private:
    CHARACTER_STATE FindPressed();
    CHARACTER_STATE FindTouched() const;
    CHARACTER_STATE FindClicked();
    Vector3 FindAim() const;

    CHARACTER_STATE keyAim = CHARACTER_STATE::NONE;  // the skill that a key has chosen, until the mouse casts it
    bool isRightPressOnWorld = false;                // the right mouse button went down over the world
};

}  // namespace game::goalmatch
