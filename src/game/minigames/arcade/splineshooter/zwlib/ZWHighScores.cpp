/*
 * Keeps a limited list of high scores, saves it as records and shows it in rows, one of which can
 * be edited. ZWHighScoreViewer::AddScore inserts a score, rebuilds the rows and opens the new one
 * for its initials. The row edits a copy and reports each change through a callback, which writes
 * it into the list. FinishEdit saves the list and announces the result. The index edited links
 * list and row, and is negative when nothing is being edited.
 */
#include "game/minigames/arcade/splineshooter/zwlib/ZWHighScores.h"

#include <cmath>

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/minigames/arcade/common/RecordFile.h"
#include "game/minigames/arcade/splineshooter/zwlib/ZWUtils.h"

namespace game::arcade::splineshooter {

REGISTER(ZWHighScore)
REGISTER(ZWHighScoreRenderer)
REGISTER(ZWHighScoreViewer)

// ---- The list

void ZWHighScoresManager::SetMaximumScoresCount(int p_count) {
    // A negative count becomes 0 before the cast, which would otherwise turn it into a huge size.
    maxListSize = static_cast<std::size_t>(std::max(0, p_count));
    if (HighScoresList.size() > maxListSize) HighScoresList.resize(maxListSize);
}

bool ZWHighScoresManager::IsHighScore(int p_score) const {
    // A full list takes only a score above its last one, so a tie does not qualify. With a maximum
    // of 0 the list is empty, and the check for that keeps back() from being called on it.
    return HighScoresList.size() < maxListSize || (!HighScoresList.empty() && HighScoresList.back().HighScore < p_score);
}

int ZWHighScoresManager::AddNewScore(int p_score, const std::string& p_initials) {
    return InsertScore(HighScoresList, ZWHighScore{.HighScore = p_score, .Initials = p_initials}, maxListSize, &ZWHighScore::HighScore);
}

void ZWHighScoresManager::SetScores(const std::vector<ZWHighScore>& p_scores) {
    // The list is emptied first, so p_scores must not be HighScoresList itself.
    HighScoresList.clear();
    for (const ZWHighScore& score : p_scores) InsertScore(HighScoresList, score, maxListSize, &ZWHighScore::HighScore);
}

bool ZWHighScoresManager::LoadHighScores(const std::string& p_file, bool p_autoSetDefaults) {
    bool isRead = false;
    try {
        if (const auto records = LoadRecords(p_file)) {
            // The records are collected separately, so one with a bad field leaves the present
            // list as it was.
            std::vector<ZWHighScore> scores;
            for (const Table& record : *records)
                scores.push_back({record.Get<int>("HighScore"), record.Get<std::string>("Initials"), record.Get<std::string>("Timestamp")});
            SetScores(scores);
            isRead = true;
        }
    } catch (const DataError& error) {
        DbLog::LogWarning(Text("ZWLIB::ZWDataStore::LoadBinaryData fail: ", error.what()));
    }
    // Defaults also fill in after a file without any records, so the method can return true while
    // the list holds defaults.
    if (p_autoSetDefaults && HighScoresList.empty()) SetScoresAsDefault();
    return isRead;
}

void ZWHighScoresManager::SaveHighScores(const std::string& p_file) const {
    std::vector<Table> records;
    for (const ZWHighScore& score : HighScoresList)
        records.push_back({{"HighScore", score.HighScore}, {"Initials", score.Initials}, {"Timestamp", score.Timestamp}});
    // A failure is only logged, and the caller does not learn of it.
    try {
        SaveRecords(p_file, "ZWHighScore", records);
    } catch (const DataError& error) {
        DbLog::LogWarning(Text("ZWLIB::ZWDataStore::SaveBinaryDataFile fail: ", error.what()));
    }
}

// ---- A line

void ZWHighScoreRenderer::SetHighScoreData(int p_rank, const ZWHighScore& p_score) {
    workingHighScore = p_score;
    lblRank->text = ToText(p_rank);
    displayScore();
}

void ZWHighScoreRenderer::EditHighScoreStart(std::string_view p_characters, ZWHighScoreUpdateCallback p_edited) {
    // An empty set keeps the characters that the row already has.
    if (!p_characters.empty()) selectableCharacters = p_characters;
    updateCallbackFunc = std::move(p_edited);
    isEditMode = true;
    displayScore();
}

void ZWHighScoreRenderer::EditHighScoreComplete() {
    updateCallbackFunc = nullptr;
    isEditMode = false;
    displayScore();
}

void ZWHighScoreRenderer::displayScore() {
    const std::string& initials = workingHighScore.Initials;
    const std::string score = ToText(workingHighScore.HighScore), color = Text("[", ZWUtils::ColorToHex(NewScoreColor), "]");
    const auto caret = static_cast<std::size_t>(currentCaretIndex);
    mark->SetActive(isEditMode);
    lblScore->text = isEditMode ? Text(color, score, "[-]") : score;
    // The character at the caret is coloured: with "ABC" and a caret of 1, "A" and "C" stay plain
    // around a coloured "B". While editing, the caret must be inside the initials, since substr
    // throws beyond the end.
    lblName->text = isEditMode ? Text(initials.substr(0, caret), color, initials[caret], "[-]", initials.substr(caret + 1)) : WithoutMarks(initials);
}

void ZWHighScoreRenderer::OnFrame() {
    constexpr float FULL = 0.95f;
    if (!isEditMode) return;
    currentInputDelay -= Clock::delta();
    // The delay runs down even when the stick is at rest, so a fresh push acts at once, while a
    // stick that is held repeats every InputDelay seconds.
    if (currentInputDelay >= 0) return;
    const float move = Input::RawAxis(MoveCaretAxis), turn = Input::RawAxis(RotateCharsAxis);
    if (std::max(std::abs(move), std::abs(turn)) <= FULL) return;
    // On a diagonal the stronger axis wins, and a tie moves the caret.
    if (std::abs(turn) <= std::abs(move)) MoveCaret(move > 0 ? 1 : -1);
    else RotateChar(turn > 0 ? 1 : -1);
    currentInputDelay = InputDelay;
    displayScore();
}

static int Wrap(int p_index, int p_by, std::size_t p_count) {
    const int count = static_cast<int>(p_count);
    // Adding the count keeps the remainder from being negative: with three places, a step of -1
    // from 0 gives 2, and a step of 1 from 2 gives 0. The count must not be 0.
    return (p_index + p_by + count) % count;
}

void ZWHighScoreRenderer::MoveCaret(int p_by) {
    currentCaretIndex = Wrap(currentCaretIndex, p_by, workingHighScore.Initials.size());
    // The callback is set only during an edit. OnFrame ensures that by returning early outside
    // edit mode.
    updateCallbackFunc(workingHighScore.Initials, false);
}

void ZWHighScoreRenderer::RotateChar(int p_by) {
    const std::size_t index = selectableCharacters.find(workingHighScore.GetInitialAt(currentCaretIndex));
    // A character that is not among the selectable ones is replaced by the first of them,
    // whichever way the stick points.
    const int next = index == std::string::npos ? 0 : Wrap(static_cast<int>(index), p_by, selectableCharacters.size());
    workingHighScore.SetInitialAt(currentCaretIndex, selectableCharacters[static_cast<std::size_t>(next)]);
    updateCallbackFunc(workingHighScore.Initials, false);
}

// ---- All of them

void ZWHighScoreViewer::OnStart() {
    // The limit and the defaults must be set before the scores are loaded, because loading cuts
    // the list to the limit and may fall back on the defaults.
    highScoresManager.SetMaximumScoresCount(HighScoreMaxCount);
    highScoresManager.SetHighScoreFilename(HighscoresFile);
    highScoresManager.DefaultScoreList = DefaultScores;
    if (!hasRows())
        DbLog::LogError(
            "ZWHighScoreViewer::HighScoreRendererPrefab is either null or does not have a component script that implements the IZWHighScoreHandler "
            "interface");
    if (AutoloadScores) LoadAndDisplayScores();
}

void ZWHighScoreViewer::LoadAndDisplayScores() {
    LoadScores();
    displayHighScores();
}

void ZWHighScoreViewer::displayHighScores() {
    HighScoresContainer->DestroyChildren();
    if (!hasRows()) return;
    const std::vector<ZWHighScore>& scores = highScoresManager.HighScoresList;
    for (int place = 0; place < std::ssize(scores); ++place) {
        SceneObject& object = rowTemplate->Instantiate(*HighScoresContainer);
        const Ref<IZWHighScoreHandler> row = object.Get<IZWHighScoreHandler>();
        // The data has to come before EditHighScoreStart, which draws the row's own copy of the
        // score at once.
        row->SetHighScoreData(place + 1, scores[static_cast<std::size_t>(place)]);
        object.SetActive(true);
        if (place != edited) continue;
        editedRow = &object;
        row->EditHighScoreStart(SelectableCharacters, Call<&ZWHighScoreViewer::HandleScoreEditUpdate>(this));
    }
}

bool ZWHighScoreViewer::AddScore(int p_score) {
    // An open edit is finished first, because the insertion can shift the list: a new first place
    // would move the entry at index 3 to 4, and edited would point to the wrong one.
    if (edited >= 0) FinishEdit();
    edited = highScoresManager.AddNewScore(p_score, NewScoreInitials);
    displayHighScores();
    if (edited < 0) return false;
    // The rows are rebuilt before the event, so that editedRow is the row of the new score.
    onZWHighScoreEvent(ZWHighScoreEventType::ZWHIGH_SCORE_NEW, mostRecentHighScore(), editedRow);
    return true;
}

void ZWHighScoreViewer::ClearScores() {
    // Ends an open edit without an event. Otherwise edited would still refer to a place in the
    // emptied list.
    edited = -1;
    highScoresManager.HighScoresList.clear();
    SaveScores();
    displayHighScores();
}

void ZWHighScoreViewer::HandleScoreEditUpdate(const std::string& p_initials, bool p_isDone) {
    mostRecentHighScore().Initials = p_initials;
    // ZWHighScoreRenderer passes false with each change, so its edits end through DoneAxis or the
    // next AddScore.
    if (p_isDone) return FinishEdit();
    onZWHighScoreEvent(ZWHighScoreEventType::ZWHIGH_SCORE_EDIT_UPDATE, mostRecentHighScore(), editedRow);
}

void ZWHighScoreViewer::OnFrame() {
    if (edited < 0 || Input::RawAxis(DoneAxis) == 0) return;
    Input::ResetAxes();
    FinishEdit();
}

void ZWHighScoreViewer::FinishEdit() {
    if (editedRow) editedRow->Get<IZWHighScoreHandler>()->EditHighScoreComplete();
    SaveScores();
    // The entry is copied while edited still identifies it. The index is reset before the event,
    // so a handler that calls AddScore does not finish the same edit again.
    const ZWHighScore done = mostRecentHighScore();
    edited = -1;
    onZWHighScoreEvent(ZWHighScoreEventType::ZWHIGH_SCORE_EDIT_DONE, done, editedRow);
}

}  // namespace game::arcade::splineshooter
