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

// A line of the guide. Its id is also the id of its voice-over.
struct GuideLine {
    std::string text;
    int speed = 0;    // characters per second
    float pause = 1;  // seconds after each sentence
};

// One step of a dialogue.
struct GuideStep {
    enum class Verb { SAY, SHOW, WAIT, RUN, SAVE, MUSIC, VOLUME };

    Verb verb = Verb::WAIT;
    std::vector<std::string> names;  // lines, one of which is chosen at random; or a dialogue; or a flag
    float number = 0;                // seconds, or a volume
    int speed = 0;                   // overrides the speed of the line
};

// A sequence of steps. If it has a flag, each player sees it only once.
struct GuideDialogue {
    std::string flag;
    bool savesAtOnce = false;    // true: saves the flag before the first step; false: after the last one
    bool closesLastBox = false;  // true: an open box is not reused, so that the new one gets the caller's parent
    bool speaksAtOnce = false;   // true: the lines belong to a panel or notification, and do not wait until it closes
    ScreenAnchor::Side anchor = ScreenAnchor::Side::TOP_RIGHT;
    std::vector<GuideStep> steps;
    float rest = 0;  // seconds to wait after the flag has been saved
};

// The guide's lines and dialogues, from assets/Texts/Guide. docs/guide.md describes the files.
struct GuideScript {
    static const GuideScript& Get();  // read on first use

    std::map<std::string, GuideLine> lines;
    std::map<std::string, GuideDialogue> dialogues;
};

}  // namespace game
