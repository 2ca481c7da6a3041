#pragma once

#include "game/combat/agents/AIChaser.h"
#include "game/combat/agents/enemies/AIEnemyController.h"

namespace game {

// A spider that waits at its spawn point, shoots webs at players who come near, and chirps now and then.
class AIEnemySpider : public AIChaser<AIEnemyController> {
    EXPOSE(AIEnemySpider, AIChaser, JumpUp)
public:
    void JumpUp();
    void OnTargetReached() override;

    void OnEnable() override;
    void OnFrame() override;

private:
    std::string_view shotSound() const override { return "petsystem_egghunt_spidershootweb"; }
    Routine PlayAppearSounds();
    void AnimateMovement();
};

// A spider that goes back to its patrol when it has lost its target.
class AISpiderPatrol : public AIEnemySpider {
    EXPOSE(AISpiderPatrol, AIEnemySpider)
    void ResetTarget() override;
};

// A spider that stays hidden until a character walks into its AISurprisePoints.
class AISpiderSurprise : public AISpiderPatrol {
    EXPOSE(AISpiderSurprise, AISpiderPatrol)
};

}  // namespace game
