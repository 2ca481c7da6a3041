#include "game/minigames/arcade/common/ScoreTable.h"

#include "engine/object/Register.h"
#include "engine/ui/Widget.h"

namespace game::arcade {

REGISTER(ScoreRow)
REGISTER(ScoreTable)

void ScoreTable::Show(const std::vector<Line>& p_lines) {
    container->DestroyChildren();
    int rank = 0;
    for (const Line& line : p_lines) {
        SceneObject& object = rowTemplate->Instantiate(*container);
        const auto row = object.Get<ScoreRow>();
        row->lblRank->text = ToText(++rank);
        row->lblName->text = WithoutMarks(line.name);
        row->lblScore->text = line.score;
        row->mark->SetActive(line.isNew);
        if (line.isFree) object.Get<Widget>()->alpha = 0.35f;
        object.SetActive(true);
    }
}

}  // namespace game::arcade
