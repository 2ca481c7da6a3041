#pragma once

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// The round sign over a pad. It looks like a button, and works like one: a tap from nearby puts the player onto the pad.
class PadSign : public Component {
    EXPOSE(PadSign, Component)
public:
    void OnFrame() override;

private:
    float FindFade() const;
    bool IsTapped() const;
};

}  // namespace game
