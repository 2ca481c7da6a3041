#pragma once

#include <string>
#include <vector>

#include "engine/maths/Vector.h"
#include "engine/object/Component.h"

namespace engine {

// Plays the game as a text tells it, by touching and typing as a player would. One thing on each line; what is to be touched is
// waited for, and what does not come ends the program with an error.
//     tap Login/Name                 the middle of a widget, by its path from any object on
//     type Mira
//     press RETURN                   a key, or several: LEFT_CONTROL+A
//     hold W+D 1.5                   the same, for so many seconds
//     drag Friends/List 0 300        from its middle so far to the right and up
//     put 1 Walk 0 80                a finger, so far from its middle; it stays there until it is put elsewhere or lifted
//     lift 1
//     wait 0.5                       seconds
//     wait for Friends               until something is there
//     see Welcome back, Mira!        a text that must be on the screen
//     picture friends.png            of what is seen now
//     # a remark
class ScriptedHand : public Component {
    EXPOSE(ScriptedHand, Component)
public:
    // Begins to play, and quits the program at the end. Pictures go to that folder.
    static void Play(const std::string& p_script, const std::string& p_folder);

private:
    Routine PlayAll();
    Routine Tap(std::string p_path);
    Routine Type(std::string p_text);
    Routine Press(std::string p_keys);
    Routine Hold(std::string p_keysAndTime);
    Routine Drag(std::string p_pathAndWay);
    Routine Put(std::string p_fingerPathAndWay);
    Routine Lift(std::string p_finger);
    Routine Wait(std::string p_time);
    Routine See(std::string p_text);
    Routine TakePicture(std::string p_file);

    struct Command {
        std::string_view name;
        Routine (ScriptedHand::*run)(std::string p_rest);
    };
    static const Command COMMANDS[];

    Vector2 FindPlace(const std::string& p_path);  // in pixels; remembers in "obstacle" why there is none
    struct Way {
        Vector2 from, to;
    };
    Way FindWay(const std::string& p_pathAndWay);
    bool HasSeen(const std::string& p_text) const;
    [[noreturn]] void Fail(const std::string& p_message);

    std::vector<std::string> lines;
    std::string folder;
    std::size_t line = 0;
    std::string obstacle;
    bool hasFailed = false;
};

}  // namespace engine
