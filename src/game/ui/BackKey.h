#pragma once

#include "engine/object/SceneObject.h"
#include "engine/ui/Action.h"
#include "game/Engine.h"

namespace game {

// Marks a button that a key presses.
class KeyMark : public Component {
    EXPOSE(KeyMark, Component)
public:
    // Whether the last press of the key, a moment ago, has brought up the button. As with touches, the second press of two in a row is not for it.
    bool IsShownBy(double p_lastPress) const;
    virtual bool isAddressed() const { return true; }  // whether the press is meant for it, if several keys do the same

    void OnEnable() override;

protected:
    double shownAt = 0;  // seconds of real time
};

// Marks a button that closes something or goes back. Escape, which is the back key on phones, and BACK on a gamepad press the topmost of these
// buttons that can be tapped. Everything that can be closed needs a button with this mark, since the key has no other effect while there is one.
class BackKey : public KeyMark {
    EXPOSE(BackKey, KeyMark, press)
public:
    Action press;  // replaces the click, for objects that have no button or hide it

    static void Read();      // called in each frame, before all other components
    static bool isUsed();    // the key has closed something in this frame
    static bool isUnused();  // the key was pressed in this frame, and there was nothing to close
};

// Marks the button that the return key and START on a gamepad press: the answer to a dialog, the next step in the menus of a minigame, or the chat
// line if nothing covers it and no form is open: the player may believe that they are writing in the form.
class NextKey : public KeyMark {
    EXPOSE(NextKey, KeyMark, press, isForWriting, isForGamepads, delay)
public:
    Action press;                // replaces the click
    bool isForWriting = false;   // it leads into a text field, where a gamepad cannot write
    bool isForGamepads = false;  // only START presses it, and the return key what lies below it
    float delay = 0;             // seconds since it appeared, and since the key pressed another button: time to see a question that others ask

    static void Read();
    bool isAddressed() const override;

private:
    static inline double usedAt = -1;  // the last time that the key has pressed a button, in seconds of real time
};

// Marks the button that leaves a game, in the panels that BACK on a gamepad opens there: Y presses it.
class LeaveKey : public KeyMark {
    EXPOSE(LeaveKey, KeyMark)
public:
    static void Read();
};

}  // namespace game
