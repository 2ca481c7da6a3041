#pragma once

#include <map>
#include <string>

#include "engine/input/Input.h"
#include "engine/maths/Rectangle.h"
#include "engine/render/Texture.h"

namespace engine {

// The desktop window, or a phone's screen, with an OpenGL ES 3 context. There is at most one; until it is open, the other calls do nothing.
class Window {
public:
    static void Open(const std::string& p_title, int p_width, int p_height);         // throws when there is no display
    static void ShowMessage(const std::string& p_title, const std::string& p_text);  // in a small one of its own, until its user has read it
    static bool isOpen();
    static void Close();
    static void Show();       // what has been drawn since the last time
    static bool isClosing();  // its user wants the program to end
    static void Collect();    // hands over to Input what has been done to it

    static int letterboxBar();                  // pixels above and below the picture, in a window that is narrower than 4:3
    static float dotsPerInch();                 // of the screen that it is on
    static inline float usualDotsPerInch = 96;  // where the system does not tell, and without a window
    static void KeepAwake(bool p_isAwake);      // the screen does not go dark by itself

    static void SetCursor(const Shared<Texture>& p_picture, const Vector2& p_hotSpot = {});  // none: that of the system
    static void SetCursorVisible(bool p_isVisible);

    // A KeyCode names the place that a letter has on a US keyboard, so that W, A, S and D lie together on every layout. What is printed there, where
    // that is another Latin character: {W, 'Z'} on a French keyboard. Those of other alphabets have the Latin letters printed as well.
    static inline std::map<KeyCode, char> keySymbols;
    static char SymbolOf(KeyCode p_letter);
    static KeyCode FindKey(char p_symbol);  // where a small letter is printed, for shortcuts and answers that go by it

    static inline float keyboardHeight = 0;                // of a keyboard on the screen, as a share of the picture; 0 where there is none
    static void ShowKeyboard(bool p_isShown);              // that one, and the system's input methods
    static void SetWritingPlace(const Rectangle& p_area);  // in pixels, of the text field that has the keyboard

    static std::string clipboard();  // kept by the program itself where there is no window
    static void SetClipboard(const std::string& p_text);
};

}  // namespace engine
