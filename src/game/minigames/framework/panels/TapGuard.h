#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Keeps the buttons of a panel from being touched in the moment in which it appears, since that touch was meant for the game.
class TapGuard : public Component {
    EXPOSE(TapGuard, Component, seconds)
public:
    float seconds = 1;

    void OnEnable() override;

private:
    void AllowTouches(bool p_allow) const;
};

}  // namespace game
