#pragma once

#include <string>

#include "engine/object/Callback.h"
#include "engine/ui/Label.h"
#include "engine/ui/Touches.h"

namespace engine {

// A single-line text input with caret, selection and clipboard. A touch on its object gives it the keyboard focus.
class TextField : public Component {
    EXPOSE(TextField, Component, label, hint, caret, selection, focusMark, isPassword, maxLength, isTabStop, change, submit)
public:
    Ref<Label> label;       // left-aligned; inside a clipping panel it scrolls with the caret
    Ref<SceneObject> hint;  // visible while the field is empty
    Ref<Widget> caret;      // on an object below the label, as is the selection
    Ref<Widget> selection;
    Ref<SceneObject> focusMark;  // visible while the field has the focus
    bool isPassword = false;
    int maxLength = 0;      // counted by LengthOf; 0: no limit
    bool isTabStop = true;  // Tab moves the focus between the tab stops
    Action change, submit;
    Signal<> EventChange, EventSubmit;

    std::string text() const { return FromCharacters(written); }
    void SetText(const std::string& p_text, bool p_notify = false);

    bool isFocused() const { return focused().Get() == this; }
    void Focus();
    void FocusAll();  // with its text selected, which typing replaces
    static void Unfocus();
    static void UnfocusUnless(const Ref<TouchArea>& p_touched);  // removes the focus when something else is touched
    static Ref<TextField> focused();                             // the field with the keyboard focus, if any

    void OnCreate() override;
    void OnStart() override;
    void OnLateFrame() override;
    void OnDisable() override;

private:
    void OnPress();
    void OnDrag();
    int CharacterUnderFinger() const;

    void TakeKeys();
    void TakeEditingKeys();
    void TakeShortcuts();
    void MoveCaret(int p_character);
    int FindWordEnd(int p_direction) const;
    void Replace(std::u32string_view p_characters);  // replaces the selection
    void Copy() const;
    void Paste();
    void FocusNext(int p_direction);
    void NotifyChange();

    void ShowText();
    void ShowCaret();

    std::u32string written;
    int caretCharacter = 0, anchorCharacter = 0;  // the selection lies between the two
    float textStart = 0;                          // the position of the label without scrolling
    double blinkSince = 0;
    int focusFrame = -1;  // the frame in which the field got the focus
};

}  // namespace engine
