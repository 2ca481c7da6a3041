/*
 * Keeps a bot walking by choosing a random target and passing it to the locomotion each frame that
 * control is allowed.
 */
#include "game/world/player/WorldCharacterBotInput.h"

#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"

namespace game {

REGISTER(WorldCharacterBotInput)

void WorldCharacterBotInput::OnFrame() {
    if (isAllowControl()) CheckAndMoving();
}

void WorldCharacterBotInput::CheckAndMoving() {
    constexpr float RANGE = 20;  // metres
    // A target lasts 2 to 10 seconds, or less if the bot stops, so an obstacle can't hold it for
    // long.
    if (Clock::realTime() >= timerMove || !locomotion->isMoving) {
        timerMove = Clock::realTime() + Random::Float(2, 10);
        targetMove = object().position() + Vector3{Random::Float(-RANGE, RANGE), 0, Random::Float(-RANGE, RANGE)};
    }
    locomotion->SetMoveTo(targetMove, true);
}

}  // namespace game
