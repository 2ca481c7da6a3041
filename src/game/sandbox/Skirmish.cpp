/*
 * Readies two teams by calling Prepare twice with the arguments swapped. The agents of a team
 * share one target list, filled with the opponents' objects, and one hit callback, which harms
 * opponents alone.
 */
#include "game/sandbox/Skirmish.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(Skirmish)

void Skirmish::OnStart() {
    Prepare(firstTeam, secondTeam);
    Prepare(secondTeam, firstTeam);
}

void Skirmish::Prepare(const Team& p_team, const Team& p_opponents) {
    const Shared<AITargets> targets = std::make_shared<AITargets>();
    for (AICombatant& opponent : LiveList(p_opponents)) targets->push_back(&opponent.object());

    // The captured reference leads to a member of this component, so it stays valid after Prepare
    // returns and sees the team as it is at each hit.
    const auto judgeHit = [&p_opponents](PlayerBaseController& p_shooter, Ref<PlayerBaseController> p_hit, BulletController&, float p_damage) {
        const Ref<AICombatant> victim = p_hit.As<AICombatant>();
        if (!victim || !Contains(p_opponents, victim)) return;
        victim->OnTakeDamage(p_damage, &p_shooter.object());
        if (victim->currentHealth <= 0) victim->OnDeath();
    };
    for (AICombatant& agent : LiveList(p_team)) {
        agent.SetHost(true);
        agent.Reset();
        agent.SetTargetList(targets);
        agent.BindWeapon(agent.object().name);
        agent.OnActionHitTarget = {this, judgeHit};
    }
}

}  // namespace game
