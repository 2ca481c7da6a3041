#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "game/Engine.h"

namespace game {

// Changes the scene behind a fade instead of the clouds. The animator's "FadeOut" clip ends by calling OnFadeOutComplete.
class LevelFadeController : public Component {
    EXPOSE(LevelFadeController, Component, animator, OnFadeOutComplete)
public:
    Ref<Animator> animator;
    std::string nextScene;

    void FadeToLevel(const std::string& p_scene);
    void OnFadeOutComplete();
};

}  // namespace game
