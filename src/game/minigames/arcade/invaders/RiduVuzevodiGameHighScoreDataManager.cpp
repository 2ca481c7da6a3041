/*
 * Loads, ranks, edits and saves the best results. AddScore stores a result at once and remembers
 * its index in newScore. The edit methods work on that entry until NewScoreDone ends the editing
 * and saves the initials, and do nothing while newScore is -1.
 */
#include "game/minigames/arcade/invaders/RiduVuzevodiGameHighScoreDataManager.h"

#include <algorithm>

#include "game/core/DbLog.h"
#include "game/minigames/arcade/common/RecordFile.h"

namespace game::arcade::invaders {

static constexpr const char* HIGHSCORE_FILENAME = "gamedata.dat";
static constexpr int MAX_INITIALS = 3;

// Negative numbers become 0. The saved caret is not read, so a loaded entry does not count as
// being edited.
static RiduVuzevodiGameHighScore Read(const Table& p_record) {
    return {.initials = p_record.Get<std::string>("initials"),
            .score = std::max(0, p_record.Get<int>("score")),
            .wave = std::max(0, p_record.Get<int>("wave"))};
}

void RiduVuzevodiGameHighScoreDataManager::Load() {
    highScores.clear();
    try {
        // A missing file gives no records, which leads to the default scores below.
        for (const Table& record : LoadRecords(HIGHSCORE_FILENAME).value_or(std::vector<Table>())) InsertScore(highScores, Read(record));
    } catch (const DataError& error) {  // the file is damaged, or contains other records
        DbLog::LogWarning(Text("Could not deserialize data :: ", error.what()));
        // Drops the records that were read before the error, so that the defaults replace them as
        // a whole.
        highScores.clear();
    }
    if (!highScores.empty()) return;
    const char* names[] = {"ACE", "ZOE", "MAX", "IVY", "SAM", "LEO", "AMY", "BEN", "EVA", "TOM"};
    const int scores[] = {500, 400, 300, 200, 100, 90, 80, 70, 60, 50};
    for (int i = 0; i < 10; ++i) highScores.push_back({.initials = names[i], .score = scores[i]});
}

void RiduVuzevodiGameHighScoreDataManager::Save() const {
    std::vector<Table> records;
    for (const RiduVuzevodiGameHighScore& entry : highScores)
        records.push_back({{"caretLoc", entry.caretLoc}, {"initials", entry.initials}, {"score", entry.score}, {"wave", entry.wave}});
    try {
        SaveRecords(HIGHSCORE_FILENAME, "RiduVuzevodiGameHighScore", records);
    } catch (const DataError& error) {
        DbLog::LogWarning(Text("Could not serialize data :: ", error.what()));
    }
}

std::string RiduVuzevodiGameHighScoreDataManager::GetGameScoreFile() { return PathOfRecords(HIGHSCORE_FILENAME); }

bool RiduVuzevodiGameHighScoreDataManager::IsHighScore(int p_score) const {
    // Only a strictly lower entry counts: a score that equals the lowest one is not a high score.
    return std::ranges::any_of(highScores, [&](const RiduVuzevodiGameHighScore& p_entry) { return p_entry.score < p_score; });
}

int RiduVuzevodiGameHighScoreDataManager::AddScore(const std::string& p_initials, int p_score, int p_wave) {
    // The caret starts on the first initial. If the score gets no place, newScore becomes -1 and
    // nothing is saved.
    newScore = InsertScore(highScores, {.caretLoc = 0, .initials = p_initials, .score = p_score, .wave = p_wave});
    if (newScore >= 0) Save();
    return newScore;
}

int RiduVuzevodiGameHighScoreDataManager::Wrap(int p_index, std::size_t p_count) {
    const int count = static_cast<int>(p_count);
    // Stepping over an end leads to the other end, whatever the size of the step: with a count of
    // 3, -1 becomes 2, and both 3 and 5 become 0.
    return p_index < 0 ? count - 1 : p_index >= count ? 0 : p_index;
}

void RiduVuzevodiGameHighScoreDataManager::NewScoreNdxDir(int p_step) {
    if (newScore < 0) return;
    int& caret = highScores[static_cast<std::size_t>(newScore)].caretLoc;
    caret = Wrap(caret + p_step, MAX_INITIALS);
    validndx = 0;
}

void RiduVuzevodiGameHighScoreDataManager::UpdateLetter(int p_step) {
    if (newScore < 0) return;
    RiduVuzevodiGameHighScore& entry = highScores[static_cast<std::size_t>(newScore)];
    // At first, validndx is one past the last character, so a step of 1 leads to the first
    // character and a step of -1 to the last.
    validndx = Wrap(validndx + p_step, VALID_CHARACTERS.size());
    const auto caret = static_cast<std::size_t>(entry.caretLoc);
    // Works on whole characters, since one may take several bytes in the string.
    std::u32string characters = ToCharacters(entry.initials);
    // The initials may be shorter than the caret allows, and are not extended.
    if (caret >= characters.size()) return;
    characters[caret] = static_cast<char32_t>(VALID_CHARACTERS[static_cast<std::size_t>(validndx)]);
    entry.initials = FromCharacters(characters);
}

void RiduVuzevodiGameHighScoreDataManager::NewScoreDone() {
    if (newScore < 0) return;
    highScores[static_cast<std::size_t>(newScore)].caretLoc = -1;
    newScore = -1;
    validndx = static_cast<int>(VALID_CHARACTERS.size());
    Save();
}

}  // namespace game::arcade::invaders
