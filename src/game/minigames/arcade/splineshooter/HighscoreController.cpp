/*
 * Keeps the shared table of results as JSON in StoredSettings and shows it. GetScores first merges
 * in a table left in StorageManager, then parses the setting anew, so no list is kept in memory.
 * SetScore inserts a result, saves the table and redraws it, and newPlace carries the place of the
 * result over to the redraw.
 */
#include "game/minigames/arcade/splineshooter/HighscoreController.h"

#include "engine/data/Contains.h"
#include "engine/data/Json.h"
#include "engine/data/StoredSettings.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/core/StorageManager.h"
#include "game/data/PlayerManager.h"

namespace game::arcade::splineshooter {

REGISTER(HighscoreController)

static constexpr std::size_t LONGEST = 10;

// Inserting the entries one by one restores the order and the limit whatever order the text has.
// Negative points become 0, and an empty text gives an empty list.
static std::vector<Score> Read(const std::string& p_json) {
    std::vector<Score> scores;
    if (p_json.empty()) return scores;
    try {
        for (const Table& entry : ParseJson(p_json).As<Table>().Get<std::vector<Table>>("Scores"))
            InsertScore(scores, Score{entry.Get<std::string>("Name"), std::max(0, entry.Get<int>("Points"))}, LONGEST, &Score::Points);
    } catch (const DataError&) {  // the setting contains something else
        // Entries read before the error are dropped too, so the result is never half a table.
        scores.clear();
    }
    return scores;
}

static std::string Write(const std::vector<Score>& p_scores) {
    Value::List entries;
    for (const Score& score : p_scores) entries.push_back(Table{{"Name", score.Name}, {"Points", score.Points}});
    return ToJson(Table{{"Scores", entries}}, true);
}

// Earlier versions stored a table for each profile, which began as a copy of the shared one.
static void TakeOverFromProfile() {
    if (!StorageManager::HasKey(HighscoreController::HIGHSCORE_PREF)) return;
    std::vector<Score> scores = Read(StoredSettings::GetText(HighscoreController::HIGHSCORE_PREF));
    for (const Score& score : Read(StorageManager::GetString(HighscoreController::HIGHSCORE_PREF)))
        if (!Contains(scores, score)) InsertScore(scores, score, LONGEST, &Score::Points);
    // The merged table is stored before the old key is deleted. If only the first step happens,
    // the next merge skips the entries that are equal in name and points.
    StoredSettings::Set(HighscoreController::HIGHSCORE_PREF, Write(scores));
    StorageManager::Delete(HighscoreController::HIGHSCORE_PREF);
}

std::vector<Score> HighscoreController::GetScores() {
    TakeOverFromProfile();
    return Read(StoredSettings::GetText(HIGHSCORE_PREF));
}

int HighscoreController::GetHighScore() {
    const std::vector<Score> scores = GetScores();
    return scores.empty() ? 0 : scores.front().Points;
}

void HighscoreController::SetScore(int p_score) {
    const std::string& name = PlayerManager::name();
    std::vector<Score> scores = GetScores();
    newPlace = InsertScore(scores, Score{name.empty() ? PlayerManager::userName() : name, p_score}, LONGEST, &Score::Points);
    SaveHighScore(Write(scores));
    RefreshHighScores();
}

void HighscoreController::SaveHighScore(const std::string& p_json) {
    StoredSettings::Set(HIGHSCORE_PREF, p_json);
    DbLog::Log(p_json);
}

void HighscoreController::RefreshHighScores() {
    std::vector<Line> lines;
    // The size of the list before the insertion is the index of the new line, so a newPlace of 2
    // marks the third one.
    for (const Score& score : GetScores()) lines.push_back({score.Name, ToText(score.Points), std::ssize(lines) == newPlace});
    // Pads the table to its full length: four results are followed by six free lines.
    lines.resize(LONGEST, {.name = "__________", .score = "0000", .isFree = true});
    Show(lines);
}

}  // namespace game::arcade::splineshooter
