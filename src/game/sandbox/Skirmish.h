#pragma once

#include <vector>

#include "game/combat/agents/AICombatant.h"

namespace game {

// Lets two teams of agents fight and judges their hits, as a battle game would, but without a server.
class Skirmish : public Component {
    EXPOSE(Skirmish, Component, firstTeam, secondTeam)
public:
    using Team = std::vector<Ref<AICombatant>>;

    Team firstTeam, secondTeam;

    void OnStart() override;

private:
    void Prepare(const Team& p_team, const Team& p_opponents);
};

}  // namespace game
