#pragma once

#include "game/minigames/goalmatch/soccer/SoccerPlayerBaseController.h"

namespace game::goalmatch {

// The ids of the skills that the rules of the match name. They have no special rule for the barrier.
enum SkillId { SKILL_STUN_DISC = 2, SKILL_SUPER_KICK, SKILL_SWAP_DISC, SKILL_TELEPORT_DISC };

// One of the five skills, of which a player takes two into a match.
class SoccerSkillsVO : public Asset {
    EXPOSE(SoccerSkillsVO, Asset, skillID, skillTemplate, displayIcon, displayName, description, duration, cooldown)
public:
    int skillID = 0;
    Ref<SceneObject> skillTemplate;
    std::string displayIcon;  // a sprite
    std::string displayName, description, duration, cooldown;
};

// ---- Objects that a skill sends out

// An object that a skill sends out. The caster's client moves it and decides what it hits; the other clients show it where that client says.
class BaseSkillEffect : public Component {
    EXPOSE(BaseSkillEffect, Component)
public:
    Callback<void(SoccerPlayerBaseController&)> OnHit;  // an opponent

    Ref<SoccerSyncTransform> syncTransform;
    Ref<SoccerPlayerBaseController> owner;

    void Begin(SoccerPlayerBaseController& p_owner, int p_skill);
    void OnContactBegin(SceneObject& p_other) override;

protected:
    bool isSender() const { return owner && owner->isMe(); }
    virtual void MeetOpponent(SoccerPlayerBaseController& p_player);
};

// A wall that the ball bounces off, and that opponents have to run around.
class EffectBarrier : public BaseSkillEffect {
    EXPOSE(EffectBarrier, BaseSkillEffect)
protected:
    void MeetOpponent(SoccerPlayerBaseController&) override {}
};

// A disc that stuns an opponent. It vanishes at the second wall.
class EffectStunDisc : public BaseSkillEffect {
    EXPOSE(EffectStunDisc, BaseSkillEffect, rb)
public:
    Callback<void()> OnLost;  // at the second wall

    Ref<RigidBody> rb;
    int bounceCount = 0;

    void OnCollisionBegin(const Collision& p_collision) override;
};

class EffectSwapDisc : public BaseSkillEffect {
    EXPOSE(EffectSwapDisc, BaseSkillEffect)
};

// ---- The skills themselves. Every player has an object of each skill that they can cast.

class BaseCharacterSkills : public Component {
    EXPOSE(BaseCharacterSkills, Component, skillID, skillTemplate, aimDisplay, duration, cooldown, usableWithBall, usableWithoutBall)
public:
    int skillID = 0;
    Ref<SceneObject> skillTemplate;  // the object that the skill sends out
    Ref<SoccerMeterScript> aimDisplay;
    float duration = 0, cooldown = 0;  // seconds
    bool usableWithBall = false, usableWithoutBall = false;

    Ref<SoccerPlayerBaseController> playerController;
    Ref<SceneObject> skillObj;  // the object that was sent out last
    bool onCooldown = false;

    void SetValues(SoccerPlayerBaseController& p_player);
    virtual void InstantiateSkill() {}   // on every client; starts from the player's place, in the direction in which they look
    void EndSkill(float p_seconds = 0);  // removes the object after that time; only the caster's client notices by itself that it has hit or arrived
    void OnCooldownFinishAction() { onCooldown = false; }

protected:
    Ref<SceneObject> LetGo();  // of the object that was sent out last, which stays where it is
    SceneObject& SendOut(float p_ahead, float p_height, float p_seconds);
    void Fly(SceneObject& p_disc, float p_distance, const Callback<void()>& p_onArrival = nullptr) const;  // takes `duration` seconds
    bool isMine() const { return playerController->isMe(); }
};

class SkillBarrier : public BaseCharacterSkills {
    EXPOSE(SkillBarrier, BaseCharacterSkills)
public:
    void InstantiateSkill() override;

private:
    Ref<SceneObject> earlier;  // a player with the skill in both slots can raise two
};

class SkillStunDisc : public BaseCharacterSkills {
    EXPOSE(SkillStunDisc, BaseCharacterSkills, force)
public:
    Callback<void(SoccerPlayerBaseController& p_owner, SoccerPlayerBaseController& p_target, float p_seconds)> OnDiscHit;
    Callback<void(SoccerPlayerBaseController& p_owner)> OnDiscLost;
    float force = 10;  // the impulse of the throw

    void InstantiateSkill() override;

private:
    void EffectOnDiscHit(SoccerPlayerBaseController& p_target);
};

class SkillSuperKick : public BaseCharacterSkills {
    EXPOSE(SkillSuperKick, BaseCharacterSkills)
public:
    Callback<void(SoccerPlayerBaseController& p_owner, float p_force)> OnSuperKick;

    void InstantiateSkill() override;
};

class SkillSwapDisc : public BaseCharacterSkills {
    EXPOSE(SkillSwapDisc, BaseCharacterSkills, distance)
public:
    Callback<void(SoccerPlayerBaseController& p_owner, SoccerPlayerBaseController& p_target)> OnSwapPosition;
    float distance = 10;  // metres

    void InstantiateSkill() override;

private:
    void SwapPosition(SoccerPlayerBaseController& p_target) { OnSwapPosition(*playerController, p_target); }
};

class SkillTeleportDisc : public BaseCharacterSkills {
    EXPOSE(SkillTeleportDisc, BaseCharacterSkills, distance)
public:
    Callback<void(SoccerPlayerBaseController& p_owner)> OnTeleportEnd;
    float distance = 8;  // metres

    void InstantiateSkill() override;
    void OnFrame() override;

private:
    void Arrive();

    bool isFlying = false;  // it may reach its end and the edge in the same frame
};

}  // namespace game::goalmatch
