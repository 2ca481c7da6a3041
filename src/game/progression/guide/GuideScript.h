#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/ui/Layout.h"
#include "game/Engine.h"

namespace engine {
class Value;
}

namespace game {

// One thing that the guide says. Its id is also that of its voice-over.
struct GuideLine {
    std::string text;
    int speed = 0;    // characters per second
    float pause = 1;  // seconds after each sentence
};

// One instruction of a dialogue.
struct GuideStep {
    enum class Verb { SAY, SHOW, WAIT, RUN, SAVE, MUSIC };

    Verb verb = Verb::WAIT;
    std::vector<std::string> names;  // lines, of which one is picked at random; or a dialogue; or a flag
    float number = 0;                // seconds, or a volume
    int speed = 0;                   // in place of the line's own
};

// A sequence of steps. With a flag it runs once for each player.
struct GuideDialogue {
    std::string flag;
    bool savesAtOnce = false;    // the flag is saved before the first step, instead of after the last
    bool closesLastBox = false;  // a box that is open is not reused, so the new one goes under the caller's parent
    bool speaksAtOnce = false;   // its lines belong to a panel or to news, so they do not wait for those to close
    ScreenAnchor::Side anchor = ScreenAnchor::Side::TOP_RIGHT;
    float linger = 3;  // seconds that its boxes stay after the last letter
    std::vector<GuideStep> steps;
    float rest = 0;  // seconds after the flag is saved
};

// The guide's lines and dialogues, from assets/Texts/Guide. docs/guide.md describes the files.
struct GuideScript {
    static const GuideScript& Get();  // read on first use

    std::map<std::string, GuideLine> lines;
    std::map<std::string, GuideDialogue> dialogues;
};

}  // namespace game
