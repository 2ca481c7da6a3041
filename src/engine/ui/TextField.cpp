/*
 * Gives the keyboard to one field at a time, turns keys and touches into edits of its text, and
 * shows the result. All fields share keyboardOwner. Caret and anchor are indices into `written`,
 * from 0 to its size, and are equal when nothing is selected. A press takes the focus and places
 * both, a drag moves the caret alone. In each late frame the focused field takes typed text,
 * editing keys and shortcuts in this order, then the caret and the scrolling follow. Edits by the
 * user end in Replace, which notifies the listeners if the text differs.
 */
#include "engine/ui/TextField.h"

#include "engine/input/PlayKeys.h"
#include "engine/input/Window.h"
#include "engine/object/Register.h"
#include "engine/ui/Reach.h"
#include "engine/ui/Scrolling.h"

namespace engine {

REGISTER(TextField)

// ---- Focus

static Ref<TextField> keyboardOwner;

Ref<TextField> TextField::focused() { return keyboardOwner; }

void TextField::Focus() {
    if (isFocused() || !isOn()) return;
    // The former owner has to go first, while keyboardOwner still names it; this also hides its
    // mark and drops its selection.
    Unfocus();
    keyboardOwner = this;
    blinkSince = Clock::realTime();
    focusFrame = Clock::frame();
    if (focusMark) focusMark->SetActive(true);
    Window::ShowKeyboard(true);
}

void TextField::FocusAll() {
    Focus();
    // Reached even if the field had the focus before, so its text is selected then, too.
    anchorCharacter = 0;
    caretCharacter = static_cast<int>(written.size());
}

void TextField::Unfocus() {
    // The owner is cleared before ShowCaret runs, which therefore hides the caret and scrolls back
    // to the beginning.
    const Ref<TextField> field = std::exchange(keyboardOwner, nullptr);
    if (!field) return;
    if (field->focusMark) field->focusMark->SetActive(false);
    field->anchorCharacter = field->caretCharacter;
    field->ShowCaret();
    Window::ShowKeyboard(false);
}

void TextField::UnfocusUnless(const Ref<TouchArea>& p_touched) {
    // The field and its touch area are different components, so their objects are compared.
    if (keyboardOwner && (!p_touched || &p_touched->object() != &keyboardOwner->object())) Unfocus();
}

void TextField::OnDisable() {
    if (isFocused()) Unfocus();
}

// ---- Touches

void TextField::OnCreate() {
    const Ref<TouchArea> area = object().Get<TouchArea>();
    if (!area) return;
    area->EventPress.Add(Call<&TextField::OnPress>(this));
    area->EventDrag.Add(Call<&TextField::OnDrag>(this));
}

int TextField::CharacterUnderFinger() const {
    // ToPlane gives a position relative to the label, which already accounts for its scrolling. A
    // press without a touch, as from a key, leaves the caret where it is.
    const TouchPoint* touch = Input::FindTouch(Touches::current());
    return touch && label ? label->paragraph().CharacterAt(Touches::ToPlane(label->object(), touch->position).x) : caretCharacter;
}

void TextField::OnPress() {
    if (Touches::isDoubleTap()) return;
    Focus();
    caretCharacter = anchorCharacter = CharacterUnderFinger();
    blinkSince = Clock::realTime();
}

// The anchor stays where the press put it, so the characters in between become selected.
void TextField::OnDrag() { caretCharacter = CharacterUnderFinger(); }

// ---- Keyboard

void TextField::OnLateFrame() {
    if (isFocused()) {
        PlayKeys::SuspendForText();
        if (focusFrame != Clock::frame()) TakeKeys();  // the key that gave it the focus types nothing
    }
    ShowCaret();
}

static bool IsAnyHeld(KeyCode p_one, KeyCode p_other) { return Input::IsHeld(p_one) || Input::IsHeld(p_other); }

// Whether a character only changes the emoji before it: a skin tone, a variation selector, or what joins it to the next one.
static bool IsEmojiModifier(char32_t p_character) {
    const auto isWithin = [p_character](char32_t p_first, char32_t p_last) { return p_character >= p_first && p_character <= p_last; };
    return isWithin(0x1F3FB, 0x1F3FF) || isWithin(0xFE00, 0xFE0F) || p_character == 0x200D;
}

// Returns the next place for a caret, which never stands within an emoji.
static int FindNext(const std::u32string& p_text, int p_character, int p_direction) {
    // With a thumb at 0, its skin tone at 1 and a letter at 2, a step forward from 0 gives 2, and
    // a step back from 2 gives 0. Comparing with `last` first keeps the index within the text.
    const int last = p_direction > 0 ? static_cast<int>(p_text.size()) : 0;
    do {
        if (p_character != last) p_character += p_direction;
    } while (p_character != last && IsEmojiModifier(p_text[static_cast<std::size_t>(p_character)]));
    return p_character;
}

void TextField::TakeKeys() {
    if (!Input::typed().empty()) Replace(Input::typed());
    TakeEditingKeys();
    TakeShortcuts();
    // Of Tab, Escape and Return, only the first one found in this order acts in a frame.
    if (Input::IsDown(KeyCode::TAB)) return FocusNext(IsAnyHeld(KeyCode::LEFT_SHIFT, KeyCode::RIGHT_SHIFT) ? -1 : 1);
    if (Input::IsDown(KeyCode::ESCAPE) || Input::IsHeld(PadButton::BACK)) return Unfocus();
    if (!Input::IsDown(KeyCode::RETURN)) return;
    submit(object());
    EventSubmit();
}

// Moves the caret and deletes characters.
void TextField::TakeEditingKeys() {
    const bool isControl = IsAnyHeld(KeyCode::LEFT_CONTROL, KeyCode::RIGHT_CONTROL), hasSelection = caretCharacter != anchorCharacter;
    const auto size = static_cast<int>(written.size());
    const auto step = [&](int p_direction) { return isControl ? FindWordEnd(p_direction) : FindNext(written, caretCharacter, p_direction); };
    const auto moveBy = [&](int p_direction) {  // an arrow key without shift leaves the selection at its end
        const bool leaves = hasSelection && !isControl && !IsAnyHeld(KeyCode::LEFT_SHIFT, KeyCode::RIGHT_SHIFT);
        const auto [first, last] = std::minmax({caretCharacter, anchorCharacter});
        MoveCaret(leaves ? (p_direction > 0 ? last : first) : step(p_direction));
    };

    // In text that runs to the left, its end lies left of its start, and the left arrow has to
    // move forward through the characters. Empty text counts as left to right.
    const bool isRightToLeft = label && label->paragraph().PlaceOf(size) < label->paragraph().PlaceOf(0);
    if (Input::IsTyped(KeyCode::LEFT)) moveBy(isRightToLeft ? 1 : -1);
    if (Input::IsTyped(KeyCode::RIGHT)) moveBy(isRightToLeft ? -1 : 1);
    if (Input::IsTyped(KeyCode::HOME)) MoveCaret(0);
    if (Input::IsTyped(KeyCode::END)) MoveCaret(size);
    for (const auto& [key, direction] : {std::pair(KeyCode::BACKSPACE, -1), std::pair(KeyCode::DELETE, 1)}) {
        if (!Input::IsTyped(key)) continue;
        // Selects what the key is to delete, a character or with Control a word. At the end of the
        // text nothing gets selected, and Replace changes nothing.
        if (!hasSelection) anchorCharacter = step(direction);
        Replace(U"");
    }
}

void TextField::TakeShortcuts() {
    if (!IsAnyHeld(KeyCode::LEFT_CONTROL, KeyCode::RIGHT_CONTROL)) return;
    const auto isShortcut = [](char p_letter) { return Input::IsTyped(Window::FindKey(p_letter)); };
    if (isShortcut('a')) {
        anchorCharacter = 0;
        caretCharacter = static_cast<int>(written.size());
    }
    if (isShortcut('c') || isShortcut('x')) Copy();
    // Copy refuses passwords, so cutting one would lose the text without having it on the
    // clipboard.
    if (isShortcut('x') && !isPassword) Replace(U"");
    if (isShortcut('v')) Paste();
}

// Whole lines are copied with their ends, which do not belong to a password.
void TextField::Paste() {
    // Only line ends at the very end are removed here. Replace deals with the others: "a\r\nb\n"
    // is pasted as "a b".
    std::u32string text = ToCharacters(Window::clipboard());
    while (text.ends_with(U'\n') || text.ends_with(U'\r')) text.pop_back();
    Replace(text);
}

void TextField::MoveCaret(int p_character) {
    caretCharacter = p_character;
    blinkSince = Clock::realTime();
    // With shift held the anchor stays behind, which extends the selection.
    if (!IsAnyHeld(KeyCode::LEFT_SHIFT, KeyCode::RIGHT_SHIFT)) anchorCharacter = caretCharacter;
}

// Passes blanks first, then a word. In "one two", going forward from 3 gives 7, and going back
// from 4 gives 0.
int TextField::FindWordEnd(int p_direction) const {
    const auto isBlank = [this](int p_character) { return written[static_cast<std::size_t>(p_character)] == ' '; };
    const int last = p_direction > 0 ? static_cast<int>(written.size()) : 0;
    int character = caretCharacter;
    // The character that the caret would pass: the one after it on the way forward, the one before
    // it on the way back.
    const auto next = [&] { return p_direction > 0 ? character : character - 1; };
    while (character != last && isBlank(next())) character += p_direction;
    while (character != last && !isBlank(next())) character += p_direction;
    return character;
}

void TextField::Replace(std::u32string_view p_characters) {
    const auto first = static_cast<std::size_t>(std::min(caretCharacter, anchorCharacter)),
               end = static_cast<std::size_t>(std::max(caretCharacter, anchorCharacter));
    const std::u32string before = written;
    written.erase(first, end - first);
    caretCharacter = static_cast<int>(first);
    for (char32_t character : p_characters) {
        if (character == '\n' || character == '\t') character = ' ';
        if (character < ' ' || character == 127) continue;
        written.insert(written.begin() + caretCharacter, character);
        // The selection is already gone, so its room can be used. With a limit of 5 and letters
        // that count as one each, pasting "xyz" over the "cd" of "abcde" gives "abxye": the z is
        // taken out again and ends the loop.
        if (maxLength > 0 && LengthOf(FromCharacters(written)) > maxLength) {
            written.erase(static_cast<std::size_t>(caretCharacter), 1);
            break;
        }
        ++caretCharacter;
    }
    anchorCharacter = caretCharacter;
    blinkSince = Clock::realTime();
    if (written != before) NotifyChange();
}

void TextField::Copy() const {
    const int first = std::min(caretCharacter, anchorCharacter), last = std::max(caretCharacter, anchorCharacter);
    // Without a selection the clipboard keeps its content.
    if (first == last || isPassword) return;
    Window::SetClipboard(
        FromCharacters(std::u32string_view(written).substr(static_cast<std::size_t>(first), static_cast<std::size_t>(last - first))));
}

// Moves the focus in tree order, and wraps around. Fields behind a dialog are skipped.
void TextField::FocusNext(int p_direction) {
    if (!isTabStop) return;
    std::vector<Ref<TextField>> fields = SceneObject::FindAll<TextField>();
    // The field itself is kept whatever its state, as the search for it below has to succeed.
    std::erase_if(fields, [this](const Ref<TextField>& p_field) {
        return p_field != this && (!p_field->isTabStop || !p_field->isOn() || IsCovered(p_field->object()));
    });
    if (fields.size() < 2) return;
    const auto own = std::ranges::find(fields, Ref<TextField>(this));
    const auto count = static_cast<int>(fields.size());
    // Adding the count keeps the remainder from being negative: of 3 fields, going back from 0
    // gives 2.
    fields[static_cast<std::size_t>((own - fields.begin() + p_direction + count) % count)]->FocusAll();
}

void TextField::NotifyChange() {
    // The label is updated before the listeners run. They may call SetText, which does not lead
    // back here unless asked to notify.
    ShowText();
    change(object());
    EventChange();
}

// ---- Display

void TextField::OnStart() {
    // ShowCaret measures all scrolling from here, so the label must not be scrolled yet.
    if (label) textStart = label->object().localPosition().x;
    if (focusMark) focusMark->SetActive(isFocused());
    ShowText();
}

void TextField::SetText(const std::string& p_text, bool p_notify) {
    // An equal text leaves caret and selection alone, and notifies nobody even if asked to.
    if (ToCharacters(p_text) == written) return;
    written = ToCharacters(p_text);
    caretCharacter = anchorCharacter = static_cast<int>(written.size());
    ShowText();
    if (p_notify) NotifyChange();
}

void TextField::ShowText() {
    // A password shows one dot for each character, so that caret indices also fit the label.
    if (label) label->text = isPassword ? FromCharacters(std::u32string(written.size(), U'•')) : EscapeMarks(text());
    if (hint) hint->SetActive(written.empty());
}

// Scrolls the label so that the caret is visible, or without the focus the beginning of the text.
void TextField::ShowCaret() {
    // The caret shows for the first 0.55 of each second since blinkSince. Edits and moves reset
    // that time, so it stays visible during them.
    const bool isBlinkedOff = std::fmod(Clock::realTime() - blinkSince, 1.f) > 0.55f;
    if (caret) caret->enabled = isFocused() && !isBlinkedOff;
    if (selection) selection->enabled = isFocused() && caretCharacter != anchorCharacter;
    if (!label) return;
    const float at = label->paragraph().PlaceOf(caretCharacter);
    if (caret) caret->object().SetLocalPosition({at, 0, 0});
    if (selection) {
        const auto [first, last] = std::minmax({caretCharacter, anchorCharacter});
        float left = at, right = at;
        for (int i = first; i <= last; ++i) {  // with Latin words in Hebrew text, the ends are not always the outermost
            left = std::min(left, label->paragraph().PlaceOf(i));
            right = std::max(right, label->paragraph().PlaceOf(i));
        }
        selection->size.x = right - left;
        selection->object().SetLocalPosition({(left + right) / 2, 0, 0});
    }
    const Ref<ClipPanel> panel = label->clipPanel();
    // The window of the panel and the position of the label can be compared only if the panel is
    // the direct parent.
    if (!panel || &panel->object() != label->object().parent().Get()) return;
    constexpr float ROOM = 4;  // units for the caret itself
    const Vector3& place = label->object().localPosition();
    const float right = panel->window().right - ROOM, length = label->paragraph().size.x;
    const float seen = isFocused() ? at : label->paragraph().PlaceOf(0);
    // Moves the label just far enough to show the caret. With textStart at -100, `right` at 96 and
    // the caret at 250, x goes from -100 to -154. The inner max keeps the bounds in order, which
    // clamp requires, when the window is very narrow.
    float x = std::clamp(place.x, textStart - seen, std::max(right - seen, textStart - seen));
    // Leaves no gap after the end of a long text, and puts one that fits back at textStart: a
    // length of 150 in the same window gives -100 again.
    x = std::clamp(x, std::min(textStart, right - length), textStart);
    if (x != place.x) label->object().SetLocalPosition({x, place.y, place.z});
}

}  // namespace engine
