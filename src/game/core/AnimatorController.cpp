/*
 * Finds the animator, swaps its state machine and weights its layers. Init has to find an animator
 * first, since the other methods use it without a test.
 */
#include "game/core/AnimatorController.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(AnimatorController)

void AnimatorController::Init() {
    // An animator that was assigned beforehand is kept.
    if (!animator) animator = object().Get<Animator>();
}

void AnimatorController::ChangeAnimator(int p_index) {
    // With an empty list nothing changes; otherwise an index outside it makes at() throw.
    if (!animatorOverride.empty()) animator->controller = animatorOverride.at(static_cast<std::size_t>(p_index));
}

void AnimatorController::SetLayer(int p_index) {
    // An index that matches no layer sets every weight to 0.
    for (int layer = 0; layer < animator->layerCount(); ++layer) animator->SetLayerWeight(layer, layer == p_index ? 1 : 0);
}

}  // namespace game
