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
    static constexpr const char *WIDTH = "windowWidth", *HEIGHT = "windowHeight";    // the stored settings with the size that the player has chosen
    static void Open(const std::string& p_title, int p_width, int p_height);         // throws when there is no display
    static void ShowMessage(const std::string& p_title, const std::string& p_text);  // a message box, which blocks until it is closed
    static bool isOpen();
    static bool isMinimized();
    static void Close();
    static void Show();       // presents the frame that has been drawn
    static bool isClosing();  // whether the user wants to close it
    static void Collect();    // passes the window's events on to Input

    static int letterboxBar();                  // the height in pixels of the black bars above and below the picture, in a window narrower than 4:3
    static float dotsPerInch();                 // of the screen that it is on
    static bool isOnPhone();                    // whether that screen is so small that what is on it has to be larger
    static inline float usualDotsPerInch = 96;  // the default where the system reports none
    static void KeepAwake(bool p_isAwake);      // disables or enables the screen saver

    static void SetCursor(const Shared<Texture>& p_picture, const Vector2& p_hotSpot = {});  // none: the system's cursor
    static void SetCursorVisible(bool p_isVisible);

    // The characters printed on keys whose position is that of another Latin letter on a US keyboard: {W, 'Z'} on a French one. KeyCodes name
    // positions, so that W, A, S and D lie together on every layout. Keyboards of other alphabets have the Latin letters printed as well, so they
    // need no entry.
    static inline std::map<KeyCode, char> keySymbols;
    static char SymbolOf(KeyCode p_letter);
    static KeyCode FindKey(char p_symbol);  // the key on which a lower-case letter is printed, for shortcuts that go by the letter

    static inline float keyboardHeight = 0;                // of an on-screen keyboard, as a fraction of the picture; 0 without one
    static void ShowKeyboard(bool p_isShown);              // the on-screen keyboard, and input methods
    static void SetWritingPlace(const Rectangle& p_area);  // in pixels, of the text field that has the keyboard

    static std::string clipboard();  // kept by the program itself where there is no window
    static void SetClipboard(const std::string& p_text);
};

}  // namespace engine
