/*
 * Polls the player's oxygen once a frame while EventSwim says they are in the water. Leaving the
 * water hides the container and also stops the polling, so nothing shows it again.
 */
#include "game/world/ui/status/WorldHUDOxygenPanel.h"

#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerManager.h"
#include "game/ui/tweens/LTweenBase.h"

namespace game {

REGISTER(WorldHUDOxygenPanel)

void WorldHUDOxygenPanel::AddEvents() { Listen(WorldEventId::SWIM_OXYGEN_LIMITED, Call<&WorldHUDOxygenPanel::EventSwim>(this)); }

void WorldHUDOxygenPanel::Show() {
    Parent::Show();
    if (const auto tween = container->Get<LTweenBase>()) tween->Play();
}

void WorldHUDOxygenPanel::EventSwim(bool p_inWater) {
    isInWater = p_inWater;
    container->SetActive(isInWater);
}

void WorldHUDOxygenPanel::OnLateFrame() {
    if (isInWater) SetOxygenProgress(PlayerManager::playerData()->oxygen);
}

void WorldHUDOxygenPanel::SetOxygenProgress(float p_oxygen) {
    constexpr float DANGER = 0.25f;
    // With 20 of 100 the bar stands at 0.2 and takes the danger colour, as it does at exactly
    // 0.25. A full bar hides the container even in the water.
    progress->value = std::clamp(p_oxygen / PlayerManager::playerData()->maxOxygen, 0.f, 1.f);
    progressSprite->color = progress->value > DANGER ? defaultColor : dangerColor;
    container->SetActive(progress->value < 1);
}

}  // namespace game
