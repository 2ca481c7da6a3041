#pragma once

#include "game/minigames/arcade/splineshooter/EnemyLogicController.h"

namespace game::arcade::splineshooter {

// Moves the whole formation from side to side, faster with each enemy that it loses.
class EnemyContainerLogic : public Component {
    EXPOSE(EnemyContainerLogic, Component)
public:
    void Reset();                                  // puts the formation above the field
    void InitContainerValues();                    // called for a new formation
    void UpdateContainerValues(bool p_speedOnly);  // called after losses; unless p_speedOnly is set, it also updates how far the formation can move
    void ActivateEnemies(int p_wave);

    void OnFrame() override { UpdateXPosition(); }

private:
    void UpdateXPosition();

    float horizontalSpeed = 0.5f;   // units a second
    float horizontalSpeedMult = 1;  // 1 is right, -1 left
    float horizontalMinX = -2, horizontalMaxX = 2;
    std::size_t startChildCount = 0;
};

// Creates a formation, and sets when each enemy leaves it for the first time: the lowest rows first, from the outside in.
class EnemyLayouts : public Component {
    EXPOSE(EnemyLayouts, Component, EnemyA, EnemyB, EnemyC, EnemyContainer)
public:
    using MoveDelayFunc = void (*)(EnemyLogicController&);

    Ref<SceneObject> EnemyA, EnemyB, EnemyC;
    Ref<SceneObject> EnemyContainer;

    void Level1Layout() const;
    void LayoutRow(const SceneObject& p_enemy, int p_count, float p_y, MoveDelayFunc p_delay) const;

private:
    static void MoveDelayA(EnemyLogicController& p_enemy);
    static void MoveDelayB(EnemyLogicController& p_enemy);
    static void MoveDelayC(EnemyLogicController& p_enemy);
};

}  // namespace game::arcade::splineshooter
