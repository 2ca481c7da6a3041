#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade::invaders {

class RiduVuzevodiGamePlayManager;

// An invader. The march of the play manager moves it; on the title screen only its legs move.
class RiduVuzevodiGameEnemyController : public Component {
    EXPOSE(RiduVuzevodiGameEnemyController, Component, SpriteFrame1, SpriteFrame2, ScoreValue, ExplosionPrefab, autoPlay)
public:
    static inline float MoveVel = 0.05f;    // units per step
    static inline float MoveDirection = 1;  // 1 is right, -1 left

    Ref<SceneObject> SpriteFrame1, SpriteFrame2;  // its two poses
    int ScoreValue = 10;
    Ref<SceneObject> ExplosionPrefab;
    Ref<RiduVuzevodiGamePlayManager> gameLogicManager;
    bool autoPlay = false;

    float UpdateSprite(bool p_alsoMove);  // switches to the other pose, and returns the position along the row
    float dropDownRow();                  // returns its new height
    void Kill();
    void missileHit();

    void OnEnable() override;
    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override;

private:
    int spriteFrameIndex = 0;
    float countdown = 0.5f;  // seconds
};

// Creates the formation: rows of three kinds, the lowest ones first.
class RiduVuzevodiGameEnemyCreator : public Component {
    EXPOSE(RiduVuzevodiGameEnemyCreator, Component, EnemyContainer, EnemyPrefabs, YOffset, Rows, Columns, XSpacing, YSpacing)
public:
    Ref<SceneObject> EnemyContainer;
    std::vector<Ref<SceneObject>> EnemyPrefabs;
    float YOffset = 1;  // in rows
    int Rows = 5, Columns = 11;
    float XSpacing = 1, YSpacing = 1;

    std::vector<Ref<RiduVuzevodiGameEnemyController>> CreateEnemies();  // replaces the last formation
};

}  // namespace game::arcade::invaders
