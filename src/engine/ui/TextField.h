#pragma once

#include <string>

#include "engine/object/Callback.h"
#include "engine/ui/Label.h"
#include "engine/ui/Touches.h"

namespace engine {

// A single-line text input with caret, selection and clipboard. A touch on its object gives it the keyboard focus.
class TextField : public Component {
    EXPOSE(TextField, Component, label, hint, caret, selection, focusMark, isPassword, maxLength, change, submit)
public:
    Ref<Label> label;       // with its text at the left. Inside of a clipping panel it scrolls with the caret.
    Ref<SceneObject> hint;  // seen while there is no text
    Ref<Widget> caret;      // below the label's object, as is the selection
    Ref<Widget> selection;
    Ref<SceneObject> focusMark;  // seen while it has the keyboard
    bool isPassword = false;
    int maxLength = 0;  // counted as names are (see LengthOf); 0: any
    Action change, submit;
    Signal<> EventChange, EventSubmit;

    std::string text() const { return FromCharacters(written); }
    void SetText(const std::string& p_text, bool p_notify = false);

    bool isFocused() const { return focused().Get() == this; }
    void Focus();
    void FocusAll();  // with its text selected, which typing replaces
    static void Unfocus();
    static void UnfocusUnless(const Ref<TouchArea>& p_touched);  // when something else is touched
    static Ref<TextField> focused();                             // the one that has the keyboard

    void OnCreate() override;
    void OnStart() override;
    void OnLateFrame() override;
    void OnDisable() override;

private:
    void OnPress();
    void OnDrag();
    int CharacterUnderFinger() const;

    void TakeKeys();
    void MoveCaret(int p_character);
    int FindWordEnd(int p_direction) const;
    void Replace(std::u32string_view p_characters);  // what is selected
    void Copy() const;
    void FocusNext(int p_direction);
    void NotifyChange();

    void ShowText();
    void ShowCaret();

    std::u32string written;
    int caretCharacter = 0, anchorCharacter = 0;  // what lies between them is selected
    float textStart = 0;                          // where the label is while nothing has scrolled
    float blinkSince = 0;
    int focusFrame = -1;  // in which it was given the keyboard
};

}  // namespace engine
