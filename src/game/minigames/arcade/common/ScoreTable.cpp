/*
 * Fills the table by copying a template row into the container for each line, in the given order.
 * ShowCaret prepares the name, with the edited character in a color of its own.
 */
#include "game/minigames/arcade/common/ScoreTable.h"

#include "engine/object/Register.h"
#include "engine/ui/Widget.h"

namespace game::arcade {

REGISTER(ScoreRow)
REGISTER(ScoreTable)

// Colors the character that is being edited.
static std::string ShowCaret(const ScoreTable::Line& p_line) {
    const std::u32string name = ToCharacters(p_line.name);
    const auto caret = static_cast<std::size_t>(p_line.caret);
    // A caret of -1 turns into the greatest size_t here, so this test also covers a name that
    // nobody edits.
    if (caret >= name.size()) return WithoutMarks(p_line.name);
    const auto part = [&](std::size_t p_from, std::size_t p_count) { return EscapeMarks(FromCharacters(name.substr(p_from, p_count))); };
    // With "ABC" and caret 1, this gives "A", the colored "B", then "C".
    return Text(part(0, caret), "[E0405F]", part(caret, 1), "[-]", part(caret + 1, name.size()));
}

void ScoreTable::Show(const std::vector<Line>& p_lines) {
    HighScoresContainer->DestroyChildren();
    int rank = 0;
    for (const Line& line : p_lines) {
        SceneObject& object = rowTemplate->Instantiate(*HighScoresContainer);
        const auto row = object.Get<ScoreRow>();
        row->lblRank->text = ToText(++rank);
        row->lblName->text = ShowCaret(line);
        row->lblScore->text = line.score;
        row->mark->SetActive(line.isNew);
        if (line.isFree) object.Get<Widget>()->alpha = 0.35f;
        object.SetActive(true);
    }
}

}  // namespace game::arcade
