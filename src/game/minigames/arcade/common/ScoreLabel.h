#pragma once

#include "engine/ui/Label.h"
#include "game/minigames/arcade/common/ScoreManager.h"

namespace game::arcade {

// Keeps the label on its object at the score of the round, or at the best one.
class ScoreLabel : public Component {
    EXPOSE(ScoreLabel, Component, scores, isBest, prefix, newBestMark)
public:
    Ref<ScoreManager> scores;
    bool isBest = false;
    std::string prefix;            // "BEST SCORE: "
    Ref<SceneObject> newBestMark;  // optional: seen when this round has made the best score

    void OnEnable() override { Show(); }
    void OnFrame() override { Show(); }

private:
    void Show() const;
};

}  // namespace game::arcade
