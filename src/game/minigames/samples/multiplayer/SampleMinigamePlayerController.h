#pragma once

#include "engine/render/ParticleSystem.h"
#include "engine/resources/Templates.h"
#include "game/character/PlayerBaseController.h"

namespace game::sample_multiplayer {

// A player of Splash Tag. Every client keeps every player's health, by applying every shot.
class SampleMinigamePlayerController : public PlayerBaseController {
    EXPOSE(SampleMinigamePlayerController, PlayerBaseController, health, balloonTemplate, splash, overheadTemplate)
public:
    int health = 100;
    Ref<ParticleSystem> splash;
    TemplatePath balloonTemplate, overheadTemplate;

    bool isOut() const { return health <= 0; }

    void AutoUpdatePlayerLayer() override;
    void AddOverheadUI();
    void WalkTo(const Vector3& p_point);
    void ThrowAt(SampleMinigamePlayerController& p_target);  // only shows the throw, and plays its sound
    void TakeDamage(int p_damage);

    void OnFrame() override;

private:
    Routine FlyBalloon(Ref<SampleMinigamePlayerController> p_target);
    void ShowSplash();
};

}  // namespace game::sample_multiplayer
