#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "game/minigames/arcade/common/ScoreTable.h"

namespace game::arcade::splineshooter {

struct ZWHighScore {
    EXPOSE(ZWHighScore, void, HighScore, Initials)
public:
    int HighScore = -1;
    std::string Initials = "___";
    std::string Timestamp = FormatTime("yyyy-MM-dd HH:mm:ss");

    // An index beyond either end stands for the first or the last initial.
    char GetInitialAt(int p_index) const { return Initials[PlaceOf(p_index)]; }
    void SetInitialAt(int p_index, char p_initial) { Initials[PlaceOf(p_index)] = p_initial; }

private:
    std::size_t PlaceOf(int p_index) const { return static_cast<std::size_t>(std::max(0, std::min(p_index, static_cast<int>(Initials.size()) - 1))); }
};

// A list of the best scores with initials, in a file of its own. The best score comes first, and a new score is put behind equal ones.
class ZWHighScoresManager {
public:
    static constexpr const char* DEFAULT_FILENAME = "zw_highscores.dat";

    std::vector<ZWHighScore> HighScoresList, DefaultScoreList;

    int MaximumScoresCount() const { return static_cast<int>(maxListSize); }
    void SetMaximumScoresCount(int p_count);
    const std::string& HighScoreFilename() const { return highscoreFilename; }
    void SetHighScoreFilename(const std::string& p_file) { highscoreFilename = p_file.empty() ? DEFAULT_FILENAME : p_file; }
    void SetScoresAsDefault() { SetScores(DefaultScoreList); }
    int GetHighestScore() const { return HighScoresList.empty() ? 0 : HighScoresList.front().HighScore; }
    bool IsHighScore(int p_score) const;                                     // whether the score would enter the list
    int AddNewScore(int p_score, const std::string& p_initials = "___");     // returns its index, or -1 if it is not good enough
    bool LoadHighScores(const std::string& p_file, bool p_autoSetDefaults);  // returns false, and keeps the list, if the file cannot be read
    void SaveHighScores(const std::string& p_file) const;

private:
    void SetScores(const std::vector<ZWHighScore>& p_scores);

    std::size_t maxListSize = 10;
    std::string highscoreFilename = DEFAULT_FILENAME;
};

enum class ZWHighScoreEventType { ZWHIGH_SCORE_NEW, ZWHIGH_SCORE_EDIT_DONE, ZWHIGH_SCORE_EDIT_UPDATE };

// The functions that the viewer needs of a component on a line of the list.
class IZWHighScoreHandler {
public:
    using ZWHighScoreUpdateCallback = Callback<void(const std::string&, bool)>;  // carries the initials, and whether they are complete

    virtual ~IZWHighScoreHandler() = default;
    virtual void SetHighScoreData(int p_rank, const ZWHighScore& p_score) = 0;
    virtual void EditHighScoreStart(std::string_view p_characters, ZWHighScoreUpdateCallback p_edited) = 0;
    virtual void EditHighScoreComplete() = 0;
};

// A line whose initials are edited with two axes: one moves to another initial, the other changes the character.
class ZWHighScoreRenderer : public ScoreRow, public IZWHighScoreHandler {
    EXPOSE(ZWHighScoreRenderer, ScoreRow, InputDelay, MoveCaretAxis, RotateCharsAxis, NewScoreColor)
public:
    float InputDelay = 0.4f;  // seconds between two steps
    std::string MoveCaretAxis = "Horizontal", RotateCharsAxis = "Vertical";
    Color NewScoreColor = Color::FromRGB(0x808080);  // the color of the character that is being edited

    void SetHighScoreData(int p_rank, const ZWHighScore& p_score) override;
    void EditHighScoreStart(std::string_view p_characters, ZWHighScoreUpdateCallback p_edited) override;
    void EditHighScoreComplete() override;

    void OnFrame() override;

private:
    void MoveCaret(int p_by);
    void RotateChar(int p_by);
    void displayScore();

    ZWHighScoreUpdateCallback updateCallbackFunc;
    ZWHighScore workingHighScore;
    std::string selectableCharacters{VALID_CHARACTERS};  // the viewer may choose others
    int currentCaretIndex = 0;
    float currentInputDelay = 0.1f;  // seconds
    bool isEditMode = false;
};

// Shows the list, each score on a row with an IZWHighScoreHandler, and lets the player enter the initials of a new one.
class ZWHighScoreViewer : public ScoreTable {
    EXPOSE(ZWHighScoreViewer, ScoreTable, DefaultScores, AutosetDefaultScores, AutoloadScores, SelectableCharacters, HighscoresFile,
           HighScoreMaxCount, NewScoreInitials, DoneAxis, AddScore, ClearScores, LoadAndDisplayScores)
public:
    Signal<ZWHighScoreEventType, const ZWHighScore&, const Ref<SceneObject>&> onZWHighScoreEvent;  // carries the row that shows the score, too

    std::vector<ZWHighScore> DefaultScores;
    bool AutosetDefaultScores = true;  // replaces an empty list by DefaultScores
    bool AutoloadScores = true;        // loads the list when the scene starts
    std::string SelectableCharacters{VALID_CHARACTERS};
    std::string HighscoresFile = ZWHighScoresManager::DEFAULT_FILENAME;
    int HighScoreMaxCount = 10;
    std::string NewScoreInitials = "___";
    std::string DoneAxis = "Fire1";

    bool AddScore(int p_score);
    void ClearScores();
    void LoadScores() { highScoresManager.LoadHighScores(highScoresManager.HighScoreFilename(), AutosetDefaultScores); }
    void LoadAndDisplayScores();
    void SaveScores() const { highScoresManager.SaveHighScores(highScoresManager.HighScoreFilename()); }
    ZWHighScoresManager& HighScoresManager() { return highScoresManager; }

    void OnStart() override;
    void OnFrame() override;

private:
    bool hasRows() const { return rowTemplate && rowTemplate->Get<IZWHighScoreHandler>(); }
    void displayHighScores();
    void HandleScoreEditUpdate(const std::string& p_initials, bool p_isDone);
    void FinishEdit();
    ZWHighScore& mostRecentHighScore() { return highScoresManager.HighScoresList.at(static_cast<std::size_t>(edited)); }

    ZWHighScoresManager highScoresManager;
    int edited = -1;             // the index of the score whose initials are being edited
    Ref<SceneObject> editedRow;  // the row that shows this score
};

}  // namespace game::arcade::splineshooter
