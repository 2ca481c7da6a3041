#include "game/minigames/arcade/splineshooter/HighscoreController.h"

#include "engine/data/Json.h"
#include "engine/data/StoredSettings.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/data/PlayerManager.h"

namespace game::arcade::splineshooter {

REGISTER(HighscoreController)

static constexpr std::size_t LONGEST = 10;

std::vector<Score> HighscoreController::GetScores() {
    std::vector<Score> scores;
    const std::string stored = StoredSettings::GetText(HIGHSCORE_PREF);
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
    const std::string& name = PlayerManager::name();
    std::vector<Score> scores = GetScores();
    newPlace = InsertScore(scores, Score{name.empty() ? PlayerManager::userName() : name, p_score}, LONGEST, &Score::Points);
    Value::List entries;
    for (const Score& score : scores) entries.push_back(Table{{"Name", score.Name}, {"Points", score.Points}});
    SaveHighScore(ToJson(Table{{"Scores", entries}}));
    RefreshHighScores();
}

void HighscoreController::SaveHighScore(const std::string& p_json) {
    StoredSettings::Set(HIGHSCORE_PREF, p_json);
    DbLog::Log(StoredSettings::GetText(HIGHSCORE_PREF));
}

void HighscoreController::RefreshHighScores() {
    std::vector<Line> lines;
    for (const Score& score : GetScores()) lines.push_back({score.Name, ToText(score.Points), std::ssize(lines) == newPlace});
    lines.resize(LONGEST, {.name = "__________", .score = "0000", .isFree = true});
    Show(lines);
}

}  // namespace game::arcade::splineshooter
