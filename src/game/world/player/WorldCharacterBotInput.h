#pragma once

#include "game/character/CharacterBaseInput.h"

namespace game {

// The input of a test bot: it wanders to random points around itself.
class WorldCharacterBotInput : public CharacterBaseInput {
    EXPOSE(WorldCharacterBotInput, CharacterBaseInput)
public:
    void OnFrame() override;

private:
    void CheckAndMoving();

    double timerMove = 0;  // the real time at which it gives up its target
    Vector3 targetMove;
};

}  // namespace game
