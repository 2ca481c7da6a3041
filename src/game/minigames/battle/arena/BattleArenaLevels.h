/*
 * Declares the levels of the arena, which hold the positions and templates that a match is set up
 * from. The level for matches between players only offers lists of starting positions, while the
 * one against robots also creates its enemies in Init, finds them by name and keeps count of them.
 * Its two callbacks carry hits and removals to whoever runs the match.
 */
#pragma once

#include "game/combat/agents/robots/AIController.h"
#include "game/minigames/battle/common/BattleArenaStageVO.h"
#include "game/minigames/battle/common/BattleLevelController.h"

namespace game::battle {

// Adds no behaviour; the arena merely gets a component type of its own, as with the items handler
// below.
class BattleArenaItemPickupController : public BattleItemPickupController {
    EXPOSE(BattleArenaItemPickupController, BattleItemPickupController)
};

class BattleArenaItemsHandler : public BattleItemsHandler {
    EXPOSE(BattleArenaItemsHandler, BattleItemsHandler)
};

class BattleArenaLevelController : public BattleLevelController {
    EXPOSE(BattleArenaLevelController, BattleLevelController, stageVO)
public:
    // The stage that this level belongs to.
    Shared<BattleArenaStageVO> stageVO;
};

// The level of one stage, for matches between players.
class BattleArenaLevelVSTeam : public BattleArenaLevelController {
    EXPOSE(BattleArenaLevelVSTeam, BattleArenaLevelController, teamAPositions, teamBPositions, battleRoyalePositions)
public:
    using Positions = std::vector<Ref<SceneObject>>;

    // Two lists for matches between teams, and one for matches where everybody fights alone.
    Positions teamAPositions, teamBPositions, battleRoyalePositions;

    virtual const Positions& GetTeamAPositions() const { return teamAPositions; }
    virtual const Positions& GetTeamBPositions() const { return teamBPositions; }
    virtual const Positions& GetBattleRoyalPositions() const { return battleRoyalePositions; }
};

// The level where all players fight robots. Every client creates the same robots, and the host simulates them.
class BattleArenaLevelVSAI : public BattleArenaLevelController {
    EXPOSE(BattleArenaLevelVSAI, BattleArenaLevelController, enemyTurretTemplate, enemyPatrolTemplate, enemyBossTemplate, enemyTurretPositions,
           enemyPatrolPositions, enemyBossPositions)
public:
    // Has to be set before Init, which passes it on to each robot.
    AICombatant::HitCallback OnActionHitTarget;
    // Called after the robot has left the list, so 0 means that none is left.
    Callback<void(AIController&, int p_remaining)> OnActionRemoveEnemy;

    Ref<SceneObject> enemyTurretTemplate, enemyPatrolTemplate, enemyBossTemplate;
    std::vector<Ref<SceneObject>> enemyTurretPositions;
    // A path serves twice: its object is where the robot appears, and the path itself is what it
    // patrols.
    std::vector<Ref<AIPatrolPath>> enemyPatrolPositions;
    std::vector<Ref<SceneObject>> enemyBossPositions;

    std::vector<Ref<AIController>> enemies;  // the robots that are alive

    int numberOfEnemiesRemaining() const { return static_cast<int>(enemies.size()); }
    void SetHost(bool p_isHost);  // called again when the host changes
    void RegisterEnemy(AIController& p_enemy);
    // Handles the death callback of each robot that GenerateEnemy creates.
    void UnregisterEnemy(AICombatant& p_enemy);

    void Init() override;
    Ref<AICombatant> GetEnemy(const std::string& p_id) const override;

private:
    AIController& GenerateEnemy(const Ref<SceneObject>& p_template, SceneObject& p_position, int p_index);
};

}  // namespace game::battle
