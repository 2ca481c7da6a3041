/*
 * Connects one SDL window to the engine: it opens the window with its graphics context, translates
 * SDL's events for Input, and reports the drawable size to Screen. Collect drains the event queue
 * through Take, which sorts each event to a helper that converts keys, buttons, fingers or
 * positions into the engine's terms. Positions pass through fractions of the window, because SDL's
 * window units and drawable pixels can differ, and lose the letterbox bar at the bottom. The
 * file-wide window pointer doubles as the sign that a window is open.
 */
#include "engine/input/Window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <map>
#include <optional>
#include <stdexcept>

#include "engine/data/StoredSettings.h"
#include "engine/data/Text.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"

namespace engine {

static SDL_Window* window = nullptr;
static SDL_GLContext context = nullptr;
static bool isAskedToClose = false;
// SetClipboard always writes this copy, but clipboard() reads it only while there is no window.
static std::string ownClipboard;

// ---- Keyboard layout

char Window::SymbolOf(KeyCode p_letter) {
    // A key without an entry prints its own letter. The codes of letters are those of the
    // lower-case characters, so W, 119, becomes 'W'.
    const auto found = keySymbols.find(p_letter);
    return found == keySymbols.end() ? static_cast<char>(std::toupper(static_cast<int>(p_letter))) : found->second;
}

KeyCode Window::FindKey(char p_symbol) {
    // The table holds upper-case symbols, hence the conversion. On a French layout 'z' finds the
    // entry {W, 'Z'} and returns W. Without an entry the character itself is the code, which is
    // why it has to be lower-case.
    const char symbol = static_cast<char>(std::toupper(p_symbol));
    const auto found = std::ranges::find(keySymbols, symbol, [](const auto& p_key) { return p_key.second; });
    return found == keySymbols.end() ? static_cast<KeyCode>(p_symbol) : found->first;
}

// The keys of another script, such as Hebrew, also have Latin letters, which lie as on a US keyboard.
static void ReadKeySymbols() {
    // Runs again whenever the layout changes, so entries of the previous one must go.
    Window::keySymbols.clear();
    bool isLatin = false;
    for (int i = 0; i < 26; ++i) {
        const SDL_Keycode symbol = SDL_GetKeyFromScancode(static_cast<SDL_Scancode>(SDL_SCANCODE_A + i));
        isLatin |= symbol >= 'a' && symbol <= 'z';
        // Stores only keys that differ from the US layout and print a visible ASCII character. On
        // a French one the key at A reports 'q', which gives {A, 'Q'}.
        if (symbol > ' ' && symbol < 127 && symbol != 'a' + i)
            Window::keySymbols[static_cast<KeyCode>('a' + i)] = static_cast<char>(std::toupper(symbol));
    }
    // If none of the 26 keys gives a Latin letter, the layout belongs to another script, and stray
    // punctuation on its letter keys must not count as their symbols.
    if (!isLatin) Window::keySymbols.clear();
}

// ---- The window

// Fits the window and its title bar into the usable area of the display, which leaves out taskbars, and centres them there.
static SDL_Rect FindPlace(int p_width, int p_height) {
    constexpr int TITLE_BAR = 40;  // the real one is only known once the window is open
    SDL_Rect room;
    // Without known bounds, SDL is left to centre the window at the size asked for.
    if (SDL_GetDisplayUsableBounds(0, &room) != 0) return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, p_width, p_height};
    room.h -= TITLE_BAR;
    // One factor for both sides keeps the proportions, and the 1 prevents enlarging. For 1600 x
    // 1000 in a usable area of 1600 x 840, 800 remain in height, the factor is 0.8 and the window
    // becomes 1280 x 800, 160 from the left edge.
    const float scale =
        std::min({1.f, static_cast<float>(room.w) / static_cast<float>(p_width), static_cast<float>(room.h) / static_cast<float>(p_height)});
    const int width = Truncate(static_cast<float>(p_width) * scale), height = Truncate(static_cast<float>(p_height) * scale);
    return {room.x + (room.w - width) / 2, room.y + (room.h - height) / 2, width, height};
}

// An empty driver name stands for a failed start. The offscreen and dummy drivers do start, but
// show nothing to a player, so they are refused as well.
static void StartVideo() {
    const bool isReady = SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER) == 0;
    const std::string driver = isReady ? SDL_GetCurrentVideoDriver() : "";
    if (driver.empty() || driver == "offscreen" || driver == "dummy")
        throw std::runtime_error("there is no display to play on; --picture FILE plays without one");
}

// The attributes have to be set before the window is created, and again on each attempt, since
// shutting SDL down discards them. The result is false whether the window or the context could not
// be made.
static bool TryOpen(const std::string& p_title, int p_width, int p_height) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    const SDL_Rect place = FindPlace(p_width, p_height);
    window =
        SDL_CreateWindow(p_title.c_str(), place.x, place.y, place.w, place.h, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (window) context = SDL_GL_CreateContext(window);
    return context != nullptr;
}

void Window::Open(const std::string& p_title, int p_width, int p_height) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");        // touches are handled as such, not as mouse events
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");      // input methods show what is being composed, as text fields do not
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that gives the window the focus also counts in the game
    StartVideo();
    if (!TryOpen(p_title, p_width, p_height)) {  // on a remote desktop, EGL may work where GLX does not
        // How the context is made is settled while video starts and the window opens, so the first
        // attempt, with any window it left, is shut down entirely before the second.
        SDL_Quit();
        SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
        StartVideo();
        if (!TryOpen(p_title, p_width, p_height))
            throw std::runtime_error(
                Text("Oru needs a graphics driver with OpenGL ES 3, and this computer has none. Installing or updating the driver "
                     "of the graphics card may help. (",
                     SDL_GetError(), ")"));
    }
    SDL_SetWindowMinimumSize(window, 480, 360);
    // Makes Show wait for the display's refresh. It applies to the current context, which creating
    // one has made ours.
    SDL_GL_SetSwapInterval(1);
    // SDL may begin with text input switched on. Characters should arrive only after ShowKeyboard
    // or SetWritingPlace asks for them.
    SDL_StopTextInput();
    ReadKeySymbols();
    if (SDL_HasScreenKeyboardSupport()) keyboardHeight = 0.6f;  // the greatest likely height, since the system does not report it
}

void Window::ShowMessage(const std::string& p_title, const std::string& p_text) {
    constexpr std::size_t LONGEST = 80;  // characters in a line, which SDL does not break
    std::string text = p_text;
    // Turns the last space within reach of each line into a line break, so the length of the text
    // stays the same. With a space at 75 the first line ends there and the next search starts at
    // 76. A word longer than a line ends the wrapping, and the rest stays as it is.
    for (std::size_t start = 0, end = 0; text.size() > start + LONGEST; start = end + 1) {
        end = text.rfind(' ', start + LONGEST);
        if (end == text.npos || end <= start) break;
        text[end] = '\n';
    }
    // Has no parent window, so that it also works before Open or after it has failed.
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, p_title.c_str(), text.c_str(), nullptr);
}

bool Window::isOpen() { return window != nullptr; }

void Window::Close() {
    // The context goes before the window it was made for. Clearing the pointer then makes the
    // calls that check it do nothing.
    SDL_GL_DeleteContext(context);
    SDL_DestroyWindow(window);
    window = nullptr;
    SDL_Quit();
}

void Window::Show() { SDL_GL_SwapWindow(window); }

bool Window::isClosing() { return isAskedToClose; }

bool Window::isMinimized() { return window && (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) != 0; }

// ---- Window events

static Vector2 pixelSize() {
    // Counts real pixels, which on a dense display can be more than the window units of
    // SDL_GetWindowSize.
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

int Window::letterboxBar() {
    constexpr float NARROWEST = 4.f / 3;  // aspect ratio that the interface has room in
    const Vector2 size = window ? pixelSize() : Vector2();
    // At 1200 x 1000 the picture is 1200 / (4/3) = 900 high, which leaves a bar of 50 at either
    // end. A wider window gives a negative number, hence the maximum with 0.
    return std::max(0, Truncate((size.y - size.x / NARROWEST) / 2));
}

// Converts fractions of the window, whose y points downwards.
static Vector2 ToPixels(float p_x, float p_y) {
    // Zero is the bottom of the picture, not of the window. At 1200 x 1000 with bars of 50, a
    // fraction of 0.95 gives 50 - 50 = 0. Points on the lower bar come out negative, and those on
    // the upper one above the picture's height.
    const Vector2 size = pixelSize();
    return {p_x * size.x, (1 - p_y) * size.y - static_cast<float>(Window::letterboxBar())};
}

static Vector2 MousePixels(int p_x, int p_y) {
    // Starting at 1 avoids a division by zero if SDL does not fill them in.
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    return ToPixels(static_cast<float>(p_x) / static_cast<float>(width), static_cast<float>(p_y) / static_cast<float>(height));
}

// The lowest number that no other finger has.
static int NumberOf(SDL_FingerID p_finger, bool p_isDown) {
    // SDL's finger numbers are arbitrary, while finger 0 has a meaning in Input, so each finger
    // keeps a small number from touch to release. If 0 and 1 are down and 0 is lifted, the next
    // finger becomes 0 and 1 stays 1. A release frees the place but still returns its number, so
    // that the right touch ends. An eleventh finger gets -1, and Take ignores it.
    static std::array<std::optional<SDL_FingerID>, 10> fingers;
    const auto known = std::ranges::find(fingers, p_finger);
    const auto place = known != fingers.end() ? known : std::find(fingers.begin(), fingers.end(), std::nullopt);
    if (place == fingers.end()) return -1;
    *place = p_isDown ? std::optional(p_finger) : std::nullopt;
    return static_cast<int>(place - fingers.begin());
}

// Letters and digits are identified by their position, all other keys by the layout.
static KeyCode KeyOf(const SDL_Keysym& p_pressed) {
    // These keys have SDL codes far above the ASCII range, so they need a table. The keypad's
    // Enter and the back button of a phone stand in for Return and Escape.
    static const std::map<SDL_Keycode, KeyCode> OTHERS = {
        {SDLK_KP_ENTER, KeyCode::RETURN},
        {SDLK_AC_BACK, KeyCode::ESCAPE},
        {SDLK_UP, KeyCode::UP},
        {SDLK_DOWN, KeyCode::DOWN},
        {SDLK_RIGHT, KeyCode::RIGHT},
        {SDLK_LEFT, KeyCode::LEFT},
        {SDLK_HOME, KeyCode::HOME},
        {SDLK_END, KeyCode::END},
        {SDLK_PAGEUP, KeyCode::PAGE_UP},
        {SDLK_PAGEDOWN, KeyCode::PAGE_DOWN},
        {SDLK_RSHIFT, KeyCode::RIGHT_SHIFT},
        {SDLK_LSHIFT, KeyCode::LEFT_SHIFT},
        {SDLK_RCTRL, KeyCode::RIGHT_CONTROL},
        {SDLK_LCTRL, KeyCode::LEFT_CONTROL},
        {SDLK_RALT, KeyCode::RIGHT_ALT},
        {SDLK_LALT, KeyCode::LEFT_ALT},
    };
    const int place = p_pressed.scancode, key = p_pressed.sym;
    if (place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z) return static_cast<KeyCode>('a' + place - SDL_SCANCODE_A);
    // SDL orders the digits from 1 to 9 and puts 0 last, unlike KeyCode, so 0 is handled by
    // itself. Going by position also gives digits on layouts that print them only with shift.
    if (place >= SDL_SCANCODE_1 && place <= SDL_SCANCODE_9) return static_cast<KeyCode>('1' + place - SDL_SCANCODE_1);
    if (place == SDL_SCANCODE_0) return KeyCode::DIGIT_0;
    // KeyCode uses the ASCII number here, as SDL does. The result may be a number that KeyCode has
    // no name for, such as that of a semicolon.
    if (key > 0 && key < 128) return static_cast<KeyCode>(key);
    // Both sides number the function keys in a row: F3 is 282 + 2 = 284.
    if (key >= SDLK_F1 && key <= SDLK_F12) return static_cast<KeyCode>(static_cast<int>(KeyCode::F1) + key - SDLK_F1);
    const auto found = OTHERS.find(key);
    return found == OTHERS.end() ? KeyCode::NONE : found->second;
}

static void TakePadButton(int p_button, bool p_isDown) {
    static const std::map<int, PadButton> BUTTONS = {
        {SDL_CONTROLLER_BUTTON_A, PadButton::A},
        {SDL_CONTROLLER_BUTTON_B, PadButton::B},
        {SDL_CONTROLLER_BUTTON_X, PadButton::X},
        {SDL_CONTROLLER_BUTTON_Y, PadButton::Y},
        {SDL_CONTROLLER_BUTTON_BACK, PadButton::BACK},
        {SDL_CONTROLLER_BUTTON_START, PadButton::START},
        {SDL_CONTROLLER_BUTTON_LEFTSTICK, PadButton::LEFT_STICK},
        {SDL_CONTROLLER_BUTTON_RIGHTSTICK, PadButton::RIGHT_STICK},
        {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, PadButton::LEFT_SHOULDER},
        {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, PadButton::RIGHT_SHOULDER},
        {SDL_CONTROLLER_BUTTON_DPAD_UP, PadButton::UP},
        {SDL_CONTROLLER_BUTTON_DPAD_DOWN, PadButton::DOWN},
        {SDL_CONTROLLER_BUTTON_DPAD_LEFT, PadButton::LEFT},
        {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, PadButton::RIGHT},
    };
    // Buttons without a counterpart, such as the guide button, are ignored.
    if (const auto found = BUTTONS.find(p_button); found != BUTTONS.end()) Input::PressPad(found->second, p_isDown);
}

// Sticks come in the order of PadAxis, and count downwards. Of several gamepads the one that is tilted most counts, since one that nobody holds
// trembles.
static void TakePadAxis(const SDL_ControllerAxisEvent& p_event) {
    // An event reports one axis of one gamepad, so the last tilt of each is remembered for the
    // comparison.
    static std::map<PadAxis, std::map<SDL_JoystickID, float>> tilts;
    const auto axis = static_cast<PadAxis>(p_event.axis);
    const bool isTurned = axis == PadAxis::LEFT_Y || axis == PadAxis::RIGHT_Y;
    std::map<SDL_JoystickID, float>& pads = tilts[axis];
    // SDL's range is -32768 to 32767, so one extreme comes out slightly beyond 1. The negation is
    // done in int, where 32768 fits.
    pads[p_event.which] = static_cast<float>(isTurned ? -p_event.value : p_event.value) / 32767;
    // Compares sizes but passes on the sign: of -0.8 and 0.02, it sends -0.8.
    Input::TiltPad(axis, std::ranges::max_element(pads, {}, [](const auto& p_pad) { return std::abs(p_pad.second); })->second);
}

static void TakeWindowEvent(const SDL_WindowEvent& p_event) {
    if (p_event.event == SDL_WINDOWEVENT_RESIZED) {
        // These are window units, as Open takes them, not drawable pixels.
        StoredSettings::Set(Window::WIDTH, p_event.data1);
        StoredSettings::Set(Window::HEIGHT, p_event.data2);
    }
    // A button that is released over another window is not reported.
    if (p_event.event == SDL_WINDOWEVENT_FOCUS_LOST || p_event.event == SDL_WINDOWEVENT_MINIMIZED)
        for (int button = 0; button < 3; ++button) Input::PressMouse(button, false);
}

static void Take(const SDL_Event& p_event) {
    switch (p_event.type) {
        case SDL_QUIT: isAskedToClose = true; break;
        case SDL_WINDOWEVENT: TakeWindowEvent(p_event.window); break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            // The system's key repeats are dropped, so that Input sees a single press until the
            // release.
            if (!p_event.key.repeat) Input::PressKey(KeyOf(p_event.key.keysym), p_event.type == SDL_KEYDOWN);
            break;
        case SDL_KEYMAPCHANGED: ReadKeySymbols(); break;
        case SDL_TEXTINPUT: Input::Type(ToCharacters(p_event.text.text)); break;
        case SDL_MOUSEMOTION: Input::MoveMouse(MousePixels(p_event.motion.x, p_event.motion.y)); break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            // Indexed by SDL's number: 1 gives 0, 2 gives 2 and 3 gives 1. The entry at 0 only
            // fills the gap, and further buttons are left out by the check of the size.
            static constexpr std::array<int, 4> NUMBERS{0, 0, 2, 1};  // SDL counts left, middle, right
            if (p_event.button.button < NUMBERS.size()) Input::PressMouse(NUMBERS[p_event.button.button], p_event.type == SDL_MOUSEBUTTONDOWN);
            break;
        }
        case SDL_MOUSEWHEEL: Input::TurnWheel({p_event.wheel.preciseX, p_event.wheel.preciseY}); break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            if (const int finger = NumberOf(p_event.tfinger.fingerId, p_event.type != SDL_FINGERUP); finger >= 0)
                Input::SetFinger(finger, ToPixels(p_event.tfinger.x, p_event.tfinger.y), p_event.type != SDL_FINGERUP);
            break;
        // A gamepad sends its buttons and axes only once it is opened. SDL also reports those
        // already connected at the start this way, so they need no search.
        case SDL_CONTROLLERDEVICEADDED: SDL_GameControllerOpen(p_event.cdevice.which); break;
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP: TakePadButton(p_event.cbutton.button, p_event.type == SDL_CONTROLLERBUTTONDOWN); break;
        case SDL_CONTROLLERAXISMOTION: TakePadAxis(p_event.caxis); break;
        default: break;
    }
}

void Window::Collect() {
    if (!window) return;
    for (SDL_Event event; SDL_PollEvent(&event);) Take(event);
    // Measured after the events, so that a resize among them counts at once. A hidden window
    // leaves Screen at its last size instead of setting it to zero. At 1200 x 1000, Screen gets
    // 1200 x 900, without the bars.
    const Vector2 size = pixelSize();  // zero while the window is hidden
    if (size.x > 0 && size.y > 0) Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y) - 2 * letterboxBar());
}

// ---- Pointer, keyboard and clipboard

void Window::SetCursor(const Shared<Texture>& p_picture, const Vector2& p_hotSpot) {
    if (!window) return;
    static SDL_Cursor* own = nullptr;
    // The system's cursor is put in place before the old one is freed, so that the one in use is
    // never destroyed. The exchange also leaves no stale pointer behind when there is no new
    // picture.
    SDL_SetCursor(SDL_GetDefaultCursor());
    if (own) SDL_FreeCursor(std::exchange(own, nullptr));
    if (!p_picture) return;
    const Image& image = p_picture->image();
    std::vector<std::uint8_t> rows;  // the top one first
    const auto width = static_cast<std::ptrdiff_t>(image.width * 4);
    // The image has its bottom row first, while SDL expects the top one. For 3 x 2 pixels a row
    // takes 12 bytes, and bytes 12 to 23 are copied before 0 to 11.
    for (int row = image.height; row-- > 0;) rows.insert(rows.end(), image.pixels.begin() + row * width, image.pixels.begin() + (row + 1) * width);
    // The surface only refers to the bytes in rows, which must therefore outlive it. The cursor
    // keeps its own copy, so both can go afterwards.
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(rows.data(), image.width, image.height, 32, static_cast<int>(width), SDL_PIXELFORMAT_RGBA32);
    own = SDL_CreateColorCursor(surface, static_cast<int>(p_hotSpot.x), static_cast<int>(p_hotSpot.y));
    SDL_FreeSurface(surface);
    SDL_SetCursor(own);
}

void Window::SetCursorVisible(bool p_isVisible) {
    if (window) SDL_ShowCursor(p_isVisible ? SDL_ENABLE : SDL_DISABLE);
}

void Window::ShowKeyboard(bool p_isShown) {
    if (!window) return;
    if (p_isShown) SDL_StartTextInput();
    else SDL_StopTextInput();
}

void Window::SetWritingPlace(const Rectangle& p_area) {
    if (!window) return;
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    // Converts from pixels above the picture's bottom to window units below the window's top. With
    // 1000 drawable pixels, 500 window units and a bar of 50, a top of 800 becomes (1000 - 50 -
    // 800) * 0.5 = 75.
    const float scale = static_cast<float>(height) / pixelSize().y, top = pixelSize().y - static_cast<float>(letterboxBar()) - p_area.top;
    const SDL_Rect place{Truncate(p_area.left * scale), Truncate(top * scale), Truncate(p_area.width() * scale), Truncate(p_area.height() * scale)};
    static SDL_Rect known;
    // An unchanged place ends here, so that text input is not started over when a field reports
    // the same place repeatedly.
    if (SDL_RectEquals(&place, &known)) return;
    known = place;
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();  // some systems read the new position only then
}

std::string Window::clipboard() {
    if (!window) return ownClipboard;
    // SDL hands over this memory, so it is copied before being freed with SDL's own function.
    char* text = SDL_GetClipboardText();
    const std::string copy = text;
    SDL_free(text);
    return copy;
}

void Window::SetClipboard(const std::string& p_text) {
    ownClipboard = p_text;
    if (window) SDL_SetClipboardText(p_text.c_str());
}

bool Window::isOnPhone() {
    constexpr float TALLEST = 3.5f;  // inches
    // Judges by the height of the picture in inches: 1080 pixels at 400 per inch are 2.7, a phone,
    // and at 96 per inch 11.25, which is not.
    return static_cast<float>(Screen::height()) / dotsPerInch() < TALLEST;
}

float Window::dotsPerInch() {
    float dots = 0;
    // A display that reports success but a density of 0 also gets the default, which keeps
    // isOnPhone from dividing by zero.
    const bool isKnown = window && SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &dots, nullptr, nullptr) == 0 && dots > 0;
    return isKnown ? dots : usualDotsPerInch;
}

void Window::KeepAwake(bool p_isAwake) {
    if (!window) return;
    if (p_isAwake) SDL_DisableScreenSaver();
    else SDL_EnableScreenSaver();
}

}  // namespace engine
