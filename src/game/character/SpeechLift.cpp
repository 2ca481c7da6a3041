/*
 * Raises the chat bubble and the last emoticon by 130 units on creation, and lowers them by as
 * much on destruction, so that several signs add up.
 */
#include "game/character/SpeechLift.h"

#include "engine/object/Register.h"
#include "game/character/PlayerDataController.h"

namespace game {

REGISTER(SpeechLift)

static constexpr float SIGN_HEIGHT = 130;  // in units of the bubble's display

void SpeechLift::OnCreate() {
    const Ref<CharacterUIHandler> display = object().GetInParents<PlayerDataController>()->uiHandler;
    // The bubble then stays empty, and OnDestroy moves nothing.
    if (!display) return;
    bubble = display->messageHandler;
    Move(SIGN_HEIGHT);
}

void SpeechLift::OnDestroy() { Move(-SIGN_HEIGHT); }

void SpeechLift::Move(float p_height) const {
    if (!bubble) return;
    for (const Ref<SceneObject>& shown : {Ref<SceneObject>(&bubble->object()), bubble->lastEmo})
        if (shown) shown->SetLocalPosition(shown->localPosition() + Vector3::UP * p_height);
}

}  // namespace game
