/*
 * Shows the state of a run on the screen: the wave, the ship and its health, the power-ups left
 * and the enemies to destroy. It subscribes to the signals of the game and the player when it is
 * created, and afterwards each display is changed by the handler of its signal. Enemy counts are
 * set up from the list of a wave and lowered with each death. A separate component lets a text
 * rise and fade.
 */
#include "game/minigames/arcade/spacehunter/PlayingViewController.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/minigames/arcade/spacehunter/Easing.h"
#include "game/minigames/arcade/spacehunter/ModelIcon.h"

namespace game::arcade::spacehunter {

REGISTER(EnemyInfoItem)
REGISTER(PlayingViewController)
REGISTER(FadingTextController)

void EnemyInfoItem::SetEnemyIcon(const EnemyController& p_enemy) const {
    constexpr float SIZE = 54;
    ShowModelIcon(*model, p_enemy.object(), SIZE);
}

void EnemyInfoItem::SetEnemyNumber(int p_number) const {
    countLabel->text = ToText(p_number);
    // An enemy type disappears from the list once its number reaches 0.
    object().SetActive(p_number > 0);
}

void PlayingViewController::OnCreate() {
    // The game manager sets its instance in its own OnCreate, which therefore has to run before
    // this one.
    IngameManager& game = *IngameManager::instance;
    game.EventWave.Add(Call<&PlayingViewController::SetUpEnemyInfo>(this));
    game.GameStateChanged.Add(Call<&PlayingViewController::GameStateChanged>(this));
    game.DeathAction.Add(Call<&PlayingViewController::UpdateDeadEnemy>(this));
    game.player->PlayerHealthChanged.Add(Call<&PlayingViewController::SetPlayerHealthUI>(this));
    game.player->PlayerPickedMagnet.Add(Call<&PlayingViewController::CountDownMagnetMode>(this));
    game.player->PlayerPickedBullet.Add(Call<&PlayingViewController::CountDownBulletsMode>(this));
}

void PlayingViewController::OnStart() { SetPlayerInfo(IngameManager::instance->player->characterContainer->Selected()); }

void PlayingViewController::GameStateChanged(IngameState p_state) {
    // The saved number is already raised when the next wave starts, so the text shows the new
    // wave.
    if (p_state == IngameState::Ingame_Playing) levelText->text = Text("wave: ", IngameManager::savedLevel().Get());
    const bool isRunning = p_state == IngameState::Ingame_Playing || p_state == IngameState::Ingame_CompletedLevel;
    for (const Ref<SceneObject>& models : {playerIcon, enemyInfoViewTrans}) models->SetActive(isRunning);  // since dialogs do not dim them
}

void PlayingViewController::SetPlayerInfo(const CharacterInforController& p_ship) {
    constexpr float SIZE = 72;
    ShowModelIcon(*playerIcon, p_ship.object(), SIZE);
    playerLevelTxt->text = Text("LEVEL: ", p_ship.CurrentLevel());
}

void PlayingViewController::SetUpEnemyInfo(const std::vector<EnemyParameterData>& p_enemies) {
    enemyInfoViewTrans->DestroyChildren();
    // The entries refer to the items destroyed above, so both are cleared together.
    dicEnemyInfo.clear();
    for (const EnemyParameterData& enemy : p_enemies) {
        // The first enemy of a type creates an empty entry, which then gets its item; later ones
        // only raise the number. Three enemies of one type and two of another give two items, with
        // 3 and 2.
        Entry& entry = dicEnemyInfo[enemy.enemyType];
        if (!entry.item) {
            const auto& types = IngameManager::instance->enemyControls;
            const auto type = std::ranges::find(types, enemy.enemyType, [](const Ref<EnemyController>& p_each) { return p_each->enemyType; });
            entry.item = enemyInfoItemPrefab->Instantiate(*enemyInfoViewTrans).Get<EnemyInfoItem>();
            entry.item->SetEnemyIcon(**type);
        }
        entry.item->SetEnemyNumber(++entry.number);
    }
}

void PlayingViewController::UpdateDeadEnemy(const EnemyController& p_enemy) {
    const auto entry = dicEnemyInfo.find(p_enemy.enemyType);
    // An enemy left over from an earlier wave may have a type that is not listed in this one, and
    // is then ignored.
    if (entry != dicEnemyInfo.end()) entry->second.item->SetEnemyNumber(--entry->second.number);
}

void PlayingViewController::SetPlayerHealthUI(int p_current, int p_maximum) {
    constexpr float SECONDS = 0.3f;
    healthText->text = Text(p_current, " / ", p_maximum);
    // Stops the last animation, since two at once would both write the fill. The new one starts
    // from the fill now shown, so the bar does not jump.
    cRFilling.Stop();
    const float from = healthSlider->fill, to = static_cast<float>(p_current) / static_cast<float>(p_maximum);
    cRFilling =
        StartRoutine(Animate(SECONDS, LerpType::EaseOutCubic, [this, from, to](float p_part) { healthSlider->fill = Lerp(from, to, p_part); }));
}

void PlayingViewController::ShowBar(Sprite& p_bar, float p_part) {
    // Hides the parent, so that whatever surrounds the bar goes with it when the last report of 0
    // arrives.
    p_bar.object().parent()->SetActive(p_part > 0);
    p_bar.fill = p_part;
}

void PlayingViewController::CountDownBulletsMode(float p_part, int p_bulletCount) {
    ShowBar(*bulletSlider, p_part);
    // With 2 guns, the first two symbols are shown.
    for (std::size_t i = 0; i < bullets.size(); ++i) bullets[i]->SetActive(static_cast<int>(i) < p_bulletCount);
}

void FadingTextController::SetTextAndMoveUp(const std::string& p_text, float p_movingUpSpeed, const Color& p_color) {
    constexpr float WAY = 5;
    textMesh->text = p_text;
    textMesh->color = p_color;
    const Vector3 start = object().position();
    // The speed sets the duration and must be above 0: at 10 units a second, the way of 5 takes
    // half a second.
    StartRoutine(Animate(WAY / p_movingUpSpeed, LerpType::Liner, [this, start](float p_part) {
        // Each step starts from the stored position, so the height depends on the progress and not
        // on the number of frames.
        object().SetPosition(start + Vector3::UP * (WAY * p_part));
        textMesh->alpha = 1 - p_part;
        if (p_part == 1) object().SetActive(false);
    }));
}

}  // namespace game::arcade::spacehunter
