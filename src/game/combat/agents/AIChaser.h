#pragma once

#include <string_view>

#include "engine/audio/Audio.h"
#include "game/combat/agents/AIBehaviors.h"

namespace game {

// Adds to an AICombatant how spiders and attack drones fight: they follow a target from the moment it is detected, close in and shoot while it is in
// attack range, and return to the origin a second after losing it, even if they have seen it again meanwhile.
template <class Combatant> class AIChaser : public Combatant {
    EXPOSE(AIChaser, Combatant, attackStopDistanceRatio, origin)
public:
    static constexpr std::string_view SOUND_WARNING = "petsystem_egghunt_spidernearwarning", SOUND_APPEAR = "petsystem_egghunt_spiderappear";

    float attackStopDistanceRatio = 0.5f;  // the part of the attack range within which the agent stands still
    Ref<SceneObject> origin;               // a spawn point, or a drone's owner

    void OnDetectTarget(SceneObject& p_target) override {
        if (isStopped()) return;
        this->SetBehavior(AIBehaviorFollow::NAME);
        Combatant::OnDetectTarget(p_target);
        this->SetTarget(&p_target);
        if (!Audio::IsPlaying(SOUND_WARNING) && !Audio::IsPlaying(SOUND_APPEAR)) Audio::Play(SOUND_WARNING, &this->object());
    }

    void OnLostTarget() override {
        constexpr float PAUSE = 1;  // seconds
        Combatant::OnLostTarget();
        this->SetAllowMove(false);
        this->CallLater(PAUSE, Call<&AIChaser::EndPause>(this));
    }

    // Keeps the state if the owner has already reset the agent and set a health that came from the host.
    void OnStart() override {
        Combatant::OnStart();
        if (!this->aiDetectionModule) this->Reset();
    }

    void OnFrame() override {
        Combatant::OnFrame();
        if (this->isOutOfPlay() || isStopped()) return;
        UpdateAIStateTransitions();
        UpdateCurrentAIState();
    }

protected:
    virtual std::string_view shotSound() const = 0;
    virtual void ResetTarget() { this->SetTarget(origin); }

private:
    bool isStopped() const { return this->currentBehavior && !this->currentBehavior->enabled; }

    void EndPause() {
        if (isStopped()) return;
        this->SetAllowMove(true);
        ResetTarget();
    }

    // An attack begins only with a line of sight, but goes on without one.
    void UpdateAIStateTransitions() { this->isAttacking = this->isTargetInAttackRange() && (this->isAttacking || this->isTargetSeen()); }

    void UpdateCurrentAIState() {
        const Ref<SceneObject> target = this->detectedTarget();
        if (!this->isAttacking || !target) return;
        this->SetTarget(this->IsFartherThan(attackStopDistanceRatio) ? target : Ref<SceneObject>(&this->object()));
        if (!this->TryAttack(*target)) return;
        this->SetOrientation(target->position());
        Audio::Play(shotSound(), &this->object());
    }
};

}  // namespace game
