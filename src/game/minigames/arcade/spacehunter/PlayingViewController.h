#pragma once

#include <map>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/arcade/spacehunter/IngameManager.h"

namespace game::arcade::spacehunter {

// Shows how many enemies of a type are left in the wave, with a model of that type.
class EnemyInfoItem : public Component {
    EXPOSE(EnemyInfoItem, Component, countLabel, model)
public:
    Ref<Label> countLabel;
    Ref<SceneObject> model;  // the parent of the model

    void SetEnemyIcon(const EnemyController& p_enemy) const;
    void SetEnemyNumber(int p_number) const;
};

// The HUD of a run: the wave and its enemies, the ship's health, its power-ups and how long they last.
class PlayingViewController : public Component {
    EXPOSE(PlayingViewController, Component, playerIcon, playerLevelTxt, levelText, healthText, healthSlider, magnetSlider, bulletSlider, bullets,
           enemyInfoViewTrans, enemyInfoItemPrefab)
public:
    Ref<SceneObject> playerIcon;  // the parent of the ship's model
    Ref<Label> playerLevelTxt;
    Ref<Label> levelText, healthText;
    Ref<Sprite> healthSlider;
    Ref<Sprite> magnetSlider, bulletSlider;  // each is on its background, which is shown while the power-up lasts
    std::vector<Ref<SceneObject>> bullets;   // one picture for each gun
    Ref<SceneObject> enemyInfoViewTrans, enemyInfoItemPrefab;

    void SetPlayerInfo(const CharacterInforController& p_ship);
    void SetUpEnemyInfo(const std::vector<EnemyParameterData>& p_enemies);
    void UpdateDeadEnemy(const EnemyController& p_enemy);
    void SetPlayerHealthUI(int p_current, int p_maximum);
    void CountDownMagnetMode(float p_part) { ShowBar(*magnetSlider, p_part); }
    void CountDownBulletsMode(float p_part, int p_bulletCount);

    void OnCreate() override;
    void OnStart() override;

private:
    void GameStateChanged(IngameState p_state);
    static void ShowBar(Sprite& p_bar, float p_part);

    struct Entry {
        Ref<EnemyInfoItem> item;
        int number = 0;
    };
    std::map<EnemyType, Entry> dicEnemyInfo;
    Routine cRFilling;
};

// A text in the world that rises and fades out.
class FadingTextController : public Component {
    EXPOSE(FadingTextController, Component, textMesh)
public:
    Ref<Label> textMesh;

    void SetTextAndMoveUp(const std::string& p_text, float p_movingUpSpeed, const Color& p_color);
};

}  // namespace game::arcade::spacehunter
