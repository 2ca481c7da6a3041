#include "game/minigames/arcade/splineshooter/zwlib/ZWHighScores.h"

#include <cmath>

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/minigames/arcade/common/RecordFile.h"

namespace game::arcade::splineshooter {

REGISTER(ZWHighScore)
REGISTER(ZWHighScoreRenderer)
REGISTER(ZWHighScoreViewer)

// ---- The list

void ZWHighScoresManager::SetMaximumScoresCount(int p_count) {
    maxListSize = static_cast<std::size_t>(std::max(0, p_count));
    if (HighScoresList.size() > maxListSize) HighScoresList.resize(maxListSize);
}

int ZWHighScoresManager::AddNewScore(int p_score, const std::string& p_initials) {
    return InsertScore(HighScoresList, ZWHighScore{.HighScore = p_score, .Initials = p_initials}, maxListSize, &ZWHighScore::HighScore);
}

bool ZWHighScoresManager::LoadHighScores(const std::string& p_file, bool p_autoSetDefaults) {
    HighScoresList.clear();
    const auto add = [this](ZWHighScore p_score) { InsertScore(HighScoresList, std::move(p_score), maxListSize, &ZWHighScore::HighScore); };
    try {
        for (const Table& record : LoadRecords(p_file))
            add({record.Get<int>("HighScore"), record.Get<std::string>("Initials"), record.Get<std::string>("Timestamp")});
    } catch (const DataError&) {  // records of something else
        HighScoresList.clear();
    }
    const bool isRead = !HighScoresList.empty();
    if (!isRead && p_autoSetDefaults)
        for (const ZWHighScore& score : DefaultScoreList) add(score);
    return isRead;
}

void ZWHighScoresManager::SaveHighScores(const std::string& p_file) const {
    std::vector<Table> records;
    for (const ZWHighScore& score : HighScoresList)
        records.push_back({{"HighScore", score.HighScore}, {"Initials", score.Initials}, {"Timestamp", score.Timestamp}});
    SaveRecords(p_file, "ZWHighScore", records);
}

// ---- A line

void ZWHighScoreRenderer::EditHighScoreStart(const std::string& p_initials, std::string_view p_characters,
                                             Callback<void(const std::string&)> p_edited) {
    workingValue = p_initials;
    selectableCharacters = p_characters;
    updateCallbackFunc = std::move(p_edited);
    isEditMode = true;
    displayScore();
}

void ZWHighScoreRenderer::displayScore() {
    const std::string_view initials = workingValue;
    lblName->text = Text(initials.substr(0, currentCaretIndex), "[", NewScoreColor, "]", initials[currentCaretIndex], "[-]",
                         initials.substr(currentCaretIndex + 1));
}

void ZWHighScoreRenderer::OnFrame() {
    constexpr float FULL = 0.95f;
    if (!isEditMode) return;
    currentInputDelay -= Clock::delta();
    if (currentInputDelay >= 0) return;
    const float move = Input::RawAxis(MoveCaretAxis), turn = Input::RawAxis(RotateCharsAxis);
    if (std::max(std::abs(move), std::abs(turn)) <= FULL) return;
    if (std::abs(turn) <= std::abs(move)) MoveCaret(move > 0 ? 1 : -1);
    else RotateChar(turn > 0 ? 1 : -1);
    currentInputDelay = InputDelay;
    displayScore();
}

static std::size_t Wrap(std::size_t p_index, int p_by, std::size_t p_count) { return (p_index + p_count + static_cast<std::size_t>(p_by)) % p_count; }

void ZWHighScoreRenderer::MoveCaret(int p_by) { currentCaretIndex = Wrap(currentCaretIndex, p_by, workingValue.size()); }

void ZWHighScoreRenderer::RotateChar(int p_by) {
    char& character = workingValue[currentCaretIndex];
    const std::size_t index = selectableCharacters.find(character);
    character = selectableCharacters[index == std::string::npos ? 0 : Wrap(index, p_by, selectableCharacters.size())];
    updateCallbackFunc(workingValue);
}

// ---- All of them

void ZWHighScoreViewer::OnStart() {
    manager.SetMaximumScoresCount(HighScoreMaxCount);
    manager.DefaultScoreList = DefaultScores;
    manager.LoadHighScores(HighscoresFile, AutosetDefaultScores);
    displayHighScores();
}

void ZWHighScoreViewer::displayHighScores() {
    std::vector<Line> lines;
    for (const ZWHighScore& score : scores()) lines.push_back({score.Initials, ToText(score.HighScore), std::ssize(lines) == edited});
    Show(lines);
    if (edited < 0) return;
    const auto row = container->GetAllInChildren<ZWHighScoreRenderer>().at(static_cast<std::size_t>(edited));
    row->EditHighScoreStart(editedScore().Initials, SelectableCharacters, Call<&ZWHighScoreViewer::HandleScoreEditUpdate>(this));
}

bool ZWHighScoreViewer::AddScore(int p_score) {
    if (edited >= 0) FinishEdit();
    edited = manager.AddNewScore(p_score, NewScoreInitials);
    displayHighScores();
    if (edited < 0) return false;
    onZWHighScoreEvent(ZWHighScoreEventType::ZWHIGH_SCORE_NEW, editedScore());
    return true;
}

void ZWHighScoreViewer::ClearScores() {
    edited = -1;
    manager.HighScoresList.clear();
    manager.SaveHighScores(HighscoresFile);
    displayHighScores();
}

void ZWHighScoreViewer::HandleScoreEditUpdate(const std::string& p_initials) {
    editedScore().Initials = p_initials;
    onZWHighScoreEvent(ZWHighScoreEventType::ZWHIGH_SCORE_EDIT_UPDATE, editedScore());
}

void ZWHighScoreViewer::OnFrame() {
    if (edited < 0 || Input::RawAxis(DoneAxis) == 0) return;
    Input::ResetAxes();
    FinishEdit();
    displayHighScores();
}

void ZWHighScoreViewer::FinishEdit() {
    manager.SaveHighScores(HighscoresFile);
    const ZWHighScore done = editedScore();
    edited = -1;
    onZWHighScoreEvent(ZWHighScoreEventType::ZWHIGH_SCORE_EDIT_DONE, done);
}

}  // namespace game::arcade::splineshooter
