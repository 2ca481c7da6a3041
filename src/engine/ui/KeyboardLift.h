#pragma once

namespace engine {

// Moves the interface up while the on-screen keyboard would hide the focused text field, and tells the system where that field is. Called once a
// frame.
void LiftAboveKeyboard();

}  // namespace engine
