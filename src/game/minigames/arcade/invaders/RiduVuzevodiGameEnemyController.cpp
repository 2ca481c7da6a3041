/*
 * Animates, moves and removes single invaders, and builds their formation. The invaders share
 * their speed and direction in static fields, so the march turns for all of them at once. Hits and
 * landings on the player are passed to the play manager, which decides what follows and calls Kill
 * itself.
 */
#include "game/minigames/arcade/invaders/RiduVuzevodiGameEnemyController.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/minigames/arcade/invaders/RiduVuzevodiGamePlayManager.h"

namespace game::arcade::invaders {

REGISTER(RiduVuzevodiGameEnemyController)
REGISTER(RiduVuzevodiGameEnemyCreator)

void RiduVuzevodiGameEnemyController::OnEnable() {
    if (!SpriteFrame1) DbLog::LogWarning("Empty Enemy SpriteFrame1. Set the sprite in the editor!");
    if (!SpriteFrame2) DbLog::LogWarning("Empty Enemy SpriteFrame2. Set the sprite in the editor!");
}

float RiduVuzevodiGameEnemyController::UpdateSprite(bool p_alsoMove) {
    // Switches between 0 and 1. The pose changes even when the invader stays in place, as on the
    // title screen.
    spriteFrameIndex = 1 - spriteFrameIndex;
    if (SpriteFrame1) SpriteFrame1->SetActive(spriteFrameIndex == 0);
    if (SpriteFrame2) SpriteFrame2->SetActive(spriteFrameIndex == 1);
    if (p_alsoMove) object().SetPosition(object().position() + Vector3{MoveDirection * MoveVel, 0, 0});
    return object().position().x;
}

float RiduVuzevodiGameEnemyController::dropDownRow() {
    constexpr float DROP = 0.25f;
    object().SetPosition(object().position() - Vector3{0, DROP, 0});
    return object().position().y;
}

// The explosion is not a part of the formation, which is cleared for the next wave as soon as its last invader has been hit.
void RiduVuzevodiGameEnemyController::Kill() {
    constexpr float EFFECT_SECONDS = 1.5f;
    SceneObject& explosion = ExplosionPrefab->Instantiate(object().position(), {}, *object().parent()->parent());
    explosion.SetActive(true);
    explosion.Destroy(EFFECT_SECONDS);
    RiduVuzevodiGameSoundConfig::PlayOnce(RiduVuzevodiGameSoundConfig::TARGET_EXPLOSION);
    // Comes last, since the explosion needs the position and the parents of the invader.
    object().Destroy();
}

void RiduVuzevodiGameEnemyController::missileHit() {
    // Does not call Kill directly, because the manager has to take the invader off its list and
    // add the score first.
    if (gameLogicManager) gameLogicManager->EnemyHit(*this);
}

void RiduVuzevodiGameEnemyController::OnFrame() {
    constexpr float POSE_SECONDS = 0.5f;
    if (!autoPlay) return;
    countdown -= Clock::delta();
    if (countdown >= 0) return;
    countdown = POSE_SECONDS;
    UpdateSprite(false);
}

void RiduVuzevodiGameEnemyController::OnContactBegin(SceneObject& p_other) {
    // Invaders wear away the shields by touching them. The pieces are only hidden, so that the
    // next round can show them again.
    if (p_other.tag == "BLOCK") p_other.SetActive(false);
    if (p_other.tag == "Player" && gameLogicManager) gameLogicManager->DoGameOver();
}

std::vector<Ref<RiduVuzevodiGameEnemyController>> RiduVuzevodiGameEnemyCreator::CreateEnemies() {
    EnemyContainer->DestroyChildren();
    std::vector<Ref<RiduVuzevodiGameEnemyController>> enemies;
    for (int row = 0; row < Rows; ++row) {
        // Two rows share a kind: rows 0 and 1 use prefab 0, rows 2 and 3 prefab 1, and the rows
        // from 4 on prefab 2. Five rows therefore need three prefabs.
        const Ref<SceneObject>& kind = EnemyPrefabs.at(static_cast<std::size_t>(std::min(row / 2, 2)));
        for (int column = 0; column < Columns; ++column) {
            SceneObject& enemy = kind->Instantiate(*EnemyContainer);
            const float fromMiddle = static_cast<float>(column) - static_cast<float>(Columns - 1) / 2;
            // The columns are centred: 11 of them run from -5 to 5. With an offset and a spacing
            // of 1, row 0 is at height 1 and row 4 at height 5.
            enemy.SetLocalPosition({fromMiddle * XSpacing, (YOffset + static_cast<float>(row)) * YSpacing, 0});
            enemy.SetActive(true);
            enemies.push_back(enemy.Get<RiduVuzevodiGameEnemyController>());
        }
    }
    return enemies;
}

}  // namespace game::arcade::invaders
