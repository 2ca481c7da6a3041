#include "game/minigames/arcade/splineshooter/HighscoreController.h"

#include "engine/data/Json.h"
#include "engine/data/StoredSettings.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/core/StorageManager.h"
#include "game/data/PlayerManager.h"

namespace game::arcade::splineshooter {

REGISTER(HighscoreController)

static constexpr std::size_t LONGEST = 10;

std::vector<Score> HighscoreController::GetScores() {
    std::vector<Score> scores;
    const std::string ofDevice = StoredSettings::GetText(HIGHSCORE_PREF);  // older versions stored one table for everybody
    const std::string stored = StorageManager::GetString(HIGHSCORE_PREF, ofDevice);
    if (stored.empty()) return scores;
    try {
        for (const Table& entry : ParseJson(stored).As<Table>().Get<std::vector<Table>>("Scores"))
            InsertScore(scores, Score{entry.Get<std::string>("Name"), std::max(0, entry.Get<int>("Points"))}, LONGEST, &Score::Points);
    } catch (const DataError&) {  // the setting contains something else
        scores.clear();
    }
    return scores;
}

int HighscoreController::GetHighScore() {
    const std::vector<Score> scores = GetScores();
    return scores.empty() ? 0 : scores.front().Points;
}

void HighscoreController::SetScore(int p_score) {
    if (p_score == 0) return;
    const std::string& name = PlayerManager::name();
    std::vector<Score> scores = GetScores();
    newPlace = InsertScore(scores, Score{name.empty() ? PlayerManager::userName() : name, p_score}, LONGEST, &Score::Points);
    Value::List entries;
    for (const Score& score : scores) entries.push_back(Table{{"Name", score.Name}, {"Points", score.Points}});
    SaveHighScore(ToJson(Table{{"Scores", entries}}));
    RefreshHighScores();
}

void HighscoreController::SaveHighScore(const std::string& p_json) {
    StorageManager::SetString(HIGHSCORE_PREF, p_json);
    DbLog::Log(p_json);
}

void HighscoreController::RefreshHighScores() {
    std::vector<Line> lines;
    for (const Score& score : GetScores()) lines.push_back({score.Name, ToText(score.Points), std::ssize(lines) == newPlace});
    lines.resize(LONGEST, {.name = "__________", .score = "0000", .isFree = true});
    Show(lines);
}

}  // namespace game::arcade::splineshooter
