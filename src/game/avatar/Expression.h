#pragma once

namespace game {

// Gestures and dances. The animators in assets/Animators and the messages to other players know them by their numbers (expressionId), so a new one
// goes to the end.
enum class Expression { NEUTRAL, WAVE, CLAP, CHEER, SHRUG, MOONWALK, ROBOT_DANCE, ELECTRO, FLOSS };

}  // namespace game
