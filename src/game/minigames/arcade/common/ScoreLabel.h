#pragma once

#include "engine/ui/Label.h"
#include "game/minigames/arcade/common/ScoreManager.h"

namespace game::arcade {

// Shows the score of the round, or the best score, in the label on its object.
class ScoreLabel : public Component {
    EXPOSE(ScoreLabel, Component, scores, isBest, prefix, newBestMark)
public:
    Ref<ScoreManager> scores;
    bool isBest = false;
    std::string prefix;            // such as "BEST SCORE: "
    Ref<SceneObject> newBestMark;  // optional: shown when this round has reached a new best score

    void OnEnable() override { Show(); }
    void OnFrame() override { Show(); }

private:
    void Show() const;
};

}  // namespace game::arcade
