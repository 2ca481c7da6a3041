#pragma once

#include <vector>

#include "engine/ui/Controls.h"
#include "game/Engine.h"

namespace game::restaurant {

// What a shift was like, with up to three stars that come one after the other.
class ShiftCompletePanel : public Component {
    EXPOSE(ShiftCompletePanel, Component, ordersCompleted, tips, ordersFailed, total, record, awards, stars, ShowGetPaid)
public:
    Ref<Label> ordersCompleted, tips, ordersFailed, total, record;
    std::vector<Ref<Label>> awards;       // who has served, cooked, taken orders and chopped the most
    std::vector<Ref<SceneObject>> stars;  // each shrinks to its size when it is shown
    int starsEarned = 3;

    void ShowShiftComplete(const Callback<void()>& p_callback);  // to be called when the player leaves; none keeps the earlier one
    void ShowGetPaid();

    void OnEnable() override { AnimateStars(); }

private:
    void AnimateStars();
    Routine ShowStars();

    Callback<void()> callback;
};

}  // namespace game::restaurant
