#pragma once

#include <vector>

#include "engine/ui/Controls.h"
#include "game/Engine.h"

namespace game::restaurant {

// The rating of a shift, with up to three stars that appear one after the other.
class ShiftCompletePanel : public Component {
    EXPOSE(ShiftCompletePanel, Component, ordersCompleted, tips, ordersFailed, total, record, awards, stars, ShowGetPaid)
public:
    Ref<Label> ordersCompleted, tips, ordersFailed, total, record;
    std::vector<Ref<Label>> awards;       // the players who have served, cooked, taken orders and chopped the most
    std::vector<Ref<SceneObject>> stars;  // each star shrinks to its size when it is shown
    int starsEarned = 3;

    void ShowShiftComplete(const Callback<void()>& p_callback);  // the callback is called when the player leaves; null keeps the previous one
    void ShowGetPaid();

    void OnEnable() override { AnimateStars(); }

private:
    void AnimateStars();
    Routine ShowStars();

    Callback<void()> callback;
};

}  // namespace game::restaurant
