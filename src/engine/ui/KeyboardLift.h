#pragma once

namespace engine {

// Moves the interface up while a keyboard on the screen would hide the text field that is written into, and tells the system where the field
// is. Every frame does so.
void LiftAboveKeyboard();

}  // namespace engine
