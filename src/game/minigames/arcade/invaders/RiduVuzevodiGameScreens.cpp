/*
 * Runs the screens around a round: the table of best results, the title screen and the end of a
 * round. When a round ends with a good enough score, it is handed to the table, which stores the
 * entry and marks its row by newHighScoreIndex. Each edit of the initials goes to the data first,
 * and DisplayHighScores then draws the whole table anew. An index of -1 means that nothing is
 * being edited.
 */
#include "game/minigames/arcade/invaders/RiduVuzevodiGameScreens.h"

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"

namespace game::arcade::invaders {

REGISTER(RiduVuzevodiGameHighScoreViewManager)
REGISTER(RiduVuzevodiGameStartManager)
REGISTER(RiduVuzevodiGameOverManager)
REGISTER(RiduVuzevodiGameHigHScoreLogicHelper)

RiduVuzevodiGameHighScoreDataManager& RiduVuzevodiGameHighScoreViewManager::data() {
    if (highScoresData.highScores.empty()) highScoresData.Load();
    return highScoresData;
}

void RiduVuzevodiGameHighScoreViewManager::OnDisable() {
    highScoresData.NewScoreDone();  // keeps initials that the player has edited, but not confirmed
    // Emptied only after the entry is finished, or the edits would be lost; the empty list also
    // makes data() load again next time.
    highScoresData = {};
    newHighScoreIndex = -1;
}

int RiduVuzevodiGameHighScoreViewManager::StartHighScoreCollection(int p_score, int p_wave, const std::string& p_name) {
    newHighScoreIndex = data().AddScore(p_name.empty() ? "___" : p_name, p_score, p_wave);
    DisplayHighScores();
    return newHighScoreIndex;
}

void RiduVuzevodiGameHighScoreViewManager::DisplayHighScores() {
    std::vector<Line> lines;
    // The number of lines so far is the row of this entry: with an index of 2 the third entry is
    // marked, and with -1 none is.
    for (const RiduVuzevodiGameHighScore& entry : data().highScores)
        lines.push_back({entry.initials, ToText(entry.score), std::ssize(lines) == newHighScoreIndex, false, entry.caretLoc});
    Show(lines);
    if (initialsButtons) initialsButtons->SetActive(newHighScoreIndex >= 0);
}

void RiduVuzevodiGameHighScoreViewManager::NewScoreIndexDir(int p_dir) {
    data().NewScoreNdxDir(p_dir);
    DisplayHighScores();
}

void RiduVuzevodiGameHighScoreViewManager::UpdateLetter(int p_dir) {
    data().UpdateLetter(p_dir);
    DisplayHighScores();
}

void RiduVuzevodiGameHighScoreViewManager::NewScoreDone() {
    data().NewScoreDone();
    // Reset before drawing, so that the mark and the buttons disappear at once.
    newHighScoreIndex = -1;
    DisplayHighScores();
}

// ---- The title screen

void RiduVuzevodiGameStartManager::OnFrame() {
    if (Input::IsUp(RiduVuzevodiGameInputHelper::FIREBUTTON)) object().GetInParents<RiduVuzevodiGameController>()->viewControl->EventStartGame();
}

// One turn with three enemies takes 9.7 seconds: 4 for the table, 3 for the invaders, two pauses
// of 0.35 between the explosions, and 2 at the end.
Routine RiduVuzevodiGameStartManager::Attract() {
    while (true) {
        ShowDisplay(false);
        co_await Seconds(4);
        ShowDisplay(true);
        co_await Seconds(3);
        for (std::size_t i = 0; i < enemies.size(); ++i) {
            if (i > 0) co_await Seconds(0.35f);
            explodeEnemy(i);
        }
        co_await Seconds(2);
    }
}

void RiduVuzevodiGameStartManager::ShowDisplay(bool p_isDisplay) {
    HighScoresViewer->SetActive(!p_isDisplay);
    PlayerAndEnemiesContainer->SetActive(p_isDisplay);
    // Undoes what explodeEnemy did in the previous turn.
    for (const Ref<SceneObject>& enemy : enemies) enemy->SetActive(true);
    for (const Ref<SceneObject>& value : ScoreValues) value->SetActive(false);
}

// Needs an entry in ScoreValues for each enemy, as at() throws for an index past the end.
void RiduVuzevodiGameStartManager::explodeEnemy(std::size_t p_which) {
    constexpr float EFFECT_SECONDS = 1.5f;
    SceneObject& enemy = *enemies.at(p_which);
    enemy.SetActive(false);
    SceneObject& explosion = Explosion->Instantiate(enemy.position(), {}, *PlayerAndEnemiesContainer);
    explosion.SetActive(true);
    explosion.Destroy(EFFECT_SECONDS);
    ScoreValues.at(p_which)->SetActive(true);
    RiduVuzevodiGameSoundConfig::PlayOnce(RiduVuzevodiGameSoundConfig::TARGET_EXPLOSION);
}

// ---- The end of a round

void RiduVuzevodiGameOverManager::OnEnable() {
    const int score = RiduVuzevodiGameGlobals::Score;
    PlayerScoreLabel->text = Text("Score: ", score);
    RiduVuzevodiGameSoundConfig::PlayOnce(RiduVuzevodiGameSoundConfig::GAME_OVER);
    Audio::PlayMusic(RiduVuzevodiGameSoundConfig::MUSIC, {.delay = 2});
    if (!highScoreViewManager->HasHighscore(score)) return;
    // Reached only with a score for the table; otherwise gameState stays as it was.
    playManager->gameState = GameStates::GETTING_SCORE;
    highScoreViewManager->StartHighScoreCollection(score, RiduVuzevodiGameGlobals::Wave, PlayerManager::playerData()->name);
}

void RiduVuzevodiGameHigHScoreLogicHelper::showHide(bool p_isShown) {
    container->SetActive(p_isShown);
    FireToRestart->SetActive(!p_isShown);
}

}  // namespace game::arcade::invaders
