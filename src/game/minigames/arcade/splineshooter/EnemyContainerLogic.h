#pragma once

#include "game/minigames/arcade/splineshooter/EnemyLogicController.h"

namespace game::arcade::splineshooter {

// Sways the whole formation from side to side, faster with every enemy that it loses.
class EnemyContainerLogic : public Component {
    EXPOSE(EnemyContainerLogic, Component)
public:
    void Reset();                                  // above the field
    void InitContainerValues();                    // for a new formation
    void UpdateContainerValues(bool p_speedOnly);  // after losses; without it also how far there is room to the sides
    void ActivateEnemies(int p_wave);

    void OnFrame() override { UpdateXPosition(); }

private:
    void UpdateXPosition();

    float horizontalSpeed = 0.5f;   // units a second
    float horizontalSpeedMult = 1;  // -1 to the left
    float horizontalMinX = -2, horizontalMaxX = 2;
    std::size_t startChildCount = 0;
};

// Lays out a formation, and says when each enemy leaves it for the first time: the lowest rows first, from the outside in.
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
